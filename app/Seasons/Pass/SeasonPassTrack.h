#pragma once
#include "app/Seasons/Widgets/CountBar.h"
#include "player/Seasons/SeasonPassService.h"

// The parts of the pass page's track. They are shown again and again, so each sets all that can differ.

namespace Engine {
class Image;
}

namespace Snorb {

class SeasonPassClaims;
class SeasonPassPictures;

// One reward of a step. Template: Seasons/Pass/Reward.
class SeasonRewardView : public Component {
    DESCRIBED(SeasonRewardView, Component)
public:
    void SetReward(SeasonPassService& service, int seasonId, SeasonPassRewardType rewardType,
                   const SeasonRewardDescription& data, bool isSeasonPassVipActive);
    SeasonPassRewardStatus Status() const;
    void Claim();

private:
    Ref<Image> _rewardIcon, _characterIcon, _cardIcon;
    Ref<SceneObject> _endlessIcon, _completeIcon, _lockIcon, _cardContainer, _claimButton;
    Ref<Text> _rewardText;
    SeasonPassPictures* _pictures = nullptr;
    SeasonPassClaims* _claims = nullptr;

    SeasonPassService* _service = nullptr;
    const SeasonRewardDescription* _data = nullptr; // none until it was set
    int _seasonId = -1;
    SeasonPassRewardType _rewardType = SeasonPassRewardType::None;
};

// One step: its two rewards, its mark, and the way down to the next. Template: Seasons/Pass/Step.
class SeasonRewardGroup : public Component {
    DESCRIBED(SeasonRewardGroup, Component)
public:
    static constexpr float ProgressFillMin = 100, ProgressFillMax = 320;

    // The free reward's status, or Claimable while only the premium one waits.
    SeasonPassRewardStatus SetProgress(SeasonPassService& service, int seasonId, int rewardId, bool isLast,
                                       bool isSeasonPassVipActive, bool isBonusChestActive);
    void UpdateProgress(float progressCount, float progressTarget);
    void EmptyProgressBar() { SetFillHeight(0); }
    bool IsTutorialClaimable() const { return _rewardId == 0; }

private:
    void SetFillHeight(float height);

    Ref<SeasonRewardView> _leftReward, _rightReward;
    Ref<SceneObject> _progressComplete, _progressIncomplete, _progressBar, _progressLock, _progressFill,
        _milestoneNumberObject;
    Ref<SceneObject> _startIcon; // in place of "0/0"
    Ref<Text> _progressText, _milestoneNumberText;
    int _rewardId = -1;
};

class BonusChestCurrencyBar : public CountBar {
    DESCRIBED(BonusChestCurrencyBar, CountBar)
public:
    static constexpr float BarWidth = 634;

    BonusChestCurrencyBar() : CountBar(BarWidth) {}
    void Initialize(int seasonPassCurrency) {
        UpdateBar(seasonPassCurrency, SeasonPassService::SeasonBonusChestRequirement);
    }
};

// Locked: without the premium pass. Complete: the last step is reached.
enum class BonusChestState {
    LockedIncomplete,
    LockedComplete,
    UnlockedIncomplete,
    UnlockedComplete,
    UnlockedClaimable
};

// Below the last step: what further points bring. Template: Seasons/Pass/BonusChest.
class SeasonPassBonusChestView : public Component {
    DESCRIBED(SeasonPassBonusChestView, Component)
public:
    void Initialize(bool hasCompletedLastMilestone, bool isSeasonPassVipActive, int bonusSeasonPassCurrency,
                    std::function<void()> onBonusChestClaimedCallback);
    void SetBonusChestState(BonusChestState state, int seasonPassCurrency);

private:
    void OnVipClicked();
    void OnClaimClicked();

    Ref<SceneObject> _lockedIncomplete, _lockedComplete, _unlockedIncomplete, _unlockedComplete,
        _unlockedClaimable;
    Ref<SceneObject> _vipButton;
    std::function<void()> _onClaim;
};

}
