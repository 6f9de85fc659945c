#pragma once
#include "common/Events/BaseEventDataAsset.h"

namespace Common {

// What a band of ranks wins. Both ends belong to it.
struct LeaderboardPrizeEventStepData : BaseEventStepData {
    RECORD(LeaderboardPrizeEventStepData, BaseEventStepData)
    int MinRank = 1, MaxRank = 1;
};

// The definition of an event's leaderboard.
struct LeaderboardModeCollectionEventData {
    RECORD(LeaderboardModeCollectionEventData)
    std::string EventID;       // in any letter case
    std::string LeaderboardID; // on the server
    std::string EventIconKey, StartingDialogKey, EventDialogKey, RewardClaimDialogKey, InstructionDialogKey;
    std::vector<LeaderboardPrizeEventStepData> Rewards;
};

struct LeaderboardModeSaveData {
    RECORD(LeaderboardModeSaveData)
    std::string FormattedLeaderboardID; // the board that the player is on; chosen once
    int Score = 0;
    bool Activated = false;               // he has joined it
    bool DidClaimRewardsLocal = false;    // he has seen his result
    bool DidClaimRewardsRemote = false;   // the server has told his rank, and its band is paid
    std::string StartTimeUTC, EndTimeUTC; // of the event's run that it belongs to
    std::string Version = "1.0.0";

    bool operator==(const LeaderboardModeSaveData& other) const;
};

// What the device keeps. The server gets the save record alone.
struct LeaderboardModeRunningData {
    RECORD(LeaderboardModeRunningData)
    std::optional<LeaderboardModeCollectionEventData> LeaderboardDefinition;
    LeaderboardModeSaveData SaveData;

    std::string GetEventID() const { return LeaderboardDefinition ? LeaderboardDefinition->EventID : ""; }
    std::string GetBaseLeaderboardID() const {
        return LeaderboardDefinition ? LeaderboardDefinition->LeaderboardID : "";
    }
    const std::string& GetLeaderboardID() const { return SaveData.FormattedLeaderboardID; }

    // Also of the older form, which had the save record's members beside the definition and no version.
    static std::optional<LeaderboardModeRunningData> Parse(std::string_view text);
};

}
