/*
 * Blends the strength and colour of the blur panel towards what was last asked for. A request goes
 * through the static SetBlurPercent to the one instance, which notes start and destination; Blend
 * then moves along each frame. BgBlurOnDestroy makes such a request from its fields.
 */
#include "app/Widgets/BgBlurManager.h"

#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"
#include "engine/UI/BackdropBlur.h"

namespace Snorb {

void BgBlurManager::SetBlurPercent(float newBlurPercent, std::optional<Color> color, float blendSpeed) {
    if (BgBlurManager* manager = _instance.Get()) manager->_SetBlurPercent(newBlurPercent, color, blendSpeed);
}

void BgBlurManager::_SetBlurPercent(float newBlurPercent, std::optional<Color> color, float blendSpeed) {
    // Already there: start and destination are both set to this value, and time 1 lets a blend
    // still running end in the next frame.
    if (newBlurPercent == _currentBlurPercent) {
        _previousBlurPercent = _destinationBlurPercent = newBlurPercent;
        _currentTime = 1;
        return;
    }
    if (newBlurPercent == _destinationBlurPercent) return; // on its way
    // Starts from the blur as it stands, so a request in the middle of a blend causes no jump.
    _previousBlurPercent = _currentBlurPercent;
    _previousColor = BlurPanel->GetColor();
    _destinationBlurPercent = newBlurPercent;
    _destinationColor = color;
    _currentTime = 0;
    _currentBlendSpeed = blendSpeed;
}

double BgBlurManager::StepSeconds() {
    return Clock::StepSeconds();
}

void BgBlurManager::Blend(float seconds) {
    if (_currentBlendSpeed == 0) return;
    // Time runs from 0 to 1 whatever the distance. From 0 to 0.5 at speed 2, a quarter of a second
    // gives time 0.5 and a blur of 0.25.
    _currentTime += seconds * _currentBlendSpeed;
    const float share = Clamp01(_currentTime);
    _currentBlurPercent = Lerp(_previousBlurPercent, _destinationBlurPercent, share);
    BlurPanel->SetStrength(_currentBlurPercent);
    if (_destinationColor) BlurPanel->SetColor(Lerp(_previousColor, *_destinationColor, share));
    if (_currentTime < 1) return;
    // Speed 0 puts Blend to rest until a request brings a new one.
    _currentTime = _currentBlendSpeed = 0;
    _previousBlurPercent = _destinationBlurPercent;
    _previousColor = _destinationColor.value_or(_previousColor);
}

// The flag picks one of the two moments, so a component asks at its start or at its end, not at
// both.
void BgBlurOnDestroy::OnStarted() {
    if (!DoOnDestroy) Apply();
}
void BgBlurOnDestroy::OnDestroyed() {
    if (DoOnDestroy) Apply();
}
void BgBlurOnDestroy::Apply() {
    BgBlurManager::SetBlurPercent(DestinationBlurPercent, DestinationColor, BlurSpeed);
}

DESCRIBE(BgBlurManager) {
    Field<&Self::BlurPanel>();
}
DESCRIBE(BgBlurOnDestroy) {
    Field<&Self::DoOnDestroy>();
    Field<&Self::DestinationBlurPercent>();
    Field<&Self::BlurSpeed>();
    Field<&Self::DestinationColor>();
}

}
