#pragma once
#include "match3/Pieces/PieceType.h"
#include "player/Collection/CharacterResource.h"
#include "player/Inventory/InventoryCharacter.h"
#include "player/Missions/MissionTypes.h"
#include "player/Seasons/SeasonPassRewards.h"
#include "player/Seasons/SeasonType.h"

namespace Snorb {

struct CharacterData;
class DailyMissionBadgeData;

// What the game's tables say of Snorbels, prize pools, season passes and mission badges. It never changes after it was
// made, so what it hands out holds for the whole run. Names of Snorbels may come in any letter case.
class ResourceService {
public:
    static constexpr const char* AreaClawMachineCharacterDataPath = "GameData/AreaClawMachineCharacterData";
    static constexpr const char* LimitedTimeStoreCharacterDataPath = "GameData/LimitedTimeStoreCharacterData";
    static constexpr const char* SeasonPassCharacterDataPath = "GameData/SeasonClawMachineCharacterData";
    static constexpr const char* PermanentStoreCharacterDataPath = "GameData/PermanentStoreCharacterData";
    static constexpr const char* LastChanceCharacterDataPath = "GameData/LastChanceCharacterData";
    static constexpr const char* SeasonPassRewardsDataPath = "GameData/SeasonPassRewardDataContainer";
    static constexpr const char* DailyMissionsBadgeDataPath = "DailyMissions/BadgeData";

    using Names = std::vector<std::string>;
    using Track = std::vector<SeasonRewardDescription>;

    ResourceService();

    // All are those that the player can meet: a child has no seasons.
    std::vector<const CharacterResource*> GetCharacters(CharacterSource source) const;
    const CharacterResource* GetCharacter(std::string_view characterName) const;
    // All and -1, with a warning, for a name that has none.
    CharacterSource GetCharacterSource(std::string_view characterName) const;
    int GetCharacterSeasonId(std::string_view characterName) const;
    CharacterCollectionItem ConvertToCharacterCollectionItem(const CharacterResource& character) const;

    // ---- Pools. In the weighted ones a name stands as often as its weight says. An empty pool gives no prize.

    Names GetSeasonPrizePool(int seasonId, bool includeVipPrize, bool includeLeaderboardPrize) const;
    // The one that is won on the leaderboards of the season's events; empty where there is none.
    std::string GetSeasonTrophy(int seasonId) const;
    Names FormNormalAreaPrizePool(int currentLevel) const {
        return FormGuaranteedNewAreaPrizePool(currentLevel, {});
    }
    Names FormGuaranteedNewAreaPrizePool(int currentLevel, const Names& ownedPrizes) const;
    Names FormLastChancePrizePool(bool includePreReg) const;
    std::optional<PullResult> PullSeasonPrize(int seasonId, bool includeVipPrize,
                                              bool includeLeaderboardPrize) const;
    std::optional<PullResult> PullLastChancePrize() const { return PullLastChance(false); }
    std::optional<PullResult> PullLastChancePrizeWithPreReg() const { return PullLastChance(true); }
    static std::optional<PullResult> Draw(const Names& pool);

    // ---- Season passes

    int SeasonPassRewardConfigCount() const { return _seasonPasses.SeasonPassRewardConfigCount(); }
    // Empty, with an error, where there is no such track.
    const Track& GetSeasonPassRewards(int seasonId, SeasonPassRewardType rewardType) const;
    // None instead, and only a warning.
    const Track* TryGetSeasonPassRewards(int seasonId, SeasonPassRewardType rewardType) const;
    const SeasonRewardDescription* GetSeasonPassReward(int seasonId, SeasonPassRewardType rewardType,
                                                       int rewardId) const;
    int SeasonPassRewardsCount(int seasonId, SeasonPassRewardType rewardType) const {
        return int(GetSeasonPassRewards(seasonId, rewardType).size());
    }
    std::vector<EventRewardParameter> GetSeasonPassBonusChestRewards(int seasonId) const;
    const ChestRewardData* GetSeasonPassChestRewards(int seasonId, std::string_view chestId) const;

    // ---- Badges of the daily missions

    const DailyMissionBadgeData& GetDailyMissionBadgeData() const { return _dailyMissionBadgeData; }
    Ref<Sprite> GetDailyMissionBadgeSprite(DailyMissionTaskType taskType) const;
    Ref<Sprite> GetDailyMissionBadgeSprite(PlacementType size) const;
    Ref<Sprite> GetDailyMissionBadgeSprite(DailyMissionPowerupType powerupType) const;
    Ref<Sprite> GetDailyMissionBadgeSprite(PieceType pieceType) const;

private:
    struct Entry {
        CharacterResource resource;
        CharacterSource source;
        int seasonId;
    };

    void AddSource(CharacterSource source, const char* path, bool (*belongs)(const CharacterData&));
    const Entry* Find(std::string_view characterName) const;
    std::optional<PullResult> PullLastChance(bool includePreReg) const;
    const SeasonPassRewards* PassOf(int seasonId) const;
    const Track* TrackOf(int seasonId, SeasonPassRewardType rewardType) const;

    std::vector<Entry> _characters;                  // source by source, each in the order of its table
    std::unordered_map<std::string, size_t> _byName; // in small letters
    const SeasonPassRewardDataContainer& _seasonPasses;
    const DailyMissionBadgeData& _dailyMissionBadgeData;
};

}
