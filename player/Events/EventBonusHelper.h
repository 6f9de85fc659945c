#pragma once
#include "common/Events/Collection/CollectionEvent.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Event.h"

namespace Snorb {

// The event bonus is a currency: what the player had of it when a level began is added to what that level brings
// the current event.
class EventBonusHelper {
public:
    static constexpr int WIN_STREAK_GIFT_TUTORIAL_LEVEL = 32, FullWinStreak = 5;

    // A full win streak doubles it.
    static bool IsMultiplierActive();
    // What that adds to a level's progress: as much again, unless the streak has doubled it in the level already.
    static int StreakScore(int progress);
    // All that comes to a level's progress.
    static int BonusFor(int progress);
    // Adds it, and the further score as it is, to the event's steps and to the score for its leaderboard.
    static void Apply(const std::string& eventID, int additionalScore);
    // The score has grown although the event's steps are done.
    static Event<>& OnLeaderboardScoreUpdated() { return *_onLeaderboardScoreUpdated; }
    // Notes the level that the events are about to count, so that its bonus comes even if the game ends before its turn.
    static void PromiseForLastLevel();
    // Applies it for that level, once. False when there is none, or no event.
    static bool ApplyForLastLevel();

private:
    static inline AppStatic<Event<>> _onLeaderboardScoreUpdated;
};

// Reads a collection event's record. The three numbers are -1 for an event that there is not.
class CollectionEventHelper {
public:
    // As the device keeps it.
    static std::optional<CollectionEventSaveData> GetSaveData(std::string_view eventID);
    static void SetSaveData(std::string_view eventID, const CollectionEventSaveData& data);

    static int StepsMaxScore(std::string_view eventID);
    static int StepProgress(std::string_view eventID);
    static int CurrentStepIndex(std::string_view eventID); // 0 again when all are complete
};

}
