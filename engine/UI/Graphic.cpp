/*
 * Settles how opaque a graphic is, whether it wants touches, and whether a place or a part of it
 * lies inside the masks above. Each answer is worked out when asked, from the object's rectangle,
 * its world matrix and the groups and masks up the tree, so nothing here has to be refreshed when
 * those change.
 */
#include "engine/UI/Graphic.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Mask.h"
#include "engine/UI/PointerHandlers.h"

namespace Engine {

Canvas* Graphic::GetCanvas() const {
    return GetComponentInParent<Canvas>();
}

bool Graphic::IsTouchTarget() const {
    // A value that was set wins both ways: false lets touches through even on an object with
    // handlers.
    if (touchTarget) return *touchTarget;
    return GetComponent<PressHandler>() != nullptr || GetComponent<ClickHandler>() != nullptr ||
           GetComponent<DragHandler>() != nullptr;
}

float Graphic::VisibleAlpha() const {
    return color.a * CanvasGroup::AlphaOf(Owner());
}

Rect Graphic::LocalRect() const {
    const UIRect* rect = Owner().GetRect();
    return rect != nullptr ? rect->LocalRect() : Rect();
}

bool Graphic::Contains(Vector3 world) const {
    if (!LocalRect().Contains(Owner().ToLocal(world))) return false;
    // What has shrunk to nothing takes every place for its pivot.
    if (const Matrix& place = Owner().World(); place.right.Cross(place.up).Length() < 1e-12f) return false;
    if (!maskable) return true;
    for (const MaskBase* mask = MaskBase::Above(Owner()); mask != nullptr;
         mask = MaskBase::Above(mask->Owner())) {
        if (!mask->Contains(world)) return false;
    }
    return true;
}

static Rect WorldBounds(const SceneObject& object) {
    const UIRect* rect = object.GetRect();
    return rect != nullptr ? object.World().Bounds(rect->LocalRect()) : Rect();
}

bool Graphic::IsInView() const {
    if (!maskable) return true;
    const Rect own = WorldBounds(Owner());
    for (const MaskBase* mask = MaskBase::Above(Owner()); mask != nullptr;
         mask = MaskBase::Above(mask->Owner())) {
        // Bounds are compared, not shapes: a turned graphic counts as in view as soon as a corner
        // of its bounds meets those of the mask.
        if (!own.Overlaps(WorldBounds(mask->Owner()))) return false;
    }
    return true;
}

DESCRIBE(Graphic) {
    Field<&Self::color>();
    Field<&Self::touchTarget>();
    Field<&Self::maskable>();
}

}
