#pragma once
#include "engine/App/Session.h"
#include "engine/Journeys/Driver.h"
#include "engine/Store/ScratchProfile.h"

struct SDL_Renderer;

// A window of the size that the game opens, which needs no display.
bool OpenWindow();
SDL_Renderer* FindRenderer();
// The card draws while the program goes on: this waits for it.
void FinishDrawing();

// The whole game before its first step, on a profile of its own.
struct Game {
    enum class Run {
        Headless,
        WithWindow, // in which the driver's steps are not drawn
        Live,       // in time with the clock, drawn and with sound
    };
    enum class Age { New, Old }; // old: a copy of the profile that was given, on the day after its last

    explicit Game(Run run, Age age = Age::New);

    void OwnAllSnorbels();

    const Engine::ScratchProfile profile;
    Engine::Session session;
    Engine::Driver driver{session};
};
