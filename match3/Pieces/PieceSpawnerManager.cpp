/*
 * Builds the spawners of a level and answers for them as a group, so that a waiting piece need not
 * know which spawner holds it. Each lookup goes through the list and takes the first spawner that
 * gives an answer. The board must exist before Init, which reads its width and lets each spawner
 * place itself on it.
 */
#include "match3/Pieces/PieceSpawnerManager.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "match3/Board/Tile.h"
#include "match3/Levels/LevelConfigFile.h"
#include "match3/Pieces/Piece.h"
#include "match3/Pieces/PieceSpawner.h"

namespace Match3 {

void PieceSpawnerManager::Init(const Board::TileList& tiles, const LevelConfigFile& config) {
    // The old spawner objects and the references to them go together, so Init can run again for
    // another level.
    Owner().DestroyChildren();
    _spawners.clear();
    for (int column = 0; column < Board::Instance()->Width(); column++) Add(nullptr, column);
    if (!_allowInBoardSpawners) return;
    for (Tile* tile : tiles) {
        // The column is ignored when a tile is given, since the spawner then takes its position
        // from the tile.
        if (config.AddPieceSpawnerObject(tile->BoardPos())) Add(tile, 0);
    }
}

void PieceSpawnerManager::Add(Tile* tile, int column) {
    PieceSpawner* spawner = Instantiate(*_pieceSpawnerObjectTemplate, &Owner());
    spawner->Init(tile, column);
    _spawners.push_back(spawner);
}

Vector2 PieceSpawnerManager::GetServeDest(const Piece& piece) const {
    for (const PieceSpawner* spawner : _spawners) {
        if (const std::optional<Vector2> dest = spawner->GetServeDest(piece)) return *dest;
    }
    return {1000, 1000};
}

Vector2Int PieceSpawnerManager::GetBoardPos(const Piece& piece) const {
    for (const PieceSpawner* spawner : _spawners) {
        if (const std::optional<Vector2Int> pos = spawner->GetBoardPos(piece)) return *pos;
    }
    Log::Error("Can't find board pos for piece: " + piece.Name());
    return {1000, 1000};
}

bool PieceSpawnerManager::ShouldServe(Piece& piece) const {
    for (const PieceSpawner* spawner : _spawners) {
        // A false from the spawner that holds the piece ends the search too; only an empty answer
        // moves on to the next.
        if (const std::optional<bool> should = spawner->ShouldServe(piece)) return *should;
    }
    return false;
}

bool PieceSpawnerManager::HasPieceSpawner(Vector2Int position, bool checkIfLoaded) const {
    return std::any_of(_spawners.begin(), _spawners.end(), [=](const Ref<PieceSpawner>& spawner) {
        // With checkIfLoaded a spawner at this position counts only while a piece waits in it.
        return checkIfLoaded ? spawner->HasLoadedSpawner(position) : spawner->BoardPos() == position;
    });
}

void PieceSpawnerManager::RemoveFromPending(const Piece& piece) {
    // Spawners that don't hold the piece are left unchanged, so this may be called for a piece
    // that no longer waits.
    for (PieceSpawner* spawner : _spawners) spawner->RemovePending(piece);
}

DESCRIBE(PieceSpawnerManager) {
    Field<&Self::_pieceSpawnerObjectTemplate>();
    Field<&Self::_allowInBoardSpawners>();
}

}
