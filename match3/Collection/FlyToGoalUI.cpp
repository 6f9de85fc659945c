/*
 * Carries an object along a curve to a goal's display and counts one goal at the end. Init stores
 * the goal and then arrives at once, waits for the animator's GROWN state or calls OnGrown
 * directly. OnGrown builds the curve and sets MOVING, after which OnFrame steps the flight until
 * Arrive. Init has to come first, since the goal it stores picks both the display and the counter.
 */
#include "match3/Collection/FlyToGoalUI.h"

#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Image.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Goals/LevelGoalUI.h"
#include "match3/Goals/LevelGoalsUI.h"

namespace Match3 {

LevelGoalUI* FlyToGoalUI::Display() const {
    const LevelGoalsUI* displays = LevelGoalsUI::Instance();
    return displays != nullptr ? displays->GetGoalUI(_goalType) : nullptr;
}

void FlyToGoalUI::Init(GoalType goalType, bool controlScale, PieceType colorType) {
    _goalType = goalType;
    _controlScale = controlScale;
    _colorType = colorType;
    if (Display() == nullptr) return Arrive();
    if (AnimatorStateHandler* handler = GetComponent<AnimatorStateHandler>()) {
        handler->AddListener(int(AnimationState::GROWN), this, &FlyToGoalUI::OnGrown);
    } else {
        OnGrown();
    }
}

void FlyToGoalUI::OnGrown() {
    SceneObject* visuals = _animatedVisualsParent;
    if (visuals == nullptr && _image != nullptr) visuals = &_image->Owner();
    if (visuals != nullptr && visuals != &Owner()) {
        // The visuals' place is read before their local offset is cleared. The other way round,
        // the offset gained while growing would be lost.
        Owner().SetPosition(visuals->Position());
        visuals->SetLocalPosition(Vector3());
    }
    const LevelGoalUI* display = Display();
    if (display == nullptr) return Arrive();
    const Vector3 start = Owner().Position(), target = display->GetImagePos();
    // From (0, 100) to (200, 300) with a dip of 10, the control point is (100, 90).
    _bezier.emplace(start, Vector3((start.x + target.x) / 2, start.y - _dipAmount, 0), target);
    // The time comes from the straight distance: 50 units at speed 10 take 5 seconds.
    _flight.Start((target - start).Length() / _moveSpeed);
    _sourceScale = Owner().GetRect()->Size();
    _destScale = display->GetScale();
    _currentState = AnimationState::MOVING;
}

void FlyToGoalUI::OnFrame() {
    // OnGrown sets MOVING only after filling _bezier, so this check also guards the dereference
    // below.
    if (_currentState != AnimationState::MOVING) return;
    // The display may move meanwhile. When it has gone, the flight ends where it was.
    if (const LevelGoalUI* display = Display()) _bezier->SetEndPoint(display->GetImagePos());
    if (MoveToUI()) Arrive();
}

bool FlyToGoalUI::MoveToUI() {
    const float share = _flight.Step();
    Owner().SetPosition(_bezier->GetPosition(share));
    if (_controlScale) Owner().GetRect()->SetSize(Lerp(_sourceScale, _destScale, share));
    return share >= 1;
}

void FlyToGoalUI::Arrive() {
    GoalsManager::Instance()->Increment(_goalType, _colorType, 1);
    if (LevelGoalsUI* displays = LevelGoalsUI::Instance()) displays->Flourish(_goalType);
    Owner().Destroy();
}

DESCRIBE(FlyToGoalUI) {
    Field<&Self::_controlScale>();
    Field<&Self::_dipAmount>();
    Field<&Self::_moveSpeed>();
    Field<&Self::_image>();
    Field<&Self::_animatedVisualsParent>();
}

}
