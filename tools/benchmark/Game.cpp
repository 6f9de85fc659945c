/*
 * Gives the other benchmarks their offscreen window, a way to wait for the card, and a whole game
 * on a scratch profile. The members of Game are built in the order of their declaration: the
 * profile's folder exists before Prepare fills it, and Prepare has the window open before the
 * session starts.
 */
#include "tools/benchmark/Game.h"

#include "engine/View/Drawing.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "tools/benchmark/Benchmark.h"

#include <SDL2/SDL.h>
#include <filesystem>

using namespace Snorb;

bool OpenWindow() {
    return Drawing::Start({.width = 540, .height = 960, .surface = Window::Surface::Offscreen});
}

SDL_Renderer* FindRenderer() {
    // SDL counts window ids upwards, so the open window need not have the first one. The lowest id
    // in use wins.
    for (uint32_t id = 1; id < 1000; id++) {
        if (SDL_Window* window = SDL_GetWindowFromID(id)) return SDL_GetRenderer(window);
    }
    return nullptr;
}

void FinishDrawing() {
    uint32_t pixel;
    const SDL_Rect place{0, 0, 1, 1};
    // Reading a pixel back can't end before the queued drawing has. Its value is dropped, and 4 is
    // the bytes in its single row.
    SDL_RenderReadPixels(FindRenderer(), &place, SDL_PIXELFORMAT_ARGB8888, &pixel, 4);
}

static AppOptions Prepare(const std::string& folder, Game::Run run, Game::Age age) {
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    if (run != Game::Run::Headless && !OpenWindow()) throw Refused("Nothing here can draw.");
    Drawing::SetWatched(true);
    AppOptions options{.profile = folder, .headless = run != Game::Run::Live, .seed = 1};
    if (age == Game::Age::New) return options;
    std::filesystem::copy(GivenOptions().profile, folder, std::filesystem::copy_options::recursive);
    // With 30 days the game starts on 31 January at 8:00.
    options.now = DateTime(2026, 1, 1, 8, 0, 0) + TimeSpan::FromDays(GivenOptions().days);
    return options;
}

Game::Game(Run run, Age age) : session(Prepare(profile.Folder(), run, age), "Boot") {}

void Game::OwnAllSnorbels() {
    const ResourceService& resources = Container::App().Get<ResourceService>();
    for (const CharacterResource* character : resources.GetCharacters(CharacterSource::All))
        Container::App().Get<InventoryService>().DebugAddPurchasedSnorb(
            character->Name, CharacterSource::PermanentStore, true);
    driver.Steps(400); // the new score is shown and reported
}
