#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Animator;
class Image;
struct Sprite;
class Text;
}

namespace Common {

class QuorUIParticle;

// Base of the widgets of a top bar: each pulses and sparkles when something arrives.
class HUDView : public Component {
    DESCRIBED(HUDView, Component)
public:
    static constexpr std::string_view PULSE = "PULSE";
    static constexpr int PARTICLE_LIMIT = 10;

    // For what arrives piece by piece: at most ten effects run at once.
    void Flourish() { Pulse(true); }

protected:
    void Pulse(bool isPooled);

    Ref<Animator> _animator;

private:
    Ref<SceneObject> _particleParent;
    Ref<QuorUIParticle> _uiParticleTemplate;
};

// Base of those that show a number. None watches a balance: its owner tells it when to look.
class CounterHUDView : public HUDView {
    DESCRIBED(CounterHUDView, HUDView)
protected:
    void Show(int number, bool animate);
    int Shown() const { return _shown; }

    Ref<Text> _label; // each kind of counter has its own name for it

private:
    int _shown = 0;
};

// The button with the player's picture.
class ProfileHUDView : public HUDView {
    DESCRIBED(ProfileHUDView, HUDView)
public:
    virtual void SetProfileIcon() = 0; // to what the profile says now
    virtual void OnButtonPress() = 0;

protected:
    // What is none stays as it is.
    void SetProfileIcon(const Sprite* avatar, const Sprite* frame, const Sprite* backing);

private:
    Ref<Image> _backingImage, _avatarImage, _frameImage;
};

}
