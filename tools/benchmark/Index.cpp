#include "app/Debug/MadeUpPlayer.h"
#include "app/Inventory/InventoryService.h"
#include "app/Inventory/ResourceService.h"
#include "app/Menu/MenuPages.h"
#include "common/Menu/MainMenuInputController.h"
#include "engine/App/Session.h"
#include "engine/Graphics/Sprites.h"
#include "engine/Scene/World.h"
#include "engine/Store/ScratchProfile.h"
#include "engine/UI/Widgets/ScrollView.h"
#include "engine/View/Drawing.h"
#include "tools/benchmark/Benchmark.h"

#include <ctime>

using namespace Snorb;

namespace {

// Of this thread alone: where there is no graphics card, other threads do its work.
double StepMilliseconds() {
    timespec before, after;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &before);
    World::Step();
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &after);
    return double(after.tv_sec - before.tv_sec) * 1e3 + double(after.tv_nsec - before.tv_nsec) / 1e6;
}

void Measure(bool draws) {
    const ScratchProfile profile;
    Session session({.profile = profile.Folder(), .headless = true, .seed = 1}, "Boot");
    Driver driver(session);
    EnterMenu(driver);
    const ResourceService& resources = Container::App().Get<ResourceService>();
    for (const CharacterResource* character : resources.GetCharacters(CharacterSource::All))
        Container::App().Get<InventoryService>().DebugAddPurchasedSnorb(
            character->Name, CharacterSource::PermanentStore, true);
    driver.Steps(400); // the new score is shown and reported
    if (draws) Drawing::Start({.width = 540, .height = 960, .surface = Window::Surface::Offscreen});
    Drawing::SetSkipped(!draws);
    World::Steps(30);

    MainMenuInputController::Instance()->GoToPageImmediate(MenuPage::Collection);
    Print(draws ? "opening it, with loading and drawing"
                : "opening it with all Snorbels owned (aim: below 50)",
          StepMilliseconds(), "ms");

    constexpr int Steps = 240;
    ScrollView& list = *driver.Wait("Index/Grid").GetComponent<ScrollView>();
    std::vector<double> times;
    double mostLoaded = 0;
    for (int step = 1; step <= Steps; step++) {
        list.SetNormalizedPosition({0, 1 - float(step) / Steps});
        const double before = double(SpritePage::BytesInUse());
        times.push_back(StepMilliseconds());
        mostLoaded = std::max(mostLoaded, double(SpritePage::BytesInUse()) - before);
    }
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
