#include "common/Events/Leaderboard/LeaderboardModeRecords.h"

#include "common/Events/EventStore.h"

namespace Common {

bool LeaderboardModeSaveData::operator==(const LeaderboardModeSaveData& other) const {
    return FormattedLeaderboardID == other.FormattedLeaderboardID && Score == other.Score &&
           Activated == other.Activated && DidClaimRewardsLocal == other.DidClaimRewardsLocal &&
           DidClaimRewardsRemote == other.DidClaimRewardsRemote;
}

std::optional<LeaderboardModeRunningData> LeaderboardModeRunningData::Parse(std::string_view text) {
    if (text.empty()) return std::nullopt;
    std::optional<LeaderboardModeRunningData> data = ParseEventRecord<LeaderboardModeRunningData>(text);
    if (!data || text.find("Version") != text.npos) return data;
    const std::optional<LeaderboardModeSaveData> older = ParseEventRecord<LeaderboardModeSaveData>(text);
    if (!older) return std::nullopt;
    data->SaveData = *older;
    return data;
}

DESCRIBE(LeaderboardPrizeEventStepData) {
    Field("MinRank", &Self::MinRank);
    Field("MaxRank", &Self::MaxRank);
}

DESCRIBE(LeaderboardModeCollectionEventData) {
    Field("EventID", &Self::EventID);
    Field("LeaderboardID", &Self::LeaderboardID);
    Field("EventIconKey", &Self::EventIconKey);
    Field("StartingDialogKey", &Self::StartingDialogKey);
    Field("EventDialogKey", &Self::EventDialogKey);
    Field("RewardClaimDialogKey", &Self::RewardClaimDialogKey);
    Field("InstructionDialogKey", &Self::InstructionDialogKey);
    Field("Rewards", &Self::Rewards);
}

DESCRIBE(LeaderboardModeSaveData) {
    Field("FormattedLeaderboardID", &Self::FormattedLeaderboardID);
    Field("Score", &Self::Score);
    Field("Activated", &Self::Activated);
    Field("DidClaimRewardsLocal", &Self::DidClaimRewardsLocal);
    Field("DidClaimRewardsRemote", &Self::DidClaimRewardsRemote);
    Field("Version", &Self::Version);
}

DESCRIBE(LeaderboardModeRunningData) {
    Field("LeaderboardDefinition", &Self::LeaderboardDefinition);
    Field("SaveData", &Self::SaveData);
}

}
