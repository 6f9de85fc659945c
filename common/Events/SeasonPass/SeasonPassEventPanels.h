/*
 * Declares the components that show the pass's prizes: one prize with its button and marks, a step
 * that pairs a free prize with a premium one, and the loop after the last step. The step and loop
 * panels each hold a reference to the organizer, read its progress in UpdateStatus and send claims
 * back to it. SetUpPanel must come first, since UpdateStatus uses the organizer without checking
 * it.
 */
#pragma once
#include "common/Events/Rewards/EventRewardIconDescription.h"
#include "common/Events/SeasonPass/SeasonPassEventOrganizer.h"

namespace Engine {
class Image;
class Text;
}

namespace Common {

class DingDongContainer_UI;
class SeasonPassEventDialog;

// What the panels' prizes share: an icon, a button that claims, and the notices that pop up when it is pressed.
class SeasonPassPrize : public Component {
    DESCRIBED(SeasonPassPrize, Component)

public:
    void SetUp(const EventRewardList& rewards, ChestRewardType chestType,
               EventRewardIconDescription::CornerAnchor anchor,
               EventRewardIconDescriptionManager& descriptions);
    // The three marks are independent of each other; the caller decides which of them may appear
    // together.
    void ShowState(bool canClaim, bool isClaimed, bool isLocked);
    // A chest and a skin have dialogs of their own.
    EventRewardPresentationType Presentation() const;
    // Empty until SetUp has run. The reference is into this prize, so a routine that needs the
    // rewards for longer must copy them.
    const EventRewardList& Rewards() const { return _rewards; }
    ChestRewardType ChestType() const { return _chestType; }
    SceneObject* PrizeParent() const { return _prizeParent; }
    SceneObject* ClaimButton() const { return _claimButton; }
    // Takes the list by value because the routine goes on after its caller has returned, when a
    // temporary list would be gone.
    Routine AnimateRewardDingDongs(EventRewardList rewards);

private:
    // The skin's parent is optional: without it a skin goes under _prizeParent.
    Ref<SceneObject> _prizeParent, _idleSkinPrizeParent, _claimButton, _claimedCheckmark, _lock;
    Ref<DingDongContainer_UI> _dingDongContainer;
    std::string _dingDongSFX;
    EventRewardList _rewards;
    ChestRewardType _chestType = ChestRewardType::None;
};

// One step, with its free and its premium prize. Template: Events/SeasonPass/Step.
class SeasonPassEventStepPanel : public Component {
    DESCRIBED(SeasonPassEventStepPanel, Component)

public:
    void SetUpPanel(SeasonPassEventOrganizer& eventOrganizer, int step, SeasonPassEventDialog& dialog,
                    EventRewardIconDescriptionManager& descriptions);
    void UpdateStatus();
    int StepIndex() const { return _stepIndex; }
    void ClaimFreePrize() { Claim(*_freePrize, SeasonPassEventOrganizer::RewardTrack::STANDARD); }
    void ClaimVIPPrize() { Claim(*_vipPrize, SeasonPassEventOrganizer::RewardTrack::VIP); }

private:
    // Does nothing before SetUpPanel or for a prize without rewards, so a button may call it at
    // any time.
    void Claim(SeasonPassPrize& prize, SeasonPassEventOrganizer::RewardTrack track);
    Routine Announce(SeasonPassPrize& prize);

    Ref<SeasonPassPrize> _freePrize, _vipPrize;
    Ref<SceneObject> _stepProgressBar, _completeCircle, _completeParticles, _incompleteCircle,
        _incompletePuff, _inProgressBacking, _lockedIcon;
    Ref<Image> _stepProgressFill;
    Ref<Text> _stepNumberText, _progressCountText;
    // When set, the pass's dialog hides while a chest opens and returns once the rewards are
    // accepted.
    bool _hideDialogDuringChestClaim = false;

    Ref<SeasonPassEventOrganizer> _eventOrganizer;
    Ref<SeasonPassEventDialog> _dialog;
    int _stepIndex = 0;
};

// The prize that comes again and again after the last step, for premium players. Template: Events/SeasonPass/Loop.
class SeasonPassLoopingPrizePanel : public Component {
    DESCRIBED(SeasonPassLoopingPrizePanel, Component)

public:
    void SetUpPanel(SeasonPassEventOrganizer& eventOrganizer,
                    EventRewardIconDescriptionManager& descriptions);
    void UpdateStatus();
    // Collects all the waiting loop rewards at once, not just one.
    void ClaimPrize();

private:
    Ref<SeasonPassPrize> _prize;
    Ref<SceneObject> _stepProgressBar, _prizeProgressBar, _claimAmountIcon;
    Ref<Image> _prizeProgressFill;
    Ref<Text> _progressCountText, _claimAmountText, _instructionText;
    // The panel is taller once the last step is completed, as the loop's progress bar then
    // appears.
    float _incompleteHeight = 475, _completeHeight = 575;
    LocalisedText _activateVIPPassIncompleteText, _activateVIPPassCompleteText, _finishPassText,
        _passCompleteText;
    Ref<SeasonPassEventOrganizer> _eventOrganizer;
};

}
