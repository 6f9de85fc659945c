#include "engine/UI/BackdropBlur.h"

#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Painter.h"

namespace Engine {

namespace {

constexpr float Softest = 40;     // in units of the canvas
constexpr float PaneShare = 0.5f; // of the screen's pixels each way: what is blurred needs few

struct State {
    std::vector<BackdropBlur*> active;
    std::unique_ptr<Texture> pane; // what lies behind the one that is being drawn
};

AppStatic<State> state;

Texture& PaneFor(Renderer& renderer, Vector2 size) {
    const int width = std::max(int(std::ceil(size.x)), 1), height = std::max(int(std::ceil(size.y)), 1);
    std::unique_ptr<Texture>& pane = state->pane;
    if (pane == nullptr || !pane->IsAlive() || pane->Width() != width || pane->Height() != height) {
        pane = renderer.CreateTarget(width, height);
    }
    return *pane;
}

// The share of the frame, y up, on which these units are seen.
Rect PartOf(const Texture& frame, const View& view, Rect rect) {
    const Vector2 scale(view.pixels.width / view.units.width, view.pixels.height / view.units.height);
    const float width = float(frame.Width()), height = float(frame.Height());
    const Rect part((view.pixels.x + (rect.x - view.units.x) * scale.x) / width,
                    (height - view.pixels.Top() + (rect.y - view.units.y) * scale.y) / height,
                    rect.width * scale.x / width, rect.height * scale.y / height);
    return part.Overlap({0, 0, 1, 1}); // nothing is drawn from outside a texture
}

}

void BackdropBlur::OnEnabled() {
    state->active.push_back(this);
}
void BackdropBlur::OnDisabled() {
    std::erase(state->active, this);
}

bool BackdropBlur::IsAnyActive() {
    return std::any_of(state->active.begin(), state->active.end(),
                       [](const BackdropBlur* blur) { return blur->_strength > 0; });
}

void BackdropBlur::Draw(Painter& painter, Color visible) {
    const Texture* frame = painter.Renderer().Target();
    // Only what is on the screen has a picture behind it.
    const View& view = painter.CurrentView();
    const Rect bounds = Owner().World().Bounds(LocalRect()).Overlap(view.units);
    if (frame != nullptr && _strength > 0 && bounds.width > 0 && bounds.height > 0) {
        const float pixels = view.pixels.height / view.units.height * PaneShare;
        Texture& pane = PaneFor(painter.Renderer(), bounds.Size() * pixels);
        const Rect part = PartOf(*frame, view, bounds);
        painter.PushTarget(pane, bounds);
        painter.DrawTexture(*frame, bounds, {}, {}, part);
        painter.BlurTarget(Softest * Clamp01(_strength) * Owner().World().up.Length());
        painter.PopTarget();
        const float groups = color.a > 0 ? visible.a / color.a : 1;
        painter.DrawTexture(pane, bounds, {}, {.color = {1, 1, 1, groups}});
    }
    painter.FillRect(LocalRect(), Owner().World(), {.color = visible});
}

DESCRIBE(BackdropBlur) {
    Field<&Self::_strength>("strength");
}

}
