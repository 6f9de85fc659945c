#pragma once
#include "common/Namespaces.h"

#include <string>

namespace Snorb {

// The themes of the seasons. A theme's number is the "season id" of save keys, prize pools and tables; the schedule
// uses its name.
enum class SeasonType {
    None = -1,
    MeadowGlow,
    InkwellSky,
    GleeGang,
    QuietHours,
    MoonriseRevels,
    SnorbelsHauntfest,
    DeepHarbor,
    PicnicTime,
    MixParade,
    SunnyCoralDays,
    JungleRomp,
    NibbleNapEncore,
    BarnyardBunch,
    CrumbCrew,
};

enum class SeasonCurrencyType { SeasonToken };

// The track of the season pass, or the shop, that something belongs to.
enum class SeasonPassRewardType {
    None = -1,
    Free,
    Vip,
    Leaderboard,
    EventLeaderboard,
    EventMilestone,
    BuyTokens,
    BuyVerozavoze
};

// What names no theme is logged and answered with None, or with the empty text.
class SeasonTypeExtensions {
public:
    static int Total();
    static int ToLegacyType(SeasonType type) { return int(type); }
    static SeasonType FromLegacyType(int seasonId);
    // The name by which the table of Snorbels knows the theme.
    static std::string ToCharacterDataFormat(SeasonType type);
    static SeasonType FromCharacterDataFormat(std::string_view poolName);
};

}
