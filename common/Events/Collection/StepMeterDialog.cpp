/*
 * Shows an event's steps as icons along one meter and moves the meter from the total seen last to
 * the present one. SetUpDialog writes the texts, places the icons and then starts AdvanceProgress,
 * which runs over many frames with the buttons switched off. For each completed step it passes it
 * calls OnMeterReached, which LevelCollectionEventDialog extends to pay the step before. The total
 * reached is saved as PreviousMeterProgress once the meter stands still, and the next dialog
 * starts from there.
 */
#include "common/Events/Collection/StepMeterDialog.h"

#include "common/Events/Collection/StepGoalEvent.h"
#include "common/Events/Screens/EventDingDongs.h"
#include "common/Events/Screens/EventGoalIconDictionaryDataAsset.h"
#include "common/Events/Screens/Showing.h"
#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

using Look = LevelCollectionEventStepIcon::AnimationStates;

// ---- one step

Button* LevelCollectionEventStepIcon::GetButton() const {
    return _button;
}

void LevelCollectionEventStepIcon::DoAnimate(AnimationStates progressType) {
    if (progressType != Look::NONE && _animator != nullptr) _animator->SetTrigger(NameOf(progressType));
}

void LevelCollectionEventStepIcon::Hide() {
    // The hidden button also marks the gift as gone: both OnMeterReached methods test whether it
    // is active before they touch the icon.
    Show(_button, false);
    DoAnimate(Look::HIDE);
}

void LevelCollectionEventStepIcon::GiveRewardDingDongs(EventRewardList rewards) {
    Hide();
    // One space for each reward has to be there before PopOut asks for them.
    _dingDongContainer->SetActiveSpaces(int(rewards.size()));
    if (EventDingDongFactory::Instance() != nullptr) StartRoutine(PopOut(std::move(rewards)));
}

// The list is taken by value, because the routine goes on after its caller has returned and a
// reference could point to nothing by then.
Routine LevelCollectionEventStepIcon::PopOut(EventRewardList rewards) {
    for (const EventRewardParameter& reward : rewards) {
        EventDingDongFactory::Instance()->CreateRewardDingDong(reward,
                                                               _dingDongContainer->GetAvailableSpace());
        SoundManager::TryPlayIfSet(_dingDongSFX);
        // The rewards come one by one; the third follows the first after about 0.4 seconds.
        co_await Seconds(0.2f);
    }
}

void LevelCollectionEventStepDescriptionsPanel::Show(const EventRewardList& rewards, int missing) {
    Owner().SetActive(true);
    _rewardLines.Fill(rewards);
    // The namespace is needed here, as the member Show hides the free function of that name.
    Common::Show(_descriptionText, missing > 0);
    Write(_descriptionText, _descriptionString, {missing});
}

// ---- the meter

StepGoalEventOrganizer* StepMeterDialog::StepOrganizer() const {
    return As<StepGoalEventOrganizer>(Organizer());
}

void StepMeterDialog::SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) {
    BaseEventDialog::SetUpDialog(eventID, originIcon);
    const StepGoalEventOrganizer* event = StepOrganizer();
    if (event == nullptr) return;
    Picture(_progressTrackerImage, EventGoalIconDictionaryDataAsset::PictureOf(*event));
    // The icons are added in step order, so that a step's index is also its icon's index in
    // _collectionStepIcons.
    for (int step = 0; step <= event->GetFinalEventStepIndex(); step++) AddStepIcon(*event, step);
    _descriptionPanel->Hide();

    // As long as a completed step is unpaid, the dialog offers the claim button in place of the
    // play button.
    const bool canClaim = event->CountUnpaidSteps() > 0;
    Show(_playButton, !canClaim);
    Show(_acceptRewardsButton, canClaim);
    const int missing = event->MissingUpTo(event->GetCurrentEventStepIndex());
    const BaseEventGoalIconParameter* goal = EventGoalIconDictionaryDataAsset::Of(*event);
    Write(_eventDescription, canClaim ? _canClaimRewardString : _eventDescriptionString,
          {missing, event->Goal()->EventGoal, goal != nullptr ? goal->GoalName().Text(missing) : ""});
    // Started last, since the routine looks at the icons and switches the buttons set up above.
    StartRoutine(AdvanceProgress());
}

void StepMeterDialog::AddStepIcon(const StepGoalEventOrganizer& event, int step) {
    LevelCollectionEventStepIcon* icon = Instantiate(*_stepIconTemplate, _stepIconsParent.Get());
    _collectionStepIcons.push_back(icon);
    icon->Owner().SetName("Step" + std::to_string(step));
    const int goal = event.GetCumulativeStepProgressRequired(step);
    // The icon sits at its step's share of the whole. Steps of 5, 10 and 5 have cumulative goals
    // of 5, 15 and 20, which gives 0.25, 0.75 and 1. The lower bound of 1 avoids a division by
    // zero when no step asks for anything.
    const Vector2 place(float(goal) / float(std::max(event.GetTotalCumulativeStepProgressRequired(), 1)),
                        0.5f);
    // Both anchors get the same point, so the icon keeps its size and only its place depends on
    // the parent's width.
    icon->Owner().GetRect()->SetAnchorMin(place);
    icon->Owner().GetRect()->SetAnchorMax(place);
    icon->GetButton()->click.Add(*this, [this, step] { OnClickViewDescription(step); });

    if (event.IsStepPaid(step)) return icon->Hide();
    // A step completed since the meter was last seen still starts as in progress; OnMeterReached
    // makes it ready when the meter gets there.
    const bool wasSeenReady =
        event.IsStepCompleted(step) && goal <= event.StepGoalProgress().PreviousMeterProgress;
    icon->DoAnimate(wasSeenReady ? Look::READY : Look::IN_PROGRESS);
}

void StepMeterDialog::OnClickViewDescription(int stepIndex) {
    const StepGoalEventOrganizer* event = StepOrganizer();
    if (event == nullptr || stepIndex < 0 || stepIndex > event->GetFinalEventStepIndex()) return;
    // A second click on the same step closes its bubble, and a third opens it again, since the
    // bubble is then no longer active. A click on another step refills the open bubble.
    if (std::exchange(_describedStep, stepIndex) == stepIndex && _descriptionPanel->IsActive())
        return _descriptionPanel->Hide();
    _descriptionPanel->Show(event->Step(stepIndex).StepRewards, event->MissingUpTo(stepIndex));
    // The tail moves sideways to point at the clicked icon and keeps its own height.
    if (SceneObject* tail = _descriptionPanel->Owner().FindChild("Tail"))
        tail->SetPosition(
            {_collectionStepIcons[size_t(stepIndex)]->Owner().Position().x, tail->Position().y});
}

Routine StepMeterDialog::AdvanceProgress() {
    // The organizer may go away while the routine waits for a frame, so the loop and the save
    // below test this reference again.
    const Ref<StepGoalEventOrganizer> event = StepOrganizer();
    const int reached = event->StepGoalProgress().TotalProgress(),
              total = event->GetTotalCumulativeStepProgressRequired();
    // The total seen last may be more than the progress now, for instance after the progress was
    // reset. The inner maximum keeps the upper bound from falling below the lower one, which
    // std::clamp requires.
    const int start = std::clamp(event->StepGoalProgress().PreviousMeterProgress, 0, std::max(reached, 0));
    const auto isPassed = [&](int step, float meter) {
        return step < int(_collectionStepIcons.size()) && event->IsStepCompleted(step) &&
               float(event->GetCumulativeStepProgressRequired(step)) <= meter;
    };
    // Steps that the meter had passed before are skipped here, or their rewards would pop out once
    // more.
    int next = 0;
    while (isPassed(next, float(start))) next++;
    _eventStepProgress.Show(reached, total);
    _eventStepProgress.Fill(float(start), total);
    if (_stepAnimator != nullptr) {
        _stepAnimator->SetInteger(START_STEP_ANIM_KEY, next);
        _stepAnimator->SetInteger(NEXT_STEP_ANIM_KEY, next - 1); // none has been reached since
    }
    // With nothing new to show, the buttons stay usable and nothing is saved.
    if (start == reached) co_return;

    ToggleButtonStates(false);
    // The speed is an amount for each frame, raised when the way is long. If a frame took 0.02
    // seconds, a gap of 500 with a limit of 2.5 seconds would give 4 a frame and 125 frames. A gap
    // of 10 would give only 0.08, so the usual 0.25 would hold.
    const float speed = std::max(_progressFillSpeed,
                                 float(reached - start) * float(Clock::StepSeconds()) / _longestFillSeconds);
    for (float meter = float(start); meter < float(reached) && event != nullptr;) {
        // Cut off at the target, so the last frame shows exactly the total and the loop ends.
        meter = std::min(meter + speed, float(reached));
        _eventStepProgress.Fill(meter, total);
        while (isPassed(next, meter)) OnMeterReached(next++);
        co_await NextFrame();
    }
    if (event != nullptr) {
        // Written only after the whole way; if the routine ends sooner, the next dialog shows the
        // same way again. It is the total read at the start, so progress made meanwhile is left
        // for the next time.
        event->StepGoalProgress().PreviousMeterProgress = reached;
        event->BaseEventInstance().Save();
    }
    // Runs also when the organizer has gone, so that the player can still close the dialog.
    ToggleButtonStates(true);
}

void StepMeterDialog::OnMeterReached(int stepIndex) {
    if (_stepAnimator != nullptr) _stepAnimator->SetInteger(NEXT_STEP_ANIM_KEY, stepIndex);
    // A gift that was already given stays hidden and must not be animated back.
    if (_collectionStepIcons[size_t(stepIndex)]->GetButton()->Owner().ActiveSelf())
        _collectionStepIcons[size_t(stepIndex)]->DoAnimate(Look::READY);
}

void StepMeterDialog::ToggleButtonStates(bool interactable) {
    _isMeterMoving = !interactable;
    _playButton->SetInteractable(interactable);
    _acceptRewardsButton->SetInteractable(interactable);
    SetCloseButtonsInteractable(interactable);
}

// ---- of levels

void LevelCollectionEventDialog::OnMeterReached(int stepIndex) {
    // The reached step becomes ready first, then the one before is settled: reaching step 1 gives
    // out the rewards of step 0. The last step has no successor and is left for the claim button.
    StepMeterDialog::OnMeterReached(stepIndex);
    StepGoalEventOrganizer& event = *StepOrganizer();
    if (stepIndex == 0) return;
    LevelCollectionEventStepIcon& before = *_collectionStepIcons[size_t(stepIndex - 1)];
    if (!before.GetButton()->Owner().ActiveSelf()) return;
    before.GiveRewardDingDongs(event.Step(stepIndex - 1).StepRewards);
    // A step paid already only has its rewards shown; without this the update below would run for
    // nothing.
    if (event.IsStepPaid(stepIndex - 1)) return;
    // Has to be set before the update, which follows at once and should find it in place.
    event.RewardPresentationType = EventRewardPresentationType::IMMEDIATE;
    event.UpdateEventProgress_Manual();
}

void LevelCollectionEventDialog::OnClickAcceptRewards() {
    // The dialog closes in either case, also when there is no organizer left to update.
    if (BaseEventOrganizer* organizer = Organizer()) organizer->UpdateEventProgress_Manual();
    CloseDialog();
}

DESCRIBE(LevelCollectionEventStepIcon) {
    Field<&Self::_button>();
    Field<&Self::_dingDongContainer>();
    Field<&Self::_dingDongSFX>();
    Field<&Self::_animator>();
}

DESCRIBE(LevelCollectionEventStepDescriptionsPanel) {
    Field<&Self::_rewardLines>();
    Field<&Self::_descriptionText>();
    Field<&Self::_descriptionString>();
}

DESCRIBE(StepMeterDialog) {
    Field<&Self::_eventStepProgress>();
    Field<&Self::_progressTrackerImage>();
    Field<&Self::_stepIconTemplate>();
    Field<&Self::_stepIconsParent>();
    Field<&Self::_descriptionPanel>();
    Field<&Self::_progressFillSpeed>();
    Field<&Self::_longestFillSeconds>();
    Field<&Self::_playButton>();
    Field<&Self::_acceptRewardsButton>();
    Field<&Self::_stepAnimator>();
    Field<&Self::_eventDescription>();
    Field<&Self::_eventDescriptionString>();
    Field<&Self::_canClaimRewardString>();
    Operation<&Self::OnClickAcceptRewards>();
    Operation<&Self::OnClickViewDescription>();
}

DESCRIBE(LevelCollectionEventDialog) {}

}
