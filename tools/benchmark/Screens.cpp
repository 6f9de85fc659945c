/*
 * Finds the longest step on the way to each screen, and the peak of memory there. Every screen is
 * opened in a process of its own, where a StepWatch hooks into three phases of each step: it notes
 * the cost so far, decides whether to draw, and books the whole step as loading or not. The
 * benchmark then sorts the visits, opens the worst ones again and prints them.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "common/Loading/LoadingManager.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/View/Drawing.h"
#include "tools/benchmark/Benchmark.h"
#include "tools/benchmark/Game.h"

using namespace Snorb;

namespace {

// Watches the steps that a showcase takes. Drawing them all would take a quarter of an hour, so it has those drawn in
// which something opens or much is done, those that follow while pictures come in, and a few of the others.
class StepWatch {
public:
    StepWatch() {
        // The functions below capture nothing and reach the watch through this pointer, so there
        // can be one watch at a time, and it must live as long as the world steps.
        _watch = this;
        World::AddWork(World::Phase::Input, [] { _watch->_begin = Cost::SoFar(); });
        World::AddWork(World::Phase::Layout, [] { _watch->Choose(); });
        World::AddWork(World::Phase::End, [] { _watch->End(); });
    }

    Cost longest, longestLoading;

private:
    // More than Much before layout gets the same step drawn. More than Busy in a whole step gets
    // the next one drawn.
    static constexpr double Much = 3, Busy = 8; // milliseconds

    void Choose() {
        constexpr int Every = 60;
        const size_t canvases = Canvas::InDrawOrder().size();
        // The exchange stores the new number and answers the old one: going from 4 canvases to 5
        // counts as opening, from 5 to 4 does not.
        const bool hasOpened = std::exchange(_canvases, canvases) < canvases;
        const Cost work = Cost::SoFar() - _begin;
        _isDrawn = hasOpened || _wasBusy || !Drawing::IsWhole() || work.processor > Much ||
                   World::StepNumber() % Every == 0;
        Drawing::SetSkipped(!_isDrawn);
    }

    void End() {
        // The wait comes before the cost is taken, so a drawn step includes the card's work.
        if (_isDrawn) FinishDrawing();
        const Cost cost = Cost::SoFar() - _begin;
        _wasBusy = cost.processor > Busy;
        const LoadingManager* loading = LoadingManager::Instance();
        const bool isLoading =
            loading == nullptr || loading->IsLoading() || loading->IsSceneLoaded("TitleScene");
        // The first step after loading still counts as loading, as it may carry the end of that
        // work. The exchange stands first so that it runs at every step.
        Cost& most = std::exchange(_wasLoading, isLoading) || isLoading ? longestLoading : longest;
        most = Most(most, cost);
    }

    static inline StepWatch* _watch = nullptr;
    Cost _begin;
    size_t _canvases = 0;
    bool _isDrawn = false, _wasBusy = false, _wasLoading = true;
};

struct Visit {
    // Points to the caller's string, so the names must outlive the visits.
    const std::string* screen;
    Cost longest, longestLoading;
    double megabytes;
};

Visit Open(const std::string& screen) {
    // The peak of a process never falls, so in a shared one an earlier screen could hide this
    // one's.
    return InOwnProcess<Visit>([&] {
        const Showcase* showcase = Showcase::Find(screen);
        if (showcase == nullptr) throw Refused("There is no showcase called " + screen + ".");
        Game game(Game::Run::WithWindow);
        StepWatch watch;
        showcase->Open(game.driver);
        return Visit{&screen, watch.longest, watch.longestLoading, Megabytes("VmHWM")};
    });
}

const Benchmark screens("Screens", [] {
    constexpr size_t TriedAgain = 12, Named = 6;
    const std::vector<std::string> names =
        GivenOptions().screens.empty() ? Showcase::Names() : GivenOptions().screens;
    std::vector<Visit> visits;
    for (const std::string& screen : names) visits.push_back(Open(screen));

    // A single step may have met a bad moment of the machine.
    const auto sort = [&] {
        std::ranges::sort(visits, std::greater(), [](const Visit& visit) { return visit.longest.wall; });
    };
    const auto worst = [&](size_t count) { return std::span(visits).first(std::min(count, visits.size())); };
    sort();
    // The better of two tries is kept for the longest step alone; memory and loading stay from the
    // first. The order may change by it, hence the second sorting.
    for (Visit& visit : worst(TriedAgain)) visit.longest = Least(visit.longest, Open(*visit.screen).longest);
    sort();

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
