/*
 * Keeps the scale factor of the canvas on its object in step with the screen, frame by frame, and
 * puts it back to 1 when switched off.
 */
#include "engine/UI/Layout/CanvasScaler.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"
#include "engine/View/Screen.h"

namespace Engine {

float CanvasScaler::Factor() const {
    const Vector2 screen = Screen::Size();
    // At match 0.5 a screen of 2160 by 1920 gives the root of 2 times 1, about 1.41, for a
    // reference of 1080 by 1920.
    return std::pow(screen.x / reference.x, 1 - match) * std::pow(screen.y / reference.y, match);
}

void CanvasScaler::Apply() {
    Canvas* canvas = GetComponent<Canvas>();
    if (canvas == nullptr) return;
    canvas->SetScaleFactor(Factor());
    canvas->Follow();
}

void CanvasScaler::OnDisabled() {
    if (Canvas* canvas = GetComponent<Canvas>()) canvas->SetScaleFactor(1);
}

DESCRIBE(CanvasScaler) {
    Field<&Self::reference>();
    Field<&Self::match>();
}

}
