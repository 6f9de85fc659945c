#pragma once
#include "engine/Scene/Component.h"
#include "engine/UI/PointerHandlers.h"

namespace Engine {

class Animator;
class Graphic;

// Base of all widgets that are pressed: button, toggle, slider, text field, drop-down. It knows whether the player may use
// it and shows whether it is pressed or off: by a tint, by its animator, and by giving way a little under the finger. The
// object that was pressed last is the selected one.
class Selectable : public Component, public PressHandler, public HoverHandler, public FocusHandler {
    DESCRIBED(Selectable, Component)
public:
    enum class Look { Normal, Pressed, Disabled };

    // False also when a group above is not interactable.
    bool IsInteractable() const;
    void SetInteractable(bool interactable);
    Look CurrentLook() const;
    bool IsSelected() const;
    Graphic* GetGraphic() const;

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerEnter(PointerEvent& event) override;
    void OnPointerExit(PointerEvent& event) override;

protected:
    void OnEnabled() override;
    void OnAnimate() override;
    void OnDisabled() override;
    // The look has changed. At once: nobody has seen the one before.
    virtual void OnLookChanged(Look look, bool atOnce);

private:
    void UpdateLook(bool atOnce);
    void MoveSquash(float seconds);
    void MoveTint(float seconds);
    Color TintOf(Look look) const;

    bool _interactable = true;
    Ref<Graphic> _graphic; // what is tinted
    Ref<Animator> _animator;
    Color _pressedTint{0.92f, 0.92f, 0.92f}, _disabledTint{0.72f, 0.72f, 0.74f, 0.75f};
    float _squash = 0.94f; // the scale under the finger

    Look _look = Look::Normal;
    int _pressing = 0; // the touch that pressed it
    bool _isDown = false, _isOver = false;

    // The tint and the scale multiply what others have set. What is not as it was left here was set anew by them.
    Color _tint, _ownColor, _writtenColor;
    float _scale = 1, _scaleSpeed = 0;
    Vector3 _ownScale, _writtenScale;
};

}
