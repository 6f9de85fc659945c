/*
 * Adds gravity to the velocity and then moves and turns its object by a step of velocity and spin,
 * so a fall already shows in the same step. A kinematic body skips the change but still moves.
 */
#include "engine/Physics/Body.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"

namespace Engine {

namespace {

constexpr float Step = float(World::StepSeconds);

}

void Body::AddForce(Vector2 force) {
    if (!_isKinematic) _velocity += force * Step;
}

void Body::AddTorque(float torque) {
    if (!_isKinematic) _spin += torque * Step / Degrees;
}

void Body::OnAnimate() {
    if (!_isKinematic) _velocity.y -= Gravity * _gravityScale * Step;
    if (_velocity != Vector2()) Owner().SetPosition(Owner().Position() + Vector3(_velocity * Step));
    if (_spin != 0) Owner().SetRotation(Quaternion::AngleAxis(_spin * Step, {0, 0, 1}) * Owner().Rotation());
}

DESCRIBE(Body) {
    Field<&Self::_gravityScale>("gravityScale");
    Field<&Self::_isKinematic>("kinematic");
    Field<&Self::_velocity>("velocity");
    Field<&Self::_spin>("spin");
}

}
