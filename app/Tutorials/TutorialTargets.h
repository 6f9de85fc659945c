#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/SceneObject.h"
#include "engine/Scene/World.h"

namespace Engine {
class Button;
class Graphic;
}

namespace Snorb {

enum class TutorialPointerDirection { Left, Right, Up, Down, UpLeft, UpRight, DownLeft, DownRight };

struct TutorialPointerDirectionHelper {
    static int GetScaleMultiplier(TutorialPointerDirection direction);
    static int GetRotation(TutorialPointerDirection direction);
};

// Something in the menu that a tutorial may frame, by its id.
class TutorialHighlightTarget : public Component {
    DESCRIBED(TutorialHighlightTarget, Component)
public:
    std::string TutorialId;

    SceneObject& Framed() const; // the graphic's object, else the own
    Rect OnScreen() const;
    bool IsOnScreen() const; // its middle: a list may have taken it away
    bool IsShown() const;    // active, and on no canvas that is switched off

    // The first of that id that suits; one that is shown before all others.
    template <class T>
    static T* Find(std::string_view id, const std::function<bool(const T&)>& suits = {}) {
        T* hidden = nullptr;
        for (T* target : World::FindAll<T>(true)) {
            if (target->TutorialId != id || (suits && !suits(*target))) continue;
            if (target->IsShown()) return target;
            if (hidden == nullptr) hidden = target;
        }
        return hidden;
    }

private:
    Ref<Engine::Graphic> Graphic;
};

// A control that a tutorial may point at.
class TutorialButton : public TutorialHighlightTarget {
    DESCRIBED(TutorialButton, TutorialHighlightTarget)
public:
    Vector2 PointerOffset; // from its middle, in its own widths and heights
    TutorialPointerDirection PointerDirection = TutorialPointerDirection::Left;
    bool ShouldUseMasking = true; // it stands out in its own shape, not in a rectangle
    bool ShouldUseShine = true;

    Engine::Button* GetButton() const; // the named one, else the own
    bool IsReady() const;              // to be pressed
    bool IsInReach() const;            // its middle is to be seen, and nothing lies over it
    // Called at the next press only.
    void AddCallback(std::function<void()> callback);

    // What a step needs besides: on one of the arguments, else on the own object or above it.
    template <class T>
    T* Argument() const {
        for (const SceneObject* argument : TutorialArguments) {
            if (T* found = argument != nullptr ? argument->GetComponent<T>() : nullptr) return found;
        }
        return Owner().GetComponentInParent<T>();
    }

private:
    void OnCallback();

    Ref<Engine::Button> Button;
    std::vector<Ref<SceneObject>> TutorialArguments;
    std::function<void()> _callback;
};

}
