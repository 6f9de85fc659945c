/*
 * Finds the mask that applies to an object and hands its shape to the painter. Above walks up the
 * parents to the nearest active mask; Push then gives the painter either a rectangle in the
 * object's own space together with its world transform, or the outline of an image.
 */
#include "engine/UI/Mask.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Painter.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Image.h"

namespace Engine {

bool MaskBase::Contains(Vector3 world) const {
    const UIRect* rect = Owner().GetRect();
    // Without a rectangle nothing is cut, so every place counts as inside.
    return rect == nullptr || rect->LocalRect().Contains(Owner().ToLocal(world));
}

MaskBase* MaskBase::Above(const SceneObject& object) {
    // The search starts at the parent: a mask on the object itself cuts only what is below it.
    for (const SceneObject* inner = &object; inner->Parent() != nullptr; inner = inner->Parent()) {
        // What sorts for itself is not part of the sheet that is cut.
        const Canvas* canvas = inner->GetComponent<Canvas>();
        if (canvas != nullptr && canvas->OverridesSorting()) return nullptr;
        MaskBase* mask = inner->Parent()->GetComponent<MaskBase>();
        if (mask != nullptr && mask->IsActiveAndEnabled()) return mask;
    }
    return nullptr;
}

void RectMask::Push(Painter& painter) const {
    const UIRect* own = Owner().GetRect();
    // Padding moves each side inwards: a width of 100 with 10 on the left and 20 on the right
    // leaves 70.
    Rect rect = own != nullptr ? own->LocalRect() : Rect();
    rect = {rect.x + _padding.left, rect.y + _padding.bottom, rect.width - _padding.left - _padding.right,
            rect.height - _padding.bottom - _padding.top};
    painter.PushSoftMask(rect, Owner().World(), _softness, _radius);
}

void Mask::Push(Painter& painter) const {
    if (_image != nullptr) {
        _image->PushAsMask(painter);
    } else if (const UIRect* rect = Owner().GetRect()) {
        painter.PushMask(rect->LocalRect(), Owner().World());
    }
}

bool Mask::Shows(const Graphic& graphic) const {
    // Only the mask's own image can be hidden; all other graphics are shown.
    return _showsImage || _image != &graphic;
}

DESCRIBE(MaskBase) {}
DESCRIBE(RectMask) {
    Field<&Self::_radius>("radius");
    Field<&Self::_padding>("padding");
}
DESCRIBE(Mask) {
    Field<&Self::_image>("image");
    Field<&Self::_showsImage>("showsImage");
}

}
