#pragma once
#include "common/Flights/BezierCurve.h"
#include "common/Namespaces.h"
#include "engine/Animation/Tween.h"
#include "engine/Effects/Curve.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Animator;
class AnimatorStateHandler;
class Image;
}

namespace Common {

// Carries a widget along a dipping arc to another one: coins to their counter, rewards to where they belong.
// Its animator leads: after the trigger START it shows the widget, and entering state 3 lets it fly. On
// arrival the widget is removed, or with POSTMOVE lands first, until the animator enters state 6.
class FlyToTargetUI : public Component {
    DESCRIBED(FlyToTargetUI, Component)
public:
    // Numbers of the animator's states; START and POSTMOVE are its triggers, too.
    enum class AnimationState {
        NONE = 0,
        START = 1,
        PREMOVE = 2,
        PREPTOMOVE = 3,
        MOVING = 4,
        POSTMOVE = 5,
        DONE = 6
    };

    // The speed is that of the template unless another is given. A destination that is gone at the start is
    // flown to where it was.
    void Init(SceneObject* destination, bool controlSize, std::optional<float> newSpeed = {});
    void InitAndControlScale(SceneObject* destination, Vector2 destinationSize,
                             std::optional<float> newSpeed = {});
    void InitAndControlRotationAndScale(SceneObject* destination, Vector2 destinationScale,
                                        std::optional<float> newSpeed = {});
    void StartAnimation();

    void AddListenerToPrepToMove(std::function<void()> callback);
    void SetCompleteCallback(std::function<void()> callback) { _finishCallback = std::move(callback); }
    AnimationState CurrentState() const { return _currentState; }

protected:
    void OnFrame() override;

private:
    void BeginMove();
    void Move();
    void EndMove();

    float _dipAmount = 10; // downwards, in flight units
    bool _dipRelativeToEnd = false;
    float _moveSpeed = 10;       // flight units a second
    float _scaleDipAmount = -25; // less than nothing: it swells on the way
    bool _fixRunTime = false;
    float _fixedRunTime = 0.5f;
    Ref<Image> _image; // where the flight begins, if that is not the widget itself
    Ref<Animator> _animator;
    Ref<AnimatorStateHandler> _stateHandler;
    bool _destroyOnComplete = true;
    Curve _positionCurve = *Curve::Preset("Linear"), _scaleCurve = _positionCurve,
          _rotationCurve = _positionCurve;
    bool _controlSize = false, _controlScale = false, _controlRotation = false;

    Ref<SceneObject> _destination;
    Vector3 _destinationPosition;
    std::optional<BezierCurve> _positionPath, _scalePath;
    TweenClock _flight;
    Vector2 _destinationScale;
    Quaternion _startRotation, _destinationRotation;
    std::function<void()> _finishCallback;
    AnimationState _currentState = AnimationState::NONE;
};

}
