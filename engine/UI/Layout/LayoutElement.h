#pragma once
#include "engine/Scene/Component.h"

namespace Engine {

// Says how much room its object wants in a layout, or that the layout should leave it alone. Numbers below
// zero say nothing: the content decides.
class LayoutElement : public Component {
    DESCRIBED(LayoutElement, Component)
public:
    Vector2 Minimum() const { return _minimum; }
    Vector2 Preferred() const { return _preferred; }
    // Its share of the room that is left over.
    Vector2 Flexible() const { return _flexible; }
    void SetFlexible(Vector2 share) { _flexible = share; }
    bool IsIgnored() const { return _ignore; }
    void SetIgnored(bool ignored) { _ignore = ignored; }

private:
    Vector2 _minimum{-1, -1}, _preferred{-1, -1}, _flexible{-1, -1};
    bool _ignore = false;
};

}
