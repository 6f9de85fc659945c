#pragma once
#include <cstdint>
#include <optional>
#include <string>

namespace Engine {

// What the program was asked for on its command line.
struct AppOptions {
    std::string profile;  // the folder of the player's data; empty: the user's own
    std::string settings; // the file; empty: settings.json in the profile
    bool headless = false;
    std::optional<uint64_t> seed;
    std::optional<uint64_t> steps; // stop after so many
    std::string scene;             // to begin with
    std::string templateName;      // shown alone in place of a scene
    std::string shot;              // the file for a picture of the last step
    std::string input;             // the file with the player's touches

    // None after --help or a mistake, which is then named; the exit code says which.
    static std::optional<AppOptions> Parse(int argc, char** argv, int& exitCode);
};

// Runs the program from its first scene to its last step: opens what the options ask for, steps the world in time with
// the clock, or as fast as the machine can without a window, and leaves nothing behind.
class App {
public:
    // Answers the exit code: 0, or 2 when the options can't be met.
    static int Run(const AppOptions& options, const std::string& firstScene);
    // Ends the run after this step.
    static void Quit();
};

}
