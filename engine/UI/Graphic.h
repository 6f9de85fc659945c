#pragma once
#include "engine/Scene/Component.h"

namespace Engine {

class Canvas;
class Painter;

// Base of what is seen on a canvas: images, texts, effects. It fills the rectangle of its object.
class Graphic : public Component {
    DESCRIBED(Graphic, Component)
public:
    Color GetColor() const { return color; }
    void SetColor(Color value) { color = value; }
    float Alpha() const { return color.a; }
    void SetAlpha(float alpha) { color.a = alpha; }
    // Whether touches stop here. What is invisible can be touched, what is off cannot.
    bool IsTouchTarget() const { return touchTarget; }
    void SetTouchTarget(bool target) { touchTarget = target; }

    Canvas* GetCanvas() const; // the nearest one above
    // With the opacity of all groups above.
    float VisibleAlpha() const;
    // Whether the place lies on it, inside all masks above it.
    virtual bool Contains(Vector3 world) const;

    // Draws into the object's rectangle. The colour comes with the opacity of the groups.
    virtual void Draw(Painter& painter, Color visible) = 0;

protected:
    // Read anew for every frame, so that animators may drive them.
    Color color;
    bool touchTarget = true;
};

}
