#include "match3/Pieces/PieceVariant.h"

#include "engine/Core/Describe.h"
#include "match3/Pieces/Piece.h"
#include "match3/Pieces/Variants/DuckPieceVariant.h"

namespace Match3 {

void PieceVariant::OnCreated() {
    _piece = GetComponentInParent<Match3::Piece>();
}

// It may be asked before its object is ever active.
Piece* PieceVariant::GetPiece() const {
    if (_piece == nullptr) _piece = GetComponentInParent<Match3::Piece>();
    return _piece;
}

const std::vector<Vector2Int>& PieceVariant::PieceShapeOffsets() const {
    static const std::vector<Vector2Int> OwnTile{{0, 0}};
    return _pieceShape.empty() ? OwnTile : _pieceShape;
}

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

DESCRIBE(PieceVariant) {
    Field("PieceType", &Self::PieceType);
    Field("FallsDiagonally", &Self::FallsDiagonally);
    Field("MatchOnAdjacent", &Self::MatchOnAdjacent);
    Field("IsSwipable", &Self::IsSwipable);
    Field("HitsRemaining", &Self::HitsRemaining);
    Field("_width", &Self::_width);
    Field("_height", &Self::_height);
    Field("_pieceShape", &Self::_pieceShape);
}
DESCRIBE(VariantExplodeAnimationSystem) {}
DESCRIBE(DuckPieceVariant) {
    Field("_littleDuckTransform", &Self::_littleDuckTransform);
    Field("_bigDuckTransform", &Self::_bigDuckTransform);
    Field("_bigDuckWidth", &Self::_bigDuckWidth);
    Field("_bigDuckHeight", &Self::_bigDuckHeight);
}

}
