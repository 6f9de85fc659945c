#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Animator;
}

namespace Snorb {

// Two ways to show that the game waits: by an animation, and by a picture that turns.
class Spinner : public Component {
    DESCRIBED(Spinner, Component)
protected:
    void OnCreated() override;

private:
    Ref<Animator> _spinnerAnimator;
};

class SpinSpinnerImage : public Component {
    DESCRIBED(SpinSpinnerImage, Component)
public:
    int SpinDirection() const { return _clockwise ? -1 : 1; }

protected:
    void OnFrame() override;

private:
    bool _clockwise = true;
    float _speed = 500; // degrees in a second
};

}
