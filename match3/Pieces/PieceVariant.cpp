/*
 * Holds what the types of pieces share: finding their piece, counting hits, testing the bottom of
 * the board and fitting the collider. A hit passes the check of its source first and that of its
 * match second, and both leave a record in the variant so that the same cause does not count
 * again. Sources and the origins of rocket combos share one map, keyed by id.
 */
#include "match3/Pieces/PieceVariant.h"

#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Physics/HitShape.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/Obstacle.h"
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
    // The fallback is static because the method returns a reference, which must stay valid after
    // the call.
    static const std::vector<Vector2Int> OwnTile{{0, 0}};
    return _pieceShape.empty() ? OwnTile : _pieceShape;
}

// ---- hits

bool PieceVariant::AcceptHit(Object* source, const Match* match) {
    if (source != nullptr) {
        const RocketBombHitStatus status = HandleRocketBombHits(*source);
        if (status == RocketBombHitStatus::NO_HIT) return false;
        // NOT means that the source is no rocket of a combo, so the plain rule for sources
        // decides. HIT skips that rule, as the source is already recorded.
        if (status == RocketBombHitStatus::NOT && !DefaultCheckForAllowHit(*source)) return false;
    }
    // A hit with neither source nor match is accepted each time. A source recorded above stays
    // recorded even if its match is refused below.
    if (match == nullptr) return true;
    if (std::find(_matches.begin(), _matches.end(), match->Id()) != _matches.end()) return false;
    _matches.push_back(match->Id());
    return true;
}

bool PieceVariant::DefaultCheckForAllowHit(Object& source) {
    // A helicopter passes however often it has been here; its count still grows.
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
    // This second entry counts for the whole combo and starts at 0, while the one above belongs to
    // the single rocket.
    int& hits = _hitters[origin->Id()];
    if (hits > 0) {
        if (!IsAdjacent(origin->Origin)) return RocketBombHitStatus::NO_HIT;
        // The first rocket brings the count to 1. A second one beside the origin finds 1, hits and
        // makes it 2, so a third is refused. If the combo's flag is set, the second finds 1 + 1 =
        // 2 and is refused as well.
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
    // Diagonal neighbours and the origin itself count: a piece at (4, 4) is beside (3, 5), but one
    // at (5, 5) is not.
    return std::abs(way.x) <= 1 && std::abs(way.y) <= 1;
}

// ---- where it is

bool PieceVariant::HasReachedBottom(int columns) const {
    const Match3::Piece& piece = *GetPiece();
    const Tile* tile = piece.GetTile();
    if (tile == nullptr || !piece.IsAtRest() || piece.IsLocked() || tile->ObstacleBlocksMatching())
        return false;
    const Vector2Int pos = tile->BoardPos();
    // In row 0 the loop does not run and the answer is true. A piece one column wide in row 2 also
    // counts as down if the tiles in rows 1 and 0 are missing.
    for (int y = pos.y - 1; y >= 0; y--) {
        bool isFloor = true;
        for (int x = pos.x; x < pos.x + columns; x++) {
            const Tile* below = Board::Instance()->GetTile(x, y);
            isFloor &= below != nullptr && !below->IsMissingTile();
        }
        if (isFloor) return false;
    }
    return true;
}

bool PieceVariant::IsShut() const {
    // A locked piece is shut even without a tile; a curtain counts only as the top obstacle that
    // blocks matching.
    if (GetPiece()->IsLocked()) return true;
    const Tile* tile = GetPiece()->GetTile();
    const Obstacle* cover = tile != nullptr ? tile->GetTopMatchBlockingObstacle() : nullptr;
    return cover != nullptr && cover->GetObstacleType() == ObstacleType::CURTAIN;
}

// The margin stays: rockets must meet a tile before its piece.
void PieceVariant::FitCollider(int width, int height) const {
    constexpr float Margins = 0.3f;
    HitBox& collider = *GetPiece()->GetComponent<HitBox>();
    collider.SetSize({float(width) - Margins, float(height) - Margins});
    // The piece's origin is the centre of its lower left tile, so the box has to move to the
    // middle of the area. For 2 by 1 tiles its size is 1.7 by 0.7 and its offset (0.5, 0).
    collider.SetOffset({float(width - 1) * 0.5f, float(height - 1) * 0.5f});
}

// ---- going

void VariantExplodeAnimationSystem::StartAnimator() {
    _animator->SetTrigger(START_TRIGGER_NAME);
}

void VariantExplodeAnimationSystem::AddListenerToExplode(std::function<void()> action) {
    // EXPLODE_STATE is read at this call, so it must have its final number before a listener is
    // added.
    _animatorStateHandler->AddListener(EXPLODE_STATE, std::move(action));
}

// The records of hits and matches are not listed, since they fill up only during play.
DESCRIBE(PieceVariant) {
    Field<&Self::PieceType>();
    Field<&Self::FallsDiagonally>();
    Field<&Self::MatchOnAdjacent>();
    Field<&Self::IsSwipable>();
    Field<&Self::HitsRemaining>();
    Field<&Self::_width>();
    Field<&Self::_height>();
    Field<&Self::_pieceShape>();
}
DESCRIBE(VariantExplodeAnimationSystem) {
    Field<&Self::EXPLODE_STATE>();
    Field<&Self::_animator>();
    Field<&Self::_animatorStateHandler>();
    Field<&Self::_customMatchSoundId>();
}

}
