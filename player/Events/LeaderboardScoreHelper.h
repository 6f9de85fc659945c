#pragma once
#include "common/Events/Leaderboard/LeaderboardModeRecords.h"
#include "engine/Tasks/Task.h"
#include "player/Events/EventId.h"

namespace Common {
class CollectionEventDataAsset;
}

namespace Snorb {

enum class LeaderboardDialogId { None = 0, GreenEvent = 1, YellowEvent = 2, PropellorEvent = 3 };

// A collection event's score is counted on the device. This brings the server's leaderboard up to it.
class LeaderboardScoreHelper {
public:
    static constexpr int SameScoreUploadCooldownSeconds = 60;

    // Whether the server has taken a new score. A second call is refused while the first is under way.
    static Task<bool> Submit(std::string eventID);
    static bool CanSubmitScore(int increment);

    // Whether the score has reached the goals of all steps.
    static bool Completed(const std::string& eventID);
    // -1 without a leaderboard. Where its record lags behind the steps, they tell: what is written there counts as earned.
    static int LocalScore(const std::string& eventID);

    static std::optional<LeaderboardModeRunningData>
    GetLeaderboardModeRunningData(const std::string& eventID);
    static void SetLeaderboardModeRunningData(const std::string& eventID,
                                              const LeaderboardModeRunningData& data);
    static std::string GetPlayerPrefsKey(const CollectionEventDataAsset& eventData);
    static std::string GetPlayerPrefsKey(const std::string& eventID); // empty unless it runs

    static LeaderboardDialogId CollectionEventTypeToDialog(CollectionEventType type);
    static void CloseAllCollectionEventDialogs();

private:
    static Task<bool> SubmitOnce(std::string eventID);
};

}
