#pragma once
#include "engine/Core/Math.h"
#include "engine/Core/Object.h"

#include <optional>

namespace Engine {

class Camera;
class SceneObject;

// What is under this finger? Whoever waits for a touch asks here: widgets, what lies in the world behind them, a
// lesson, a powerup that is aimed. What lies on top gets the touch, also while it still fades. Something that fills
// the screen and has openings says where by its Contains (engine/UI/Graphic.h).
class UnderFinger {
public:
    // The foremost thing on a canvas at this place of the screen. None: the world lies open there.
    static SceneObject* At(Vector2 screen);

    // These ask for the fingers as they came down on this step's screen: what closes under one was still there.
    //
    // Where the first finger is in the world, as this camera sees it. None without a finger, or where something lies
    // over the world.
    static std::optional<Vector2> InWorld(const Camera& camera);
    // Whether a finger goes down on this object or something on it, or (none) on the open world: "tap anywhere".
    static bool WentDownOn(const SceneObject* object);

    // A double click is one click: its second one does nothing, neither to the widget that has answered the first one
    // nor to what that has uncovered. Each counts in the open world, and on a button that says so. Nor does a finger do
    // anything to what was not there when it came down, or has only just opened: nobody has seen that.
    static bool Counts(int touch);
    static bool WouldCount(Vector2 screen); // a finger that came down now
    // Widgets need not call it. For who answers "tap anywhere" by showing something new: a double click's second one
    // skips nothing. A widget that has answered hears of no second one, wherever on it that comes down.
    static void EndDoubleClick(const SceneObject* answeredBy = nullptr);
    // The last step in which a canvas that the object lies on was not seen yet.
    static uint64_t UnseenUntil(const SceneObject& object);

private:
    friend class PointerEvents;
    static void Look();
};

}
