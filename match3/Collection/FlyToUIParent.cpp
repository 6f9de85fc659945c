#include "match3/Collection/FlyToUIParent.h"

#include "engine/Core/Describe.h"
#include "match3/Collection/FlyToGoalUI.h"

namespace Match3 {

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
    Field("_magicHatFlyToUIParent", &Self::_magicHatFlyToUIParent);
}

}
