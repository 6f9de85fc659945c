/*
 * Puts flyers under one UI object and finds them again. Launch places and sizes a copy but leaves
 * starting its flight to the caller, who must expect null. GetFlyers looks through the direct
 * children of both parents, and Clear destroys what it finds.
 */
#include "match3/Collection/FlyToUIParent.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/View/Camera.h"
#include "match3/Collection/FlyToGoalUI.h"
#include "match3/Goals/GoalsManager.h"

namespace Match3 {

SceneObject* FlyToUIParent::Launch(const SceneObject* blueprint, GoalType goal, Vector3 from, float tiles,
                                   PieceType color) {
    const Camera* camera = Camera::Main();
    if (blueprint == nullptr || Instance() == nullptr || camera == nullptr) {
        GoalsManager::Instance()->Increment(goal, color, 1);
        return nullptr;
    }
    SceneObject* flyer = Instantiate(*blueprint, {.parent = &Instance()->Owner()});
    const Vector2 onScreen = camera->WorldToScreen(from);
    // Moves the origin to the middle of the screen: at 1000 by 2000 pixels, (700, 1000) becomes
    // (200, 0).
    flyer->SetLocalPosition(onScreen - camera->PixelSize() * 0.5f);
    // Subtracting the projected origin leaves a size instead of a place.
    flyer->GetRect()->SetSize(camera->WorldToScreen({tiles, tiles}) - camera->WorldToScreen({0, 0}));
    return flyer;
}

void FlyToUIParent::Clear() {
    // GetFlyers returns a list of its own, so destroying flyers can't disturb the loop.
    for (FlyToGoalUI* flyer : GetFlyers()) flyer->Owner().Destroy();
}

std::vector<FlyToGoalUI*> FlyToUIParent::GetFlyers() const {
    std::vector<FlyToGoalUI*> flyers;
    for (const SceneObject* parent : {&Owner(), _magicHatFlyToUIParent.Get()}) {
        if (parent == nullptr) continue;
        for (const SceneObject* child : parent->Children()) {
            if (FlyToGoalUI* flyer = child->GetComponent<FlyToGoalUI>()) flyers.push_back(flyer);
        }
    }
    return flyers;
}

int FlyToUIParent::GetNumMagicHatGems() const {
    return _magicHatFlyToUIParent != nullptr ? _magicHatFlyToUIParent->ChildCount() : 0;
}

DESCRIBE(FlyToUIParent) {
    Field<&Self::_magicHatFlyToUIParent>();
}

}
