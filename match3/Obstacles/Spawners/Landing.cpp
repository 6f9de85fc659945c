/*
 * Finds tiles where thrown things may land, reserves them and launches the flyers. A caller
 * filters the board with FindTiles, draws one tile with ChooseAny, and may Claim it before it
 * calls Throw. The claim sets a flag on the tile that makes IsFree refuse it until the flag is
 * cleared again at landing.
 */
#include "match3/Obstacles/Spawners/Landing.h"

#include "engine/Core/Random.h"
#include "engine/Scene/World.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/FlyingGemToTile.h"
#include "match3/Obstacles/Spawners/GemSpawnObstacleManager.h"
#include "match3/Pieces/Piece.h"
#include "match3/Pieces/States/PieceStates.h"

namespace Match3 {

bool Landing::IsFree(const Tile* tile) {
    if (tile == nullptr || !tile->CanHoldPiece() || tile->IsClaimedByFlyingGem ||
        tile->ObstacleBlocksMatching())
        return false;
    const Piece* piece = tile->GetPiece();
    if (piece == nullptr) return true;
    // A colour piece may be replaced, except a purple one while HasMagicHat is true.
    return piece->IsColorPiece() &&
           !(piece->GetPieceType() == PieceType::PURPLE && GemSpawnObstacleManager::HasMagicHat());
}

bool Landing::IsAvailableTile(const Tile* tile) {
    return IsFree(tile) && !tile->IsClaimedBySpawningGem &&
           (tile->GetPiece() == nullptr || tile->GetPiece()->IsInteractable());
}

std::vector<Tile*> Landing::FindTiles(const std::function<bool(const Tile*)>& test) {
    std::vector<Tile*> tiles;
    for (Tile* tile : Board::Instance()->GetAllTiles()) {
        if (test(tile)) tiles.push_back(tile);
    }
    return tiles;
}

Tile* Landing::ChooseAny(const std::vector<Tile*>& tiles) {
    // The index relies on Range leaving out its upper bound: three tiles give 0, 1 or 2.
    return !tiles.empty() ? tiles[size_t(Random::Range(0, int(tiles.size())))] : nullptr;
}

void Landing::Claim(Tile& tile, Object& source) {
    tile.IsClaimedByFlyingGem = true;
    // A piece that is being consumed or matched is not held, but the tile is claimed all the same.
    if (Piece* piece = StayingPiece(tile)) piece->OnHold(true, &source, HoldPieceShowDingDong::OnExit);
}

Piece* Landing::StayingPiece(const Tile& tile) {
    Piece* piece = tile.GetPiece();
    return piece != nullptr && !piece->IsBeingConsumed() && !piece->IsBeingMatched() ? piece : nullptr;
}

void Landing::Throw(const FlyingGemToTile& blueprint, Vector3 from, Tile& dest) {
    FlyingGemToTile& flyer = *Instantiate(blueprint);
    Board::Instance()->GetBoardView().AddChildToExplodingObstaclesParent(flyer.Owner());
    flyer.Init(from, dest);
}

}
