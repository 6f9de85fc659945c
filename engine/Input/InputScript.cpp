/*
 * Turns the lines of a script into actions filed under their step number, and feeds them to Input
 * when their time comes. Play parses the text in one go and breaks taps and drags down into single
 * touch changes. FeedStep, which Input calls ahead of its sampling, then plays what is due,
 * through the same Feed methods that real events take.
 */
#include "engine/Input/InputScript.h"

#include "engine/Assets/ContentError.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Enumeration.h"
#include "engine/Input/Input.h"
#include "engine/Scene/World.h"

#include <sstream>

namespace Engine {

namespace {

using Action = std::function<void()>;

// Actions of the same step keep the order in which they were added, so a begin stays ahead of a
// move written below it.
AppStatic<std::multimap<uint64_t, Action>> actions;

// One line of a script, read word by word.
class Line {
public:
    Line(const std::string& text, const std::string& file, int number)
        : _words(text), _file(file), _number(number) {}

    [[noreturn]] void Fail(const std::string& expected) const {
        throw ContentError(_file, _number, "expected " + expected);
    }
    template <class T>
    T Next(const char* expected) {
        T value{};
        if (!(_words >> value)) Fail(expected);
        return value;
    }
    Vector2 Place() {
        const float x = Next<float>("a place: x y");
        return {x, Next<float>("a place: x y")};
    }
    template <class E>
    E Name(const char* expected) {
        const std::optional<E> value = ParseEnum<E>(Next<std::string>(expected), true);
        if (!value) Fail(expected);
        return *value;
    }
    std::string Rest() {
        std::string rest;
        // Blanks in front are skipped. At the end of the line nothing is read and the result stays
        // empty, which End relies on.
        std::getline(_words >> std::ws, rest);
        return rest;
    }
    void End() {
        if (!Rest().empty()) Fail("the end of the line");
    }

private:
    std::istringstream _words;
    // Only borrowed: the name must outlive the line, as Play's parameter does.
    const std::string& _file;
    int _number;
};

void TouchAt(uint64_t step, int id, TouchPhase phase, Vector2 place) {
    actions->emplace(step, [=] { Input::FeedTouch(id, phase, place); });
}

void Drag(uint64_t step, Vector2 from, Vector2 to, int steps) {
    TouchAt(step, 0, TouchPhase::Began, from);
    // A drag at step 60 from y 300 to 900 in 12 steps begins at 60, moves 50 units in each step
    // from 61 to 72 and ends at 73.
    for (int i = 1; i <= steps; i++) {
        TouchAt(step + uint64_t(i), 0, TouchPhase::Moved, Lerp(from, to, float(i) / float(steps)));
    }
    TouchAt(step + uint64_t(steps) + 1, 0, TouchPhase::Ended, to);
}

void Read(Line& line) {
    const auto number = line.Next<int64_t>("a step number");
    // The number is read as signed, so that -5 is refused here and does not wrap around to a huge
    // step.
    if (number < 1) line.Fail("a step number from 1 on");
    const auto step = uint64_t(number);
    const auto what = line.Next<std::string>("an action");
    if (what == "touch") {
        const int id = line.Next<int>("the touch's id");
        const TouchPhase phase = line.Name<TouchPhase>("a phase: began, moved, ended or canceled");
        TouchAt(step, id, phase, line.Place());
    } else if (what == "tap") {
        const Vector2 place = line.Place();
        TouchAt(step, 0, TouchPhase::Began, place);
        TouchAt(step + 2, 0, TouchPhase::Ended, place);
    } else if (what == "drag") {
        const Vector2 from = line.Place(), to = line.Place();
        const int steps = line.Next<int>("a number of steps");
        if (steps < 1 || steps > 100000) line.Fail("a number of steps from 1 on");
        Drag(step, from, to, steps);
    } else if (what == "key") {
        const Key key =
            line.Name<Key>("a key: Back, Enter, Backspace, Delete, Left, Right, Home, End or Space");
        actions->emplace(step, [=] { Input::FeedKey(key); });
    } else if (what == "text") {
        actions->emplace(step, [text = line.Rest()] { Input::FeedText(text); });
    } else if (what == "wheel") {
        const Vector2 notches = line.Place(), place = line.Place();
        actions->emplace(step, [=] { Input::FeedWheel(notches, place); });
    } else {
        line.Fail("touch, tap, drag, key, text or wheel, found \"" + what + "\"");
    }
    line.End();
}

}

void InputScript::Play(const std::string& text, const std::string& file) {
    std::istringstream lines(text);
    int number = 0;
    for (std::string content; std::getline(lines, content);) {
        number++;
        const size_t first = content.find_first_not_of(" \t\r");
        // Only a "#" in front makes a comment. Behind a complete action End refuses it, and in a
        // text it is typed.
        if (first == content.npos || content[first] == '#') continue;
        // A Windows line ending leaves this character behind, and a text would type it.
        if (content.back() == '\r') content.pop_back();
        Line line(content, file, number);
        Read(line);
    }
    Input::Start();
}

void InputScript::FeedStep() {
    const uint64_t step = World::StepNumber();
    // Overdue actions count as well: a script loaded in step 50 still plays what it has for step
    // 30.
    while (!actions->empty() && actions->begin()->first <= step) {
        const Action action = std::move(actions->begin()->second);
        // The action leaves the map before it runs, so whatever it does to the schedule can't
        // disturb the one in hand.
        actions->erase(actions->begin());
        action();
    }
}

}
