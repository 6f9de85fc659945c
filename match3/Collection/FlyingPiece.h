#pragma once
#include "common/Flights/BezierCurve.h"
#include "engine/Scene/Component.h"
#include "match3/Pieces/PieceTypePairs.h"

namespace Match3 {

// A piece's picture on a dipping way through the world, such as into an obstacle that collects pieces. It
// tells that it has arrived and is gone.
class FlyingPiece : public Component {
    DESCRIBED(FlyingPiece, Component)
public:
    void Init(Vector3 startPos, Vector3 destPos, PieceType pieceType, std::function<void()> completeAction);

private:
    Routine Fly(BezierCurve path);

    std::vector<PieceTypeSceneObjectPair> _visuals;
    float _dipAmount = 10, _runTime = 1; // board units, seconds
    std::function<void()> _completeAction;
};

}
