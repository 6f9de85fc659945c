#pragma once
#include "common/Flights/BezierCurve.h"
#include "engine/Animation/Tween.h"
#include "engine/Scene/Component.h"

namespace Match3 {

class Tile;

// Base of what flies onto a tile: birds, and what obstacles throw on the board. It does the flight; what
// arriving means, the subclass knows, and it also ends the flyer.
class FlyingGemToTile : public Component {
    DESCRIBED(FlyingGemToTile, Component)
public:
    // Straight, first below the source, in a bow that bulges upward, or over the destination.
    enum class CurvePattern { NONE, DIP, CURVE, OVERARCH };

    virtual void Init(Tile& source, Tile& dest);
    virtual void Init(Vector3 sourcePos, Tile& dest);
    Tile* Dest() const;
    float FlyTime() const { return _flyTime; }

protected:
    void OnLateFrame() override; // what it brings is seen before anything can hit it
    // Again in every frame until the flyer is gone or switched off.
    virtual void OnReachedDestination() = 0;

    Ref<Tile> _dest;

private:
    void StartFlight();
    Vector3 GetControlPoint(Vector3 from, Vector3 to) const;

    CurvePattern _curvePattern = CurvePattern::NONE;
    float _curvePatternAmount = 1, _flySpeed = 10; // board units and seconds
    float _flyTime = 2;
    TweenClock _flight;
    bool _debugRecalcSpeed = false; // for tuning: the flight begins anew in every step
    std::optional<BezierCurve> _bezier;
};

}
