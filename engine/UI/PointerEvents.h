#pragma once
#include "engine/UI/PointerHandlers.h"

#include <string>

namespace Engine {

// Tells the components under each finger what it does (see PointerHandlers.h). Input drives it in the input phase of
// every step. It knows no widget.
class PointerEvents {
public:
    // Between places of the screen and of the world that the object's canvas lies in.
    static Vector3 ToWorld(const SceneObject& object, Vector2 screen);
    static Vector2 ToScreen(const SceneObject& object, Vector3 world);
    // The object's rectangle on the screen, also when it is mirrored.
    static Rect ScreenRect(const SceneObject& object);

    static SceneObject* Selected();
    static std::string SelectedName(); // empty for none
    static void Select(SceneObject* object);

    // Who takes a click on this object: itself, or what it lies on.
    static SceneObject* TakerOfClick(SceneObject* object);
    // Ends the finger's drag for its target, which hears of it. The finger stays down.
    static void EndDrag(int pointer);
    // The fingers that are on the object click nothing any more, as when what it offers has become something else.
    static void ForgetPress(const SceneObject& object);

private:
    friend class Input;
    static void Update(Vector2 wheel, Vector2 wheelPosition);
};

}
