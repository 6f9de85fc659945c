#pragma once
#include "engine/Scene/Component.h"
#include "engine/UI/PointerHandlers.h"

namespace Engine {

class Animator;
class Image;
struct Sprite;

// Base of all widgets that are pressed: button, toggle, slider, text field, drop-down. It knows whether the
// player may use it and shows whether it is pressed or off: by other pictures, by a tint, by its animator,
// and by giving way a little under the finger. The object that was pressed last is the selected one.
class Selectable : public Component, public PressHandler, public HoverHandler, public FocusHandler {
    DESCRIBED(Selectable, Component)
public:
    enum class Look { Normal, Pressed, Disabled };

    // False also when a group above is not interactable.
    bool IsInteractable() const;
    void SetInteractable(bool interactable);
    Look CurrentLook() const;
    bool IsSelected() const;
    Image* GetImage() const;
    void SetSprite(const Sprite* sprite); // pressed or not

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
    void SwapSprite(Look look);
    void MoveFace(Look look);
    void GreyText(Look look);
    Color TintOf(Look look) const;

    bool _interactable = true;
    Ref<Image> _image;
    Ref<Animator> _animator; // gets the look's name as a trigger, where it knows it
    Ref<Sprite> _pressedSprite, _disabledSprite;
    Color _pressedTint{0.95f, 0.95f, 0.95f}, _disabledTint{1, 1, 1, 0.7f};
    float _disabledGrey = 1;
    Ref<SceneObject> _face; // what lies on the button, and goes down with it
    float _faceWay = 10;
    float _squash = 0.94f; // the scale under the finger

    Look _look = Look::Normal;
    int _pressing = 0; // the touch that pressed it
    bool _isDown = false, _isOver = false;

    // The tint and the scale multiply what others have set. What is not as it was left here is
    // their new value.
    Color _tint, _ownColor, _writtenColor;
    float _scale = 1, _scaleSpeed = 0;
    Vector3 _ownScale, _writtenScale;
    Ref<Sprite> _ownSprite, _writtenSprite;
    bool _isFaceDown = false;
    std::optional<Color> _ownOutline; // of the text on the face, while it is greyed out
    std::optional<float> _ownGrey;
};

}
