/*
 * Keeps the books on obstacle pieces while a level runs. Init copies the goals' counts, adds their
 * types to the caller's list of spawnable ones and works out the limits. CalculateForSpawn then
 * books a spawned piece as active, takes it off its goal and drops the type from both lists once
 * the goal is met. The list belongs to the caller and is passed in again for the lookups, which
 * match entries by value.
 */
#include "match3/Pieces/ObstaclePieceGoalTracker.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "match3/Board/Board.h"
#include "match3/Goals/GoalsManager.h"

namespace Match3 {

namespace {

auto FindInfo(auto& list, const PieceInfo& info) {
    return std::find_if(list.begin(), list.end(),
                        [&info](const PieceInfoPtr& other) { return *other == info; });
}
auto FindCount(auto& counts, const PieceInfo& info) {
    return std::find_if(counts.begin(), counts.end(),
                        [&info](const auto& count) { return count.first == info; });
}

}

void ObstaclePieceGoalTracker::Init(PieceList& availableTypes, const LevelConfigFile& config) {
    _obstaclePieceGoalCounts = config.GetObstaclePieceGoalCounts();
    _obstaclePieceActiveCounts.clear();
    for (const auto& [info, count] : _obstaclePieceGoalCounts) {
        // Coins and big ducks keep their goal counts but are not put on the list here.
        if (info.PieceType == PieceType::COIN || info.PieceType == PieceType::BIGDUCK) continue;
        if (IsDiscoType(info.ColorType)) {
            Log::Warning("Obstacle Piece with keystring of " + std::string(NameOf(info.ColorType)) +
                         " was added to list of available types. This may be unintentional as the "
                         "'SplitColorGoalInfos' in the "
                         "LevelGoal of the config may not be filled out.");
        }
        // A type the level already offers is not added twice; a second entry would outlive the
        // erase in CalculateForSpawn.
        if (FindInfo(availableTypes, info) == availableTypes.end())
            availableTypes.push_back(std::make_shared<PieceInfo>(info));
    }
    const int tiles = Board::Instance()->GetTileCountThatCanHavePieces();
    // Rounded down: a share of 0.25 on 50 tiles gives 12, and the limit counts as reached with the
    // twelfth piece.
    _numValidTiles = int(std::floor(config.GetObstaclePieceMaxPercentage() * float(tiles)));
    _obstaclePieceBoardLimits = config.ObstaclePieceBoardLimits;
    _totalActive = 0;
}

// The colour is cleared in the caller's piece before the lookup, since a colourless goal would not
// match a coloured piece.
void ObstaclePieceGoalTracker::CalculateForSpawn(PieceList& availableTypes, PieceInfo& pieceInfo, int value) {
    if (GoalsManager::IsAlwaysColorlessGoal(GoalsManager::GetPieceGoal(pieceInfo.PieceType))) {
        pieceInfo.ColorType = PieceType::NONE;
    }
    IncrementNumActive(pieceInfo.PieceType, value);
    const auto goal = FindCount(_obstaclePieceGoalCounts, pieceInfo);
    if (goal == _obstaclePieceGoalCounts.end()) return;
    // One call takes one off the goal, whatever the value added to the active count.
    goal->second--;
    // Coins stay available even when their count falls to zero or below. For other types a count
    // of 2 becomes 1 and stays, and 1 becomes 0 and goes on to be removed.
    if (pieceInfo.PieceType == PieceType::COIN || goal->second >= 1) return;
    const auto available = FindInfo(availableTypes, pieceInfo);
    if (available == availableTypes.end()) return;
    _obstaclePieceGoalCounts.erase(goal);
    availableTypes.erase(available);
}

// The total is the sum of the counts by type, so both must change together. A negative value takes
// pieces off again.
void ObstaclePieceGoalTracker::IncrementNumActive(PieceType pieceType, int value) {
    if (!IsObstaclePiece(pieceType)) return;
    _obstaclePieceActiveCounts[pieceType] += value;
    _totalActive += value;
}

// The indices follow the order of the goals. They hold only until the list changes, and
// CalculateForSpawn may erase from it.
std::vector<int> ObstaclePieceGoalTracker::GetGoalIndices(const PieceList& availableTypes) const {
    std::vector<int> indices;
    for (const auto& [info, count] : _obstaclePieceGoalCounts) {
        const auto available = FindInfo(availableTypes, info);
        if (available == availableTypes.end() || (info.PieceType != PieceType::COIN && count < 1)) continue;
        indices.push_back(int(available - availableTypes.begin()));
    }
    return indices;
}

bool ObstaclePieceGoalTracker::HasReachedSpecificLimit(const PieceInfo* pieceInfo,
                                                       bool columnSpecified) const {
    // No piece info counts as a reached limit, so the caller gets a refusal and not a crash.
    if (pieceInfo == nullptr) return true;
    const auto active = _obstaclePieceActiveCounts.find(pieceInfo->PieceType);
    return active != _obstaclePieceActiveCounts.end() &&
           active->second >= GetObstaclePieceBoardLimit(*pieceInfo, columnSpecified);
}

int ObstaclePieceGoalTracker::GetObstaclePieceBoardLimit(const PieceInfo& pieceInfo,
                                                         bool columnSpecified) const {
    for (const ObstaclePieceBoardLimit& limit : _obstaclePieceBoardLimits) {
        if (limit.GetPieceType() != pieceInfo.PieceType) continue;
        // The first entry for the type decides. The column's own limit applies only if a column
        // was specified and the entry doesn't make the board limit the master.
        return !columnSpecified || limit.UseBoardLimitAsMaster ? limit.BoardLimit
                                                               : limit.ColumnSpecifiedBoardLimit;
    }
    // A type without an entry gets this fallback.
    return 1000;
}

DESCRIBE(ObstaclePieceGoalTracker) {}

}
