#pragma once
#include "engine/Core/Event.h"
#include "engine/Scene/Component.h"
#include "engine/UI/PointerHandlers.h"

namespace Engine {

// Moves its content inside its viewport: with the finger, then on by its own speed, and elastically back from
// beyond the ends. Pagers and carousels extend it. A drag that it can't follow, since it scrolls the other
// way, goes to the scroll view around it. A TouchArea or picture on it catches the finger between its
// children.
class ScrollView : public Component, public DragHandler, public WheelHandler {
    DESCRIBED(ScrollView, Component)
public:
    Event<Vector2> scrolled; // with the normalised position

    SceneObject* Content() const { return content; }
    void SetContent(SceneObject* object) { content = object; }
    SceneObject* Viewport() const; // its own object where there is no other
    bool IsHorizontal() const { return horizontal; }
    void SetHorizontal(bool scrolls) { horizontal = scrolls; }
    bool IsVertical() const { return vertical; }

    Vector2 Velocity() const { return _velocity; } // in units a second
    void SetVelocity(Vector2 velocity) { _velocity = velocity; }
    void StopMovement() { _velocity = {}; }
    bool IsDragging() const { return _isDragging; }
    // Lets go of the content although the finger is still down.
    void EndDrag();

    // From 0, the left or the bottom, to 1. Content that fits rests where its pivot says. Sizes must be up to
    // date: see Canvas::UpdateAll.
    Vector2 NormalizedPosition() const;
    void SetNormalizedPosition(Vector2 position);

    void OnPotentialDrag(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override;

protected:
    void OnStarted() override;
    void OnLateFrame() override;
    void OnDisabled() override;

    Ref<SceneObject> content, viewport;
    bool horizontal = true, vertical = true;
    bool inertia = true;         // moves on when the finger is lifted
    bool elastic = true;         // may be pulled beyond its ends
    float deceleration = 0.135f; // what is left of the speed after a second
    float elasticity = 0.1f;     // about the seconds that the way back takes
    float softEdge = 0;          // where there is more, the viewport's RectMask fades out over so much

private:
    Rect ContentBounds() const;        // in the viewport's units, at least as large as it
    Vector2 Excess(Vector2 way) const; // the way back from beyond the ends, after moving so far
    void MoveContent(Vector2 way);
    void Glide(float seconds);
    void SoftenEdges();
    Vector2 PlaceOf(const PointerEvent& event) const;

    Vector2 _velocity, _dragStart, _contentStart, _lastPosition;
    bool _isDragging = false;
    int _pointer = 0;
};

}
