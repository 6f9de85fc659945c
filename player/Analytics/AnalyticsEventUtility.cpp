/*
 * Translates between the game's reward kinds, payout names and ids and the names that the analysis
 * uses. One constant table, Currencies, serves the lookups in both directions: from a kind or
 * payout to a name, and from a name back to a kind or item type. RewardType values are first
 * turned into EventRewardType, so both enumerations share that table. The remaining methods name
 * sources, custom rewards and seasons, or read balances from the progression handlers.
 */
#include "player/Analytics/AnalyticsEventUtility.h"

#include "common/Progression/ProgressionHandler.h"
#include "engine/Text/Compare.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/Season.h"

namespace Snorb {

namespace {

using Text = std::string_view;
using Kind = EventRewardType;

struct Currency {
    Text name, itemType;
    Text payout; // with "Infinite" before it, too
    // Without an infinite kind of its own, a row reuses the plain one, so asking for infinite
    // coins gives Coins. This default needs `kind` to be declared first.
    Kind kind = Kind::None, infiniteKind = kind;
};

// The analysis has always taken the second powerup's payout for the column sweep and the third for the row sweep,
// although the game has them the other way round.
constexpr Currency Currencies[] = {
    {"coins", "hardCurrency", "Coins", Kind::Coins},
    {"cash", "softCurrency", "GreenCash", Kind::GreenCash},
    {"hearts", "life", "Lives", Kind::Lives, Kind::InfiniteLives},
    {"rocket", "booster", "Boost1", Kind::Rockets, Kind::InfiniteRockets},
    {"TNT", "booster", "Boost2", Kind::Bombs, Kind::InfiniteBombs},
    {"rainbow", "booster", "Boost3", Kind::DiscoBalls, Kind::InfiniteDiscoBalls},
    {"allBoosters", "booster", "Boosts"},
    {"hammer", "powerUp", "Powerup1", Kind::Hammers},
    {"columnSweep", "powerUp", "Powerup2", Kind::VerticalSweepers},
    {"rowSweep", "powerUp", "Powerup3", Kind::HorizontalSweepers},
    {"shuffle", "powerUp", "Powerup4", Kind::Shufflers},
    {"allPowerups", "powerUp", "Powerups"},
    {"tokens", "specialCurrency"},
};

// An unknown name gives a blank row, with empty texts and Kind::None, so callers need no check of
// their own.
Currency CurrencyNamed(Text name) {
    const auto found = std::ranges::find(Currencies, name, &Currency::name);
    return found != std::end(Currencies) ? *found : Currency();
}

// The two enumerations share their names, but not all their numbers.
Kind KindOf(RewardType kind) {
    // Goes by name, since a cast would pick a wrong member wherever the numbers differ. A name
    // without a counterpart becomes None.
    return ParseEnum<Kind>(NameOf(kind)).value_or(Kind::None);
}

}

// Sources not listed go out under their member name, so renaming such a member changes what is
// reported.
Text AnalyticsEventUtility::GetAnalyticsCharacterSourceName(CharacterSource source) {
    switch (source) {
    case CharacterSource::AreaClaw:
        return "areaClaw";
    case CharacterSource::LtsPool:
        return "limitedTime";
    case CharacterSource::SeasonClaw:
        return "seasonClaw";
    case CharacterSource::LastChance:
        return "goldenClaw";
    case CharacterSource::PermanentStore:
        return "shop";
    default:
        return NameOf(source);
    }
}

Text AnalyticsEventUtility::GetAnalyticsEventRewardName(EventRewardType kind) {
    for (const Currency& currency : Currencies) {
        // Rows such as "allBoosters" and "tokens" hold Kind::None themselves; without the first
        // test, None would be reported as "allBoosters". Plain and infinite kinds share a name:
        // Rockets and InfiniteRockets both give "rocket".
        if (kind != Kind::None && (currency.kind == kind || currency.infiniteKind == kind))
            return currency.name;
    }
    return NameOf(kind);
}

Text AnalyticsEventUtility::GetAnalyticsRewardName(RewardType kind) {
    return KindOf(kind) != Kind::None ? GetAnalyticsEventRewardName(KindOf(kind)) : NameOf(kind);
}

// "hearts" gives Lives, or InfiniteLives when isInfinite is set; an unknown name gives None.
EventRewardType AnalyticsEventUtility::GetEventRewardType(Text analyticsName, bool isInfinite) {
    const Currency currency = CurrencyNamed(analyticsName);
    return isInfinite ? currency.infiniteKind : currency.kind;
}

Text AnalyticsEventUtility::GetAnalyticsRewardItemType(Text analyticsName) {
    return CurrencyNamed(analyticsName).itemType;
}

// Finds the word anywhere and in any case, whereas GetAnalyticsPayoutName strips it only as an
// exact prefix.
Text AnalyticsEventUtility::GetAnalyticsRewardItemSubtype(Text rewardTypeName) {
    return ContainsIgnoreCase(rewardTypeName, "Infinite") ? "infinite" : "";
}

// "InfiniteBoost2" loses its prefix, matches "Boost2" and gives "TNT".
Text AnalyticsEventUtility::GetAnalyticsPayoutName(Text payoutName) {
    constexpr Text Infinite = "Infinite";
    if (payoutName.starts_with(Infinite)) payoutName.remove_prefix(Infinite.size());
    const auto found = std::ranges::find(Currencies, payoutName, &Currency::payout);
    // The "tokens" row has an empty payout, so a bare "Infinite" would match it without the first
    // test.
    return !payoutName.empty() && found != std::end(Currencies) ? found->name : Text();
}

// The first matching prefix wins, in any case: "sticker12" gives "sticker". An id that matches
// none is returned unchanged.
std::string AnalyticsEventUtility::GetAnalyticsCustomRewardName(Text customRewardId) {
    constexpr std::pair<Text, Text> Prefixes[] = {{"Background", "background"}, {"Sticker", "sticker"},
                                                  {"Snorbels", "character"},    {"SeasonToken", "tokens"},
                                                  {"Ticket", "tickets"},        {"Key", "keys"}};
    for (const auto& [prefix, name] : Prefixes) {
        if (StartsWithIgnoreCase(customRewardId, prefix)) return std::string(name);
    }
    return std::string(customRewardId);
}

std::string AnalyticsEventUtility::GetAnalyticsSeasonName(int legacySeasonId) {
    return Format("{0}_{1}", SeasonTypeExtensions::FromLegacyType(legacySeasonId), legacySeasonId);
}

// The configured id comes first; a season without one is named by its type and index. Null gives
// an empty string.
std::string AnalyticsEventUtility::GetAnalyticsSeasonName(const Season* season) {
    if (season == nullptr) return {};
    const std::string& id = season->SeasonRemoteConfig.id;
    return id.empty() ? GetAnalyticsSeasonName(season->Index()) : id;
}

int AnalyticsEventUtility::GetAnalyticsCharacterUnlockSize(PlacementType size) {
    // Counts from CharacterSmall as size 1, so the character members must stay consecutive and in
    // order of size.
    return PlacementTypeExtensions::IsCharacter(size) ? int(size) - int(PlacementType::CharacterSmall) + 1
                                                      : 0;
}

int AnalyticsEventUtility::GetCurrencyTotalAmount(EventRewardType kind) {
    ProgressionHandler& player = *ProgressionHandler::Instance();
    switch (kind) {
    case Kind::Coins:
        return player.GetNumCoins();
    case Kind::Lives:
        return player.GetNumLives();
    case Kind::GreenCash:
        return PKXProgressionHandler::Instance()->GetNumGreenCash();
    default:
        return 0;
    }
}

// A kind without a counterpart becomes None and so counts as 0.
int AnalyticsEventUtility::GetCurrencyTotalAmount(RewardType kind) {
    return GetCurrencyTotalAmount(KindOf(kind));
}

}
