/*
 * Empties SDL's event queue and translates it into touches, keys, text and wheel turns for Input,
 * and into pauses of the world and the sound. Read drives it: it handles the waiting events one by
 * one, then checks what no event tells, and returns false once SDL asks to quit. The mouse, the
 * fingers and a second finger simulated with the control key share one range of touch ids. What is
 * pressed is remembered here as well as in Input, so both have to forget it together, which LetGo
 * sees to.
 */
#include "engine/Input/WindowEvents.h"

#include "engine/Graphics/Window.h"
#include "engine/Input/Input.h"
#include "engine/Scene/World.h"
#include "engine/Sound/SoundOutput.h"
#include "engine/UI/MousePointer.h"

#include <SDL2/SDL.h>
#include <csignal>

namespace Engine {

namespace {

constexpr int SecondFingerId = 1;
// Marks a free place in _fingers. The index of a place is the id of its touch.
constexpr int64_t NoFinger = -1;

std::optional<Key> KeyOf(SDL_Keycode code) {
    switch (code) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
        return Key::Back;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
        return Key::Enter;
    case SDLK_BACKSPACE:
        return Key::Backspace;
    case SDLK_DELETE:
        return Key::Delete;
    case SDLK_LEFT:
        return Key::Left;
    case SDLK_RIGHT:
        return Key::Right;
    case SDLK_HOME:
        return Key::Home;
    case SDLK_END:
        return Key::End;
    case SDLK_SPACE:
        return Key::Space;
    default:
        return std::nullopt;
    }
}

bool IsControl(SDL_Keycode code) {
    return code == SDLK_LCTRL || code == SDLK_RCTRL;
}

int FingersOnScreen() {
    int count = 0;
    for (int i = 0; i < SDL_GetNumTouchDevices(); i++) count += SDL_GetNumTouchFingers(SDL_GetTouchDevice(i));
    return count;
}

}

// A Window can't be copied, so this holds a reference and the window must outlive it. The signal
// handlers below hold for the whole process.
WindowEvents::WindowEvents(Window& window) : _window(window) {
    // A log-out and a closed terminal end the app in order.
    std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
    // It goes on when nobody reads its messages any more.
    std::signal(SIGPIPE, [](int) {});
}

bool WindowEvents::Read() {
    // SDL is told only when the wish has changed, not at each call.
    if (Input::IsTextWanted() != _isTextOn) {
        _isTextOn = !_isTextOn;
        _isTextOn ? SDL_StartTextInput() : SDL_StopTextInput();
    }
    bool goesOn = true;
    for (SDL_Event event; SDL_PollEvent(&event) != 0;) {
        switch (event.type) {
        case SDL_QUIT:
            // The loop goes on, so events queued behind this one are still handled.
            goesOn = false;
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
        case SDL_MOUSEMOTION:
        case SDL_MOUSEWHEEL:
            ReadMouse(event);
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            ReadFinger(event);
            break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            ReadKey(event);
            break;
        case SDL_TEXTINPUT:
            if (_isTextOn) Input::FeedText(event.text.text);
            break;
        case SDL_WINDOWEVENT:
            ReadWindow(event);
            break;
        case SDL_APP_DIDENTERBACKGROUND:
            SetInBackground(true);
            break;
        case SDL_APP_DIDENTERFOREGROUND:
            SetInBackground(false);
            break;
        case SDL_AUDIODEVICEREMOVED:
            // Only the loss of a playback device matters here, not that of a microphone.
            if (event.adevice.iscapture == 0) SoundOutput::NoticeLoss();
            break;
        default:
            break;
        }
    }
    const bool isOutOfSight = _window.IsOutOfSight();
    // Acting on changes alone keeps this from undoing, at each call, what a minimise or restore
    // event has set.
    if (std::exchange(_isOutOfSight, isOutOfSight) != isOutOfSight) SetInBackground(isOutOfSight);
    // Fingers that the desktop takes for a gesture of its own may go without an event.
    if (FingersOnScreen() < std::ssize(_fingers) - std::count(_fingers.begin(), _fingers.end(), NoFinger))
        LetGo();
    if (!_isInBackground) SoundOutput::ComeBack();
    // During a press the pointer keeps its shape, whatever it is dragged across.
    if (!_isMouseDown && !_isInBackground)
        _window.ShowHand(MousePointer::PointAt(_hasMouse ? std::optional(_mouse) : std::nullopt));
    return goesOn;
}

void WindowEvents::ReadMouse(const SDL_Event& event) {
    if (event.type == SDL_MOUSEWHEEL) {
        // With the direction flipped SDL reports the opposite signs. Turning them back keeps up
        // and right positive.
        const float sign = event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -1.0f : 1.0f;
        Input::FeedWheel(Vector2(event.wheel.preciseX, event.wheel.preciseY) * sign, _mouse);
        return;
    }
    // A touch screen also pretends to be a mouse.
    if (event.type == SDL_MOUSEMOTION) {
        // ReadFinger handles the real finger, and taking this as well would feed it twice.
        if (event.motion.which == SDL_TOUCH_MOUSEID) return;
        _hasMouse = true;
        _mouse = _window.ToScreen({float(event.motion.x), float(event.motion.y)});
        // Without a pressed button a motion only updates the place that the wheel and the
        // pointer's shape use.
        if (_isMouseDown) Input::FeedTouch(0, TouchPhase::Moved, _mouse);
        return;
    }
    if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) return;
    _mouse = _window.ToScreen({float(event.button.x), float(event.button.y)});
    const bool isDown = event.type == SDL_MOUSEBUTTONDOWN;
    if (isDown == _isMouseDown) return; // its touch was cancelled meanwhile
    // _isMouseDown stays false, so the release of this press is dropped by the check above.
    if (isDown && OnlyRaises()) return;
    // The simulated finger lives only as long as the mouse's press and has to go before it.
    if (!isDown) SetSecondFinger(false);
    _isMouseDown = isDown;
    Input::FeedTouch(0, isDown ? TouchPhase::Began : TouchPhase::Ended, _mouse);
}

void WindowEvents::ReadFinger(const SDL_Event& event) {
    // SDL gives a finger's place as a fraction of the window: 0.5 across a window 540 points wide
    // is point 270.
    const Vector2 place = _window.ToScreen(Vector2(event.tfinger.x, event.tfinger.y) * _window.Size());
    const bool isDown = event.type == SDL_FINGERDOWN;
    // A new finger takes the first free place, any other event looks for its own. If fingers 0 and
    // 1 are down and 0 lifts, the next to come down gets 0 again while 1 keeps its id.
    auto finger = std::find(_fingers.begin(), _fingers.end(), isDown ? NoFinger : event.tfinger.fingerId);
    if (finger == _fingers.end()) {
        // Its begin was swallowed or its touch let go, so the rest of its way means nothing.
        if (!isDown) return;
        finger = _fingers.insert(finger, NoFinger);
    }
    const int id = int(finger - _fingers.begin());
    if (isDown) {
        if (OnlyRaises()) return;
        *finger = event.tfinger.fingerId;
        Input::FeedTouch(id, TouchPhase::Began, place);
    } else if (event.type == SDL_FINGERMOTION) {
        Input::FeedTouch(id, TouchPhase::Moved, place);
    } else {
        *finger = NoFinger;
        Input::FeedTouch(id, TouchPhase::Ended, place);
    }
}

// Whether a press has brought the window forward, and not pressed what happens to lie there.
bool WindowEvents::OnlyRaises() const {
    // With the focus gained in step 100, presses up to step 111 are swallowed and one in step 112
    // counts.
    constexpr uint64_t RaisingPress = 12; // steps
    return _focusedAt && World::StepNumber() - *_focusedAt < RaisingPress;
}

void WindowEvents::ReadKey(const SDL_Event& event) {
    const SDL_Keycode code = event.key.keysym.sym;
    const bool isDown = event.type == SDL_KEYDOWN;
    if (IsControl(code)) {
        // Control puts a second finger down only during a press of the mouse. Repeats of the held
        // key change nothing.
        SetSecondFinger(isDown && _isMouseDown);
        return;
    }
    // Without the check for repeats a held key would switch back and forth.
    if (code == SDLK_F11 && isDown && event.key.repeat == 0) _window.SetFullScreen(!_window.IsFullScreen());
    const std::optional<Key> key = KeyOf(code);
    // A held key writes and deletes on, but it goes back or confirms only once.
    const bool repeats = key != Key::Back && key != Key::Enter;
    if (key && isDown && (event.key.repeat == 0 || repeats)) Input::FeedKey(*key);
}

void WindowEvents::SetSecondFinger(bool down) {
    if (down == _hasSecondFinger) return;
    _hasSecondFinger = down;
    // The offset points towards the middle, so that the finger lands on the screen: a mouse at 200
    // puts it at 500, and so does one at 800. It stays there while the mouse moves.
    if (down) _secondFinger = _mouse + Vector2(_mouse.x < 540 ? 300.0f : -300.0f, 0);
    // Nobody has pointed at what lies there, so it is never clicked.
    Input::FeedTouch(SecondFingerId, down ? TouchPhase::Began : TouchPhase::Canceled, _secondFinger);
}

void WindowEvents::ReadWindow(const SDL_Event& event) {
    if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
        // The releases may go to another window from now on, so nothing may stay pressed.
        LetGo();
        World::SetFocused(false);
    } else if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
        LetGo(); // a finger that rests would seem to have moved
    } else if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) {
        LetGo(); // the tap that has brought it may be told first
        _focusedAt = World::StepNumber();
        SetInBackground(false);
        World::SetFocused(true);
    } else if (event.window.event == SDL_WINDOWEVENT_CLOSE) {
        // Kept apart from SDL_QUIT: this alone does not make Read return false.
        _isClosing = true;
    } else if (event.window.event == SDL_WINDOWEVENT_LEAVE) {
        // Until the next motion the pointer's shape is chosen as if there were no mouse.
        _hasMouse = false;
    } else if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) {
        SetInBackground(true);
    } else if (event.window.event == SDL_WINDOWEVENT_RESTORED ||
               event.window.event == SDL_WINDOWEVENT_MAXIMIZED ||
               event.window.event == SDL_WINDOWEVENT_SHOWN) {
        SetInBackground(false);
    }
}

// Input cancels its touches and the records here are emptied with them. Releases that still arrive
// then match no press and are ignored.
void WindowEvents::LetGo() {
    Input::CancelTouches();
    _isMouseDown = _hasSecondFinger = false;
    _fingers.clear();
}

void WindowEvents::SetInBackground(bool isInBackground) {
    // Several events can report the same change, so the world and the sound hear of it only when
    // the state really turns.
    if (std::exchange(_isInBackground, isInBackground) == isInBackground) return;
    World::SetPaused(isInBackground);
    SoundOutput::SetPaused(isInBackground);
}

}
