#include "tools/benchmark/Benchmark.h"

#include "common/GameModes/GameModeRuntimeManager.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Random.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/Time/Clock.h"
#include "match3/Debug/LevelPlayer.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Input/MoveChooser.h"

using namespace Match3;

namespace {

constexpr int BusiestLevel = 45;

// The average step from the first move to the last, with all that stands round the board.
double MicrosecondsOfAStep(int level) {
    Random::Seed(1);
    Clock::DriveBySteps(DateTime(2026, 1, 1, 12, 0, 0));
    Instantiate(Assets::RequireTemplate("Boot/Progress"));
    GameModeRuntimeManager::Instance().CustomLevelIndex = level;
    Scenes::Load("Match3", LoadMode::Single);
    World::Steps(200);

    constexpr int StepsAtOnce = 20, MostSteps = 20000;
    RandomSource chance(1);
    const GameModeMatch3& mode = *GameModeMatch3::Instance();
    double total = 0;
    int steps = 0;
    for (; steps < MostSteps && mode.HasMovesRemaining() && mode.HasGoalsRemaining(); steps += StepsAtOnce) {
        if (LevelPlayer::IsPlayersTurn()) LevelPlayer::Touch(MoveChooser::Choose(chance));
        total += BestMicroseconds(1, [] { World::Steps(StepsAtOnce); });
    }
    World::Shutdown();
    return total / steps;
}

const Benchmark level("The busiest level", [] {
    double best = MicrosecondsOfAStep(BusiestLevel);
    for (int again = 0; again < 4; again++) best = std::min(best, MicrosecondsOfAStep(BusiestLevel));
    Print("one step while it is played, on average (aim: below 150)", best, "us");
});

}
