/*
 * Gathers what happens in one level attempt and in the collection event beside it, then hands both
 * to analytics. Two shared records carry the data: `current` for the attempt and `collection` for
 * the event. An attempt passes through InitializeLevelAttempt, UpdateLevelAttempt and
 * FinalizeLevelAttempt before SendLevelAttemptsEvent, because end counts are compared with start
 * counts and the finalizing step marks the records as ready to send. FinalizeEventMilestone has to
 * come after FinalizeLevelAttempt for the same reason. A successful send clears its pending flag,
 * so calling again straight away sends nothing.
 */
#include "common/Analytics/LevelsAttemptAnalyticPayload.h"
#include "common/Analytics/Zorvath/ZorvathEvents.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Time/Clock.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Events/EventBonusHelper.h"
#include "player/Events/EventHelper.h"
#include "player/Events/LeaderboardScoreHelper.h"

namespace Snorb {

namespace {

// Levels below 30 skip the event record. SendFirebaseLevelCompleteEvent derives its level from
// this number too, so a change moves both.
constexpr int FirstLevelWithEvents = 30;
constexpr int FullWinStreak = 5;

// Keeps the last attempt after it has ended as well, which lets TryAgainLevelAttempt restart from
// it.
AppStatic<LevelAttemptEventData> current;
AppStatic<CollectionEventData> collection;

// The collection event that runs now.
struct RunningEvent {
    std::string id;
    int milestone; // from 1
    bool isCompleted;
};

// An empty id means that no event runs, so callers test the optional before they read a milestone.
// Step index 0 is reported as milestone 1.
std::optional<RunningEvent> FindRunningEvent() {
    const std::string id = EventHelper::CurrentEventId();
    if (id.empty()) return std::nullopt;
    return RunningEvent{id, CollectionEventHelper::CurrentStepIndex(id) + 1,
                        LeaderboardScoreHelper::Completed(id)};
}

// A yes-or-no flag, not an amount: 5 at the start and 3 now gives 1, while an equal or higher
// count gives 0.
int Used(int atStart, int now) {
    return now < atStart ? 1 : 0;
}

}

// Refers to the live record, which the next InitializeLevelAttempt overwrites; copy it to keep the
// values.
const LevelAttemptEventData& AnalyticsEventService::LevelAttemptEventData() {
    return *current;
}

// Replaces the whole record, so fields not named here, such as ContinueUsed, fall back to their
// defaults instead of carrying over from the attempt before. The outcome stands at "abort" until
// FinalizeLevelAttempt writes the real one.
void AnalyticsEventService::InitializeLevelAttempt(int levelIndex, Text levelDifficulty, bool isBonusLevel,
                                                   bool isPluskMode, int winStreak, int bonusWinStreak,
                                                   int startCoins, int startMoves, int startLives,
                                                   bool tryAgain) {
    *current = {.LevelAttemptStarted = true,
                .LevelIndex = levelIndex,
                .LevelDifficulty = std::string(levelDifficulty),
                .LevelOutcome = "abort",
                .IsBonusLevel = isBonusLevel,
                .IsPluskMode = isPluskMode,
                .StartTimestamp = Clock::UtcNow().UnixSeconds(),
                .WinStreak = winStreak,
                .FullBoost = bonusWinStreak >= FullWinStreak,
                .StartMoves = startMoves,
                .StartLives = startLives,
                .StartCoins = startCoins};
    // These three steps write into the new record, so they must follow the assignment above, which
    // would reset their fields.
    UpdateBoosterAndPowerupStartCount();
    UpdateInfiniteBoosterStartCount();
    UpdateWinstreakBurstStartCount(bonusWinStreak);
    if (levelIndex < FirstLevelWithEvents) {
        Log::Warning("Skipped InitializeEventMilestone analytics, feature 'EVENTS' is locked");
    } else if (!tryAgain) {
        // Skipped on a retry, so the collection record keeps its start milestone: if the first try
        // began at milestone 3, the retry is still measured from 3.
        InitializeEventMilestone();
    }
    Log::Info(Format("InitializeLevelAttempt: level: {0} | difficulty: {1} | bonusLevel: {2} | pluskMode: "
                     "{3} | winstreak: {4} | bonusWinstreak: {5} | startCoins: {6} | startMoves: {7} | "
                     "startLives: {8} | tryAgain: {9}",
                     levelIndex, current->LevelDifficulty, isBonusLevel, isPluskMode, winStreak,
                     bonusWinStreak, startCoins, startMoves, startLives, tryAgain));
}

// Takes the level, difficulty, modes and start moves from the last attempt; streaks, coins and
// lives may have changed since, so the caller passes them anew.
void AnalyticsEventService::TryAgainLevelAttempt(int winStreak, int bonusWinStreak, int startCoins,
                                                 int startLives) {
    // A copy, so that the arguments don't depend on the record being overwritten. The type needs
    // its namespace because the method of the same name hides it inside the class.
    const Snorb::LevelAttemptEventData last = *current;
    InitializeLevelAttempt(last.LevelIndex, last.LevelDifficulty, last.IsBonusLevel, last.IsPluskMode,
                           winStreak, bonusWinStreak, startCoins, last.StartMoves, startLives, true);
}

// Sets the baseline for UpdateBoosterAndPowerupEndCount. Both methods must use the same number for
// the same item, or the comparison mixes up two inventories.
void AnalyticsEventService::UpdateBoosterAndPowerupStartCount() {
    const ProgressionHandler& player = *ProgressionHandler::Instance();
    current->BoosterRocketInventory = player.GetBoostCount(1);
    current->BoosterTNTInventory = player.GetBoostCount(2);
    current->BoosterRainbowInventory = player.GetBoostCount(3);
    current->PowerupHammerInventory = player.GetPowerupCount(1);
    // Row sweep is 2 and column sweep is 3 here, the reverse of the payout names in
    // AnalyticsEventUtility.
    current->PowerupRowSweepInventory = player.GetPowerupCount(2);
    current->PowerupColumnSweepInventory = player.GetPowerupCount(3);
    current->PowerupShuffleInventory = player.GetPowerupCount(4);
}

// Active means that the end time had not expired when the attempt began; a boost that runs out
// during play still counts as active.
void AnalyticsEventService::UpdateInfiniteBoosterStartCount() {
    const ProgressionHandler& player = *ProgressionHandler::Instance();
    current->InfiniteBoosterRocketActive = !player.HasInfiniteTimeExpired("INFINITE_BOOST_END_TIME1");
    current->InfiniteBoosterTNTActive = !player.HasInfiniteTimeExpired("INFINITE_BOOST_END_TIME2");
    current->InfiniteBoosterRainbowActive = !player.HasInfiniteTimeExpired("INFINITE_BOOST_END_TIME3");
    Log::Info(
        Format("UpdateInfiniteBoosterStartCount: RocketActive: {0} | TNTActive: {1} | RainbowActive: {2}",
               current->InfiniteBoosterRocketActive, current->InfiniteBoosterTNTActive,
               current->InfiniteBoosterRainbowActive));
}

// Each step of the streak adds one item: TNT at 1, rocket at 2, propeller at 3, a second TNT at 4
// and the rainbow at 5. A locked bonus streak counts as 0, which switches all of them off.
void AnalyticsEventService::UpdateWinstreakBurstStartCount(int bonusWinstreak) {
    const int streak = ProgressionHandler::Instance()->IsBonusWinStreakLocked(false) ? 0 : bonusWinstreak;
    current->WinstreakRocketActive = streak >= 2;
    // The sum of two comparisons, so it is a count from 0 to 2: a streak of 3 gives 1, a streak of
    // 4 gives 2.
    current->WinstreakTNTActive = (streak >= 1) + (streak >= 4);
    current->WinstreakPropellerActive = streak >= 3;
    current->WinstreakRainbowActive = streak >= FullWinStreak;
    Log::Info(Format("UpdateWinstreakBurstStartCount: RocketActive: {0} | TNTActive: {1} | PropellerActive: "
                     "{2} | RainbowActive: {3}",
                     current->WinstreakRocketActive, current->WinstreakTNTActive,
                     current->WinstreakPropellerActive, current->WinstreakRainbowActive));
}

// Continues add up over the attempt, while the moves are overwritten, so the last call before the
// event is sent decides MovesLeft.
void AnalyticsEventService::UpdateLevelAttempt(bool continueUsed, int movesLeft) {
    if (continueUsed) current->ContinueUsed++;
    current->EndMoves = movesLeft;
    Log::Info(
        Format("UpdateLevelAttempt: Continue used: {0} | Moves left: {1}", current->ContinueUsed, movesLeft));
}

void AnalyticsEventService::FinalizeLevelAttempt(Text levelOutcome, int endCoins) {
    // Capped at the start balance to keep CoinsUsed from going negative: 500 at the start and 650
    // at the end gives 0 used, 500 and 300 gives 200.
    current->EndCoins = std::min(current->StartCoins, endCoins);
    current->CoinsUsed = current->StartCoins - current->EndCoins;
    current->EndTimestamp = Clock::UtcNow().UnixSeconds();
    current->LevelAttemptStarted = false;
    current->LevelAttemptEnded = true;
    current->LevelOutcome = levelOutcome;
    // SendLevelAttemptsEvent does nothing until this is set.
    current->IsPendingSendEvent = true;
    UpdateBoosterAndPowerupEndCount();
    // An event that was absent or already completed at the start has no progress to report, so
    // FinalizeEventMilestone will skip it.
    collection->IsPendingSendEvent = collection->IsEventActiveAndValid && !collection->IsEventCompleted;
    Log::Info(Format("FinalizeLevelAttempt: outcome: {0} | coinsUsed: {1} | continueUsed: {2}", levelOutcome,
                     current->CoinsUsed, current->ContinueUsed));
}

// Reads the inventory as it is at this moment, so a purchase or reward granted before this call
// raises the count and can cover a use.
void AnalyticsEventService::UpdateBoosterAndPowerupEndCount() {
    const ProgressionHandler& player = *ProgressionHandler::Instance();
    current->BoosterRocketUsed = Used(current->BoosterRocketInventory, player.GetBoostCount(1));
    current->BoosterTNTUsed = Used(current->BoosterTNTInventory, player.GetBoostCount(2));
    current->BoosterRainbowUsed = Used(current->BoosterRainbowInventory, player.GetBoostCount(3));
    current->PowerupHammerUsed = Used(current->PowerupHammerInventory, player.GetPowerupCount(1));
    current->PowerupRowSweepUsed = Used(current->PowerupRowSweepInventory, player.GetPowerupCount(2));
    current->PowerupColumnSweepUsed = Used(current->PowerupColumnSweepInventory, player.GetPowerupCount(3));
    current->PowerupShuffleUsed = Used(current->PowerupShuffleInventory, player.GetPowerupCount(4));
}

// Sends the finished attempt once. With an empty outcome it returns before the flag is cleared, so
// the attempt stays pending.
void AnalyticsEventService::SendLevelAttemptsEvent() {
    if (!current->IsPendingSendEvent) return;
    if (current->LevelOutcome.empty())
        return Log::Error("SendLevelAttemptsEvent: Could not send invalid event. Level outcome is empty!");
    SendLevelAttemptsEvent(*current);
    current->IsPendingSendEvent = false;

    // The milestones below count progress through the normal levels, so losses, aborts, bonus
    // levels and plusk mode stop here.
    if (current->LevelOutcome != "win" || current->IsBonusLevel || current->IsPluskMode) return;
    SendFirebaseLevelCompleteEvent(current->LevelIndex);
    SendSingularLevelCompleteEvent(current->LevelIndex);
}

void AnalyticsEventService::SendLevelAttemptsEvent(const Snorb::LevelAttemptEventData& attempt) {
    LevelsAttemptAnalyticPayload values;
    // Built from the level and the time of sending, not the start time, so the same attempt sent
    // at another second gets another id.
    values.AttemptId = Format("{0}_{1}", attempt.LevelIndex, Clock::UtcNow().UnixSeconds());
    values.StartTimestamp = attempt.StartTimestamp;
    values.EndTimestamp = attempt.EndTimestamp;
    values.Content = attempt.IsPluskMode ? "endOfContentMode" : "normal";
    // For a bonus level, "bonus" takes the place of the recorded difficulty.
    values.Difficulty = attempt.IsBonusLevel ? "bonus" : attempt.LevelDifficulty;
    values.Outcome = attempt.LevelOutcome;
    values.CoinsUsed = attempt.CoinsUsed;
    // The payload holds these counts in 16 bits; a value above 32767 would not survive the cast.
    values.ContinueUsed = int16_t(attempt.ContinueUsed);
    values.StartingMoves = int16_t(attempt.StartMoves);
    values.MovesLeft = int16_t(attempt.EndMoves);
    values.StartingLives = int16_t(attempt.StartLives);
    values.StartCoinBalance = attempt.StartCoins;
    // C++ requires designated initializers in the order in which the members are declared, so keep
    // this order when adding a field.
    values.BoosterInfo = {.BoosterTNTUsed = int16_t(attempt.BoosterTNTUsed),
                          .BoosterRocketUsed = int16_t(attempt.BoosterRocketUsed),
                          .BoosterRainbowUsed = int16_t(attempt.BoosterRainbowUsed),
                          .InfiniteBoosterTNTActive = int16_t(attempt.InfiniteBoosterTNTActive),
                          .InfiniteBoosterRocketActive = int16_t(attempt.InfiniteBoosterRocketActive),
                          .InfiniteBoosterRainbowActive = int16_t(attempt.InfiniteBoosterRainbowActive),
                          .BoosterTNTInventory = attempt.BoosterTNTInventory,
                          .BoosterRocketInventory = attempt.BoosterRocketInventory,
                          .BoosterRainbowInventory = attempt.BoosterRainbowInventory};
    values.PowerupInfo = {.PowerupHammerUsed = int16_t(attempt.PowerupHammerUsed),
                          .PowerupColumnSweepUsed = int16_t(attempt.PowerupColumnSweepUsed),
                          .PowerupRowSweepUsed = int16_t(attempt.PowerupRowSweepUsed),
                          .PowerupShuffleUsed = int16_t(attempt.PowerupShuffleUsed),
                          .PowerupHammerInventory = attempt.PowerupHammerInventory,
                          .PowerupColumnSweepInventory = attempt.PowerupColumnSweepInventory,
                          .PowerupRowSweepInventory = attempt.PowerupRowSweepInventory,
                          .PowerupShuffleInventory = attempt.PowerupShuffleInventory};
    values.WinstreakInfo = {.WinstreakTNTActive = int16_t(attempt.WinstreakTNTActive),
                            .WinstreakRocketActive = int16_t(attempt.WinstreakRocketActive),
                            .WinstreakPropellerActive = int16_t(attempt.WinstreakPropellerActive),
                            .WinstreakRainbowActive = int16_t(attempt.WinstreakRainbowActive),
                            .Winstreak = attempt.WinStreak,
                            .FullBoost = attempt.FullBoost};

    const auto event = std::make_shared<LevelAttemptsEvent>();
    event->Initialize(values);
    // Repeats part of the payload as named parameters; moves, lives and the streak come from the
    // attempt itself, before any narrowing.
    Send(event, {{"attemptId", values.AttemptId},
                 {"content", values.Content},
                 {"difficulty", values.Difficulty},
                 {"outcome", values.Outcome},
                 {"winstreak", attempt.WinStreak},
                 {"fullBoost", values.WinstreakInfo.FullBoost},
                 {"startingMoves", attempt.StartMoves},
                 {"movesLeft", attempt.EndMoves},
                 {"startingLives", attempt.StartLives}});
}

// Reports a single level, 29, the last one before events open.
void AnalyticsEventService::SendFirebaseLevelCompleteEvent(int levelIndex) {
    if (levelIndex == FirstLevelWithEvents - 1) SendMilestoneToProductAnalytics("LevelComplete");
}

// Reports level 1 and every fifth level: 1, 5, 10, 15 and so on, as "level_5_complete" for level
// 5.
void AnalyticsEventService::SendSingularLevelCompleteEvent(int levelIndex) {
    if (levelIndex == 1 || levelIndex % 5 == 0)
        SendMilestoneToAttribution(Format("level_{0}_complete", levelIndex));
}

// ---- the collection event

const CollectionEventData& AnalyticsEventService::CollectionEventData() {
    return *collection;
}

// Clears the record before looking for an event, so an early return leaves nothing of the previous
// event behind.
void AnalyticsEventService::InitializeEventMilestone() {
    *collection = {};
    const std::optional<RunningEvent> event = FindRunningEvent();
    if (!event)
        return Log::Info("InitializeEventMilestone: Failed to read current event type, skipping analytics");
    // With the completed flag set, FinalizeLevelAttempt leaves the event not pending.
    if (event->isCompleted) {
        collection->IsEventCompleted = true;
        return Log::Info(
            "InitializeEventMilestone: All event milestones already completed, skipping analytics");
    }
    *collection = {
        .EventId = event->id, .StartEventMilestone = event->milestone, .IsEventActiveAndValid = true};
    Log::Info(Format("InitializeEventMilestone: {0} | Start MS: {1}", event->id, event->milestone));
}

// Looks up the running event again and compares its milestone with the one stored at the start.
// The lookup supplies the current progress, while the id that is sent comes from the record.
void AnalyticsEventService::FinalizeEventMilestone() {
    const auto skip = [](Text reason) {
        Log::Info(Format("FinalizeEventMilestone: {0}, skipping analytics", reason));
    };
    const std::optional<RunningEvent> event = FindRunningEvent();
    if (!event) return skip("Failed to read current event id");
    if (!collection->IsEventActiveAndValid) return skip("Event milestone is not active or invalid");
    if (collection->IsEventCompleted) return skip("All event milestones already completed");
    // FinalizeLevelAttempt sets this flag and the end of this method clears it, so one finished
    // attempt reports its progress once.
    if (!collection->IsPendingSendEvent) return skip("Event milestone analytics not pending");

    collection->EndEventMilestone = event->milestone;
    // One event goes out for the milestone held at the start, however far the player moved: from 3
    // to 5 reports 3.
    if (event->milestone != collection->StartEventMilestone)
        SendEventMilestoneCompleteEvent(collection->StartEventMilestone, collection->EventId);
    // Independent of the check above, so one attempt can report both a milestone and the whole
    // event.
    if (event->isCompleted) SendEventCompleteEvent(collection->EventId);
    collection->IsPendingSendEvent = false;
    Log::Info(Format("FinalizeEventMilestone: {0} | Start MS: {1} | End MS: {2}", collection->EventId,
                     collection->StartEventMilestone, collection->EndEventMilestone));
}

void AnalyticsEventService::SendEventMilestoneCompleteEvent(int milestoneNumber, Text eventId) {
    SendAction("eventMilestoneComplete", ToText(milestoneNumber), eventId, "", 2);
}

// The event id stands in the first text here, where eventMilestoneComplete has the milestone
// number.
void AnalyticsEventService::SendEventCompleteEvent(Text eventId) {
    SendAction("eventComplete", eventId, "", "", 1);
}

}
