/*
 * Keeps a count of spawns for each obstacle type and spaces out a spawner's throws, with a busy
 * mark on the board view while a series runs.
 */
#include "match3/Obstacles/Spawners/GemSpawnObstacleManager.h"

#include "engine/Core/Describe.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Obstacles/Spawners/SpawnerObstacle.h"

namespace Match3 {

int GemSpawnObstacleManager::GetSpawnedCount(ObstacleType type) const {
    const auto found = _spawnedCounts.find(type);
    return found != _spawnedCounts.end() ? found->second : -1;
}

void GemSpawnObstacleManager::Reset() {
    StopAllRoutines();
    _spawnedCounts.clear();
}

void GemSpawnObstacleManager::SpawnGem(SpawnerObstacle& source, int count) {
    StartRoutine(Spawn(&source, count));
}

Routine GemSpawnObstacleManager::Spawn(Ref<SpawnerObstacle> source, int count) {
    const Ref<SceneObject> busy = &Board::Instance()->GetBoardView().AddBusyMark();
    // The source can vanish during a wait, so it is checked again before each throw.
    for (int i = 0; i < count && source != nullptr; i++) {
        if (source->CanSpawn()) source->Spawn();
        // A round in which the source cannot spawn still uses up one of the count and waits as
        // long.
        co_await Seconds(0.1f);
    }
    if (busy != nullptr) busy->Destroy();
}

DESCRIBE(GemSpawnObstacleManager) {}

}
