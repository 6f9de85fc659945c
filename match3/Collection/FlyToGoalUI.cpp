#include "match3/Collection/FlyToGoalUI.h"

#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Goals/LevelGoalUI.h"
#include "match3/Goals/LevelGoalsUI.h"

namespace Match3 {

void FlyToGoalUI::OnCreated() {
    _animatorStateHandler->AddListener(int(AnimationState::GROWN), this, &FlyToGoalUI::OnGrown);
}

void FlyToGoalUI::Init(GoalType goalType, bool controlScale, PieceType colorType) {
    _goalType = goalType;
    _controlScale = controlScale;
    _colorType = colorType;
}

LevelGoalUI* FlyToGoalUI::FindGoalUI() const {
    const LevelGoalsUI* goals = LevelGoalsUI::Instance();
    return goals != nullptr ? goals->GetGoalUI(_goalType) : nullptr;
}

void FlyToGoalUI::OnGrown() {
    if (_animatedVisualsParent != nullptr) { // the animation may have carried it away from the object
        Owner().SetPosition(_animatedVisualsParent->Position());
        _animatedVisualsParent->SetLocalPosition({});
    }
    const LevelGoalUI* goal = FindGoalUI();
    if (goal == nullptr) return Arrive(); // nowhere to go: it counts all the same
    const Vector3 from = Owner().Position(), to = goal->GetImagePos();
    _bezier = BezierCurve(from, {(from.x + to.x) * 0.5f, from.y - _dipAmount}, to);
    _runTime = Distance(from, to) / _moveSpeed;
    _sourceScale = Owner().GetRect()->Size();
    _destScale = goal->GetScale();
}

void FlyToGoalUI::OnFrame() {
    if (!_bezier) return;
    if (const LevelGoalUI* goal = FindGoalUI()) _bezier->SetEndPoint(goal->GetImagePos());
    if (MoveToUI()) Arrive();
}

bool FlyToGoalUI::MoveToUI() {
    _timeElapsed += float(Clock::StepSeconds());
    const float t = _runTime > 0 ? Clamp01(_timeElapsed / _runTime) : 1;
    Owner().SetPosition(_bezier->GetPosition(t));
    if (_controlScale) Owner().GetRect()->SetSize(Lerp(_sourceScale, _destScale, t));
    return t >= 1;
}

void FlyToGoalUI::Arrive() {
    GoalsManager::Instance()->Increment(_goalType, _colorType, 1);
    if (LevelGoalsUI* goals = LevelGoalsUI::Instance()) goals->Flourish(_goalType);
    Owner().Destroy();
}

DESCRIBE(FlyToUIParent) {
    Field("_magicHatFlyToUIParent", &Self::_magicHatFlyToUIParent);
}
DESCRIBE(FlyToGoalUI) {
    Field("_dipAmount", &Self::_dipAmount);
    Field("_moveSpeed", &Self::_moveSpeed);
    Field("_animatedVisualsParent", &Self::_animatedVisualsParent);
    Field("_animatorStateHandler", &Self::_animatorStateHandler);
}

}
