#pragma once
#include "engine/Scene/Component.h"

namespace Engine {

// Lets its object fly and fall: a push and a spin, then gravity does the rest. Mass and inertia are 1, and it
// goes through everything.
class Body : public Component {
    DESCRIBED(Body, Component)
public:
    static constexpr float Gravity = 9.81f; // units a second, each second

    Vector2 Velocity() const { return _velocity; } // units a second
    void SetVelocity(Vector2 velocity) { _velocity = velocity; }
    float Spin() const { return _spin; } // degrees a second, to the left
    void SetSpin(float spin) { _spin = spin; }
    void SetGravityScale(float scale) { _gravityScale = scale; }
    // A kinematic body keeps its velocity: neither gravity nor force changes it.
    bool IsKinematic() const { return _isKinematic; }
    void SetKinematic(bool kinematic) { _isKinematic = kinematic; }

    // These act for one step.
    void AddForce(Vector2 force);
    void AddTorque(float torque);

protected:
    void OnAnimate() override;

private:
    Vector2 _velocity;
    float _spin = 0, _gravityScale = 1;
    bool _isKinematic = false;
};

}
