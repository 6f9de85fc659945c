#pragma once
#include "match3/Obstacles/BlockObstacle.h"

namespace Match3 {

// Base of what lets a few things out when it breaks. Its tiles are free at once; unseen, it stays until all
// have found a place, one a step at most.
class ReleasingObstacle : public BlockObstacle {
    DESCRIBED(ReleasingObstacle, BlockObstacle)
protected:
    void OnFrame() override;
    void BeginRelease(int count);
    virtual bool AttemptToSpawn() = 0; // false while there is no place

    int _spawned = 0;

private:
    Ref<SceneObject> _view;
    int _toSpawn = 0;
};

}
