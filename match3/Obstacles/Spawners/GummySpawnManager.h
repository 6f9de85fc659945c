#pragma once
#include "common/Namespaces.h"
#include "common/Singletons/InstanceSlot.h"

namespace Match3 {

class ObstacleSpawnedFlyingObstacle;
class Tile;

// Throws the crates of broken gummy containers on the board, in the order in which they came, each as soon as
// there is a place for it.
class GummySpawnManager : public Component {
    DESCRIBED(GummySpawnManager, Component)
public:
    static GummySpawnManager* Instance() { return _instance.Get(); }

    void QueueSpawn(const Tile& startTile, const ObstacleSpawnedFlyingObstacle& spawnTemplate);
    void Reset() { _pendingSpawns.clear(); }

protected:
    void OnCreated() override { _instance.Replace(*this); }
    void OnFrame() override;

private:
    struct PendingSpawn {
        Ref<Tile> StartTile;
        Ref<ObstacleSpawnedFlyingObstacle> SpawnTemplate;
        bool hasWaited = false;
    };
    bool AttemptSpawn(PendingSpawn& spawn);

    static inline InstanceSlot<GummySpawnManager> _instance;
    std::vector<PendingSpawn> _pendingSpawns;
};

}
