/*
 * Recomputes from the board what each goal should have counted and compares that with what
 * GoalsManager holds. CountObstacles is taken once at the start and again on demand, and the
 * difference is what has gone. Things that come and go during play are gathered by id in
 * _passingThings, which is why Watch has to run after every step: a thing that comes and goes
 * between two calls is missed. FindMistake puts both together through CountGone.
 */
#include "tools/testers/GoalAudit.h"

#include "common/Progression/InGameStats.h"
#include "engine/Text/Format.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/GameMode/StatDescriptions.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Obstacles/Spawners/GemSpawnObstacleManager.h"
#include "match3/Obstacles/Spawners/MailboxManager.h"
#include "match3/Obstacles/Spawners/SpawnerObstacle.h"
#include "match3/Pieces/Piece.h"
#include "match3/Pieces/PieceSpawner.h"
#include "match3/Pieces/PieceSpawnerManager.h"

namespace Snorb {

GoalAudit::Counts GoalAudit::CountObstacles() {
    Counts counts;
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        for (const Obstacle* obstacle : tile->GetObstacles()) {
            const bool passes = obstacle->GetObstacleType() == ObstacleType::GUMMY_CRATE;
            // An obstacle listed by several tiles counts once, from the tile that it names as its
            // own; gummy crates are left to AddPassingThings, so that none counts twice.
            if (obstacle->GetTile() != tile || passes) continue;
            counts[{obstacle->GetGoalType(), obstacle->GetColorType()}] += obstacle->CountsLeft();
        }
    }
    return counts;
}

// What may come during play and counts when it goes: obstacle pieces and gummy crates.
void GoalAudit::AddPassingThings(Things& things) {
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

// Entries are added and not removed here, so the map keeps things that have left the board;
// CountGone tells them by their missing ids.
void GoalAudit::Watch() {
    if (Board::Instance() != nullptr) AddPassingThings(_passingThings);
}

// What was not there at first and did not raise its goal when it came.
int GoalAudit::CountSent(GoalType goal) {
    int sent = MailboxManager::Instance()->GetSent(goal);
    for (const ObstacleTemplateDescription& kind :
         GameModeMatch3::Instance()->GameSettings().ObstacleTemplates) {
        if (As<ObstacleSpawnObstacle>(kind.Template.Get()) != nullptr && kind.Template->GetGoalType() == goal)
            sent += std::max(0, GemSpawnObstacleManager::Instance()->GetSpawnedCount(kind.ObstacleType));
    }
    return sent;
}

int GoalAudit::CountGone(const LevelGoal& goal) const {
    const auto serves = [type = goal._goalType,
                         color = goal.ColorPieceType()](const std::pair<GoalType, PieceType>& thing) {
        // A goal without a colour, or with a disco type, takes things of any colour.
        return thing.first == type &&
               (color == PieceType::NONE || IsDiscoType(color) || thing.second == color);
    };
    // What was sent and what stood at the start, less what still stands: with 10 at the start, 3
    // sent and 4 left, 9 are gone.
    int gone = CountSent(goal._goalType);
    for (const auto& [thing, count] : _obstaclesAtStart) gone += serves(thing) ? count : 0;
    for (const auto& [thing, count] : CountObstacles()) gone -= serves(thing) ? count : 0;
    Things standing;
    AddPassingThings(standing);
    // Each thing that serves the goal and no longer stands adds one.
    for (const auto& [id, thing] : _passingThings) gone += serves(thing) && !standing.contains(id);
    for (const PieceType type :
         {PieceType::BLUE, PieceType::RED, PieceType::YELLOW, PieceType::PURPLE, PieceType::GREEN}) {
        if (GoalsManager::GetPieceGoal(type) == goal._goalType)
            gone += InGameStats::Instance()->StatsCache().Get<int>(
                Match3::StatDescriptions::GetPieceMatchedStat(type));
    }
    // With 5 at the start and 12 now the sum is -7, which becomes 7 spread.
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
