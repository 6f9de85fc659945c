#pragma once
#include "engine/Scene/Component.h"

namespace Engine {

enum class Axis { Horizontal, Vertical };

inline float Along(Vector2 value, Axis axis) {
    return axis == Axis::Horizontal ? value.x : value.y;
}

// How much room something wants along one axis. Flexible is its share of what is left over.
struct LayoutSize {
    float minimum = 0, preferred = 0, flexible = 0;
};

// Base of what sets the places or sizes of rectangles: groups and fitters. While it is enabled it runs in the
// layout phase of every step, first for all widths, then for all heights, from the outside inwards. It writes
// only when its result has changed, so that animations may move what it has placed. Closed canvases are left
// alone until they open.
class Layout : public Component {
    DESCRIBED(Layout, Component)
public:
    // Lays out everything from this object down now, on closed canvases, too.
    static void Rebuild(SceneObject& tree);
    static void RebuildAll();
    // The room an object wants: what its LayoutElement says, else what its layout, text or picture needs.
    static LayoutSize SizeOf(const SceneObject& object, Axis axis);

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    virtual void Run(Axis axis) = 0;
    // What takes its size from its own content runs first, from the inside outwards: groups place it by it.
    virtual bool FitsContent() const { return false; }
    // Lets the next run write whatever its result is.
    virtual void Forget() {}

private:
    static void RunAll(const std::vector<Ref<Layout>>& layouts);
};

}
