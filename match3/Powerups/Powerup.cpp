/*
 * Deals hits to single tiles and pieces for the kinds of powerup, and lends them helpers for
 * placement and jelly. Match decides whether a tile's obstacles, its piece or both take the hit,
 * and PiecesHit remembers across calls which pieces this object has hit through it. BoardPos has
 * to be set before hitting or placing: hits on pieces pass it on as their origin, and PlaceOnTile
 * and OwnTile read it.
 */
#include "match3/Powerups/Powerup.h"

#include "engine/Core/Describe.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/TutorialGameActions.h"
#include "match3/Obstacles/JellyManager.h"
#include "match3/Obstacles/Obstacle.h"
#include "match3/Pieces/Piece.h"

namespace Match3 {

void Powerup::Match(Vector2Int pos, const DestroyEvent& destroyEvent, Object* source, bool allowMultiHit) {
    Tile* tile = Board::Instance()->GetTile(pos);
    if (tile == nullptr) return;
    if (source == nullptr) source = this;
    const Ref<Piece> piece = tile->GetPiece();
    if (piece == nullptr || tile->ObstacleBlocksMatching()) return tile->MatchObstacles(source, 1);
    if (!piece->IsObstaclePiece()) tile->MatchObstacles(source, 1);
    // The hit on the obstacles may have taken the piece along, and then the Ref is null by now.
    // The id is inserted before allowMultiHit is looked at, so a repeated hit that is allowed here
    // still bars a later call without it.
    if (piece == nullptr || (!PiecesHit.insert(piece.Id()).second && !allowMultiHit)) return;
    piece->OnExplodedByPowerup(BoardPos, source, destroyEvent, 1, false);
}

// Neither reads nor fills PiecesHit: a caller that wants one hit per piece keeps count itself, as
// Rocket::HitPiece does.
void Powerup::MatchIgnoreObstacles(Piece* piece, Object* source, const DestroyEvent& destroyEvent,
                                   int numHits, bool doColorMatchSfx) {
    if (piece == nullptr || piece->GetTile() == nullptr) return;
    piece->OnExplodedByPowerup(BoardPos, source != nullptr ? source : this, destroyEvent, numHits,
                               doColorMatchSfx);
}

void Powerup::MarkDyingObstacle(const Tile& tile, HitSet& hitTiles, bool alsoTheTile) {
    const Obstacle* obstacle = tile.GetObstacleOnTop();
    if (obstacle == nullptr || !obstacle->CanBeHit() || obstacle->Tiles.size() < 2 ||
        obstacle->HitsRemaining > 1)
        return;
    // With one hit left on an obstacle over four tiles, all four ids go in, or three without the
    // tile itself. With two hits left nothing is marked, and its other tiles can still pass on a
    // hit.
    for (const Ref<Tile>& covered : obstacle->Tiles) {
        if (alsoTheTile || covered != &tile) hitTiles.insert(covered.Id());
    }
}

// A type that no picture has switches them all off.
void Powerup::ShowOnly(PieceType type, const std::vector<PieceTypeSceneObjectPair>& pictures) {
    for (const PieceTypeSceneObjectPair& picture : pictures) {
        if (picture.SceneObject != nullptr) picture.SceneObject->SetActive(picture.PieceType == type);
    }
}

// A kind that overrides this has to call it too, or the tutorial isn't told.
void Powerup::OnDestroyed() {
    TellTutorial(TutorialGameActionKeys::POWERUP_ENDED);
}

void Powerup::PlaceOnTile() {
    Owner().SetLocalPosition(Board::Instance()->GetBoardView().GetTileRestPos(BoardPos));
}

Tile* Powerup::OwnTile() const {
    return Board::Instance()->GetTile(BoardPos);
}

// ---- jelly

bool Powerup::HasJelly(const Tile* tile, bool checkForObstacles) {
    const JellyManager* jelly = JellyManager::Instance();
    return jelly != nullptr && tile != nullptr && jelly->HasTileWithJelly(*tile, checkForObstacles);
}

// All jelly of one powerup grows in one go, known by the powerup's id.
void Powerup::SpreadJelly(Tile* tile, JellySpawnOrigin origin) const {
    if (JellyManager* jelly = JellyManager::Instance(); jelly != nullptr && tile != nullptr)
        jelly->SpawnJelly(*tile, Id(), origin, true);
}

void Powerup::SpreadJelly(Tile* tile, Directions direction, bool checkForObstacles) const {
    if (JellyManager* jelly = JellyManager::Instance(); jelly != nullptr && tile != nullptr)
        jelly->SpawnJelly(*tile, Id(), direction, checkForObstacles);
}

DESCRIBE(Powerup) {}

}
