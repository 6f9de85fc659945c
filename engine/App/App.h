#pragma once
#include "engine/Time/DateTime.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

namespace Engine {

// What the program was asked for on its command line.
struct AppOptions {
    std::string profile;  // the folder of the player's data; empty: the user's own
    std::string settings; // the file; empty: settings.json in the profile
    bool headless = false;
    bool cheats = false; // the testers' debug panels
    std::optional<uint64_t> seed;
    std::optional<uint64_t> steps; // stop after so many
    std::string scene;             // to begin with
    std::string templateName;      // shown alone in place of a scene
    std::string shot;              // the file for a picture of the last step
    std::string input;             // the file with a journey, or the player's touches
    std::string dialog;            // the showcase to open
    std::optional<DateTime> now;   // where the clocks begin
    bool takesPictures = false;    // on its way, so a headless run needs something to draw on

    // None after --help or a mistake, which is then named; the exit code says which.
    static std::optional<AppOptions> Parse(int argc, char** argv, int& exitCode);
};

// Runs the program as its options ask: a session, and the journey or showcase that is played in it.
class App {
public:
    // Answers the exit code: 0, 1 when a journey fails, 2 when the options can't be met.
    static int Run(const AppOptions& options, const std::string& firstScene);
    // Ends the run after this step.
    static void Quit();
    // For a change of players: everything ends after this step and begins as at a start, in the same window. What is
    // still written to the device store from now on is lost.
    static void BeginAnew();
    // Asked when the player has left or minimised the window, in every step: the app goes on for so long without being
    // seen, but not for more than a few seconds.
    static void EndAfter(std::function<bool()> isBusy);
    // For what was paid with money and would else wait for the next start, since the player may go on at his other computer,
    // and for what would be lost. Called in these steps when he has left, until it changes nothing that is kept.
    static void AtEnd(std::function<void()> settle);
    // Whether the player has left, and only that work is still done: he could not play what begins now.
    static bool IsEnding();
    // Asked when the player closes the window: true keeps it open, since he is first asked whether he means it.
    static void AskBeforeClosing(std::function<bool()> asks);
    // For what only waits for its next step, behind a loading screen or before a player who is in a hurry: the next frame
    // brings a few steps more than the clock asks for.
    static void Hurry();
};

}
