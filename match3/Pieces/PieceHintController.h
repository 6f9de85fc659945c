#pragma once
#include "engine/Scene/Component.h"
#include "match3/Board/Directions.h"

namespace Engine {
class Animator;
class AnimatorStateHandler;
}

namespace Match3 {

// Lets a piece glow and nudge when it is hinted at. Its animation ends both by itself.
class PieceHintController : public Component {
    DESCRIBED(PieceHintController, Component)
public:
    enum class AnimationState { HIGHLIGHT = 4, SHIMMY = 5 };

    void ToggleHintHighlight(bool turnOn);
    void HintShimmy(Directions direction);
    void Fidget(); // a little hop, unless it is hinted at

protected:
    void OnCreated() override;

private:
    void OnHighlightComplete();
    void OnShimmyComplete();

    Ref<Animator> _animator;
    Ref<AnimatorStateHandler> _animatorStateHandler;
};

}
