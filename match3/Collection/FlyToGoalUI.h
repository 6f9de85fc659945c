#pragma once
#include "common/Utilities/BezierCurve.h"
#include "engine/Scene/Component.h"
#include "match3/Goals/GoalType.h"

namespace Engine {
class AnimatorStateHandler;
}

namespace Match3 {

class LevelGoalUI;

// Carries its object to a goal's display and counts the goal when it arrives. Before that its animation lets
// it grow.
class FlyToGoalUI : public Component {
    DESCRIBED(FlyToGoalUI, Component)
public:
    // Numbers of the animator's states.
    enum class AnimationState { NONE, GROWING, GROWN, MOVING };

    void Init(GoalType goalType, bool controlScale, PieceType colorType);

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    void OnGrown();
    bool MoveToUI();
    void Arrive();
    LevelGoalUI* FindGoalUI() const;

    bool _controlScale = false;             // it takes on the size of the display
    float _dipAmount = 10, _moveSpeed = 10; // in the canvas' world units and seconds
    Ref<SceneObject> _animatedVisualsParent;
    Ref<AnimatorStateHandler> _animatorStateHandler;
    std::optional<BezierCurve> _bezier;
    float _runTime = 0, _timeElapsed = 0;
    Vector2 _sourceScale{1, 1}, _destScale{1, 1};
    GoalType _goalType = GoalType::NONE;
    PieceType _colorType = PieceType::NONE;
};

}
