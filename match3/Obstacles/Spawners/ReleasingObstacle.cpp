/*
 * Hides a broken obstacle, then tries one spawn a frame until the count is reached.
 */
#include "match3/Obstacles/Spawners/ReleasingObstacle.h"

#include "engine/Core/Describe.h"

namespace Match3 {

void ReleasingObstacle::BeginRelease(int count) {
    _toSpawn = count;
    ShowMatchedEffect();
    _view->SetActive(false);
    LeaveTiles();
}

void ReleasingObstacle::OnFrame() {
    // A failed attempt leaves _spawned as it was, so it is repeated next frame.
    if (_toSpawn > 0 && AttemptToSpawn() && ++_spawned == _toSpawn) CountAndLeave();
}

DESCRIBE(ReleasingObstacle) {
    Field<&Self::_view>();
}

}
