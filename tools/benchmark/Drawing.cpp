/*
 * Times the drawing of sprites by the engine against a plain SDL loop over the same rectangles,
 * and then what drawing adds to a step of grouped pieces at rest. Each part opens a window with a
 * camera, fills the world, prints and shuts the world down, so that the next part starts with an
 * empty one. The comparison waits for the card after every frame, while the last part times the
 * steps alone.
 */
#include "tools/benchmark/Benchmark.h"

#include "engine/Assets/Assets.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/View/Camera.h"
#include "engine/View/Drawing.h"
#include "engine/View/SpriteRenderer.h"
#include "tools/benchmark/Game.h"

#include <SDL2/SDL.h>

using namespace Engine;

namespace {

constexpr const char* Names[] = {"Pieces/Blue", "Pieces/Green", "Pieces/Yellow", "Pieces/Red",
                                 "Pieces/Purple"};

bool Open() {
    if (!OpenWindow()) return false;
    SceneObject::Create("Camera")->AddComponent<Camera>();
    return true;
}

// Ten frames go untimed, and one wait empties what they queued, so the timed frames start even.
// The wait inside each timed frame makes the card's share count.
double Milliseconds(const std::function<void()>& frame) {
    for (int i = 0; i < 10; i++) frame();
    FinishDrawing();
    return BestMicroseconds(60,
                            [&] {
                                frame();
                                FinishDrawing();
                            }) /
           1000;
}

// The shortest loop that SDL allows for the same pictures at the same places.
void DrawBare(SDL_Renderer* renderer, SDL_Texture* texture,
              const std::vector<std::pair<SDL_Rect, SDL_FRect>>& places) {
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    SDL_RenderClear(renderer);
    for (const auto& [from, to] : places) SDL_RenderCopyF(renderer, texture, &from, &to);
    SDL_RenderPresent(renderer);
}

void Compare(float scale, const char* what) {
    if (!Open()) return;
    SDL_Renderer* renderer = FindRenderer();
    std::vector<std::pair<SDL_Rect, SDL_FRect>> places;
    // The fixed seed gives the same places in every run. The state wraps at 32 bits, and the shift
    // leaves 24 of them, which a float holds exactly. Seed 1 becomes 1015568748, shifted 3967065,
    // which is about 0.236 of the limit.
    uint32_t seed = 1;
    const auto random = [&seed](float limit) {
        return float((seed = seed * 1664525 + 1013904223) >> 8) / float(1 << 24) * limit;
    };
    for (int i = 0; i < 3000; i++) {
        SceneObject* object = SceneObject::Create("Piece");
        const Sprite* sprite = Assets::Load<Sprite>(Names[i % 5]);
        object->AddComponent<SpriteRenderer>()->SetSprite(sprite);
        // Places span 1080 by 1920 units. The world has its origin in the middle, so half of each
        // is taken off, while the bare loop works in window pixels, of which there are half as
        // many. A place of 1000, 200 becomes 460, -760 for the object and 500, 100 for SDL.
        const Vector2 place(random(1080), random(1920));
        object->SetLocalScale(100 * scale);
        object->SetPosition({place.x - 540, place.y - 960});
        const Rect& source = sprite->source;
        places.push_back({{int(source.x), int(source.y), int(source.width), int(source.height)},
                          {place.x / 2, place.y / 2, source.width * scale / 2, source.height * scale / 2}});
    }
    const double ours = Milliseconds([] { World::Step(); });
    // Only its size, format and blending matter for the time, so no picture is loaded into it.
    SDL_Texture* texture =
        SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, 2048, 2048);
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
    const double bare = Milliseconds([&] { DrawBare(renderer, texture, places); });
    SDL_DestroyTexture(texture);
    Print(std::string("a step that draws 3,000 ") + what, ours, "ms");
    Print("  times a bare SDL loop of the same (aim: below 1.3)", ours / bare, "");
    World::Shutdown();
}

const Benchmark drawing("Drawing", [] {
    Compare(0.5f, "pictures");
    // A picture 200 pixels wide shrinks to 2 here, so what is left is mostly the work of the
    // processor.
    Compare(0.02f, "dots, which cost the card nothing");

    if (!Open()) return;
    for (int i = 0; i < 81; i++) {
        SceneObject* piece = SceneObject::Create("Piece");
        // Nine columns and nine rows, each from -440 to 440.
        piece->SetPosition({float(i % 9) * 110 - 440, float(i / 9) * 110 - 440});
        piece->AddComponent<SortingGroup>();
        for (int part = 0; part < 30; part++) {
            SceneObject* object = SceneObject::Create("Part", piece);
            object->SetLocalScale(10);
            if (part % 3 == 0)
                object->AddComponent<SpriteRenderer>()->SetSprite(Assets::Load<Sprite>(Names[part % 5]));
        }
    }
    // The same world is stepped with and without drawing, so the difference is what drawing costs
    // on this side, with no wait for the card.
    const double drawn = BestMicroseconds(100, [] { World::Step(); });
    Drawing::SetSkipped(true);
    const double still = BestMicroseconds(100, [] { World::Step(); });
    Print("drawing 81 resting pieces of 30 objects and 10 pictures", drawn - still, "us");
    World::Shutdown();
});

}
