#include "tools/testers/Monkey.h"

#include "app/Debug/MoveChooser.h"
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/Events/EventManager.h"
#include "common/Menu/MainMenuInputController.h"
#include "engine/Input/InputScript.h"
#include "engine/Journeys/Driver.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/UnderFinger.h"
#include "engine/View/Screen.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Input/RaycastTile.h"

namespace Snorb {

namespace {

constexpr int Second = 60;
constexpr int LongestRest = 90 * Second;        // of a board; no cascade takes so long
constexpr int LongestStandstill = 240 * Second; // while somebody plays sensibly
constexpr int LongestLock = 30 * Second;        // with nothing to touch

constexpr std::array Words = {"Snörbel 🐛", "DELETE", "<size=900>{0}", "Mabel"};
constexpr std::array<std::string_view, 6> SignIns = {"Games/SignIn",  "Phone/SignIn",  "Network/SignIn",
                                                     "Games/SignOut", "Phone/SignOut", "Network/SignOut"};
// Half of the time all is well.
constexpr std::array Mishaps = {
    R"({"local": {"server": {"delayMs": 3000}}})",
    R"({"local": {"server": {"offline": true}}})",
    R"({"local": {"server": {"hangs": true}}})",
    R"({"local": {"server": {"loseAnswers": 3}}})",
    R"({"local": {"device": {"offline": true}}})",
    R"({"local": {"store": {"outcome": "Fail"}}})",
    R"({"local": {"store": {"outcome": "Defer", "deferredSeconds": 60}}})",
    R"({"local": {"store": {"outcome": "Defer", "deferredSeconds": 200000}}})",
    R"({"local": {"store": {"outcome": "DeferThenFail", "deferredSeconds": 9000}}})",
    R"({"local": {"store": {"outcome": "NeverAnswer"}}})",
    R"({"local": {"adverts": {"outcome": "Unavailable"}}})",
    R"({"local": {"adverts": {"outcome": "FailToShow"}}})"};
// What the log then says.
constexpr std::array Complaints = {"No connection",
                                   "The connection broke",
                                   "The server took too long",
                                   "Nakama Connection not set", // it broke while a provider asked who plays
                                   "Error Type: ServerFailure",
                                   "Status Code: 400",
                                   "Player feed data error",
                                   "Failed to get top posts",
                                   "Failed to submit score",
                                   "credential state Failed",
                                   "ErrorRequestingFlow",
                                   "Token is missing",
                                   "There is no session",
                                   "Could not authenticate", // a code is spent, though its answer was lost
                                   "because there is no",
                                   "Could not CREATE session", // its provider could not be asked
                                   "The session has run out",
                                   "Failed to load admin rewards",
                                   "Reason: PaymentDeclined",
                                   "Failed to claim season pass reward"}; // his other computer has claimed it
// And what it says of his own doing: purchases that he breaks off or repeats, lessons that he leaves, questions unanswered,
// requests that he sleeps over.
constexpr std::array Rudenesses = {"purchase failed",
                                   "Reason: ExistingPurchasePending",
                                   "TutorialButton is null after",
                                   "TutorialHighlightTarget is null after",
                                   "The task took too long",
                                   "Auth token invalid",            // the next save is sent with a new one
                                   "Could not refresh session",     // he slept while it was being renewed
                                   "season has ended!",             // by a clock that he has set back
                                   "Event leaderboard not active"}; // it comes back with points after the end
constexpr const char* Away = R"({"local": {"server": {"offline": true}, "device": {"offline": true}}})";
constexpr const char* AllWell = R"({"local": {
    "server": {"delayMs": 25, "offline": false, "hangs": false, "loseAnswers": 0}, "device": {"offline": false},
    "store": {"outcome": "Confirm"}, "adverts": {"outcome": "Play"}}})";

}

void Monkey::GoAway() {
    _isAway = _hasMetMishap = true;
    _driver.AddSettings(Away);
}

void Monkey::StandStill(const std::function<DateTime()>& elsewhere) {
    Clock::Sleep(std::max(elsewhere() - Clock::UtcNow(), TimeSpan::Zero()));
    _hasMetMishap = true; // its next save finds that of the other computer
}

Monkey::Monkey(Driver& driver, Ledger::Books& books, Moments& moments, uint64_t seed)
    : _driver(driver), _chance(seed), _player(driver, _chance.Next()), _ledger(&Ledger::Open(books)),
      _moments(moments) {
    _driver.Allow("");
    _mood = AnyOf(ValuesOf<Mood>());
}

void Monkey::Step() {
    if (--_moodSteps < 0 && MayChangeMood()) ChangeMood();
    if (_isPaused || !_isFocused) {
        if (--_pauseSteps < 0) DisturbDevice();
    } else if (_mood == Mood::Sensible) {
        if (--_waitSteps < 0) PlaySensibly();
    } else if (_mood != Mood::Idle && _chance.Range(0, std::max(1, int(_pace * Second))) == 0) {
        _mood == Mood::Wild ? PlayWildly() : Explore();
    }
    _driver.Steps(1);
    Check();
    NoteMoments();
}

// It stays sensible until it has seen that the game goes on.
bool Monkey::MayChangeMood() const {
    return _mood != Mood::Sensible || _player.StepsWithoutProgress() < Second || World::StepNumber() == 0;
}

void Monkey::ChangeMood() {
    _mood = _mood != Mood::Sensible ? Mood::Sensible : _chance.Range(0, 2) == 0 ? Mood::Wild : Mood::Curious;
    _moodSteps = _chance.Range(5, _mood == Mood::Wild ? 40 : 120) * Second;
    _pace = _mood == Mood::Wild ? _chance.Range(0.03f, 0.8f) : _chance.Range(0.3f, 1.2f);
    Input::CancelTouches(); // a thumb that rests on the screen would keep the others from playing
    _player.BeginSitting(_chance.Range(0, 3));
    _driver.SetHand(_chance.Range(0, 2) == 0 ? AnyHand() : Driver::Hand());
    if (_chance.Range(0, 40) == 0) { // the game lies open where he has left it
        _mood = Mood::Idle;
        _moodSteps = _chance.Range(1, 20 * 60) * Second;
        Clock::Pass(AnyWhile());
    }
    if (_chance.Range(0, 10) == 0) SignInOrOut();
    _driver.AddSettings(AllWell);
    if (_isAway) return _driver.AddSettings(Away);
    if (_chance.Range(0, 2) == 0) MeetMishap();
}

// Others play here, too, and whoever has left comes back.
void Monkey::SignInOrOut() {
    const std::string_view way = AnyOf(SignIns);
    _player.SendOn({"TopBar/Settings", "SettingsDialog/SaveProgress", way,
                    way.ends_with("Out") ? "Question/Confirm" : "SignInPrompt/Confirm"});
}

void Monkey::MeetMishap() {
    _driver.AddSettings(AnyOf(Mishaps));
    _hasMetMishap = true;
}

void Monkey::NoteMoments() {
    std::set<std::string> screens;
    for (const Canvas* canvas : Canvas::InDrawOrder()) screens.insert(canvas->Name());
    std::vector<std::string> changes;
    std::ranges::set_symmetric_difference(_screens, screens, std::back_inserter(changes));
    _screens = std::move(screens);
    for (const std::string& screen : changes)
        NoteMoment(screen + (_screens.contains(screen) ? " comes" : " goes"));
    if (_ledger->StepsSinceEarning() == 0) NoteMoment("payment");
    if (_stepsToDisturbance >= 0 && _stepsToDisturbance-- == 0 && _isFocused && !_isPaused) DisturbMoment();
}

void Monkey::NoteMoment(std::string_view kind) {
    int& met = _moments[std::hash<std::string_view>()(kind) % _moments.size()];
    if (_chance.Range(0, std::min(++met, 40)) > 0) return;
    _momentStep = World::StepNumber();
    if (_chance.Range(0, 2) == 0) _stepsToDisturbance = _chance.Range(0, Second);
}

// What waits just then must outlast it.
void Monkey::DisturbMoment() {
    if (_chance.Range(0, 4) == 0 && !_isAway) return MeetMishap();
    LookAway(_chance.Range(0, Second));
    _chance.Range(0, 2) == 0 ? Clock::Sleep(AnyWhile()) : Clock::Pass(AnyWhile());
}

TimeSpan Monkey::AnyWhile() {
    const TimeSpan left = _ledger != nullptr ? _ledger->AnyEnd(_chance) - Clock::UtcNow() : TimeSpan::Zero();
    if (left > TimeSpan::Zero() && _chance.Range(0, 2) == 0)
        return std::max(left + TimeSpan::FromSeconds(_chance.Range(-20, 5)), TimeSpan::Zero());
    return TimeSpan::FromMinutes(_chance.Range(0, 600));
}

void Monkey::PlaySensibly() {
    _waitSteps = _player.Act();
    if (_player.IsDone()) _moodSteps = 0;
}

// Touches what it has touched least, and so finds its way into every corner.
void Monkey::Explore() {
    std::vector<Sight::Control> controls = Sight::Controls();
    if (controls.empty() || _chance.Range(0, 8) == 0) {
        return _chance.Range(0, 2) == 0 ? Drag(AnyPlace(), AnyPlace(), 10)
                                        : Input::FeedWheel({0, -4}, Screen::Size() / 2);
    }
    const Sight::Control first = AnyOf(controls), second = AnyOf(controls);
    int &firstTouches = _touches[first.object->Path()], &secondTouches = _touches[second.object->Path()];
    Tap(firstTouches <= secondTouches ? first.place : second.place);
    (firstTouches <= secondTouches ? firstTouches : secondTouches)++;
}

Vector2 Monkey::AnyPlace() {
    const Vector2 size = Screen::Size();
    return {_chance.Range(-20.0f, size.x + 20), _chance.Range(-20.0f, size.y + 20)};
}

Vector2 Monkey::AnyControl() {
    const std::vector<Sight::Control> controls = Sight::Controls();
    return controls.empty() ? AnyPlace() : AnyOf(controls).place;
}

void Monkey::Tap(Vector2 place, int finger, int afterSteps) {
    const uint64_t step = World::StepNumber() + 1 + uint64_t(afterSteps);
    InputScript::Play(Format("{0} touch {1} began {2} {3}\n{4} touch {1} ended {2} {3}", step, finger,
                             place.x, place.y, step + uint64_t(_chance.Range(1, 8))));
}

// It may rest there first, and never lies quite still.
void Monkey::Drag(Vector2 from, Vector2 to, int steps, int finger, int restSteps) {
    const uint64_t step = World::StepNumber() + 1;
    std::string script = Format("{0} touch {1} began {2} {3}\n", step, finger, from.x, from.y);
    steps += restSteps;
    for (int i = 1; i <= steps; i++) {
        const Vector2 tremble = i < restSteps ? _chance.InsideUnitCircle() * 8 : Vector2();
        const Vector2 place =
            Lerp(from, to, float(std::max(i - restSteps, 0)) / float(steps - restSteps)) + tremble;
        script += Format("{0} touch {1} {2} {3} {4}\n", step + uint64_t(i), finger,
                         i < steps ? "moved" : "ended", place.x, place.y);
    }
    InputScript::Play(script);
}

void Monkey::TapButton(bool twice) {
    const Vector2 place = AnyControl();
    Tap(place);
    if (!twice) return;
    // The same one again, or another one with a second finger.
    _chance.Range(0, 2) == 0 ? Tap(place, 0, _chance.Range(3, 12))
                             : Tap(AnyControl(), 1, _chance.Range(0, 4));
}

// A press on a control that is no tap: it is long, slips, ends on another control or outside, and whatever else he does comes
// in its midst.
void Monkey::Fumble() {
    constexpr int Thumb = 3; // of the other hand
    const int restSteps = _chance.Range(1, 2 * Second), steps = _chance.Range(1, 20);
    const Vector2 from = AnyControl();
    const Vector2 to =
        AnyOf(std::array{from, from + _chance.InsideUnitCircle() * 100, AnyControl(), AnyPlace()});
    Drag(from, to, steps, Thumb, restSteps);
    if (_chance.Range(0, 2) == 0) Tap(to, Thumb, restSteps + steps + _chance.Range(2, 40));
    _driver.Steps(_chance.Range(1, restSteps + steps));
    PlayWildly();
}

// A person's who means what he touches, and whom the game must understand.
Driver::Hand Monkey::AnyHand() {
    return {.steps = _chance.Range(1, Second),
            .slip = _chance.InsideUnitCircle() * 30,
            .again = _chance.Range(0, 2) * _chance.Range(2, 28)};
}

// A good one, with a finger. False when there is none.
bool Monkey::Move() {
    if (!SensiblePlayer::IsLevelRunning()) return false;
    const BoardMove move = MoveChooser::Choose(_chance);
    if (move.from == nullptr) return false;
    const Vector2 from = ScreenPlaceOf(*move.from);
    if (UnderFinger::At(from) != nullptr) return false; // something lies over the board
    if (move.to == nullptr) {
        Tap(from);
    } else {
        Drag(from, ScreenPlaceOf(*move.to), 4);
    }
    return true;
}

void Monkey::PlayWildly() {
    const int finger = _chance.Range(0, 3);
    switch (_chance.Range(0, 18)) {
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
        return Input::FeedTouch(finger, AnyOf(ValuesOf<TouchPhase>()), AnyPlace());
    case 8:
        for (int i = _chance.Range(1, 3); i > 0; i--) Input::FeedKey(Key::Back);
        return;
    case 9:
        return Input::FeedKey(AnyOf(ValuesOf<Key>()));
    case 10:
        return Input::FeedWheel({_chance.Range(-3.0f, 3.0f), _chance.Range(-3.0f, 3.0f)}, AnyPlace());
    case 11:
        return Input::FeedText(AnyOf(Words));
    case 12:
        return DisturbDevice();
    case 13:
    case 14:
        return Fumble();
    default:
        if (!Move()) TapButton(false);
    }
}

void Monkey::DisturbDevice() {
    if (!_isFocused || _isPaused) {
        if (_isPaused) World::SetPaused(false);
        if (!_isFocused) World::SetFocused(true);
        _isPaused = false;
        _isFocused = true;
        return;
    }
    switch (_chance.Range(0, 4)) {
    case 0:
        return LookAway(_chance.Range(0, 5 * Second));
    case 1:
        return Screen::SetSize({_chance.Range(1080.0f, 2600.0f), 1920});
    case 2:
        return Screen::SetSize({1080, 1920});
    default:
        // Mostly time goes by, now and then weeks of it; sometimes only the device's clock is set.
        if (_chance.Range(0, 10) == 0)
            return Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromMinutes(_chance.Range(-60, 60)));
        const auto time = _chance.Range(0, 40) == 0 ? TimeSpan::FromDays(_chance.Range(0, 45)) : AnyWhile();
        _chance.Range(0, 2) == 0 ? Clock::Sleep(time) : Clock::Pass(time);
    }
}

void Monkey::LookAway(int steps) {
    Input::CancelTouches();
    World::SetFocused(false);
    _isFocused = false;
    _isPaused = _chance.Range(0, 2) == 0;
    if (_isPaused) World::SetPaused(true);
    _pauseSteps = steps;
}

void Monkey::Check() {
    if (_ledger == nullptr) throw Driver::AppEnded(); // it has deleted its account, and all else with it
    const bool isRestless = SensiblePlayer::IsLevelRunning() && !Board::Instance()->IsBoardAtRest(true);
    _restlessSteps = isRestless ? _restlessSteps + 1 : 0;
    if (_restlessSteps == LongestRest) _faults.push_back("the board does not come to rest");
    if (_mood == Mood::Sensible && _player.StepsWithoutProgress() > LongestStandstill) {
        _faults.push_back(Format("nothing goes on in {0}, {1} wide:\n{2}", Scenes::Active().Name(),
                                 Screen::Size().x, Sight::Describe()));
        ChangeMood();
    }
    for (std::string& fault : _ledger->TakeFaults()) _faults.push_back(std::move(fault));
    for (const std::string& error : _errors.Take()) {
        if (!IsOwnDoing(error)) _faults.push_back("in the log: " + error);
    }
    constexpr int Look = Second / 2;
    if (World::StepNumber() % Look != 0) return;
    const bool isLocked = !_isPaused && _isFocused && _mood != Mood::Idle &&
                          MainMenuInputController::Instance() != nullptr && Sight::Controls().empty();
    _lockedSteps = isLocked ? _lockedSteps + Look : 0;
    if (_lockedSteps == LongestLock)
        _faults.push_back(Format("nothing can be touched in {0}, {1} wide:\n{2}", Scenes::Active().Name(),
                                 Screen::Size().x, Sight::Describe()));
    for (const auto* dialog : World::FindAll<BasePopupDialogController>()) {
        if (dialog->IsDialogShowing()) _seenDialogs.insert(dialog->Name());
    }
}

bool Monkey::IsOwnDoing(std::string_view error) const {
    const auto isIn = [error](std::string_view words) { return error.find(words) != error.npos; };
    // A purchase that fails after its event's end is owed nothing.
    if (isIn("no organizer was found")) return !EventManager::Instance()->OwesPurchase();
    return std::ranges::any_of(Rudenesses, isIn) || (_hasMetMishap && std::ranges::any_of(Complaints, isIn));
}

}
