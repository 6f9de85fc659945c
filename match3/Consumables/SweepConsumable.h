#pragma once
#include "match3/Powerups/Consumable.h"
#include "match3/Powerups/Powerup.h"

namespace Engine {
class Animator;
class AnimatorStateHandler;
}

namespace Match3 {

class Rocket;

// Base of the two sweeps: a rocket that comes from one edge of the screen, hits every tile of the target's line
// once, and leaves by the other edge.
class SweepConsumable : public Consumable {
    DESCRIBED(SweepConsumable, Consumable)
protected:
    void OnFrame() override;

    // What is hit keeps its tile until the sweep is over, if it is to hold the line.
    void Begin(Tile& target, Directions direction, bool holdsLine);
    void StartSweep();
    virtual void OnSweepDone() = 0;

    Ref<Animator> _animator;
    Ref<AnimatorStateHandler> _animationHandler;

private:
    void MoveToStart();
    void SetColliderEnabled(bool isEnabled);

    float _moveSpeed = 0; // world units a second
    // Shares of the screen, from the edge inwards.
    float _startScreenPadding = -0.25f, _endScreenPadding = -0.25f;
    Ref<Rocket> _sweepRocket;
    Ref<SceneObject> _darkBackground;
    bool _startInCenter = true; // it shows itself in the middle first
    Vector2 _way, _targetPosition;
    bool _doSweep = false;
    Powerup::DestroyEvent _destroyEvent;
};

class HorizontalSweepConsumable : public SweepConsumable {
    DESCRIBED(HorizontalSweepConsumable, SweepConsumable)
public:
    enum class AnimationStates { NONE, SHOW, SWEEPING, DONE };
    void Use(Tile* target) override;

private:
    void OnSweepDone() override;
    bool _spawnFromRight = false;
};

// The bar in its way steps aside meanwhile.
class VerticalSweepConsumable : public SweepConsumable {
    DESCRIBED(VerticalSweepConsumable, SweepConsumable)
public:
    enum class AnimationStates { NONE, SHOW, SWEEPING, REMOVE, DONE };
    void Use(Tile* target) override;

private:
    void OnSweepDone() override;
    void DisableSweeperCollider();
    void Finish();

    bool _spawnFromTop = false, _delayDestroy = false;
    Ref<Component> _sweeperCollider;
};

}
