#pragma once
#include <string>

namespace Engine {

// Plays what a player does from a text, by step number, so that a run can be repeated exactly. One action a
// line, "#" begins a comment, places are units of the virtual screen (1920 high, y up):
//
//   30 touch 0 began 540 960      a touch by id: began, moved, ended or canceled
//   45 tap 540 300                down in this step, up two steps later
//   60 drag 540 300 540 900 12    from the first place to the second within so many steps
//   90 key Back                   Back, Enter, Backspace, Delete, Left, Right, Home, End, Space
//   95 text Snorbel               typed letters, to the end of the line
//   99 wheel 0 -1 540 960         notches right and up, and where the mouse is
//
// The first step is 1. Steps need not be in order.
class InputScript {
public:
    // Throws ContentError, which names the line. The file's name is for messages only.
    static void Play(const std::string& text, const std::string& file = "input");

private:
    friend class Input;
    static void FeedStep();
};

}
