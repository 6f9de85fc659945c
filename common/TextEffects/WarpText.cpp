/*
 * Bends laid-out text by moving the corners of its letters along a curve. The work is done when
 * the component was enabled or the label has changed, not every frame. Subclasses change only the
 * scale of the curve.
 */
#include "common/TextEffects/WarpText.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"

namespace Common {

// The ends lie below the line and the middle above it. ScaleFor divides the width by 110 by
// default, so a text 220 wide has a scale of 2: its middle rises by 3.5 and its ends drop by 4.5.
// CurveScale plays no part here.
DynamicWarpText::DynamicWarpText() {
    VertexCurve = Curve({{0, -2.25f, 12, 12},
                         {0.15f, 0, 12, 12},
                         {0.5f, 1.75f},
                         {0.85f, 0, -12, -12},
                         {1, -2.25f, -12, -12}});
}

void WarpText::OnFrame() {
    Text* label = GetComponent<Text>();
    if (label == nullptr || !(std::exchange(_forceUpdate, false) || label->HasChanged())) return;
    label->Rebuild();
    const Rect bounds = label->Bounds();
    // The width is a divisor below, so an empty text must stop here.
    if (bounds.width <= 0) return;
    constexpr float Nearby = 0.0001f; // of the width: where the slope is measured
    const float scale = ScaleFor(bounds.width);
    for (TextLayout::Character& letter : label->Characters()) {
        if (!letter.visible) continue;
        // Each letter turns about the middle of its foot on the baseline, so it stays upright on
        // the curve.
        const Vector2 pivot((letter.corners[0].x + letter.corners[2].x) / 2, letter.baseline);
        const float along = (pivot.x - bounds.x) / bounds.width, lift = VertexCurve.At(along) * scale;
        // The direction of the curve at the letter, from two heights close together. Its length is
        // made 1 so that letters are turned but not stretched; on a flat stretch it is (1, 0) and
        // the letter is only lifted.
        const Vector2 right =
            Vector2(bounds.width * Nearby, VertexCurve.At(along + Nearby) * scale - lift).Normalized();
        const Vector2 up(-right.y, right.x);
        for (Vector2& corner : letter.corners) {
            const Vector2 local = corner - pivot;
            corner = pivot + right * local.x + up * local.y + Vector2(0, lift);
        }
    }
}

DESCRIBE(WarpText) {
    Field<&Self::VertexCurve>();
    Field<&Self::CurveScale>();
}
DESCRIBE(DynamicWarpText) {
    Field<&Self::_curveAggressivenessFactor>();
}

}
