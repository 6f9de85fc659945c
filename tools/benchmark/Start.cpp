/*
 * Measures how long the game takes from launch to its first drawn frame with a control in it. A
 * start can be seen just once per process, so each of the five rounds runs in a child process of
 * its own, and the least is printed.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "engine/Journeys/Sight.h"
#include "engine/Scene/World.h"
#include "engine/View/Drawing.h"
#include "tools/benchmark/Benchmark.h"
#include "tools/benchmark/Game.h"

using namespace Snorb;

namespace {

// Until the button can really be pressed: what is seen of it through a dissolve does not count.
Cost UntilFirstButton(Game::Age age, int levelsWon) {
    // Set back by the processor time spent before main: with 500 ms now and a launch of 20,
    // counting begins at 480.
    const Cost begin = Cost::SoFar() - Cost{GivenOptions().launch, GivenOptions().launch};
    Game game(Game::Run::Live, age);
    if (levelsWon > 0) MakePlayer(levelsWon);
    while (Sight::Controls().empty()) game.driver.Steps(1);
    Drawing::SetSkipped(false);
    World::Step();
    FinishDrawing();
    return Cost::SoFar() - begin;
}

void Measure(const char* what, Game::Age age, int levelsWon = 0) {
    Print(what,
          LeastOf(5, [&] { return InOwnProcess<Cost>([&] { return UntilFirstButton(age, levelsWon); }); }));
}

const Benchmark start("Start", [] {
    Measure("to the first frame with a button, new profile (aim: below 1000)", Game::Age::New);
    Measure("  with every feature open", Game::Age::New, SomeWayIn);
    if (!GivenOptions().profile.empty()) Measure("  with the old profile", Game::Age::Old);
});

}
