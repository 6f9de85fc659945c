/*
 * Counts hits on a gummy maker and, once it breaks, throws gems that each cover a shape of several
 * cells. AttemptToSpawn draws an option, GetAvailableTiles finds the root tiles where its shape
 * fits, and GetTileState grades each root by how many of the cells hold pieces. The cells of the
 * chosen place are then claimed together.
 */
#include "match3/Obstacles/Spawners/GummyMakerObstacle.h"

#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Obstacles/Spawners/Landing.h"
#include "match3/Obstacles/Spawners/ObstacleSpawnedFlyers.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void GummyMakerObstacle::SetObstacleType(ObstacleType type) {
    _obstacleType = type;
    HitsRemaining = HITS_TO_BREAK;
}

void GummyMakerObstacle::OnHit(int numHits) {
    // The clamp keeps the animator's value within range and HitsRemaining from going below zero,
    // however strong the hit is.
    _hits = std::clamp(_hits + numHits, 0, HITS_TO_BREAK);
    HitsRemaining = HITS_TO_BREAK - _hits;
    if (_animator != nullptr) _animator->SetInteger(ANIMATOR_PARAM, _hits);
    if (HitsRemaining > 0) return PlayOverlap(SoundDictionary::GUMMY_MAKER_HIT);
    PlayOverlap(SoundDictionary::GUMMY_MAKER_MATCH);
    BeginRelease(SPAWN_COUNT);
}

GummyMakerObstacle::TileState GummyMakerObstacle::GetTileState(const Tile& root,
                                                               const std::vector<Vector2Int>& shape) {
    size_t pieces = 0;
    for (const Vector2Int offset : shape) {
        const Tile* cell = Board::Instance()->GetTile(root.BoardPos() + offset);
        // A single unavailable cell rules out the whole root, whatever the others hold.
        if (!Landing::IsAvailableTile(cell)) return TileState::NONE;
        pieces += cell->GetPiece() != nullptr;
    }
    // For a shape of two cells, two pieces give ALL_PIECES, one gives PARTIAL_PIECES and none
    // gives NO_PIECES.
    return pieces == shape.size() ? TileState::ALL_PIECES
           : pieces > 0           ? TileState::PARTIAL_PIECES
                                  : TileState::NO_PIECES;
}

std::vector<Tile*> GummyMakerObstacle::GetAvailableTiles(const std::vector<Vector2Int>& shape) {
    // The order of this list is the order of preference: places full of pieces come first, and a
    // lower grade is tried only if no root on the board has a higher one.
    for (const TileState wanted : {TileState::ALL_PIECES, TileState::PARTIAL_PIECES, TileState::NO_PIECES}) {
        std::vector<Tile*> roots =
            Landing::FindTiles([&](const Tile* root) { return GetTileState(*root, shape) == wanted; });
        if (!roots.empty()) return roots;
    }
    return {};
}

bool GummyMakerObstacle::AttemptToSpawn() {
    // Only the option drawn here is tried in this call. If its shape fits nowhere, the attempt
    // fails without claiming anything.
    const SpawnOption& option = _spawnOptions[size_t(Random::Range(0, int(_spawnOptions.size())))];
    Tile* root = Landing::ChooseAny(GetAvailableTiles(option.PieceShape));
    if (root == nullptr) return false;
    Landing::Throw(*option.FlyingGemTemplate, GetTile()->Owner().Position(), *root);
    // Offsets count from the root, so with a root at (3, 4) the offset (1, 0) claims (4, 4).
    // GetTileState has already accepted each of these cells, which is why the tile is used without
    // a null check.
    for (const Vector2Int offset : option.PieceShape)
        Landing::Claim(*Board::Instance()->GetTile(root->BoardPos() + offset), *this);
    return true;
}

DESCRIBE(SpawnOption) {
    Field<&Self::FlyingGemTemplate>();
    Field<&Self::PieceShape>();
}
DESCRIBE(GummyMakerObstacle) {
    Field<&Self::_spawnOptions>();
    Field<&Self::_animator>();
}

}
