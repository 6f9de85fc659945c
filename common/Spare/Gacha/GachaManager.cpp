/*
 * Looks up boxes and chests by name and keeps a saved tally of prizes for each box. Both
 * catalogues take their configuration from the remote data on Initialize, unless told to keep what
 * the scene set. The tally is loaded on first use through Data, and each increment is written back
 * at once.
 */
#include "common/Spare/Gacha/GachaManager.h"

#include "common/Spare/Parts/RemoteConfigData.h"
#include "common/Values/Kept.h"
#include "common/Values/Sums.h"
#include "engine/Core/Describe.h"

namespace Common {

// ---- what there is

template <class T>
static T LoadRemote(const char* key) {
    RemoteConfigData<T> data(key);
    data.LoadFromRemoteConfig();
    // No remote value yields a default T, an empty catalogue in which every look-up fails.
    return data.Value().value_or(T());
}

void AllGachaBoxes::Initialize() {
    // Replaces the whole catalogue, even with an empty one; nothing is merged with what was there.
    if (!_useSceneObjectData) _config = LoadRemote<AllGachaBoxConfigs>(REMOTE_CONFIG_STRING);
}

std::optional<GachaBox> AllGachaBoxes::GetGachaBox(std::string_view name) const {
    const auto found = std::ranges::find(_config.Configs, name, &GachaBoxConfig::GachaName);
    // The box holds its own copy of the configuration, so it outlasts a later Initialize. Of two
    // boxes with one name, the first is found.
    return found != _config.Configs.end() ? std::optional(GachaBox{*found}) : std::nullopt;
}

std::string AllGachaBoxes::GetJsonConfig() const {
    return ProgressionHandler::ToJson(_config);
}

void AllChests::Initialize() {
    if (!_useSceneObjectData) _config = LoadRemote<AllChestConfigs>(REMOTE_CONFIG_STRING);
}

const ChestConfig* AllChests::GetChestConfig(std::string_view name) const {
    const auto found = std::ranges::find(_config.Configs, name, &ChestConfig::ChestName);
    // Points into _config, unlike the copy that GetGachaBox returns, so it must not be kept across
    // an Initialize.
    return found != _config.Configs.end() ? &*found : nullptr;
}

std::string AllChests::GetJsonConfig() const {
    return ProgressionHandler::ToJson(_config);
}

// ---- the tally

GachaItemCount& GachaSaveData::GetItem(const RewardPtr& reward) {
    // Rewards match by SameAs, not by pointer, because loaded ones are other objects than the
    // caller's. The reward passed in must not be null; stored entries without one are skipped.
    const auto found = std::ranges::find_if(RewardsReceived, [&](const GachaItemCount& item) {
        return item.Reward != nullptr && item.Reward->SameAs(*reward);
    });
    return found != RewardsReceived.end() ? *found : RewardsReceived.emplace_back(GachaItemCount{reward});
}

GachaSaveData& AllGachaSaveData::GetSaveData(std::string_view gachaName) {
    const auto found = std::ranges::find(GachaSaveDatas, gachaName, &GachaSaveData::GachaName);
    // The reference holds only until another box is added, which may move the entries.
    return found != GachaSaveDatas.end() ? *found
                                         : GachaSaveDatas.emplace_back(GachaSaveData{std::string(gachaName)});
}

JsonOptions AllGachaSaveData::KeptForm() {
    return SerializeJSON::CreateSettings(ProgressionHandler::GetJsonConverters(), true);
}

AllGachaSaveData& GachaManager::Data() {
    if (!_loaded) Load();
    return _saveData;
}

void GachaManager::Load() {
    _loaded = true;
    // Overwrites the tally in memory, so calling Load again drops what was not saved.
    _saveData = Kept<AllGachaSaveData>(SAVE_KEY).Get();
}

void GachaManager::Save() {
    // Going through Data loads first if need be, so an early Save writes back the kept tally and
    // not an empty one.
    Kept<AllGachaSaveData>(SAVE_KEY).Set(Data());
}

void GachaManager::IncrementRewardCount(const RewardPtr& reward, std::string_view gachaName) {
    int& count = Data().GetSaveData(gachaName).GetItem(reward).Count;
    // Stays at the largest int once it is there.
    count = SaturatedSum(count, 1);
    Save();
}

int GachaManager::GetRewardCount(const RewardPtr& reward, std::string_view gachaName) {
    // Asking about an unknown prize adds an entry with count 0, which is stored with the next
    // Save.
    return Data().GetSaveData(gachaName).GetItem(reward).Count;
}

DESCRIBE(AllGachaBoxConfigs) {
    Field<&Self::Configs>();
}
DESCRIBE(AllGachaBoxes) {
    Field<&Self::_useSceneObjectData>();
    Field<&Self::_config>();
}
DESCRIBE(ChestConfig) {
    Field<&Self::ChestName>();
    Field<&Self::Rewards>();
}
DESCRIBE(AllChestConfigs) {
    Field<&Self::Configs>();
}
// The scene can only supply its own chests through these two fields together: the flag keeps
// Initialize from replacing _config.
DESCRIBE(AllChests) {
    Field<&Self::_useSceneObjectData>();
    Field<&Self::_config>();
}
DESCRIBE(GachaItemCount) {
    Field<&Self::Reward>();
    Field<&Self::Count>();
}
DESCRIBE(GachaSaveData) {
    Field<&Self::GachaName>();
    Field<&Self::RewardsReceived>();
}
DESCRIBE(AllGachaSaveData) {
    Field<&Self::GachaSaveDatas>();
}
DESCRIBE(GachaManager) {}

}
