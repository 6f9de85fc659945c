#pragma once
#include "engine/Core/ErrorWatch.h"
#include "engine/Core/Math.h"
#include "engine/Input/Input.h"
#include "engine/Time/TimeSpan.h"

#include <functional>
#include <stdexcept>

namespace Engine {

class SceneObject;
class Session;

// Plays the app as a person would: by what is seen, with a finger, through the real hit tests. Journeys, showcases
// and tests all go through it. Each call steps the world until it has come true, and fails when that takes more
// than a minute of game time or an error is logged meanwhile. Paths: engine/Journeys/Sight.h.
class Driver {
public:
    // Says what did not come true, and what was to be seen.
    struct Failure : std::runtime_error {
        using std::runtime_error::runtime_error;
    };
    // The window was closed or the app has quit before the driver was done.
    struct AppEnded : std::runtime_error {
        AppEnded() : std::runtime_error("The app has ended.") {}
    };

    // How a finger taps: for so long, slipping so far where no list scrolls, and once more after so many steps; 0: not again.
    struct Hand {
        int steps = 2;
        Vector2 slip;
        int again = 0;
    };

    explicit Driver(Session& session);
    ~Driver();
    Driver(const Driver&) = delete;

    void Steps(int count);
    void Until(std::string_view what, const std::function<bool()>& holds);
    [[noreturn]] void Fail(std::string_view what) const;

    SceneObject& Wait(std::string_view path);
    void Gone(std::string_view path);
    // Until a text on the object or below it reads so; "*" stands for anything.
    void Expect(std::string_view path, std::string_view text);
    // These answer at once.
    bool Sees(std::string_view path) const;
    bool CanTap(std::string_view path) const;

    // Waits until the object stands still and can really be touched, and says where.
    Vector2 Reach(std::string_view path);
    void Tap(std::string_view path);
    // Touches the place where the object is seen, whatever lies over it.
    void Touch(std::string_view path);
    void Drag(std::string_view from, std::string_view to);
    void Swipe(std::string_view path, Vector2 way);
    // Turns the wheel over the list that holds the object until it can be touched.
    void ScrollTo(std::string_view list, std::string_view path);
    void TapAt(Vector2 place);
    void SetHand(const Hand& hand) { _hand = hand; } // for all taps to come
    void DragBetween(Vector2 from, Vector2 to, int steps = 12);
    void Type(std::string_view text);
    void Press(Key key);

    // Time goes by for every clock, without steps.
    void Pass(TimeSpan time);
    // The same, but the computer is asleep meanwhile.
    void Sleep(TimeSpan time);
    // The app starts anew on the same profile, after a clean or a sudden end.
    void Restart(TimeSpan closedFor = {});
    void Kill(TimeSpan closedFor = {});
    // The same player goes on at another computer, whose data lies in that folder.
    void GoTo(const std::string& profile, TimeSpan closedFor = {});
    // More settings, as JSON, from now on and for all later starts.
    void AddSettings(std::string_view json);
    // Errors that hold this text are expected from now on.
    void Allow(std::string_view error);
    void Shoot(const std::string& file);

private:
    void Arrange();

    Session& _session;
    ErrorWatch _errors;
    Hand _hand;
    std::vector<std::string> _allowed, _settings;
};

}
