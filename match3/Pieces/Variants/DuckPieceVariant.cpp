#include "match3/Pieces/Variants/DuckPieceVariant.h"

#include "engine/Core/Describe.h"
#include "match3/Pieces/Piece.h"

namespace Match3 {

void DuckPieceVariant::SetSize(Match3::PieceType type) {
    if (type != Match3::PieceType::BIGDUCK) return;
    _width = _bigDuckWidth;
    _height = _bigDuckHeight;
}

void DuckPieceVariant::InitLittleDuck() {
    _littleDuckTransform->SetActive(true);
    _bigDuckTransform->SetActive(false);
}

void DuckPieceVariant::InitBigDuck(Piece& masterPiece) {
    _masterPiece = &masterPiece;
    _isSupremeBigDuckPrime = GetPiece() == &masterPiece;
    _isLinkedDuck = !_isSupremeBigDuckPrime;
    _littleDuckTransform->SetActive(false);
    _bigDuckTransform->SetActive(_isSupremeBigDuckPrime);
}

DESCRIBE(DuckPieceVariant) {
    Field("_littleDuckTransform", &Self::_littleDuckTransform);
    Field("_bigDuckTransform", &Self::_bigDuckTransform);
    Field("_bigDuckWidth", &Self::_bigDuckWidth);
    Field("_bigDuckHeight", &Self::_bigDuckHeight);
}

}
