/*
 * Declares the components that show collections as cards on a page. Collections enter through
 * Show, from the page to the list of cards, then to each card and its bar. Cards and bars hold
 * references to the collection and copy none of its counts, so a bar can read current progress at
 * any time.
 */
#pragma once
#include "common/Menu/BasePageController.h"
#include "common/Spare/Collection/Collection.h"
#include "engine/Core/AppStatic.h"

// The page of collections and its cards.

namespace Engine {
class Image;
class Text;
class Toggle;
}

namespace Common {

class CollectionDialog;
class CollectionSection;
class MultiStepCollectionRewardUI;

// Recounts the collection whenever it updates, so nobody has to tell it about progress.
class CollectionProgressBar : public Component {
    DESCRIBED(CollectionProgressBar, Component)
public:
    void Show(Collection& collection);
    // Needs an earlier Show, which stores the collection that this reads.
    void UpdateView();

protected:
    void OnFrame() override;

private:
    Ref<Image> _fill;
    Ref<Text> _progressText;
    // When off, the bar changes only on Show or a direct UpdateView.
    bool _updateEveryFrame = true;
    Ref<Collection> _collection;
};

// A collection's title, pictures and progress. Pressed, it opens the collection's dialog.
class CollectionCardDisplay : public Component {
    DESCRIBED(CollectionCardDisplay, Component)
public:
    void Show(Collection& collection);
    virtual void OnInfoClicked();

protected:
    // Called at the end of Show, for what a derived card adds.
    virtual void ShowInternal() {}

    Ref<Collection> _collection;

private:
    Ref<CollectionProgressBar> _progressBar;
    Ref<Text> _titleText;
    Ref<CollectionDialog> _dialogTemplate;
    Ref<Image> _heroImage, _backgroundImage;
    Ref<SceneObject> _notifier;
};

// One that grows to show its items instead. Another that was grown shrinks then.
class ExpandableCollectionCardDisplay : public CollectionCardDisplay {
    DESCRIBED(ExpandableCollectionCardDisplay, CollectionCardDisplay)
public:
    static ExpandableCollectionCardDisplay* CurrentlyExpanded() { return *_currentlyExpanded; }
    void OnInfoClicked() override { CurrentlyExpanded() == this ? Collapse() : Expand(); }

private:
    void Expand();
    void Collapse();
    void ShowParts(bool isExpanded);

    // One reference for all cards, so at most one is recorded as grown; null means none is.
    static inline AppStatic<Ref<ExpandableCollectionCardDisplay>> _currentlyExpanded;

    Ref<CollectionSection> _section;
    Ref<SceneObject> _goalParent, _expandedIcon, _collapsedIcon;
    Ref<MultiStepCollectionRewardUI> _rewardUI;
    Ref<Sprite> _expandedBackground, _notExpandedBackground;
    Ref<Image> _background;
    // Written on each growth and read on the shrinking after it, so it means something only while
    // the card is grown.
    float _heightBefore = 0;
    // Set at the first growth and never reset, which ties the section's contents to one collection
    // for the card's lifetime.
    bool _initialized = false;
};

// A card for each collection that is not hidden.
class AllMainCollectionCardDisplays : public Component {
    DESCRIBED(AllMainCollectionCardDisplays, Component)
public:
    void Show(const std::vector<Collection*>& collections);

private:
    // Both are held as the base type, so either is created and shown by the same call.
    Ref<CollectionCardDisplay> _cardTemplate, _expandableCardTemplate;
    Ref<SceneObject> _cardsParent;
};

class CollectionPageController : public BasePageController {
    DESCRIBED(CollectionPageController, BasePageController)
public:
    void ShowPage() override;

protected:
    void OnStarted() override;

private:
    Ref<AllMainCollectionCardDisplays> _cards;
    Ref<SceneObject> _toggleParent;
};

// Shows one of the page's parts; its toggles call it.
class CollectionPageToggle : public Component {
    DESCRIBED(CollectionPageToggle, Component)
public:
    // Counts from 0, in the order of _pages.
    void ShowPage(int pageIndex);

private:
    std::vector<Ref<SceneObject>> _pages;
};

// Keeps two images opposite to each other, one for each state of the toggle.
class CollectionToggle : public Component {
    DESCRIBED(CollectionToggle, Component)
protected:
    void OnFrame() override;

private:
    Ref<SceneObject> _onImage, _offImage;
    Ref<Toggle> _toggle;
};

}
