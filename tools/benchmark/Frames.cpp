/*
 * Compares drawn steps of three screens of the game with a bare replay of the SDL calls that such
 * a step makes. The SDL_RenderGeometry at the end is called in place of the library's: it notes
 * each call while a recording is set, then passes it on. Compare records one step, replays it and
 * times another step in each round. The replay takes the same way through that function, so both
 * sides pay for it alike.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "app/Navigation/MenuPages.h"
#include "common/Menu/MainMenuInputController.h"
#include "engine/Scene/World.h"
#include "engine/View/Drawing.h"
#include "tools/benchmark/Benchmark.h"
#include "tools/benchmark/Game.h"

#include <SDL2/SDL.h>
#include <dlfcn.h>

using namespace Snorb;

namespace {

// One call of a frame, with all that decides what it costs.
struct Call {
    // Both are borrowed. The replay comes right after the recorded step, before another step could
    // free them.
    SDL_Texture *target, *texture;
    // A width of -1 means that nothing was clipped.
    SDL_Rect clip;
    SDL_BlendMode blend;
    std::vector<SDL_Vertex> vertices;
    std::vector<int> indices;
};

// Set only during the recorded step. While it is null, calls are just passed on.
std::vector<Call>* recording = nullptr;

// Nothing but the same triangles, ready made and in the same few calls: the least that the picture can cost.
void DrawBare(SDL_Renderer* renderer, const std::vector<Call>& calls) {
    SDL_RenderSetClipRect(renderer, nullptr);
    SDL_RenderClear(renderer);
    for (const Call& call : calls) {
        if (SDL_GetRenderTarget(renderer) != call.target) SDL_SetRenderTarget(renderer, call.target);
        // This has to follow the change of target, because SDL may change the clip along with it.
        SDL_RenderSetClipRect(renderer, call.clip.w < 0 ? nullptr : &call.clip);
        SDL_SetTextureBlendMode(call.texture, call.blend);
        SDL_RenderGeometry(renderer, call.texture, call.vertices.data(), int(call.vertices.size()),
                           call.indices.data(), int(call.indices.size()));
    }
    SDL_RenderPresent(renderer);
}

// In turns, so that both meet the same moments of the screen and of the machine.
void Compare(const std::string& screen) {
    constexpr int Rounds = 400;
    Drawing::SetSkipped(false);
    World::Steps(60);
    FinishDrawing();
    std::vector<Call> calls;
    std::vector<double> ratios;
    // So high that the first round replaces it.
    Cost least{1e9, 1e9}, leastBare = least;
    for (int round = 0; round < Rounds; round++) {
        calls.clear();
        recording = &calls;
        World::Step();
        // It has to be cleared before the replay, which would otherwise append to the very list
        // that it walks through.
        recording = nullptr;
        FinishDrawing();
        const Cost bare = CostOf([&] {
            DrawBare(FindRenderer(), calls);
            FinishDrawing();
        });
        // A fresh step is timed, not the recorded one, whose copying of vertices would count
        // against it.
        const Cost ours = CostOf([] {
            World::Step();
            FinishDrawing();
        });
        ratios.push_back(ours.wall / bare.wall);
        least = Least(least, ours);
        leastBare = Least(leastBare, bare);
    }
    std::ranges::sort(ratios);
    Print("a drawn step of " + screen, least);
    Print("  a bare SDL loop of its " + std::to_string(calls.size()) + " calls", leastBare);
    // Each ratio is of two neighbours in time, and the middle one ignores rounds that were
    // disturbed. Of 400 sorted ratios this is the one at index 200.
    Print("  times the bare loop, in the middle round (aim: below 1.1)", ratios[Rounds / 2], "");
}

const Benchmark frames("Frames", [] {
    Game game(Game::Run::WithWindow);
    EnterMenu(game.driver);
    game.OwnAllSnorbels();
    Compare("the home page");
    MainMenuInputController::Instance()->GoToPageImmediate(MenuPage::Collection);
    game.driver.Steps(100);
    Compare("the index");
    // Back to the home page first, where the next tap looks for its button.
    MainMenuInputController::Instance()->GoToPageImmediate(MenuPage::Home);
    game.driver.Tap("Play");
    WaitForLevel(game.driver);
    game.driver.Steps(100);
    Compare("the board");
});

}

// Stands before the library's own in this program, to see what the game hands over.
int SDL_RenderGeometry(SDL_Renderer* renderer, SDL_Texture* texture, const SDL_Vertex* vertices,
                       int vertexCount, const int* indices, int indexCount) {
    // RTLD_NEXT skips this definition and finds the library's, under the same name that __func__
    // gives. Being static, it is looked up once.
    static const auto real = reinterpret_cast<decltype(&SDL_RenderGeometry)>(dlsym(RTLD_NEXT, __func__));
    if (recording != nullptr) {
        // Vertices and indices are copied, as the caller may reuse its buffers after the call.
        Call& call = recording->emplace_back(Call{.target = SDL_GetRenderTarget(renderer),
                                                  .texture = texture,
                                                  .clip = {.w = -1},
                                                  .vertices = {vertices, vertices + vertexCount},
                                                  .indices = {indices, indices + indexCount}});
        if (SDL_RenderIsClipEnabled(renderer)) SDL_RenderGetClipRect(renderer, &call.clip);
        SDL_GetTextureBlendMode(texture, &call.blend);
    }
    return real(renderer, texture, vertices, vertexCount, indices, indexCount);
}
