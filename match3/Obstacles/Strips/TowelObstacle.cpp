/*
 * Winds a towel with the ice machine's code, changing only how the mask is turned for strips that
 * run down or left.
 */
#include "match3/Obstacles/Strips/TowelObstacle.h"

#include "engine/Core/Describe.h"

namespace Match3 {

void TowelObstacle::SetObstacleType(ObstacleType type) {
    // The base goes first, so that the view and direction read below belong to the new type.
    IceMachineObstacle::SetObstacleType(type);
    if (auto* view = As<TowelObstacleView>(_currentView.Get())) view->UpdateMaskRotation(Direction);
}

// Call it after Show, whose half turn it undoes. A half turn reverses both axes, a mirror just
// one: for DOWN, (0.2, 0.3) goes to (0.2, -0.3).
void TowelObstacleView::UpdateMaskRotation(Directions direction) {
    if (direction != Directions::DOWN && direction != Directions::LEFT) return;
    _crusherMaskTransform->SetLocalEulerAngles({});
    _crusherMaskTransform->SetLocalScale(direction == Directions::DOWN ? Vector3(1, -1, 1)
                                                                       : Vector3(-1, 1, 1));
}

DESCRIBE(TowelObstacle) {}
DESCRIBE(TowelObstacleView) {}

}
