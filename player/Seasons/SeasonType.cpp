/*
 * Converts a season theme between its enum value, its saved number and its pool name; both pool
 * name lookups go through SeasonConfigs.
 */
#include "player/Seasons/SeasonType.h"

#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "player/Seasons/SeasonConfigs.h"

namespace Snorb {

int SeasonTypeExtensions::Total() {
    // None is a member too and is taken off: 15 members give 14 themes, numbered 0 to 13.
    return int(EnumerationOf<SeasonType>().Members().size()) - 1;
}

SeasonType SeasonTypeExtensions::FromLegacyType(int seasonId) {
    // The number -1 is defined as well, so it gives None without an error in the log.
    if (IsDefined(SeasonType(seasonId))) return SeasonType(seasonId);
    Log::Error(Format("SeasonType '{0}' is not an enum", seasonId));
    return SeasonType::None;
}

std::string SeasonTypeExtensions::ToCharacterDataFormat(SeasonType type) {
    const auto row = SeasonConfigs::Data().find(type);
    if (row != SeasonConfigs::Data().end()) return row->second.SeasonPoolName;
    Log::Error(Format("Failed to get season pool name for SeasonType '{0}'", type));
    return {};
}

SeasonType SeasonTypeExtensions::FromCharacterDataFormat(std::string_view poolName) {
    for (const auto& [type, row] : SeasonConfigs::Data()) {
        if (row.SeasonPoolName == poolName) return type;
    }
    Log::Error(Format("SeasonType not found for {0}", poolName));
    return SeasonType::None;
}

}
