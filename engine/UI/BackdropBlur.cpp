#include "engine/UI/BackdropBlur.h"

#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Painter.h"

namespace Engine {

namespace {

constexpr int Levels = 5; // each is half as large as the one before

struct State {
    std::vector<BackdropBlur*> active;
    std::vector<std::unique_ptr<Texture>> levels;
};

AppStatic<State> state;

Rect Whole(const Texture& texture) { return {0, 0, float(texture.Width()), float(texture.Height())}; }

void Halve(Painter& painter, const Texture& from, Texture& to) {
    painter.PushTarget(to, Whole(to));
    painter.DrawTexture(from, Whole(to), {});
    painter.PopTarget();
}

// The mean of four copies that lie a little apart shows no squares. The share says how much of it covers what is there.
void Spread(Painter& painter, const Texture& from, Texture& to, float share) {
    const float x = 0.5f / float(from.Width()), y = 0.5f / float(from.Height());
    constexpr int Count = 4;
    const Vector2 ways[Count] = {{x, y}, {-x, -y}, {-x, y}, {x, -y}};
    painter.PushTarget(to, Whole(to));
    for (int i = 0; i < Count; i++) {
        const float alpha = share / Count / (1 - share * float(Count - 1 - i) / Count); // later ones cover earlier ones
        painter.DrawTexture(from, Whole(to), {}, {.color = {1, 1, 1, alpha}}, {ways[i].x, ways[i].y, 1, 1});
    }
    painter.PopTarget();
}

Texture& Level(Renderer& renderer, const Texture& frame, int index) {
    while (int(state->levels.size()) <= index) state->levels.emplace_back();
    std::unique_ptr<Texture>& level = state->levels[size_t(index)];
    const int width = std::max(frame.Width() >> (index + 1), 1), height = std::max(frame.Height() >> (index + 1), 1);
    if (level == nullptr || !level->IsAlive() || level->Width() != width || level->Height() != height) {
        level = renderer.CreateTarget(width, height);
    }
    return *level;
}

// The share of the frame, y up, on which these units are seen.
Rect PartOf(const Texture& frame, const View& view, Rect rect) {
    const Vector2 scale(view.pixels.width / view.units.width, view.pixels.height / view.units.height);
    const float width = float(frame.Width()), height = float(frame.Height());
    return {(view.pixels.x + (rect.x - view.units.x) * scale.x) / width,
            (height - view.pixels.Top() + (rect.y - view.units.y) * scale.y) / height, rect.width * scale.x / width,
            rect.height * scale.y / height};
}

}

void BackdropBlur::OnEnabled() { state->active.push_back(this); }
void BackdropBlur::OnDisabled() { std::erase(state->active, this); }

bool BackdropBlur::IsAnyActive() {
    return std::any_of(state->active.begin(), state->active.end(), [](const BackdropBlur* blur) { return blur->_strength > 0; });
}

// Halved several times and doubled again, a picture loses its details at next to no cost.
void BackdropBlur::Draw(Painter& painter, Color visible) {
    Renderer& renderer = painter.Renderer();
    const Texture* frame = renderer.Target();
    const float depth = Clamp01(_strength) * Levels;
    if (frame != nullptr && depth > 0) {
        painter.Flush();
        const int deepest = int(std::ceil(depth)) - 1;
        const Texture* from = frame;
        for (int i = 0; i <= deepest; i++) {
            Halve(painter, *from, Level(renderer, *frame, i));
            from = &Level(renderer, *frame, i);
        }
        // The deepest level comes in gently, so that a growing blur does not jump.
        float share = depth - float(deepest);
        for (int i = deepest; i > 0; i--) {
            Spread(painter, Level(renderer, *frame, i), Level(renderer, *frame, i - 1), share);
            share = 1;
        }
        const float groups = color.a > 0 ? visible.a / color.a : 1;
        const Rect bounds = Owner().World().Bounds(LocalRect());
        painter.DrawTexture(Level(renderer, *frame, 0), bounds, {}, {.color = {1, 1, 1, groups * (deepest > 0 ? 1 : share)}},
                            PartOf(*frame, painter.CurrentView(), bounds));
    }
    painter.FillRect(LocalRect(), Owner().World(), {.color = visible});
}

DESCRIBE(BackdropBlur) { Field("strength", &Self::_strength); }

}
