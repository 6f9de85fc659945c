/*
 * Answers where the first touch is in a camera's world and which hit shapes lie under it. The
 * templates in the header filter the sorted list that ShapesUnderPointer returns.
 */
#include "common/Spare/Parts/InputFrameworkUtils.h"

#include "engine/Input/Input.h"
#include "engine/Physics/Hits.h"
#include "engine/UI/UnderFinger.h"
#include "engine/View/Camera.h"

namespace Common {

Vector2 InputFrameworkUtils::MousePosition2D(const Camera& camera) {
    const std::vector<Touch>& touches = Input::Touches();
    return camera.ScreenToWorld(touches.empty() ? Input::Nowhere : touches.front().position);
}

bool InputFrameworkUtils::DidTap() {
    return Input::PointerWentDown();
}

std::vector<HitShape*> InputFrameworkUtils::ShapesUnderPointer(const Camera& camera, uint32_t layerMask) {
    // At most 50 hits are taken in; the sweep starts and ends at the same place, so it tests one
    // point.
    std::array<Hit, 50> hits;
    const std::optional<Vector2> place = UnderFinger::InWorld(camera);
    const int count = place ? Hits::Sweep(*place, *place, 0, layerMask, hits) : 0;
    std::vector<HitShape*> shapes;
    for (int i = 0; i < count; i++) shapes.push_back(hits[size_t(i)].shape);
    // The smaller z is nearer to the viewer. Shapes of equal z keep the order in which the sweep
    // gave them.
    std::stable_sort(shapes.begin(), shapes.end(), [](const HitShape* a, const HitShape* b) {
        return a->Owner().Position().z < b->Owner().Position().z;
    });
    return shapes;
}

}
