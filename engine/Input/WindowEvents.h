#pragma once
#include "engine/Core/Math.h"

#include <optional>
#include <utility>
#include <vector>

union SDL_Event;

namespace Engine {

class Window;

// Reads what the window's system reports and feeds it to the Input: fingers, the mouse as touch 0, keys,
// typed text. It tells the World when the focus or the foreground is lost. The program's main loop owns it
// and asks it once a frame. F11 switches the full screen on and off.
//
// While the mouse button is held, Ctrl puts a second finger down beside the mouse, so that two-finger
// gestures can be tried: it stays there until the key or the button is let go.
class WindowEvents {
public:
    explicit WindowEvents(Window& window);

    // False when the system ends the program.
    bool Read();
    // Whether the player has closed the window since the last call.
    bool TakeClosing() { return std::exchange(_isClosing, false); }
    // A minimised window counts as that, too.
    bool IsInBackground() const { return _isInBackground; }

private:
    void ReadMouse(const SDL_Event& event);
    void ReadFinger(const SDL_Event& event);
    bool OnlyRaises() const;
    void ReadKey(const SDL_Event& event);
    void ReadWindow(const SDL_Event& event);
    void SetSecondFinger(bool down);
    void LetGo();
    void SetInBackground(bool isInBackground);

    Window& _window;
    std::optional<uint64_t> _focusedAt; // step
    std::vector<int64_t> _fingers;      // the system's number of each finger; none is -1
    Vector2 _mouse;
    bool _isMouseDown = false, _hasSecondFinger = false;
    bool _isTextOn = true;  // SDL begins as if a text were wanted
    bool _hasMouse = false; // over the window
    bool _isInBackground = false, _isOutOfSight = false, _isClosing = false;
    Vector2 _secondFinger;
};

}
