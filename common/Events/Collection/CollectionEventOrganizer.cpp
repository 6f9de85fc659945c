/*
 * Turns won levels into progress and decides whether the steps or the leaderboard receive it. Two
 * facts steer nearly all of it: whether _leaderboardMode exists, which means a leaderboard could
 * be loaded, and whether the saved record says that the event has entered it. Until then the
 * overrides mostly add to what StepGoalEventOrganizer does; afterwards they hand the work to the
 * leaderboard. A level comes in through UpdateEventProgress_Automatic, UpdateEventProgress_Manual
 * begins the presentation, UpdateRunningEvent pays and presents, and AcceptEventRewards closes it
 * and may switch to the leaderboard.
 */
#include "common/Events/Collection/CollectionEventOrganizer.h"

#include "common/Events/Collection/EventProgressAdReward.h"
#include "common/Events/EventLog.h"
#include "common/Events/EventManager.h"
#include "common/Events/Leaderboard/EventLeaderboardMode.h"
#include "common/Events/Rewards/CustomRewardsHandler.h"
#include "common/Events/Screens/BaseEventDialog.h"
#include "common/Events/Screens/BaseEventIcon.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Values/Sums.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"

namespace Common {

using enum EventState;

namespace {
constexpr std::string_view Speaker = "CollectionEventOrganizer";
}

// Can be called repeatedly: an existing mode object is reused and loaded again. With an empty id
// or a failed load the pointer becomes null, and the event goes on as one that has steps only.
void CollectionEventOrganizer::SetUpStatePrerequisites() {
    const std::string modeId = EventData().LeaderboardModeEventId();
    if (_leaderboardMode == nullptr)
        _leaderboardMode = std::make_shared<LevelFormattedEventLeaderboardMode>();
    if (modeId.empty() || !_leaderboardMode->Load(*this, modeId, true)) {
        _leaderboardMode = nullptr;
        return;
    }
    CollectionEventSaveData& record = EventInstance().Progress();
    const bool isShowingSteps = _currentState == PresentingRewards || _currentState == AcceptingRewards;
    // Catches a record whose steps are done but which never entered the leaderboard. While step
    // rewards are being presented or accepted it is left alone, because AcceptEventRewards makes
    // the switch itself. An expired event is switched only if its leaderboard had been activated.
    if (record.Completed && !record.LeaderboardMode && !isShowingSteps &&
        (!IsExpired() || _leaderboardMode->IsActivated())) {
        Log::Warning(EventLogLine(
            Speaker, "Event " + EventID() +
                         " wasn't in LeaderboardMode despite having completed all steps and "
                         "containing a valid leaderboard event id.Activating leaderboard mode."));
        record.LeaderboardMode = true;
        EventInstance().Save();
    }
    Log::Info(EventLogLine(Speaker, "Created leaderboard mode for " + _leaderboardMode->GetLeaderboardID()));
}

void CollectionEventOrganizer::ReloadSaveDataInternal(const std::string& dataKey,
                                                      const std::string& jsonData) {
    // Data under the event's own key belongs to the steps; data under another key is passed to the
    // leaderboard, or dropped if there is none.
    if (dataKey == EventID()) return StepGoalEventOrganizer::ReloadSaveDataInternal(dataKey, jsonData);
    if (HasLeaderboardMode()) _leaderboardMode->UpdateSaveData(jsonData);
}

bool CollectionEventOrganizer::IsCompleted() const {
    // As soon as a leaderboard is loaded, it alone decides, even before the event has entered it.
    // Finishing the steps therefore doesn't complete such an event.
    return HasLeaderboardMode() ? _leaderboardMode->IsCompleted() : Record().Completed;
}

bool CollectionEventOrganizer::IsStepCompleted(int stepIndex) const {
    const int steps = int(EventData().CollectionEventSteps().size());
    // With 5 steps, index 5 passes silently and 6 is logged along with the save data. Logging
    // doesn't stop the call; the base class answers either way.
    if (stepIndex > steps) {
        Log::Exception(Format("[CollectionEventOrganizer] {0}, {1}, {2}, {3}, {4}", EventID(),
                              EventData().LeaderboardModeEventId(), stepIndex, steps,
                              StepGoalProgress().EventGoalProgress.size()));
        Log::Exception(BaseEventSaveData::DumpSaveData());
    }
    return StepGoalEventOrganizer::IsStepCompleted(stepIndex);
}

bool CollectionEventOrganizer::FinishesEndingAutomatically() const {
    // In leaderboard mode the ending has to wait until the leaderboard is settled.
    return !IsInLeaderboardMode() || _leaderboardMode->IsSettled();
}

// ---- prizes

const EventRewardParameter* CollectionEventOrganizer::GetChasePrizeRewardParameter() const {
    for (const CollectionEventStepData& step : EventData().CollectionEventSteps()) {
        if (!step.StepRewards.empty() && step.StepRewards.front().IsChasePrize)
            return &step.StepRewards.front();
    }
    return nullptr;
}

// Looks at all rewards of a step, not just the first. With unobtainedOnly the search starts after
// the last completed step: if that is 2, it begins at 3, and if it is the final one, the list is
// empty.
EventRewardList CollectionEventOrganizer::GetChasePrizeRewardParameters(bool unobtainedOnly) const {
    EventRewardList prizes;
    for (int step = unobtainedOnly ? GetLastCompletedEventStepIndex() + 1 : 0;
         step <= GetFinalEventStepIndex(); step++)
        std::ranges::copy_if(Step(step).StepRewards, std::back_inserter(prizes),
                             &EventRewardParameter::IsChasePrize);
    return prizes;
}

// Gives at most one reward, the current step's first, and only if it is an idle skin. After the
// final step there is no next reward, so the list is empty.
EventRewardList CollectionEventOrganizer::GetNextIdleSkinRewards() const {
    const EventRewardList& rewards = Step(GetCurrentEventStepIndex()).StepRewards;
    if (IsFinalStepCompleted() || rewards.empty() || rewards.front().EventReward != EventRewardType::IdleSkin)
        return {};
    return {rewards.front()};
}

// ---- won levels

bool CollectionEventOrganizer::CanUpdateGameEventProgress(std::string_view lastGameMode) const {
    return NameOf(EventData().GameMode()) == lastGameMode;
}

// A negative count is treated as 0. The first entry whose key matches the difficulty wins,
// whatever its case, and later duplicates are ignored: 12 items with a modifier of 2 make 24.
// Without a difficulty, or without a match, the plain count stands.
int CollectionEventOrganizer::CountWithModifier(const EventLastGameProgressData& level) const {
    const int count = std::max(level.GetLastGameGoalCount(*Goal()), 0);
    const std::string difficulty = level.GetBaseModifierKeyString(*Goal());
    for (const EventRewardBaseModifierEntry& entry : EventData().BaseRewardModifiers()) {
        if (!difficulty.empty() && EqualsIgnoreCase(entry.ModifierKey, difficulty))
            return SaturatedProduct(count, entry.ModifierValue);
    }
    return count;
}

int CollectionEventOrganizer::MultiplierOf(const EventLastGameProgressData& level) const {
    return level.GetIs2XMultiplierActive(*Goal()) && EventData().UseGlobalEventMultipliers() ? 2 : 1;
}

// The order matters: the bonus is worked out on the modified count, and the multiplier then covers
// the bonus too. A count of 5 with modifier 2 gives 10; if the advert step returns 15, a
// multiplier of 2 makes it 30.
int CollectionEventOrganizer::CalcLastGameProgressForGoal(const EventLastGameProgressData& level) const {
    // A level without any goal items is worth nothing, and the advert's bonus isn't consulted.
    if (level.GetLastGameGoalCount(*Goal()) < 1) return 0;
    const int withBonus = EventProgressAdReward::calculateReward(CountWithModifier(level));
    Log::Info(Format("EventProgressAdReward: {0}", withBonus));
    return SaturatedProduct(withBonus, MultiplierOf(level));
}

// Only a forecast, nothing is stored: 8 made plus 2 more completes a step of 10.
bool CollectionEventOrganizer::WillProgressCompleteStep(int progressMade) const {
    const int step = GetCurrentEventStepIndex();
    return SaturatedSum(StepProgress(step), progressMade) >= Step(step).StepGoal;
}

// A null level counts as an amount of 0. Returns whether a step was reached, which is always false
// in leaderboard mode.
bool CollectionEventOrganizer::UpdateEventProgress_Automatic(EventLastGameProgressData* level) {
    const int amount = level != nullptr ? std::max(CalcLastGameProgressForGoal(*level), 0) : 0;
    if (amount > 0) _hasProgressToUpdate = true;
    if (HasLeaderboardMode()) {
        Log::Info(
            EventLogLine(Speaker, "Posting score to leaderboard " + _leaderboardMode->GetLeaderboardID()));
        // The leaderboard hears of the amount even while the steps are still running; the flag
        // tells it which phase this is. Before the switch the same amount therefore goes to both.
        if (amount > 0) _leaderboardMode->UpdateEventProgress(amount, IsInLeaderboardMode());
        if (IsInLeaderboardMode()) return false;
    }
    Note(Speaker, "Update Progress Running Event");
    const bool reachedStep = AddProgress(amount);
    EventInstance().Save();
    return reachedStep;
}

bool CollectionEventOrganizer::UpdateEventProgress_Manual() {
    Note(Speaker, "Update Progress (Manual) Running Event");
    // Just starts the presentation; the paying happens in UpdateRunningEvent once the state is
    // PresentingRewards.
    BeginPresentingRewards();
    return true;
}

// ---- updates

void CollectionEventOrganizer::UpdateRunningEvent() {
    if (_currentState == Running) return UpdateRunningEventIcons();
    if (_currentState != PresentingRewards) return;
    if (IsInLeaderboardMode()) {
        if (!IsPastEndTime()) return PresentEventRewards(); // there is nothing to claim yet
        // The results can be presented only after the claim has come back, so presenting is left
        // to the callback.
        _leaderboardMode->ClaimRewards("eventLeaderboard", EventID(), [this] { PresentEventRewards(); });
        return;
    }
    // The level dialog pays the steps that its meter passes at once, and leaves the last to its button.
    const bool isPassing = RewardPresentationType == EventRewardPresentationType::IMMEDIATE &&
                           UsualPresentation() != EventRewardPresentationType::IMMEDIATE;
    GiveRewards(isPassing);
    PresentEventRewards();
}

void CollectionEventOrganizer::IconUpdateDone() {
    IsInLeaderboardMode() ? ShowResultsAtEnd() : StepGoalEventOrganizer::IconUpdateDone();
}

// The teaser is due once, before the event enters its leaderboard: when less than a day remains,
// or when the step before the final one is completed. With 5 steps the final index is 4, so index
// 3 decides.
bool CollectionEventOrganizer::HasPostUpdateTask() const {
    if (!HasLeaderboardMode() || IsInLeaderboardMode() || EventInstance().Progress().HasShownTeaserPopup)
        return false;
    return GetRemainingTime() < TimeSpan::FromDays(1) || IsStepCompleted(GetFinalEventStepIndex() - 1);
}

void CollectionEventOrganizer::RunPostUpdateTask() {
    if (HasPostUpdateTask())
        QueuePopup(_leaderboardMode->GetStartingDialogKey(), [this] { ShowTeaserDialog(); }, false);
}

void CollectionEventOrganizer::ShowTeaserDialog() {
    // Marked as shown when the dialog's turn comes, not when it is queued, so a teaser that never
    // got its turn is offered again.
    EventInstance().Progress().HasShownTeaserPopup = true;
    EventInstance().Save();
    if (_currentState == RunningPostUpdateTask) _currentState = Running;
    // Checked again because the leaderboard may have been dropped while the popup was waiting in
    // the queue.
    if (HasLeaderboardMode()) _leaderboardMode->ShowStartingDialog();
}

// ---- rewards

void CollectionEventOrganizer::AcceptEventRewards() {
    if (_currentState != AcceptingRewards) return;
    if (IsInLeaderboardMode()) {
        _currentState = _leaderboardMode->AcceptRewards() ? SetToComplete : DoneUpdating;
        return;
    }
    StepGoalEventOrganizer::AcceptEventRewards();
    // The base class has just judged the event finished. If a leaderboard exists and time remains,
    // that is overruled and the leaderboard takes over; otherwise the event stays set to complete.
    if (_currentState != SetToComplete || !HasLeaderboardMode() || IsPastEndTime()) return;
    _currentState = DoneUpdating;
    ActivateLeaderboardMode();
}

// ---- the leaderboard

Task<void> CollectionEventOrganizer::ActivateLeaderboardMode() {
    // Saved before the wait, so that an event interrupted during activation continues in
    // leaderboard mode. Needs a loaded leaderboard, which the caller has checked.
    EventInstance().Progress().LeaderboardMode = true;
    EventInstance().Save();
    const Ref<CollectionEventOrganizer> self = this;
    co_await _leaderboardMode->Activate();
    // The organizer may have been destroyed during the wait, and no member can be touched then.
    if (self == nullptr) co_return;
    MakeIconAnew();
    if (HasLeaderboardMode()) _leaderboardMode->DoTransition();
}

void CollectionEventOrganizer::PopulateEvent() {
    if (!IsInLeaderboardMode()) return StepGoalEventOrganizer::PopulateEvent();
    Note(Speaker, "Populating Event in LeaderboardMode");
    // The icon comes first: the menu must not wait for the server.
    if (!ReportDuplicateIcon("Duplcate Event Icon in LeaderboardMode"))
        _icon = _leaderboardMode->CreateIcon(EventData().GetIconLocation(), EventData().PreferredIconSlot());
    // Not awaited: PopulateEvent returns while the leaderboard is still loading.
    PopulateLeaderboard();
}

Task<void> CollectionEventOrganizer::PopulateLeaderboard() {
    // The Ref doesn't keep the mode alive but shows whether it still exists after the wait. The
    // task uses no member of the organizer after that point.
    const Ref<EventLeaderboardMode> mode = _leaderboardMode.get();
    co_await mode->Activate();
    if (mode != nullptr) co_await mode->PopulateEventAsync();
}

void CollectionEventOrganizer::CompleteEventInternal() {
    // The leaderboard is completed whenever it is loaded, even if the event never entered it. The
    // icon goes in either case.
    if (HasLeaderboardMode()) _leaderboardMode->CompleteEvent();
    DestroyEventIcon();
}

// The leaderboard mode isn't listed, as SetUpStatePrerequisites creates it again from the event's
// data.
DESCRIBE(CollectionEventOrganizer) {}

}
