/*
 * Sends the player's records to the cloud and applies those that come back. A save waits for the
 * next frame, asks the owners of the keyed records for their current state, builds the main record
 * from the store and sends them together. An incoming main record is applied here, and then the
 * load event passes the text on, as it does for keyed records. The flag isSaveDue lets records
 * kept during the wait join the save that is already due. Comparing and merging serve the cloud
 * service when copies differ.
 */
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Cloud/FollowsPlayer.h"
#include "common/Json/SerializeJSON.h"
#include "common/Values/Sums.h"
#include "engine/Core/Json.h"
#include "player/Features/FeatureFlags.h"
#include "player/Features/RemoteFeatureToggles.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Save/StatDescriptions.h"
#include "player/Seasons/SeasonPassProgressService.h"
#include "player/Seasons/SeasonProgressService.h"

namespace Snorb {

namespace {

using Stats = Snorb::StatDescriptions;

// Null when the build has the cloud progression switched off, so callers check it before use.
ICloudIOService* CloudIO() {
    return FeatureFlags::NakamaProgressionHandling ? CloudServiceHandler::CloudIO() : nullptr;
}

// Item numbers start at 1 and positions at 0, so the count of item 3 stands at position 2.
// RestoreItemCounts relies on the same order.
std::vector<int> ItemCounts(std::string_view prefix, int kinds) {
    std::vector<int> counts;
    for (int number = 1; number <= kinds; number++)
        counts.push_back(DeviceStore::GetCount(Stats::Numbered(prefix, number)));
    return counts;
}

// A record that lacks these items reads as zeros, and changes nothing.
void RestoreItemCounts(std::string_view prefix, const std::vector<int>& counts) {
    // An empty list ends here as well, since its 0 zeros equal its size of 0.
    if (std::ranges::count(counts, 0) == std::ssize(counts)) return;
    // Once one count is above 0, the zeros are written too: 0, 3, 0 sets items 1 and 3 to 0. Items
    // beyond the end of a shorter list keep their counts.
    for (int number = 1; const int count : counts)
        DeviceStore::SetInt(Stats::Numbered(prefix, number++), count);
}

// The text as we would write it, whatever order and spacing the server has given it. Throws JsonError.
std::string Normalized(const std::string& key, const std::string& text) {
    // The main record is not among the keyed ones, so it is the default, also for a key that
    // nobody knows.
    std::shared_ptr<BaseProgressionSaveData> record = std::make_shared<ProgressionSaveData>();
    for (const auto& keyed : SaveContainer::GetAllEmptyProgressions()) {
        if (keyed->ProgressionDataID == key) record = keyed;
    }
    record->FromJson(text);
    return record->ToJson();
}

}

void PKXProgressionHandler::InitializeSubscription() {
    const auto* toggles = RemoteFeatureToggles::GetRemoteConfig();
    if (toggles != nullptr && toggles->NakamaProgressionHandling && CloudIO() != nullptr)
        CloudIO()->SubscribeToIO(*this);
}

// ---- sending

static AppStatic<bool> isSaveDue;

// The record is kept even without a cloud. When a save is already due, it needs no second one,
// because the records are gathered after the wait.
void PKXProgressionHandler::Save(std::shared_ptr<BaseProgressionSaveData> saveData) {
    _saveContainer.Put(saveData);
    if (CloudIO() != nullptr && !*isSaveDue) SaveProgression();
}

// Static and with the objects by value, so that the sending depends neither on the handler nor on
// the caller's variables while it is awaited.
Task<void> PKXProgressionHandler::Send(std::vector<StorageObjectInfo> objects, bool reloadIfSaveFails,
                                       bool ignoreVersion) {
    if (CloudIO() != nullptr && !objects.empty())
        co_await CloudIO()->SaveDataAsync(std::move(objects), reloadIfSaveFails, ignoreVersion);
}

SaveContainer::Records PKXProgressionHandler::CurrentRecords() {
    // Must come before the read: the owners refresh their records inside this call.
    OnRecordsWanted()(_saveContainer);
    return _saveContainer.GetAllProgressions();
}

// What a step has changed goes out together, once all of it is done: a chest's claim with what lay in it.
Task<void> PKXProgressionHandler::SaveProgression() {
    // The handler may be destroyed during the wait. The reference is then null and nothing is
    // sent.
    const Ref<PKXProgressionHandler> self = this;
    *isSaveDue = true;
    co_await NextFrame();
    *isSaveDue = false;
    if (self != nullptr) co_await self->SaveAllDataToRemote(true, false, true);
}

Task<void> PKXProgressionHandler::SaveSingleDataToRemote(std::string dataKey, bool reloadIfSaveFails,
                                                         bool ignoreVersion, bool) {
    std::vector<StorageObjectInfo> objects;
    // A key without a record leaves the list empty, and Send does nothing with an empty list.
    if (auto object = GetSingleStorageObjectInfo(dataKey, false)) objects.push_back(std::move(*object));
    return Send(std::move(objects), reloadIfSaveFails, ignoreVersion);
}

Task<void> PKXProgressionHandler::SaveAllDataToRemote(bool reloadIfSaveFails, bool ignoreVersion,
                                                      bool checkDiff) {
    return Send(GetStorageObjectInfos(true, checkDiff), reloadIfSaveFails, ignoreVersion);
}

// For "SaveGame" this gives "SaveGame_VERSION".
std::string PKXProgressionHandler::GetVersionKey(const std::string& baseKey) {
    return Format(PROGRESSION_VERSION_NAME, baseKey);
}

StorageObjectInfo PKXProgressionHandler::Describe(const std::string& key, std::string data) {
    return {SUBSCRIBER_KEY, PROGRESSION_COLLECTION_NAME, key, GetVersionKey(key), std::move(data)};
}

std::optional<StorageObjectInfo> PKXProgressionHandler::GetSingleStorageObjectInfo(const std::string& dataKey,
                                                                                   bool) {
    if (CloudIO() == nullptr) return std::nullopt;
    // The main record is never in the container; it is built anew from the store at each request.
    if (dataKey == SAVE_GAME_NAME) return Describe(dataKey, BuildMainRecord().ToJson());
    for (const auto& record : CurrentRecords()) {
        if (record->ProgressionDataID == dataKey) return Describe(dataKey, record->ToJson());
    }
    Log::Error("No data found with key name: " + dataKey);
    return std::nullopt;
}

std::vector<StorageObjectInfo> PKXProgressionHandler::GetStorageObjectInfos(bool includeData, bool) {
    std::vector<StorageObjectInfo> objects;
    // Without data, the empty records serve to list the keys, and the stored state is not
    // gathered.
    for (const auto& record : includeData ? CurrentRecords() : SaveContainer::GetAllEmptyProgressions())
        objects.push_back(Describe(record->ProgressionDataID, includeData ? record->ToJson() : ""));
    objects.push_back(Describe(SAVE_GAME_NAME, includeData ? BuildMainRecord().ToJson() : ""));
    return objects;
}

// In a level that may be lost the stored streaks are 0. The player's other computers go on with those before it.
static bool IsStreakAtStake(ProgressionHandler& player) {
    // Stored 0 against cached 5 means at stake; 5 against 5, or 0 against 0, does not.
    return player.GetTotalWinStreak() < player.GetTempCachedTotalWinstreak();
}

ProgressionSaveData PKXProgressionHandler::BuildMainRecord() {
    ProgressionSaveData record;
    record.ProgressionDataID = SAVE_GAME_NAME;
    record.NumOfStars = GetNumStars();
    record.Match3LevelsCompleted = Match3LevelsCompleted();
    record.NumOfCoins = GetNumCoins();
    record.NumOfGreenCash = GetNumGreenCash();
    record.RewardRoadClaimedRewards = DeviceStore::GetText(REWARD_ROAD_REWARDS_CLAIMED_NAME);
    record.SeasonPassClaimedRewards = DeviceStore::GetText(SEASON_PASS_REWARDS_CLAIMED_NAME);
    record.Powerups = ItemCounts(Stats::NUM_POWERUP, Stats::NUM_TYPES_OF_POWERUPS);
    record.Boosts = ItemCounts(Stats::NUM_BOOST, Stats::NUM_TYPES_OF_BOOSTS);
    record.NumOfMagnets = GetNumMagnets();
    record.InterstitialDisabledBecauseIAP = GetInterstitialDisabledBecauseIAP();
    record.BonusWinStreak = GetBonusWinStreak();
    record.ProfileStatData = GetProfileStatData();
    record.FollowingValues = FollowsPlayer::Gather();
    // Has to follow Gather, whose result replaces all following values and would overwrite the
    // streak set here.
    if (IsStreakAtStake(*this)) {
        record.BonusWinStreak = GetTempCachedBonusWinStreak();
        record.FollowingValues.Set(std::string(Stats::TOTAL_WIN_STREAK), GetTempCachedTotalWinstreak());
    }
    return record;
}

bool PKXProgressionHandler::CompareData(const std::string& key, const std::string& data1,
                                        const std::string& data2) {
    try {
        // Either text may fail to parse, and the pair then counts as equal.
        return Normalized(key, data1) == Normalized(key, data2);
    } catch (const JsonError&) {
        Log::Warning("Could not convert data into proper event save data type, so return that the data "
                     "matches to avoid blocking the program");
        return true;
    }
}

Json PKXProgressionHandler::MergeData(const std::string&, const Json& before, const Json& here,
                                      const Json& there) {
    // Listeners see the three copies before the merged one is made. The key is not used, so the
    // same merge rules hold for every record.
    OnMerge()(before, here, there);
    return Merge(before, here, there, SaveMergeRules());
}

// ---- receiving

void PKXProgressionHandler::UpdateLocalSaveData(const std::string& dataKey, const std::string& jsonData,
                                                bool) {
    if (!FeatureFlags::NakamaProgressionHandling) return;
    if (dataKey == SAVE_GAME_NAME) {
        ProgressionSaveData record;
        // An empty or unreadable main record changes nothing, and the load event is not raised for
        // it.
        if (jsonData.empty() || !record.TryRead({dataKey, jsonData})) return;
        DeviceStore::SetText(SAVE_GAME_NAME, jsonData);
        ApplyMainRecord(record);
    }
    // Raised after the main record was applied, so that listeners who read the store find the new
    // values.
    OnProgressionLoad()({dataKey, jsonData});
}

// The same theme comes again after some months, with steps of its own to claim. A season that has yet to begin here, or
// was over as this computer's began, forgets none.
static bool IsOfAnotherSeason(const ProgressionSaveData& record) {
    const Json& text = record.FollowingValues[SeasonProgressService::CurrentSeasonRunKey];
    if (!text.IsText()) return false;
    const auto run = SerializeJSON::TryFromJson<SeasonRemoteConfig>(text.AsText());
    const auto own = Kept<SeasonRemoteConfig>(SeasonProgressService::CurrentSeasonRunKey).Get();
    // Say our season began on day 100 and today is day 130. Another id that ran from day 60 to 90
    // ended before ours began and does not count; one from day 120 to 150 does; one that starts on
    // day 140 is still ahead and does not.
    return run && run->id != own.id && !Waits::IsAhead(run->StartTime()) && run->EndTime() > own.StartTime();
}

// The server's balances replace the device's. They are applied as changes, so that the counters hear of them.
void PKXProgressionHandler::ApplyMainRecord(const ProgressionSaveData& record) {
    // Must be read first, because the steps below overwrite the streaks that it compares.
    const bool isStreakAtStake = IsStreakAtStake(*this);
    // Set before the profile, since a record without one has it created from this level count.
    SetMatch3LevelsCompleted(record.Match3LevelsCompleted);
    // With 120 coins here and 100 in the record, -20 is added. The difference stops at the limits
    // of int.
    AddCoins(SaturatedDifference(record.NumOfCoins, GetNumCoins()), "", "", 0, "", "");
    AddStars(SaturatedDifference(record.NumOfStars, GetNumStars()), "");
    AddGreenCash(SaturatedDifference(record.NumOfGreenCash, GetNumGreenCash()), "", "", false);
    if (record.NumOfMagnets != GetNumMagnets())
        AddMagnets(SaturatedDifference(record.NumOfMagnets, GetNumMagnets()));
    UpdateRewards(REWARD_ROAD_REWARDS_CLAIMED_NAME, record.RewardRoadClaimedRewards);
    // Old claims have to go before the record's are added. UpdateRewards only adds, so steps of
    // the new season with the same ids would otherwise look claimed already.
    if (IsOfAnotherSeason(record)) SeasonPassProgressService::ForgetOtherSeasons(-1);
    UpdateRewards(SEASON_PASS_REWARDS_CLAIMED_NAME, record.SeasonPassClaimedRewards);
    SetProfileStatData(record.ProfileStatData ? *record.ProfileStatData : CreateProfileStatData());
    DeviceStore::SetInt(Stats::BONUS_WIN_STREAK, record.BonusWinStreak);
    RestoreItemCounts(Stats::NUM_POWERUP, record.Powerups);
    RestoreItemCounts(Stats::NUM_BOOST, record.Boosts);
    SetInterstitialDisabledBecauseIAP(record.InterstitialDisabledBecauseIAP);
    // The lives that have come back here count first.
    RegenerateLives();
    FollowsPlayer::Restore(record.FollowingValues);
    // Comes after both streaks were restored. If they were at stake before, they are put at stake
    // again, or the level in play could be lost without costing them; otherwise they are just
    // cached.
    isStreakAtStake ? SetAndCacheWinStreaks() : CacheWinStreaks();
    ReportMagnets();
}

}
