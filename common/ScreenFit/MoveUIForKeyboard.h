#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Common {

// Lifts a rectangle while the screen's keyboard would cover a part of it, a text field.
class MoveUIForKeyboard : public Component {
    DESCRIBED(MoveUIForKeyboard, Component)
protected:
    void OnCreated() override;
    void OnFrame() override;

    Ref<SceneObject> _rectToCheck;

private:
    Ref<SceneObject> _rectToMove;
    Vector2 _rectToMoveDefaultPosition;
    bool _isShifted = false;
};

// The main menu's: it keeps clear whichever field was selected last.
class MoveMainMenuForKeyboard : public MoveUIForKeyboard {
    DESCRIBED(MoveMainMenuForKeyboard, MoveUIForKeyboard)
public:
    static MoveMainMenuForKeyboard* Instance() { return _instance.Get(); }

    void SetIntersectingRect(SceneObject* rect) { _rectToCheck = rect; }

protected:
    void OnCreated() override;

private:
    static inline InstanceSlot<MoveMainMenuForKeyboard> _instance;
};

// Stands on a text field of the main menu, bound to its being selected.
class MoveMainMenuForKeyboardNotifier : public Component {
    DESCRIBED(MoveMainMenuForKeyboardNotifier, Component)
public:
    void NotifySelected();
};

}
