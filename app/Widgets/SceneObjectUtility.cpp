/*
 * Works out the rectangles of UI elements in world space and whether two of them overlap, and
 * judges the direction of a drag.
 */
#include "app/Widgets/SceneObjectUtility.h"

#include <numbers>

namespace Snorb {

namespace {

// Covers the same area with its corner at the lower left: x 10 and width -4 become x 6 and width
// 4.
Rect WithPositiveSize(const Rect& rect) {
    return {std::min(rect.x, rect.Right()), std::min(rect.y, rect.Top()), std::abs(rect.width),
            std::abs(rect.height)};
}

}

// Built around the element's middle, so the pivot does not matter. Only the scale enters the size,
// and a negative scale makes it negative.
Rect UIRectExtensions::WorldRect(const SceneObject& element) {
    const UIRect& rect = *element.GetRect();
    const Vector2 middle = rect.LocalRect().Center();
    const Vector3 centre = element.ToWorld({middle.x, middle.y, 0});
    const float width = rect.SizeDelta().x * element.WorldScale().x;
    const float height = rect.SizeDelta().y * element.WorldScale().y;
    return {centre.x - width / 2, centre.y - height / 2, width, height};
}

// With allowInverse, mirrored elements are first turned to positive sizes; otherwise the
// rectangles are compared as they come.
bool UIRectExtensions::Overlaps(const SceneObject& a, const SceneObject& b, bool allowInverse) {
    if (allowInverse) return WithPositiveSize(WorldRect(a)).Overlaps(WithPositiveSize(WorldRect(b)));
    return WorldRect(a).Overlaps(WorldRect(b));
}

float InputGestures::Angle(float dx, float dy) {
    const double length = std::hypot(double(dx), double(dy));
    if (length < 1e-15) return 0;
    return float(std::acos(std::clamp(dy / length, -1.0, 1.0)) * 180 / std::numbers::pi);
}

bool InputGestures::VerticalDrag(float dx, float dy) {
    const float angle = Angle(dx, dy);
    return std::hypot(dx, dy) < 0.01f || (angle > 45 && angle < 135);
}

}
