/*
 * Holds what kinds of boost managers share: forgetting boosts that wait, and telling listeners
 * when placing is done.
 */
#include "match3/GameMode/BoostManager.h"

#include "engine/Core/Describe.h"

namespace Match3 {

void BoostManager::OnCompleteSpawn() {
    _allBoosts.clear();
    // Emptied before the call, so a listener added meanwhile stays for the next start.
    std::exchange(_onSpawnComplete, {})();
}

void BoostManager::Reset() {
    _allBoosts.clear();
    _onSpawnComplete.Clear();
}

DESCRIBE(BoostManager) {}

}
