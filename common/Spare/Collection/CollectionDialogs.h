#pragma once
#include "common/Spare/Collection/Collection.h"
#include "common/Spare/Parts/OneTimeDialog.h"

namespace Engine {
class Image;
class Text;
}

namespace Common {

class AllMainCollectionCardDisplays;
class CollectionProgressBar;
class CollectionSection;
class CurrencyUIOptions;
class SafeAreaAdjuster;

// A single collection with its items.
class CollectionDialog : public OneTimeDialog {
    DESCRIBED(CollectionDialog, OneTimeDialog)
public:
    void Init(SingleCollection& collection) { _collection = &collection; }
    void OpenDialog() override;

private:
    Ref<CollectionProgressBar> _progressBar;
    Ref<Text> _titleText;
    Ref<CollectionSection> _section;
    Ref<SingleCollection> _collection;
};

// Fills the strip of the screen that a notch covers.
class UnsafeTopArea : public Component {
    DESCRIBED(UnsafeTopArea, Component)
public:
    void Adjust();
    float GetHeight() const { return Owner().GetRect()->Size().y; }

private:
    Ref<SafeAreaAdjuster> _safeArea;
};

// A nested collection: a card for each collection in it.
class NestedCollectionsDialog : public OneTimeDialog {
    DESCRIBED(NestedCollectionsDialog, OneTimeDialog)
public:
    void Show(const NestedCollection& collection);

private:
    Ref<AllMainCollectionCardDisplays> _cards;
    Ref<Text> _titleText;
    Ref<CurrencyUIOptions> _currencies;
    Ref<Image> _cardImage;
    Ref<UnsafeTopArea> _unsafeTopArea; // this and the next only where the dialog fills the screen
    Ref<SceneObject> _topImage;
};

// The game's own dialog for some nested collections; the kit has no kind of it.
class CustomCollectionDialog : public OneTimeDialog {
    DESCRIBED(CustomCollectionDialog, OneTimeDialog)
public:
    virtual void Initialize(Collection& collection) = 0;
    virtual bool IsForCollection(const Collection& collection) const = 0;
};

}
