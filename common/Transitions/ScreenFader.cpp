/*
 * Drives the opacity of one overlay through a few states. The static calls look up the single
 * instance and hand over to Begin, which sets state, speed and first opacity. OnFrame then moves
 * the opacity step by step until the overlay is opaque or hidden. With a captured screen there is
 * a state before that: OnLateFrame starts CaptureScreen, which goes on to FADING_IN once it has a
 * picture. MoveTo is where the opacity reaches the images.
 */
#include "common/Transitions/ScreenFader.h"

#include "common/Dialogs/DialogMotion.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Image.h"
#include "engine/UI/RawImage.h"
#include "engine/View/Drawing.h"
#include "engine/View/RenderTexture.h"

namespace Common {

// Constructor and destructor are defined here because the header only declares RenderTexture, and
// the unique_ptr needs the whole type to delete it.
ScreenFader::ScreenFader() = default;
ScreenFader::~ScreenFader() = default;

void ScreenFader::OnCreated() {
    if (!_instance.Take(*this)) return;
    Owner().KeepAcrossScenes();
    Hide();
}

// A fader that finds another in the slot removes its whole object.
void ScreenFader::OnStarted() {
    if (_instance.Get() != this) Owner().Destroy();
}

// ---- asked for

void ScreenFader::FadeOutApplication_Coloured(Color colour, float seconds) {
    ScreenFader* fader = _instance.Get();
    if (fader == nullptr) return;
    fader->_showsScreenshot = false;
    // Of the colour only red, green and blue count, as Begin sets the opacity to 0.
    fader->_FadeColour = colour;
    fader->Begin(eFadeStates::FADING_IN, seconds, 0);
}

void ScreenFader::FadeOutApplication_ScreenCaptured(Color tint, float seconds) {
    ScreenFader* fader = _instance.Get();
    if (fader == nullptr) return;
    fader->_showsScreenshot = true;
    fader->_FadeColour = tint;
    // Only a request: OnLateFrame clears it and starts the capture. Until then the overlay stands
    // at opacity 0.
    fader->_RequestScreenCapture = true;
    fader->Begin(eFadeStates::SCREEN_CAPTURE, seconds, 0);
}

void ScreenFader::FadeInApplication(float seconds) {
    if (ScreenFader* fader = _instance.Get()) fader->Begin(eFadeStates::FADING_OUT, seconds, 1);
}

void ScreenFader::Dissolve(float seconds) {
    if (!IsApplicationVisible() && !IsApplicationFadingIn()) return;
    ScreenFader* fader = _instance.Get();
    // Notes the step and compares it with the one noted before: the first call in step 500 finds
    // an older number and goes on, the second finds 500 and returns.
    if (fader == nullptr || std::exchange(fader->_dissolvedAt, World::StepNumber()) == World::StepNumber())
        return;
    // Dialogs that were closed in this step are still in sight.
    for (DialogMotion* dialog : World::FindAll<DialogMotion>()) dialog->Follow();
    std::unique_ptr<RenderTexture> seen = Drawing::Capture(); // may show the picture that it replaces
    // State, colour and texture are still untouched here, so a running fade goes on as it was.
    if (seen == nullptr) return;
    fader->_ScreenCapturedTexture = std::move(seen);
    fader->_screenshot->SetTexture(fader->_ScreenCapturedTexture.get());
    fader->_showsScreenshot = true;
    fader->_FadeColour = {1, 1, 1, 1};
    fader->Begin(eFadeStates::FADING_OUT, seconds, 1);
}

void ScreenFader::Begin(eFadeStates state, float seconds, float alpha) {
    _CurrentState = state;
    // Opacity per second: 0.5 seconds give a speed of 2, and a step of 0.1 seconds then moves it
    // by 0.2. Times up to 0.001 count as one second, which also avoids dividing by 0.
    _FadeSpeed = seconds <= 0.001f ? 1 : 1 / seconds;
    _entrance.Begin();
    _overlay->SetActive(true);
    // OnFrame switches the component off when there is nothing to do, so each start has to switch
    // it on again.
    SetEnabled(true);
    // Comes last, because MoveTo reads the state and the speed set above.
    MoveTo(alpha);
}

bool ScreenFader::IsApplicationVisible() {
    return _instance.Get() == nullptr || _instance.Get()->_CurrentState == eFadeStates::HIDDEN;
}
bool ScreenFader::IsApplicationHidden() {
    return _instance.Get() != nullptr && _instance.Get()->_CurrentState == eFadeStates::VISIBLE;
}
bool ScreenFader::IsApplicationFadingOut() {
    if (_instance.Get() == nullptr) return false;
    const eFadeStates state = _instance.Get()->_CurrentState;
    return state == eFadeStates::FADING_IN || state == eFadeStates::SCREEN_CAPTURE;
}
bool ScreenFader::IsApplicationFadingIn() {
    return _instance.Get() != nullptr && _instance.Get()->_CurrentState == eFadeStates::FADING_OUT;
}

// ---- done

void ScreenFader::OnFrame() {
    const float step = _FadeSpeed * float(Clock::StepSeconds());
    switch (_CurrentState) {
    case eFadeStates::FADING_IN:
        MoveTo(_FadeColour.a + step);
        if (_FadeColour.a >= 1) _CurrentState = eFadeStates::VISIBLE;
        break;
    case eFadeStates::FADING_OUT:
        // The overlay keeps its opacity until the new screen is drawn whole or the entrance's two
        // seconds have run out.
        if (_entrance.IsAwaited()) break;
        MoveTo(_FadeColour.a - step);
        if (_FadeColour.a <= 0) Hide();
        break;
    // CaptureScreen ends this state, not the passing of time.
    case eFadeStates::SCREEN_CAPTURE:
        break;
    default:
        // Hidden or fully opaque, the overlay needs no more steps.
        SetEnabled(false);
    }
}

void ScreenFader::OnLateFrame() {
    if (std::exchange(_RequestScreenCapture, false)) StartRoutine(CaptureScreen());
}

Routine ScreenFader::CaptureScreen() {
    // Without a picture it tries again at the end of the next frame, and the fade in waits for it.
    do {
        co_await EndOfFrame();
        if (_CurrentState != eFadeStates::SCREEN_CAPTURE) co_return; // the app is to be seen again already
        _ScreenCapturedTexture = Drawing::Capture();
    } while (_ScreenCapturedTexture == nullptr);
    _screenshot->SetTexture(_ScreenCapturedTexture.get());
    _CurrentState = eFadeStates::FADING_IN;
}

void ScreenFader::MoveTo(float alpha) {
    _FadeColour.a = Clamp01(alpha);
    _plainColour->SetEnabled(!_showsScreenshot);
    _screenshot->SetEnabled(_showsScreenshot);
    _plainColour->SetColor(_FadeColour);
    _screenshot->SetColor(_FadeColour);
    // A finger means what it sees more of, and in a short dissolve what comes.
    constexpr float Short = 0.2f;
    // A fade out of 0.5 seconds has speed 2, below the limit of 5, so the overlay takes touches
    // until its opacity has fallen to 0.5. A dissolve of 0.15 seconds has a speed of about 6.7 and
    // lets them through from the start.
    const bool isCovered =
        _CurrentState != eFadeStates::FADING_OUT || (_FadeColour.a > 0.5f && _FadeSpeed < 1 / Short);
    _plainColour->SetTouchTarget(isCovered);
    _screenshot->SetTouchTarget(isCovered);
}

void ScreenFader::Hide() {
    _CurrentState = eFadeStates::HIDDEN;
    _overlay->SetActive(false);
    // The picture can go, because both ways of showing one capture a new one first.
    _ScreenCapturedTexture.reset();
}

DESCRIBE(ScreenFader) {
    Field<&Self::_overlay>();
    Field<&Self::_plainColour>();
    Field<&Self::_screenshot>();
}

}
