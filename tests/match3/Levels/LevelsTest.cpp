// Every level that the game has is played to its end.
#include "common/Loading/LoadLevelConfig.h"
#include "common/Progression/GameLevelsConfigDataAsset.h"
#include "engine/Core/Log.h"
#include "match3/Debug/LevelPlayer.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Levels/LevelConfigFile.h"

#include <gtest/gtest.h>

using namespace Match3;

namespace {

// How much of a goal's kind the level can ever give.
int Available(const LevelConfigFile& level, const LevelGoal& goal) {
    constexpr int Endless = 1 << 30;
    const bool isPiece = IsObstaclePiece(LevelConfigFile::GetPieceType(NameOf(goal._goalType)));
    if (isPiece && level.GetObstaclePieceSpawnRate() > 0) return Endless;
    int count = 0;
    for (const SpecifiedObstaclePosition& obstacle : level.Obstacles) {
        count += GoalsManager::GetObstacleGoal(LevelConfigFile::GetObstacleType(obstacle.ObstacleType)) ==
                 goal._goalType;
    }
    if (goal._goalType == GoalType::JELLY) // spreads from where it is
        return count > 0 ? level.Width * level.Height - int(level.MissingTiles.size()) - count : 0;
    for (const PieceInfoPtr& gem : level.GetAvailableGems()) {
        if (GoalsManager::GetPieceGoal(gem->PieceType) == goal._goalType) return Endless;
    }
    for (const SpecifiedPiecePosition& piece : level.SpecifiedPieces)
        count += GoalsManager::GetPieceGoal(piece.GetPieceType()) == goal._goalType;
    return count;
}

}

TEST(LevelsTest, AskOnlyForWhatThereIs) {
    for (int number = 1; number <= GameLevelsConfigDataAsset::Instance().MaxLevel(); number++) {
        const auto level = LoadLevelConfig::LoadLevel<LevelConfigFile>("Match3", number);
        ASSERT_NE(level, nullptr);
        for (const LevelGoal& goal : level->Goals)
            EXPECT_GE(Available(*level, goal), goal.Threshold())
                << "level " << number << ": " << NameOf(goal._goalType);
    }
}

TEST(LevelsTest, AllCanBePlayedToTheirEnd) {
    const int last = GameLevelsConfigDataAsset::Instance().MaxLevel();
    EXPECT_FALSE(LoadLevelConfig::HasLevel("Match3", last + 1))
        << "there are more levels than the table says";
    for (int number = 1; number <= last; number++) {
        SCOPED_TRACE("level " + std::to_string(number));
        const auto level = LoadLevelConfig::LoadLevel<LevelConfigFile>("Match3", number);
        ASSERT_NE(level, nullptr);
        EXPECT_EQ(level->FindUnknownNames(), std::vector<std::string>());
        EXPECT_FALSE(level->Goals.empty());
        if (number == 1) EXPECT_EQ(level->LevelName, "LEVEL1");
        LogCapture log;
        for (uint64_t seed = 1; seed <= 3; seed++) EXPECT_EQ(LevelPlayer::Play(number, seed).fault, "");
        for (const LogCapture::Line& line : log.Lines()) EXPECT_LT(line.level, LogLevel::Error) << line.text;
    }
}

// Files that random changes have made of good ones: each once stopped the game, or kept its board from
// resting.
TEST(LevelsTest, OddLevelsArePlayedAsFarAsTheyMakeSense) {
    const std::pair<const char*, const char*> cases[] = {
        {"an obstacle as a piece",
         R"("SpecifiedPieces": [{ "PositionX": 2, "PositionY": 2, "PieceType": "CURTAIN" }])"},
        {"a piece that nothing shows",
         R"("SpecifiedPieces": [{ "PositionX": 2, "PositionY": 2, "PieceType": "POLARBEAR" }])"},
        {"no piece among those that fall",
         R"("CoinColorType": "", "ColumnSpecifiedPieces": [{ "Pieces": [{}] }])"},
        {"a part of an obstacle",
         R"("Obstacles": [{ "PositionX": 1, "PositionY": 1, "ObstacleType": "HELPER" }])"},
        {"a crate in a hole", R"("MissingTiles": [{ "PositionX": 3, "PositionY": 3 }],
            "Obstacles": [{ "PositionX": 3, "PositionY": 3, "ObstacleType": "CRATE" }])"},
        {"two pieces on one tile",
         R"("SpecifiedPieces": [{ "PositionX": 1, "PositionY": 1, "PieceType": "RED" },
            { "PositionX": 1, "PositionY": 1, "PieceType": "BLUE" }])"},
    };
    for (const auto& [name, members] : cases) {
        SCOPED_TRACE(name);
        LogCapture log;
        const std::string level = std::string(R"({ "Width": 7, "Height": 7, "TotalMoves": 6,
            "AvailableGems": ["BLUE", "NONE", "GREEN", "YELLOW", "RED"], "Goals": [{ "_goalType": 3, "_threshold": 30 }], )") +
                                  members + "}";
        EXPECT_EQ(LevelPlayer::Play(1, 3, level).fault, "");
    }
}
