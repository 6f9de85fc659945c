#pragma once
#include "engine/Core/Math.h"
#include "engine/Core/Object.h"

namespace Engine {

class SceneObject;

// What one finger is doing, from its press to its end. Places are units of the virtual screen; see
// PointerEvents::ToWorld for places on a canvas.
struct PointerEvent {
    int pointer = 0; // the touch's id
    Vector2 press;   // where it went down
    Vector2 position;
    Vector2 delta; // since the last step; when a drag begins, the whole way since the press
    Vector2 wheel; // notches, for wheel events only
    bool isDragging = false;
    bool mayClick = true;      // cleared by who has used the press for something else
    bool countsEach = false;   // set by who hears both clicks of a double click
    bool usesThreshold = true; // cleared by who wants its drag to begin with the smallest movement
    Ref<SceneObject> pressed;  // who took the press; none once a drag has taken the finger away from it
    Ref<SceneObject>
        dragTarget; // who gets the drag. Begin-drag may clear it, or hand the drag to somebody else.
};

// A component takes part in pointer events by also being one of these. Each event goes to the nearest object
// that can take it, searched from what was hit upwards, and there to all enabled components that can.

class PressHandler {
public:
    virtual ~PressHandler() = default;
    virtual void OnPointerDown(PointerEvent& event) {}
    // Also when the finger has left the object, or was taken away by a drag.
    virtual void OnPointerUp(PointerEvent& event) {}
};

// On a widget that takes no finger at first.
class FingerDelay {
public:
    virtual ~FingerDelay() = default;
    virtual uint64_t TakesFingersFrom() const = 0; // step
};

class ClickHandler {
public:
    virtual ~ClickHandler() = default;
    // Down and up on the same object, without a drag between.
    virtual void OnPointerClick(PointerEvent& event) {}
};

// A finger counts only while it touches. Unlike the others, these also go to all objects above what was hit.
class HoverHandler {
public:
    virtual ~HoverHandler() = default;
    virtual void OnPointerEnter(PointerEvent& event) {}
    virtual void OnPointerExit(PointerEvent& event) {}
};

class DragHandler {
public:
    virtual ~DragHandler() = default;
    virtual void OnPotentialDrag(PointerEvent& event) {} // with the press
    virtual void OnBeginDrag(PointerEvent& event) {}
    virtual void OnDrag(PointerEvent& event) {} // at most once a step, and only when the finger has moved
    virtual void OnEndDrag(PointerEvent& event) {}
};

class WheelHandler {
public:
    virtual ~WheelHandler() = default;
    virtual void OnWheel(PointerEvent& event) {}
};

// Who can be the selected object: the one that typed keys go to. A press anywhere else deselects it.
class FocusHandler {
public:
    virtual ~FocusHandler() = default;
    virtual void OnSelected() {}
    virtual void OnDeselected() {}
    // Once a step while selected, before all frame hooks: keys may be consumed here.
    virtual void OnKeys() {}
};

}
