/*
 * Checks the level's goals against the board itself. It works out how much of each goal's things
 * has gone, from the obstacles at the start, those still there, what was sent in later and the
 * pieces matched, and compares that with what GoalsManager counted. Watch has to be called
 * throughout play, since a passing thing counts only if some call saw it. FindMistake describes
 * the first goal that disagrees, or returns an empty string.
 */
#include "match3/Debug/GoalAudit.h"

#include "common/Progression/InGameStats.h"
#include "engine/Text/Format.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/GameMode/StatDescriptions.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Obstacles/Blocks/CupboardObstacle.h"
#include "match3/Obstacles/Spawners/GemSpawnObstacleManager.h"
#include "match3/Obstacles/Spawners/MailboxManager.h"
#include "match3/Pieces/Piece.h"
#include "match3/Pieces/PieceSpawner.h"
#include "match3/Pieces/PieceSpawnerManager.h"

namespace Match3 {

// The kinds listed have their goal fixed here, and any other asks GoalsManager. CountObstacles
// does not go through this but uses GetObstacleGoal directly.
GoalType GoalAudit::GoalServedBy(ObstacleType type) {
    switch (type) {
    case ObstacleType::MAGICHAT:
        return GoalType::GEMS_PURPLE;
    case ObstacleType::CAULDRON:
        return GoalType::PUMPKIN;
    case ObstacleType::SEEDBOX:
        return GoalType::GRASS;
    case ObstacleType::HONEYPOT:
        return GoalType::HONEY;
    case ObstacleType::GUMMYMAKER:
    case ObstacleType::GUMMY_CRATE:
        return GoalType::CRATE_GUMMY;
    case ObstacleType::UFOLAUNCHER:
        return GoalType::UFO_LAUNCHER;
    default:
        return GoalsManager::GetObstacleGoal(type);
    }
}

// How much an obstacle adds to its goal until it is gone. A cupboard with 3 plates left is worth
// 3, soil over 4 tiles is worth 4, and helpers are worth nothing.
int GoalAudit::WorthOf(const Obstacle& obstacle) {
    if (obstacle.GetType().IsA(HelperObstacle::StaticType) || obstacle.CanAlwaysBeTargetedByHelicopters())
        return 0;
    switch (obstacle.GetObstacleType()) {
    case ObstacleType::CUPBOARD:
    case ObstacleType::BOWLINGBOX:
        // The cast is unchecked, so both kinds must be built as CupboardObstacle.
        return static_cast<const CupboardObstacle&>(obstacle).PlatesLeft();
    case ObstacleType::POTIONS:
    case ObstacleType::DYNAMITEBOX:
    case ObstacleType::TEACUPSHELF:
    case ObstacleType::LIGHTBULB:
    case ObstacleType::MOLEBOX:
        return obstacle.HitsRemaining;
    case ObstacleType::SOIL:
        return int(obstacle.Tiles.size());
    default:
        return 1;
    }
}

GoalAudit::Counts GoalAudit::CountObstacles() {
    Counts counts;
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        for (const Obstacle* obstacle : tile->GetObstacles()) {
            // A large obstacle can be listed by several tiles; it counts only at the one it names
            // as its own.
            if (obstacle->GetTile() != tile) continue;
            counts[{GoalsManager::GetObstacleGoal(obstacle->GetObstacleType()), obstacle->GetColorType()}] +=
                WorthOf(*obstacle);
        }
    }
    return counts;
}

// What may come during play and counts when it goes: obstacle pieces and gummy crates.
void GoalAudit::AddPassingThings(Things& things) {
    // A piece that has a master is passed over, so only the master counts. Entries go by id, so
    // seeing a thing again does not add it twice.
    const auto add = [&things](const Piece* piece) {
        if (piece != nullptr && piece->IsObstaclePiece() && piece->MasterPiece() == nullptr)
            things[piece->Id()] = {GoalsManager::GetPieceGoal(piece->GetPieceType()), piece->GetColorType()};
    };
    // A drill may end one in the very step in which it falls in.
    for (const PieceSpawner* spawner : PieceSpawnerManager::Instance()->Spawners()) {
        if (spawner != nullptr) std::ranges::for_each(spawner->PendingPieces(), add);
    }
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        if (tile == nullptr) continue;
        add(tile->GetPiece());
        if (const Obstacle* crate = tile->GetObstacle(ObstacleType::GUMMY_CRATE))
            things[crate->Id()] = {GoalType::CRATE_GUMMY, crate->GetColorType()};
    }
}

// Nothing is taken out here, so a thing that has left the board stays listed, and CountGone can
// notice its absence.
void GoalAudit::Watch() {
    if (Board::Instance() != nullptr) AddPassingThings(_passingThings);
}

// What was not there at first and did not raise its goal when it came.
int GoalAudit::CountSent(GoalType goal) {
    if (goal != GoalType::GRASS && goal != GoalType::HONEY) return MailboxManager::Instance()->GetSent(goal);
    return std::max(0, GemSpawnObstacleManager::Instance()->GetSpawnedCount(
                           goal == GoalType::GRASS ? ObstacleType::SEEDBOX : ObstacleType::HONEYPOT));
}

// With 10 at the start, 3 sent in and 6 still standing, 10 + 3 - 6 = 7 have gone. Passing things
// that were seen and no longer stand add one each, and matched pieces are added for the goals they
// serve.
int GoalAudit::CountGone(const LevelGoal& goal) const {
    const auto serves = [type = goal._goalType,
                         color = goal.ColorPieceType()](const std::pair<GoalType, PieceType>& thing) {
        // A goal without a colour, or with a disco type as its colour, accepts things of any
        // colour.
        return thing.first == type &&
               (color == PieceType::NONE || IsDiscoType(color) || thing.second == color);
    };
    int gone = CountSent(goal._goalType);
    for (const auto& [thing, count] : _obstaclesAtStart) gone += serves(thing) ? count : 0;
    for (const auto& [thing, count] : CountObstacles()) gone -= serves(thing) ? count : 0;
    Things standing;
    AddPassingThings(standing);
    for (const auto& [id, thing] : _passingThings) gone += serves(thing) && !standing.contains(id);
    for (const PieceType type :
         {PieceType::BLUE, PieceType::RED, PieceType::YELLOW, PieceType::PURPLE, PieceType::GREEN}) {
        if (GoalsManager::GetPieceGoal(type) == goal._goalType)
            gone +=
                InGameStats::Instance()->StatsCache().Get<int>(StatDescriptions::GetPieceMatchedStat(type));
    }
    // Jelly grows, so the difference is turned round: 9 at the start and 14 now give -5, which
    // counts as 5.
    return goal._goalType == GoalType::JELLY ? -gone : gone; // it is to spread
}

std::string GoalAudit::FindMistake() const {
    for (const LevelGoalWithStatus& goal : GameModeMatch3::Instance()->GetGoalsWithStatus()) {
        const GoalType type = goal.LevelGoal._goalType;
        const int counted = GoalsManager::Instance()->GetCurrentVal(type, goal.LevelGoal.ColorPieceType());
        const int gone = CountGone(goal.LevelGoal), wanted = goal.LevelGoal.Threshold();
        // A colour that becomes a powerup counts only by flying, which needs a screen.
        if (counted < gone && type == GoalType::GEMS_PURPLE && FlyToUIParent::Instance() == nullptr) continue;
        // Nothing flies to a goal that is met.
        if (std::min(counted, wanted) != std::min(gone, wanted))
            return Format("the goal {0} counted {1}, but on the board it was {2}", NameOf(type), counted,
                          gone);
    }
    return {};
}

}
