#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Random.h"

#include <string>
#include <vector>

namespace Snorb {

// Plays the whole game as nobody should: it hits everything at once, with two fingers, in the middle of what
// moves, turns the phone, sets its clock and leaves the app. In between it plays sensibly for a while, and
// then the game must go on: whatever stands still by then has been broken. It steps the world that somebody
// else has set up, and changes nothing but by touches, keys and what a device reports.
class Monkey {
public:
    explicit Monkey(uint64_t seed) : _chance(seed) {}

    void Step();
    // What the game did wrong since the last call, one line each.
    std::vector<std::string> TakeFaults() { return std::exchange(_faults, {}); }

private:
    // What changes when the game goes on.
    struct Sign {
        std::string scene;
        int levels = 0, moves = 0, lives = 0, dialogs = 0;
        bool operator==(const Sign&) const = default;
    };

    bool Happens(float onceInSeconds) { return _chance.Range(0, int(onceInSeconds * 60)) == 0; }
    void ChangeMood();
    void PlayWildly();
    void PlaySensibly();
    void DisturbDevice();
    bool Move();
    void TapButton(bool twice);
    void Tap(Vector2 place, int finger = 0, int afterSteps = 0);
    void Drag(Vector2 from, Vector2 to, int steps, int finger = 0);
    Vector2 AnyPlace();
    void CheckProgress();
    void CheckBalances();
    static Sign CurrentSign();

    RandomSource _chance;
    std::vector<std::string> _faults;
    bool _isWild = false, _isPaused = false, _isFocused = true;
    int _moodSteps = 0, _pauseSteps = 0;
    float _pace = 1; // seconds between two actions
    int _restlessSteps = 0, _standstillSteps = 0, _wrongCounterSteps = 0;
    Sign _sign;
    int _levels = 0, _coins = 0, _promised = 0; // before the last step
};

}
