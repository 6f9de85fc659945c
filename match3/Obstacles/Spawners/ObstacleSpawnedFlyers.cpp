/*
 * Decides what a flyer leaves on its tile when it lands, after which the flyer destroys itself. A
 * gem converts the piece that is there or creates a new one, an obstacle flyer has the factory
 * build its obstacle, and a bird leaves a duck. Landing refuses a claimed tile to others until its
 * flag is cleared. Obstacle flyers also enter themselves in a shared list, which IsAnyHeadingFor
 * searches for the spawners.
 */
#include "match3/Obstacles/Spawners/ObstacleSpawnedFlyers.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Obstacles/CrateObstacle.h"
#include "match3/Obstacles/ObstacleFactory.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Obstacles/Spawners/Landing.h"
#include "match3/Pieces/Piece.h"
#include "match3/Pieces/PieceFactory.h"

namespace Match3 {

// ---- a piece

void ObstacleSpawnedFlyingGem::OnReachedDestination() {
    _dest->IsClaimedByFlyingGem = false;
    // The pointer is null if this flyer replaces pieces, if the tile is empty or if its piece is
    // already leaving. All three cases go to SpawnNewPiece.
    if (Piece* piece = _replaceExistingPiece ? nullptr : Landing::StayingPiece(*_dest)) {
        // This must come before the type changes, so that the notice concerns the old piece. The
        // flag is cleared at the end because the same object lives on as the new one.
        piece->NotifyMatched();
        piece->SetColorType(_pieceType == PieceType::COIN ? GameModeMatch3::Instance()->GetCoinColorType()
                                                          : PieceType::NONE);
        piece->SetPieceType(_pieceType);
        piece->AlignWithTile();
        piece->OnReachedRest();
        piece->ClearNotifyMatchedFlag();
    } else {
        SpawnNewPiece();
    }
    Owner().Destroy();
}

void ObstacleSpawnedFlyingGem::SpawnNewPiece() {
    Piece& piece = *PieceFactory::Instance()->CreatePiece(_pieceType);
    // The new piece is created first because its shape tells which tiles to clear, and it is
    // placed only after they are cleared.
    if (_replaceExistingPiece) RemoveOldPiece(piece.GetShapeOffsets());
    piece.MoveToTile(*_dest, true);
}

void ObstacleSpawnedFlyingGem::RemoveOldPiece(const std::vector<Vector2Int>& shape) {
    for (const Vector2Int offset : shape) {
        // Offsets count from the landing tile: if that is at (3, 4), the offset (1, 0) clears (4,
        // 4). Cells without a tile are skipped.
        Tile* tile = Board::Instance()->GetTile(_dest->BoardPos() + offset);
        if (tile == nullptr) continue;
        // The landing tile's flag is already down; this lowers it for the other tiles of the
        // shape.
        tile->IsClaimedByFlyingGem = false;
        Log::Info("Claiming tile: " + tile->Name());
        if (Piece* piece = tile->GetPiece()) piece->RemoveFromBoard();
    }
}

// ---- an obstacle

void ObstacleSpawnedFlyingObstacle::OnCreated() {
    // Flyers do not take themselves off the list when they go. Entries that have become null are
    // dropped when the next flyer is created, so a reader has to test for null.
    std::erase(*AllFlying, nullptr);
    AllFlying->push_back(this);
}

bool ObstacleSpawnedFlyingObstacle::IsAnyHeadingFor(const Tile& tile) {
    return std::ranges::any_of(*AllFlying, [&tile](const ObstacleSpawnedFlyingObstacle* flyer) {
        return flyer != nullptr && flyer->Dest() == &tile;
    });
}

void ObstacleSpawnedFlyingObstacle::OnReachedDestination() {
    const Vector2Int pos = _dest->BoardPos();
    Obstacle* obstacle =
        ObstacleFactory::Instance()->CreateObstacle(_obstacle, PieceType::NONE, pos.x, pos.y);
    if (obstacle != nullptr) obstacle->SpawnIn();
    // A crate takes over the tile, so the claim ends and the piece goes. Other obstacles, such as
    // those that ObstacleSpawnObstacle throws without a claim, leave the piece where it is.
    if (As<CrateObstacle>(obstacle) != nullptr) {
        _dest->IsClaimedByFlyingGem = false;
        if (Piece* piece = _dest->GetPiece()) piece->RemoveFromBoard();
    }
    ShowEffect(_onCompleteParticlesTemplate, _dest->Owner().Position());
    PlayOverlap(_onCompleteSfx);
    Owner().Destroy();
}

// ---- a bird

void BirdhouseFlyingGem::OnReachedDestination() {
    _dest->IsClaimedByFlyingGem = false;
    // Unlike ObstacleSpawnedFlyingGem, this converts the piece without a call to NotifyMatched.
    Piece* piece = Landing::StayingPiece(*_dest);
    if (piece != nullptr) {
        piece->SetPieceType(PieceType::DUCK);
        piece->AlignWithTile();
        piece->OnReachedRest();
    } else {
        piece = PieceFactory::Instance()->CreatePiece(PieceType::DUCK);
        piece->MoveToTile(*_dest, true);
    }
    piece->SetupDuckVariant(*piece);
    Owner().Destroy();
}

DESCRIBE(ObstacleSpawnedFlyingGem) {
    Field<&Self::_pieceType>();
    Field<&Self::_replaceExistingPiece>();
}
DESCRIBE(ObstacleSpawnedFlyingObstacle) {
    Field<&Self::_obstacle>();
    Field<&Self::_onCompleteParticlesTemplate>();
    Field<&Self::_onCompleteSfx>();
}
DESCRIBE(BirdhouseFlyingGem) {}

}
