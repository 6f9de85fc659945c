/*
 * Builds the two dialogs of a collection event and the panels of its timeline. SetUpDialog in the
 * shared base fills what both dialogs show from the organizer's current step, then hands the
 * organizer to the subclass through SetUpFor, where one dialog lays out a panel for each step and
 * the other describes the current step and shows the final prize. Swap moves between the two: it
 * keeps the partner in _pairedDialog, opens it and hides itself. The organizer is only read here;
 * no event progress changes.
 */
#include "common/Events/Collection/CollectionEventDialogs.h"

#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "common/Events/Rewards/EventRewardIconDictionaryDataAsset.h"
#include "common/Events/Rewards/EventRewardIcons.h"
#include "common/Events/Screens/BaseEventIcon.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Events/Screens/EventGoalIconDictionaryDataAsset.h"
#include "common/Events/Screens/Showing.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Widgets/ScrollView.h"

namespace Common {

// The step's position relative to activeIndex decides its look: below is completed, equal is
// glowing, above is locked. With activeIndex 2, steps 0 and 1 get the checkmark, step 2 glows and
// step 3 shows the lock.
void CollectionEventStepPanel::SetUpCollectionStepPanel(const BaseEventStepData& stepData, Place place) {
    const bool isCompleted = place.step < place.activeIndex;
    Show(_lockImage, place.step > place.activeIndex);
    Show(_activeStepGlow, place.step == place.activeIndex);
    Show(_checkmarkImage, isCompleted);
    Show(_completedStepCountBacking, isCompleted);
    Show(_inProgressStepCountBacking, !isCompleted);
    // Number() counts from one. With lastStep 4, step 0 reads 1, or 5 when reverseCount is set.
    Write(isCompleted ? _completedStepCountText : _inProgressStepCountText, ToText(place.Number(), "N0"));
    Show(_topPrizeBanner, place.showTopPrize && !isCompleted);
    // The line is cut at both ends of the timeline: no lower half on the first step, no upper half
    // on the last. If there is a single step, it is first and last at once and keeps its upper
    // half.
    Show(_bottomHalfTimeline, place.step != place.firstStep);
    Show(_topHalfTimeline, place.step != place.lastStep || place.step == place.firstStep);
    // Completed panels stop here, so they get no reward icons.
    if (isCompleted) return;
    // The icons are square, with the height of their row as the side.
    const float side = _rewardIconParent->GetRect()->Size().y;
    for (const EventRewardParameter& reward : stepData.StepRewards)
        BaseEventRewardIcon::CreateInRow(reward, *_rewardIconParent, {side, side});
}

void CollectionEventStepPanel::OnButtonPress() {
    Log::Error(_lockImage != nullptr && _lockImage->ActiveSelf() ? "Locked" : "POPUP");
    // Half the height is added to the local position, which gives the top edge if the pivot lies
    // in the middle: y 300 with height 200 logs 400.
    Log::Error(ToText(Owner().LocalPosition().y + Owner().GetRect()->Size().y / 2));
}

void CollectionEventSummaryDialog::SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) {
    BaseEventDialog::SetUpDialog(eventID, originIcon);
    const auto* event = As<CollectionEventOrganizer>(Organizer());
    // With any other kind of organizer, or none, the dialog keeps what the base class set up and
    // SetUpFor is not called.
    if (event == nullptr) return;
    ShowSeasonPassName(_seasonPassEventNameText);
    const int step = event->GetCurrentEventStepIndex();
    _eventStepProgress.Show(event->StepProgress(step), event->Step(step).StepGoal);
    Picture(_currentCollectionGoalImage, EventGoalIconDictionaryDataAsset::PictureOf(*event));
    if (_rewardIconParent != nullptr) event->Step(step).ShowIn(*_rewardIconParent);
    if (_leaderboardPrizeController != nullptr && event->HasLeaderboardMode())
        _leaderboardPrizeController->Init(event->LeaderboardMode()->GetTopPrizeChaseRewardParameter());
    SetUpFor(*event);
}

// The one that was opened second leads back to the first when it closes.
void CollectionEventSummaryDialog::Swap(bool toStartingDialog) {
    // Without a factory or an organizer nothing happens, and this dialog stays open.
    EventDialogFactory* factory = EventDialogFactory::Instance();
    if (factory == nullptr || Organizer() == nullptr) return;
    if (_pairedDialog != nullptr) {
        _pairedDialog->OpenDialog();
    } else {
        const BaseEventDataAsset& event = Organizer()->BaseEventData();
        // The callback may run long after this call, so it holds a Ref and does nothing if this
        // dialog has been destroyed by then. Only the starting dialog receives it; the event
        // dialog gets an empty callback and the origin icon instead.
        const auto reopen = [self = Ref(this)] {
            if (self != nullptr) self->OpenDialog();
        };
        _pairedDialog =
            toStartingDialog
                ? factory->SwapToStartingDialog(event.StartingDialogKey(), _eventID, reopen, nullptr, this)
                : factory->SwapToEventDialog(event.EventDialogKey(), _eventID, {}, _originIcon, this);
    }
    // Hiding comes last, once the partner has been opened or requested.
    HideDialog(true);
}

// Needs a current step between 0 and the final one, because the panel found for it in the loop is
// dereferenced for scrolling.
void CollectionEventDialog::SetUpFor(const CollectionEventOrganizer& event) {
    const int current = event.GetCurrentEventStepIndex(), last = event.GetFinalEventStepIndex();
    SceneObject& content = *_eventScrollView->Content();
    const SceneObject* currentPanel = nullptr;
    for (int step = 0; step <= last; step++) {
        CollectionEventStepPanel* panel = Instantiate(*_collectionStepPanel, &content);
        // Once the final step is completed, activeIndex moves one past the end, so that the last
        // panel also counts as completed. With last 4 it becomes 5, and step 4 is below it; with 4
        // it would still glow as active.
        panel->SetUpCollectionStepPanel(event.Step(step),
                                        {.step = step,
                                         .activeIndex = event.IsFinalStepCompleted() ? last + 1 : current,
                                         .lastStep = last,
                                         .reverseCount = _reverseCount});
        if (step == current) currentPanel = &panel->Owner();
    }
    // Scrolling has to wait until the loop is over, since it depends on the current step's panel.
    content.GetRect()->SetAnchoredPosition({0, ScrollHeightThatCentres(*_eventScrollView, *currentPanel)});
}

void CollectionEventStartingDialog::SetUpFor(const CollectionEventOrganizer& event) {
    // The grand prize is whatever the final step pays, whichever step is current.
    if (_grandPrizeRewardIconParent != nullptr)
        event.Step(event.GetFinalEventStepIndex()).ShowIn(*_grandPrizeRewardIconParent, false);
    Write(_eventDescription, CreateEventDescription(event));
}

// Fills the localised sentence for the current step, using just the first of its rewards. The
// result is empty if the goal has no icon entry or the step has no rewards.
std::string
CollectionEventStartingDialog::CreateEventDescription(const CollectionEventOrganizer& event) const {
    const CollectionEventStepData& step = event.Step(event.GetCurrentEventStepIndex());
    const BaseEventGoalIconParameter* goal = EventGoalIconDictionaryDataAsset::Of(event);
    if (goal == nullptr || step.StepRewards.empty()) return {};
    const EventRewardParameter& reward = step.StepRewards.front();
    const EventRewardIconParameter* entry =
        EventRewardIconDictionaryDataAsset::Current()->GetRewardIconParameter(reward);
    // A reward that is always singular counts as 1 here, even if its RewardQuantity is 50. The
    // same number goes to the reward's name, so the sentence and the name agree.
    const int quantity = reward.RewardIsAlwaysSingular() ? 1 : reward.RewardQuantity;
    return _eventDescriptionString.Text(step.StepGoal, goal->GoalName().Text(step.StepGoal), quantity,
                                        entry != nullptr ? entry->GetRewardName(reward, {quantity}) : "");
}

DESCRIBE(CollectionEventStepPanel) {
    Field<&Self::_activeStepGlow>();
    Field<&Self::_completedStepCountBacking>();
    Field<&Self::_completedStepCountText>();
    Field<&Self::_inProgressStepCountBacking>();
    Field<&Self::_inProgressStepCountText>();
    Field<&Self::_topHalfTimeline>();
    Field<&Self::_bottomHalfTimeline>();
    Field<&Self::_rewardIconParent>();
    Field<&Self::_checkmarkImage>();
    Field<&Self::_lockImage>();
    Field<&Self::_topPrizeBanner>();
    Operation<&Self::OnButtonPress>();
}

DESCRIBE(CollectionEventSummaryDialog) {
    Field<&Self::_eventStepProgress>();
    Field<&Self::_currentCollectionGoalImage>();
    Field<&Self::_rewardIconParent>();
    Field<&Self::_leaderboardPrizeController>();
    Field<&Self::_seasonPassEventNameText>();
    // Swap takes an argument and is not listed; these two wrappers fix it to one direction each.
    Operation<&Self::OpenStartingDialog>();
    Operation<&Self::OpenEventDialog>();
}

DESCRIBE(CollectionEventDialog) {
    Field<&Self::_eventScrollView>();
    Field<&Self::_collectionStepPanel>();
    Field<&Self::_reverseCount>();
}

DESCRIBE(CollectionEventStartingDialog) {
    Field<&Self::_grandPrizeRewardIconParent>();
    Field<&Self::_eventDescription>();
    Field<&Self::_eventDescriptionString>();
}

}
