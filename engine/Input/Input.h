#pragma once
#include "engine/Input/Touch.h"

#include <string>
#include <string_view>
#include <vector>

namespace Engine {

enum class Key { Back, Enter, Backspace, Delete, Left, Right, Home, End, Space };

// What the player does with fingers and keys, as it stands in this step. It takes what the window's events, a
// script or a test feed to it, and hands it on in the input phase; it reads no device itself.
class Input {
public:
    // Where touches end that the player did not end himself: no board and no button is there.
    static constexpr Vector2 Nowhere{-10000, -10000};

    // The one that began first stands first. Those that have ended are listed for one step.
    static const std::vector<Touch>& Touches();
    // These ask for the first touch alone: a second finger changes nothing.
    static bool FirstTouchBegan();
    static bool FirstTouchEnded();
    // Any finger or the mouse's first button went down in this step.
    static bool PointerWentDown();

    static bool WentDown(Key key);
    // Nobody else sees the key in this step: a text field takes the back key before its
    // dialog does.
    static void Consume(Key key);
    static const std::string& TypedText();

    // Asks for the keyboard of the screen where there is one.
    static void SetTextWanted(bool wanted);
    static bool IsTextWanted();

    // Each touch changes its phase at most once a step: what comes faster waits, so that no tap is lost. It stays meant
    // for what lies there now. Letters and keys keep their order, too.
    static void FeedTouch(int id, TouchPhase phase, Vector2 position);
    static void FeedKey(Key key);
    static void FeedText(std::string_view text);
    // Notches of the wheel, up and right being positive.
    static void FeedWheel(Vector2 notches, Vector2 position);
    // All touches end at once and nowhere: the window lost the focus.
    static void CancelTouches();

private:
    friend class InputScript;
    static void Start();
    static void Sample();
};

}
