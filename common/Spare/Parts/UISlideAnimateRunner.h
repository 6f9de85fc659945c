#pragma once
#include "common/Namespaces.h"
#include "engine/Effects/Curve.h"
#include "engine/Scene/Component.h"

namespace Common {

struct UISlideAnimateItem {
    RECORD(UISlideAnimateItem)
    Ref<SceneObject> ElementRect;
    Vector2 OffscreenTranslation, WindupTranslation; // from its place on the screen
    Vector2 OnScreenPosition, OffScreenPosition, WindupPosition;

    void Init(); // where it stands now is its place on the screen
};

// Slides some elements off the screen and back together, swinging a little beyond their places. Asked for the
// opposite while it moves, it does that afterwards.
class UISlideAnimateRunner : public Component {
    DESCRIBED(UISlideAnimateRunner, Component)
public:
    using Action = std::function<void()>;
    enum class State { NONE, SHOWING, SLIDING_IN, HIDING, SLIDING_OUT };

    void SlideInUI(Action beforeAnimationAction = {}, Action afterAnimationAction = {});
    void SlideOutUI(Action beforeAnimationAction = {}, Action afterAnimationAction = {});
    void OnPress_SlideInUI() { SlideInUI(); }
    void OnPress_SlideOutUI() { SlideOutUI(); }
    // They do not stop a slide that is under way.
    void SlideInImmediate() { Jump(true); }
    void SlideOutImmediate() { Jump(false); }

    bool IsAnimating() const { return _state == State::SLIDING_IN || _state == State::SLIDING_OUT; }
    float Duration() const { return _slideTime + (_useWindup ? _windupTime : 0); }

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    using Place = Vector2 UISlideAnimateItem::*;
    struct Request {
        bool isIn;
        Action before, after;
    };

    static State Moving(bool isIn) { return isIn ? State::SLIDING_IN : State::SLIDING_OUT; }
    static State Arrived(bool isIn) { return isIn ? State::SHOWING : State::HIDING; }
    void Begin(Request request);
    void Jump(bool isIn);
    Routine Slide(Request request);
    Routine Move(Place from, Place to, float time, const Curve& curve);
    void SetMenuInput(bool enabled) const;

    bool _blockInputWhileRunning = true, _useWindup = true;
    Curve _uiInOutCurve = *Curve::Preset("Linear"), _windupCurve = *Curve::Preset("Linear");
    float _slideTime = 0.5f, _windupTime = 0.15f;
    std::vector<UISlideAnimateItem> _itemsToAnimate;

    State _state = State::NONE;
    std::optional<Request> _queued;
};

}
