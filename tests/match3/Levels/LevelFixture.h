/*
 * Gives tests a running Match3 scene that moves on only by World steps. The constructor fixes the
 * clock and the random seed before it creates the progress object, so each test begins alike.
 * Start then writes a level file, loads the scene and steps until play can begin. The static
 * helpers dereference the game's singletons unchecked, so call them only once the scene is loaded.
 */
#pragma once
#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/Progression/InGameStats.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/Time/Clock.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Pieces/Piece.h"

#include <gtest/gtest.h>

namespace Match3 {

// A level as the player gets it: the real scene with everything in it.
class LevelTest : public testing::Test {
protected:
    LevelTest() {
        Clock::DriveBySteps(DateTime(2026, 1, 1, 12, 0, 0));
        Random::Seed(1);
        Instantiate(Assets::RequireTemplate("Boot/Progress")); // a new player
    }
    ~LevelTest() override { World::Shutdown(); }

    // Until the player may move. Goals and more are members of the level file.
    void Start(const std::string& goals, const std::string& more = "") {
        // The goals go inside the array's brackets; more is pasted behind them and must bring its
        // own leading comma when it isn't empty.
        Assets::AddFile(
            "Match3/Levels/Level1.qoconfig",
            R"({ "Width": 7, "Height": 7, "AvailableGems": ["BLUE", "GREEN", "YELLOW", "RED", "PURPLE"],
                             "Goals": [)" +
                goals + "]" + more + "}");
        Load();
        World::Steps(90);
        // A failed ASSERT leaves only Start; the test that called it runs on.
        ASSERT_TRUE(Mode().IsLoaded());
    }
    void Load() {
        Scenes::Load("Match3", LoadMode::Single);
        World::Steps(3);
    }

    static GameModeMatch3& Mode() { return *GameModeMatch3::Instance(); }
    static void Count(GoalType goal, int amount, PieceType color = PieceType::NONE) {
        GoalsManager::Instance()->Increment(goal, color, amount);
        World::Step();
    }
    static StatsCache& Stats() { return InGameStats::Instance()->StatsCache(); }
    static int CountPieces(PieceType type) {
        int count = 0;
        // Tiles may be empty, hence the null test; each comparison adds 0 or 1.
        for (const Tile* tile : Board::Instance()->GetAllTiles())
            count += tile->GetPiece() != nullptr && tile->GetPiece()->GetPieceType() == type;
        return count;
    }

    LogCapture log;
};

}
