#pragma once
#include "engine/Core/Event.h"
#include "engine/Scene/Component.h"

namespace Engine {

class Canvas;
class Painter;

// Base of what is seen on a canvas: images, texts, effects. It fills the rectangle of its object.
class Graphic : public Component {
    DESCRIBED(Graphic, Component)
public:
    virtual Color GetColor() const { return color; }
    virtual void SetColor(Color value) { color = value; }
    float Alpha() const { return color.a; }
    void SetAlpha(float alpha) { color.a = alpha; }
    // Whether touches stop here. Unless it says otherwise they pass through, except on the object of a widget
    // that wants them. What is invisible can be touched, what is off cannot.
    bool IsTouchTarget() const;
    void SetTouchTarget(bool target) { touchTarget = target; }
    // Whether masks above cut it.
    bool IsMaskable() const { return maskable; }
    void SetMaskable(bool isMaskable) { maskable = isMaskable; }

    Canvas* GetCanvas() const; // the nearest one above
    // With the opacity of all groups above.
    float VisibleAlpha() const;
    // Whether the place lies on it, inside all masks above it.
    virtual bool Contains(Vector3 world) const;
    // Whether any of it lies inside all masks above it. Scrolled out of view, it answers false.
    bool IsInView() const;

    // Draws into the object's rectangle. The colour comes with the opacity of the groups.
    virtual void Draw(Painter& painter, Color visible) = 0;

protected:
    // Empty for an object that has no rectangle.
    Rect LocalRect() const;

    // Read anew for every frame, so that animators may drive them.
    Color color;
    std::optional<bool> touchTarget;
    bool maskable = true;
};

}
