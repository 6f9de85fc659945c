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
    void SetInteractable(bool interactable);
    // Whether touches stop here at all, or go through to what lies behind.
    bool BlocksTouches() const { return _blocksTouches; }
    void SetBlocksTouches(bool blocks) { _blocksTouches = blocks; }
    bool IgnoresOuterGroups() const { return _ignoresOuterGroups; }

    // Is seen and reacts, or is neither seen nor felt. Its components go on.
    void SetShown(bool shown) {
        _alpha = shown ? 1 : 0;
        _blocksTouches = shown;
        SetInteractable(shown);
    }

    // What all groups of an object and above it come to.
    static float AlphaOf(const SceneObject& object);
    static bool IsInteractable(const SceneObject& object);
    static bool BlocksTouches(const SceneObject& object);
    // Whether IsInteractable may answer otherwise for some object than it did a step ago. Animators are not noticed:
    // they fade a group, code switches it.
    static bool HasAnySwitched();

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    float _alpha = 1;
    bool _interactable = true, _blocksTouches = true, _ignoresOuterGroups = false;
};

}
