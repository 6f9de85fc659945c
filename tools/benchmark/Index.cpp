/*
 * Measures how long the page with the collection takes to open and to scroll from one end to the
 * other, first without a window and then drawn. Each run builds its own game, owns everything and
 * settles before the page is opened. The times are processor time of single steps.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "app/Navigation/MenuPages.h"
#include "common/Menu/MainMenuInputController.h"
#include "engine/Graphics/Sprites.h"
#include "engine/Scene/World.h"
#include "engine/UI/Widgets/ScrollView.h"
#include "engine/View/Drawing.h"
#include "tools/benchmark/Benchmark.h"
#include "tools/benchmark/Game.h"

using namespace Snorb;

namespace {

// Of this thread alone: where there is no graphics card, other threads do its work.
double StepMilliseconds() {
    return CostOf(World::Step).processor;
}

void Measure(bool draws) {
    Game game(draws ? Game::Run::WithWindow : Game::Run::Headless);
    Driver& driver = game.driver;
    EnterMenu(driver);
    game.OwnAllSnorbels();
    Drawing::SetSkipped(!draws);
    World::Steps(30);

    MainMenuInputController::Instance()->GoToPageImmediate(MenuPage::Collection);
    Print(draws ? "opening it, with loading and drawing"
                : "opening it with all Snorbels owned (aim: below 33)",
          StepMilliseconds(), "ms");

    constexpr int Steps = 240;
    ScrollView& list = *driver.Wait("Index/Grid").GetComponent<ScrollView>();
    std::vector<double> times;
    double mostLoaded = 0;
    for (int step = 1; step <= Steps; step++) {
        // The position goes from just below 1 at the first step to 0 at step 240.
        list.SetNormalizedPosition({0, 1 - float(step) / Steps});
        const double before = double(SpritePage::BytesInUse());
        times.push_back(StepMilliseconds());
        // This is the growth within one step. As doubles, a step that frees more than it loads
        // gives a negative number, which the maximum passes over.
        mostLoaded = std::max(mostLoaded, double(SpritePage::BytesInUse()) - before);
    }
    // Sorted, the last is the slowest and the one at index 120 the middle.
    std::ranges::sort(times);
    Print(draws ? "the slowest step, with loading and drawing"
                : "the slowest step while it scrolls to its end (aim: below 16)",
          times.back(), "ms");
    if (!draws) return;
    // On a busy machine these two say more than the slowest step.
    Print("the middle step, with loading and drawing", times[Steps / 2], "ms");
    Print("the most pictures that one step takes in", mostLoaded / 1024, "KB");
}

const Benchmark theIndex("Index", [] {
    Measure(false);
    Measure(true);
});

}
