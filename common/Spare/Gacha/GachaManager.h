#pragma once
#include "common/Singletons/SceneSingleton.h"
#include "common/Spare/Gacha/GachaBox.h"

namespace Common {

struct AllGachaBoxConfigs {
    RECORD(AllGachaBoxConfigs)
    std::vector<GachaBoxConfig> Configs;
};

// Knows the boxes: those of the remote configuration from Initialize on, or those that its scene has set.
class AllGachaBoxes : public SceneSingleton<AllGachaBoxes> {
    DESCRIBED(AllGachaBoxes, SceneSingleton<AllGachaBoxes>)
public:
    static constexpr const char* REMOTE_CONFIG_STRING = "GachaBoxes";

    void Initialize();
    std::optional<GachaBox> GetGachaBox(std::string_view name) const;
    std::string GetJsonConfig() const;

private:
    bool _useSceneObjectData = false;
    AllGachaBoxConfigs _config;
};

struct ChestConfig {
    RECORD(ChestConfig)
    std::string ChestName;
    std::vector<RewardPtr> Rewards;
};

struct AllChestConfigs {
    RECORD(AllChestConfigs)
    std::vector<ChestConfig> Configs;
};

// The same for chests, whose rewards are fixed.
class AllChests : public SceneSingleton<AllChests> {
    DESCRIBED(AllChests, SceneSingleton<AllChests>)
public:
    static constexpr const char* REMOTE_CONFIG_STRING = "ChestRewards";

    void Initialize();
    const ChestConfig* GetChestConfig(std::string_view name) const;
    std::string GetJsonConfig() const;

private:
    bool _useSceneObjectData = false;
    AllChestConfigs _config;
};

struct GachaItemCount {
    RECORD(GachaItemCount)
    RewardPtr Reward;
    int Count = 0;
};

// Look-ups add the entry that they do not find.
struct GachaSaveData {
    RECORD(GachaSaveData)
    std::string GachaName;
    std::vector<GachaItemCount> RewardsReceived;

    GachaItemCount& GetItem(const RewardPtr& reward);
};

struct AllGachaSaveData {
    RECORD(AllGachaSaveData)
    static JsonOptions KeptForm();
    std::vector<GachaSaveData> GachaSaveDatas;

    GachaSaveData& GetSaveData(std::string_view gachaName);
};

// Keeps a tally of the prizes of each box, for whoever wants one: granting a box does not count here by itself.
class GachaManager : public SceneSingleton<GachaManager> {
    DESCRIBED(GachaManager, SceneSingleton<GachaManager>)
public:
    static constexpr const char* SAVE_KEY = "ALL_GACHA_SAVE_DATA";

    void IncrementRewardCount(const RewardPtr& reward, std::string_view gachaName);
    int GetRewardCount(const RewardPtr& reward, std::string_view gachaName);
    void Load();
    void Save();

private:
    AllGachaSaveData& Data();

    AllGachaSaveData _saveData;
    bool _loaded = false;
};

}
