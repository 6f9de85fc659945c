#include "match3/Pieces/PieceVariant.h"

#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/ObstacleInfo.h"
#include "match3/Pieces/Piece.h"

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

// ---- hits

bool PieceVariant::AcceptHit(Object* source, const Match* match) {
    if (source != nullptr) {
        const RocketBombHitStatus status = HandleRocketBombHits(*source);
        if (status == RocketBombHitStatus::NO_HIT) return false;
        if (status == RocketBombHitStatus::NOT && !DefaultCheckForAllowHit(*source)) return false;
    }
    if (match == nullptr) return true;
    if (std::find(_matches.begin(), _matches.end(), match->Id()) != _matches.end()) return false;
    _matches.push_back(match->Id());
    return true;
}

bool PieceVariant::DefaultCheckForAllowHit(Object& source) {
    if (_hitters.count(source.Id()) != 0 && As<IHelicopter>(&source) == nullptr) return false;
    TryAddToHitters(source);
    return true;
}

// Once for each combo, and a second time beside its origin, unless the combo has already met something there
// that blocks matching.
PieceVariant::RocketBombHitStatus PieceVariant::HandleRocketBombHits(Object& source) {
    const IRocket* rocket = As<IRocket>(&source);
    const HitterInfo* origin = rocket != nullptr ? rocket->GetHitterInfo() : nullptr;
    if (origin == nullptr) return RocketBombHitStatus::NOT;
    if (_hitters.count(source.Id()) != 0) return RocketBombHitStatus::NO_HIT;
    TryAddToHitters(source);
    int& hits = _hitters[origin->Id()];
    if (hits > 0) {
        if (!IsAdjacent(origin->Origin)) return RocketBombHitStatus::NO_HIT;
        hits += origin->HitObstacleBlocksMatching;
        if (hits >= ROCKET_BOMB_COMBO_HIT_LIMIT) return RocketBombHitStatus::NO_HIT;
    }
    hits++;
    return RocketBombHitStatus::HIT;
}

bool PieceVariant::IsAdjacent(Vector2Int origin) const {
    const Tile* tile = GetPiece()->GetTile();
    if (tile == nullptr) return false;
    const Vector2Int way = tile->BoardPos() - origin;
    return std::abs(way.x) <= 1 && std::abs(way.y) <= 1;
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
DESCRIBE(VariantExplodeAnimationSystem) {
    Field("EXPLODE_STATE", &Self::EXPLODE_STATE);
    Field("_animator", &Self::_animator);
    Field("_animatorStateHandler", &Self::_animatorStateHandler);
    Field("_customMatchSoundId", &Self::_customMatchSoundId);
}

}
