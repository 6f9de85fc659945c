/*
 * Compares and reads the leaderboard's saved records, and lists the fields under which they are
 * stored.
 */
#include "common/Events/Leaderboard/LeaderboardModeRecords.h"

#include "common/Events/EventRecords.h"

namespace Common {

bool LeaderboardModeSaveData::operator==(const LeaderboardModeSaveData& other) const {
    // The times and the version are left out: records that differ only in StartTimeUTC count as
    // equal. A new field that matters must be added here too.
    return FormattedLeaderboardID == other.FormattedLeaderboardID && Score == other.Score &&
           Activated == other.Activated && DidClaimRewardsLocal == other.DidClaimRewardsLocal &&
           DidClaimRewardsRemote == other.DidClaimRewardsRemote;
}

std::optional<LeaderboardModeRunningData> LeaderboardModeRunningData::Parse(std::string_view text) {
    if (text.empty()) return std::nullopt;
    std::optional<LeaderboardModeRunningData> data = ParseEventRecord<LeaderboardModeRunningData>(text);
    // The raw text is searched because the Version member starts as "1.0.0" and so can't show that
    // it was absent. Text without it is parsed a second time as a save record, whose values
    // replace SaveData, while the definition from the first pass is kept.
    if (!data || text.find("Version") != text.npos) return data;
    const std::optional<LeaderboardModeSaveData> older = ParseEventRecord<LeaderboardModeSaveData>(text);
    if (!older) return std::nullopt;
    data->SaveData = *older;
    return data;
}

DESCRIBE(LeaderboardPrizeEventStepData) {
    Field<&Self::MinRank>();
    Field<&Self::MaxRank>();
}

DESCRIBE(LeaderboardModeCollectionEventData) {
    Field<&Self::EventID>();
    Field<&Self::LeaderboardID>();
    Field<&Self::EventIconKey>();
    Field<&Self::StartingDialogKey>();
    Field<&Self::EventDialogKey>();
    Field<&Self::RewardClaimDialogKey>();
    Field<&Self::InstructionDialogKey>();
    Field<&Self::Rewards>();
}

DESCRIBE(LeaderboardModeSaveData) {
    Field<&Self::FormattedLeaderboardID>();
    Field<&Self::Score>();
    Field<&Self::Activated>();
    Field<&Self::DidClaimRewardsLocal>();
    Field<&Self::DidClaimRewardsRemote>();
    Field<&Self::StartTimeUTC>();
    Field<&Self::EndTimeUTC>();
    Field<&Self::Version>();
}

DESCRIBE(LeaderboardModeRunningData) {
    Field<&Self::LeaderboardDefinition>();
    Field<&Self::SaveData>();
}

}
