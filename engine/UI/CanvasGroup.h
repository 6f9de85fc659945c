#pragma once
#include "engine/Scene/Component.h"

namespace Engine {

// Fades, or closes to touches, everything on its object and below it. Groups inside one another multiply.
class CanvasGroup : public Component {
    DESCRIBED(CanvasGroup, Component)
public:
    float Alpha() const { return _alpha; }
    void SetAlpha(float alpha) { _alpha = alpha; }
    // Whether widgets react. Those that do not still stop touches.
    bool IsInteractable() const { return _interactable; }
    void SetInteractable(bool interactable) { _interactable = interactable; }
    // Whether touches stop here at all, or go through to what lies behind.
    bool BlocksTouches() const { return _blocksTouches; }
    void SetBlocksTouches(bool blocks) { _blocksTouches = blocks; }
    bool IgnoresOuterGroups() const { return _ignoresOuterGroups; }
    void SetIgnoresOuterGroups(bool ignores) { _ignoresOuterGroups = ignores; }

    // Is seen and reacts, or is neither seen nor felt. Its components go on.
    void SetShown(bool shown) {
        _alpha = shown ? 1 : 0;
        _interactable = _blocksTouches = shown;
    }

    // What all groups of an object and above it come to.
    static float AlphaOf(const SceneObject& object);
    static bool IsInteractable(const SceneObject& object);
    static bool BlocksTouches(const SceneObject& object);

private:
    float _alpha = 1;
    bool _interactable = true, _blocksTouches = true, _ignoresOuterGroups = false;
};

}
