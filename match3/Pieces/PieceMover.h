#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Match3 {

class Piece;

// Moves its piece for the states that decide so: falling with growing speed, swapping at a steady one. While
// a piece falls, its tile runs ahead of its picture.
class PieceMover : public Component {
    DESCRIBED(PieceMover, Component)
public:
    void PrepareToFall() { _fallSpeed = _startSpeed; }
    // One step each. True when it has arrived.
    bool FreeFall(); // out of its spawner
    bool Fall(bool stopOnCurrentTile);
    bool MoveToDest(float maxMoveDist, bool stopOnCurrentTile);
    bool MoveTowards(Vector2 startPos, Vector2 destPos, float amount);
    bool LerpTowards(Vector2 startPos, Vector2 destPos, float timeRemaining, float totalTime);

protected:
    void OnCreated() override;

private:
    void Accelerate();
    float GetDistToPieceCollision() const;

    Ref<Piece> _piece;
    float _startSpeed = 0, _maxSpeed = 12, _acceleration = 72; // board units and seconds
    float _fallSpeed = 0;
};

}
