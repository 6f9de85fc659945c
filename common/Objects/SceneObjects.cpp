/*
 * Compares UI rectangles in world space, first turning mirrored ones upright: x 10, width -4
 * becomes x 6, width 4.
 */
#include "common/Objects/SceneObjects.h"

namespace Common {

static Rect Upright(Rect rect) {
    return {std::min(rect.x, rect.Right()), std::min(rect.y, rect.Top()), std::abs(rect.width),
            std::abs(rect.height)};
}

bool WorldSpaceOverlaps(const UIRect& a, const UIRect& b) {
    return Upright(a.WorldRect()).Overlaps(Upright(b.WorldRect()));
}

}
