/*
 * Lives through one player's days in turn and gathers for each what he met. PlayDay restarts the
 * game in the morning, lets Sit drive the SensiblePlayer until it is done, sleeps until the
 * evening and sits again. A Ledger writes into the books of whichever Account plays, so it is
 * opened anew after a restart, a change of computer and a change of account. Sit calls WatchPopups
 * after the player's actions and NoteNews at its end, and both write into the Day that PlayDay
 * returns.
 */
#include "tools/testers/Regular.h"

#include "app/Debug/MadeUpPlayer.h"
#include "app/Menu/PKXMainMenuMetaController.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Cloud/FollowsPlayer.h"
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/Loading/LoadingManager.h"
#include "engine/Journeys/Driver.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "player/Claw/AreaService.h"
#include "player/Features/FeatureLockConfiguration.h"
#include "player/Features/FeatureLockService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Seasons/SeasonProgressService.h"

namespace Snorb {

namespace {

constexpr int Minute = 3600; // steps
// At 60 steps a second, Patience is 14400 steps without progress and a sitting may last 324000.
constexpr int Patience = 4 * Minute, LongestSitting = 90 * Minute;
// Compared with the number of the day: visits fall on days 20, 50 and 80, loans on days 40 and
// 100. A loan's day leaves 10 when divided by 30, so the two never meet.
constexpr int DaysBetweenVisits = 30, DayOfVisit = 20; // at another computer
constexpr int DaysBetweenLoans = 60, DayOfLoan = 40;   // of his own

// The wait is never zero: at 20:00 the next 8:00 is twelve hours away, and at exactly 8:00 it is a
// whole day.
TimeSpan UntilHour(int hour) {
    const DateTime now = Clock::UtcNow(), today = now.Date() + TimeSpan::FromHours(hour);
    return (today > now ? today : today + TimeSpan::FromDays(1)) - now;
}

// What the player has asked for by a pull or a claim is no popup, and a season's turn counts once.
bool IsPopup(std::string_view dialog) {
    constexpr std::array Answers = {"NewCharacter", "NewSticker",   "NewBackground",     "Area",
                                    "RewardChest",  "RewardDialog", "ChestRewardDialog", "TokenConversion"};
    return std::ranges::none_of(Answers, [dialog](const char* name) { return dialog.starts_with(name); });
}

}

// The ledger is opened on _own.books, which must exist by then; the order of the fields in the
// class sees to that.
Regular::Regular(Driver& driver, uint64_t seed)
    : _driver(driver), _chance(seed), _player(driver, _chance.Next()), _ledger(&Ledger::Open(_own.books)) {
    _sisters.books.isShared = true; // she has the other computer
}

// The game may run on without him, but not write into his books.
Regular::~Regular() {
    if (_ledger != nullptr) _ledger->Owner().Destroy();
}

Regular::Day Regular::PlayDay() {
    Day day;
    // The first day goes on with the game as it already runs. From here on _days is the number of
    // today, beginning with 1.
    if (_days++ > 0) {
        _driver.Restart(UntilHour(8));
        _ledger = &Ledger::Open(_own.books);
    }
    const bool isVisit = _days % DaysBetweenVisits == DayOfVisit;
    if (isVisit) GoToOtherComputer();
    _isStart = true;
    // Range leaves out its upper end, so a later morning has one or two tries and a later evening
    // one to four.
    Sit(_days == 1 ? 8 : _chance.Range(1, 3), day);
    if (_days % DaysBetweenLoans == DayOfLoan) PlayAsSister();
    _driver.Sleep(UntilHour(19));
    Sit(_days == 1 ? 5 : _chance.Range(1, 5), day);
    // The books run on from day to day, so these are the evening's totals and not the day's gains.
    day.levels = _own.books.levels;
    day.snorbels = _own.books.kinds;
    day.coins = _own.books.coins;
    day.cash = _own.books.cash;
    if (isVisit) GoToOtherComputer(); // and back
    return day;
}

// Both play one account, so the books go on where they were.
void Regular::GoToOtherComputer() {
    // The signing in belongs to the first trip: he ties his account before he leaves and takes it
    // up again over there. Later trips just wait for the cloud and the menu.
    if (!std::exchange(_hasBeenAtOther, true)) {
        WaitForMenu(_driver);
        SignIn(_driver);
        // The name needs its namespace, because the method of the same name hides the free
        // function.
        Snorb::GoToOtherComputer(_driver);
        EnterMenu(_driver, 3);
        SignIn(_driver, "Phone"); // his sister, whose computer it is
        SignIn(_driver);
    } else {
        Snorb::GoToOtherComputer(_driver);
        _driver.Until("the records have come", [] {
            const ICloudIOService* cloud = CloudServiceHandler::CloudIO();
            return cloud != nullptr && PKXMainMenuMetaController::Instance() != nullptr;
        });
    }
    _ledger = &Ledger::Open(_own.books);
}

// Her sitting runs against her own books, since ChangeAccount moves the ledger along. Her Day is
// dropped, so his diary shows none of her popups.
void Regular::PlayAsSister() {
    ChangeAccount("Phone/SignIn", "SignInPrompt/Confirm", _own, _sisters);
    Day hers;
    Sit(3, hers);
    ChangeAccount("Phone/SignOut", "Question/Confirm", _sisters, _own);
}

// Whoever comes back finds all as it was, also in the books.
void Regular::ChangeAccount(std::string_view button, std::string_view answer, Account& from, Account& to) {
    // Taken before the first tap, while the old account still plays.
    const Account left{from.books, FollowsPlayer::Gather()};
    _driver.Tap("TopBar/Settings");
    _driver.Tap("SettingsDialog/SaveProgress");
    _driver.Tap(button);
    _driver.Tap(answer);
    // The old ledger goes with its account, so the empty reference is the sign that the change is
    // through.
    _driver.Until("the other account plays", [this] { return _ledger == nullptr; });
    from = left; // the change has cleared the books
    _ledger = &Ledger::Open(to.books);
    // An account gets its things when it leaves, so there is nothing to compare when it plays for
    // the first time.
    if (to.things.IsNull()) return;
    const Json before = to.things, now = FollowsPlayer::Gather();
    // Both lists are walked, so that a name which stands in one of them alone is compared, too.
    for (const Json* those : {&before, &now}) {
        for (const auto& [name, value] : those->Members()) {
            if (before[name] != now[name])
                _driver.Fail(Format("{0} was {1}, and after another account's sitting it is {2}", name,
                                    before[name].ToText(), now[name].ToText()));
        }
    }
}

void Regular::Sit(int tries, Day& day) {
    const uint64_t end = World::StepNumber() + LongestSitting;
    for (_player.BeginSitting(tries); !_player.IsDone();) {
        _driver.Steps(_player.Act());
        WatchPopups(day);
        for (const std::string& fault : _ledger->TakeFaults()) _driver.Fail(fault);
        // The first limit catches a standstill, the second a player who makes progress but comes
        // to no end.
        if (_player.StepsWithoutProgress() > Patience || World::StepNumber() > end)
            _driver.Fail("The player is stuck.");
    }
    NoteNews(day);
}

void Regular::WatchPopups(Day& day) {
    const LoadingManager* loading = LoadingManager::Instance();
    if (loading == nullptr || !loading->IsMainMenuSceneActive()) return;
    if (!_player.HasJustArrived()) {
        // His first action after the start ends the first row of popups; later rows can only count
        // as the longest.
        if (std::exchange(_isStart, false)) day.popupsAtStart = _row;
        return _row.clear();
    }
    const std::vector<Ref<Component>> before = std::exchange(_showing, {});
    for (BasePopupDialogController* dialog : World::FindAll<BasePopupDialogController>()) {
        if (!dialog->IsDialogShowing()) continue;
        _showing.emplace_back(dialog);
        // A dialog counts when it was not showing at the look before: one that stays for ten looks
        // counts once, one that closes and comes again counts twice.
        if (std::ranges::count(before, _showing.back()) == 0 && IsPopup(dialog->Name()))
            _row.push_back(dialog->Name());
    }
    if (_row.size() > day.longestRowOfPopups.size()) day.longestRowOfPopups = _row;
}

void Regular::NoteNews(Day& day) {
    const auto note = [&](const std::string& news) {
        // With three areas behind him the loop below offers areas 1 to 3 each time, and only those
        // not yet known get into the diary.
        if (_known.insert(news).second) day.news.push_back(news);
    };
    const FeatureLockService locks;
    for (const FeatureLockDefinition& lock : locks.GetFeatureLockConfigurationSafe().LockDefinitions) {
        if (locks.IsFeatureUnlocked(lock.FeatureName)) note(lock.FeatureName + " opens");
    }
    const int areas = Container::App().Get<InventoryService>().AreaIndex();
    for (int area = 1; area <= areas; area++) note(Format("area {0} ends", area));
    if (areas >= AreaService().TotalAreas()) note("the Plusk mode begins");
    if (SeasonProgressService::ValidSeasonIndexCache())
        note(Format("season {0}", SeasonProgressService::SeasonIndexCache()));
}

}
