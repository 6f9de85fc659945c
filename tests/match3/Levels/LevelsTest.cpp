// Every level that the game has is played to its end.
#include "app/Debug/MoveChooser.h"
#include "app/Debug/Pupil.h"
#include "common/GameModes/GameModeSettings.h"
#include "common/Loading/LoadLevelConfig.h"
#include "common/Progression/GameLevelsConfigDataAsset.h"
#include "common/Values/Lists.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "match3/GameMode/Match3GameSettings.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Levels/LevelConfigFile.h"
#include "match3/Obstacles/Obstacle.h"
#include "player/Claw/AreaData.h"
#include "tests/match3/Levels/LevelFixture.h"
#include "tools/testers/LevelPlayer.h"

#include <gtest/gtest.h>

using namespace Snorb;

namespace {

// Endless is 2^30, which fits an int, but two of them would overflow it. Available therefore
// returns as soon as its sum reaches Endless and never adds a second one.
constexpr int Endless = 1 << 30, Handful = 5;

int LastLevel() {
    return GameLevelsConfigDataAsset::Instance().MaxLevel();
}

// What an obstacle brings to a goal, as content/Match3/README.md lists it.
int WorthOf(const SpecifiedObstaclePosition& obstacle, GoalType goal) {
    using enum ObstacleType;
    const ObstacleType type = LevelConfigFile::GetObstacleType(obstacle.ObstacleType);
    // This comes before the template's goal is asked for, because a birdhouse serves two goals:
    // three towards DUCK here, and one towards its own through the default below.
    if (type == BIRDHOUSE && goal == GoalType::DUCK) return 3;
    const auto* settings = GameModeSettings::GetSettings<Match3GameSettings>("Match3");
    if (settings->GetObstacleTemplate(type)->GetGoalType() != goal) return 0;
    switch (type) {
    case MAILBOX:
    case COOKIEJAR:
    case UFOLAUNCHER:
    case MAGICHAT:
    case CAULDRON:
    case SEEDBOX:
    case HONEYPOT:
        return Endless;
    case TEACUPSHELF:
    case SOIL:
        // Listed tiles take precedence over the rectangle: width 3 and height 2 without a list
        // give 6, while a list of four positions gives 4 whatever the size.
        return obstacle.TilePositions.empty() ? obstacle.Width * obstacle.Height
                                              : int(obstacle.TilePositions.size());
    case CUPBOARD:
        // These figures are what gets counted, not the hits needed: BlocksTest gives a cupboard 11
        // hits for 10 counted, and a bowling box 7 for 6.
        return 10;
    case DYNAMITEBOX:
        return 8;
    case BOWLINGBOX:
        return 6;
    case POTIONS:
    case LIGHTBULB:
    case MOLEBOX:
    case GUMMYMAKER:
        return 4;
    default:
        return 1;
    }
}

// How much of a goal's kind the level can ever give.
int Available(const LevelConfigFile& level, GoalType goal) {
    // The goal's name is read as a piece name. A goal that shares its name with an obstacle piece
    // has no limit once the level spawns such pieces at some rate.
    const bool isPiece = IsObstaclePiece(LevelConfigFile::GetPieceType(NameOf(goal)));
    if (isPiece && level.GetObstaclePieceSpawnRate() > 0) return Endless;
    int count = 0;
    for (const SpecifiedObstaclePosition& obstacle : level.Obstacles) {
        count += WorthOf(obstacle, goal);
        if (count >= Endless) return Endless;
    }
    // Jelly is counted by the tiles it has yet to cover. A board of 7 by 7 with 3 missing tiles
    // and 4 jellies leaves 49 - 3 - 4 = 42; with no jelly at all nothing can spread, so the answer
    // is 0.
    if (goal == GoalType::JELLY) // spreads from where it is
        return count > 0 ? level.Width * level.Height - int(level.MissingTiles.size()) - count : 0;
    for (const PieceInfoPtr& gem : level.GetAvailableGems()) {
        if (GoalsManager::GetPieceGoal(gem->PieceType) == goal) return Endless;
    }
    for (const SpecifiedPiecePosition& piece : level.SpecifiedPieces) {
        // The prefix test takes in each name that begins so, and such a piece adds two to
        // CRATE_GUMMY and nothing to another goal.
        if (piece.PieceType.starts_with("GUMMY_CONTAINER")) {
            count += goal == GoalType::CRATE_GUMMY ? 2 : 0;
        } else {
            count += GoalsManager::GetPieceGoal(piece.GetPieceType()) == goal;
        }
    }
    return count;
}

// A game is sound if the player reports no fault and nothing was logged at Error or above. The
// capture is made before the play, so that it holds the lines of the whole game.
void ExpectSoundGame(int number, const std::string& text = {}) {
    LogCapture log;
    EXPECT_EQ(LevelPlayer::Play(number, 1, text).fault, "");
    for (const LogCapture::Line& line : log.Lines()) EXPECT_LT(line.level, LogLevel::Error) << line.text;
}

// The levels are numbered through: area 1 has 1 to 15, area 10 has 136 to 150.
constexpr int Areas = 10, LevelsOfAnArea = 15;

class LevelsOfArea : public testing::TestWithParam<int> {};

}

TEST(LevelsTest, AskOnlyForWhatThereIs) {
    EXPECT_EQ(LastLevel(), Areas * LevelsOfAnArea);
    // HasLevel looks for the file itself, so a level added without raising the table's maximum
    // shows up here.
    EXPECT_FALSE(LoadLevelConfig::HasLevel("Match3", LastLevel() + 1))
        << "there are more levels than the table says";
    const int beginners = RequireTable<AreaDataContainer>("GameData/AreaData").AreaDataList[1].TotalLevels;
    const std::vector<int>& onceOnly = GameLevelsConfigDataAsset::Instance().ExcludedLevelIndices();
    for (int number = 1; number <= LastLevel(); number++) {
        SCOPED_TRACE("level " + std::to_string(number));
        const auto level = LoadLevelConfig::LoadLevel<LevelConfigFile>("Match3", number);
        ASSERT_NE(level, nullptr);
        if (number == 1) EXPECT_EQ(level->LevelName, "LEVEL1");
        EXPECT_EQ(level->FindUnknownNames(), std::vector<std::string>());
        // The equality works both ways: a beginner's level or one with a named tutorial must be in
        // the list, and no other level may be.
        EXPECT_EQ(Contains(onceOnly, number), number <= beginners || !level->TutorialGameInfo.Name.empty());
        for (const LevelGoal& goal : level->Goals) {
            // With 23 to be had, a goal of 20 leaves 3 and fails as a probable miscount. A goal of
            // 23 leaves 0 and passes, as does one of 17, which leaves 6. A negative rest fails
            // only the first check, so that one mistake gives one message.
            const int left = Available(*level, goal._goalType) - goal.Threshold();
            EXPECT_GE(left, 0) << NameOf(goal._goalType);
            EXPECT_TRUE(left <= 0 || left > Handful)
                << "a miscount: " << left << " " << NameOf(goal._goalType);
        }
    }
}

TEST_P(LevelsOfArea, CanBePlayedToTheirEnd) {
    const int area = GetParam();
    // Area 2 runs from (2 - 1) * 15 + 1 = 16 to 30.
    for (int number = (area - 1) * LevelsOfAnArea + 1; number <= area * LevelsOfAnArea; number++) {
        SCOPED_TRACE("level " + std::to_string(number));
        ExpectSoundGame(number);
    }

    SCOPED_TRACE("its bonus level");
    const auto bonus = LoadLevelConfig::LoadLevel<LevelConfigFile>("Match3", area, "Bonus");
    ASSERT_NE(bonus, nullptr);
    EXPECT_EQ(bonus->LevelDifficulty, LevelDifficulty::BONUS);
    EXPECT_NE(bonus->GetGoal(GoalType::COIN), nullptr) << "it could be lost";
    // The bonus level is handed over as text, since number 1 alone would name an ordinary level.
    // The ASSERT above has already shown that it can be loaded.
    ExpectSoundGame(1, *Assets::Text(LoadLevelConfig::GetLevelAddressableKey("Match3", area, "Bonus")));
}
// Range leaves out its end, so the areas are 1 to 10, each a test of its own.
INSTANTIATE_TEST_SUITE_P(LevelsTest, LevelsOfArea, testing::Range(1, Areas + 1));

// Whatever lies around the pieces that the lesson has laid out.
TEST(LevelsTest, TheLessonOfTheHelicopterMakesOne) {
    for (uint64_t seed = 1; seed <= 30; seed++) {
        // Each round needs a fresh world, and the one before has left its own standing; the last
        // is shut down after the loop. Seeding comes before the progress object and the scene are
        // made, so whatever they draw depends on the seed too.
        World::Shutdown();
        Random::Seed(seed);
        Instantiate(Assets::RequireTemplate("Boot/Progress"));
        // Has to be set before the scene is loaded, or the new player would get his first level.
        GameModeRuntimeManager::Instance().CustomLevelIndex = 4;
        Scenes::Load("Match3", LoadMode::Single);
        World::Steps(90);
        SkipTutorial();
        const Board& board = *Board::Instance();
        PlayMove({board.GetTile(4, 4), board.GetTile(3, 4)});
        World::Steps(40);
        // The whole board is searched, because the helicopter's place doesn't matter, only that
        // the swap has made one.
        EXPECT_TRUE(std::ranges::any_of(board.GetAllTiles(),
                                        [](const Tile* tile) {
                                            return tile->GetPiece() != nullptr &&
                                                   tile->GetPiece()->GetPieceType() == PieceType::HELICOPTER;
                                        }))
            << "seed " << seed;
    }
    World::Shutdown();
}

// In this game the towel frees a tile while he swaps, and a piece of his match falls into it.
TEST(LevelsTest, ThePlayerMovesAgainWhenTheBoardSpoilsHisMatch) {
    const std::string level = R"({ "Width": 6, "Height": 5, "TotalMoves": 4,
        "AvailableGems": ["BLUE", "GREEN", "YELLOW", "RED", "PURPLE"], "Goals": [{ "_goalType": 3, "_threshold": 99 }],
        "Obstacles": [{ "PositionY": 1, "ObstacleType": "ICEMACHINE", "Width": 6, "Height": 1, "Direction": "RIGHT" }] })";
    EXPECT_EQ(LevelPlayer::Play(1, 60, level).fault, "");
}

// Files that random changes have made of good ones.
TEST(LevelsTest, OddLevelsArePlayedAsFarAsTheyMakeSense) {
    // Each case has a name for the trace and the members that get pasted into one common level, so
    // that a failure points at those members.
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
        // The common part ends in a comma, so members must not be empty. Its gems include "NONE",
        // which means that each case also meets a colour that is none.
        const std::string level = std::string(R"({ "Width": 7, "Height": 7, "TotalMoves": 6,
            "AvailableGems": ["BLUE", "NONE", "GREEN", "YELLOW", "RED"], "Goals": [{ "_goalType": 3, "_threshold": 30 }], )") +
                                  members + "}";
        // Only the fault is checked. The captured lines aren't looked at, so a level may be
        // complained about in the log and still pass.
        EXPECT_EQ(LevelPlayer::Play(1, 3, level).fault, "");
    }
}
