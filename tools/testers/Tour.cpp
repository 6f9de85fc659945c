/*
 * Leads the sensible player through pages, purchases, posts, account and levels by fixed lists of
 * controls. Run touches its way through one list, and ActUntil lets the player act by himself
 * until a condition holds, failing when nothing moves on for too long. GoHome is built on ActUntil
 * and joins the parts, because the lists begin at controls of the home page.
 */
#include "tools/testers/Tour.h"

#include "app/Debug/MadeUpPlayer.h"
#include "app/Debug/MoveChooser.h"
#include "app/Debug/Pupil.h"
#include "common/TutorialKit/TutorialManager.h"
#include "engine/Core/Enumeration.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "engine/UI/UnderFinger.h"
#include "engine/View/Screen.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Goals/GoalsManager.h"

namespace Snorb {

namespace {

// At 60 steps to the second, Patience is two minutes.
constexpr int Glance = 8, Moment = 24, Patience = 2 * 3600; // steps
constexpr int MostRenewals = 1000;
// With a Glance between them, 10 looks give a control 80 steps to come.
constexpr int Looks = 10; // for a control of an errand

// Besides the sensible player's words: "=TEXT" is typed.
const SensiblePlayer::Errand Pages[] = {
    {"Tabs/Shop", "SnorbelsTab", "Tabs/Collection", "Tabs/Crafting", "Tabs/Posts", "Browse"},
    {"TopBar/Profile", "Tabs/Stats"},
    {"MissionsButton"},
    {"SeasonPassButton", "SeasonPassModal/Tabs/Claw", "SeasonCollectionModal/Tabs/Collection"},
    {"LastChanceButton"},
    {"EventBar"},
    {"RankBar"},
    {"StreakIcon"},
    {"PicnicIcon"},
    {"DealsIcon"},
    {"MatineeIcon"},
    {"ExplorerIcon"},
    {"SuperDiscoIcon"},
    {"StonesIcon"},
    {"BuddyIcon"},
    {"PassIcon"},
};
const SensiblePlayer::Errand Spending[] = {
    {"Tabs/Shop", "Offer2/Buy"},
    {"SeasonPassButton", "SeasonPassModal/Tabs/Claw", "SeasonCollectionModal/Pull"},
    {"Tabs/Collection", "Index/Wishlist", "Slot1/Buy", "BuyWish/Buy"},
    {"InitialOfferButton", "Panel/Buy", "PurchaseSheet/Confirm"},
    {"PicnicIcon", "Offer0/Buy"},
    {"AfternoonGift", "TimeOfDay/Watch"},
    {"Tabs/Crafting", "CraftingPage/Craft", "StripCard > Slots/Left", "StripCard > Slots/Right",
     "Controls/Craft"},
};
const SensiblePlayer::Errand Posting[] = {
    {"Tabs/Posts", "Browse", "Card/Like", "Card/Author"},
    {"Tabs/Posts", "Create", "Tabs/Snorbels", "StripCard > Layout/Frame", "Share"},
};
// The order counts: signing out needs the sign-in before it, and the last entry needs both.
const SensiblePlayer::Errand Account[] = {
    {"TopBar/Profile", "TopPlayers/Button"},
    {"TopBar/Profile", "Player/Portrait", "EditProfile/Rename", "ChangeName/Name", "=Mabel",
     "ChangeName/Submit"},
    {"TopBar/Settings", "SettingsDialog/SaveProgress", "Network/SignIn", "SignInPrompt/Confirm"},
    {"TopBar/Settings", "SettingsDialog/SaveProgress", "Network/SignOut", "Question/Confirm"},
    // The first time linked the account, and this time finds it.
    {"TopBar/Settings", "SettingsDialog/SaveProgress", "Network/SignIn", "SignInPrompt/Confirm"},
};

const SensiblePlayer::Errand Deletion = {"TopBar/Settings", "SettingsDialog/Delete", "DeleteAccount/Word",
                                         "=DELETE", "DeleteAccount/Confirm"};

// Changes with every move and every pull.
int Progress() {
    // Only a change matters to the caller, so the sign can go; without it, no number of moves is
    // taken for the -1 that ActUntil starts from.
    GameModeMatch3* mode = GameModeMatch3::Instance();
    return mode != nullptr && mode->IsLoaded() ? std::abs(mode->GetMovesRemaining())
                                               : DeviceStore::GetCount("ClawMachineAreaPulls");
}

bool IsInLevel() {
    const GameModeMatch3* mode = GameModeMatch3::Instance();
    // Nothing may lie under the middle of the screen, or a dialog still covers the board.
    return mode != nullptr && mode->IsLoaded() && IsPlayersTurn() && !TutorialManager::IsRunning() &&
           UnderFinger::At(Screen::Size() / 2) == nullptr;
}

}

void Tour::ActUntil(std::string_view what, int tries, const std::function<bool()>& holds) {
    uint64_t end = 0;
    int progress = -1, renewals = 0;
    // However long the player would wait, the condition is looked at again after 24 steps at most.
    for (; !holds(); _driver.Steps(std::min(_player.Act(), Moment))) {
        // A damaged count may owe the player many pulls and bonus levels, and that is no standstill.
        if (std::exchange(progress, Progress()) != Progress() && renewals++ < MostRenewals) {
            end = World::StepNumber() + Patience;
            _player.BeginSitting(tries);
        }
        if (World::StepNumber() > end) _driver.Fail(what);
        // With tickets beyond counting he would pull for ever.
        if (World::StepNumber() > end - Patience / 2 && _driver.CanTap("Close")) _driver.Touch("Close");
        if (_player.IsDone()) { // his lives are out
            _driver.Pass(TimeSpan::FromHours(1));
            _player.BeginSitting(tries);
        }
    }
}

void Tour::GoHome() {
    // The condition does work of its own: at each look it clears away what could block the way to
    // the Play button.
    ActUntil("There is no way home.", 0, [this] {
        PassAgeQuestion();
        if (GameModeMatch3::Instance() != nullptr) SkipTutorial(); // it may want a move that was taken away
        return _driver.CanTap("LevelPanel/Play");
    });
}

void Tour::Run(const SensiblePlayer::Errand& errand) {
    // A page that is not on offer now is left out at once, without the 80 steps of waiting.
    if (!_driver.CanTap(errand.front())) return;
    for (std::string_view order : errand) {
        if (order.starts_with('=')) {
            _driver.Type(order.substr(1));
            continue;
        }
        const size_t arrow = order.find(" > ");
        // "StripCard > Slots/Left" has its arrow at 9: the path is the first 9 characters, and the
        // target starts at 12, after the 3 of the arrow. Without an arrow the path is the whole
        // order.
        const std::string_view path = order.substr(0, arrow);
        for (int looks = 0; looks < Looks && !_driver.CanTap(path); looks++) _driver.Steps(Glance);
        // Unlike the sensible player, goes on with the next control when one does not come.
        if (!_driver.CanTap(path)) continue;
        if (arrow == order.npos) {
            _driver.Touch(path);
        } else if (_driver.Sees(order.substr(arrow + 3))) {
            _driver.Drag(path, order.substr(arrow + 3));
        }
        _driver.Steps(Moment);
    }
}

void Tour::RunAll(std::span<const SensiblePlayer::Errand> errands) {
    for (const SensiblePlayer::Errand& errand : errands) {
        Run(errand);
        // Without this the next errand would not find its first control, and Run would pass over
        // it silently.
        GoHome();
    }
}

void Tour::VisitPages() {
    RunAll(Pages);
}

void Tour::Spend() {
    RunAll(Spending);
}

void Tour::ShareAPost() {
    RunAll(Posting);
}

void Tour::TendAccount() {
    RunAll(Account);
}

void Tour::DeleteAccount() {
    // Does not go home afterwards, unlike the other errands.
    Run(Deletion);
}

void Tour::StartLevel() {
    ActUntil("There is no way into a level.", 3, IsInLevel);
}

void Tour::Win() {
    // Fills each goal in each colour, so it need not know what the level asks for. The level must
    // be running; the last move then ends it.
    for (const GoalType goal : ValuesOf<GoalType>()) {
        for (const PieceType colour : ValuesOf<PieceType>())
            GoalsManager::Instance()->Increment(goal, colour, 500);
    }
    MakeLastMove();
}

void Tour::MakeLastMove() {
    GameModeMatch3& level = *GameModeMatch3::Instance();
    // With 17 moves left it adds -16, which leaves 1.
    if (level.GetMovesRemaining() > 1) level.AddMovesRemaining(1 - level.GetMovesRemaining());
    // A fixed seed, so that chance starts the same way each time.
    RandomSource chance(1);
    PlayMove(MoveChooser::Choose(chance));
    GoHome();
    Linger();
}

void Tour::Linger() {
    // Three seconds for whatever opens late by itself, which the second way home then closes.
    _driver.Steps(180);
    GoHome();
}

}
