#include "match3/Obstacles/Obstacle.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Matching/Match.h"
#include "match3/Obstacles/ObstacleFactory.h"
#include "match3/Powerups/BurstsDataManager.h"
#include "match3/Powerups/Consumable.h"
#include "match3/Powerups/Powerup.h"

namespace Match3 {

// Width and height below 1 keep the template's values, but hits and direction are overwritten in
// any case.
void Obstacle::SetSettings(const ObstacleInfo& info) {
    if (info.Width >= 1) _width = info.Width;
    if (info.Height >= 1) _height = info.Height;
    HitsRemaining = info.HitsRemaining;
    Direction = info.Direction;
}

Tile* Obstacle::GetTile() const {
    if (!Tiles.empty()) return Tiles.front();
    Log::Error("No tile set");
    return nullptr;
}

bool Obstacle::IsPowerupOrConsumable(Object* source) {
    return As<Powerup>(source) != nullptr || As<Consumable>(source) != nullptr;
}

// HandleRocketBombHits deals its hit itself, so its true becomes false here; otherwise the caller
// would deal the same hit again. It must run before DefaultCheckForAllowHit, which would enter the
// rocket in _hitters and make it look like one already dealt with.
bool Obstacle::AcceptsTileHit(Object* source) {
    if (YieldsOnlyToPowerups() && !IsPowerupOrConsumable(source)) return false;
    return !HandleRocketBombHits(source) && DefaultCheckForAllowHit(source);
}

// Without a match there is nothing to remember, so such a hit passes each time.
bool Obstacle::AcceptsSideHit(const Match* match) {
    return !YieldsOnlyToPowerups() && (match == nullptr || TryAddMatch(*match));
}

// A hit without a source passes and leaves no record. A helicopter passes again and again, and its
// count in _hitters grows with each arrival.
bool Obstacle::DefaultCheckForAllowHit(Object* source) {
    if (source == nullptr) return true;
    if (_hitters.count(source->Id()) != 0 && As<IHelicopter>(source) == nullptr) return false;
    TryAddToHitters(*source);
    return true;
}

bool Obstacle::TryAddMatch(const Match& match) {
    if (std::find(_matches.begin(), _matches.end(), match.Id()) != _matches.end()) return false;
    _matches.push_back(match.Id());
    return true;
}

// A combo hits a distant obstacle once, and one beside its origin as often as the limit says.
bool Obstacle::HandleRocketBombHits(Object* source) {
    // With a limit of 2, the first rocket finds no entry for the origin and hits. The second hits
    // only if the origin is adjacent, which raises the origin's count to 2; a third is then
    // refused. Each rocket is also entered under its own id, so crossing several tiles of the
    // obstacle gains it nothing.
    const IRocket* rocket = As<IRocket>(source);
    HitterInfo* origin = rocket != nullptr ? rocket->GetHitterInfo() : nullptr;
    if (origin == nullptr) return false;
    if (_hitters.count(source->Id()) != 0) return true;
    TryAddToHitters(*source);
    const auto hits = _hitters.find(origin->Id());
    if (hits != _hitters.end() && (!IsAdjacent(origin->Origin) || hits->second >= _rocketBombComboHitLimit))
        return true;
    TryAddToHitters(*origin);
    OnHit(1);
    // The origin is shared by the rockets of one combo, so what one of them met is known to them
    // all.
    if (BlocksMatching()) origin->HitObstacleBlocksMatching = true;
    return true;
}

// Diagonal neighbours count, and so does an origin on one of its own tiles.
bool Obstacle::IsAdjacent(Vector2Int origin) const {
    return std::any_of(Tiles.begin(), Tiles.end(), [origin](const Ref<Tile>& tile) {
        const Vector2Int way = tile->BoardPos() - origin;
        return std::abs(way.x) <= 1 && std::abs(way.y) <= 1;
    });
}

void Obstacle::CountGoal(int amount) const {
    GoalsManager::Instance()->Increment(GetGoalType(), GetColorType(), amount);
}

void Obstacle::CountObstacleMatched() {
    PieceCollectionManager::Instance()->NotifyObstacleMatched(_eventGoal, Owner().Position());
}

void Obstacle::RemoveHelicopterTarget() {
    BurstsDataManager::Instance()->RemoveHelicopterTarget(*this);
}

void Obstacle::LeaveTiles() {
    for (Tile* tile : Tiles) {
        if (tile == nullptr) continue;
        const auto& listed = tile->GetObstacles();
        // With helpers, the factory lists the obstacle on its first tile only, so the others in
        // Tiles may not know it.
        if (std::find(listed.begin(), listed.end(), this) != listed.end()) tile->RemoveObstacle(*this);
    }
    RemoveHelicopterTarget();
}

void Obstacle::TakeAway() {
    LeaveTiles();
    Owner().Destroy();
}

void Obstacle::KeepBoardBusy() {
    Board::Instance()->GetBoardView().AddChildToExplodingObstaclesParent(Owner());
}

void Obstacle::CountAndLeave() {
    if (Tiles.empty() || Tiles.front() == nullptr) return;
    CountObstacleMatched(); // while it still has a place
    TakeAway();
}

// For an obstacle at (3, 2) and a helper placed at (4, 2), the subtraction leaves (1, 0), which is
// right under a parent at the obstacle's origin.
Obstacle* Obstacle::CreateHelper(ObstacleType helperType, size_t tileIndex, SceneObject* parent) {
    const Vector2Int pos = Tiles[tileIndex]->BoardPos();
    Obstacle* helper =
        ObstacleFactory::Instance()->CreateHelperObstacle(helperType, *this, pos.x, pos.y, parent);
    // The factory has placed it as if it hung from the board.
    if (helper != nullptr)
        helper->Owner().SetLocalPosition(helper->Owner().LocalPosition() - Owner().LocalPosition());
    return helper;
}

// Offsets of -1 to 1 become indices 0 to 2, so [1][1] is the tile itself. A covered tile one
// column to the right in the same row sets [2][1].
std::array<std::array<bool, 3>, 3> Obstacle::GetAdjacencyMatrix(const Tile& tile) const {
    std::array<std::array<bool, 3>, 3> matrix{};
    for (const Tile* covered : Tiles) {
        const Vector2Int way = covered->BoardPos() - tile.BoardPos();
        if (std::abs(way.x) <= 1 && std::abs(way.y) <= 1) matrix[size_t(way.x + 1)][size_t(way.y + 1)] = true;
    }
    return matrix;
}

// Goes straight to TakeAway, so a helper's removal is not reported as a matched obstacle.
void HelperObstacle::DoDestroy() {
    if (!Tiles.empty() && Tiles.front() != nullptr) TakeAway();
}

DESCRIBE(Obstacle) {
    Field<&Self::_obstacleType>();
    Field<&Self::_colorType>();
    Field<&Self::_goalType>();
    Field<&Self::_eventGoal>();
    Field<&Self::_blocksGrassSpawning>();
    Field<&Self::_blocksHoneySpawning>();
    Field<&Self::_width>();
    Field<&Self::_height>();
    Field<&Self::_doPositionInCenter>();
    Field<&Self::_rocketBombComboHitLimit>();
    Field<&Self::HideTile>();
    Field<&Self::_usesHelpers>();
    Field<&Self::HitsRemaining>();
}
DESCRIBE(HelperObstacle) {}
DESCRIBE(HitterInfo) {}

}
