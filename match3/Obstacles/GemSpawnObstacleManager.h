#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Obstacles/ObstacleType.h"

namespace Match3 {

// Counts what the spawning obstacles of a level still owe. May be absent.
class GemSpawnObstacleManager : public Component {
    DESCRIBED(GemSpawnObstacleManager, Component)
public:
    static GemSpawnObstacleManager* Instance() { return _instance.Get(); }
    // Whether the level has had one of that type.
    virtual bool HasObstacleType(ObstacleType type) const = 0;

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<GemSpawnObstacleManager> _instance;
};

}
