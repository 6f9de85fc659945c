#pragma once
#include "common/Flights/BezierCurve.h"
#include "common/Namespaces.h"
#include "engine/Animation/Tween.h"
#include "engine/Scene/Component.h"

namespace Common {

// Carries its object along a dipping arc to another one, without an animator, and then does nothing more.
class FlyToUISimple : public Component {
    DESCRIBED(FlyToUISimple, Component)
public:
    // Dip and speed count in flight units.
    void SetParams(float dipAmount, float moveSpeed, float runTime);
    // The run time is what was set, or with calcRuntime follows from distance and speed. Without any it never
    // moves.
    void Init(SceneObject& destination, std::function<void()> completion, bool calcRuntime);
    float RunTime() const { return _runTime; }

protected:
    void OnFrame() override;

private:
    float _dipAmount = 10, _moveSpeed = 10;
    std::optional<BezierCurve> _path;
    float _runTime = 0;
    TweenClock _clock;
    std::function<void()> _completion;
};

}
