/*
 * Copies the chosen effect to this object's position, without a parent; an index out of range or
 * an empty entry does nothing.
 */
#include "match3/Effects/EffectSpawner.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"

namespace Match3 {

void EffectSpawner::SpawnEffect(int index) {
    if (index < 0 || size_t(index) >= _effects.size() || _effects[size_t(index)] == nullptr) return;
    Instantiate(*_effects[size_t(index)], CopyOptions{.position = Owner().Position()});
}

DESCRIBE(EffectSpawner) {
    Field<&Self::_effects>();
    Operation<&Self::SpawnEffect>();
}

}
