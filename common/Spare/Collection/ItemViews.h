#pragma once
#include "common/Singletons/SceneSingleton.h"
#include "common/Spare/Collection/Collection.h"
#include "engine/Assets/Asset.h"
#include "engine/UI/TemplateList.h"

// The widgets of one item of a collection.

namespace Engine {
class Button;
class Image;
class Text;
}

namespace Common {

// Shows a price, and can be pressed when the player can pay it.
class PurchaseButton : public Component {
    DESCRIBED(PurchaseButton, Component)
public:
    void Show(const CurrencyRewardSource& cost);
    void Hide() { _viewParent->SetActive(false); }
    void AddClickListener(std::function<void()> callback);

private:
    Ref<Button> _button;
    Ref<Image> _currencyIcon;
    Ref<Text> _amountText;
    Ref<SceneObject> _viewParent;
};

// What can be done with an item now. Each button in it buys the item, or tells about it where it can't be bought.
class CollectionItemStateView : public Component {
    DESCRIBED(CollectionItemStateView, Component)
public:
    enum class ItemState { NONE, PURCHASEABLE, UPGRADEABLE, LOCKED, NOT_UPGRADEABLE, FULLY_UPGRADED };

    void Show(const CollectionItem& item, std::string_view rewardSourceType);
    ItemState GetItemState() const;
    void HandleClick();

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    Ref<PurchaseButton> _purchaseButton;
    Ref<SceneObject> _upgradeable, _locked, _notUpgradeable, _fullyUpgraded;
    std::optional<CollectionItem> _item;
};

// An item in its collection's grid. The game brings one kind for each kind of reward.
class CollectionItemIcon : public Component {
    DESCRIBED(CollectionItemIcon, Component)
public:
    virtual std::string GetRewardType() const = 0;
    virtual void Init(const CollectionItem& item, std::string_view source);
    virtual void DebugUpdateStatus() {}
    virtual void OnInfoClicked();
    const CollectionItem& Item() const { return *_item; }

    // One for each item, under that parent.
    static void CreateAll(const Collection& collection, std::string_view rewardSource, SceneObject& parent);

protected:
    void OnCreated() override;

private:
    Ref<CollectionItemStateView> _stateView;
    Ref<Button> _mainButton;
    std::optional<CollectionItem> _item;
    std::string _source;
};

class CollectionItemIcons : public DataAsset {
    DESCRIBED(CollectionItemIcons, DataAsset)
public:
    std::vector<Ref<CollectionItemIcon>> Icons;
};

// One source of an item: its price, a lock, or a button to look at it.
class RewardSourceView : public Component {
    DESCRIBED(RewardSourceView, Component)
public:
    void Show(RewardSourcePtr source);
    void SetPurchaseClickedCallback(std::function<void()> callback) {
        _purchaseCallback = std::move(callback);
    }
    void SetViewClickedCallback(std::function<void()>) {}
    void OnPurchaseClicked();

private:
    Ref<Button> _purchaseButton, _viewButton;
    Ref<Image> _currencyIcon;
    Ref<SceneObject> _locked;
    Ref<Text> _amountText;
    std::function<void()> _purchaseCallback;
    RewardSourcePtr _source;
};

// Says for a moment where an item comes from, and leads there if it can.
class CollectionItemTooltip : public SceneSingleton<CollectionItemTooltip> {
    DESCRIBED(CollectionItemTooltip, SceneSingleton<CollectionItemTooltip>)
public:
    static constexpr float TIME_TO_HIDE = 2;

    void Show(const CollectionItemIcon& icon);
    void Hide();
    bool IsShowing() const { return _parent->ActiveSelf(); }
    void OnGoClicked();

protected:
    bool KeepAcrossScenes() const override { return false; }
    void OnCreated() override;

private:
    Routine HideLater();

    Ref<Text> _text, _noButtonText;
    Ref<Button> _goButton;
    Ref<SceneObject> _parent;
    RewardSourcePtr _source;
};

// For a game whose tooltips have parts that are not always shown.
class CollectionItemTooltipOption : public Component {
    DESCRIBED(CollectionItemTooltipOption, Component)
public:
    virtual bool ShouldShow() const = 0;
};

// A line for each source of an item: "1 / 3 from Collections".
class WhereToFindUI : public Component {
    DESCRIBED(WhereToFindUI, Component)
public:
    void Show(const CollectionItem& item);
    void Hide() { Owner().SetActive(false); }

private:
    Ref<Text> _textTemplate;
    Ref<SceneObject> _textParent;
    TemplateList<Text> _lines;
};

}
