/*
 * Ties the rectangle's anchors to the safe part of the screen, given in fractions of it, and does
 * so once on being enabled and again in each horizontal pass.
 */
#include "engine/UI/Layout/SafeArea.h"

#include "engine/Core/Describe.h"
#include "engine/View/Screen.h"

namespace Engine {

// Other components may ask for sizes as soon as the screen stands.
void SafeArea::OnEnabled() {
    Layout::OnEnabled();
    Run(Axis::Horizontal);
}

void SafeArea::Run(Axis axis) {
    UIRect* rect = Owner().GetRect();
    // The horizontal pass sets both axes at once.
    if (rect == nullptr || axis == Axis::Vertical) return;
    const Rect safe = Screen::SafeArea();
    rect->SetAnchorMin({safe.x, _keepsBottom ? safe.y : 0});
    rect->SetAnchorMax({safe.Right(), _keepsTop ? safe.Top() : 1});
}

DESCRIBE(SafeArea) {
    Field<&Self::_keepsTop>("keepsTop");
    Field<&Self::_keepsBottom>("keepsBottom");
}

}
