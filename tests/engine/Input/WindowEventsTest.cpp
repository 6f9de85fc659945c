/*
 * Checks how SDL's events become touches, keys and the state of the app. Each test pushes made-up
 * events into SDL's queue; WindowEvents::Read takes them out and feeds Input, and World::Step
 * makes the result visible, so both calls are needed, in this order, before anything is compared.
 * The fixture's helpers build the events, and Next does the reading and stepping and writes the
 * touches down as text. Functions with the names of SDL's own replace its touch devices, so that
 * fingers can be counted without a real screen.
 */
#include "engine/Input/WindowEvents.h"

#include "engine/Graphics/Window.h"
#include "engine/Input/Input.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Image.h"
#include "engine/UI/Widgets/Button.h"

#include <SDL2/SDL.h>
#include <csignal>
#include <gtest/gtest.h>

using namespace Engine;

// In SDL's place: a touch screen.
static int fingersOnScreen = 0;
// Defined in the test program, these are found before the functions of the same name in SDL's
// shared library.
int SDL_GetNumTouchDevices() {
    return 1;
}
SDL_TouchID SDL_GetTouchDevice(int) {
    return 1;
}
// Finger keeps this count in line with the events it pushes. A test may also set it by hand, to
// make fingers vanish without an event.
int SDL_GetNumTouchFingers(SDL_TouchID) {
    return fingersOnScreen;
}

namespace {

// A window of half the screen's size: one pixel is two units.
class WindowEventsTest : public testing::Test {
protected:
    WindowEventsTest()
        : window(Window::Open({.width = 540, .height = 960, .surface = Window::Surface::Software})),
          events(*window) {
        // SDL has one queue for the whole process, so what opening this window or an earlier test
        // left there would otherwise be read as part of the test.
        SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
    }
    // SDL_PushEvent copies the event, so the address of a parameter is enough.
    static void Push(SDL_Event event) { SDL_PushEvent(&event); }
    static void Mouse(uint32_t type, int x, int y, uint32_t which = 0) {
        SDL_Event event{};
        event.type = type;
        // SDL_Event is a union whose motion and button members are laid out differently, so the
        // fields have to be set through the member that fits the type.
        if (type == SDL_MOUSEMOTION) {
            event.motion.which = which;
            event.motion.x = x;
            event.motion.y = y;
        } else {
            event.button.which = which;
            event.button.button = SDL_BUTTON_LEFT;
            event.button.x = x;
            event.button.y = y;
        }
        Push(event);
    }
    // SDL gives a finger's place as a share of the window, from 0 to 1 and from above: (0, 1) is
    // the lower left corner, which is 0,0 in units.
    static void Finger(uint32_t type, int64_t id, float x, float y) {
        SDL_Event event{};
        event.type = type;
        event.tfinger.fingerId = id;
        event.tfinger.x = x;
        event.tfinger.y = y;
        Push(event);
        // A move changes nothing about how many fingers are down.
        if (type != SDL_FINGERMOTION) fingersOnScreen += type == SDL_FINGERDOWN ? 1 : -1;
    }
    static void Press(SDL_Keycode code, uint32_t type = SDL_KEYDOWN, uint8_t repeat = 0) {
        SDL_Event event{};
        event.type = type;
        event.key.keysym.sym = code;
        event.key.repeat = repeat;
        Push(event);
    }
    // "0 Began 540,960 " for each touch.
    std::string Next() {
        events.Read();
        World::Step();
        std::string touches;
        for (const Touch& touch : Input::Touches()) {
            // Rounded, so that small errors of the conversion from pixels to units don't show in
            // the text.
            touches += std::to_string(touch.id) + " " + std::string(NameOf(touch.phase)) + " " +
                       std::to_string(int(std::round(touch.position.x))) + "," +
                       std::to_string(int(std::round(touch.position.y))) + " ";
        }
        return touches;
    }
    // Lets time pass without reading events.
    static void Pass(int steps) {
        while (steps-- > 0) World::Step();
    }
    // Must stay above events, which is built from *window and has to be destroyed before it.
    std::unique_ptr<Window> window;
    WindowEvents events;
};

}

TEST_F(WindowEventsTest, TheMouseIsTouchZero) {
    Mouse(SDL_MOUSEMOTION, 10, 10);
    // A mouse that moves with no button down is no touch.
    EXPECT_EQ(Next(), "");
    Mouse(SDL_MOUSEBUTTONDOWN, 270, 480);
    // y turns over: (960 - 480) * 2 = 960, while x is just 270 * 2 = 540.
    EXPECT_EQ(Next(), "0 Began 540,960 ");
    Mouse(SDL_MOUSEMOTION, 270, 470);
    EXPECT_EQ(Next(), "0 Moved 540,980 ");
    Press(SDLK_LCTRL);
    // Ctrl adds a second touch at the same height, 300 units to the left: 540 - 300 = 240.
    EXPECT_EQ(Next(), "0 Stationary 540,980 1 Began 240,980 ");
    Mouse(SDL_MOUSEBUTTONUP, 270, 470);
    EXPECT_EQ(Next(), "0 Ended 540,980 1 Canceled 240,980 ") << "clicks nothing there";
    // SDL can send mouse events that it makes from touches, marked with this id. They are ignored,
    // or a finger would count twice.
    Mouse(SDL_MOUSEBUTTONDOWN, 270, 480, SDL_TOUCH_MOUSEID);
    EXPECT_EQ(Next(), "");
}

TEST_F(WindowEventsTest, FingersTakeTheSmallestFreeNumber) {
    Finger(SDL_FINGERDOWN, 7000, 0.5f, 0.5f);
    Finger(SDL_FINGERDOWN, 7001, 0, 1);
    EXPECT_EQ(Next(), "0 Began 540,960 1 Began 0,0 ");
    Finger(SDL_FINGERUP, 7000, 0.5f, 0.5f);
    EXPECT_EQ(Next(), "0 Ended 540,960 1 Stationary 0,0 ");
    Finger(SDL_FINGERDOWN, 7002, 0.5f, 0.5f);
    Finger(SDL_FINGERMOTION, 7001, 0, 0.5f);
    // The numbers are given anew but the list keeps the order of arrival: 7001 still has number 1
    // and stands first, while 7002 takes the 0 that 7000 set free.
    EXPECT_EQ(Next(), "1 Moved 0,960 0 Began 540,960 ");
    fingersOnScreen = 0; // the desktop has taken them
    EXPECT_EQ(Next(), "1 Canceled -10000,-10000 0 Canceled -10000,-10000 ");
}

TEST_F(WindowEventsTest, NoTextIsWantedAtFirst) {
    // SDL may switch text input on by itself when video starts, so the check comes after a first
    // round.
    Next();
    EXPECT_FALSE(SDL_IsTextInputActive());
}

TEST_F(WindowEventsTest, AWindowThatLosesTheFocusOrChangesItsSizeLetsEverythingGo) {
    for (const SDL_WindowEventID report : {SDL_WINDOWEVENT_FOCUS_LOST, SDL_WINDOWEVENT_SIZE_CHANGED}) {
        Mouse(SDL_MOUSEBUTTONDOWN, 270, 480);
        Next();
        Push({.window = {.type = SDL_WINDOWEVENT, .event = uint8_t(report)}});
        EXPECT_EQ(Next(), "0 Canceled -10000,-10000 ") << report;
        // The button is still held after the cancelling; its further move and its release belong
        // to no touch and must not start or end one.
        Mouse(SDL_MOUSEMOTION, 200, 200);
        Mouse(SDL_MOUSEBUTTONUP, 200, 200);
        EXPECT_EQ(Next(), "") << report;
    }
}

TEST_F(WindowEventsTest, WhatBringsTheWindowForwardPressesNothing) {
    const std::function<void(bool)> presses[] = {
        [](bool isDown) { Mouse(isDown ? SDL_MOUSEBUTTONDOWN : SDL_MOUSEBUTTONUP, 270, 480); },
        [](bool isDown) { Finger(isDown ? SDL_FINGERDOWN : SDL_FINGERUP, 7000, 0.5f, 0.5f); },
    };
    for (const auto& press : presses) {
        Push({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_GAINED}});
        Next();
        // The first press after the focus arrives is swallowed, the second one counts.
        for (const char* touches : {"", "0 Began 540,960 "}) {
            press(true);
            EXPECT_EQ(Next(), touches);
            press(false);
            Next();
            Pass(12);
        }
        // Here the press has already become a touch when the focus arrives, so it can only be
        // cancelled, at Nowhere, where it presses nothing.
        press(true); // the system may tell of it before the focus
        Next();
        Push({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_GAINED}});
        EXPECT_EQ(Next(), "0 Canceled -10000,-10000 ");
    }
}

TEST_F(WindowEventsTest, AMinimisedWindowIsInTheBackgroundUntilItIsBack) {
    // Losing the focus alone doesn't count as background, as the window may still be in view.
    // Being restored and being maximised both end it.
    const std::pair<SDL_WindowEventID, bool> reports[] = {
        {SDL_WINDOWEVENT_FOCUS_LOST, false}, {SDL_WINDOWEVENT_MINIMIZED, true},
        {SDL_WINDOWEVENT_RESTORED, false},   {SDL_WINDOWEVENT_MINIMIZED, true},
        {SDL_WINDOWEVENT_MAXIMIZED, false},
    };
    for (const auto& [report, isInBackground] : reports) {
        Push({.window = {.type = SDL_WINDOWEVENT, .event = uint8_t(report)}});
        Next();
        EXPECT_EQ(events.IsInBackground(), isInBackground) << report;
    }
}

TEST_F(WindowEventsTest, EscapeGoesBackOnce) {
    Press(SDLK_ESCAPE);
    Next();
    EXPECT_TRUE(Input::WentDown(Key::Back));
    // The last argument marks a key that repeats because it is held.
    Press(SDLK_ESCAPE, SDL_KEYDOWN, 1);
    Next();
    EXPECT_FALSE(Input::WentDown(Key::Back));
    Push({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_CLOSE}});
    // Read returns whether the app should go on. Closing the window doesn't end it but leaves a
    // request, which TakeClosing hands out once.
    EXPECT_TRUE(events.Read());
    EXPECT_TRUE(events.TakeClosing());
    EXPECT_FALSE(events.TakeClosing());
    SDL_Event quit{};
    quit.type = SDL_QUIT;
    Push(quit);
    EXPECT_FALSE(events.Read());
    // The default action of SIGPIPE would end the process; here it is ignored. SIGHUP ends the app
    // in the orderly way, like SDL_QUIT.
    std::raise(SIGPIPE);
    EXPECT_TRUE(events.Read());
    std::raise(SIGHUP);
    EXPECT_FALSE(events.Read());
}

TEST_F(WindowEventsTest, WhatCanBePressedLiftsUnderTheMouse) {
    SceneObject* canvas = &SceneObject::Create("Canvas")->AddComponent<Canvas>()->Owner();
    SceneObject* object = SceneObject::Create("Button", canvas);
    object->MakeRect().SetSizeDelta({200, 200});
    object->AddComponent<Image>();
    Button* button = object->AddComponent<Button>();
    // No button is pressed, the mouse only hovers. The 60 steps give the change of size time to
    // settle.
    const auto scaleWithMouseAt = [&](int x, int y) {
        Mouse(SDL_MOUSEMOTION, x, y);
        events.Read();
        World::Steps(60);
        return object->LocalScale().x;
    };
    // Pixel (270, 480) is the middle of the screen, where the button lies; (20, 20) is unit (40,
    // 1880), far outside its 200x200.
    EXPECT_GT(scaleWithMouseAt(270, 480), 1.02f);
    EXPECT_EQ(scaleWithMouseAt(20, 20), 1);
    button->SetInteractable(false);
    EXPECT_EQ(scaleWithMouseAt(270, 480), 1);
}

TEST_F(WindowEventsTest, F11SwitchesTheFullScreen) {
    for (const bool isFull : {true, false}) {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = SDLK_F11;
        Push(event);
        events.Read();
        // The second press has to lead back to a window.
        EXPECT_EQ(window->IsFullScreen(), isFull);
    }
}
