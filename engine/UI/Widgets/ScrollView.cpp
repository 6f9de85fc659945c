/*
 * Moves the content by finger, by wheel or by its own speed, and measures in the viewport's units
 * how far it stands beyond an end. A drag places the content from where finger and content were at
 * its start; without one, OnLateFrame lets Glide carry it on or pull it back. Excess is what they
 * share: the way back that is added to a movement to end it at the edge. OnLateFrame then softens
 * the edges, derives the speed during a drag and reports movement of whatever origin.
 */
#include "engine/UI/Widgets/ScrollView.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Mask.h"
#include "engine/UI/PointerEvents.h"

namespace Engine {

namespace {

constexpr float Step = float(World::StepSeconds);
// Slower, what somebody has seen and aimed at is still under his finger when he presses it.
constexpr float GlidingSpeed = 80;
constexpr float WheelWay = 160; // for one notch

// The further beyond the end, the harder to pull: never more than the viewport's size.
float Stretch(float excess, float room) {
    // A viewport without size would divide by zero below.
    if (room <= 0) return 0;
    // In a room of 100, a pull of 10 beyond the end gives about 5.2 and one of 100 about 35.5.
    const float pulled = (1 - 1 / (std::abs(excess) * 0.55f / room + 1)) * room;
    return std::copysign(pulled, excess);
}

// Follows the target like a spring without swing.
float Settle(float from, float to, float& speed, float smoothTime, float seconds) {
    const float omega = 2 / std::max(smoothTime, 1e-4f), x = omega * seconds;
    // Comes close to e^-x, and stays between 0 and 1 however long the step is.
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const float way = from - to, pull = (speed + omega * way) * seconds;
    speed = (speed - omega * pull) * decay;
    const float result = to + (way + pull) * decay;
    // Still on the near side of the target. Once past it, the result is put exactly on the target
    // and the speed cleared, so nothing swings back.
    if ((to > from) != (result > to)) return result;
    speed = 0;
    return to;
}

}

SceneObject* ScrollView::Viewport() const {
    return viewport != nullptr ? viewport.Get() : &Owner();
}

void ScrollView::OnStarted() {
    // Otherwise the first late frame would take the content's initial place for a movement and
    // report it.
    if (content != nullptr && content->GetRect() != nullptr)
        _lastPosition = content->GetRect()->AnchoredPosition();
}

void ScrollView::OnDisabled() {
    EndDrag();
    _velocity = {};
}

Rect ScrollView::ContentBounds() const {
    const Rect view = Viewport()->GetRect()->LocalRect();
    Vector2 min(INFINITY, INFINITY), max(-INFINITY, -INFINITY);
    // Corners are taken through the world into the viewport's space, so the content's own scale
    // counts too.
    for (const Vector3 corner : content->GetRect()->WorldCorners()) {
        const Vector3 place = Viewport()->ToLocal(corner);
        min = {std::min(min.x, place.x), std::min(min.y, place.y)};
        max = {std::max(max.x, place.x), std::max(max.y, place.y)};
    }
    const Vector2 pivot = content->GetRect()->Pivot(), size = max - min;
    const Vector2 missing(std::max(view.width - size.x, 0.0f), std::max(view.height - size.y, 0.0f));
    // Content that is too small is widened to the view, shared out by its pivot: 60 in a view of
    // 100 with pivot 0.25 lacks 40, of which 10 go before it and 30 behind. Such content has one
    // resting place and nothing to scroll.
    min -= missing * pivot;
    return {min.x, min.y, size.x + missing.x, size.y + missing.y};
}

Vector2 ScrollView::Excess(Vector2 way) const {
    const Rect view = Viewport()->GetRect()->LocalRect(), bounds = ContentBounds();
    const auto excess = [](float low, float high, float viewLow, float viewHigh) {
        // A hundredth is lost in sums of fractions, not pulled.
        if (low > viewLow + 0.01f) return viewLow - low;
        return high < viewHigh - 0.01f ? viewHigh - high : 0;
    };
    // The sign points back: with a view from 0 to 100 and content from -20 to 180, a way of 30
    // puts the left end at 10 and gives -10. The bounds are never smaller than the view, so an
    // axis can't be open at both ends.
    return {horizontal ? excess(bounds.x + way.x, bounds.Right() + way.x, view.x, view.Right()) : 0,
            vertical ? excess(bounds.y + way.y, bounds.Top() + way.y, view.y, view.Top()) : 0};
}

void ScrollView::MoveContent(Vector2 way) {
    UIRect& rect = *content->GetRect();
    rect.SetAnchoredPosition(rect.AnchoredPosition() + Vector2(horizontal ? way.x : 0, vertical ? way.y : 0));
}

Vector2 ScrollView::NormalizedPosition() const {
    if (content == nullptr) return {};
    const Rect view = Viewport()->GetRect()->LocalRect(), bounds = ContentBounds();
    const Vector2 hidden = bounds.Size() - view.Size(), pivot = content->GetRect()->Pivot();
    // With the view at 0, the content at -50 and 100 hidden, this is 0.5. Where nothing is hidden
    // the pivot stands in for a division by zero.
    return {hidden.x > 0.01f ? (view.x - bounds.x) / hidden.x : pivot.x,
            hidden.y > 0.01f ? (view.y - bounds.y) / hidden.y : pivot.y};
}

void ScrollView::SetNormalizedPosition(Vector2 position) {
    if (content == nullptr) return;
    const Rect view = Viewport()->GetRect()->LocalRect(), bounds = ContentBounds();
    // The reverse of NormalizedPosition: for 0.5 with 100 hidden the content has to begin at -50,
    // so from -20 it moves by -30. An axis that doesn't scroll stays where it is.
    MoveContent(view.Min() - position * (bounds.Size() - view.Size()) - bounds.Min());
    // Otherwise the content would glide away from the place just set.
    _velocity = {};
}

// ---- the finger

Vector2 ScrollView::PlaceOf(const PointerEvent& event) const {
    // Measured in the viewport, which stands still; in the content's own space the place would
    // shift with each movement.
    return Viewport()->ToLocal(PointerEvents::ToWorld(*Viewport(), event.position));
}

void ScrollView::OnPotentialDrag(PointerEvent& event) {
    // The finger stops a list that is gliding; it does not mean what happens to pass under it.
    if (_velocity.Length() > GlidingSpeed) event.mayClick = false;
    _velocity = {};
}

void ScrollView::OnBeginDrag(PointerEvent& event) {
    const bool isSideways = std::abs(event.delta.x) >= std::abs(event.delta.y);
    const SceneObject* parent = Owner().Parent();
    // The search begins at the parent, so that it doesn't find this view itself.
    ScrollView* outer = parent != nullptr ? parent->GetComponentInParent<ScrollView>() : nullptr;
    if (!(isSideways ? horizontal : vertical) && outer != nullptr && outer->IsActiveAndEnabled()) {
        event.dragTarget = &outer->Owner();
        // The outer view may hand the drag on in the same way, until one can follow it or there is
        // none further out.
        outer->OnBeginDrag(event);
        return;
    }
    // A second finger doesn't take over a drag that is under way.
    if (content == nullptr || _isDragging) return;
    _isDragging = true;
    _pointer = event.pointer;
    _dragStart = PlaceOf(event);
    _contentStart = content->GetRect()->AnchoredPosition();
}

void ScrollView::OnDrag(PointerEvent& event) {
    if (!_isDragging || event.pointer != _pointer || content == nullptr) return;
    // Reckoned from the start of the drag, not from the last event. What stretching held back is
    // thus never added up, and a finger that returns finds the content where it was.
    const Vector2 place = _contentStart + PlaceOf(event) - _dragStart;
    const Vector2 way = place - content->GetRect()->AnchoredPosition(), excess = Excess(way);
    const Vector2 room = Viewport()->GetRect()->Size();
    // Way and excess together lead just to the end, and the stretched part goes beyond it: with a
    // room of 100, a way of 10 from the end has an excess of -10 and leaves 5.2.
    MoveContent(way + excess -
                (elastic ? Vector2(Stretch(excess.x, room.x), Stretch(excess.y, room.y)) : Vector2()));
}

void ScrollView::OnEndDrag(PointerEvent& event) {
    if (event.pointer == _pointer) _isDragging = false;
}

void ScrollView::EndDrag() {
    if (_isDragging) PointerEvents::EndDrag(_pointer);
    _isDragging = false;
}

void ScrollView::OnWheel(PointerEvent& event) {
    if (content == nullptr || _isDragging) return;
    // A list that only scrolls sideways does so with the common wheel, too.
    const float sideways = event.wheel.x == 0 && !vertical ? -event.wheel.y : event.wheel.x;
    const Vector2 way = Vector2(-sideways, -event.wheel.y) * WheelWay;
    _velocity = {};
    // The wheel stops at the end, even where the finger could pull beyond it.
    MoveContent(way + Excess(way));
}

// ---- on its own

void ScrollView::Glide(float seconds) {
    const Vector2 excess = Excess({});
    Vector2 way;
    const auto glide = [&](float beyond, float& speed) {
        // Goes from 0 because only the way is wanted. The speed is handed on, so a list that runs
        // past its end first slows down there and then comes back.
        if (elastic && beyond != 0) return Settle(0, beyond, speed, elasticity, seconds);
        // A power of the time, so the slowing doesn't depend on the length of a step: with 0.135,
        // a speed of 100 is 13.5 after a second.
        speed = inertia ? speed * std::pow(deceleration, seconds) : 0;
        if (std::abs(speed) < 1) speed = 0;
        return speed * seconds;
    };
    way.x = glide(excess.x, _velocity.x);
    way.y = glide(excess.y, _velocity.y);
    // Without elasticity, whatever would go beyond an end is cut off in the same step.
    if (!elastic) way += Excess(way);
    if (way != Vector2()) MoveContent(way);
}

// What is hidden comes into sight softly, and the last row stands there whole.
void ScrollView::SoftenEdges() {
    RectMask* mask = softEdge > 0 ? Viewport()->GetComponent<RectMask>() : nullptr;
    if (mask == nullptr) return;
    const Rect view = Viewport()->GetRect()->LocalRect(), bounds = ContentBounds();
    const auto soft = [this](bool scrolls, float hidden) {
        // The edge is only as soft as there is something hidden: with a softEdge of 30, 10 hidden
        // give 10, 200 give 30, and an end that is reached or pulled inwards gives 0.
        return scrolls ? std::clamp(hidden, 0.0f, softEdge) : 0;
    };
    mask->SetSoftness({.left = soft(horizontal, view.x - bounds.x),
                       .bottom = soft(vertical, view.y - bounds.y),
                       .right = soft(horizontal, bounds.Right() - view.Right()),
                       .top = soft(vertical, bounds.Top() - view.Top())});
}

void ScrollView::OnLateFrame() {
    if (content == nullptr) return;
    if (!_isDragging) Glide(Step);
    SoftenEdges();
    const Vector2 position = content->GetRect()->AnchoredPosition(), way = position - _lastPosition;
    // Kept before the listeners are called: if one of them moves the content, the next late frame
    // notices it.
    _lastPosition = position;
    // The speed of the last few steps counts: a finger that has rested gives none.
    if (_isDragging && inertia) _velocity = Lerp(_velocity, way / Step, Step * 10);
    if (way != Vector2()) scrolled(NormalizedPosition());
}

DESCRIBE(ScrollView) {
    Field<&Self::content>();
    Field<&Self::viewport>();
    Field<&Self::horizontal>();
    Field<&Self::vertical>();
    Field<&Self::inertia>();
    Field<&Self::elastic>();
    Field<&Self::deceleration>();
    Field<&Self::elasticity>();
    Field<&Self::softEdge>();
    Field<&Self::scrolled>();
}

}
