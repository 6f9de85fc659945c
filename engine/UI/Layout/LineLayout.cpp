/*
 * Places children in a line: one behind the other along _along, each on its own across it. Items
 * collects what each child wants on an axis, Sum adds that up for the group, and both Measure and
 * the laying start from these two, so what a group asks for and what it hands out agree. LayAlong
 * shares the room among all children, while LayAcross treats them one by one.
 */
#include "engine/UI/Layout/LineLayout.h"

#include "engine/Core/Describe.h"

namespace Engine {

std::vector<LineLayout::Item> LineLayout::Items(Axis axis) const {
    std::vector<Item> items;
    for (SceneObject* child : LaidOut()) {
        LayoutSize size;
        if (Sets(axis)) {
            size = SizeOf(*child, axis);
        } else {
            // Equal minimum and preferred sizes keep the child from shrinking with the others.
            size.minimum = size.preferred = Along(child->GetRect()->Size(), axis);
        }
        if (Expands(axis)) size.flexible = std::max(size.flexible, 1.0f);
        items.push_back({child, size});
    }
    // Only the order along the line changes; sums and places across it do not depend on it.
    if (reversed) std::reverse(items.begin(), items.end());
    return items;
}

LayoutSize LineLayout::Sum(const std::vector<Item>& items, Axis axis) const {
    LayoutSize total;
    for (const auto& [child, size] : items) {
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
    // Three children with spacing 10 have gaps of 20. Without the test for an empty list the
    // unsigned size() - 1 would wrap round.
    const float gaps = axis == _along && !items.empty() ? spacing * float(items.size() - 1) : 0;
    total.minimum += PaddingOf(axis) + gaps;
    total.preferred += PaddingOf(axis) + gaps;
    return total;
}

LayoutSize LineLayout::Measure(Axis axis) const {
    return Sum(Items(axis), axis);
}

void LineLayout::Lay(Axis axis) {
    axis == _along ? LayAlong(Items(axis)) : LayAcross(Items(axis));
}

void LineLayout::LayAlong(const std::vector<Item>& items) {
    // Two children with minimum 20 and preferred 60, spacing 10 and room 90 give totals of 50 and
    // 130, so growth is 40 / 80 = 0.5 and each gets 40.
    const LayoutSize total = Sum(items, _along);
    const float room = Room(_along);
    // Between the smallest and the preferred sizes all children grow alike.
    const float growth = total.preferred > total.minimum
                             ? Clamp01((room - total.minimum) / (total.preferred - total.minimum))
                             : 1;
    const float rest = total.flexible > 0 ? std::max(room - total.preferred, 0.0f) : 0;
    const float share = total.flexible > 0 ? rest / total.flexible : 0;

    // Begin adds the padding itself, so it is taken out here. If no child is flexible, rest is 0
    // and the alignment decides where the spare room goes.
    float position = Begin(_along, Lerp(total.minimum, total.preferred, growth) + rest - PaddingOf(_along));
    for (const auto& [child, size] : items) {
        const float place = Lerp(size.minimum, size.preferred, growth) + size.flexible * share;
        if (Sets(_along)) {
            Place(*child, _along, position, place);
        } else {
            // The child keeps its size and is aligned within its slot: 40 wide in a slot of 100,
            // centred, it moves by 30.
            Place(*child, _along, position + (place - size.preferred) * AlignmentOf(_along));
        }
        position += place + spacing;
    }
}

void LineLayout::LayAcross(const std::vector<Item>& items) {
    const Axis axis = _along == Axis::Horizontal ? Axis::Vertical : Axis::Horizontal;
    const float room = Room(axis) - PaddingOf(axis);
    for (const auto& [child, size] : items) {
        if (!Sets(axis)) {
            Place(*child, axis, Begin(axis, size.preferred));
            continue;
        }
        // A flexible child fills the room but never goes below its minimum; others stop at what
        // they prefer.
        const float most = size.flexible > 0 ? std::max(room, size.minimum) : size.preferred;
        const float own = Clamp(room, size.minimum, most);
        Place(*child, axis, Begin(axis, own), own);
    }
}

DESCRIBE(LineLayout) {
    Field<&Self::spacing>();
    Field<&Self::setsWidth>();
    Field<&Self::setsHeight>();
    Field<&Self::expandsWidth>();
    Field<&Self::expandsHeight>();
    Field<&Self::reversed>();
}
DESCRIBE(HorizontalLayout) {}
DESCRIBE(VerticalLayout) {}

}
