#pragma once
#include "engine/App/App.h"

#include <chrono>
#include <functional>
#include <memory>
#include <stdexcept>

namespace Engine {

class TimeSpan;
class Window;
class WindowEvents;

// Thrown where the options can't be met; the text is all that the user needs.
struct Refused : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The program's life on one profile: opens what the options ask for, steps the world in time with the clock or as
// fast as the machine can, and leaves nothing behind. It can end the app and start it anew without ending itself.
class Session {
public:
    // The first scene is loaded by the first step, so whoever wants to can prepare the store before it.
    Session(AppOptions options, std::string firstScene);
    ~Session();

    // False, without a step, once the window is closed, the app has quit or the steps of the options are over.
    bool Step();

    enum class End {
        Clean,  // as when the window is closed
        Sudden, // nothing that the app does from now on reaches the profile
    };
    void Restart(End end, TimeSpan closedFor);
    // The folder of the player's data from the next start on: another computer's.
    void SetProfile(std::string profile) { _options.profile = std::move(profile); }
    // Runs after each further start, before its first step: for what was arranged from outside and is not in the profile.
    void SetArrangement(std::function<void()> arrange) { _arrange = std::move(arrange); }

    // Writes the picture of one more step, or of the last when all are done, just as the player sees it.
    void Shoot(const std::string& file);

private:
    void Begin();
    void OpenWindow(bool isNeeded);
    void Leave();
    bool WaitUntilDue();
    bool ReadEvents();
    bool WaitForForeground();
    void NoticeSleep();

    AppOptions _options;
    const std::string _firstScene;
    std::function<void()> _arrange;
    std::optional<DateTime> _now; // where the clocks of the next start begin
    uint64_t _starts = 0, _steps = 0;
    bool _wasInBackground = false; // since the last step

    // With a window.
    std::unique_ptr<Window> _window; // between two runs of the app
    std::unique_ptr<WindowEvents> _events;
    std::chrono::steady_clock::time_point _before;
    std::chrono::duration<double> _due{};
    int _stepsDue = 0;
};

}
