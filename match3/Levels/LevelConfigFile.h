#pragma once
#include "common/Json/ConfigFile.h"
#include "match3/Goals/LevelGoal.h"
#include "match3/Levels/LevelDifficulty.h"
#include "match3/Obstacles/ObstacleInfo.h"
#include "match3/Pieces/PieceInfo.h"

namespace Match3 {

struct TilePosition {
    RECORD(TilePosition)
    int PositionX = 0, PositionY = 0;
};

struct PieceStringInfo {
    RECORD(PieceStringInfo)
    std::string PieceType, ColorType;
    int StartState = 0;
    std::vector<std::string> ExtraDetails;
    PieceInfo ToPieceInfo() const;
};

// The pieces that one spawner drops, in order.
struct ColumnSpecifiedPieces {
    RECORD(ColumnSpecifiedPieces)
    int Column = 0;
    int Row = -1; // that of a spawner on the board
    bool LoopSpawn = false, RandomizeOrder = false;
    std::vector<PieceStringInfo> Pieces;

    void Reset();
    void Shuffle(bool force);
    unsigned nextIndex = 0; // not in the file
    bool isShuffled = false;
};

struct SpecifiedPiecePosition {
    RECORD(SpecifiedPiecePosition)
    int PositionX = 0, PositionY = 0;
    std::string PieceType, ColorType;
    int StartState = 0;
    std::vector<std::string> ExtraDetails;
    Match3::PieceType GetPieceType() const;
    Match3::PieceType GetColorType() const;
};

struct SpecifiedObstaclePosition {
    RECORD(SpecifiedObstaclePosition)
    int PositionX = 0, PositionY = 0;
    std::string ObstacleType, ColorType;
    int Width = -1, Height = -1;
    std::string Direction;
    int HitsRemaining = 1;
    std::vector<TilePosition> TilePositions;
    std::vector<std::string> IgnoreColorTypes;
};

// How many pieces of a type may stand on the board at once.
struct ObstaclePieceBoardLimit {
    RECORD(ObstaclePieceBoardLimit)
    std::string PieceType;
    int BoardLimit = 1000, ColumnSpecifiedBoardLimit = 1000;
    bool UseBoardLimitAsMaster = false; // for scripted pieces, too
    Match3::PieceType GetPieceType() const;
};

struct ValidRandomPieceSpawnInfo {
    RECORD(ValidRandomPieceSpawnInfo)
    std::string PieceType, ColorType;
    std::vector<int> StartStates;
};

struct TutorialGameInfo {
    RECORD(TutorialGameInfo)
    std::string Name;
    bool TriggerOnStart = false;
    int DelayStartUntilTutorialStage = -1;
};

// One level as its file describes it. The game mode keeps it, retries included. Names that mean nothing read
// as NONE.
class LevelConfigFile : public ConfigFile {
    DESCRIBED(LevelConfigFile, ConfigFile)
public:
    std::string LevelName = "MyLevel";
    int Width = 5, Height = 5, TotalMoves = 15;
    Match3::LevelDifficulty LevelDifficulty = Match3::LevelDifficulty::EASY;
    std::string CoinColorType = "NONE";
    std::vector<std::string> AvailableGems;
    std::vector<Match3::ColumnSpecifiedPieces> ColumnSpecifiedPieces;
    std::vector<SpecifiedObstaclePosition> Obstacles;
    std::vector<SpecifiedPiecePosition> SpecifiedPieces;
    std::vector<TilePosition> MissingTiles, EmptyAtStartTiles, OnBoardPieceSpawners;
    std::vector<LevelGoal> Goals;
    float ObstaclePieceSpawnRate = 0, ObstaclePieceMaxPercentage = 0.8f;
    std::vector<ObstaclePieceBoardLimit> ObstaclePieceBoardLimits;
    std::vector<ValidRandomPieceSpawnInfo> ValidRandomPieceSpawnInfos;
    std::vector<std::string> HighestPriorityHelicopterTargets;
    Match3::TutorialGameInfo TutorialGameInfo;

    // Why nobody could play this level on a board of at most so many tiles; empty where he can.
    std::string FindMistake(Vector2Int mostTiles) const;
    // What the file names that the game does not know. It is left out of the level.
    std::vector<std::string> FindUnknownNames() const;
    std::string Summarize() const override; // for those who make levels

    static PieceType GetPieceType(std::string_view name);
    static ObstacleType GetObstacleType(std::string_view name);

    PieceType GetCoinColorType() const { return GetPieceType(CoinColorType); }
    std::vector<PieceInfoPtr> GetAvailableGems() const;
    // What the level places there, else the next piece that it lists for this column and the row of the lowest spawner above.
    std::optional<PieceInfo> GetSpecifiedPiece(int x, int y);
    std::optional<PieceInfo> GetSpecifiedColumnPiece(int column, int row);
    void ResetColumnSpecifiedPieces();
    std::vector<ObstacleInfo> GetObstacles(int x, int y) const;
    // How many obstacle pieces the goals need, in the order of the goals.
    std::vector<std::pair<PieceInfo, int>> GetObstaclePieceGoalCounts() const;
    bool IsMissingTile(int x, int y) const { return Has(MissingTiles, x, y); }
    bool IsEmptyAtStart(int x, int y) const { return Has(EmptyAtStartTiles, x, y); }
    bool AddPieceSpawnerObject(Vector2Int pos) const { return Has(OnBoardPieceSpawners, pos.x, pos.y); }
    const LevelGoal* GetGoal(GoalType type) const;
    float GetObstaclePieceSpawnRate() const { return Clamp01(ObstaclePieceSpawnRate); }
    float GetObstaclePieceMaxPercentage() const { return Clamp01(ObstaclePieceMaxPercentage); }
    const std::vector<int>* GetRandomPieceSpawnStates(const PieceInfo& piece) const;

private:
    static bool Has(const std::vector<TilePosition>& list, int x, int y);
};

}
