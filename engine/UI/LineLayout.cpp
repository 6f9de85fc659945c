/*
 * Lays children out in a row or column. Wanted answers for a single child, Measure combines the
 * answers into what the whole group wants, and Lay fetches the children in order and hands them to
 * LayAlong or LayAcross. LayAlong measures the group again to learn how far the children must
 * shrink or may grow, then walks along the line with a running position.
 */
#include "engine/UI/LineLayout.h"

#include "engine/Core/Describe.h"

namespace Engine {

LayoutSize LineLayout::Wanted(const SceneObject& child, Axis axis) const {
    LayoutSize size;
    if (Sets(axis)) {
        size = SizeOf(child, axis);
    } else {
        // A size the group does not set is fixed: it can neither shrink nor be stretched, though
        // the slot round it may still grow.
        size.minimum = size.preferred = Along(child.GetRect()->Size(), axis);
    }
    // Expanding gives every child at least one share, and a larger share of its own stays.
    if (Expands(axis)) size.flexible = std::max(size.flexible, 1.0f);
    return size;
}

LayoutSize LineLayout::Measure(Axis axis) const {
    LayoutSize total;
    const std::vector<SceneObject*> children = LaidOut();
    for (const SceneObject* child : children) {
        const LayoutSize size = Wanted(*child, axis);
        // Along the line the wishes add up; across it the largest one counts, as the children lie
        // side by side.
        if (axis == _along) {
            total.minimum += size.minimum;
            total.preferred += size.preferred;
            total.flexible += size.flexible;
        } else {
            total.minimum = std::max(total.minimum, size.minimum);
            total.preferred = std::max(total.preferred, size.preferred);
            total.flexible = std::max(total.flexible, size.flexible);
        }
    }
    // Padding and gaps never shrink, so they go into both minimum and preferred. The empty case is
    // kept apart because size() - 1 is unsigned.
    const float gaps = axis == _along && !children.empty() ? spacing * float(children.size() - 1) : 0;
    total.minimum += PaddingOf(axis) + gaps;
    total.preferred += PaddingOf(axis) + gaps;
    return total;
}

void LineLayout::Lay(Axis axis) {
    std::vector<SceneObject*> children = LaidOut();
    if (reversed) std::reverse(children.begin(), children.end());
    axis == _along ? LayAlong(children) : LayAcross(children);
}

void LineLayout::LayAlong(const std::vector<SceneObject*>& children) {
    // The order of the children does not matter for the totals, so reversing them beforehand
    // changes nothing here.
    const LayoutSize total = Measure(_along);
    const float room = Room(_along);
    // Between the smallest and the preferred sizes all children grow alike.
    const float growth = total.preferred > total.minimum
                             ? Clamp01((room - total.minimum) / (total.preferred - total.minimum))
                             : 1;
    const float rest = std::max(room - total.preferred, 0.0f);
    // Room 200 and a preferred total of 140 leave 60; flexible sizes of 1 and 2 then add 20 and
    // 40.
    const float share = total.flexible > 0 ? rest / total.flexible : 0;
    // The rest counts as needed only if somebody takes it. Otherwise it stays free, and Begin
    // moves the whole line by the alignment.
    const float needed = Lerp(total.minimum, total.preferred, growth) + (total.flexible > 0 ? rest : 0);

    float position = Begin(_along, needed - PaddingOf(_along));
    for (SceneObject* child : children) {
        const LayoutSize size = Wanted(*child, _along);
        const float place = Lerp(size.minimum, size.preferred, growth) + size.flexible * share;
        if (Sets(_along)) {
            Place(*child, _along, position, place);
        } else {
            const float own = Along(child->GetRect()->Size(), _along);
            // Only the slot has grown, so the child is aligned inside it and the next one starts
            // behind the slot.
            Place(*child, _along, position + (place - own) * AlignmentOf(_along));
        }
        position += place + spacing;
    }
}

void LineLayout::LayAcross(const std::vector<SceneObject*>& children) {
    const Axis axis = _along == Axis::Horizontal ? Axis::Vertical : Axis::Horizontal;
    const float room = Room(axis) - PaddingOf(axis);
    for (SceneObject* child : children) {
        const LayoutSize wanted = Wanted(*child, axis);
        if (!Sets(axis)) {
            Place(*child, axis, Begin(axis, wanted.preferred));
            continue;
        }
        // With a minimum of 30 and a preferred size of 80, room 50 gives 50, room 20 gives 30, and
        // room 100 gives 80, or 100 if the child is flexible.
        const float size = Clamp(room, wanted.minimum, wanted.flexible > 0 ? std::max(room, wanted.minimum) : wanted.preferred);
        Place(*child, axis, Begin(axis, size), size);
    }
}

DESCRIBE(LineLayout) {
    Field("spacing", &Self::spacing);
    Field("setsWidth", &Self::setsWidth);
    Field("setsHeight", &Self::setsHeight);
    Field("expandsWidth", &Self::expandsWidth);
    Field("expandsHeight", &Self::expandsHeight);
    Field("reversed", &Self::reversed);
}
DESCRIBE(HorizontalLayout) {}
DESCRIBE(VerticalLayout) {}

}
