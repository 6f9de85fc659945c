/*
 * Adds the player's cached bonus to a collection event after a level, and reads and writes that
 * event's record. A level passes through in two steps: PromiseForLastLevel stores its progress
 * while the event manager still has it, and ApplyForLastLevel takes it up once the manager has let
 * go of it. The streak's share then goes to Apply, which adds the cached bonus and raises both the
 * leaderboard record and the event's steps.
 */
#include "player/Events/EventBonusHelper.h"

#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Values/Kept.h"
#include "common/Values/Sums.h"
#include "player/Events/EventHelper.h"
#include "player/Events/LeaderboardScoreHelper.h"
#include "player/Inventory/InventoryService.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

namespace {

const Kept<EventLastGameProgressData> PromisedLevel{"EventBonusPromisedLevel"};

const CollectionEventOrganizer* EventFor(std::string_view eventID, std::string_view purpose) {
    const CollectionEventOrganizer* event = EventHelper::GetCollectionEventOrganizer(eventID);
    if (event == nullptr) Log::Warning(Format("CollectionEventOrganizer is null. Failed to {0}.", purpose));
    return event;
}

}

// ---- the bonus

bool EventBonusHelper::IsMultiplierActive() {
    // The streak isn't looked at before this level: 31 completed levels give false however long it
    // is.
    if (ProgressionHandler::Instance()->GetLevelsCompleted("Match3") < WIN_STREAK_GIFT_TUTORIAL_LEVEL) {
        Log::Warning(
            "Win streak gift tutorial level not yet completed, not applying multiplier to bonus score");
        return false;
    }
    return ProgressionHandler::Instance()->GetBonusWinStreak() >= FullWinStreak;
}

int EventBonusHelper::StreakScore(int progress) {
    return IsMultiplierActive() && !EventManager::Instance()->WinStreakMultiplierActive() ? progress : 0;
}

int EventBonusHelper::BonusFor(int progress) {
    // A negative cache counts as nothing. With a cache of 40, progress 12 and a full streak not
    // yet applied in the level, the result is 12 + 80 = 92; without the streak it is 0 + 40 = 40.
    const int cache = std::max(InventoryService::ReadEventBonusCache(), 0);
    return SaturatedSum(StreakScore(progress), SaturatedProduct(cache, IsMultiplierActive() ? 2 : 1));
}

void EventBonusHelper::Apply(const std::string& eventID, int additionalScore) {
    // BonusFor gets 0 so that it brings the cached bonus alone. The level's streak score arrives
    // as additionalScore and would otherwise count twice.
    const int bonus = SaturatedSum(additionalScore, BonusFor(0));
    if (bonus == 0) return Log::Info("Event bonus is zero, skipped applying");
    CollectionEventOrganizer* event = EventHelper::GetCollectionEventOrganizer(eventID);
    if (event == nullptr) return Log::Warning("Failed to get organizer for event ID '" + eventID + "'");

    const int total = event->StepGoalProgress().TotalProgress();
    Log::Info(Format("Event bonus score apply result: {0} + {1} = {2} | (x2 multiplier: {3})", total, bonus,
                     SaturatedSum(total, bonus), IsMultiplierActive()));

    if (std::optional<LeaderboardModeRunningData> mode =
            LeaderboardScoreHelper::GetLeaderboardModeRunningData(eventID)) {
        // The total was read before AddProgress, so this bonus isn't in it yet. The larger value
        // is the base: saved 120, total 150 and bonus 30 give 180, while saved 200 gives 230.
        mode->SaveData.Score = SaturatedSum(std::max(mode->SaveData.Score, total), bonus);
        LeaderboardScoreHelper::SetLeaderboardModeRunningData(eventID, *mode);
        Log::Info(Format("Added bonus score of '{0}' to '{1}' leaderboardMode event data", bonus, eventID));
    } else {
        Log::Warning("LeaderboardMode save data not yet initialized for event ID '" + eventID + "'");
    }
    event->AddProgress(bonus);
    event->CollectionEventInstance().Save();
}

void EventBonusHelper::PromiseForLastLevel() {
    const auto level = EventManager::Instance()->GetLastLevelEventProgress();
    // A level without event progress stores nothing and leaves an earlier promise as it is.
    if (level && !level->LastGameProgress.empty()) PromisedLevel.Set(*level);
}

bool EventBonusHelper::ApplyForLastLevel() {
    // Not before the events have counted the level.
    const auto level = PromisedLevel.Find();
    if (!level || EventManager::Instance()->GetLastLevelEventProgress()) return false;
    // Deleted before anything is added, so that one promise can't pay twice. It is gone even when
    // no event is found below.
    PromisedLevel.Delete();
    CollectionEventOrganizer* event = EventHelper::GetCollectionEventOrganizer(EventHelper::CurrentEventId());
    if (event == nullptr) return false;

    const int progress = event->CalcLastGameProgressForGoal(*level);
    // Taken before Apply, which may itself complete the steps: the signal at the end is for events
    // that were done beforehand.
    const bool isCompleted = event->StepGoalProgress().Completed;
    // Nothing to raise still counts as handled, and the cached bonus isn't applied then either.
    if (progress < 1 || (isCompleted && !event->HasLeaderboardMode())) return true;
    Apply(event->EventID(), StreakScore(progress));
    event->ForceProgressUpdate(); // after a new start nothing else would show it
    if (isCompleted) OnLeaderboardScoreUpdated()();
    return true;
}

// ---- the record

std::optional<CollectionEventSaveData> CollectionEventHelper::GetSaveData(std::string_view eventID) {
    const auto record = Kept<CollectionEventSaveData>(eventID).Find();
    if (!record) Log::Warning(Format("There is no collection event save data for event ID '{0}'", eventID));
    return record;
}

void CollectionEventHelper::SetSaveData(std::string_view eventID, const CollectionEventSaveData& data) {
    Kept<CollectionEventSaveData>(eventID).Set(data);
}

int CollectionEventHelper::StepsMaxScore(std::string_view eventID) {
    const CollectionEventOrganizer* event = EventFor(eventID, "read max score of all steps");
    return event != nullptr ? event->GetTotalCumulativeStepProgressRequired() : -1;
}

int CollectionEventHelper::StepProgress(std::string_view eventID) {
    const CollectionEventOrganizer* event = EventFor(eventID, "update leaderboard score");
    if (event == nullptr) return -1;
    // The final index is itself a step, hence the inclusive bound. The loop only logs.
    for (int step = 0; step <= event->GetFinalEventStepIndex(); step++)
        Log::Info(Format("Step {0} Goal: {1} | Progress: {2}", step + 1, event->Step(step).StepGoal,
                         event->StepProgress(step)));
    return event->StepGoalProgress().CumulativeProgress(event->GetFinalEventStepIndex());
}

int CollectionEventHelper::CurrentStepIndex(std::string_view eventID) {
    const CollectionEventOrganizer* event = EventFor(eventID, "fetch current step index");
    if (event == nullptr) return -1;
    // So 0 can mean the first step or a finished event.
    return event->IsFinalStepCompleted() ? 0 : event->GetCurrentEventStepIndex();
}

}
