/*
 * Turns the text of a level file into the typed pieces, obstacles and goal counts that the game
 * asks for. Names stay strings in the records and are parsed at each request, so a bad name
 * surfaces there as NONE, a skipped entry or a logged error. Most lookups scan a list for a
 * position and leave the config unchanged. The column scripts are the exception: each keeps its
 * own place and shuffle state, which drawing a piece moves on and a reset rewinds. The blocks at
 * the end describe the fields of each record.
 */
#include "match3/Levels/LevelConfigFile.h"

#include "common/Values/Sums.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"

namespace Match3 {

namespace {

// A number may stand for the name, but must be that of something.
template <class E>
std::optional<E> ParseName(std::string_view name) {
    // ParseEnum also lets a bare number through, so the value counts only if it has a name in the
    // enum. The optional lets callers tell a failure from a name that parses to NONE.
    const std::optional<E> value = ParseEnum<E>(name, true);
    return value && !NameOf(*value).empty() ? value : std::nullopt;
}

}

// An unknown name and NONE itself give the same result here. Code that must tell them apart calls
// ParseName.
PieceType LevelConfigFile::GetPieceType(std::string_view name) {
    return ParseName<PieceType>(name).value_or(PieceType::NONE);
}
ObstacleType LevelConfigFile::GetObstacleType(std::string_view name) {
    return ParseName<ObstacleType>(name).value_or(ObstacleType::NONE);
}

// Inside this struct PieceType is the string member, which hides the enum of the same name.
PieceInfo PieceStringInfo::ToPieceInfo() const {
    return {LevelConfigFile::GetPieceType(PieceType), LevelConfigFile::GetPieceType(ColorType), StartState,
            ExtraDetails};
}
PieceType SpecifiedPiecePosition::GetPieceType() const {
    return LevelConfigFile::GetPieceType(PieceType);
}
PieceType SpecifiedPiecePosition::GetColorType() const {
    return LevelConfigFile::GetPieceType(ColorType);
}
PieceType ObstaclePieceBoardLimit::GetPieceType() const {
    return LevelConfigFile::GetPieceType(PieceType);
}

// ---- pieces

std::vector<PieceInfoPtr> LevelConfigFile::GetAvailableGems() const {
    // Order and duplicates are kept, so a gem listed twice appears twice in the result.
    std::vector<PieceInfoPtr> gems;
    for (const std::string& name : AvailableGems) {
        const std::optional<PieceType> type = ParseName<PieceType>(name);
        if (!type || *type == PieceType::NONE) continue;
        // A coin carries the level's coin colour; the other gems have NONE as their colour.
        gems.push_back(std::make_shared<PieceInfo>(*type, *type == PieceType::COIN ? GetCoinColorType()
                                                                                   : PieceType::NONE));
    }
    return gems;
}

// A piece placed on this very tile wins, the first entry if several share it. Otherwise the answer
// comes from a column script and moves that script along, so asking twice can give different
// pieces.
std::optional<PieceInfo> LevelConfigFile::GetSpecifiedPiece(int x, int y) {
    for (const SpecifiedPiecePosition& piece : SpecifiedPieces) {
        if (piece.PositionX != x || piece.PositionY != y) continue;
        return PieceInfo(piece.GetPieceType(), piece.GetColorType(), piece.StartState, piece.ExtraDetails);
    }
    // With spawners in rows 4 and 8, y = 2 gives row 4. The test is strict, so y = 4 gives row 8,
    // and y = 8 leaves -1, which is also the default Row of a script.
    int row = -1; // of the lowest spawner above, in any column
    for (const TilePosition& spawner : OnBoardPieceSpawners) {
        if (spawner.PositionY > y && (row < 0 || spawner.PositionY < row)) row = spawner.PositionY;
    }
    return GetSpecifiedColumnPiece(x, row);
}

std::optional<PieceInfo> LevelConfigFile::GetSpecifiedColumnPiece(int column, int row) {
    // Match3:: is needed because the member of the same name hides the type. The reference is not
    // const, since a draw changes the script's place and may change its order.
    for (Match3::ColumnSpecifiedPieces& script : ColumnSpecifiedPieces) {
        if (script.Column != column || script.Row != row) continue;
        // The first script for this column and row decides; later ones for the same spot are not
        // consulted, even if this one is empty.
        if (script.Pieces.empty()) return std::nullopt;
        // Without force this mixes the list on the first draw and leaves it alone on later ones.
        if (script.RandomizeOrder) script.Shuffle(false);
        // A looping random script picks afresh at each draw and leaves nextIndex alone, so a piece
        // may come twice running. A random script that does not loop goes on below and deals each
        // entry of the mixed list once.
        if (script.RandomizeOrder && script.LoopSpawn) {
            return script.Pieces[size_t(Random::Range(0, int(script.Pieces.size())))].ToPieceInfo();
        }
        // With 3 pieces, the fourth request gives nothing, or starts again at piece 0 if the
        // script loops. The check for an empty list above keeps index 0 valid after the wrap.
        if (script.nextIndex >= script.Pieces.size()) {
            if (!script.LoopSpawn) return std::nullopt;
            script.nextIndex = 0;
        }
        return script.Pieces[script.nextIndex++].ToPieceInfo();
    }
    return std::nullopt;
}

// Rewinds the scripts but keeps isShuffled, so a list that was mixed is dealt again in the same
// order.
void LevelConfigFile::ResetColumnSpecifiedPieces() {
    for (Match3::ColumnSpecifiedPieces& script : ColumnSpecifiedPieces) script.nextIndex = 0;
}

// Clearing the flag as well makes the next Shuffle(false) mix the list again, starting from its
// current order.
void ColumnSpecifiedPieces::Reset() {
    nextIndex = 0;
    isShuffled = false;
}

void ColumnSpecifiedPieces::Shuffle(bool force) {
    if (isShuffled && !force) return;
    Random::Shuffle(Pieces);
    isShuffled = true;
}

// The pointer leads into this config's own list, so it holds only while that list is unchanged.
// Null means that no entry fits or that the first fitting one lists no states.
const std::vector<int>* LevelConfigFile::GetRandomPieceSpawnStates(const PieceInfo& piece) const {
    for (const ValidRandomPieceSpawnInfo& info : ValidRandomPieceSpawnInfos) {
        // Both type and colour must agree. An unknown colour name reads as NONE and so fits a
        // piece without a colour.
        if (GetPieceType(info.PieceType) != piece.PieceType ||
            GetPieceType(info.ColorType) != piece.ColorType)
            continue;
        return !info.StartStates.empty() ? &info.StartStates : nullptr;
    }
    return nullptr;
}

// ---- obstacles and goals

std::vector<ObstacleInfo> LevelConfigFile::GetObstacles(int x, int y) const {
    // Several obstacles may share a position, and they come back in file order. A bad entry is
    // logged and skipped without stopping the rest.
    std::vector<ObstacleInfo> infos;
    for (size_t i = 0; i < Obstacles.size(); i++) {
        const SpecifiedObstaclePosition& obstacle = Obstacles[i];
        if (obstacle.PositionX != x || obstacle.PositionY != y) continue;
        const std::optional<ObstacleType> type = ParseName<ObstacleType>(obstacle.ObstacleType);
        if (!type) {
            Log::Error("Error parsing obstable type: " + obstacle.ObstacleType);
            continue;
        }
        if (NameOf(*type).ends_with("HELPER")) { // a part of another obstacle, which makes it
            Log::Error("An obstacle can't stand by itself: " + obstacle.ObstacleType);
            continue;
        }
        ObstacleInfo& info = infos.emplace_back();
        info.ObstacleType = *type;
        info.ColorType = GetPieceType(obstacle.ColorType);
        for (const std::string& name : obstacle.IgnoreColorTypes) {
            if (GetPieceType(name) != PieceType::NONE) info.IgnoreColorTypes.push_back(GetPieceType(name));
        }
        info.Width = obstacle.Width;
        info.Height = obstacle.Height;
        info.Direction = ParseName<Directions>(obstacle.Direction).value_or(Directions::NONE);
        // A count of zero or less in the file becomes 1.
        info.HitsRemaining = std::max(1, obstacle.HitsRemaining);
        // This is the place in Obstacles, not in the result: if entry 0 is skipped, entry 1 still
        // has Index 1.
        info.Index = int(i);
        for (const TilePosition& pos : obstacle.TilePositions)
            info.TilePositions.emplace_back(pos.PositionX, pos.PositionY);
    }
    return infos;
}

std::vector<std::pair<PieceInfo, int>> LevelConfigFile::GetObstaclePieceGoalCounts() const {
    constexpr int BirdsInABirdhouse = 3;
    std::vector<std::pair<PieceInfo, int>> counts;
    const auto add = [&counts](PieceType type, PieceType color, int count) {
        const PieceInfo info(type, color);
        // Goals for the same type and colour are merged into the entry that came first, which
        // keeps the order of the goals.
        const auto found =
            std::find_if(counts.begin(), counts.end(), [&](const auto& c) { return c.first == info; });
        if (found != counts.end()) {
            found->second = SaturatedSum(found->second, count);
        } else {
            counts.emplace_back(info, count);
        }
    };
    for (const LevelGoal& goal : Goals) {
        // Goals and pieces are tied by name: a goal type whose name is not also that of a piece
        // type adds nothing.
        const std::optional<PieceType> type = ParseEnum<PieceType>(NameOf(goal._goalType), true);
        if (!type || *type == PieceType::NONE) continue;
        const LevelGoal* birdhouses = *type == PieceType::DUCK ? GetGoal(GoalType::BIRDHOUSE) : nullptr;
        const PieceType color = goal.ColorPieceType();
        if (birdhouses != nullptr) {
            // Each birdhouse accounts for three ducks. A goal of 10 ducks beside one of 2
            // birdhouses leaves 4 to count, and one of 6 ducks or fewer leaves none.
            const int ducks = SaturatedDifference(
                goal.Threshold(), SaturatedProduct(birdhouses->Threshold(), BirdsInABirdhouse));
            if (ducks > 0) add(*type, color, ducks);
        } else if (IsDiscoType(color) && !goal._splitObstaclePieceColorGoalInfos.empty()) {
            // The split thresholds replace the goal's own one, each counted under its own colour.
            for (const SplitObstaclePieceGoalColorInfo& split : goal._splitObstaclePieceColorGoalInfos) {
                add(*type, GetPieceType(split.SplitColorType), split.SplitThreshold);
            }
        } else {
            add(*type, color, goal.Threshold());
        }
    }
    return counts;
}

// Gives the first goal of the type, or null. The pointer leads into Goals and must not outlive a
// change to that vector.
const LevelGoal* LevelConfigFile::GetGoal(GoalType type) const {
    const auto found = std::find_if(Goals.begin(), Goals.end(),
                                    [type](const LevelGoal& goal) { return goal._goalType == type; });
    return found != Goals.end() ? &*found : nullptr;
}

bool LevelConfigFile::Has(const std::vector<TilePosition>& list, int x, int y) {
    return std::any_of(list.begin(), list.end(),
                       [=](const TilePosition& pos) { return pos.PositionX == x && pos.PositionY == y; });
}

DESCRIBE(TilePosition) {
    Field<&Self::PositionX>();
    Field<&Self::PositionY>();
}
DESCRIBE(PieceStringInfo) {
    Field<&Self::PieceType>();
    Field<&Self::ColorType>();
    Field<&Self::StartState>();
    Field<&Self::ExtraDetails>();
}
DESCRIBE(ColumnSpecifiedPieces) {
    Field<&Self::Column>();
    Field<&Self::Row>();
    Field<&Self::LoopSpawn>();
    Field<&Self::RandomizeOrder>();
    Field<&Self::Pieces>();
}
DESCRIBE(SpecifiedPiecePosition) {
    Field<&Self::PositionX>();
    Field<&Self::PositionY>();
    Field<&Self::PieceType>();
    Field<&Self::ColorType>();
    Field<&Self::StartState>();
    Field<&Self::ExtraDetails>();
}
DESCRIBE(SpecifiedObstaclePosition) {
    Field<&Self::PositionX>();
    Field<&Self::PositionY>();
    Field<&Self::ObstacleType>();
    Field<&Self::ColorType>();
    Field<&Self::Width>();
    Field<&Self::Height>();
    Field<&Self::Direction>();
    Field<&Self::HitsRemaining>();
    Field<&Self::TilePositions>();
    Field<&Self::IgnoreColorTypes>();
}
DESCRIBE(ObstaclePieceBoardLimit) {
    Field<&Self::PieceType>();
    Field<&Self::BoardLimit>();
    Field<&Self::ColumnSpecifiedBoardLimit>();
    Field<&Self::UseBoardLimitAsMaster>();
}
DESCRIBE(ValidRandomPieceSpawnInfo) {
    Field<&Self::PieceType>();
    Field<&Self::ColorType>();
    Field<&Self::StartStates>();
}
DESCRIBE(TutorialGameInfo) {
    Field<&Self::Name>();
    Field<&Self::TriggerOnStart>();
    Field<&Self::DelayStartUntilTutorialStage>();
}
// A new data member needs its own line here to be described with the rest.
DESCRIBE(LevelConfigFile) {
    Field<&Self::LevelName>();
    Field<&Self::Width>();
    Field<&Self::Height>();
    Field<&Self::TotalMoves>();
    Field<&Self::LevelDifficulty>();
    Field<&Self::CoinColorType>();
    Field<&Self::AvailableGems>();
    Field<&Self::ColumnSpecifiedPieces>();
    Field<&Self::Obstacles>();
    Field<&Self::SpecifiedPieces>();
    Field<&Self::MissingTiles>();
    Field<&Self::EmptyAtStartTiles>();
    Field<&Self::OnBoardPieceSpawners>();
    Field<&Self::Goals>();
    Field<&Self::ObstaclePieceSpawnRate>();
    Field<&Self::ObstaclePieceMaxPercentage>();
    Field<&Self::ObstaclePieceBoardLimits>();
    Field<&Self::ValidRandomPieceSpawnInfos>();
    Field<&Self::HighestPriorityHelicopterTargets>();
    Field<&Self::TutorialGameInfo>();
}

}
