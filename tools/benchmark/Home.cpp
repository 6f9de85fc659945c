/*
 * Gives the average cost of an undrawn step on the home page, with a new profile and, if one was
 * given, with a copy of it.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "engine/Scene/World.h"
#include "tools/benchmark/Benchmark.h"
#include "tools/benchmark/Game.h"

using namespace Snorb;

namespace {

Cost CostOfAStep(Game::Age age) {
    constexpr int Steps = 120; // with what comes only every second
    Game game(Game::Run::Headless, age);
    age == Game::Age::New ? EnterMenu(game.driver) : WaitForMenu(game.driver);
    // The least of 20 runs leaves out disturbed ones.
    return LeastOf(20, [] { return CostOf([] { World::Steps(Steps); }); }) / Steps;
}

const Benchmark home("Home", [] {
    Print("a step of the home page, not drawn (aim: below 0.15)", CostOfAStep(Game::Age::New));
    if (!GivenOptions().profile.empty()) Print("  with the old profile", CostOfAStep(Game::Age::Old));
});

}
