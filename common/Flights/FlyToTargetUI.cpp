/*
 * Flies a widget along a curved path, led by its animator. One of the Init methods comes first and
 * ties BeginMove to the animator state PREPTOMOVE; StartAnimation then fires the first trigger.
 * BeginMove works out paths and run time and sets MOVING, on which OnFrame calls Move until the
 * clock reaches 1 and EndMove takes over. _currentState links these steps: DONE, set by EndMove or
 * by the animator, makes OnFrame destroy the owner.
 */
#include "common/Flights/FlyToTargetUI.h"

#include "common/Flights/FlightUnit.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Image.h"

namespace Common {

void FlyToTargetUI::Init(SceneObject* destination, bool controlSize, std::optional<float> newSpeed) {
    _destination = destination;
    if (destination != nullptr) _destinationPosition = destination->Position();
    _stateHandler->AddListener(int(AnimationState::PREPTOMOVE), this, &FlyToTargetUI::BeginMove);
    _controlSize = controlSize;
    if (newSpeed) _moveSpeed = *newSpeed;
    // A widget that is removed on arrival gets DONE from EndMove; only one that lands first waits
    // for the animator's.
    if (_destroyOnComplete) return;
    _stateHandler->AddListener(int(AnimationState::DONE), [self = Ref(this)] {
        if (self != nullptr) self->_currentState = AnimationState::DONE;
    });
}

void FlyToTargetUI::InitAndControlScale(SceneObject* destination, Vector2 destinationSize,
                                        std::optional<float> newSpeed) {
    // This steers the size of the rect, not the local scale: Init gets controlSize, which Move
    // asks for before _controlScale.
    _destinationScale = destinationSize;
    Init(destination, true, newSpeed);
}

void FlyToTargetUI::InitAndControlRotationAndScale(SceneObject* destination, Vector2 destinationScale,
                                                   std::optional<float> newSpeed) {
    _controlScale = _controlRotation = true;
    // The destination must exist, as its rotation is read here and not again at the start of the
    // flight.
    _destinationRotation = destination->Rotation();
    _startRotation = Owner().Rotation();
    _destinationScale = destinationScale;
    Init(destination, false, newSpeed);
}

void FlyToTargetUI::StartAnimation() {
    _animator->SetTrigger(NameOf(AnimationState::START));
}

void FlyToTargetUI::AddListenerToPrepToMove(std::function<void()> callback) {
    _stateHandler->AddListener(int(AnimationState::PREPTOMOVE), std::move(callback));
}

void FlyToTargetUI::BeginMove() {
    SceneObject& owner = Owner();
    if (_image != nullptr && &_image->Owner() != &owner) {
        // The owner moves first: with the image set back before that, the place where the flight
        // begins would be lost.
        owner.SetPosition(_image->Owner().Position());
        _image->Owner().SetLocalPosition({});
    }
    if (_destination != nullptr) _destinationPosition = _destination->Position();
    const float unit = FlightUnit(owner);
    const Vector3 start = owner.Position();
    const Vector3 end(_destinationPosition.x, _destinationPosition.y, start.z); // it keeps its depth
    // This is the height of the control point, and the curve goes only half as deep: with both
    // ends at 0, a dip of 10 and a unit of 1, the point lies at -10 and the lowest place at -5.
    const float height = (_dipRelativeToEnd ? end.y : start.y) - _dipAmount * unit;
    _positionPath.emplace(start, Vector3((start.x + end.x) / 2, height, start.z), end);
    _flight.Start(_fixRunTime ? std::max(_fixedRunTime, 0.0f) : Distance(start, end) / (_moveSpeed * unit));

    const UIRect* rect = owner.GetRect();
    const Vector2 size = _controlSize && rect != nullptr ? rect->Size() : Vector2(owner.LocalScale());
    // A negative dip adds: a size of 100 with -25 is drawn towards 125 and, if it also ends at
    // 100, peaks at 112.5.
    const Vector2 swollen = size - Vector2(_scaleDipAmount, _scaleDipAmount);
    _scalePath.emplace(Vector3(size), Vector3(swollen), Vector3(_destinationScale));
    // Set last, because Move reads both paths without asking whether they are filled.
    _currentState = AnimationState::MOVING;
}

void FlyToTargetUI::OnFrame() {
    if (_currentState == AnimationState::MOVING) Move();
    if (_currentState == AnimationState::DONE) Owner().Destroy();
}

void FlyToTargetUI::Move() {
    const float t = _flight.Step();
    const float along = _positionCurve.At(t);
    SceneObject& owner = Owner();
    owner.SetPosition(_positionPath->GetPosition(along));
    if (_controlSize) {
        if (UIRect* rect = owner.GetRect()) rect->SetSize(_scalePath->GetPosition(_scaleCurve.At(t)));
    } else if (_controlScale) {
        const Vector2 scale = _scalePath->GetPosition(along);
        owner.SetLocalScale(Vector3(scale, 1));
    }
    if (_controlRotation)
        owner.SetRotation(Quaternion::Slerp(_startRotation, _destinationRotation, _rotationCurve.At(t)));
    // The clock decides the arrival, not the curves, whatever value they give at that moment.
    if (t >= 1) EndMove();
}

void FlyToTargetUI::EndMove() {
    // The state first: what is called may destroy the widget, or ask where it is.
    _currentState = _destroyOnComplete ? AnimationState::DONE : AnimationState::POSTMOVE;
    const Ref<FlyToTargetUI> self = this;
    // Called through a copy, so that the function outlives the widget if the call destroys it.
    if (const auto callback = _finishCallback) callback();
    if (self != nullptr && !_destroyOnComplete) _animator->SetTrigger(NameOf(AnimationState::POSTMOVE));
}

DESCRIBE(FlyToTargetUI) {
    Field<&Self::_dipAmount>();
    Field<&Self::_dipRelativeToEnd>();
    Field<&Self::_moveSpeed>();
    Field<&Self::_scaleDipAmount>();
    Field<&Self::_fixRunTime>();
    Field<&Self::_fixedRunTime>();
    Field<&Self::_image>();
    Field<&Self::_animator>();
    Field<&Self::_stateHandler>();
    Field<&Self::_destroyOnComplete>();
    Field<&Self::_positionCurve>();
    Field<&Self::_scaleCurve>();
    Field<&Self::_rotationCurve>();
    Field<&Self::_controlSize>();
    Field<&Self::_controlScale>();
    Field<&Self::_controlRotation>();
    Field<&Self::_destinationScale>();
}

}
