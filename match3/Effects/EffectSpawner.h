#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Match3 {

// Lets an animation set off effects that outlive its object: they stay where it stood and end themselves.
class EffectSpawner : public Component {
    DESCRIBED(EffectSpawner, Component)
public:
    void SpawnEffect(int index);

private:
    std::vector<Ref<SceneObject>> _effects;
};

}
