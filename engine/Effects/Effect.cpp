/*
 * Runs the life that effects share. Play, Stop and Clear reach the effects of the object and below
 * it, while OnAnimate advances each one for itself. An effect advances while it plays or still has
 * content, so what flies after Stop can end its life.
 */
#include "engine/Effects/Effect.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"

namespace Engine {

// Itself and what belongs to it. The effects may not change the tree meanwhile.
template <class Visit>
void Effect::VisitBelow(const Visit& visit) {
    for (Effect* effect : GetComponentsInChildren<Effect>()) visit(*effect);
}

void Effect::Play() {
    VisitBelow([](Effect& effect) {
        if (effect._isPlaying) return;
        effect._isPlaying = effect._hasPlayed = true;
        effect.Begin();
    });
}

void Effect::Stop() {
    VisitBelow([](Effect& effect) { effect._isPlaying = false; });
}

void Effect::Clear() {
    VisitBelow([](Effect& effect) { effect.Remove(); });
}

// An inactive object counts as dead with all below it, so it does not hold back the destruction of
// an effect above.
static bool HasLife(const SceneObject& object, const auto& isAlive) {
    if (!object.ActiveSelf()) return false;
    for (Component* component : object.Components()) {
        const Effect* effect = As<Effect>(component);
        if (effect != nullptr && isAlive(*effect)) return true;
    }
    for (int i = 0; i < object.ChildCount(); i++) {
        if (HasLife(*object.Child(i), isAlive)) return true;
    }
    return false;
}

bool Effect::IsAlive() const {
    return HasLife(Owner(), [](const Effect& effect) { return effect._isPlaying || effect.HasContent(); });
}

// Every effect above must have playOnEnable too; one without it leaves those below it waiting for
// Play.
bool Effect::StartsByItself() const {
    if (!_playOnEnable) return false;
    const SceneObject* parent = Owner().Parent();
    const Effect* above = parent != nullptr ? parent->GetComponentInParent<Effect>() : nullptr;
    return above == nullptr || above->StartsByItself();
}

void Effect::OnEnabled() {
    if (_isPlaying || !StartsByItself()) return;
    _isPlaying = _hasPlayed = true;
    Begin();
}

void Effect::OnDisabled() {
    _isPlaying = false;
    Remove();
}

void Effect::OnAnimate() {
    // An effect that waits for its first Play is not alive either, and without this check
    // destroyWhenDone would remove it at once.
    if (!_hasPlayed) return;
    if (_isPlaying || HasContent()) Advance(float(World::StepSeconds));
    if (_destroyWhenDone && !IsAlive()) Owner().Destroy();
}

DESCRIBE(Effect) {
    Field<&Self::_playOnEnable>("playOnEnable");
    Field<&Self::_destroyWhenDone>("destroyWhenDone");
    Operation<&Self::Play>();
    Operation<&Self::Stop>();
    Operation<&Self::Clear>();
    Operation<&Self::Restart>();
}

}
