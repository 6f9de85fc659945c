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

void CollectionEventStepPanel::SetUpCollectionStepPanel(const BaseEventStepData& stepData, Place place) {
    const bool isCompleted = place.step < place.activeIndex;
    Show(_lockImage, place.step > place.activeIndex);
    Show(_activeStepGlow, place.step == place.activeIndex);
    Show(_checkmarkImage, isCompleted);
    Show(_completedStepCountBacking, isCompleted);
    Show(_inProgressStepCountBacking, !isCompleted);
    Write(isCompleted ? _completedStepCountText : _inProgressStepCountText, ToText(place.Number(), "N0"));
    Show(_topPrizeBanner, place.showTopPrize && !isCompleted);
    Show(_bottomHalfTimeline, place.step != place.firstStep);
    Show(_topHalfTimeline, place.step != place.lastStep || place.step == place.firstStep);
    if (isCompleted) return;
    const float side = _rewardIconParent->GetRect()->Size().y;
    for (const EventRewardParameter& reward : stepData.StepRewards)
        BaseEventRewardIcon::CreateInRow(reward, *_rewardIconParent, {side, side});
}

void CollectionEventStepPanel::OnButtonPress() {
    Log::Error(_lockImage != nullptr && _lockImage->ActiveSelf() ? "Locked" : "POPUP");
    Log::Error(ToText(Owner().LocalPosition().y + Owner().GetRect()->Size().y / 2));
}

void CollectionEventSummaryDialog::SetUpDialog(const std::string& eventID, BaseEventIcon* originIcon) {
    BaseEventDialog::SetUpDialog(eventID, originIcon);
    const auto* event = As<CollectionEventOrganizer>(Organizer());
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
    EventDialogFactory* factory = EventDialogFactory::Instance();
    if (factory == nullptr || Organizer() == nullptr) return;
    if (_pairedDialog != nullptr) {
        _pairedDialog->OpenDialog();
    } else {
        const BaseEventDataAsset& event = Organizer()->BaseEventData();
        const auto reopen = [self = Ref(this)] {
            if (self != nullptr) self->OpenDialog();
        };
        _pairedDialog =
            toStartingDialog
                ? factory->SwapToStartingDialog(event.StartingDialogKey(), _eventID, reopen, nullptr, this)
                : factory->SwapToEventDialog(event.EventDialogKey(), _eventID, {}, _originIcon, this);
    }
    HideDialog(true);
}

void CollectionEventDialog::SetUpFor(const CollectionEventOrganizer& event) {
    const int current = event.GetCurrentEventStepIndex(), last = event.GetFinalEventStepIndex();
    SceneObject& content = *_eventScrollView->Content();
    const SceneObject* currentPanel = nullptr;
    for (int step = 0; step <= last; step++) {
        CollectionEventStepPanel* panel = Instantiate(*_collectionStepPanel, &content);
        panel->SetUpCollectionStepPanel(event.Step(step),
                                        {.step = step,
                                         .activeIndex = event.IsFinalStepCompleted() ? last + 1 : current,
                                         .lastStep = last,
                                         .reverseCount = _reverseCount});
        if (step == current) currentPanel = &panel->Owner();
    }
    content.GetRect()->SetAnchoredPosition({0, ScrollHeightThatCentres(*_eventScrollView, *currentPanel)});
}

void CollectionEventStartingDialog::SetUpFor(const CollectionEventOrganizer& event) {
    if (_grandPrizeRewardIconParent != nullptr)
        event.Step(event.GetFinalEventStepIndex()).ShowIn(*_grandPrizeRewardIconParent, false);
    Write(_eventDescription, CreateEventDescription(event));
}

std::string
CollectionEventStartingDialog::CreateEventDescription(const CollectionEventOrganizer& event) const {
    const CollectionEventStepData& step = event.Step(event.GetCurrentEventStepIndex());
    const BaseEventGoalIconParameter* goal = EventGoalIconDictionaryDataAsset::Of(event);
    if (goal == nullptr || step.StepRewards.empty()) return {};
    const EventRewardParameter& reward = step.StepRewards.front();
    const EventRewardIconParameter* entry =
        EventRewardIconDictionaryDataAsset::Current()->GetRewardIconParameter(reward);
    const int quantity = reward.RewardIsAlwaysSingular() ? 1 : reward.RewardQuantity;
    return _eventDescriptionString.Text(step.StepGoal, goal->GoalName().Text(step.StepGoal), quantity,
                                        entry != nullptr ? entry->GetRewardName(reward, {quantity}) : "");
}

DESCRIBE(CollectionEventStepPanel) {
    Field("_activeStepGlow", &Self::_activeStepGlow);
    Field("_completedStepCountBacking", &Self::_completedStepCountBacking);
    Field("_completedStepCountText", &Self::_completedStepCountText);
    Field("_inProgressStepCountBacking", &Self::_inProgressStepCountBacking);
    Field("_inProgressStepCountText", &Self::_inProgressStepCountText);
    Field("_topHalfTimeline", &Self::_topHalfTimeline);
    Field("_bottomHalfTimeline", &Self::_bottomHalfTimeline);
    Field("_rewardIconParent", &Self::_rewardIconParent);
    Field("_checkmarkImage", &Self::_checkmarkImage);
    Field("_lockImage", &Self::_lockImage);
    Field("_topPrizeBanner", &Self::_topPrizeBanner);
    Operation("OnButtonPress", &Self::OnButtonPress);
}

DESCRIBE(CollectionEventSummaryDialog) {
    Field("_eventStepProgress", &Self::_eventStepProgress);
    Field("_currentCollectionGoalImage", &Self::_currentCollectionGoalImage);
    Field("_rewardIconParent", &Self::_rewardIconParent);
    Field("_leaderboardPrizeController", &Self::_leaderboardPrizeController);
    Field("_seasonPassEventNameText", &Self::_seasonPassEventNameText);
    Operation("OpenStartingDialog", &Self::OpenStartingDialog);
    Operation("OpenEventDialog", &Self::OpenEventDialog);
}

DESCRIBE(CollectionEventDialog) {
    Field("_eventScrollView", &Self::_eventScrollView);
    Field("_collectionStepPanel", &Self::_collectionStepPanel);
    Field("_reverseCount", &Self::_reverseCount);
}

DESCRIBE(CollectionEventStartingDialog) {
    Field("_grandPrizeRewardIconParent", &Self::_grandPrizeRewardIconParent);
    Field("_eventDescription", &Self::_eventDescription);
    Field("_eventDescriptionString", &Self::_eventDescriptionString);
}

}
