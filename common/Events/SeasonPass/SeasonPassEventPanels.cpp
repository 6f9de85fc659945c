/*
 * Drives the season pass dialog's prize, step and loop panels. SetUpPanel binds a panel to its
 * organizer and fills its prizes, and must run before UpdateStatus, which redraws the panel from
 * the pass's saved progress. A claim goes from the panel to the organizer, which changes that
 * progress; then the panel redraws itself and tells the player, by notices or by a dialog,
 * according to the prize's presentation. The panels keep no progress of their own.
 */
#include "common/Events/SeasonPass/SeasonPassEventPanels.h"

#include "common/Events/Screens/EventDingDongs.h"
#include "common/Events/Screens/Showing.h"
#include "common/Events/SeasonPass/SeasonPassEventDialog.h"
#include "common/Sound/SoundManager.h"
#include "common/TutorialKit/TutorialManager.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"

namespace Common {

using enum EventRewardPresentationType;
using Anchor = EventRewardIconDescription::CornerAnchor;

// In seconds. Three rewards pop up at 0, 0.2 and 0.4, and the routine ends at 0.6, as it also
// waits after the last.
constexpr float BetweenDingDongs = 0.2f;

// ---- a prize

void SeasonPassPrize::SetUp(const EventRewardList& rewards, ChestRewardType chestType, Anchor anchor,
                            EventRewardIconDescriptionManager& descriptions) {
    // Both fields are stored before any icon is made, because Presentation() below reads them to
    // choose the icon's place.
    _rewards = rewards;
    _chestType = chestType;
    // When no chest icon comes back, the prize shows a single icon, that of its first reward,
    // however many rewards it holds. With no rewards either, the place stays empty.
    if (ChestEventRewardIcon* chest = ChestEventRewardIcon::Create(chestType, *_prizeParent)) {
        if (EventRewardIconDescription* contents = chest->SetUpDescriptionPanel(rewards, nullptr, anchor))
            descriptions.RegisterIconDescription(*contents);
    } else if (!rewards.empty()) {
        // Only a skin without a chest is DIALOG_INTERACTIVE. It gets its own parent if the
        // template has one, otherwise the usual one.
        const bool hasOwnPlace = Presentation() == DIALOG_INTERACTIVE && _idleSkinPrizeParent != nullptr;
        if (BaseEventRewardIcon* icon = BaseEventRewardIcon::Create(
                rewards.front(), hasOwnPlace ? *_idleSkinPrizeParent : *_prizeParent))
            icon->HideIconBacking(false);
    }
}

void SeasonPassPrize::ShowState(bool canClaim, bool isClaimed, bool isLocked) {
    Show(_claimButton, canClaim);
    Show(_claimedCheckmark, isClaimed);
    Show(_lock, isLocked);
}

EventRewardPresentationType SeasonPassPrize::Presentation() const {
    // The chest is asked about first, so a skin inside a chest is still presented as a chest.
    // Without a chest the first reward alone decides, and an empty list counts as IMMEDIATE.
    if (_chestType != ChestRewardType::None) return DIALOG_CHEST;
    return !_rewards.empty() && _rewards.front().EventReward == EventRewardType::IdleSkin ? DIALOG_INTERACTIVE
                                                                                          : IMMEDIATE;
}

Routine SeasonPassPrize::AnimateRewardDingDongs(EventRewardList rewards) {
    // The container is given as many spaces as there are rewards before the loop asks for the
    // first of them.
    _dingDongContainer->SetActiveSpaces(int(rewards.size()));
    for (const EventRewardParameter& reward : rewards) {
        EventDingDongFactory::Instance()->CreateRewardDingDong(reward,
                                                               _dingDongContainer->GetAvailableSpace());
        SoundManager::TryPlayIfSet(_dingDongSFX);
        co_await Seconds(BetweenDingDongs);
    }
}

// ---- a step

void SeasonPassEventStepPanel::SetUpPanel(SeasonPassEventOrganizer& eventOrganizer, int step,
                                          SeasonPassEventDialog& dialog,
                                          EventRewardIconDescriptionManager& descriptions) {
    _eventOrganizer = &eventOrganizer;
    _dialog = &dialog;
    _stepIndex = step;
    // The step counts from 0 and is used as an index unchecked, so it must be one of the data
    // asset's steps.
    const SeasonPassEventStepData& data = eventOrganizer.EventData().SeasonPassEventSteps()[size_t(step)];
    _freePrize->SetUp(data.StepRewards, data.ChestType, Anchor::BOT_LEFT, descriptions);
    _vipPrize->SetUp(data.VipStepRewards, data.VIPChestType, Anchor::BOT_RIGHT, descriptions);
    // The index is appended to the template's name, so the first step's button ends in 0 although
    // that step is numbered 1 on screen. A second set-up of the same panel would append it again.
    SceneObject& button = *_freePrize->ClaimButton();
    button.SetName(button.Name() + ToText(step)); // for tutorials to point at
}

void SeasonPassEventStepPanel::UpdateStatus() {
    const SeasonPassEventOrganizer& pass = *_eventOrganizer;
    // A panel beyond the final step has no record to read, so it is left as it is.
    if (_stepIndex > pass.GetFinalEventStepIndex()) return;
    const SeasonPassEventStepSaveData& record = pass.Progress().EventGoalProgress[size_t(_stepIndex)];
    const int goal = pass.EventData().SeasonPassEventSteps()[size_t(_stepIndex)].Goal(),
              active = pass.GetCurrentEventStepIndex();
    // A step is ahead when the active one comes before it. With step 4 active, step 5 is ahead and
    // shows the lock and the number 6, while step 4 at 3 of 10 shows "3/10" and a fill of 0.3.
    const bool isFull = record.StepGoal >= goal, isVip = pass.Progress().IsVipActive,
               isAhead = active < _stepIndex;

    // The first step has no step before it, so it goes without the bar.
    Show(_stepProgressBar, _stepIndex > 0);
    _stepProgressFill->SetFillAmount(float(record.StepGoal) / float(goal));
    Show(_completeCircle, isFull);
    Show(_incompleteCircle, !isFull);
    // Claiming either of the two prizes is enough to stop the particles, even if the other still
    // waits.
    Show(_completeParticles, isFull && !record.StepRewardGiven && !record.VipStepRewardGiven);
    Show(_incompletePuff, !isAhead);
    Show(_inProgressBacking, active == _stepIndex && !isFull);
    Write(_progressCountText, Format("{0}/{1}", record.StepGoal, goal));
    Show(_lockedIcon, isAhead);
    Show(_stepNumberText, isAhead);
    Write(_stepNumberText, ToText(_stepIndex + 1));

    // After expiry the free prize can be claimed here only while a tutorial runs, so that a
    // tutorial pointing at the button can still go on. The premium prize below has no such
    // exception.
    _freePrize->ShowState(isFull && !record.StepRewardGiven &&
                              (!pass.IsExpired() || TutorialManager::IsRunning()),
                          record.StepRewardGiven, false);
    _vipPrize->ShowState(isFull && isVip && !record.VipStepRewardGiven && !pass.IsExpired(),
                         record.VipStepRewardGiven, !isVip);
}

void SeasonPassEventStepPanel::Claim(SeasonPassPrize& prize, SeasonPassEventOrganizer::RewardTrack track) {
    // An empty prize ends here, which also keeps the call of front() further down valid.
    if (_eventOrganizer == nullptr || prize.Rewards().empty()) return;
    // The organizer records the claim first; UpdateStatus then reads that record and takes the
    // button away.
    _eventOrganizer->CollectRewardStep(track, _stepIndex, prize.Presentation(), prize.ChestType());
    UpdateStatus();
    if (prize.Presentation() == DIALOG_CHEST && _hideDialogDuringChestClaim) {
        _dialog->HideDialog(true);
        // The dialog comes back when the chest's rewards are accepted. The callback holds the
        // dialog and not this panel, and the organizer runs it once.
        _eventOrganizer->OnNextAcceptEventRewards = [dialog = _dialog] {
            if (dialog != nullptr) dialog->OpenDialog();
        };
    }
    if (prize.Presentation() != IMMEDIATE) return;
    // This currency is handed to the dialog together with the place of its icon. The return skips
    // Announce, so neither its notices nor its tutorial step happen here.
    if (prize.Rewards().front().EventReward == EventRewardType::Currency_3)
        return _dialog->OnClaimCurrency3(prize.Rewards().front(), *prize.PrizeParent());
    StartRoutine(Announce(prize));
}

Routine SeasonPassEventStepPanel::Announce(SeasonPassPrize& prize) {
    co_await prize.AnimateRewardDingDongs(prize.Rewards());
    // The tutorial moves on only after the last notice has had its pause.
    if (TutorialManager::IsRunning()) TutorialManager::Instance()->DoManualAdvance();
}

// ---- the loop

void SeasonPassLoopingPrizePanel::SetUpPanel(SeasonPassEventOrganizer& eventOrganizer,
                                             EventRewardIconDescriptionManager& descriptions) {
    _eventOrganizer = &eventOrganizer;
    // LoopIndex picks the looping step in progress, so the pass must have at least one. The prize
    // is chosen here; UpdateStatus changes its state but not its icon.
    const SeasonPassEventStepData& step =
        eventOrganizer.EventData().LoopingEventSteps()[size_t(eventOrganizer.Progress().LoopIndex)];
    _prize->SetUp(step.StepRewards, step.ChestType, Anchor::TOP_CENTER, descriptions);
}

void SeasonPassLoopingPrizePanel::UpdateStatus() {
    const SeasonPassEventOrganizer& pass = *_eventOrganizer;
    const SeasonPassEventSaveData& record = pass.Progress();
    // A pass without looping progress leaves the panel untouched, as LoopIndex would then point at
    // nothing.
    if (record.LoopingGoalProgress.empty()) return;
    const int goal = pass.EventData().LoopingEventSteps()[size_t(record.LoopIndex)].Goal();
    // Loop rewards can be claimed only with the premium pass, even if some are counted.
    const bool isComplete = pass.IsFinalStepCompleted(),
               isClaimable = record.IsVipActive && record.LoopRewardsToClaim > 0;

    // The claimed mark is never shown, since this prize can be earned again.
    _prize->ShowState(isClaimable && !pass.IsExpired(), false, !record.IsVipActive);
    Show(_stepProgressBar, record.IsVipActive && isComplete);
    Show(_prizeProgressBar, isComplete);
    _prizeProgressFill->SetFillAmount(float(record.TotalLoopProgress) / float(goal));
    Write(_progressCountText, Format("{0}/{1}", record.TotalLoopProgress, goal));
    Show(_claimAmountIcon, isClaimable);
    Write(_claimAmountText, ToText(record.LoopRewardsToClaim));
    Show(_instructionText, !isClaimable);
    // Without the premium pass the text asks for it, in one wording before the last step is
    // completed and another after. With it, the text says either to finish the pass or that it is
    // complete. It is hidden while something can be claimed.
    const LocalisedText& forFree = isComplete ? _activateVIPPassCompleteText : _activateVIPPassIncompleteText;
    Write(_instructionText, !record.IsVipActive ? forFree : isComplete ? _passCompleteText : _finishPassText);
    Owner().GetRect()->SetHeight(isComplete ? _completeHeight : _incompleteHeight);
}

void SeasonPassLoopingPrizePanel::ClaimPrize() {
    if (_eventOrganizer == nullptr) return;
    // The waiting rewards are listed before they are collected, and the routine keeps its own
    // copy, so the notices can go on while the claim is already booked.
    StartRoutine(_prize->AnimateRewardDingDongs(_eventOrganizer->GetAllLoopRewards()));
    _eventOrganizer->CollectAllLoopRewards();
    UpdateStatus();
}

// The rewards and the chest type are left out, as SetUp provides them at run time.
DESCRIBE(SeasonPassPrize) {
    Field<&Self::_prizeParent>();
    Field<&Self::_idleSkinPrizeParent>();
    Field<&Self::_claimButton>();
    Field<&Self::_claimedCheckmark>();
    Field<&Self::_lock>();
    Field<&Self::_dingDongContainer>();
    Field<&Self::_dingDongSFX>();
}
// The organizer, the dialog and the step index are not registered either; they come from
// SetUpPanel. The two claims are registered as operations that take no argument, each fixing its
// own prize and track.
DESCRIBE(SeasonPassEventStepPanel) {
    Field<&Self::_freePrize>();
    Field<&Self::_vipPrize>();
    Field<&Self::_stepProgressBar>();
    Field<&Self::_stepProgressFill>();
    Field<&Self::_completeCircle>();
    Field<&Self::_completeParticles>();
    Field<&Self::_incompleteCircle>();
    Field<&Self::_incompletePuff>();
    Field<&Self::_inProgressBacking>();
    Field<&Self::_lockedIcon>();
    Field<&Self::_stepNumberText>();
    Field<&Self::_progressCountText>();
    Field<&Self::_hideDialogDuringChestClaim>();
    Operation<&Self::ClaimFreePrize>();
    Operation<&Self::ClaimVIPPrize>();
}
DESCRIBE(SeasonPassLoopingPrizePanel) {
    Field<&Self::_prize>();
    Field<&Self::_stepProgressBar>();
    Field<&Self::_prizeProgressBar>();
    Field<&Self::_prizeProgressFill>();
    Field<&Self::_progressCountText>();
    Field<&Self::_claimAmountIcon>();
    Field<&Self::_claimAmountText>();
    Field<&Self::_instructionText>();
    Field<&Self::_incompleteHeight>();
    Field<&Self::_completeHeight>();
    Field<&Self::_activateVIPPassIncompleteText>();
    Field<&Self::_activateVIPPassCompleteText>();
    Field<&Self::_finishPassText>();
    Field<&Self::_passCompleteText>();
    Operation<&Self::ClaimPrize>();
}

}
