#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Engine {
class Animator;
}

namespace Common {

class QuorUIParticle;

// The small celebration of a widget on which something lands: a trigger of its animator, a sound and
// particles. Whatever of that is not set is left out.
class UIFlourish : public Component {
    DESCRIBED(UIFlourish, Component)
public:
    // A pooled one takes particles again that are done.
    void Play(bool isPooled, bool playAnimation);
    virtual void PlayAnimation();
    void SetParticleParent(SceneObject* target); // none changes nothing
    void HideAllParticles();

protected:
    void OnDestroyed() override;

private:
    void PlayAll() { Play(true, true); }

    Ref<Animator> _animator;
    std::string _animationPlayName;
    Ref<SceneObject> _particlesParent;
    Ref<QuorUIParticle> _uiParticleTemplate;
    int _poolLimit = -1;
    bool _restartForRepeat = false;
    std::string _soundId;
};

struct MenuTab {
    RECORD(MenuTab)
    int TabIndex = 0;
    Ref<UIFlourish> Flourish;
};

// The flourishes of the main menu's tabs.
class MenuFlourishes : public Component {
    DESCRIBED(MenuFlourishes, Component)
public:
    static MenuFlourishes* Instance() { return _instance.Get(); }

    UIFlourish* GetFlourish(int tabIndex) const; // none for a tab without one
    void ShowFlourish(int tabIndex) const;

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<MenuFlourishes> _instance;
    std::vector<MenuTab> _tabs;
};

// A flourish with a fresh copy of any template each time. The copy must remove itself.
class AnimateAndParticleFlourishUI : public Component {
    DESCRIBED(AnimateAndParticleFlourishUI, Component)
public:
    void Play();
    void SetParticleParent(SceneObject* target); // none changes nothing

private:
    Ref<SceneObject> _effectsTemplate, _particlesParent;
    Ref<Animator> _animator;
    std::string _animationStartTriggerName;
};

}
