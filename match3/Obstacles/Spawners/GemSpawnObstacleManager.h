#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Obstacles/ObstacleType.h"

namespace Match3 {

class SpawnerObstacle;

// Counts what the spawning obstacles of a level have thrown, all of one type together, and times their throws.
class GemSpawnObstacleManager : public Component {
    DESCRIBED(GemSpawnObstacleManager, Component)
public:
    static GemSpawnObstacleManager* Instance() { return _instance.Get(); }
    // Then purple pieces are precious: nothing replaces one.
    static bool HasMagicHat() {
        return Instance() != nullptr && Instance()->HasObstacleType(ObstacleType::MAGICHAT);
    }

    void Activate(ObstacleType type) { _spawnedCounts.emplace(type, 0); }
    // Whether the level has had one of that type.
    bool HasObstacleType(ObstacleType type) const { return _spawnedCounts.contains(type); }
    void IncrementSpawnCount(ObstacleType type) { _spawnedCounts[type]++; }
    int GetSpawnedCount(ObstacleType type) const; // -1 for a type that the level has not
    void Reset();

    // One after another, as long as it has any left.
    void SpawnGem(SpawnerObstacle& source, int count);

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static Routine Spawn(Ref<SpawnerObstacle> source, int count);

    static inline InstanceSlot<GemSpawnObstacleManager> _instance;
    std::map<ObstacleType, int> _spawnedCounts;
};

}
