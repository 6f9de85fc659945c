/*
 * Plays four levels until the moves or the goals run out, and reports the average step of the
 * costliest. Fixed seeds and a clock driven by steps make each try at a level play alike, so the
 * least of three tries compares the same work.
 */
#include "tools/benchmark/Benchmark.h"

#include "app/Debug/MoveChooser.h"
#include "common/GameModes/GameModeRuntimeManager.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Random.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/Time/Clock.h"
#include "match3/GameMode/GameModeMatch3.h"

using namespace Snorb;

namespace {

constexpr int BusiestLevels[] = {6, 45, 90, 146};

// The average step from the first move to the last, with all that stands round the board.
Cost CostOfAStep(int level) {
    Random::Seed(1);
    Clock::DriveBySteps(DateTime(2026, 1, 1, 12, 0, 0));
    Instantiate(Assets::RequireTemplate("Boot/Progress"));
    GameModeRuntimeManager::Instance().CustomLevelIndex = level;
    Scenes::Load("Match3", LoadMode::Single);
    // Loading and the start of the level are not counted.
    World::Steps(200);

    constexpr int StepsAtOnce = 20, MostSteps = 20000;
    RandomSource chance(1);
    const GameModeMatch3& mode = *GameModeMatch3::Instance();
    Cost total;
    int steps = 0;
    for (; steps < MostSteps && mode.HasMovesRemaining() && mode.HasGoalsRemaining(); steps += StepsAtOnce) {
        // Choosing and playing the move stay outside the measured part.
        if (IsPlayersTurn()) PlayMove(MoveChooser::Choose(chance));
        // Whether the game is over is asked only every 20 steps, so the count grows in twenties.
        total = total + CostOf([] { World::Steps(StepsAtOnce); });
    }
    World::Shutdown();
    return total / steps;
}

const Benchmark level("Level", [] {
    Cost most;
    for (const int level : BusiestLevels)
        most = Most(most, LeastOf(3, [level] { return CostOfAStep(level); }));
    Print("a step of the busiest board, on average (aim: below 0.15)", most);
});

}
