#pragma once
#include "common/Singletons/LastingSlot.h"

namespace Engine {
class Effect;
}

namespace Common {

// An effect on a canvas that knows when it is over: then it goes, or waits to be played again.
class QuorUIParticle : public Component {
    DESCRIBED(QuorUIParticle, Component)
public:
    Effect* UIParticle() const;
    bool DestroyWhenDone() const { return _destroyWhenDone; }
    void SetDestroyWhenDone(bool destroys) { _destroyWhenDone = destroys; }

    void Play();
    void RestartSystem();
    bool HasActiveSystems() const;

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    Ref<Effect> _uiParticle; // that of its own object unless another is named
    bool _destroyWhenDone = false, _isStopped = false;
};

struct UIParticlePoolInfo {
    std::vector<Ref<QuorUIParticle>> PooledParticles;
    int PoolLimit = -1; // none
};

// Makes the effects of widgets: one that goes when it is over, or one of a few that its parent keeps, so
// that a counter that pulses fifty times does not make fifty. It stands in the first scene.
class UIParticleFactory : public Component {
    DESCRIBED(UIParticleFactory, Component)
public:
    static UIParticleFactory* Instance() { return _instance.Get(); }

    QuorUIParticle* CreateSingleInstance(SceneObject& parent, const QuorUIParticle& particleTemplate);
    // None when the pool is full or has one that is free. The limit of a parent's first call stays.
    QuorUIParticle* CreatePooledInstance(SceneObject& parent, const QuorUIParticle& particleTemplate,
                                         int poolLimit);
    void CreatePooledAndPlay(SceneObject& parent, const QuorUIParticle& particleTemplate, int poolLimit,
                             bool restart);
    void PlayNextPooled(const SceneObject& parent, bool restart);
    void RemoveParent(const SceneObject& parent) { _particlePoolDict.erase(parent.Id()); }

protected:
    void OnCreated() override { _instance.Replace(*this); }
    void OnFrame() override;

private:
    static inline LastingSlot<UIParticleFactory> _instance{"Boot/Looks"};
    std::map<uint64_t, UIParticlePoolInfo> _particlePoolDict; // by the id of the parent
};

}
