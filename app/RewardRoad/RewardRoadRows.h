#pragma once
#include "engine/Scene/Component.h"
#include "player/RewardRoad/RewardRoadData.h"

namespace Engine {
class Image;
class SignalBus;
class Text;
}

namespace Snorb {

class CollectionScoreService;
class RewardIconRegistryService;
class RewardRoadService;

// The icons of one step, in a row of slots. Stickers share a slot; few rewards are drawn larger than many.
class RewardRoadRewardContainer : public Component {
    DESCRIBED(RewardRoadRewardContainer, Component)
public:
    void Setup(const RewardRoadRewardDescription& step);

private:
    using Line = std::vector<EventRewardParameter>;

    std::vector<Line> LinesOf(const RewardRoadRewardDescription& step) const;
    void ShowLine(const Line& line, float scale);

    Vector2 _slotSize{120, 120};
    int _maxPerLine = 3, _maxLineCount = 3; // what does not fit is paid, but not shown
    float _backgroundIconSizeMultiplier = 1.1f, _stickerIconSizeMultiplier = 0.6f;
    float _firstLineScaleMultiplier = 1.5f, _otherLineScaleMultiplier = 1.25f;
    float _stickerSpacing = -50;
    RewardIconRegistryService* _rewardIconRegistryService = nullptr;
};

// One step of the road, with the way to it from the one above. Template: RewardRoad/Step.
class RewardRoadRewardListItem : public Component {
    DESCRIBED(RewardRoadRewardListItem, Component)
public:
    void SetProgress(int rewardId);
    void ClaimReward();
    void OnClaimClicked();
    const SceneObject& Icons() const { return _rewardContainer->Owner(); }

private:
    Ref<Text> _progressText, _requirementText;
    Ref<Image> _progressBar;
    Ref<SceneObject> _way, _progressIcon, _claimButton, _specialClaimButton, _specialLook;
    Ref<SceneObject> _notReached, _inProgress, _readyToClaim, _progressComplete;
    Ref<RewardRoadRewardContainer> _rewardContainer;
    RewardRoadService* _rewardRoadService = nullptr;
    CollectionScoreService* _collectionScoreService = nullptr;
    SignalBus* _signalBus = nullptr;
    float _inactiveOffset = 64; // so much higher stand the rewards once they are claimed
    float _lift = 0;
    int _rewardId = -1;
};

}
