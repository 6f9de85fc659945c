/*
 * Keeps the level's jelly in a map by tile and decides where more of it appears. Matches arrive
 * through PreHandleMatches and end in SpawnJelly, which creates the obstacle and queues it under
 * its spawner; the jelly enters the map when its own SetObstacleType calls AddJellyObstacle.
 * OnFrame then does the visible part: it redraws outlines if something spawned and moves each
 * queue on. Reset has to empty all of this together, because the containers refer to the same
 * jellies.
 */
#include "match3/Obstacles/JellyManager.h"

#include "engine/Core/Describe.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/GameModeBase.h"
#include "match3/Matching/MatchHandler.h"
#include "match3/Obstacles/JellyObstacle.h"
#include "match3/Obstacles/ObstacleFactory.h"
#include "match3/Pieces/Piece.h"

namespace Match3 {

namespace {

bool HoldsObstaclePiece(const Tile& tile) {
    return tile.GetPiece() != nullptr && tile.GetPiece()->IsObstaclePiece();
}

// The eight around it that are part of the board, with their way from it.
template <class Visit>
void VisitNeighbours(const Tile& tile, Visit visit) {
    // Tiles off the board come back null and are skipped, as are missing ones, so a visitor can
    // use its tile unchecked.
    for (int x = -1; x <= 1; x++) {
        for (int y = -1; y <= 1; y++) {
            const Vector2Int way(x, y);
            const Tile* other = Board::Instance()->GetTile(tile.BoardPos() + way);
            if (way != Vector2Int() && other != nullptr && !other->IsMissingTile()) visit(*other, way);
        }
    }
}

}

// ---- the level's life

void JellyManager::OnStarted() {
    if (MatchHandler* handler = MatchHandler::Instance())
        handler->PreHandleMatches.Add(this, &JellyManager::HandleMatches);
}

void JellyManager::Init() {
    // Has to run before BuildBorders, which empties this list. Jelly that had no SpawnIn still has
    // the origin NONE, so StartAnimate shows it without growth.
    for (JellyObstacle* jelly : _jelliesToAssess) jelly->StartAnimate();
    BuildBorders();
}

void JellyManager::Reset() {
    _jellies.clear();
    _jelliesToAssess.clear();
    _assessLockedJellies.clear();
    _animationSequences.clear();
    _didSpawn = false;
}

void JellyManager::OnFrame() {
    // Taking the flag and clearing it in one step gives one redraw per frame, however many jellies
    // were spawned since the last.
    if (std::exchange(_didSpawn, false)) BuildBorders();
    for (auto& [spawner, sequence] : _animationSequences) Advance(sequence);
    // Finished queues go after the loop, as erasing inside it would invalidate the iterator. It
    // also keeps Index in range for the next Advance.
    std::erase_if(_animationSequences,
                  [](const auto& entry) { return entry.second.Index >= entry.second.Jellies.size(); });
}

// Polls the jelly at Index. With two in the queue, the first call starts number 0, later calls
// wait while it grows, then Index becomes 1 and number 1 starts in the same call. Once that is
// done Index is 2, the size, and OnFrame drops the queue. A jelly that has gone is stepped over.
void JellyManager::Advance(AnimationSequence& sequence) {
    JellyObstacle* jelly = sequence.Jellies[sequence.Index];
    if (jelly != nullptr && jelly->IsAnimating()) return;
    if (jelly != nullptr && !jelly->DoneAnimating()) return jelly->StartAnimate();
    sequence.Index++;
    if (sequence.Index == sequence.Jellies.size()) return;
    if (JellyObstacle* next = sequence.Jellies[sequence.Index]) next->StartAnimate();
}

// ---- new jelly

bool JellyManager::HasJelly(const Tile& tile) const {
    return _jellies.count(tile.Id()) != 0;
}

bool JellyManager::HasTileWithJelly(const Tile& tile, bool checkForObstacles) const {
    if (checkForObstacles) {
        const Obstacle* top = tile.GetObstacleOnTop();
        if (top != nullptr && top->GetObstacleType() != ObstacleType::JELLY) return false;
        if (HoldsObstaclePiece(tile)) return false;
    }
    return HasJelly(tile);
}

// Jelly is refused once the goal is met, on a tile that has it already, and under an obstacle that
// can't be destroyed, even if checkForObstacles is false. With the check on, a destructible
// obstacle or an obstacle piece refuses it too.
bool JellyManager::CanTakeJelly(const Tile& tile, bool checkForObstacles) const {
    GameModeBase* mode = GameModeBase::Instance();
    if (mode == nullptr || !mode->HasGoalRemaining(GoalType::JELLY, PieceType::NONE)) return false;
    if (tile.IsMissingTile() || HasJelly(tile)) return false;
    const Obstacle* top = tile.GetObstacleOnTop();
    if (top != nullptr && !top->CanBeDestroyed()) return false;
    return !checkForObstacles || (!tile.HasObstacle() && !HoldsObstaclePiece(tile));
}

void JellyManager::SpawnJelly(Tile& tile, uint64_t spawner, JellySpawnOrigin origin, bool checkForObstacles) {
    if (!CanTakeJelly(tile, checkForObstacles)) return;
    const Vector2Int pos = tile.BoardPos();
    auto* jelly = As<JellyObstacle>(
        ObstacleFactory::Instance()->CreateObstacle(ObstacleType::JELLY, PieceType::NONE, pos.x, pos.y));
    if (jelly == nullptr) return;
    jelly->SpawnIn(origin);
    // The first jelly of a spawner creates its queue here, so a queue doesn't start out empty and
    // Advance can read its entry at once.
    _animationSequences[spawner].Jellies.push_back(jelly);
    _didSpawn = true;
}

void JellyManager::SpawnJelly(Tile& tile, uint64_t spawner, Directions direction, bool checkForObstacles) {
    // Indexed by the number of the direction, so the order of the entries must follow that of
    // Directions. The value is the side the traveller comes from.
    static constexpr JellySpawnOrigin Behind[] = {JellySpawnOrigin::NONE, JellySpawnOrigin::DOWN,
                                                  JellySpawnOrigin::UP, JellySpawnOrigin::RIGHT,
                                                  JellySpawnOrigin::LEFT};
    SpawnJelly(tile, spawner, Behind[size_t(direction)], checkForObstacles);
}

// Only the sign of the distance counts, and columns go before rows. From (2,3) to (4,3) the way is
// (2,0), so the jelly comes from the LEFT; from (2,3) to (2,1) it is (0,-2), which gives UP. The
// same tile gives NONE, which means no growth.
JellySpawnOrigin JellyManager::GetSpawnOriginFromMatch(const Tile& originTile, const Tile& targetTile) {
    const Vector2Int way = targetTile.BoardPos() - originTile.BoardPos();
    if (way.x != 0) return way.x < 0 ? JellySpawnOrigin::RIGHT : JellySpawnOrigin::LEFT;
    if (way.y != 0) return way.y < 0 ? JellySpawnOrigin::UP : JellySpawnOrigin::DOWN;
    return JellySpawnOrigin::NONE;
}

// A match that lies on jelly covers all its tiles. So does one into which the player has moved a piece from a
// jelly tile.
void JellyManager::HandleMatches(const MatchList& matches, const std::vector<Tile*>& swappedTiles, bool) {
    // Swapped tiles that a match of this call has dealt with. They can't be the source for a later
    // match, even if they hold jelly by now.
    std::vector<const Tile*> handled;
    const auto has = [](const auto& list, const Tile* tile) {
        return std::find(list.begin(), list.end(), tile) != list.end();
    };
    const auto cover = [&](Tile& tile, const Match& match, const Tile& origin) {
        SpawnJelly(tile, match.Id(), GetSpawnOriginFromMatch(origin, tile), true);
        if (has(swappedTiles, &tile)) handled.push_back(&tile);
    };
    for (const MatchPtr& match : matches) {
        const auto hasJelly = [this](const Tile* tile) { return tile != nullptr && HasJelly(*tile); };
        const auto& tiles = match->Tiles;
        const Tile* origin = nullptr;
        if (const auto first = std::find_if(tiles.begin(), tiles.end(), hasJelly); first != tiles.end()) {
            origin = *first;
        } else {
            // No tile of the match has jelly, so the source can only be a swapped tile that has
            // it. The other tile of the swap is then where the moved piece went.
            const auto from = std::find_if(swappedTiles.begin(), swappedTiles.end(), [&](const Tile* tile) {
                return hasJelly(tile) && !has(handled, tile);
            });
            if (from == swappedTiles.end()) continue;
            const auto to = std::find_if(swappedTiles.begin(), swappedTiles.end(), [from](const Tile* tile) {
                return tile != nullptr && tile != *from;
            });
            if (to == swappedTiles.end()) continue;
            // Covered first so that it heads the queue of this match, growing out of the jelly
            // tile; the other tiles then grow away from it. With jelly on (2,3) and the piece
            // moved to (3,3), it comes from the LEFT.
            cover(**to, *match, **from);
            origin = *to;
        }
        for (Tile* tile : tiles) {
            if (tile != nullptr) cover(*tile, *match, *origin);
        }
    }
}

// ---- the outline

void JellyManager::AddJellyObstacle(JellyObstacle& jelly) {
    // emplace doesn't overwrite, so the jelly that was there first stays and the newcomer leaves
    // without being queued for an outline.
    if (!_jellies.emplace(jelly.GetTile()->Id(), &jelly).second) return jelly.TakeAway();
    _jelliesToAssess.push_back(&jelly);
}

// Redrawing spreads from new jelly to the jelly around it and on from there, stopping at locked
// ones. Entries stay in the list until the end and are not added twice, so the loop comes to an
// end.
void JellyManager::BuildBorders() {
    for (size_t i = 0; i < _jelliesToAssess.size(); i++) { // the list grows meanwhile
        JellyObstacle* jelly = _jelliesToAssess[i];
        if (jelly == nullptr) continue;
        jelly->BuildBorders(GetAdjacencyMatrix(*jelly->GetTile()));
        UpdateJellyAssessments(*jelly);
    }
    _jelliesToAssess.clear();
}

// The way from -1 to 1 is shifted to an index from 0 to 2: the neighbour at (1,0) lands in [2][1].
// Places off the board stay false, and the middle is true whatever the map says.
JellyManager::Neighbours JellyManager::GetAdjacencyMatrix(const Tile& tile) const {
    Neighbours matrix{};
    matrix[1][1] = true;
    VisitNeighbours(tile, [&](const Tile& other, Vector2Int way) {
        matrix[size_t(way.x + 1)][size_t(way.y + 1)] = HasJelly(other);
    });
    return matrix;
}

// Queues the jelly next to this one and finds out whether its outline is final. It is open while a
// neighbour without jelly has nothing on top or something that can be destroyed, since jelly may
// still come there.
void JellyManager::UpdateJellyAssessments(JellyObstacle& jelly) {
    bool isOpen = false;
    VisitNeighbours(*jelly.GetTile(), [&](const Tile& other, Vector2Int) {
        const auto found = _jellies.find(other.Id());
        if (found == _jellies.end()) {
            const Obstacle* top = other.GetObstacleOnTop();
            isOpen = isOpen || top == nullptr || top->CanBeDestroyed();
        } else if (_assessLockedJellies.count(found->second.Id()) == 0 &&
                   std::find(_jelliesToAssess.begin(), _jelliesToAssess.end(), found->second) ==
                       _jelliesToAssess.end()) {
            _jelliesToAssess.push_back(found->second);
        }
    });
    // Keyed by the jelly's own id, not by the tile's id as in _jellies.
    if (!isOpen) _assessLockedJellies.insert(jelly.Id());
}

DESCRIBE(JellyManager) {}

}
