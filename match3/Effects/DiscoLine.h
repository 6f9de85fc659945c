#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Trail;
}

namespace Match3 {

class Piece;
class Tile;

// The beam that a disco ball sends to a piece. It follows a piece that moves, ends with one that goes, and
// stays where it has arrived until its disco ball is gone.
class DiscoLine : public Component {
    DESCRIBED(DiscoLine, Component)
public:
    void SetUp(const Tile& destTile);

private:
    Routine Fly();

    Ref<Trail> _trail;
    float _speed = 1, _lingerTime = 0; // board units a second; seconds
    Ref<Piece> _destPiece;
    Vector2 _destPos;
};

}
