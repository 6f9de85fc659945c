#pragma once
#include "common/Values/Sums.h"
#include "engine/Animation/Tween.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Animator;
class Effect;
class Text;
}

namespace Common {

// A number of the top bar: coins, stars. It shows what it is told to show and knows nothing of the player. A
// change can count up to its new value.
class CounterUI : public Component {
    DESCRIBED(CounterUI, Component)
public:
    void SetNumber(int number, bool animate);
    void Add(int amount, bool animate) { SetNumber(SaturatedSum(_number, amount), animate); }
    // Something has arrived.
    void Pulse();
    int Number() const { return _number; } // also while it still counts

protected:
    void OnFrame() override;

private:
    void Show(int number);

    Ref<Text> _label;
    Ref<Animator> _animator; // gets the trigger PULSE
    Ref<Effect> _arrivalEffect;
    Ref<SceneObject> _effectParent;
    float _countSeconds = 0.35f;

    int _number = 0, _from = 0, _shown = 0;
    TweenClock _count;
};

}
