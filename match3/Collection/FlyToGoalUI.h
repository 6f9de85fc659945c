#pragma once
#include "common/Flights/BezierCurve.h"
#include "engine/Animation/Tween.h"
#include "engine/Scene/Component.h"
#include "match3/Goals/GoalType.h"

#include <optional>

namespace Engine {
class Image;
}

namespace Match3 {

class LevelGoalUI;

// Flies its object to the display of a goal and counts the goal when it lands. It stands on what flies, a
// child of the FlyToUIParent, and ends its object. Where the goal has no display it counts at once.
class FlyToGoalUI : public Component {
    DESCRIBED(FlyToGoalUI, Component)
public:
    // Numbers of the animator's states. It flies once it has GROWN; without an animator it does so at once.
    enum class AnimationState { NONE, GROWING, GROWN, MOVING };

    // With controlScale it takes the size of the display on its way.
    void Init(GoalType goalType, bool controlScale, PieceType colorType);
    void OnGrown();
    // One step of the flight; true when it has arrived.
    bool MoveToUI();
    // Counts, wherever it is, and is gone.
    void Arrive();

protected:
    void OnFrame() override;

private:
    LevelGoalUI* Display() const;

    bool _controlScale = false;
    float _dipAmount = 10; // how deep the way dips below its start
    float _moveSpeed = 10; // world units a second, as the crow flies
    Ref<Image> _image;
    Ref<SceneObject> _animatedVisualsParent; // what the animator moves; the image where none is set
    std::optional<BezierCurve> _bezier;
    TweenClock _flight;
    Vector2 _sourceScale{1, 1}, _destScale{1, 1};
    GoalType _goalType = GoalType::NONE;
    PieceType _colorType = PieceType::NONE;
    AnimationState _currentState = AnimationState::NONE;
};

}
