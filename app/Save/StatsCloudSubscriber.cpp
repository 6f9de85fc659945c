/*
 * Decides whether the player's main record needs to go to the cloud, by comparing a text of the
 * current stats with one taken earlier. ForgetChanges takes that snapshot, and
 * GetStorageObjectInfos offers the record when the two differ. Reading, saving, versions and
 * comparison of the record itself are passed on to the progression handler.
 */
#include "app/Save/StatsCloudSubscriber.h"

#include "app/Save/PKXProgressionHandler.h"
#include "app/Save/StatDescriptions.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"

namespace Snorb {

namespace {

using Stats = Snorb::StatDescriptions;

// The progression handler has to exist before this component is created, since OnCreated already
// reads from it.
PKXProgressionHandler& Player() {
    return *PKXProgressionHandler::Instance();
}

// What the kit can change of the main record. Magnets are left out, since they come back by themselves.
std::string CurrentStats() {
    const PKXProgressionHandler& player = Player();
    // The spaces keep neighbouring figures apart: without them, 1 and 23 would read the same as 12
    // and 3, and a change could go unseen.
    std::string stats =
        Format("{0} {1} {2} {3} {4} {5}", player.GetNumCoins(), player.GetNumStars(),
               player.GetNumGreenCash(), player.GetBonusWinStreak(),
               player.GetInterstitialDisabledBecauseIAP(), DeviceStore::GetText(Stats::PROFILE_STAT_DATA));
    // Boosts and powerups are numbered from 1, so the last number is included.
    for (int number = 1; number <= Stats::NUM_TYPES_OF_BOOSTS; number++)
        stats += Format(" {0}", player.GetBoostCount(number));
    for (int number = 1; number <= Stats::NUM_TYPES_OF_POWERUPS; number++)
        stats += Format(" {0}", player.GetPowerupCount(number));
    return stats;
}

}

void StatsCloudSubscriber::OnCreated() {
    ProgressionDataCloudIOManager::OnCreated();
    // Without this first snapshot the stats would look changed from the outset.
    ForgetChanges();
}

// Comparing doesn't renew the snapshot, so stats that have changed go on counting as changed until
// this is called or they return to their old values.
void StatsCloudSubscriber::ForgetChanges() {
    _knownStats = CurrentStats();
}

// Unchanged stats must stay at home: a save without a connection marks the device's copy as the newer one, and it would
// then replace what the player has done elsewhere.
std::vector<StorageObjectInfo> StatsCloudSubscriber::GetStorageObjectInfos(bool includeData, bool checkDiff) {
    // With checkDiff off the comparison is skipped, and unchanged stats are offered too.
    if (!includeData || (checkDiff && CurrentStats() == _knownStats)) return {};
    const auto record = GetSingleStorageObjectInfo(PKXProgressionHandler::SAVE_GAME_NAME, checkDiff);
    return record ? std::vector{*record} : std::vector<StorageObjectInfo>();
}

std::optional<StorageObjectInfo> StatsCloudSubscriber::GetSingleStorageObjectInfo(const std::string& dataKey,
                                                                                  bool checkDiff) {
    return Player().GetSingleStorageObjectInfo(dataKey, checkDiff);
}

Task<void> StatsCloudSubscriber::SaveSingleDataToRemote(std::string dataKey, bool reloadIfSaveFails,
                                                        bool ignoreVersion, bool checkDiff) {
    return Player().SaveSingleDataToRemote(std::move(dataKey), reloadIfSaveFails, ignoreVersion, checkDiff);
}

std::string StatsCloudSubscriber::GetVersionKey(const std::string& baseKey) {
    return Player().GetVersionKey(baseKey);
}

bool StatsCloudSubscriber::CompareData(const std::string& key, const std::string& data1,
                                       const std::string& data2) {
    return Player().CompareData(key, data1, data2);
}

DESCRIBE(StatsCloudSubscriber) {}

}
