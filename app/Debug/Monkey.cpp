/*
 * Plays the game by chance and collects what goes wrong. Each step counts down the mood, then
 * waits out a time away from the app or perhaps acts, lets the world take one step, and looks at
 * progress and balances afterwards. Touches are scripts for the coming step, so they must be
 * written before World::Step. Wild and sensible spells take turns, and a standstill is held
 * against the game in the sensible ones only.
 */
#include "app/Debug/Monkey.h"

#include "app/Debug/MadeUpPlayer.h"
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/Hud/CurrencyHUDViews.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Input/Input.h"
#include "engine/Input/InputScript.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/Selectable.h"
#include "engine/View/Camera.h"
#include "engine/View/Screen.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Input/HandlePlayerClicks.h"
#include "match3/Input/MoveChooser.h"

namespace Snorb {

namespace {

constexpr int Second = 60;
constexpr int LongestRest = 90 * Second;        // of a board; no cascade takes so long
// This and LongestFlight must stay multiples of Second: their counters grow by 60 at a time and
// are compared for equality, so 7200 is met at the 120th look and reported once.
constexpr int LongestStandstill = 120 * Second; // while somebody plays sensibly
constexpr int LongestFlight = 12 * Second;      // of a reward to its counter

bool IsAnyDialogOpen() {
    for (const auto* dialog : World::FindAll<BasePopupDialogController>())
        if (dialog->IsDialogShowing()) return true;
    return false;
}

bool IsLevelRunning() {
    // Callers use the mode, the board and the camera without asking for null again, so each has to
    // be there.
    const GameModeMatch3* mode = GameModeMatch3::Instance();
    return mode != nullptr && mode->IsLoaded() && Board::Instance() != nullptr && Camera::Main() != nullptr;
}

// Where the buttons are that a finger can reach.
std::vector<Vector2> FindButtons() {
    std::vector<Vector2> places;
    for (const Selectable* widget : World::FindAll<Selectable>()) {
        const UIRect* rect = widget->Owner().GetRect();
        if (rect == nullptr || !widget->IsActiveAndEnabled() || !widget->IsInteractable()) continue;
        const Vector2 middle = rect->LocalRect().Center();
        const Vector2 place =
            PointerEvents::ToScreen(widget->Owner(), widget->Owner().ToWorld({middle.x, middle.y, 0}));
        // An enabled button may lie under something else. It counts only if the object hit at its
        // middle belongs to it.
        const SceneObject* hit = PointerEvents::ObjectAt(place);
        if (hit != nullptr && hit->IsChildOf(widget->Owner())) places.push_back(place);
    }
    return places;
}

}

void Monkey::Step() {
    // _moodSteps starts at 0, so the first step already changes the mood, and the first spell is a
    // wild one.
    if (--_moodSteps < 0) ChangeMood();
    if (_isPaused || !_isFocused) {
        if (--_pauseSteps < 0) DisturbDevice();
    } else if (Happens(_pace)) {
        _isWild ? PlayWildly() : PlaySensibly();
    }
    World::Step();
    CheckProgress();
    CheckBalances();
}

void Monkey::ChangeMood() {
    _isWild = !_isWild;
    if (!_isWild) PassAgeQuestion(); // by chance alone it would seldom get past that
    // Wild spells last 5 to 39 seconds, sensible ones 5 to 199; it takes a sensible one of some
    // two minutes to notice a standstill.
    _moodSteps = _chance.Range(5, _isWild ? 40 : 200) * Second;
    // Mean seconds between actions. Happens turns 0.03 into int(1.8) = 1, which acts on every
    // step, and 1.0 into one step in 60.
    _pace = _isWild ? _chance.Range(0.03f, 0.8f) : _chance.Range(0.2f, 1.5f);
    _standstillSteps = 0;
    Input::CancelTouches(); // a thumb that rests on the screen would keep the others from playing
}

Vector2 Monkey::AnyPlace() {
    const Vector2 size = Screen::Size();
    return {_chance.Range(-20.0f, size.x + 20), _chance.Range(-20.0f, size.y + 20)};
}

void Monkey::Tap(Vector2 place, int finger, int afterSteps) {
    // The coming step is StepNumber() + 1; the finger is lifted 1 to 7 steps after it came down.
    const uint64_t step = World::StepNumber() + 1 + uint64_t(afterSteps);
    InputScript::Play(Format("{0} touch {1} began {2} {3}\n{4} touch {1} ended {2} {3}", step, finger,
                             place.x, place.y, step + uint64_t(_chance.Range(1, 8))));
}

void Monkey::Drag(Vector2 from, Vector2 to, int steps, int finger) {
    const uint64_t step = World::StepNumber() + 1;
    std::string script = Format("{0} touch {1} began {2} {3}\n", step, finger, from.x, from.y);
    // steps must be at least 1, for the last turn of the loop lifts the finger. With 4 it moves at
    // a quarter, a half and three quarters of the way, and ends at the goal.
    for (int i = 1; i <= steps; i++) {
        const Vector2 place = from + (to - from) * (float(i) / float(steps));
        script += Format("{0} touch {1} {2} {3} {4}\n", step + uint64_t(i), finger,
                         i < steps ? "moved" : "ended", place.x, place.y);
    }
    InputScript::Play(script);
}

void Monkey::TapButton(bool twice) {
    const std::vector<Vector2> places = FindButtons();
    if (places.empty()) return Tap(AnyPlace());
    const Vector2 place = places[size_t(_chance.Range(0, int(places.size())))];
    Tap(place);
    if (!twice) return;
    // The same one again, or another one with a second finger.
    const Vector2 second = places[size_t(_chance.Range(0, int(places.size())))];
    // Finger 0 taps again 3 to 11 steps after the first tap began. Finger 1 needs only 0 to 3, so
    // both may be down at once.
    _chance.Range(0, 2) == 0 ? Tap(place, 0, _chance.Range(3, 12)) : Tap(second, 1, _chance.Range(0, 4));
}

// A good one, with a finger. False when there is none.
bool Monkey::Move() {
    if (!IsLevelRunning()) return false;
    const BoardMove move = MoveChooser::Choose(_chance);
    if (move.from == nullptr) return false;
    const Vector2 from = Camera::Main()->WorldToScreen(move.from->Owner().Position());
    if (PointerEvents::ObjectAt(from) != nullptr) return false; // something lies over the board
    if (move.to == nullptr) {
        Tap(from);
    } else {
        Drag(from, Camera::Main()->WorldToScreen(move.to->Owner().Position()), 4);
    }
    return true;
}

void Monkey::PlayWildly() {
    const int finger = _chance.Range(0, 3);
    // Of 16 equal chances the last three fall to default, so that even wild play makes a good move
    // now and then.
    switch (_chance.Range(0, 16)) {
    case 0:
        return Tap(AnyPlace(), finger);
    case 1:
    case 2:
        return TapButton(false);
    case 3:
    case 4:
        return TapButton(true);
    case 5:
        return Drag(AnyPlace(), AnyPlace(), _chance.Range(1, 30), finger);
    case 6: {
        const Vector2 from = AnyPlace();
        const float way = _chance.Range(60.0f, 200.0f);
        return Drag(from, from + (_chance.Range(0, 2) == 0 ? Vector2(way, 0) : Vector2(0, -way)), 3, finger);
    }
    case 7: // fingers that come down, stay, and go when nobody looks
        return Input::FeedTouch(finger, TouchPhase(_chance.Range(0, int(ValuesOf<TouchPhase>().size()))),
                                AnyPlace());
    case 8:
        for (int i = _chance.Range(1, 3); i > 0; i--) Input::FeedKey(Key::Back);
        return;
    case 9:
        return Input::FeedKey(ValuesOf<Key>()[size_t(_chance.Range(0, int(ValuesOf<Key>().size())))]);
    case 10:
        return Input::FeedWheel({_chance.Range(-3.0f, 3.0f), _chance.Range(-3.0f, 3.0f)}, AnyPlace());
    case 11:
        return Input::FeedText("Snörbel 🐛");
    case 12:
        return DisturbDevice();
    default:
        Move();
    }
}

void Monkey::DisturbDevice() {
    // Away already: come back instead of doing something new. The pause ends before the focus
    // returns, the reverse of how they began.
    if (!_isFocused || _isPaused) {
        if (_isPaused) World::SetPaused(false);
        if (!_isFocused) World::SetFocused(true);
        _isPaused = false;
        _isFocused = true;
        return;
    }
    switch (_chance.Range(0, 4)) {
    case 0:
        Input::CancelTouches();
        World::SetFocused(false);
        _isFocused = false;
        _isPaused = _chance.Range(0, 2) == 0;
        if (_isPaused) World::SetPaused(true);
        _pauseSteps = _chance.Range(0, 5 * Second);
        return;
    case 1:
        return Screen::SetSize({_chance.Range(1080.0f, 2600.0f), 1920});
    case 2:
        return Screen::SetSize({1080, 1920});
    default: // mostly forwards, as time goes
        return Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromMinutes(_chance.Range(-60, 600)));
    }
}

// Moves when the board rests, and presses buttons when there is no board or something lies over it.
void Monkey::PlaySensibly() {
    const Vector2 middle = Screen::Size() / 2;
    // The board may be covered by something that is no dialog, so the middle of the screen is
    // tested as well.
    const bool isBoardOpen =
        IsLevelRunning() && !IsAnyDialogOpen() && PointerEvents::ObjectAt(middle) == nullptr;
    if (!isBoardOpen || _chance.Range(0, 100) == 0) return TapButton(false);
    HandlePlayerClicks* input = HandlePlayerClicks::Instance();
    if (input != nullptr && input->IsAtRest() && Board::Instance()->IsBoardAtRest(true)) Move();
}

Monkey::Sign Monkey::CurrentSign() {
    ProgressionHandler& player = *ProgressionHandler::Instance();
    Sign sign{Scenes::Active().Name(), player.GetLevelsCompleted(GameModeMatch3::GAME_MODE), 0,
              player.GetNumLives()};
    if (IsLevelRunning()) sign.moves = GameModeMatch3::Instance()->GetMovesRemaining();
    for (const auto* dialog : World::FindAll<BasePopupDialogController>())
        sign.dialogs += dialog->IsDialogShowing();
    return sign;
}

void Monkey::CheckProgress() {
    const bool isRestless = IsLevelRunning() && !Board::Instance()->IsBoardAtRest(true);
    // One step at rest sets the count back to 0, so it takes 5400 restless steps in a row to make
    // a fault.
    _restlessSteps = isRestless ? _restlessSteps + 1 : 0;
    if (_restlessSteps == LongestRest) _faults.push_back("the board does not come to rest");

    if (World::StepNumber() % Second != 0 || !ProgressionHandler::Exists()) return;
    const Sign sign = CurrentSign();
    // Looked at once a second. A change of scene, levels, moves, lives or dialogs starts the count
    // anew, and so does wild play.
    _standstillSteps = _isWild || sign != _sign ? 0 : _standstillSteps + Second;
    _sign = sign;
    if (_standstillSteps == LongestStandstill)
        _faults.push_back(
            Format("nothing goes on in {0}: {1} moves left, {2} dialogs open, {3} buttons within reach",
                   sign.scene, sign.moves, sign.dialogs, int(FindButtons().size())));
}

void Monkey::CheckBalances() {
    if (!ProgressionHandler::Exists()) return;
    ProgressionHandler& player = *ProgressionHandler::Instance();
    const int lives = player.GetNumLives(), levels = player.GetLevelsCompleted(GameModeMatch3::GAME_MODE);
    // This has no counter, so a wrong balance is reported again at each step as long as it lasts.
    if (lives < 0 || lives > player.GetMaxLives() || player.GetNumCoins() < 0 || player.GetNumStars() < 0)
        _faults.push_back(Format("the player has {0} lives, {1} coins and {2} stars", lives,
                                 player.GetNumCoins(), player.GetNumStars()));
    // Levels may not fall, and may rise by one at most in a step. From 0 any rise passes, since
    // _levels is still 0 at the first look: 0 to 52 is accepted, 52 to 54 is a fault.
    if (levels < _levels || (_levels > 0 && levels > _levels + 1))
        _faults.push_back(Format("after level {0} the player is at {1}", _levels, levels));
    _levels = levels;

    const int promised = DeviceStore::GetInt(StatDescriptions::PROMISED_COINS);
    // The promise counts as paid when the stored number is back at 0. With 200 coins and 50
    // promised the player must then have 250; with 240 the fault says 40 of 50.
    if (promised == 0 && player.GetNumCoins() < _coins + _promised)
        _faults.push_back(
            Format("of {0} coins for a level the player got {1}", _promised, player.GetNumCoins() - _coins));
    _promised = promised;
    // Coins are remembered only while a promise is open. Otherwise the test above asks for no more
    // than 0 coins, so ordinary spending is no fault.
    _coins = promised > 0 ? player.GetNumCoins() : 0;

    // What is still on its way to the counters arrives soon.
    if (World::StepNumber() % Second != 0) return;
    const auto* coins = World::FindObject("TopBar") != nullptr
                            ? World::FindObject("TopBar")->GetComponentInChildren<CoinsHUDView>()
                            : nullptr;
    // Having no counter to look at counts as right. Otherwise 12 wrong looks in a row, 720 steps,
    // make one fault.
    const bool isRight = coins == nullptr || coins->GetNumCoinsShown() == player.GetNumCoins();
    _wrongCounterSteps = isRight ? 0 : _wrongCounterSteps + Second;
    if (_wrongCounterSteps == LongestFlight)
        _faults.push_back(Format("the top bar does not show {0} coins", player.GetNumCoins()));
}

}
