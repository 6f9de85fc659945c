/*
 * Works out upright world rectangles for widgets from their local centre, size and world scale,
 * and tests two of them for overlap, if wanted after making negative sizes positive.
 */
#include "app/Widgets/UIRectExtensions.h"

namespace Snorb {

namespace {

// The lower edge becomes the origin: x 10 with width -4 turns into x 6 with width 4.
Rect WithPositiveSize(const Rect& rect) {
    return {std::min(rect.x, rect.Right()), std::min(rect.y, rect.Top()), std::abs(rect.width),
            std::abs(rect.height)};
}

}

Rect UIRectExtensions::WorldRect(const SceneObject& element) {
    // The element must have a UIRect.
    const UIRect& rect = *element.GetRect();
    // The middle goes through the whole transform, so pivot and turning are accounted for in the
    // position; the size takes the scale alone.
    const Vector2 middle = rect.LocalRect().Center();
    const Vector3 centre = element.ToWorld({middle.x, middle.y, 0});
    // A mirrored widget, with a negative scale, gets a negative width here, which is what
    // allowInverse deals with.
    const float width = rect.SizeDelta().x * element.WorldScale().x;
    const float height = rect.SizeDelta().y * element.WorldScale().y;
    return {centre.x - width / 2, centre.y - height / 2, width, height};
}

bool UIRectExtensions::Overlaps(const SceneObject& a, const SceneObject& b, bool allowInverse) {
    if (allowInverse) return WithPositiveSize(WorldRect(a)).Overlaps(WithPositiveSize(WorldRect(b)));
    return WorldRect(a).Overlaps(WorldRect(b));
}

}
