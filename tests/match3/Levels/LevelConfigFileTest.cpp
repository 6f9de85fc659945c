/*
 * Feeds level files written as JSON to the loader and checks what the level makes of them:
 * defaults, names it does not know, the pieces for tiles and columns, goals, the summary and
 * mistakes that make it unplayable. The text goes in as an asset under the path of level 1 and is
 * read back the way the game loads a level, so the loader's own errors are tested too. Captured
 * log lines tell what was reported.
 */
#include "match3/Levels/LevelConfigFile.h"

#include "common/Loading/LoadLevelConfig.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Scene/World.h"

#include <gtest/gtest.h>

using namespace Match3;

class LevelConfigFileTest : public testing::Test {
protected:
    ~LevelConfigFileTest() override { World::Shutdown(); }

    // Each call puts its text under the same path before loading. The result is null if the text
    // cannot be read.
    std::unique_ptr<LevelConfigFile> TryRead(const std::string& text) {
        Assets::AddFile("Match3/Levels/Level1.qoconfig", text);
        return LoadLevelConfig::LoadLevel<LevelConfigFile>("Match3", 1);
    }
    // For texts that can be read, as the result is dereferenced unchecked. The next Read frees the
    // level before it, so references from earlier calls must not be used after it.
    LevelConfigFile& Read(const std::string& text) {
        level = TryRead(text);
        return *level;
    }
    static std::string NameOfPiece(const std::optional<PieceInfo>& piece) {
        return piece ? std::string(NameOf(piece->PieceType)) : "none";
    }

    std::unique_ptr<LevelConfigFile> level;
    LogCapture log;
};

TEST_F(LevelConfigFileTest, WhatAFileLeavesOutHasItsDefault) {
    const LevelConfigFile& level =
        Read(R"({ "TotalMoves": 7, "Goals": [{ "_goalType": 3, "_threshold": 5 }] })");
    EXPECT_EQ(level.LevelName, "MyLevel");
    // Width and height in one number: 5 * 100 + 5.
    EXPECT_EQ(level.Width * 100 + level.Height, 505);
    EXPECT_EQ(level.TotalMoves, 7);
    EXPECT_EQ(level.LevelDifficulty, LevelDifficulty::EASY);
    EXPECT_EQ(level.GetCoinColorType(), PieceType::NONE);
    EXPECT_EQ(level.GetObstaclePieceMaxPercentage(), 0.8f);
    EXPECT_EQ(level.TutorialGameInfo.DelayStartUntilTutorialStage, -1);
}

TEST_F(LevelConfigFileTest, UnknownNamesAreLeftOut) {
    LevelConfigFile& level = Read(R"({
        "AvailableGems": ["blue", "Red", "rainbow", "purple", "99"], "CoinColorType": "gold",
        "Obstacles": [
            { "PositionX": 1, "PositionY": 2, "ObstacleType": "wall" },
            { "PositionX": 1, "PositionY": 2, "ObstacleType": "HELPER" },
            { "PositionX": 1, "PositionY": 2, "ObstacleType": "crate_2", "HitsRemaining": 0, "Direction": "up",
              "ColorType": "red", "IgnoreColorTypes": ["BLUE", "sky"] }],
        "SpecifiedPieces": [{ "PieceType": "POUCH", "ExtraDetails": ["BOMB", "bang"] }],
        "Goals": [{ "_splitObstaclePieceColorGoalInfos": [{ "SplitColorType": "pink" }] }] })");
    std::string gems;
    for (const PieceInfoPtr& gem : level.GetAvailableGems())
        gems += std::string(NameOf(gem->PieceType)) + " ";
    // Upper and lower case do not matter. A number in quotes is no name either, so \"99\" goes the
    // same way as \"rainbow\".
    EXPECT_EQ(gems, "BLUE RED PURPLE ");
    EXPECT_EQ(level.GetCoinColorType(), PieceType::NONE);

    const std::vector<ObstacleInfo> obstacles = level.GetObstacles(1, 2);
    // Three obstacles are written for this tile, but wall and HELPER are not among those it gets.
    ASSERT_EQ(obstacles.size(), 1u);
    EXPECT_EQ(obstacles[0].ObstacleType, ObstacleType::CRATE_2);
    // The file says 0 hits; an obstacle gets at least one.
    EXPECT_EQ(obstacles[0].HitsRemaining, 1);
    EXPECT_EQ(obstacles[0].Direction, Directions::UP);
    EXPECT_EQ(obstacles[0].IgnoreColorTypes, std::vector{PieceType::BLUE});
    // The place in the file's list, counted with the two that were left out.
    EXPECT_EQ(obstacles[0].Index, 2);
    EXPECT_TRUE(log.Has("Error parsing obstable type: wall"));
    // HELPER is not reported, although it was left out above. The order is that in which the level
    // is searched, not that of the file.
    EXPECT_EQ(level.FindUnknownNames(),
              (std::vector<std::string>{"gold", "rainbow", "99", "bang", "wall", "sky", "pink"}));
}

TEST_F(LevelConfigFileTest, ScriptedPiecesComeInOrder) {
    const char* const pieces = R"("Pieces": [{ "PieceType": "RED" }, { "PieceType": "BOMB" }])";
    struct Case {
        const char* flags;
        std::string expected;
    };
    // Two pieces and three requests: the third finds nothing, or with LoopSpawn begins again at
    // RED.
    for (const Case& c : {Case{"", "RED BOMB none "}, Case{R"("LoopSpawn": true,)", "RED BOMB RED "}}) {
        LevelConfigFile& level =
            Read(std::string(R"({ "ColumnSpecifiedPieces": [{ "Column": 2, )") + c.flags + pieces + "}] }");
        // The second round must give the same as the first, which it does only if the reset takes
        // the column back to its first piece.
        for (int i = 0; i < 2; i++) { // anew for each board
            std::string got;
            for (int j = 0; j < 3; j++) got += NameOfPiece(level.GetSpecifiedColumnPiece(2, -1)) + " ";
            EXPECT_EQ(got, c.expected);
            level.ResetColumnSpecifiedPieces();
        }
        // A column that the file does not mention has no scripted piece.
        EXPECT_FALSE(level.GetSpecifiedColumnPiece(1, -1));
    }
    LevelConfigFile& mixed =
        Read(std::string(R"({ "ColumnSpecifiedPieces": [{ "LoopSpawn": true, "RandomizeOrder": true, )") +
             pieces + "}] }");
    std::set<std::string> seen;
    // No Column is given, so the pieces belong to column 0. Forty requests leave room for both to
    // turn up in whatever order they come.
    for (int i = 0; i < 40; i++) seen.insert(NameOfPiece(mixed.GetSpecifiedColumnPiece(0, -1)));
    EXPECT_EQ(seen, (std::set<std::string>{"BOMB", "RED"}));
}

TEST_F(LevelConfigFileTest, ATileTakesFromTheNearestSpawnerAboveIt) {
    LevelConfigFile& level = Read(R"({
        "SpecifiedPieces": [{ "PositionX": 2, "PositionY": 0, "PieceType": "VASE" }],
        "OnBoardPieceSpawners": [{ "PositionX": 0, "PositionY": 5 }, { "PositionX": 2, "PositionY": 3 }],
        "ColumnSpecifiedPieces": [
            { "Column": 2, "Pieces": [{ "PieceType": "BLUE" }] },
            { "Column": 2, "Row": 5, "Pieces": [{ "PieceType": "RED" }] },
            { "Column": 2, "Row": 3, "Pieces": [{ "PieceType": "GREEN" }] }] })");
    // A piece set for the tile itself goes before what any spawner would bring.
    EXPECT_EQ(NameOfPiece(level.GetSpecifiedPiece(2, 0)), "VASE");
    // Rows 3 and 5 both lie above row 1, and the nearer one wins. Above row 4 there is only row 5,
    // and above row 6 nothing, so that tile takes the entry without a Row.
    EXPECT_EQ(NameOfPiece(level.GetSpecifiedPiece(2, 1)), "GREEN");
    EXPECT_EQ(NameOfPiece(level.GetSpecifiedPiece(2, 4)), "RED");
    EXPECT_EQ(NameOfPiece(level.GetSpecifiedPiece(2, 6)), "BLUE");
}

TEST_F(LevelConfigFileTest, SpawnersBringWhatTheGoalsNeed) {
    struct Case {
        const char* goals;
        std::string expected;
    };
    // Each unit of goal 28 takes three off goal 15: 10 - 3 * 3 leaves 1 DUCK, and 9 - 3 * 3 leaves
    // none. The huge threshold times three is 4294967298, which in 32 bits would wrap to 2 and
    // wrongly leave 7. Goal 43 is listed by its split colours, 5 and 4.
    const Case cases[] = {
        {R"({ "_goalType": 3, "_threshold": 9 }, { "_goalType": 8, "_threshold": 4 })",
         ""}, // no obstacle pieces
        {R"({ "_goalType": 17, "_threshold": 6 })", "VASE,NONE 6;"},
        {R"({ "_goalType": 15, "_threshold": 10 }, { "_goalType": 28, "_threshold": 3 })", "DUCK,NONE 1;"},
        {R"({ "_goalType": 15, "_threshold": 9 }, { "_goalType": 28, "_threshold": 3 })", ""},
        {R"({ "_goalType": 15, "_threshold": 9 }, { "_goalType": 28, "_threshold": 1431655766 })", ""},
        {R"({ "_goalType": 43, "_threshold": 9, "_colorPieceType": "DISCO", "_splitObstaclePieceColorGoalInfos": [
              { "SplitColorType": "RED", "SplitThreshold": 5 }, { "SplitColorType": "BLUE", "SplitThreshold": 4 }] })",
         "SOAP,RED 5;SOAP,BLUE 4;"},
    };
    for (const Case& c : cases) {
        std::string got;
        for (const auto& [piece, count] :
             Read(std::string(R"({ "Goals": [)") + c.goals + "] }").GetObstaclePieceGoalCounts()) {
            got += std::string(NameOf(piece.PieceType)) + "," + std::string(NameOf(piece.ColorType)) + " " +
                   std::to_string(count) + ";";
        }
        EXPECT_EQ(got, c.expected) << c.goals;
    }
}

TEST_F(LevelConfigFileTest, ASplitGoalAsksForTheSumOfItsParts) {
    const LevelConfigFile& level =
        Read(R"({ "Goals": [{ "_goalType": 43, "_threshold": 10, "_colorPieceType": "DISCO",
        "_splitObstaclePieceColorGoalInfos": [{ "SplitColorType": "RED", "SplitThreshold": 4 },
                                              { "SplitColorType": "BLUE", "SplitThreshold": 4 }] }] })");
    // The file says 10, but the parts 4 + 4 make 8. Asked three times, the goal must keep its
    // answer and log the mismatch once.
    for (int i = 0; i < 3; i++) EXPECT_EQ(level.Goals[0].Threshold(), 8);
    EXPECT_EQ(log.Lines().size(), 1u);
}

TEST_F(LevelConfigFileTest, ASummaryCountsWhatThereIs) {
    // 4 x 3 gives the 12 tiles, and the 2 x 3 treasure map its 6 bottles. Names differing only in
    // case are counted together, so vase and VASE make 2. The unknown wall is counted as well,
    // under its own name.
    const LevelConfigFile& level = Read(R"({
        "LevelName": "Garden", "Width": 4, "Height": 3, "TotalMoves": 20, "LevelDifficulty": 2,
        "AvailableGems": ["blue", "RED"], "MissingTiles": [{}],
        "SpecifiedPieces": [{ "PieceType": "vase" }, { "PieceType": "soap", "ColorType": "red" }, { "PieceType": "VASE" }],
        "Obstacles": [{ "ObstacleType": "mailbox" }, { "ObstacleType": "JELLY" }, { "ObstacleType": "wall" },
                      { "ObstacleType": "TREASUREMAP", "Width": 2, "Height": 3 }],
        "Goals": [{ "_goalType": 43, "_threshold": 9, "_colorPieceType": "red" }] })");
    EXPECT_EQ(level.Summarize(), R"(Garden

Num Total Tiles: 12
Total Moves: 20
Level Difficulty: MEDIUM
Available Gems: [BLUE, RED, ]
Missing Tile Count: 1
Num Playable Tiles: 10
Expected Goal Target For Jelly: 9
Expected Treasure Bottles for Treasure Maps: 6

Total Specified Pieces: 3
Starting Specified Pieces Breakdown: [
    VASE | NONE: 2
    SOAP | RED: 1
]

Total Starting Obstacles: 4
Starting Obstacles Breakdown: [
    MAILBOX | NONE: 1
    JELLY | NONE: 1
    WALL | NONE: 1
    TREASUREMAP | NONE: 1
]

Goals: [
    Type: SOAP | Color: RED | Threshold: 9
])");
}

TEST_F(LevelConfigFileTest, WhatNobodyCanPlayIsNamed) {
    struct Case {
        const char *name, *text;
        const char* mistake; // none: the file can't even be read
    };
    // A null mistake stands for a text that gives no level, an empty one for a level without
    // mistakes. The first mistake found is the one named: several of these levels have no goal
    // either, yet it is their size or moves that is reported. Three equal pieces in a row within a
    // looping column are refused, while two and another pass.
    const Case cases[] = {
        {"empty", "", nullptr},
        {"cut off", R"({ "Width": 7, "Goals": [{ "_goal)", nullptr},
        {"a list", "[1, 2]", nullptr},
        {"wrong type", R"({ "Width": "wide" })", nullptr},
        {"wrong type inside", R"({ "Goals": [{ "_threshold": [] }] })", nullptr},
        {"deep", "", nullptr}, // see below
        {"no tiles", R"({ "Width": 0 })", "the board is 0 x 5 tiles; it must have from 1 x 1 to 9 x 10"},
        {"too wide", R"({ "Width": 1000 })",
         "the board is 1000 x 5 tiles; it must have from 1 x 1 to 9 x 10"},
        {"negative", R"({ "Height": -3 })", "the board is 5 x -3 tiles; it must have from 1 x 1 to 9 x 10"},
        {"no moves", R"({ "TotalMoves": 0 })", "it gives 0 moves"},
        {"nothing but holes", R"({ "Width": 1, "Height": 1, "MissingTiles": [{}] })",
         "all its tiles are missing"},
        {"unknown goal", R"({ "Goals": [{ "_goalType": 99, "_threshold": 1 }] })",
         "there is no goal of the type 99"},
        {"huge obstacle", R"({ "Obstacles": [{ "ObstacleType": "SOIL", "Width": 20000, "Height": 20000 }] })",
         "its SOIL of 20000 x 20000 tiles is larger than the board"},
        {"no goal", "{}", "it has no goal"},
        {"one colour", R"({ "AvailableGems": ["RED", "red", "VASE"], "Goals": [{ "_goalType": 2 }] })",
         "it has only one colour, which would match for ever"},
        {"three alike by turns", R"({ "ColumnSpecifiedPieces": [{ "Column": 2, "LoopSpawn": true,
              "Pieces": [{ "PieceType": "RED" }, { "PieceType": "RED" }, { "PieceType": "RED" },
                         { "PieceType": "BLUE" }, { "PieceType": "BLUE" }, { "PieceType": "BLUE" }] }],
              "Goals": [{ "_goalType": 3 }] })",
         "what falls into its column 2 would match for ever"},
        {"two alike and another",
         R"({ "ColumnSpecifiedPieces": [{ "LoopSpawn": true, "Pieces": [{ "PieceType": "RED" },
              { "PieceType": "RED" }, { "PieceType": "BLUE" }] }], "Goals": [{ "_goalType": 3 }] })",
         ""},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        // Only the lines of this case may count below.
        log.Clear();
        // 200000 open brackets: a reader that calls itself for each level of nesting could run out
        // of stack here, and must give up with an error before that.
        const std::string deep = R"({ "Goals": )" + std::string(200000, '[');
        // Compared as a string, since == on two char pointers would compare addresses.
        const auto level = TryRead(c.name == std::string("deep") ? deep : c.text);
        if (c.mistake == nullptr) {
            EXPECT_EQ(level, nullptr);
            // One line for each unreadable file, and it must begin with the path so that the file
            // can be found.
            ASSERT_EQ(log.Lines().size(), 1u);
            EXPECT_TRUE(log.Lines()[0].text.starts_with("Match3/Levels/Level1.qoconfig:"))
                << log.Lines()[0].text;
        } else {
            ASSERT_NE(level, nullptr);
            // The largest board is handed in by the caller, here 9 x 10, the size that the
            // messages above quote.
            EXPECT_EQ(level->FindMistake({9, 10}), c.mistake);
        }
    }
}
