#include "app/Debug/MadeUpPlayer.h"
#include "common/Loading/LoadingManager.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/View/Drawing.h"
#include "tools/benchmark/Benchmark.h"
#include "tools/benchmark/Game.h"

#include <thread>

using namespace Snorb;

namespace {

// Watches the steps that a showcase takes. Drawing them all would take a quarter of an hour, so it has those drawn in
// which something opens or much is done, those that follow while pictures come in, and a few of the others.
class StepWatch {
public:
    StepWatch() {
        _watch = this;
        World::AddWork(World::Phase::Input, [] { _watch->_begin = Cost::SoFar(); });
        World::AddWork(World::Phase::Layout, [] { _watch->Choose(); });
        World::AddWork(World::Phase::End, [] { _watch->End(); });
    }

    Cost longest, longestLoading;

private:
    static constexpr double Much = 3, Busy = 8; // milliseconds

    void Choose() {
        constexpr int Every = 60;
        const size_t canvases = Canvas::InDrawOrder().size();
        const bool hasOpened = std::exchange(_canvases, canvases) < canvases;
        const Cost work = Cost::SoFar() - _begin;
        _isDrawn = hasOpened || _wasBusy || work.processor > Much || World::StepNumber() % Every == 0;
        Drawing::SetSkipped(!_isDrawn);
    }

    void End() {
        if (_isDrawn) FinishDrawing();
        const Cost cost = Cost::SoFar() - _begin;
        _wasBusy = cost.processor > Busy;
        const LoadingManager* loading = LoadingManager::Instance();
        const bool isLoading =
            loading == nullptr || loading->IsLoading() || loading->IsSceneLoaded("TitleScene");
        Cost& most = std::exchange(_wasLoading, isLoading) || isLoading ? longestLoading : longest;
        most = Most(most, cost);
    }

    static inline StepWatch* _watch = nullptr;
    Cost _begin;
    size_t _canvases = 0;
    bool _isDrawn = false, _wasBusy = false, _wasLoading = true;
};

struct Visit {
    const std::string* screen;
    Cost longest, longestLoading;
    double megabytes;
    int triesAlone = 0;
};

Visit Open(const std::string& screen) {
    const Showcase* showcase = Showcase::Find(screen);
    if (showcase == nullptr) throw Refused("There is no showcase called " + screen + ".");
    Game game(Game::Run::WithWindow);
    StepWatch watch;
    showcase->Open(game.driver);
    return {&screen, watch.longest, watch.longestLoading, Megabytes("VmHWM")};
}

// All are opened some at a time, which can only make them slower. Those that come out worst are then opened alone, and
// once more if they stay among the worst: a single step may have met a bad moment of the machine.
const Benchmark screens("Screens", [] {
    constexpr size_t Named = 6;
    constexpr int MostTriesAlone = 2;
    const std::vector<std::string> names =
        GivenOptions().screens.empty() ? Showcase::Names() : GivenOptions().screens;
    const int atOnce = std::max(int(std::thread::hardware_concurrency()) / 2, 1);
    std::vector<Visit> visits =
        InOwnProcesses<Visit>(names.size(), atOnce, [&](size_t i) { return Open(names[i]); });

    const auto worst = [&](size_t count) { return std::span(visits).first(std::min(count, visits.size())); };
    while (true) {
        std::ranges::sort(visits, std::greater(), [](const Visit& visit) { return visit.longest.wall; });
        Visit& visit = visits.front();
        if (visit.triesAlone++ == MostTriesAlone) break;
        const Visit alone = InOwnProcess<Visit>([&] { return Open(*visit.screen); });
        visit.longest = Least(visit.longest, alone.longest);
        visit.longestLoading = Least(visit.longestLoading, alone.longestLoading);
    }

    Print("the longest drawn step on the way to a page or dialog (aim: below 33)", visits.front().longest);
    for (const Visit& visit : worst(Named)) Print("  " + *visit.screen, visit.longest);
    Print("  of the middle one of " + std::to_string(visits.size()) + " screens",
          visits[visits.size() / 2].longest);
    Cost loading;
    for (const Visit& visit : visits) loading = Most(loading, visit.longestLoading);
    Print("the longest behind a loading screen", loading);
    const Visit& largest = *std::ranges::max_element(visits, {}, &Visit::megabytes);
    Print("most memory of any: " + *largest.screen + " (aim: below 300)", largest.megabytes, "MB");
});

}
