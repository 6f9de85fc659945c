/*
 * Sums each stat under a store key of its own, which Take finds again by the common prefix.
 */
#include "common/Progression/LevelTally.h"

#include "common/Values/Kept.h"

#include <algorithm>

namespace Common {

static constexpr std::string_view Prefix = "LEVEL_TALLY_";

void LevelTally::Add(std::string_view stat, int amount) {
    const Kept<int> tally(std::string(Prefix).append(stat));
    // A tally doesn't go below zero: 3 and -5 give 0.
    tally.Set(std::max(0, SaturatedSum(tally.Get(), amount)));
}

std::map<std::string, int> LevelTally::Take() {
    std::map<std::string, int> tally;
    for (const std::string& key : DeviceStore::KeysLike(std::string(Prefix) + "*"))
        tally[key.substr(Prefix.size())] = Kept<int>(key).Take();
    return tally;
}

}
