#pragma once
#include "engine/Core/ErrorWatch.h"
#include "engine/Journeys/Driver.h"
#include "engine/Scene/World.h"
#include "tools/testers/Ledger.h"
#include "tools/testers/SensiblePlayer.h"

#include <set>

namespace Snorb {

// Plays the whole game as nobody should: it hits everything at once, with two fingers, in the middle of what moves,
// pokes into every dialog, buys and posts, turns the phone, lets months go by and has the server, the store and the adverts
// fail. In between a sensible player takes over, whose finger may tremble, and then the game must go on. It changes nothing
// but by touches, keys and what the device and the outside world report.
class Monkey {
public:
    enum class Mood { Sensible, Curious, Wild, Idle };

    // A moment is when something that the player waits for has come or gone: a dialog, a film, a question, a payment. Here
    // stands how often each kind was met: the rarer one is, the likelier something happens just then. Plain, as the books.
    using Moments = std::array<int, 512>;

    // Before the first step of each start of the game.
    Monkey(Driver& driver, Ledger::Books& books, Moments& moments, uint64_t seed);

    void GoAway(); // to where there is no network, for as long as it plays
    // The computer sleeps while the account is played on another one, which answers what time it is then.
    void StandStill(const std::function<DateTime()>& elsewhere);
    void Step(); // mostly one of the world's, more for a whole gesture
    // What the game did wrong since the last call.
    std::vector<std::string> TakeFaults() { return std::exchange(_faults, {}); }
    int StepsSinceEarning() const { return _ledger->StepsSinceEarning(); }
    int StepsSinceMoment() const { return int(World::StepNumber() - _momentStep); }
    // For who comes back later: some hours, or just until a day, an event or whatever else ends.
    TimeSpan AnyWhile();
    const std::set<std::string>& SeenDialogs() const { return _seenDialogs; }

private:
    template <class List>
    auto AnyOf(const List& list) {
        return list[size_t(_chance.Range(0, int(list.size())))];
    }
    Vector2 AnyPlace();
    Vector2 AnyControl(); // or any place where there is none
    bool MayChangeMood() const;
    void ChangeMood();
    void PlaySensibly();
    void Explore();
    void PlayWildly();
    void Fumble();
    Driver::Hand AnyHand();
    void DisturbDevice();
    void NoteMoments();
    void NoteMoment(std::string_view kind);
    void DisturbMoment();
    void LookAway(int steps);
    void MeetMishap();
    void SignInOrOut();
    bool Move();
    void TapButton(bool twice);
    void Tap(Vector2 place, int finger = 0, int afterSteps = 0);
    void Drag(Vector2 from, Vector2 to, int steps, int finger = 0, int restSteps = 0);
    void Check();
    bool IsOwnDoing(std::string_view error) const;

    Driver& _driver;
    RandomSource _chance;
    SensiblePlayer _player;
    Ref<Ledger> _ledger;
    ErrorWatch _errors;
    std::vector<std::string> _faults;
    std::map<std::string, int> _touches; // by the control's path
    std::set<std::string> _seenDialogs;
    Mood _mood = Mood::Sensible;
    bool _isPaused = false, _isFocused = true, _hasMetMishap = false, _isAway = false;
    int _moodSteps = 0, _pauseSteps = 0, _waitSteps = 0, _restlessSteps = 0, _lockedSteps = 0;
    float _pace = 1; // seconds between two actions
    Moments& _moments;
    std::set<std::string> _screens;
    uint64_t _momentStep = 0; // of the last one at which something could happen
    int _stepsToDisturbance = -1;
};

}
