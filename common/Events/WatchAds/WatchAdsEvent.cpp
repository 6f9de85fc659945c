/*
 * Counts watched adverts towards the steps of an event and makes the player wait between them. The
 * asset keeps the wait as text, validates it and creates the organizer. The organizer adds one for
 * each advert, puts the end of the wait into the event's progress and saves it, and the dialog
 * reads that time back to lock its button.
 */
#include "common/Events/WatchAds/WatchAdsEvent.h"

#include "common/Adverts/AdsProviderBase.h"
#include "common/Events/Screens/BaseEventIcon.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"

namespace Common {

WatchAdsEventDataAsset::WatchAdsEventDataAsset() {
    _rewardPresentationType = EventRewardPresentationType::DIALOG_INTERACTIVE;
    _flyingItemActiveLimit = 1;
}

std::shared_ptr<BaseEventOrganizer> WatchAdsEventDataAsset::NewOrganizer() const {
    return std::make_shared<WatchAdsEventOrganizer>();
}

TimeSpan WatchAdsEventDataAsset::GetAdWatchCooldownFormatted() const {
    // Text that cannot be parsed gives the default wait. The default is parsed on every call and
    // must itself be valid, as its result is dereferenced unchecked.
    return TimeSpan::Parse(_adWatchCooldown).value_or(*TimeSpan::Parse(DefaultCooldown));
}

std::string WatchAdsEventDataAsset::ValidateChildItems() {
    if (KeepValidSpan(_adWatchCooldown, _lastAdWatchCooldown)) return ValidateSteps();
    return "The ad watch cooldown timespan was invalid and has been reset to a previous value." +
           std::string(_eventSteps.empty() ? "\n" : "") + ValidateSteps();
}

bool WatchAdsEventOrganizer::CanQueueFromPending(int totalLevelsCompleted) const {
    return AdsProviderBase::AdsAreEnabled() &&
           StepGoalEventOrganizer::CanQueueFromPending(totalLevelsCompleted);
}

void WatchAdsEventOrganizer::PopulateEvent() {
    StepGoalEventOrganizer::PopulateEvent();
    // Comes after the base has populated the event; an expired one may still be populated, but its
    // icon cannot be pressed.
    if (_icon != nullptr && IsExpired()) _icon->DisableButton();
}

bool WatchAdsEventOrganizer::UpdateEventProgress_Manual() {
    Log::Info("[WatchAdsEventOrganizer] Update Progress (Manual) Running Event: " + EventID());
    const bool completedStep = AddProgress(1);
    _hasProgressToUpdate = true;
    // Set before Save, so that the new count and the wait are stored together.
    EventInstance().SetAdCooldownEndTime(EventData().GetAdWatchCooldownFormatted());
    EventInstance().Save();
    return completedStep;
}

std::optional<CollectionEventStepData> WatchAdsEventOrganizer::StepAfterOneMore() const {
    const int step = GetCurrentEventStepIndex();
    // If the current step lacks one advert, the next completes it and the step is returned; if it
    // lacks two, nothing is.
    return MissingUpTo(step) == 1 ? std::optional(Step(step)) : std::nullopt;
}

void WatchAdsEventOrganizer::CollectRewards() {
    Note("WatchAdsEventOrganizer", "Collect Rewards");
    BeginPresentingRewards();
}

DESCRIBE(WatchAdsEventDataAsset) {
    Field<&Self::_eventGoal>();
    Field<&Self::_adWatchCooldown>();
    Field<&Self::_lastAdWatchCooldown>();
}

DESCRIBE(WatchAdsEventSaveData) {
    Field<&Self::AdCooldownEndTimeUTC>();
}

DESCRIBE(WatchAdsEventOrganizer) {}

}
