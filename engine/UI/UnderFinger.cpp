/*
 * Finds what lies under each touch and decides which fingers count. Look copies the touches into a
 * new snapshot: a finger that has just come down is judged by CountsOn, a later one keeps the
 * verdict of the snapshot before. Counts, InWorld and WentDownOn read only this snapshot, while At
 * and WouldCount search the canvases as they are now. The remembered presses and the last
 * answering widget outlive the snapshot, since a second click is recognised by comparing it with
 * them.
 */
#include "engine/UI/UnderFinger.h"

#include "engine/Core/AppStatic.h"
#include "engine/Input/Input.h"
#include "engine/Scene/SceneObject.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/PointerEvents.h"
#include "engine/View/Camera.h"

namespace Engine {

namespace {

struct Finger {
    Touch touch;
    bool isOnWorld;
    Ref<SceneObject> object;
    bool counts;
};

struct Press {
    Vector2 place;
    Ref<SceneObject> object; // none: the world
    bool wasOnWorld;
    uint64_t step; // the last in which the finger was down
};

struct Answer {
    Ref<SceneObject> widget;
    uint64_t step = 0;
};

constexpr uint64_t DoubleClick = 30; // steps from the end of one press to the next
// With UnseenUntil at step 100, an object takes fingers from step 112 on.
constexpr uint64_t Glance = 12;
constexpr float Near = 40;

AppStatic<std::vector<Finger>> fingers;
AppStatic<std::map<int, Press>> lastPresses; // of each finger; none once it has moved away: that was a swipe
AppStatic<Answer> lastAnswer;                // to a click

// Whether somebody can have seen it, and taken aim.
bool WasSeen(const SceneObject& object, uint64_t step) {
    return step >= UnderFinger::UnseenUntil(object) + Glance && CanvasGroup::AlphaOf(object) > 0;
}

bool TakesFingers(const SceneObject& object, uint64_t step) {
    const FingerDelay* delay = object.GetComponentInParent<FingerDelay>();
    return delay == nullptr || step >= delay->TakesFingersFrom();
}

// For a finger that came down in this step. It may have had to wait since.
bool CountsOn(SceneObject* object, Vector2 place, uint64_t step) {
    // The open world (null) has no canvas and no delay, so it skips both tests.
    if (object != nullptr && !(WasSeen(*object, step) && TakesFingers(*object, step))) return false;
    // Wherever on the widget the second click comes down.
    if (lastAnswer->widget != nullptr && step < lastAnswer->step + DoubleClick &&
        PointerEvents::TakerOfClick(object) == lastAnswer->widget)
        return false;
    // One remembered press that is near and recent is enough to refuse, whichever finger made it.
    // With its last step at 200, a press close by on another widget is refused up to step 229 and
    // counts from 230.
    return std::ranges::all_of(*lastPresses, [&](const auto& ofFinger) {
        const Press& last = ofFinger.second;
        if (Distance(place, last.place) > Near || step >= last.step + DoubleClick) return true;
        // After EndDoubleClick neither side can match, so a near and recent press is refused
        // wherever it lands.
        return object != nullptr ? last.object == object : last.wasOnWorld;
    });
}

}

SceneObject* UnderFinger::At(Vector2 screen) {
    const std::vector<Canvas*> canvases = Canvas::InDrawOrder();
    // Backwards, because what is drawn last lies on top.
    for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas) {
        if (SceneObject* object = (*canvas)->TouchedAt(PointerEvents::ToWorld((*canvas)->Owner(), screen)))
            return object;
    }
    return nullptr;
}

void UnderFinger::Look() {
    // Collected apart from the old snapshot, because Counts below still has to read that one for
    // fingers that are already down.
    std::vector<Finger> now;
    for (const Touch& touch : Input::Touches()) {
        SceneObject* object = At(touch.position);
        const bool began = touch.phase == TouchPhase::Began;
        // A new finger must still find the object that its touch recorded in `met`; if something
        // else lies there now, the finger doesn't count until it is lifted.
        const bool counts =
            began ? touch.met == Ref(object).Id() && CountsOn(object, touch.position, touch.metAt)
                  : Counts(touch.id);
        if (began && counts) {
            (*lastPresses)[touch.id] = {touch.position, object, object == nullptr, touch.metAt};
        } else if (const auto last = lastPresses->find(touch.id); counts && last != lastPresses->end()) {
            // Renewed as long as the finger is down, so a long press starts the double click time
            // only at its end.
            last->second.step = World::StepNumber();
            if (Distance(touch.position, last->second.place) > Near) lastPresses->erase(last);
        }
        // A finger that doesn't count is neither on the world nor on an object, so InWorld and
        // WentDownOn pass over it without asking.
        now.push_back({touch, counts && object == nullptr, counts ? object : nullptr, counts});
    }
    *fingers = std::move(now);
}

bool UnderFinger::Counts(int touch) {
    const auto found =
        std::ranges::find(*fingers, touch, [](const Finger& finger) { return finger.touch.id; });
    // A finger that is not in the snapshot counts.
    return found == fingers->end() || found->counts;
}

bool UnderFinger::WouldCount(Vector2 screen) {
    return CountsOn(At(screen), screen, World::StepNumber());
}

uint64_t UnderFinger::UnseenUntil(const SceneObject& object) {
    uint64_t step = 0;
    // Canvases may be nested, so the one that was unseen longest decides. Without a canvas the
    // result is 0.
    for (const SceneObject* above = &object; above != nullptr; above = above->Parent()) {
        if (const Canvas* canvas = above->GetComponent<Canvas>())
            step = std::max(step, canvas->UnseenUntil());
    }
    return step;
}

void UnderFinger::EndDoubleClick(const SceneObject* answeredBy) {
    if (answeredBy != nullptr) *lastAnswer = {answeredBy, World::StepNumber()};
    // Place and step stay, so these presses still hold back a second click; only the exceptions
    // for the same object and the open world are taken away.
    for (auto& [finger, last] : *lastPresses) {
        last.object = nullptr;
        last.wasOnWorld = false;
    }
}

std::optional<Vector2> UnderFinger::InWorld(const Camera& camera) {
    // Only the first finger is asked: if it lies on a widget, a second one on the open world
    // changes nothing.
    if (fingers->empty() || !fingers->front().isOnWorld) return std::nullopt;
    return camera.ScreenToWorld(fingers->front().touch.position);
}

bool UnderFinger::WentDownOn(const SceneObject* object) {
    return std::ranges::any_of(*fingers, [object](const Finger& finger) {
        if (finger.touch.phase != TouchPhase::Began) return false;
        if (object == nullptr) return finger.isOnWorld;
        return finger.object != nullptr && finger.object->IsChildOf(*object);
    });
}

}
