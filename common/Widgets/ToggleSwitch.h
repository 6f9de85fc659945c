#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Event.h"
#include "engine/Scene/Component.h"
#include "engine/UI/PointerHandlers.h"

namespace Engine {
class Image;
struct Sprite;
class Text;
}

namespace Common {

// A switch whose knob slides from side to side. Its listeners hear only of what the player has done, and only
// when the knob has arrived.
class ToggleSwitch : public Component, public PressHandler {
    DESCRIBED(ToggleSwitch, Component)
public:
    Event<bool> valueChanged;

    bool IsOn() const { return _isOn; }
    void SetToggle(bool value); // at once, and tells nobody
    void OnPointerUp(PointerEvent& event) override;

protected:
    void OnCreated() override;
    void OnDisabled() override { _animatingSlide = false; }

private:
    Routine Slide(bool to);
    void Show(float on); // from 0, off, to 1

    Ref<SceneObject> _toggleSlider;
    bool _isOn = false;
    Vector2 _toggleSliderOffPosition, _toggleSliderOnPosition;
    float _slideTime = 0.15f;
    Ref<Image> _toggleSliderImage, _backgroundImage;
    Ref<Sprite> _toggleSliderOnSprite, _toggleSliderOffSprite, _backgroundOnSprite, _backgroundOffSprite;
    Ref<Text> _onTextToAnimate, _offTextToAnimate;
    std::string _toggleOnSoundID, _toggleOffSoundID;
    bool _alwaysPlayToggleSFX = false; // the switch of the sounds themselves

    bool _animatingSlide = false;
    Color _onTextDefaultColor, _offTextDefaultColor;
};

}
