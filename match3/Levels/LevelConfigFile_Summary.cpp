// What people who make levels want to know of one: a summary, and what is wrong with it.
#include "common/GameModes/GameModeSettings.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"
#include "match3/GameMode/Match3GameSettings.h"
#include "match3/Levels/LevelConfigFile.h"
#include "match3/Obstacles/Obstacle.h"

namespace Match3 {

// ---- mistakes

namespace {

// Whether a column that gets only these pieces, over and over, never comes to rest: what falls in where three
// alike have gone are three alike again.
bool MatchesForEver(const ColumnSpecifiedPieces& script, int height) {
    // Plays the script out on an empty column: fill it, remove the runs of three or more, and fill
    // it again until a round removes nothing. A script that does not loop runs out, so it cannot
    // go on for ever.
    if (!script.LoopSpawn || script.Pieces.empty()) return false;
    std::vector<PieceType> colors;
    for (const PieceStringInfo& piece : script.Pieces)
        colors.push_back(LevelConfigFile::GetPieceType(piece.PieceType));
    // With a random order the sequence can't be played out, so only a script whose pieces are all
    // of one and the same colour is reported.
    if (script.RandomizeOrder) // any of them may come next
        return IsColorPiece(colors[0]) && std::ranges::count(colors, colors[0]) == std::ssize(colors);
    std::vector<PieceType> column;
    size_t next = 0;
    // Pieces R, R, R, B in a column of 4 give RRRB, then B with RRR on top, then BBRR, which has
    // no run and ends the search in the third round. The bound limits the work: here a column that
    // still loses pieces in all 17 rounds is taken to go on for ever.
    for (size_t fills = 0; fills <= colors.size() * size_t(height); fills++) {
        while (int(column.size()) < height) column.push_back(colors[next++ % colors.size()]);
        const size_t before = column.size();
        // Walks the column run by run: from is the start of a run and to is one past its end.
        for (size_t from = 0, to = 0; from < column.size(); from = to) {
            while (to < column.size() && column[to] == column[from]) to++;
            // Pieces that are not colours stay where they are, however many lie together.
            if (to - from < 3 || !IsColorPiece(column[from])) continue;
            column.erase(column.begin() + ptrdiff_t(from), column.begin() + ptrdiff_t(to));
            // After the erase, the next run begins at the same index. A run that forms across the
            // gap is not seen in this pass but is found in the next round, once the column is full
            // again.
            to = from;
        }
        // Nothing was removed, so the column has come to rest.
        if (column.size() == before) return false;
    }
    return true;
}

}

// Reports the first mistake found. The size check has to come first, because it bounds the loop
// over the tiles and the height used to play out the columns.
std::string LevelConfigFile::FindMistake(Vector2Int mostTiles) const {
    if (Width < 1 || Height < 1 || Width > mostTiles.x || Height > mostTiles.y) {
        return Format("the board is {0} x {1} tiles; it must have from 1 x 1 to {2} x {3}", Width, Height,
                      mostTiles.x, mostTiles.y);
    }
    if (TotalMoves < 1) return Format("it gives {0} moves", TotalMoves);
    // The tiles are tested one by one because the list's length proves nothing: on a 1 x 2 board,
    // two entries for the same tile still leave the other one.
    bool hasTile = false;
    for (int x = 0; x < Width; x++) {
        for (int y = 0; y < Height; y++) hasTile |= !IsMissingTile(x, y);
    }
    if (!hasTile) return "all its tiles are missing";
    for (const LevelGoal& goal : Goals) {
        // A goal type may hold a number that names nothing, which is why the message prints the
        // number.
        if (NameOf(goal._goalType).empty() || goal._goalType == GoalType::NONE)
            return Format("there is no goal of the type {0}", int(goal._goalType));
    }
    for (const SpecifiedObstaclePosition& obstacle : Obstacles) {
        // A size left at its default of -1 passes, since the board is at least 1 x 1 by now.
        if (obstacle.Width > Width || obstacle.Height > Height) {
            return Format("its {0} of {1} x {2} tiles is larger than the board", obstacle.ObstacleType,
                          obstacle.Width, obstacle.Height);
        }
    }
    if (Goals.empty()) return "it has no goal";
    // A set, so that a colour listed twice counts once. Gems that are not colours do not count.
    std::set<PieceType> colors;
    for (const PieceInfoPtr& gem : GetAvailableGems()) {
        if (IsColorPiece(gem->PieceType)) colors.insert(gem->PieceType);
    }
    // No colour at all is let through here; only exactly one is refused.
    if (colors.size() == 1) return "it has only one colour, which would match for ever";
    for (const Match3::ColumnSpecifiedPieces& script : ColumnSpecifiedPieces) {
        if (MatchesForEver(script, Height))
            return Format("what falls into its column {0} would match for ever", script.Column);
    }
    return {};
}

// Collects names in the order of the checks below, and a name used wrongly twice appears twice.
// Goal types are not among them, as FindMistake deals with those.
std::vector<std::string> LevelConfigFile::FindUnknownNames() const {
    std::vector<std::string> unknown;
    const auto check = [&unknown](const std::string& name, bool isKnown) {
        // An empty name and NONE are proper ways to say nothing. They need this exemption because
        // they would otherwise look the same as a name that failed to parse.
        if (!name.empty() && !isKnown && !EqualsIgnoreCase(name, "NONE")) unknown.push_back(name);
    };
    const auto checkPiece = [&check](const std::string& name) {
        check(name, GetPieceType(name) != PieceType::NONE);
    };
    checkPiece(CoinColorType);
    for (const std::string& name : AvailableGems) checkPiece(name);
    for (const Match3::ColumnSpecifiedPieces& script : ColumnSpecifiedPieces) {
        for (const PieceStringInfo& piece : script.Pieces) {
            checkPiece(piece.PieceType);
            checkPiece(piece.ColorType);
            // Extra details are held to the same test as piece names.
            for (const std::string& name : piece.ExtraDetails) checkPiece(name);
        }
    }
    for (const SpecifiedPiecePosition& piece : SpecifiedPieces) {
        checkPiece(piece.PieceType);
        checkPiece(piece.ColorType);
        for (const std::string& name : piece.ExtraDetails) checkPiece(name);
    }
    for (const SpecifiedObstaclePosition& obstacle : Obstacles) {
        check(obstacle.ObstacleType, GetObstacleType(obstacle.ObstacleType) != ObstacleType::NONE);
        checkPiece(obstacle.ColorType);
        check(obstacle.Direction, ParseEnum<Directions>(obstacle.Direction, true).has_value());
        for (const std::string& name : obstacle.IgnoreColorTypes) checkPiece(name);
    }
    for (const LevelGoal& goal : Goals) {
        checkPiece(goal._colorPieceType);
        for (const auto& split : goal._splitObstaclePieceColorGoalInfos) checkPiece(split.SplitColorType);
    }
    for (const ObstaclePieceBoardLimit& limit : ObstaclePieceBoardLimits) checkPiece(limit.PieceType);
    for (const ValidRandomPieceSpawnInfo& info : ValidRandomPieceSpawnInfos) {
        checkPiece(info.PieceType);
        checkPiece(info.ColorType);
    }
    for (const std::string& name : HighestPriorityHelicopterTargets) {
        // A target may be either a piece or an obstacle, so it is unknown only if both lookups
        // fail.
        check(name, GetPieceType(name) != PieceType::NONE || GetObstacleType(name) != ObstacleType::NONE);
    }
    return unknown;
}

// ---- summary

namespace {

// One line for each type and colour, in order of their first appearance.
template <class Entry>
std::string Breakdown(const std::vector<Entry>& entries, std::string Entry::* type) {
    // A vector searched from the front, not a map, keeps the order of first appearance. The
    // pointer to member lets one template read the type name from both pieces and obstacles.
    std::vector<std::pair<std::string, int>> counts;
    for (const Entry& entry : entries) {
        const std::string color = entry.ColorType.empty() ? "NONE" : ToUpper(entry.ColorType);
        // Upper case makes entries that differ only in case share a line: "red" and "Red", both
        // without a colour, give "RED | NONE: 2".
        const std::string key = ToUpper(entry.*type) + " | " + color;
        auto found =
            std::find_if(counts.begin(), counts.end(), [&](const auto& c) { return c.first == key; });
        // insert returns the position of the new entry, so the count below works for new and known
        // keys alike.
        if (found == counts.end()) found = counts.insert(counts.end(), {key, 0});
        found->second++;
    }
    std::string text;
    for (const auto& [key, count] : counts) text += Format("\n    {0}: {1}", key, count);
    return text;
}

}

std::string LevelConfigFile::Summarize() const {
    // The result is used at once, so the game's settings must be available before a summary is
    // asked for.
    const auto& settings = *GameModeSettings::GetSettings<Match3GameSettings>("Match3");
    int playable = Width * Height - int(MissingTiles.size()), jellies = 0, bottles = 0;
    for (const SpecifiedObstaclePosition& obstacle : Obstacles) {
        const ObstacleType type = GetObstacleType(obstacle.ObstacleType);
        // An unknown type or one without a template is left out of these three figures, though it
        // still counts in the total and the breakdown further down.
        const Obstacle* kind = type != ObstacleType::NONE ? settings.GetObstacleTemplate(type) : nullptr;
        if (kind == nullptr) continue;
        // The bool counts as 1, so each obstacle that can't be destroyed takes one tile off.
        playable -= !kind->CanBeDestroyed();
        jellies += type == ObstacleType::JELLY;
        if (type == ObstacleType::TREASUREMAP) bottles += obstacle.Width * obstacle.Height;
    }
    std::string gems, goals;
    for (const std::string& gem : AvailableGems) gems += ToUpper(gem) + ", ";
    for (const LevelGoal& goal : Goals) {
        goals += Format("\n    Type: {0} | Color: {1} | Threshold: {2}", NameOf(goal._goalType),
                        NameOf(goal.ColorPieceType()), goal.Threshold());
    }
    // The jelly target is the playable tiles less the jellies already placed: 25 tiles with 2
    // missing, 1 indestructible obstacle and 3 destructible jellies give 22 playable and a target
    // of 19.
    return LevelName + "\n\n" + Format("Num Total Tiles: {0}", Width * Height) +
           Format("\nTotal Moves: {0}", TotalMoves) +
           Format("\nLevel Difficulty: {0}", NameOf(LevelDifficulty)) + "\nAvailable Gems: [" + gems + "]" +
           Format("\nMissing Tile Count: {0}", MissingTiles.size()) +
           Format("\nNum Playable Tiles: {0}", playable) +
           Format("\nExpected Goal Target For Jelly: {0}", playable - jellies) +
           Format("\nExpected Treasure Bottles for Treasure Maps: {0}", bottles) + "\n" +
           Format("\nTotal Specified Pieces: {0}", SpecifiedPieces.size()) +
           "\nStarting Specified Pieces Breakdown: [" +
           Breakdown(SpecifiedPieces, &SpecifiedPiecePosition::PieceType) + "\n]\n" +
           Format("\nTotal Starting Obstacles: {0}", Obstacles.size()) + "\nStarting Obstacles Breakdown: [" +
           Breakdown(Obstacles, &SpecifiedObstaclePosition::ObstacleType) + "\n]\n" + "\nGoals: [" + goals +
           "\n]";
}

}
