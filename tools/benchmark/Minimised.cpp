/*
 * Runs the main loop while a second thread reports the window as minimised, lets it settle for a
 * second and then counts processor time for three. The threads share two atomics: the count of
 * steps, and the flag that ends the loop.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "engine/Scene/World.h"
#include "tools/benchmark/Benchmark.h"
#include "tools/benchmark/Game.h"

#include <SDL2/SDL.h>
#include <thread>

using namespace Snorb;

namespace {

void Report(SDL_WindowEventID what) {
    SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = uint8_t(what)}};
    SDL_PushEvent(&event);
}

// The real main loop with its sound, on the home page. All threads count.
const Benchmark minimised("Minimised", [] {
    constexpr std::chrono::seconds Settling(1), Span(3);
    Game game(Game::Run::Live);
    EnterMenu(game.driver);

    std::atomic<int> steps = 0;
    std::atomic<bool> isOver = false;
    std::jthread desktop([&] {
        Report(SDL_WINDOWEVENT_MINIMIZED);
        std::this_thread::sleep_for(Settling);
        // This clock counts processor time, not the time that passes: 0.06 seconds used in a span
        // of 3 make 2 percent.
        const std::clock_t before = std::clock();
        steps = 0;
        std::this_thread::sleep_for(Span);
        const double seconds = double(std::clock() - before) / CLOCKS_PER_SEC;
        Print("processor while the window is minimised (aim: below 2)", 100 * seconds / Span.count(),
              "% of a core");
        Print("  steps meanwhile", steps, "");
        isOver = true;
        // Sent after the flag is set, so a loop that this event wakes finds that it is over.
        Report(SDL_WINDOWEVENT_RESTORED);
    });
    while (!isOver && game.session.Step()) steps++;
});

}
