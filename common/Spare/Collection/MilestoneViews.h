#pragma once
#include "common/Spare/Collection/Collection.h"
#include "engine/Core/AppStatic.h"

namespace Engine {
class Button;
class Image;
class Text;
}

namespace Common {

class RewardIcon;

// Lists what a chest holds, for a moment. Only one is seen at a time.
class RewardsBubble : public Component {
    DESCRIBED(RewardsBubble, Component)
public:
    // What the rows have no room for is left out.
    void Show(const std::vector<RewardPtr>& rewards);
    void Hide();
    bool IsShowing() const { return _displayParent->ActiveSelf(); }

private:
    SceneObject* FreeRow() const;
    Routine HideLater();

    static inline AppStatic<Ref<RewardsBubble>> _currentlyShowing;

    Ref<SceneObject> _plusSignTemplate, _displayParent;
    std::vector<Ref<SceneObject>> _rows;
    int _maxChildren = 5; // of a row, plus signs included
    float _showTime = 2;
};

// The way to a collection's next milestone, and its claim. It reads the saved state every frame.
class CollectionRewardUI : public Component {
    DESCRIBED(CollectionRewardUI, Component)
public:
    void Initialize(Collection& collection, bool isClaimable);
    RewardPtr GetReward() const;
    bool ShouldShowLowerRewardsBubble() const { return true; }
    void OnClaimClicked();
    void OnShowPopupClicked();

protected:
    void OnFrame() override;

private:
    void ShowIcon(Ref<RewardIcon>& icon, SceneObject& parent) const;

    Ref<SceneObject> _inProgressView, _claimView, _claimedView, _inProgressIconParent, _claimableIconParent;
    Ref<Image> _progressFill;
    Ref<Text> _progressLabel;
    Ref<Button> _showPopupButton;
    Ref<RewardsBubble> _lowerBubble;
    bool _hideReward = true;

    Ref<Collection> _collection;
    bool _isClaimable = false;
    Ref<RewardIcon> _inProgressIcon, _claimableIcon;
};

// The same under the words for its goal.
class MultiStepCollectionRewardUI : public Component {
    DESCRIBED(MultiStepCollectionRewardUI, Component)
public:
    void Show(Collection& collection);

private:
    Ref<CollectionRewardUI> _rewardUI;
    Ref<Text> _goalText;
};

}
