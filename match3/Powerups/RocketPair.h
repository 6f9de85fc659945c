#pragma once
#include "match3/Powerups/Powerup.h"

namespace Match3 {

class HitterInfo;
class Rocket;

// Two heads that fly apart from one tile and clear everything in their way. Once they have left the board
// they no longer keep it waiting; the pair ends when their trails have passed.
class RocketPair : public Powerup {
    DESCRIBED(RocketPair, Powerup)
public:
    enum class State { NONE, FIRING, OFF_BOARD };

    void Init(const std::shared_ptr<HitterInfo>& combo, bool helicopterFerried);
    State GetState() const { return _state; }

protected:
    void OnFrame() override;
    virtual bool IsHorizontal() const = 0;

private:
    struct Head {
        Rocket& rocket;
        Directions direction;
    };
    std::array<Head, 2> Heads() const;
    void Move(float distance);
    void LeaveBoard();
    void ReleaseHelicopterTargets();

    float _moveSpeed = 10; // board units a second
    float _lifetimeAfterLeavingBoard = 1;
    Ref<Rocket> _rocketBack, _rocketForward; // to the left or down, to the right or up
    // Else the pieces go as soon as they are hit.
    bool _delayDestroy = true;

    DestroyEvent _destroyEvent;
    float _currentOffset = 0;
    bool _helicopterFerried = false;
    State _state = State::NONE;
};

class HorizontalRocket : public RocketPair {
    DESCRIBED(HorizontalRocket, RocketPair)
protected:
    bool IsHorizontal() const override { return true; }
};

class VerticalRocket : public RocketPair {
    DESCRIBED(VerticalRocket, RocketPair)
protected:
    bool IsHorizontal() const override { return false; }
};

}
