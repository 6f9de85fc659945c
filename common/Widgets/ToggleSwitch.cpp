/*
 * Draws a two-state switch and lets a tap slide it over. SetToggle puts state and looks in place
 * at once; a tap goes through Slide, which moves the knob with Show, then calls SetToggle and
 * tells the listeners. While a slide runs, the flag _animatingSlide keeps further taps out.
 */
#include "common/Widgets/ToggleSwitch.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"

namespace Common {

void ToggleSwitch::OnCreated() {
    if (_onTextToAnimate != nullptr && _offTextToAnimate != nullptr) {
        // Read before SetToggle below, because Show overwrites the colours and blends from these.
        _onTextDefaultColor = _onTextToAnimate->GetColor();
        _offTextDefaultColor = _offTextToAnimate->GetColor();
    }
    SetToggle(_isOn);
}

void ToggleSwitch::SetToggle(bool value) {
    _isOn = value;
    Show(value ? 1 : 0);
    if (_toggleSliderImage != nullptr)
        _toggleSliderImage->SetSprite(value ? _toggleSliderOnSprite : _toggleSliderOffSprite);
    if (_backgroundImage != nullptr)
        _backgroundImage->SetSprite(value ? _backgroundOnSprite : _backgroundOffSprite);
}

void ToggleSwitch::Show(float on) {
    constexpr Color Clear(0, 0, 0, 0);
    _toggleSlider->GetRect()->SetAnchoredPosition(
        Lerp(_toggleSliderOffPosition, _toggleSliderOnPosition, on));
    // The labels fade against each other, so with one of them missing neither is touched.
    if (_onTextToAnimate == nullptr || _offTextToAnimate == nullptr) return;
    // At 0.5 both labels have half their colour and half their opacity.
    _onTextToAnimate->SetColor(Lerp(Clear, _onTextDefaultColor, on));
    _offTextToAnimate->SetColor(Lerp(_offTextDefaultColor, Clear, on));
}

void ToggleSwitch::OnPointerUp(PointerEvent&) {
    if (_animatingSlide) return;
    // The state changes only when the knob arrives, so a switch that is still on is about to go
    // off.
    const std::string& sound = _isOn ? _toggleOffSoundID : _toggleOnSoundID;
    if (!sound.empty()) SoundManager::Instance()->Play(sound, _alwaysPlayToggleSFX);
    StartRoutine(Slide(!_isOn));
}

Routine ToggleSwitch::Slide(bool to) {
    _animatingSlide = true;
    // Show expects 0 for off, so on the way to off the share runs backwards: 0.25 of the time
    // shows 0.75.
    co_await Tween(_slideTime, Easing::Linear, [&](float share) { Show(to ? share : 1 - share); });
    // Before the event, so that listeners who ask IsOn get the new state. The pictures of knob and
    // background change here too, not during the slide.
    SetToggle(to);
    valueChanged(to);
    // The flag stays up until the frame ends, so a release in the same frame as the arrival starts
    // no new slide.
    co_await EndOfFrame();
    _animatingSlide = false;
}

DESCRIBE(ToggleSwitch) {
    Field<&Self::_toggleSlider>();
    Field<&Self::_isOn>();
    Field<&Self::_toggleSliderOffPosition>();
    Field<&Self::_toggleSliderOnPosition>();
    Field<&Self::_slideTime>();
    Field<&Self::_toggleSliderImage>();
    Field<&Self::_toggleSliderOnSprite>();
    Field<&Self::_toggleSliderOffSprite>();
    Field<&Self::_backgroundImage>();
    Field<&Self::_backgroundOnSprite>();
    Field<&Self::_backgroundOffSprite>();
    Field<&Self::_onTextToAnimate>();
    Field<&Self::_offTextToAnimate>();
    Field<&Self::_toggleOnSoundID>();
    Field<&Self::_toggleOffSoundID>();
    Field<&Self::_alwaysPlayToggleSFX>();
    Field<&Self::valueChanged>();
}

}
