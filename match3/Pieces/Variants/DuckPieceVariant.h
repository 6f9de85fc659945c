#pragma once
#include "match3/Pieces/PieceVariant.h"

namespace Match3 {

// A duck rides down with the falling pieces. A big one is a block of pieces with this variant: the lower left
// one, its master, shows the duck.
class DuckPieceVariant : public PieceVariant {
    DESCRIBED(DuckPieceVariant, PieceVariant)
public:
    void SetSize(Match3::PieceType type);
    void InitLittleDuck();
    void InitBigDuck(Piece& masterPiece);

    bool CanBeHit() override { return false; }
    bool IsValidMatch(Match3::PieceType) override { return _matched; }

private:
    Ref<SceneObject> _littleDuckTransform, _bigDuckTransform;
    int _bigDuckWidth = 2, _bigDuckHeight = 2;
    bool _isSupremeBigDuckPrime = false, _isLinkedDuck = false, _matched = false;
    Ref<Piece> _masterPiece;
};

}
