#include "app/Debug/MadeUpPlayer.h"
#include "app/Inventory/InventoryService.h"
#include "app/Inventory/ResourceService.h"
#include "app/Menu/MenuPages.h"
#include "common/Menu/MainMenuInputController.h"
#include "engine/App/Session.h"
#include "engine/Scene/World.h"
#include "engine/Store/ScratchProfile.h"
#include "engine/UI/ScrollView.h"
#include "engine/View/Drawing.h"
#include "tools/benchmark/Benchmark.h"

using namespace Snorb;

namespace {

double StepMilliseconds() {
    return BestMicroseconds(1, [] { World::Step(); }) / 1000;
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
    if (draws) Drawing::Start({.width = 540, .height = 960, .surface = Window::Surface::Offscreen});
    Drawing::SetSkipped(!draws);
    World::Steps(30);

    MainMenuInputController::Instance()->GoToPageImmediate(MenuPage::Collection);
    Print(draws ? "the same, drawn" : "opening it with all Snorbels owned (aim: below 50)",
          StepMilliseconds(), "ms");

    constexpr int Steps = 240;
    ScrollView& list = *driver.Wait("Index/Grid").GetComponent<ScrollView>();
    double slowest = 0;
    for (int step = 1; step <= Steps; step++) {
        list.SetNormalizedPosition({0, 1 - float(step) / Steps});
        slowest = std::max(slowest, StepMilliseconds());
    }
    Print(draws ? "the same, drawn" : "the slowest step while it scrolls to its end (aim: below 16)", slowest,
          "ms");
}

const Benchmark theIndex("Index", [] {
    Measure(false);
    Measure(true);
});

}
