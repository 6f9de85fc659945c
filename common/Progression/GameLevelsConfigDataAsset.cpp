/*
 * Reads the level limits and the excluded levels from content, and draws a random level from what
 * these leave.
 */
#include "common/Progression/GameLevelsConfigDataAsset.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"

namespace Common {

// Collects the allowed levels first and then draws an index, so one draw is enough: a maximum of 5
// without 2 and 4 gives {1, 3, 5} and an index from 0 to 2.
int GameLevelsConfigDataAsset::DrawRandomLevel() const {
    std::vector<int> levels;
    for (int level = 1; level <= _maxLevel; level++) {
        const auto& excluded = _excludedLevelIndices;
        if (std::find(excluded.begin(), excluded.end(), level) == excluded.end()) levels.push_back(level);
    }
    if (levels.empty()) return Random::Range(1, _maxLevel + 1);
    return levels[size_t(Random::Range(0, int(levels.size())))];
}

DESCRIBE(GameLevelsConfigDataAsset) {
    Field<&Self::_maxLevel>();
    Field<&Self::_debugMaxLevel>();
    Field<&Self::_excludedLevelIndices>();
}

}
