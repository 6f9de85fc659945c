/*
 * Keeps crates that wait for a landing place in a first-in, first-out list, and each frame throws
 * them from the front until one finds no available tile.
 */
#include "match3/Obstacles/Spawners/GummySpawnManager.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/Spawners/Landing.h"
#include "match3/Obstacles/Spawners/ObstacleSpawnedFlyers.h"

namespace Match3 {

void GummySpawnManager::QueueSpawn(const Tile& startTile,
                                   const ObstacleSpawnedFlyingObstacle& spawnTemplate) {
    _pendingSpawns.push_back({&startTile, &spawnTemplate});
}

void GummySpawnManager::OnFrame() {
    // A spawn that fails stays in front and holds back those behind it. With three waiting and two
    // tiles available, two go now and the third is tried again next frame.
    while (!_pendingSpawns.empty() && AttemptSpawn(_pendingSpawns.front()))
        _pendingSpawns.erase(_pendingSpawns.begin());
}

bool GummySpawnManager::AttemptSpawn(PendingSpawn& spawn) {
    Tile* dest = Landing::ChooseAny(Landing::FindTiles(Landing::IsAvailableTile));
    if (dest == nullptr) {
        // After a large blast, until the board has filled again.
        if (!std::exchange(spawn.hasWaited, true)) Log::Warning("Cannot find valid tile");
        return false;
    }
    // The claim keeps the next spawn of the same frame off this tile.
    Landing::Claim(*dest, *this);
    Landing::Throw(*spawn.SpawnTemplate, spawn.StartTile->Owner().Position(), *dest);
    return true;
}

DESCRIBE(GummySpawnManager) {}

}
