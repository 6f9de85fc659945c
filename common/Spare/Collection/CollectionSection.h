/*
 * Declares the widgets that show a whole collection: a panel with its progress and claim button, a
 * section that joins an item grid with that panel, and a bare item grid. A section is handed its
 * collection and callbacks through Initialize. GetUnlockedCount follows _collection with no null
 * test, so the collection has to be set before it is called. Clear and GetRewardCount both work on
 * the children of _rewardsParent.
 */
#pragma once
#include "common/Spare/Collection/Collection.h"
#include "engine/Tasks/Task.h"

namespace Engine {
class Button;
class Image;
class Text;
}

namespace Common {

// How far a collection is, and the button that claims its payout.
class CollectionCompletionRewardUI : public Component {
    DESCRIBED(CollectionCompletionRewardUI, Component)
public:
    // Calling an empty std::function throws, so a caller must test this or be sure it was set.
    std::function<void()> OnClaimClicked;
    Ref<Button> ClaimButton;

    // Without a chest it only counts, and offers no claim.
    void Initialize(ChestRewardType chestRewardType, std::string chestSetKey);
    void UpdateUI(int collectedCount, int totalCount, bool claimed);

protected:
    void OnCreated() override;

private:
    Ref<SceneObject> _progressTextGroup, _progressBarGroup, _readyToClaimGroup, _completedGroup,
        _inProgressChest;
    Ref<Text> _progressText, _progressBarText, _completedText;
    Ref<Image> _progressBar;
    std::vector<Ref<Image>> _chestImages;
    std::string _completedTextTag = "<sprite=0>", _chestSetKey = "PRESENT";
    ChestRewardType _chestRewardType = ChestRewardType::None;
};

// A single collection's items in a grid of four a row, with its completion, which it pays once.
class CollectionSection : public Component {
    DESCRIBED(CollectionSection, Component)
public:
    using Action = std::function<void()>;

    static float CalculateGridHeight(int itemCount);
    // The fixed 202 comes on top of the grid, so a grid of 300 makes a section of 502. Being
    // static, it needs no section to exist yet.
    static float CalculateHeight(int itemCount) { return CalculateGridHeight(itemCount) + 202; }

    void Initialize(SingleCollection& collection, std::string analyticsSource, std::string analyticsDetails,
                    std::string_view rewardSource, Action onClaimRewards = {}, Action onFinishRewards = {});
    void Show() { Owner().SetActive(true); }
    void Hide() { Owner().SetActive(false); }
    void HideHeader() { _headerParent->SetActive(false); }
    void Clear() { _rewardsParent->DestroyChildren(); }
    void SetCollectionSeen();
    void ToggleButton(bool interactable);

    bool IsReadyToClaim() const;
    int GetUnlockedCount() const { return _collection->Config().CalculateCollectedCount(); }
    // Counts the objects in the grid, not the items of the collection, so the two can differ.
    int GetRewardCount() const { return int(_rewardsParent->Children().size()); }

protected:
    void OnFrame() override;
    void OnDisabled() override;

private:
    CollectionCompletionRewardUI& Completion() const;
    bool IsClaimed() const;
    void Claim();
    // Static, and takes its arguments by value, so the running task owns them and doesn't reach
    // into a section that may be gone by then.
    static Task<void> SaveAndPresent(std::vector<EventRewardParameter> rewards, Action onFinish);

    Ref<SceneObject> _rewardsParent, _notifier, _headerParent;
    Ref<Text> _collectionNameText;
    Ref<Image> _collectionIcon;
    bool _adjustSize = true;

    Ref<SingleCollection> _collection;
    std::string _analyticsSource, _analyticsDetails;
    Action _onClaimRewards, _onFinishRewards;
};

// The items alone.
class CollectionDisplay : public Component {
    DESCRIBED(CollectionDisplay, Component)
public:
    void Show(const SingleCollection& collection, std::string_view rewardSource);

private:
    Ref<SceneObject> _itemsParent;
};

}
