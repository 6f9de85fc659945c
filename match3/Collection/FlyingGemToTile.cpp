/*
 * Moves an object along a curve to a tile and tells the subclass when the flight is over. Init
 * fixes the curve and StartFlight the duration; until Init has run, OnLateFrame does nothing.
 */
#include "match3/Collection/FlyingGemToTile.h"

#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "match3/Board/Tile.h"

namespace Match3 {

void FlyingGemToTile::Init(Tile& source, Tile& dest) {
    // Goes through the other virtual Init, so a subclass that overrides only that one handles
    // both.
    Init(source.Owner().Position(), dest);
}

void FlyingGemToTile::Init(Vector3 sourcePos, Tile& dest) {
    _dest = &dest;
    const Vector3 destPos = dest.Owner().Position();
    _bezier = BezierCurve(sourcePos, GetControlPoint(sourcePos, destPos), destPos);
    // StartFlight measures from the object's own position, so the object must stand at the source
    // first.
    Owner().SetPosition(sourcePos);
    StartFlight();
}

void FlyingGemToTile::StartFlight() {
    _flyTime = Distance(Owner().Position(), _dest->Owner().Position()) / _flySpeed;
    _flight.Start(_flyTime);
    // A clip of one second then ends with the flight: 2 seconds of flight play it at speed 0.5.
    if (Animator* animator = GetComponent<Animator>()) animator->SetSpeed(1 / _flyTime);
}

Tile* FlyingGemToTile::Dest() const {
    return _dest;
}

Vector3 FlyingGemToTile::GetControlPoint(Vector3 from, Vector3 to) const {
    const Vector3 middle = (from + to) * 0.5f;
    switch (_curvePattern) {
    case CurvePattern::DIP:
        return {middle.x, from.y - _curvePatternAmount};
    case CurvePattern::CURVE: {
        const Vector2 way = to - from;
        // For a way of (3, 4) this is (0.8, -0.6), which points down and is flipped to (-0.8,
        // 0.6).
        const Vector2 aside = Vector2(way.y, -way.x).Normalized();
        return middle + (aside.y < 0 ? -aside : aside) * _curvePatternAmount;
    }
    case CurvePattern::OVERARCH:
        return {middle.x, to.y + _curvePatternAmount};
    default:
        return middle;
    }
}

void FlyingGemToTile::OnLateFrame() {
    if (!_bezier) return;
    if (_debugRecalcSpeed && _dest != nullptr) StartFlight();
    Owner().SetPosition(_bezier->GetPosition(_flight.Step()));
    if (!_flight.IsRunning()) OnReachedDestination();
}

DESCRIBE(FlyingGemToTile) {
    Field<&Self::_curvePattern>();
    Field<&Self::_curvePatternAmount>();
    Field<&Self::_flySpeed>();
    Field<&Self::_debugRecalcSpeed>();
}

}
