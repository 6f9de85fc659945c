/*
 * Decides, one look at a time, what a reasonable player would touch next. The caller begins with
 * BeginSitting, then calls Act again and again until IsDone, and lets as many steps pass in
 * between as Act returns. Act goes through the possibilities by rank: lessons, the board, an
 * errand under way, the home screen, and then whatever dialog is open. At home he first waits for
 * popups, then plays while he has tries and lives, and runs his errands after that. NoteProgress
 * restarts both the watch for a standstill and the counts of touches.
 */
#include "tools/testers/SensiblePlayer.h"

#include "app/Debug/MoveChooser.h"
#include "app/Debug/Pupil.h"
#include "common/Events/EventManager.h"
#include "common/TutorialKit/TutorialManager.h"
#include "engine/Journeys/Driver.h"
#include "engine/Scene/World.h"
#include "engine/UI/UnderFinger.h"
#include "engine/View/Camera.h"
#include "engine/View/Screen.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Input/RaycastTile.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

namespace {

// Act answers with one of these, or with 0 to be asked again at once.
constexpr int Glance = 10, Moment = 40; // steps
// Counted in looks of a Glance each: 25 looks are 250 steps, about four seconds at 60 steps a
// second.
constexpr int LooksForPopups = 25;      // at home, before he believes that none comes
constexpr int LooksForErrand = 24, LooksBeforeBuying = 5, LooksBeforeBackKey = 60;
constexpr int Often = 40;     // touches of one control between two levels
constexpr int Savings = 2500; // coins that he does not touch

// An errand is a list of controls to touch one after the other. "A > B" means that the card A is
// carried to B.
struct Habit {
    int oneIn; // sittings
    SensiblePlayer::Errand errand;
};
const Habit Habits[] = {
    {1, {"Score/Claim"}},
    {1, {"MissionsButton"}},
    {1, {"SeasonPassButton"}},
    {2, {"SeasonButton"}},
    {4, {"LastChanceButton"}},
    {2, {"MorningGift", "TimeOfDay/Watch"}},
    {2, {"AfternoonGift", "TimeOfDay/Watch"}},
    {2, {"EveningGift", "TimeOfDay/Watch"}},
    {4, {"DealsIcon", "Step0/Buy"}},
    {6, {"EventBar"}},
    {6, {"RankBar"}},
    {5,
     {"Tabs/Crafting", "CraftingPage/Craft", "StripCard > Slots/Left", "StripCard > Slots/Right",
      "Controls/Craft"}},
    {6, {"Tabs/Posts", "Browse", "Card/Like"}},
    {8, {"Tabs/Posts", "Create", "Tabs/Snorbels", "StripCard > Layout/Frame", "Share"}},
    {8, {"Tabs/Collection"}},
};

// The first match in the list's order wins. The pointer leads into the caller's list, which must
// outlive it and must not be reordered meanwhile.
const Sight::Control* Reach(const std::vector<Sight::Control>& controls, std::string_view path) {
    const auto found = std::ranges::find_if(
        controls, [path](const auto& control) { return Sight::IsAt(*control.object, path); });
    return found != controls.end() ? &*found : nullptr;
}

// Turns the list round to a random beginning, so that the first match of Reach is not the same one
// each time.
void BeginAnywhere(std::vector<Sight::Control>& controls, RandomSource& chance) {
    if (!controls.empty())
        std::ranges::rotate(controls, controls.begin() + chance.Range(0, int(controls.size())));
}

// Up out of its strip first, or the strip would scroll.
void CarryCard(Driver& driver, Vector2 from, Vector2 to) {
    constexpr int Steps = 6;
    const Vector2 above = from + Vector2(0, 240);
    Input::FeedTouch(0, TouchPhase::Began, from);
    // With six steps for either half, step 6 is right above the start, step 9 halfway from there
    // to the goal and step 12 at the goal.
    for (int i = 1; i <= 2 * Steps; i++) {
        driver.Steps(1);
        const float way = float(i) / Steps;
        Input::FeedTouch(0, TouchPhase::Moved, way <= 1 ? Lerp(from, above, way) : Lerp(above, to, way - 1));
    }
    // The finger rests on the goal for a step before it lets go.
    driver.Steps(1);
    Input::FeedTouch(0, TouchPhase::Ended, to);
    driver.Steps(1);
}

// Endless lives count as long as their time runs, even when the number of lives is zero.
bool HasLife() {
    if (!EventManager::Exists()) return false; // no level can begin yet
    ProgressionHandler& player = *ProgressionHandler::Instance();
    return player.GetNumLives() > 0 ||
           !player.HasInfiniteTimeExpired(StatDescriptions::INFINITE_LIVES_END_TIME);
}

}

// Board::Instance() may be used without a further check once this is true; PlayBoard relies on it.
bool SensiblePlayer::IsLevelRunning() {
    const GameModeMatch3* mode = GameModeMatch3::Instance();
    return mode != nullptr && mode->IsLoaded() && Board::Instance() != nullptr && Camera::Main() != nullptr;
}

void SensiblePlayer::BeginSitting(int tries) {
    _triesLeft = tries;
    _errands.clear();
    _errand.clear();
    _isDone = _hasPlannedLast = false;
    _hasJustArrived = true;
    _homeLooks = 0;
    NoteProgress();
}

// Clearing the touches makes controls that had reached their limit in TapAny available again.
void SensiblePlayer::NoteProgress() {
    _progressStep = World::StepNumber();
    _taps.clear();
}

int SensiblePlayer::StepsWithoutProgress() const {
    return int(World::StepNumber() - _progressStep);
}

int SensiblePlayer::Act() {
    // Both counts are set back here and restored further down only where they still apply, so they
    // count looks in a row. A single look that finds something else to do starts them anew.
    const int idleLooks = std::exchange(_idleLooks, 0), homeLooks = std::exchange(_homeLooks, 0);
    if (!ProgressionHandler::Exists()) return Glance;
    // The store's words lie over a lesson, and so may an operator's gift.
    if ((TutorialManager::IsRunning() || _driver.Sees("MenuTutorial")) &&
        TapAny(Sight::Controls(), {"PurchaseSheet/Cancel", "Purchases/OK", "AdminRewards/Claim"}, Often))
        return Moment;
    // The first that takes charge ends the look, even if it merely waits; those after it are not
    // asked.
    if (AnswerAgeQuestion() || FollowLevelTutorial() || FollowMenuTutorial()) return Moment;
    if (PlayBoard()) return Glance;

    const Controls controls = Sight::Controls();
    if (!_errand.empty()) return GoOnWithErrand(controls) ? Moment : Glance;
    // The play button within reach is how he knows that he is at home.
    if (Reach(controls, "LevelPanel/Play") != nullptr) {
        _homeLooks = homeLooks + 1;
        return ActAtHome(controls);
    }
    if (TapAny(controls, {"PurchaseSheet/Cancel", "HouseFilm/Close", "FreeOffer/Word", "FreeOffer/Gift"},
               Often) ||
        SpendCoins(controls) ||
        TapAny(controls,
               {"Panel/Claim", "Free/Claim", "Vip/Claim", "BonusChest/Claim", "ClaimSpecial", "Collect",
                "Swap", "Continue", "OK", "Pull", "BonusLevel", "Hurry", "AdBreak/Watch", "Upsell/Skip"},
               Often) ||
        (Reach(controls, "Tabs/Home") == nullptr && TapAny(controls, {"Claim"}, Often)))
        return Moment;
    // A try is spent when the tap is made. Without tries or lives he leaves these buttons alone
    // and comes to the closing ones below.
    if (_triesLeft > 0 && HasLife() && TapAny(controls, {"LevelSelect/Start", "TryAgain/TryAgain"}, 3)) {
        _triesLeft--;
        return Moment;
    }
    // What he closes has stood for a look, so that he misses no button that comes a little later.
    if (idleLooks >= 2 && TapAny(controls, {"Close", "Cancel", "Back", "Tabs/Home"}, Often)) return Moment;
    _idleLooks = idleLooks + 1;
    // After 60 idle looks, some ten seconds, he taps the middle of the screen, after 120 he
    // presses the back key, after 180 he taps again, and so on.
    if (_idleLooks % LooksBeforeBackKey == 0 && !_driver.Sees("HouseFilm")) {
        _idleLooks % (2 * LooksBeforeBackKey) == 0 ? _driver.Press(Key::Back)
                                                   : _driver.TapAt(Screen::Size() / 2);
    }
    return Glance;
}

// The order of the paths ranks before the order of the controls. Touches are counted by a
// control's full path, so two buttons that match the same words have a limit each; one that has
// reached it is passed over for the next match.
bool SensiblePlayer::TapAny(const Controls& controls, std::initializer_list<std::string_view> paths,
                            int mostTimes) {
    for (const std::string_view path : paths) {
        for (const Sight::Control& control : controls) {
            if (!Sight::IsAt(*control.object, path) || _taps[control.object->Path()]++ >= mostTimes) continue;
            _driver.TapAt(control.place);
            return true;
        }
    }
    return false;
}

// ---- being led

bool SensiblePlayer::AnswerAgeQuestion() {
    // True as long as the question stands, even if a list would not open: Act then comes back and
    // begins again with the month.
    if (World::FindObject("StartupDialogs") == nullptr || !_driver.CanTap("AgeQuestion/Month")) return false;
    if (ChooseRow("AgeQuestion/Month", 3) && ChooseRow("AgeQuestion/Day", 3) &&
        ChooseRow("AgeQuestion/Year", 31))
        _driver.Touch("AgeQuestion/Continue");
    return true;
}

// False when the list does not open, or closes under his hands.
bool SensiblePlayer::ChooseRow(std::string_view dropdown, size_t row) {
    if (!_driver.CanTap(dropdown)) return false;
    _driver.Touch(dropdown);
    for (int looks = 0; looks < Often; looks++) {
        _driver.Steps(Moment / 2);
        const std::vector<SceneObject*> lists = Sight::Find("DropdownList/Rows");
        // Rows are counted from 0, so row 3 needs at least four children.
        if (lists.empty() || lists.front()->ChildCount() <= int(row)) return false;
        const SceneObject& choice = *lists.front()->Children()[row];
        if (const std::optional<Vector2> place = Sight::PlaceToTouch(choice)) {
            _driver.TapAt(*place);
            _driver.Steps(Moment);
            return true;
        }
        const Vector2 middle = Sight::Middle(*lists.front()->Parent());
        // The row is out of sight. Up is positive, so a row below the middle of the list needs the
        // wheel turned down, and the next look tries again.
        Input::FeedWheel({0, Sight::Middle(choice).y < middle.y ? -2.f : 2.f}, middle);
    }
    return false;
}

bool SensiblePlayer::FollowLevelTutorial() {
    if (!TutorialManager::IsRunning()) return false;
    // The lesson is busy with itself, and touching something now would only disturb it.
    if (!TutorialManager::Instance()->IsWaitingForPlayer()) return true;
    // Every eighth time he tries to skip instead of following the hand. Without a skip button this
    // is false, and Act goes on to look for something else. The count lies among the touches and
    // so starts anew with NoteProgress.
    if (++_taps["the hand"] % 8 == 0)
        return TapAny(Sight::Controls(), {"Tutorial/Skip"}, Often); // it does not help
    DoAsTheHandShows(_driver);
    return true;
}

bool SensiblePlayer::FollowMenuTutorial() {
    if (IsLevelRunning() || !_driver.Sees("MenuTutorial")) return false;
    // A lesson may have led him elsewhere, so what was left of the errand no longer fits.
    _errand.clear();
    _hasJustArrived = false;
    const auto carryCardTo = [this](std::string_view to) {
        Controls controls = Sight::Controls();
        BeginAnywhere(controls, _chance); // the first card in sight may be in use
        // Does nothing when no card or no goal is in sight; the next look tries again.
        if (const Sight::Control* card = Reach(controls, "StripCard"); card != nullptr && _driver.Sees(to))
            CarryCard(_driver, card->place, Sight::Middle(_driver.Wait(to)));
    };
    switch (MenuLesson(_driver)) {
    case Lesson::Words:
    case Lesson::Guide:
        TapAsTold(_driver);
        break;
    case Lesson::Swipe:
        _driver.DragBetween(Screen::Size() * Vector2(0.5f, 0.3f), Screen::Size() * Vector2(0.5f, 0.7f));
        break;
    case Lesson::Drag:
        carryCardTo("Layout/Frame");
        break;
    case Lesson::None:
        if (!_driver.Sees("Controls/Craft") || _driver.CanTap("Close") || _driver.CanTap("Continue"))
            return false; // it waits for something that he does anyway
        [[fallthrough]];  // it has shown how to craft, and he goes on
    case Lesson::CraftDrag:
        carryCardTo("Slots/Left");
        carryCardTo("Slots/Right");
        // If the cards do not go together the button stays shut, and the next round carries
        // others, since the choice begins anywhere.
        if (_driver.CanTap("Controls/Craft")) _driver.Touch("Controls/Craft");
        break;
    }
    return true;
}

// ---- in a level

bool SensiblePlayer::PlayBoard() {
    if (!IsLevelRunning()) return false;
    GameModeMatch3* level = GameModeMatch3::Instance();
    // Back at home he waits for popups again, and an errand from before the level is void.
    _hasJustArrived = true;
    _errand.clear();
    if (std::exchange(_movesLeft, level->GetMovesRemaining()) != _movesLeft) NoteProgress();
    const Board::TileList& tiles = Board::Instance()->GetAllTiles();
    // Something over the middle of the screen is a dialog for Act to answer, unless he is aiming a
    // powerup.
    if (UnderFinger::At(Screen::Size() / 2) != nullptr && !_driver.Sees("Aiming/Name")) return false;
    if (!level->HasMovesRemaining() || !level->HasGoalsRemaining()) return false;
    if (!Board::Instance()->IsBoardAtRest(true)) return true;

    if (_driver.Sees("Aiming/Name")) {
        // The list may hold empty places; if he hits one, the next look draws another.
        const Tile* tile = tiles[size_t(_chance.Range(0, int(tiles.size())))];
        if (_driver.CanTap("ConsumableButton")) {
            _driver.Touch("ConsumableButton");
        } else if (tile != nullptr) {
            _driver.TapAt(ScreenPlaceOf(*tile));
        }
        return true;
    }
    if (!IsPlayersTurn()) return true;
    // Near the end he reaches for what he has been given.
    const char* const Powerups[] = {"Powerups/Hammer", "Powerups/ARROW", "Powerups/CANNON"};
    // The powerups are numbered from 1 and the names from 0: kind 1 asks for the count of powerup
    // 2 and touches "Powerups/ARROW".
    if (const int kind = _chance.Range(0, 3); _movesLeft <= 3 && OneIn(2) &&
                                              ProgressionHandler::Instance()->GetPowerupCount(kind + 1) > 0 &&
                                              _driver.CanTap(Powerups[kind])) {
        _driver.Touch(Powerups[kind]);
        return true;
    }
    const BoardMove move = MoveChooser::Choose(_chance);
    // No move to be found just now; he keeps waiting for the board.
    if (move.from == nullptr) return true;
    // A move without a goal is a tap on the tile, the others are drags.
    move.to == nullptr ? _driver.TapAt(ScreenPlaceOf(*move.from))
                       : _driver.DragBetween(ScreenPlaceOf(*move.from), ScreenPlaceOf(*move.to), 4);
    return true;
}

// With 3000 coins he may play on or buy boosters, but without a booster of his own he takes one
// only from above 5000. Tries must be left for that, as a booster is of use only in a level to
// come.
bool SensiblePlayer::SpendCoins(const Controls& controls) {
    ProgressionHandler& player = *ProgressionHandler::Instance();
    // An offer that has just come takes no tap.
    if (player.GetNumCoins() > Savings && TapAny(controls, {"PlayOn", "BoosterShop/Buy"}, 3)) return true;
    return _triesLeft > 0 && (player.GetBoostCount(1) > 0 || player.GetNumCoins() > 2 * Savings) &&
           OneIn(3) && TapAny(controls, {"Booster"}, 1);
}

// ---- at home

int SensiblePlayer::ActAtHome(const Controls& controls) {
    // Being at home counts as progress, so a long round of errands is not taken for a standstill.
    NoteProgress();
    // A popup that covers the play button sets the count back, so the full wait begins again after
    // it.
    if (_hasJustArrived && _homeLooks < LooksForPopups) return Glance;
    _hasJustArrived = false;
    const bool plays = _triesLeft > 0 && HasLife();
    // The flag is set only when he can no longer play, and then keeps him from planning twice. If
    // a life comes back during the errands he plays on, without new plans afterwards.
    if (!plays && !std::exchange(_hasPlannedLast, true)) PlanErrands();
    while (!_errands.empty() && _errand.empty()) {
        // An errand whose first control is not in sight is dropped for this sitting.
        if (Reach(controls, _errands.front().front()) != nullptr) _errand = _errands.front();
        _errands.pop_front();
    }
    // Zero steps, so that the errand begins before the screen can change.
    if (!_errand.empty()) return 0;
    _isDone = !plays;
    if (plays) TapAny(controls, {"LevelPanel/Play"}, 1);
    return Moment;
}

void SensiblePlayer::PlanErrands() {
    for (const Habit& habit : Habits) {
        if (OneIn(habit.oneIn)) _errands.push_back(habit.errand);
    }
    // The richer he is, the more often he goes shopping.
    const PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    // In whole numbers: 1249 of cash make no trip, 1250 one, 3000 two, and from 3750 on it stays
    // at three.
    for (int trips = std::min(player.GetNumGreenCash() * 2 / Savings, 3); trips > 0; trips--) {
        _errands.push_back(OneIn(2) ? Errand{"Tabs/Shop", "SnorbelsTab", "Snorbels/Buy"}
                                    : Errand{"Tabs/Shop", "StoreTab", "Visitors/Buy"});
    }
    if (player.GetNumCoins() > 4 * Savings) _errands.push_back({"Tabs/Shop", "StoreTab", "Exchange/Buy"});
}

// Carries out the first order of the errand and strikes it off; false when there was nothing to
// touch yet. The controls come as a copy, because they may be turned round below.
bool SensiblePlayer::GoOnWithErrand(Controls controls) {
    const std::string_view order = _errand.front();
    // For "StripCard > Slots/Left" the arrow is at 9, so the card is what stands before it and the
    // goal begins at 12. Without an arrow the whole order is the control.
    const size_t arrow = order.find(" > ");
    // He buys whichever catches his eye.
    if (order.ends_with("/Buy")) BeginAnywhere(controls, _chance);
    const Sight::Control* control = Reach(controls, order.substr(0, arrow));
    if (control == nullptr || (arrow != order.npos && !_driver.Sees(order.substr(arrow + 3)))) {
        // The first seven looks in vain just wait, from the eighth on he scrolls down, and at the
        // 24th he gives up the whole errand.
        if (_errandLooks > LooksForErrand / 4) Input::FeedWheel({0, -4}, Screen::Size() / 2);
        if (++_errandLooks >= LooksForErrand) {
            _errand.clear();
            _errandLooks = 0;
        }
        return false;
    }
    // An offer that has just come takes no tap (SpendsAtOnce).
    if (order.ends_with("/Buy") && _errandLooks < LooksBeforeBuying) {
        _errandLooks++;
        return false;
    }
    _errandLooks = 0;
    _errand.erase(_errand.begin());
    arrow == order.npos
        ? _driver.TapAt(control->place)
        : CarryCard(_driver, control->place, Sight::Middle(_driver.Wait(order.substr(arrow + 3))));
    return true;
}

}
