#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Random.h"
#include "engine/Journeys/Sight.h"

#include <deque>
#include <map>

namespace Engine {
class Driver;
}

namespace Snorb {

// Somebody who likes the game and pays no money. He looks at the screen, wherever he finds the game, and does the
// obvious: follows a tutorial's hand, makes a good move, claims what is offered, closes the rest, and between two levels
// goes on his errands. He changes nothing but by touches, the wheel and the back key.
class SensiblePlayer {
public:
    // The controls that he touches one after the other, as paths of plain names. "A > B" drags from the one to the
    // other. Where one does not come, he gives the errand up.
    using Errand = std::vector<std::string_view>;

    SensiblePlayer(Driver& driver, uint64_t seed) : _driver(driver), _chance(seed) {}

    static bool IsLevelRunning();

    // He sits down for so many tries, or until the lives are out.
    void BeginSitting(int tries);
    void SendOn(Errand errand) { _errands.push_front(std::move(errand)); } // when he is next at home
    // Does one thing, and answers how many steps he would let go by before the next.
    int Act();

    // He is at home with nothing left to do.
    bool IsDone() const { return _isDone; }
    // How many steps ago he last saw the game go on: a move that counted, or the home page with its way into a level.
    int StepsWithoutProgress() const;
    // He has not touched the home page since he came to it, so whatever opens has come by itself.
    bool HasJustArrived() const { return _hasJustArrived; }

private:
    using Controls = std::vector<Sight::Control>;

    void NoteProgress();
    bool AnswerAgeQuestion();
    bool ChooseRow(std::string_view dropdown, size_t row);
    bool FollowLevelTutorial();
    bool FollowMenuTutorial();
    bool PlayBoard();
    bool GoOnWithErrand(Controls controls);
    bool SpendCoins(const Controls& controls);
    int ActAtHome(const Controls& controls);
    void PlanErrands();
    // The first of these that can be reached, and that he is not tired of.
    bool TapAny(const Controls& controls, std::initializer_list<std::string_view> paths, int mostTimes);
    bool OneIn(int times) { return _chance.Range(0, times) == 0; }

    Driver& _driver;
    RandomSource _chance;
    std::deque<Errand> _errands;
    Errand _errand;                   // what is left of the present one
    std::map<std::string, int> _taps; // by the control's path
    int _triesLeft = 0, _idleLooks = 0, _errandLooks = 0, _homeLooks = 0, _movesLeft = 0;
    uint64_t _progressStep = 0;
    bool _isDone = false, _hasJustArrived = true, _hasPlannedLast = false;
};

}
