/*
 * Turns touches and the wheel into calls to the handlers on scene objects. Update gives each touch
 * its Pointer, kept by id from Press through Move to End, which settles whether it was a click.
 * The takers of press, click and drag are each sought upwards from the object hit, so they may be
 * three different objects. Handlers run in the midst of these steps and may call Select, EndDrag
 * or ForgetPress, which is why shared state is changed before they are told and looked at again
 * afterwards.
 */
#include "engine/UI/PointerEvents.h"

#include "engine/Core/AppStatic.h"
#include "engine/Input/Input.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/UnderFinger.h"
#include "engine/View/Camera.h"

namespace Engine {

namespace {

// How far a finger may move before it drags, and how far beside the pressed object it may be lifted.
constexpr float DragThreshold = 20, Forgiveness = 28;

struct Pointer {
    PointerEvent event;
    Ref<SceneObject> clicked; // who gets the click if it comes to one
    std::vector<Ref<SceneObject>> hovered;
};

struct State {
    std::map<int, Pointer> pointers;
    Ref<SceneObject> selected;
};

AppStatic<State> state;

// A handler may destroy or switch off those after it.
template <class Handler, class... Args>
void Tell(SceneObject* object, void (Handler::*method)(Args...), std::type_identity_t<Args>... args) {
    if (object == nullptr) return;
    // Goes through a copy, so a handler may add or remove components without upsetting the loop.
    for (Component* component : std::vector(object->Components())) {
        // Asked right before each call, as an earlier handler may have switched this one off.
        if (!component->IsActiveAndEnabled()) continue;
        if (Handler* handler = As<Handler>(component)) (handler->*method)(args...);
    }
}

// The nearest object wins, starting with the given one; a component that is switched off does not
// count.
template <class Handler>
SceneObject* FindTaker(SceneObject* object) {
    for (; object != nullptr; object = object->Parent()) {
        for (Component* component : object->Components()) {
            if (component->IsActiveAndEnabled() && As<Handler>(component) != nullptr) return object;
        }
    }
    return nullptr;
}

// The place on the object that is nearest to the finger, when the finger is just beside it.
std::optional<Vector2> PlaceBeside(const SceneObject& object, Vector2 screen) {
    if (object.GetRect() == nullptr) return std::nullopt;
    const Vector3 local = object.ToLocal(PointerEvents::ToWorld(object, screen));
    const Rect rect = object.GetRect()->LocalRect();
    // Stays one unit inside the edge so that the place really hits the object. In a rectangle
    // narrower than two units both limits become rect.x + 1, which keeps the upper one from
    // falling below the lower.
    const Vector3 nearest(Clamp(local.x, rect.x + 1, std::max(rect.Right() - 1, rect.x + 1)),
                          Clamp(local.y, rect.y + 1, std::max(rect.Top() - 1, rect.y + 1)));
    const Vector2 place = PointerEvents::ToScreen(object, object.ToWorld(nearest));
    // Measured on the screen, so the tolerance is the same at any scale: a finger 10 beside the
    // edge finds a place about 11 away, one 40 beside it finds none.
    return Distance(place, screen) <= Forgiveness ? std::optional(place) : std::nullopt;
}

// Gives what is under the finger, but lets a finger that has slipped just off the pressed object
// still count as on it.
SceneObject* ObjectUnder(const Pointer& pointer) {
    const auto isOn = [](SceneObject* hit, const SceneObject& object) {
        return hit != nullptr && hit->IsChildOf(object);
    };
    SceneObject* hit = UnderFinger::At(pointer.event.position);
    const SceneObject* pressed = pointer.event.pressed;
    if (pressed == nullptr || isOn(hit, *pressed)) return hit;
    const std::optional<Vector2> beside = PlaceBeside(*pressed, pointer.event.position);
    SceneObject* second = beside ? UnderFinger::At(*beside) : nullptr;
    // If something else covers the nearest place, the pressed object does not get the benefit and
    // the real hit stands.
    return isOn(second, *pressed) ? second : hit;
}

// Compares the chain from the hit up to the root with the previous one, so parents that stay under
// the finger hear nothing when it moves between their children. All exits come before the enters,
// both from the inside outwards.
void Hover(Pointer& pointer, SceneObject* hit) {
    std::vector<Ref<SceneObject>> now;
    for (SceneObject* object = hit; object != nullptr; object = object->Parent()) now.push_back(object);
    // The new list is stored before any handler runs.
    const std::vector<Ref<SceneObject>> before = std::exchange(pointer.hovered, now);
    const auto has = [](const std::vector<Ref<SceneObject>>& list, const Ref<SceneObject>& object) {
        return std::find(list.begin(), list.end(), object) != list.end();
    };
    for (const Ref<SceneObject>& object : before) {
        if (!has(now, object)) Tell<HoverHandler>(object, &HoverHandler::OnPointerExit, pointer.event);
    }
    for (const Ref<SceneObject>& object : now) {
        if (!has(before, object)) Tell<HoverHandler>(object, &HoverHandler::OnPointerEnter, pointer.event);
    }
}

void Release(Pointer& pointer) {
    // Cleared first, so each press gets one OnPointerUp: when a drag has already released it, End
    // finds nothing left to tell.
    const Ref<SceneObject> pressed = std::exchange(pointer.event.pressed, nullptr);
    Tell<PressHandler>(pressed, &PressHandler::OnPointerUp, pointer.event);
}

void Press(Pointer& pointer) {
    PointerEvent& event = pointer.event;
    const Ref<SceneObject> hit = UnderFinger::At(event.position);
    event.press = event.position;
    // The drag target is set even if the press below is refused, so a list can still be swiped.
    event.dragTarget = FindTaker<DragHandler>(hit);
    if (UnderFinger::WentDownOn(hit)) { // and not on what another finger has uncovered or opened in this step
        event.pressed = FindTaker<PressHandler>(hit);
        pointer.clicked = FindTaker<ClickHandler>(hit);
    }

    // Pressing where nothing takes the focus passes null and so deselects. This comes before
    // OnPointerDown, so the old selection has ended by then.
    PointerEvents::Select(FindTaker<FocusHandler>(hit));
    Hover(pointer, hit);
    // Told before any movement, while the handler can still change how the drag will start, such
    // as whether the threshold applies.
    Tell<DragHandler>(event.dragTarget, &DragHandler::OnPotentialDrag, event);
    Tell<PressHandler>(event.pressed, &PressHandler::OnPointerDown, event);
}

void Move(Pointer& pointer) {
    PointerEvent& event = pointer.event;
    Hover(pointer, ObjectUnder(pointer));
    if (event.dragTarget == nullptr) return;
    if (!event.isDragging) {
        const Vector2 way = event.position - event.press;
        // The straight distance from the press counts: a way of 12 and 16 is exactly 20 and starts
        // the drag.
        if (event.usesThreshold && way.Length() < DragThreshold) return;
        event.isDragging = true;
        // OnBeginDrag gets the whole way since the press as its delta; OnDrag then gets this
        // step's own delta again.
        const Vector2 delta = std::exchange(event.delta, way);
        Tell<DragHandler>(event.dragTarget, &DragHandler::OnBeginDrag, event);
        event.delta = delta;
        // OnBeginDrag may have called EndDrag, which takes the target away.
        if (event.dragTarget == nullptr) return;
        // The finger now belongs to the drag: a list that is swiped does not press its buttons.
        pointer.clicked = nullptr;
        // An object that takes both press and drag stays pressed while it is dragged.
        if (event.pressed != event.dragTarget) Release(pointer);
    }
    Tell<DragHandler>(event.dragTarget, &DragHandler::OnDrag, event);
}

void End(Pointer& pointer, bool isCanceled) {
    PointerEvent& event = pointer.event;
    // A canceled touch hits nothing, so it can be neither click nor tap, but up, drag end and exit
    // are still told.
    const Ref<SceneObject> hit = isCanceled ? nullptr : ObjectUnder(pointer);
    // The finger must end on the same taker it went down on. This is settled before Release, which
    // clears the pressed object and runs handlers.
    const bool isClick =
        event.mayClick && pointer.clicked != nullptr && FindTaker<ClickHandler>(hit) == pointer.clicked;
    const bool isTap =
        event.mayClick && event.pressed != nullptr && FindTaker<PressHandler>(hit) == event.pressed;
    Release(pointer);
    // Kept apart because ForgetPress below clears pointer.clicked for this pointer, too.
    const Ref<SceneObject> clicked = isClick ? pointer.clicked : nullptr;
    if (isTap && !event.countsEach) UnderFinger::EndDoubleClick(clicked);
    // Two fingers that tap it together are one click.
    if (clicked != nullptr && !event.countsEach) PointerEvents::ForgetPress(*clicked);
    Tell<ClickHandler>(clicked, &ClickHandler::OnPointerClick, event);
    if (event.isDragging) Tell<DragHandler>(event.dragTarget, &DragHandler::OnEndDrag, event);
    Hover(pointer, nullptr);
}

}

static Camera* CameraOf(const SceneObject& object) {
    Canvas* canvas = object.GetComponentInParent<Canvas>();
    // Without a canvas or a camera, screen and world places are taken as the same.
    return canvas != nullptr ? canvas->RootCanvas().WorldCamera() : nullptr;
}

Vector3 PointerEvents::ToWorld(const SceneObject& object, Vector2 screen) {
    const Camera* camera = CameraOf(object);
    Vector3 world = camera != nullptr ? camera->ScreenToWorld(screen) : Vector3(screen);
    world.z = object.Position().z; // places on a canvas count in its own plane
    return world;
}

Rect PointerEvents::ScreenRect(const SceneObject& object) {
    // The object must have a rectangle. Two opposite corners are enough, and taking minimum and
    // absolute difference keeps the size positive when they come out swapped.
    const auto corners = object.GetRect()->WorldCorners();
    const Vector2 a = ToScreen(object, corners[0]), b = ToScreen(object, corners[2]);
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
}

Vector2 PointerEvents::ToScreen(const SceneObject& object, Vector3 world) {
    const Camera* camera = CameraOf(object);
    return camera != nullptr ? camera->WorldToScreen(world) : world;
}

SceneObject* PointerEvents::Selected() {
    return state->selected;
}
std::string PointerEvents::SelectedName() {
    return state->selected != nullptr ? state->selected->Name() : "";
}

void PointerEvents::Select(SceneObject* object) {
    const Ref<SceneObject> now = object;
    if (state->selected == now) return;
    const Ref<SceneObject> before = std::exchange(state->selected, now);
    Tell<FocusHandler>(before, &FocusHandler::OnDeselected);
    // OnDeselected may have selected something else; then this object is no longer the selected
    // one and is not told that it is.
    if (state->selected == now) Tell<FocusHandler>(now, &FocusHandler::OnSelected);
}

SceneObject* PointerEvents::TakerOfClick(SceneObject* object) {
    return FindTaker<ClickHandler>(object);
}

void PointerEvents::EndDrag(int id) {
    const auto found = state->pointers.find(id);
    if (found == state->pointers.end()) return;
    PointerEvent& event = found->second.event;
    // Without a target the finger drags nothing any more, and End does not send a second
    // OnEndDrag.
    const Ref<SceneObject> target = std::exchange(event.dragTarget, nullptr);
    if (event.isDragging) Tell<DragHandler>(target, &DragHandler::OnEndDrag, event);
}

void PointerEvents::ForgetPress(const SceneObject& object) {
    for (auto& [id, pointer] : state->pointers) {
        // Takes away only the click, for every finger; the press itself still gets its
        // OnPointerUp.
        if (pointer.clicked != nullptr && pointer.clicked->IsChildOf(object)) pointer.clicked = nullptr;
    }
}

void PointerEvents::Update(Vector2 wheel, Vector2 wheelPosition) {
    UnderFinger::Look();
    Tell<FocusHandler>(state->selected, &FocusHandler::OnKeys);
    // A copy, so handlers cannot change the list under the loop.
    for (const Touch& touch : std::vector(Input::Touches())) {
        // Starts afresh even if an earlier touch left something under this id.
        if (touch.phase == TouchPhase::Began) state->pointers[touch.id] = {};
        const auto found = state->pointers.find(touch.id);
        // A touch whose beginning was not seen here is ignored until it ends.
        if (found == state->pointers.end()) continue;
        Pointer& pointer = found->second;
        pointer.event.pointer = touch.id;
        pointer.event.position = touch.position;
        pointer.event.delta = touch.delta;
        if (touch.phase == TouchPhase::Began) {
            Press(pointer);
        } else if (touch.phase == TouchPhase::Moved) {
            Move(pointer);
        } else if (touch.IsOver()) {
            End(pointer, touch.phase == TouchPhase::Canceled);
            // Erased only after End, whose handlers may still look through the pointers.
            state->pointers.erase(touch.id);
        }
    }
    if (wheel == Vector2()) return;
    // The wheel belongs to no finger, so its event is made for this one call and not kept.
    PointerEvent event{.pointer = -1, .press = wheelPosition, .position = wheelPosition, .wheel = wheel};
    Tell<WheelHandler>(FindTaker<WheelHandler>(UnderFinger::At(wheelPosition)), &WheelHandler::OnWheel,
                       event);
}

}
