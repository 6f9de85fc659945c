#pragma once
#include "engine/UI/Layout/LayoutGroup.h"

namespace Engine {

// Base of rows and columns: children stand side by side in their order. Where the group sets their sizes they
// get what they prefer, shrink together towards their smallest when there is too little room, and share what
// is left over.
class LineLayout : public LayoutGroup {
    DESCRIBED(LineLayout, LayoutGroup)
public:
    LayoutSize Measure(Axis axis) const override;

    float Spacing() const { return spacing; }
    void SetSpacing(float value) { spacing = value; }

protected:
    explicit LineLayout(Axis along) : _along(along) {}
    LineLayout() = default;
    void LayoutHorizontally() override { Lay(Axis::Horizontal); }
    void LayoutVertically() override { Lay(Axis::Vertical); }

    float spacing = 0;                                // may be negative: children then overlap
    bool setsWidth = false, setsHeight = false;       // else children keep their own sizes
    bool expandsWidth = false, expandsHeight = false; // spreads the children over all the room
    bool reversed = false;

private:
    struct Item {
        SceneObject* child;
        LayoutSize wanted;
    };

    std::vector<Item> Items(Axis axis) const;
    LayoutSize Sum(const std::vector<Item>& items, Axis axis) const;
    void Lay(Axis axis);
    void LayAlong(const std::vector<Item>& items);
    void LayAcross(const std::vector<Item>& items);
    bool Sets(Axis axis) const { return axis == Axis::Horizontal ? setsWidth : setsHeight; }
    bool Expands(Axis axis) const { return axis == Axis::Horizontal ? expandsWidth : expandsHeight; }

    Axis _along = Axis::Horizontal;
};

class HorizontalLayout : public LineLayout {
    DESCRIBED(HorizontalLayout, LineLayout)
public:
    HorizontalLayout() : LineLayout(Axis::Horizontal) {}
};

class VerticalLayout : public LineLayout {
    DESCRIBED(VerticalLayout, LineLayout)
public:
    VerticalLayout() : LineLayout(Axis::Vertical) {}
};

}
