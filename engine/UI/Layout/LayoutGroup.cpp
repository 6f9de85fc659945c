/*
 * Turns the positions a subclass works out into anchors, sizes and places of the children's
 * rectangles. Run empties _next, lets the subclass fill it through Place, and writes to the
 * rectangles only if the list differs from the one kept in _placed for that axis. LaidOut picks
 * the children that take part; Room, PaddingOf and Begin give the subclass its numbers.
 */
#include "engine/UI/Layout/LayoutGroup.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/UI/Image.h"
#include "engine/UI/Layout/LayoutElement.h"
#include "engine/UI/Text.h"

namespace Engine {

namespace {

// Hangs the rectangle on the upper left corner of its parent.
void Apply(UIRect& rect, Axis axis, float position, std::optional<float> wanted) {
    const Vector2 before = rect.Size();
    const float size = wanted.value_or(Along(before, axis));
    Vector2 min = rect.AnchorMin(), max = rect.AnchorMax(), delta = rect.SizeDelta(),
            place = rect.AnchoredPosition();
    if (axis == Axis::Horizontal) {
        // With both anchors on one edge the size delta is the size itself, whatever the parent
        // measures.
        min.x = max.x = 0;
        delta.x = size;
        place.x = position + size * rect.Pivot().x;
    } else {
        min.y = max.y = 1;
        delta.y = size;
        // Positions count downwards but y grows upwards: position 10, size 40 and pivot 0.5 give
        // -10 - 20 = -30.
        place.y = -position - size * (1 - rect.Pivot().y);
    }
    rect.SetAnchorMin(min);
    rect.SetAnchorMax(max);
    rect.SetSizeDelta(delta);
    rect.SetAnchoredPosition(place);
}

}

static bool NeedsRect(const SceneObject* child) {
    return child->GetRect() == nullptr && (!child->GetComponentsInChildren<Image>(true).empty() ||
                                           !child->GetComponentsInChildren<Text>(true).empty());
}

const SceneObject* LayoutGroup::ChildWithoutRect() const {
    const std::vector<SceneObject*> children = Owner().Children();
    const auto found = std::ranges::find_if(children, NeedsRect);
    return found != children.end() ? *found : nullptr;
}

std::vector<SceneObject*> LayoutGroup::LaidOut() const {
    std::vector<SceneObject*> children = Owner().Children();
    // The flag keeps the error from being logged again in every pass.
    if (!_hasComplained && std::ranges::any_of(children, NeedsRect)) {
        _hasComplained = true;
        Log::Error(ChildWithoutRect()->Path() + ": a child of a layout needs a \"rect\"");
    }
    std::erase_if(children, [](const SceneObject* child) {
        if (!child->ActiveSelf() || child->GetRect() == nullptr) return true;
        const LayoutElement* element = child->GetComponent<LayoutElement>();
        return element != nullptr && element->IsEnabled() && element->IsIgnored();
    });
    return children;
}

void LayoutGroup::Place(SceneObject& child, Axis axis, float position, std::optional<float> size) {
    // A child that keeps its size is placed anew when that has changed.
    _next.push_back({&child, position, size ? size : Along(child.GetRect()->Size(), axis)});
}

float LayoutGroup::Room(Axis axis) const {
    const UIRect* rect = Owner().GetRect();
    return rect != nullptr ? Along(rect->Size(), axis) : 0;
}

float LayoutGroup::PaddingOf(Axis axis) const {
    return axis == Axis::Horizontal ? padding.left + padding.right : padding.top + padding.bottom;
}

float LayoutGroup::AlignmentOf(Axis axis) const {
    // MiddleRight is 5: 5 % 3 = 2 gives 1 across, and 5 / 3 = 1 gives 0.5 down.
    return float(axis == Axis::Horizontal ? int(alignment) % 3 : int(alignment) / 3) / 2;
}

float LayoutGroup::Begin(Axis axis, float needed) const {
    const float before = axis == Axis::Horizontal ? padding.left : padding.top;
    // In a group 100 wide with 10 of padding on each side, centred content that needs 40 begins at
    // 10 + (100 - 20 - 40) * 0.5 = 30.
    return before + (Room(axis) - PaddingOf(axis) - needed) * AlignmentOf(axis);
}

void LayoutGroup::Run(Axis axis) {
    _next.clear();
    axis == Axis::Horizontal ? LayoutHorizontally() : LayoutVertically();
    std::vector<Placed>& placed = _placed[int(axis)];
    // Compares with the last result and not with the rectangles, so a child that something else
    // has moved stays there until the result changes.
    if (placed == _next) return;
    placed = _next;
    for (const Placed& item : placed) Apply(*item.child->GetRect(), axis, item.position, item.size);
    // Who was moved away meanwhile comes back along both axes.
    if (axis == Axis::Horizontal) {
        // An emptied list differs from one with children in it, so the vertical pass writes as
        // well.
        _placed[int(Axis::Vertical)].clear();
        return;
    }
    for (const Placed& item : _placed[int(Axis::Horizontal)]) {
        Apply(*item.child->GetRect(), Axis::Horizontal, item.position, item.size);
    }
}

void LayoutGroup::Forget() {
    // Empty lists make the next comparison fail as soon as one child is placed.
    for (std::vector<Placed>& placed : _placed) placed.clear();
}

DESCRIBE(LayoutGroup) {
    Field<&Self::padding>();
    Field<&Self::alignment>();
}

}
