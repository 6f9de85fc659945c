/*
 * Declares the dialogs that explain one item, the sections from which the where-to-get dialog
 * picks, and the button that asks for the instructions. A section has two steps: ShouldShow
 * answers for an item without keeping it, and Show takes the item over.
 */
#pragma once
#include "common/Spare/Collection/Collection.h"
#include "common/Spare/Parts/OneTimeDialog.h"

// The dialogs about one item of a collection.

namespace Engine {
class Image;
class Text;
}

namespace Common {

class CurrencyUIOptions;

// What the game has to tell about an item; the kit has no kind of it.
class CollectionItemInfoDialog : public OneTimeDialog {
    DESCRIBED(CollectionItemInfoDialog, OneTimeDialog)
public:
    // Lets a caller find the dialog that fits an item before showing it. All three methods are
    // pure, so a derived class must supply each before it can be created.
    virtual bool IsForItem(const CollectionItem& item) const = 0;
    virtual void Show(const CollectionItem& item, std::string_view rewardSource) = 0;
    virtual void ShowCurrency(const std::vector<CurrencyType>& currencies) = 0;
};

// One answer of the where-to-get dialog.
class CollectionItemWhereToGetSection : public Component {
    DESCRIBED(CollectionItemWhereToGetSection, Component)
public:
    virtual bool ShouldShow(const CollectionItem& item) const = 0;
    // An override has to call this as well, or _item stays empty or keeps the item shown before.
    virtual void Show(const CollectionItem& item) { _item = item; }

protected:
    // A copy, so it outlives the reference given to Show. It is empty until then, and
    // dereferencing an empty optional is undefined.
    std::optional<CollectionItem> _item;
};

// Adds just the test. Show is inherited, so showing it merely keeps the item.
class WhereToGetAlreadyOwnedSection : public CollectionItemWhereToGetSection {
    DESCRIBED(WhereToGetAlreadyOwnedSection, CollectionItemWhereToGetSection)
public:
    bool ShouldShow(const CollectionItem& item) const override;
};

class WhereToGetLockedSection : public CollectionItemWhereToGetSection {
    DESCRIBED(WhereToGetLockedSection, CollectionItemWhereToGetSection)
public:
    bool ShouldShow(const CollectionItem& item) const override;
};

class WhereToGetCurrencySection : public CollectionItemWhereToGetSection {
    DESCRIBED(WhereToGetCurrencySection, CollectionItemWhereToGetSection)
public:
    bool ShouldShow(const CollectionItem& item) const override;
    void Show(const CollectionItem& item) override;
    // Works on the item from the last Show, and does nothing when its price is gone or can't be
    // paid.
    void OnPurchaseClicked();

private:
    Ref<Text> _cantAffordText, _costText;
    Ref<SceneObject> _canAfford;
    Ref<Image> _currencyIcon;
    Ref<Button> _purchaseButton;
    Ref<CurrencyUIOptions> _currencies;
};

class CollectionItemWhereToGetDialog : public OneTimeDialog {
    DESCRIBED(CollectionItemWhereToGetDialog, OneTimeDialog)
public:
    void Show(const CollectionItem& item);

private:
    Ref<Text> _titleText;
    Ref<SceneObject> _rewardIconParent;
};

// How collections work, with one reward as an example.
class CollectionsInstructionDialog : public OneTimeDialog {
    DESCRIBED(CollectionsInstructionDialog, OneTimeDialog)
public:
    void OpenDialog() override;

private:
    Ref<SceneObject> _rewardIconParent;
    RewardPtr _rewardToDisplay;
};

class CollectionInfoButton : public Component {
    DESCRIBED(CollectionInfoButton, Component)
protected:
    void OnCreated() override;

private:
    Ref<Button> _button;
};

}
