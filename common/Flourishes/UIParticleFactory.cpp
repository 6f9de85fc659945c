/*
 * Makes particle effects for widgets and reuses them. A QuorUIParticle watches its effect each
 * frame and, once that has died, destroys its owner or marks itself as stopped. UIParticleFactory
 * keeps the reusable ones in one pool per parent: CreatePooledAndPlay first tries to add a copy
 * and otherwise hands over to PlayNextPooled, both judging by HasActiveSystems.
 */
#include "common/Flourishes/UIParticleFactory.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Effects/Effect.h"
#include "engine/Input/Input.h"
#include "engine/Scene/World.h"

namespace Common {

Effect* QuorUIParticle::UIParticle() const {
    return _uiParticle;
}

void QuorUIParticle::OnCreated() {
    if (_uiParticle == nullptr) _uiParticle = GetComponentInChildren<Effect>();
    if (_uiParticle != nullptr) _uiParticle->SetDestroyWhenDone(false); // that is decided here
}

void QuorUIParticle::Play() {
    _isStopped = false;
    if (_uiParticle != nullptr) _uiParticle->Play();
}

void QuorUIParticle::RestartSystem() {
    if (_uiParticle != nullptr) _uiParticle->Stop();
    Play();
}

bool QuorUIParticle::HasActiveSystems() const {
    // A new copy counts as active from the start, and a finished one until OnFrame has noticed its
    // end; one without an effect is not active at all.
    return _uiParticle != nullptr && !_isStopped;
}

void QuorUIParticle::OnFrame() {
    if (!HasActiveSystems() || _uiParticle->IsAlive()) return;
    if (_destroyWhenDone) return Owner().Destroy();
    _isStopped = true;
}

QuorUIParticle* UIParticleFactory::CreateSingleInstance(SceneObject& parent,
                                                        const QuorUIParticle& particleTemplate) {
    QuorUIParticle* particle = Instantiate(particleTemplate, &parent);
    particle->SetDestroyWhenDone(true);
    return particle;
}

QuorUIParticle* UIParticleFactory::CreatePooledInstance(SceneObject& parent,
                                                        const QuorUIParticle& particleTemplate,
                                                        int poolLimit) {
    // Every visit to the menu brings new parents.
    std::erase_if(_particlePoolDict, [](const auto& pool) { return Object::Find(pool.first) == nullptr; });
    // The pool belongs to the parent alone: a different template for the same parent shares its
    // copies and its limit.
    auto& [pooled, limit] =
        _particlePoolDict.try_emplace(parent.Id(), UIParticlePoolInfo{.PoolLimit = poolLimit}).first->second;
    // Destroyed copies must go first, or they would count towards the limit and be asked below
    // whether they are active.
    std::erase(pooled, nullptr);
    // With a limit of 3, a fourth call while three are busy makes nothing. The first copy is made
    // even with a limit of 0, which therefore works like 1.
    const bool isFull = limit >= 0 && !pooled.empty() && int(pooled.size()) >= limit;
    if (isFull || !std::ranges::all_of(pooled, &QuorUIParticle::HasActiveSystems)) return nullptr;
    QuorUIParticle* particle = Instantiate(particleTemplate, &parent);
    pooled.push_back(particle);
    particle->Play();
    return particle;
}

void UIParticleFactory::CreatePooledAndPlay(SceneObject& parent, const QuorUIParticle& particleTemplate,
                                            int poolLimit, bool restart) {
    if (CreatePooledInstance(parent, particleTemplate, poolLimit) == nullptr) PlayNextPooled(parent, restart);
}

void UIParticleFactory::PlayNextPooled(const SceneObject& parent, bool restart) {
    const auto pool = _particlePoolDict.find(parent.Id());
    if (pool == _particlePoolDict.end()) return;
    for (QuorUIParticle* particle : pool->second.PooledParticles) {
        if (particle == nullptr) continue;
        if (!particle->HasActiveSystems()) return particle->Play();
        // With restart the first living copy is taken, busy or not. Without it the search goes on
        // to a free one, and nothing happens if all are busy.
        if (restart) return particle->RestartSystem();
    }
}

void UIParticleFactory::OnFrame() {
    if (Input::TypedText() == "n" && !Input::IsTextWanted()) {
        Log::Info("[UIParticleFactory] Number of items in the Dictionary: " +
                  std::to_string(_particlePoolDict.size()));
    }
}

DESCRIBE(QuorUIParticle) {
    Field<&Self::_uiParticle>();
}
DESCRIBE(UIParticleFactory) {}

}
