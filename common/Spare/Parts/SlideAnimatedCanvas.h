#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Event.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Canvas;
}

namespace Common {

// A side panel that the animator on its object slides in and out, and that may come to the front meanwhile.
class SlideAnimatedCanvas : public Component {
    DESCRIBED(SlideAnimatedCanvas, Component)
public:
    // The animator's triggers and the numbers of its states.
    enum class AnimationState { IDLE, SLIDE_IN, SLIDE_OUT };

    bool IsAnimating() const { return _animationState != AnimationState::IDLE; }
    // Both are ignored while it moves.
    void SlideIn(bool bringToFront, int sortingOrder);
    void SlideOut(bool resetSortingOrder);
    void SetSortingOrder(int sortingOrder);
    void ResetSortingOrder() { SetSortingOrder(_defaultSortingOrder); }
    void ResetAnimationState() { _animationState = AnimationState::IDLE; }

protected:
    void OnCreated() override;

private:
    void Begin(AnimationState state);
    void OnSlidOut();

    Ref<Canvas> _canvas;
    int _defaultSortingOrder = 0;
    bool _resetsWhenOut = false;
    AnimationState _animationState = AnimationState::IDLE;
};

}
