/*
 * Loads the character tables of five sources at construction into one list with an index by
 * lower-case name, and answers lookups and prize pools from it; season pass rewards and badges
 * come from two further tables. Pools are lists of names in which an entry may repeat to raise its
 * chance, and Draw picks one entry at random. Lookups hand out pointers into the character list,
 * so its entries must stay in place while callers hold them.
 */
#include "player/Inventory/ResourceService.h"

#include "common/Values/Lists.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"
#include "engine/Text/Numbers.h"
#include "player/Collection/CharacterData.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Missions/DailyMissionData.h"
#include "player/Seasons/SeasonConfigs.h"

namespace Snorb {

namespace {

constexpr const char* NoPool = "No prize pool found for season ID: '{0}'";
constexpr const char* NoTrack = "No season pass rewards found for season '{0}' type '{1}'";

// The first season in SeasonConfigs whose pool name fits the row wins. -1 means no season, the
// value that GetCharacterSeasonId passes on and InventoryService::SeasonIdFor replaces.
int SeasonIdOf(const CharacterData& row) {
    for (const auto& [type, season] : SeasonConfigs::Data()) {
        if (row.InSeasonPoolWithId(season.SeasonPoolName)) return SeasonTypeExtensions::ToLegacyType(type);
    }
    return -1;
}

// A key without a picture gives an empty Ref and an error in the log, so callers must cope with
// having no sprite.
template <class Key>
Ref<Sprite> BadgeOf(const std::map<Key, Ref<Sprite>>& badges, Key key) {
    const auto found = badges.find(key);
    if (found != badges.end()) return found->second;
    Log::Error(Format("A daily mission about {0} has no picture", key));
    return {};
}

}

ResourceService::ResourceService()
    : _seasonPasses(RequireTable<SeasonPassRewardDataContainer>(SeasonPassRewardsDataPath)),
      _dailyMissionBadgeData(RequireTable<DailyMissionBadgeData>(DailyMissionsBadgeDataPath)) {
    using enum CharacterSource;
    // The order of these calls decides lookups by name, because the index keeps the first entry of
    // a name. A character in both the area and the store table is found as AreaClaw, yet both
    // entries stay in the list and show up under their own source.
    AddSource(AreaClaw, AreaClawMachineCharacterDataPath,
              [](const CharacterData& row) { return row.InAreaPool(); });
    AddSource(LtsPool, LimitedTimeStoreCharacterDataPath,
              [](const CharacterData& row) { return row.InLtsPool(); });
    AddSource(SeasonClaw, SeasonPassCharacterDataPath,
              [](const CharacterData& row) { return row.InSeasonPool(); });
    AddSource(PermanentStore, PermanentStoreCharacterDataPath,
              [](const CharacterData& row) { return row.InStorePool(); });
    AddSource(LastChance, LastChanceCharacterDataPath,
              [](const CharacterData& row) { return row.InGoldenPool() || row.IsPreRegCharater(); });
}

void ResourceService::AddSource(CharacterSource source, const char* path,
                                bool (*belongs)(const CharacterData&)) {
    const bool isStore = !CharacterSourceExtensions::CanBeMagnetized(source);
    for (const CharacterData& row : RequireTable<CharacterDataContainer>(path).characterDataList) {
        if (!belongs(row)) continue;
        // Only stores need a price. A claw row gets 0 without its cost being read, while a store
        // row whose cost is not a number is logged and left out of the list.
        const std::optional<int> price = isStore ? ParseNumber<int>(row.snorbbuckCost) : 0;
        if (!price) {
            Log::Warning(Format("Failed to parse snorbbuck cost for character '{0}': {1}", row.name,
                                row.snorbbuckCost));
            continue;
        }
        // size() is the index that the push_back below will fill, so this line must come first:
        // with 10 entries the name points to 10. emplace ignores a name already indexed.
        _byName.emplace(ToLower(row.name), _characters.size());
        _characters.push_back(
            {{row.name, row.characterSprite, row.characterSpriteMedium, row.characterSpriteLarge,
              row.characterSpriteExtraLarge, *price, row.levelUnlock, row.bio, row.keyCost, row.weight,
              row.source, row.collectorNumber},
             source,
             SeasonIdOf(row)});
    }
}

const ResourceService::Entry* ResourceService::Find(std::string_view characterName) const {
    const auto found = _byName.find(ToLower(characterName));
    return found != _byName.end() ? &_characters[found->second] : nullptr;
}

std::vector<const CharacterResource*> ResourceService::GetCharacters(CharacterSource source) const {
    std::vector<const CharacterResource*> characters;
    // With data collection disabled, All leaves out the season characters; asking for SeasonClaw
    // itself still returns them.
    const bool hasSeasons = !DataCollectionManager::IsDataCollectionDisabled();
    for (const Entry& entry : _characters) {
        const bool isMeant = source == CharacterSource::All
                                 ? hasSeasons || entry.source != CharacterSource::SeasonClaw
                                 : entry.source == source;
        if (isMeant) characters.push_back(&entry.resource);
    }
    if (characters.empty()) Log::Warning(Format("No characters found for source '{0}'", source));
    return characters;
}

const CharacterResource* ResourceService::GetCharacter(std::string_view characterName) const {
    const Entry* entry = Find(characterName);
    return entry != nullptr ? &entry->resource : nullptr;
}

CharacterSource ResourceService::GetCharacterSource(std::string_view characterName) const {
    if (const Entry* entry = Find(characterName)) return entry->source;
    Log::Warning(Format("Failed to find source for character '{0}'", characterName));
    // All stands for not found here; InventoryService::AddCopy would refuse it as a source.
    return CharacterSource::All;
}

int ResourceService::GetCharacterSeasonId(std::string_view characterName) const {
    const Entry* entry = Find(characterName);
    if (entry != nullptr && entry->seasonId >= 0) return entry->seasonId;
    Log::Warning(Format("Failed to find season ID for character '{0}'", characterName));
    return -1;
}

CharacterCollectionItem
ResourceService::ConvertToCharacterCollectionItem(const CharacterResource& character) const {
    return {&character, GetCharacterSource(character.Name)};
}

// ---- pools

ResourceService::Names ResourceService::GetSeasonPrizePool(int seasonId, bool includeVipPrize,
                                                           bool includeLeaderboardPrize) const {
    Names pool;
    // Negative ids must stop here: entries without a season carry -1, so -1 would match all of
    // them in the loop below.
    if (seasonId < 0 || seasonId >= SeasonTypeExtensions::Total()) {
        Log::Warning(Format(NoPool, seasonId));
        return pool;
    }
    // A fitting entry goes in once, whatever its weight, unlike in the area and last chance pools.
    for (const auto& [character, source, season] : _characters) {
        if (season != seasonId || (character.IsVipPrize() && !includeVipPrize)) continue;
        if (!character.IsLeaderboardPrize() || includeLeaderboardPrize) pool.push_back(character.Name);
    }
    return pool;
}

std::string ResourceService::GetSeasonTrophy(int seasonId) const {
    // The first leaderboard prize of the season in loading order wins; a season without one gives
    // an empty name.
    for (const auto& [character, source, season] : _characters) {
        if (season == seasonId && character.IsLeaderboardPrize()) return character.Name;
    }
    return "";
}

ResourceService::Names ResourceService::FormGuaranteedNewAreaPrizePool(int currentLevel,
                                                                       const Names& ownedPrizes) const {
    Names pool;
    for (const CharacterResource* character : GetCharacters(CharacterSource::AreaClaw)) {
        // A character appears Weight times: weights 3 and 1 make a pool of 4, where the first has
        // 3 chances in 4. Once all unlocked characters are owned the pool is empty.
        if (character->LevelUnlock <= currentLevel && !Contains(ownedPrizes, character->Name))
            pool.insert(pool.end(), size_t(character->Weight), character->Name);
    }
    return pool;
}

ResourceService::Names ResourceService::FormLastChancePrizePool(bool includePreReg) const {
    Names pool;
    for (const CharacterResource* character : GetCharacters(CharacterSource::LastChance)) {
        if (includePreReg || !character->IsPreRegPrize())
            pool.insert(pool.end(), size_t(character->Weight), character->Name);
    }
    return pool;
}

std::optional<PullResult> ResourceService::Draw(const Names& pool) {
    if (pool.empty()) return std::nullopt;
    // Relies on Range leaving out its upper bound: a pool of 4 has indices 0 to 3, and index 4
    // would be past the end.
    return PullResult(pool[size_t(Random::Range(0, int(pool.size())))]);
}

std::optional<PullResult> ResourceService::PullSeasonPrize(int seasonId, bool includeVipPrize,
                                                           bool includeLeaderboardPrize) const {
    // Owned prizes are not filtered out, so the same one can come again.
    std::optional<PullResult> prize =
        Draw(GetSeasonPrizePool(seasonId, includeVipPrize, includeLeaderboardPrize));
    if (!prize) Log::Warning(Format(NoPool, seasonId));
    return prize;
}

std::optional<PullResult> ResourceService::PullLastChance(bool includePreReg) const {
    std::optional<PullResult> prize = Draw(FormLastChancePrizePool(includePreReg));
    if (!prize) Log::Warning("No last chance prize pool found");
    return prize;
}

// ---- season passes

const SeasonPassRewards* ResourceService::PassOf(int seasonId) const {
    return seasonId >= 0 && seasonId < SeasonPassRewardConfigCount()
               ? _seasonPasses.GetSeasonPassRewards(seasonId)
               : nullptr;
}

// Null has two causes: no pass for the season, or a type that is neither Free nor Vip.
const ResourceService::Track* ResourceService::TrackOf(int seasonId, SeasonPassRewardType rewardType) const {
    const SeasonPassRewards* pass = PassOf(seasonId);
    if (pass == nullptr) return nullptr;
    if (rewardType == SeasonPassRewardType::Free) return &pass->DefaultRewardDescriptions;
    return rewardType == SeasonPassRewardType::Vip ? &pass->VipRewardDescriptions : nullptr;
}

const ResourceService::Track& ResourceService::GetSeasonPassRewards(int seasonId,
                                                                    SeasonPassRewardType rewardType) const {
    if (const Track* track = TrackOf(seasonId, rewardType)) return *track;
    Log::Error(Format(NoTrack, seasonId, rewardType));
    // The return value is a reference, so the empty track is static and outlives the call; a plain
    // local would dangle.
    static const Track none;
    return none;
}

const ResourceService::Track*
ResourceService::TryGetSeasonPassRewards(int seasonId, SeasonPassRewardType rewardType) const {
    // Warns for a missing pass only. A type that is neither Free nor Vip gives null without a log
    // entry, so callers must check the result.
    if (PassOf(seasonId) == nullptr) Log::Warning(Format(NoTrack, seasonId, rewardType));
    return TrackOf(seasonId, rewardType);
}

const SeasonRewardDescription*
ResourceService::GetSeasonPassReward(int seasonId, SeasonPassRewardType rewardType, int rewardId) const {
    // A missing track arrives here as an empty one, so the search needs no null check.
    return FindBy(GetSeasonPassRewards(seasonId, rewardType), &SeasonRewardDescription::Id, rewardId);
}

std::vector<EventRewardParameter> ResourceService::GetSeasonPassBonusChestRewards(int seasonId) const {
    const SeasonPassRewards* pass = PassOf(seasonId);
    return pass != nullptr ? pass->BonusChestRewards : std::vector<EventRewardParameter>();
}

const ChestRewardData* ResourceService::GetSeasonPassChestRewards(int seasonId,
                                                                  std::string_view chestId) const {
    if (const SeasonPassRewards* pass = PassOf(seasonId)) {
        for (const ChestRewardData& chest : pass->SeasonPassChests) {
            // A part of the chest's id is enough and case does not matter. The first chest that
            // fits wins, so the table order counts when a short chestId fits several.
            if (ContainsIgnoreCase(chest.Id, chestId)) return &chest;
        }
    }
    Log::Error(Format("No season pass chest found for season '{0}' chestId '{1}'", seasonId, chestId));
    return nullptr;
}

// ---- badges

Ref<Sprite> ResourceService::GetDailyMissionBadgeSprite(DailyMissionTaskType taskType) const {
    // The argument's type picks the overload and with it the map, so a size is never looked up
    // among task types.
    return BadgeOf(_dailyMissionBadgeData.BadgeAssets, taskType);
}

Ref<Sprite> ResourceService::GetDailyMissionBadgeSprite(PlacementType size) const {
    return BadgeOf(_dailyMissionBadgeData.SnorbSizeBadgeAssets, size);
}

Ref<Sprite> ResourceService::GetDailyMissionBadgeSprite(DailyMissionPowerupType powerupType) const {
    return BadgeOf(_dailyMissionBadgeData.PowerupBadgeAssets, powerupType);
}

Ref<Sprite> ResourceService::GetDailyMissionBadgeSprite(PieceType pieceType) const {
    return BadgeOf(_dailyMissionBadgeData.PieceTypeBadgeAssets, pieceType);
}

}
