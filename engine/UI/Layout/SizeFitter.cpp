/*
 * Sizes an object from its content, from its other side or from its parent. SizeFitter takes the
 * preferred size on each axis it is switched on for; AspectFitter does all its writing in the
 * vertical pass, when the widths are already settled.
 */
#include "engine/UI/Layout/SizeFitter.h"

#include "engine/Core/Describe.h"

namespace Engine {

void SizeFitter::Run(Axis axis) {
    UIRect* rect = Owner().GetRect();
    if (rect == nullptr || !(axis == Axis::Horizontal ? _fitsWidth : _fitsHeight)) return;
    const float size = SizeOf(Owner(), axis).preferred;
    axis == Axis::Horizontal ? rect->SetWidth(size) : rect->SetHeight(size);
}

void AspectFitter::Run(Axis axis) {
    UIRect* rect = Owner().GetRect();
    // A ratio of zero or less switches the fitter off and keeps the divisions below from failing.
    if (rect == nullptr || _ratio <= 0) return;
    const Vector2 size = rect->Size();
    if (_mode == Mode::HeightFollows) {
        if (axis == Axis::Vertical) rect->SetHeight(size.x / _ratio);
        return;
    }
    if (_mode == Mode::WidthFollows) {
        // Heights are known only in the second pass.
        if (axis == Axis::Vertical) rect->SetWidth(size.y * _ratio);
        return;
    }
    const UIRect* outer = Owner().Parent() != nullptr ? Owner().Parent()->GetRect() : nullptr;
    if (outer == nullptr || axis == Axis::Horizontal) return;
    const Vector2 room = outer->Size();
    const bool isWide = room.x / std::max(room.y, 1e-3f) > _ratio; // the parent is wider than this
    // With ratio 2 in a parent of 300 by 100, 3 > 2 is wide: Inside takes the height and gives 200
    // by 100, Cover takes the width and gives 300 by 150.
    const bool takesHeight = isWide == (_mode == Mode::Inside);
    rect->SetSize(takesHeight ? Vector2(room.y * _ratio, room.y) : Vector2(room.x, room.x / _ratio));
}

DESCRIBE(SizeFitter) {
    Field<&Self::_fitsWidth>("width");
    Field<&Self::_fitsHeight>("height");
}
DESCRIBE(AspectFitter) {
    Field<&Self::_ratio>("ratio");
    Field<&Self::_mode>("mode");
}

}
