#pragma once
#include "engine/UI/Layout/Layout.h"

namespace Engine {

// Where children lie when there is more room than they need.
enum class Alignment {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
};

// Base of what places its children. Switched off it leaves them where they are. Subclasses say in the two
// passes where each child goes; the second one already knows all widths.
class LayoutGroup : public Layout {
    DESCRIBED(LayoutGroup, Layout)
public:
    virtual LayoutSize Measure(Axis axis) const = 0;

    // A child with something to show but no rectangle, which therefore gets no place; else none.
    const SceneObject* ChildWithoutRect() const;

    void SetPadding(const Border& value) { padding = value; }
    void SetChildAlignment(Alignment value) { alignment = value; }

protected:
    virtual void LayoutHorizontally() = 0;
    virtual void LayoutVertically() = 0;

    // The active children with a rectangle that no LayoutElement takes out.
    std::vector<SceneObject*> LaidOut() const;
    // From the left or the upper edge of the group. Without a size the child keeps its own.
    void Place(SceneObject& child, Axis axis, float position, std::optional<float> size = {});

    float Room(Axis axis) const;      // the group's own size
    float PaddingOf(Axis axis) const; // on both sides
    // Where content that needs so much room begins, as the alignment has it.
    float Begin(Axis axis, float needed) const;
    float AlignmentOf(Axis axis) const; // 0, 0.5 or 1 from the left or the top

    Border padding;
    Alignment alignment = Alignment::UpperLeft;

private:
    struct Placed {
        Ref<SceneObject> child;
        float position;
        std::optional<float> size;
        bool operator==(const Placed&) const = default;
    };

    void Run(Axis axis) final;
    void Forget() final;

    std::vector<Placed> _placed[2], _next;
    mutable bool _hasComplained = false;
};

}
