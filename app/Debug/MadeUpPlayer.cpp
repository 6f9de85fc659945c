/*
 * Makes up players and steers the game for showcases and journeys. MakePlayer writes a profile as
 * if a number of levels had been won; the WaitFor functions then step the driver until the game is
 * at a known point, clearing away what comes between. The functions that play a level or a pull
 * start from such a point and end at another. The journey orders at the end give script words to
 * these functions. Waiting is done by polling, so the conditions handed to Until run again and
 * again and some of them act, for example by answering the age question.
 */
#include "app/Debug/MadeUpPlayer.h"

#include "app/Collection/NewItems/NewCharacterDialog.h"
#include "app/Consent/StartupDialogs.h"
#include "app/Debug/MoveChooser.h"
#include "app/Debug/Pupil.h"
#include "app/Debug/UndisturbedPlayer.h"
#include "app/Menu/LevelSelect/StageSelectDialogController.h"
#include "app/Menu/Popups/AppReviewController.h"
#include "app/Menu/Popups/ForcedPopups.h"
#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Loading/LoadingManager.h"
#include "common/Menu/MainMenuMetaController.h"
#include "common/TutorialKit/TutorialManager.h"
#include "common/Values/Kept.h"
#include "common/Values/TextUtility.h"
#include "engine/Core/Random.h"
#include "engine/Journeys/Journey.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Store/Profile.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/UI/Widgets/Dropdown.h"
#include "match3/Board/Board.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "player/Claw/AreaService.h"
#include "player/Claw/ClawMachineService.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Features/FeatureLockService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Seasons/SeasonProgressService.h"

namespace Snorb {

namespace {

// Ceilings for the loops below, so that a game that does not settle ends in a failure instead of
// an endless run.
constexpr int MostMoves = 500, MostPopups = 30, MostEventSteps = 3600;
constexpr int QuietSteps = 75; // popups come within a second of the menu, or of knowing the season
// Unlike the other limits, reaching this one is no failure: WaitForClaw merely stops holding out
// for the season.
constexpr int MostSeasonSteps = 300;

ClawMachineService& Claw() {
    return Container::App().Get<ClawMachineService>();
}

// Answers the first dialog found showing, or null. With several open, WaitForClaw closes them one
// after another by asking again.
BasePopupDialogController* ShowingDialog() {
    for (BasePopupDialogController* dialog : World::FindAll<BasePopupDialogController>()) {
        if (dialog->IsDialogShowing()) return dialog;
    }
    return nullptr;
}

bool AreEventsShowingNews() {
    return EventManager::Exists() && EventManager::Instance()->IsShowingProgress();
}

// True only while a popup may still come of the season: the popups are enabled, the feature is
// unlocked and the service has yet to initialise.
bool IsSeasonAwaited() {
    const auto* popups = World::Find<ForcedPopups>();
    return popups != nullptr && popups->IsEnabled() &&
           FeatureLockService().IsFeatureUnlocked(Feature::SeasonPass) &&
           Container::App().Get<SeasonProgressService>().State() == SeasonProgressServiceState::UnInitialized;
}

bool IsLevelSelectOpen() {
    const auto* dialog = World::Find<StageSelectDialogController>();
    return dialog != nullptr && dialog->IsDialogShowing() && !dialog->IsLaunching();
}

// Chooses by position in the lists: 30 years sets the year list to 31, and the month is 1 whatever
// the age.
void ChooseBirthDate(const SceneObject& question, int years) {
    question.FindChild("Panel/Month")->GetComponent<Dropdown>()->SetValue(1);
    question.FindChild("Panel/Year")->GetComponent<Dropdown>()->SetValue(years + 1);
}

// Won or lost, the level needs no more moves. It reads the game mode without a null check, so a
// level must be there.
bool IsDecided() {
    const GameModeMatch3& mode = *GameModeMatch3::Instance();
    return !mode.HasGoalsRemaining() || !mode.HasMovesRemaining();
}

void WaitForRest(Driver& driver) {
    // A decided level counts as rest too, since it may not give the turn back and the wait would
    // then run on.
    driver.Until("the board rests", [] { return IsPlayersTurn() || IsDecided(); });
}

void MakeMove(Driver& driver, RandomSource& chance) {
    PlayMove(MoveChooser::Choose(chance));
    // Gives the move some steps to get going, as the board might otherwise still pass for resting
    // right after it.
    driver.Steps(20);
    WaitForRest(driver);
}

// Every pull that the stars pay for is made, and every full area closed. Each area has given its Snorbels in the order
// of their table, and then some of those before them again.
void MakeCollection(int levelsWon) {
    const AreaService areas;
    const ResourceService resources;
    // Levels beyond the cost of all areas bring no more stars to spend.
    const int stars = std::min(levelsWon, areas.TotalStarCost());
    int area = 0, pulls = 0, spent = 0;
    size_t duplicates = 0;
    std::vector<std::string> owned, prizes;
    // The area is checked first, so that Get is not asked for one past the last. With 3 stars and
    // pulls costing 1 and then 2, both are made and spent goes from 0 to 1 to 3.
    while (area < areas.TotalAreas() &&
           spent + areas.Get(area).StarsRequiredForPulls[size_t(pulls)] <= stars) {
        const auto unowned = resources.FormGuaranteedNewAreaPrizePool(spent + 1, owned);
        // When nothing new is to be had, earlier prizes come again from the start of the list:
        // owned[0], then owned[1] and so on.
        owned.push_back(unowned.empty() ? owned[duplicates++] : unowned.front());
        prizes.push_back(PullResult(owned.back()).Serialize());
        // The cost is read with the index of the pull just made, and only then does the index move
        // on.
        spent += areas.Get(area).StarsRequiredForPulls[size_t(pulls++)];
        if (pulls == areas.Get(area).TotalPulls()) {
            area++;
            pulls = 0;
        }
    }
    DeviceStore::SetText("PulledAreaPrizes", TextUtility::Join(prizes, ","));
    // The last prizes, as many as the open area has had pulls, are the ones in its machine. An
    // area just closed has reset pulls to 0, which leaves the list empty.
    Kept<std::vector<std::string>>("PrizesInAreaMachine").Set({owned.end() - pulls, owned.end()});
    // Must agree with the prizes written above. Two closed areas, for example, give 1 for
    // BonusLevelCompleted, 500 for NUM_GREEN_CASH and 4 for KeyCurrencyKey.
    const std::pair<const char*, int> counts[] = {
        {"NUM_STARS", stars},
        {"InventoryServiceSaveFormat", 1},
        {"ClawMachineSpentStars", spent},
        {"ClawMachineAreaIndex", area},
        {"ClawMachineAreaPulls", pulls},
        {"ClawMachineAreaPrizes", pulls},
        {"BonusLevelCompleted", area - 1},
        {"CollectionScore", 8 * int(prizes.size())},
        {"NUM_GREEN_CASH", 250 * area},
        {"KeyCurrencyKey", 2 * area},
    };
    for (const auto& [key, count] : counts) DeviceStore::SetInt(key, count);
}

}

void MakePlayer(int levelsWon) {
    DeviceStore::SetInt("Match3LevelsCompleted", levelsWon);
    DeviceStore::SetInt(AppReviewController::HAS_SEEN_REVIEW_PLAYERPREF_KEY, 1);
    LeaveUndisturbed(true);
    SpareTutorials();
    MakeCollection(levelsWon);
    DeviceStore::SetInt(DataCollectionManager::DataCollectionKey, 1);
}

void GiveAge(Driver& driver, int years) {
    ChooseBirthDate(driver.Wait("AgeQuestion"), years);
    driver.Tap("AgeQuestion/Continue");
}

// Needs no driver and does nothing if the question is not showing, so it can be called from inside
// the conditions of Until.
void PassAgeQuestion() {
    const SceneObject* question = World::FindObject("StartupDialogs/AgeQuestion");
    if (question == nullptr || !question->GetComponent<StartupDialog>()->IsDialogShowing()) return;
    ChooseBirthDate(*question, 30);
    // Both buttons are clicked directly, one right after the other, without waiting for the second
    // panel to be seen.
    for (const char* button : {"AgeQuestion/Panel/Continue", "Privacy/Panel/Continue"})
        question->Parent()->FindChild(button)->GetComponent<Button>()->Click();
}

// Either the main menu or a level will do, whichever the game starts into.
void WaitForGame(Driver& driver) {
    driver.Until("the game is there", [] {
        PassAgeQuestion();
        const LoadingManager* loading = LoadingManager::Instance();
        return (loading != nullptr && loading->IsMainMenuSceneActive()) ||
               GameModeMatch3::Instance() != nullptr;
    });
}

void RequireLevel() {
    if (GameModeMatch3::Instance() == nullptr) throw std::invalid_argument("no level is running");
}

// Answers a reference, so an unknown name has to throw instead of giving null.
const CharacterResource& RequireSnorbel(const std::string& name) {
    const CharacterResource* snorbel = Container::App().Get<ResourceService>().GetCharacter(name);
    if (snorbel == nullptr) throw std::invalid_argument("there is no Snorbel \"" + name + "\"");
    return *snorbel;
}

// Returns after 75 quiet steps in a row. Whatever disturbs sets the count to 0 and the loop makes
// it 1, so 74 further quiet rounds must follow.
void WaitForClaw(Driver& driver) {
    int closed = 0, eventSteps = 0, seasonSteps = 0;
    if (!WantsTutorials()) SpareTutorials();
    for (int quietSteps = 0; quietSteps < QuietSteps; quietSteps++) {
        // A showing dialog ends this wait even if the menu is not at rest behind it, because the
        // code below has to close it first.
        driver.Until("the main menu is up", [] {
            PassAgeQuestion();
            return LoadingManager::IsInMainMenu() &&
                   !LoadingManager::Instance()->IsSceneLoaded("TitleScene") &&
                   (ShowingDialog() != nullptr || (!MainMenuMetaController::IsLastLevelPending() &&
                                                   Claw().State() != ClawMachineState::StarAnimations));
        });
        // A prize dialog on its way out is left alone: it is neither closed a second time nor
        // counted as a popup.
        if (const auto* prize = As<NewCharacterDialog>(ShowingDialog());
            prize != nullptr && prize->IsLeaving()) {
            quietSteps = 0;
        } else if (BasePopupDialogController* popup = ShowingDialog()) {
            // The count runs over the whole call, not per popup, so the 31st closing fails
            // whichever dialog it is.
            if (++closed > MostPopups) driver.Fail(popup->Name() + " does not close.");
            popup->CloseDialog();
            quietSteps = 0;
        } else if (AreEventsShowingNews()) {
            if (++eventSteps > MostEventSteps) driver.Fail("The events do not come to rest.");
            // Steps are counted only while the season is awaited. The first 299 restart the quiet
            // time; from the 300th on they count as quiet.
            quietSteps = 0;
        } else if (IsSeasonAwaited() && ++seasonSteps < MostSeasonSteps) {
            quietSteps = 0;
        }
        driver.Steps(1);
    }
}

void MakePull(Driver& driver) {
    driver.Tap("Claw/Pull");
    driver.Tap("Machine/Hurry");
    driver.Tap("NewCharacter/Continue");
    // Returns only when the claw has left the pending prize, so that a caller reading the state
    // next does not meet the old one.
    driver.Until("the prize is claimed", [] { return Claw().State() != ClawMachineState::PendingPrize; });
}

// Pulls and closes areas until the state allows the level button. WaitForClaw runs again after
// each round, since a pull or a closed area can bring new popups.
void WaitForMenu(Driver& driver) {
    for (WaitForClaw(driver); !ClawMachineStateExtensions::LevelButtonVisible(Claw().State());
         WaitForClaw(driver)) {
        if (Claw().State() == ClawMachineState::PendingPull) MakePull(driver);
        // The state is read afresh, so an area that the pull above has filled can be closed in the
        // same round.
        if (Claw().State() == ClawMachineState::AreaComplete) Claw().CompleteArea();
    }
}

// The profile is written first, so that the menu is waited for with the made-up progress in the
// store.
void EnterMenu(Driver& driver, int levelsWon) {
    MakePlayer(levelsWon);
    WaitForMenu(driver);
}

void SignIn(Driver& driver, std::string_view provider) {
    ChooseAccount(driver, provider);
    driver.Wait("SignInStatus/OK");
    // Looked for once the status has its OK button, so a failed sign-in is reported here and not
    // as a long wait.
    if (!driver.Sees("SignedIn")) driver.Fail("The sign-in has failed.");
    driver.Gone("SignedIn");
    WaitForMenu(driver);
}

void ChooseAccount(Driver& driver, std::string_view provider) {
    driver.Tap("TopBar/Settings");
    driver.Tap("SettingsDialog/SaveProgress");
    driver.Tap(Format("{0}/SignIn", provider));
    driver.Tap("SignInPrompt/Confirm");
}

void WaitForLevel(Driver& driver) {
    if (IsLevelSelectOpen()) SkipTutorial();
    // Asked a second time because skipping the tutorial may have changed what is open.
    if (IsLevelSelectOpen()) driver.Tap("LevelSelect/Start");
    driver.Until("a level takes moves", [] {
        PassAgeQuestion();
        const GameModeMatch3* mode = GameModeMatch3::Instance();
        if (mode != nullptr) SkipTutorial();
        // The null check must stay in front, as IsDecided reads the running mode.
        return mode != nullptr && mode->IsLoaded() && !IsDecided() && IsPlayersTurn();
    });
}

void WaitForTutorial(Driver& driver) {
    // A tutorial that already runs in the level select is the one to wait for, so Start is then
    // left untapped.
    if (IsLevelSelectOpen() && !TutorialManager::IsRunning()) driver.Tap("LevelSelect/Start");
    driver.Until("a tutorial waits for the player", [] {
        PassAgeQuestion();
        return IsOverlayTutorialWaiting();
    });
}

void FollowTutorial(Driver& driver) {
    WaitForTutorial(driver);
    const TutorialManager& tutorial = *TutorialManager::Instance();
    // Noted before acting, because progress is told by the stage differing from this one or by the
    // tutorial having ended.
    const int stage = tutorial.GetCurrStageIndex();
    driver.Steps(30);
    DoAsTheHandShows(driver);
    driver.Until("the tutorial goes on",
                 [&] { return !tutorial.IsTutorialRunning() || tutorial.GetCurrStageIndex() != stage; });
    if (tutorial.State() == TutorialState::FAILED) driver.Fail("The tutorial has broken off.");
}

void WinLevel(Driver& driver) {
    WaitForLevel(driver);
    // A fixed seed, so that the same board is played with the same choices on every run.
    RandomSource chance(1);
    if (GameModeMatch3::Instance()->GetLevelDifficulty() == LevelDifficulty::BONUS) { // its last move wins it
        while (!IsDecided()) MakeMove(driver, chance);
        return;
    }
    for (int moves = 0; GameModeMatch3::Instance()->HasGoalsRemaining(); moves++) {
        if (moves == MostMoves) driver.Fail("The level can't be won.");
        // Keeps a move in reserve so the level is not lost on the way: 1 left becomes 2, and the
        // move played brings it back to 1.
        if (GameModeMatch3::Instance()->GetMovesRemaining() < 2)
            GameModeMatch3::Instance()->AddMovesRemaining(1);
        MakeMove(driver, chance);
    }
}

void RunOutOfMoves(Driver& driver) {
    WaitForLevel(driver);
    if (!WantsTutorials()) SpareTutorials();
    // The moves down to the last are counted off without being played. The rest is played for
    // real, so that the level ends as it does for a player.
    RandomSource chance(1);
    while (GameModeMatch3::Instance()->GetMovesRemaining() > 1) GameModeMatch3::Instance()->OnMove();
    for (int moves = 0; !IsDecided() && moves < MostMoves; moves++) MakeMove(driver, chance);
    // A random last move can also reach the goals, and a won level is no use to the caller.
    if (!IsDecided() || !GameModeMatch3::Instance()->HasGoalsRemaining())
        driver.Fail("The level was not lost.");
    driver.Wait("MoreMoves/Close");
}

// Taps close for as long as the button is seen, so an offer that comes back is turned down too.
void LoseLevel(Driver& driver) {
    RunOutOfMoves(driver);
    SkipTutorial();
    while (driver.Sees("MoreMoves/Close")) driver.Tap("MoreMoves/Close");
}

// Switches between a profile folder and its "/other" subfolder, so calling it twice leads back to
// the first.
void GoToOtherComputer(Driver& driver) {
    constexpr std::string_view Other = "/other";
    std::string folder = Profile::Folder();
    if (folder.ends_with(Other)) {
        folder.resize(folder.size() - Other.size());
    } else {
        // Comes before the suffix is added, so that the second computer shares the first one's
        // server file: from "a" it goes to "a/other" but keeps "a/server.db".
        driver.AddSettings(Format(R"({{"local": {{"server": {{"file": "{0}/server.db"}}}}}})", folder));
        folder += Other;
    }
    driver.GoTo(folder);
}

JOURNEY_ORDER(player) {
    MakePlayer(words.Number());
}
JOURNEY_ORDER(child) {
    MakePlayer(words.Number());
    // Has to follow MakePlayer, which sets the same key to 1.
    DeviceStore::SetInt(DataCollectionManager::DataCollectionKey, 0);
}
JOURNEY_ORDER(age) {
    GiveAge(driver, words.Number());
}
JOURNEY_ORDER(menu) {
    WaitForMenu(driver);
}
JOURNEY_ORDER(sign_in) {
    SignIn(driver);
}
JOURNEY_ORDER(other_computer) {
    GoToOtherComputer(driver);
}
JOURNEY_ORDER(claw) {
    WaitForClaw(driver);
}
JOURNEY_ORDER(pull) {
    MakePull(driver);
}
JOURNEY_ORDER(level) {
    WaitForLevel(driver);
}
JOURNEY_ORDER(tutorial) {
    WaitForTutorial(driver);
}
JOURNEY_ORDER(follow) {
    FollowTutorial(driver);
}
JOURNEY_ORDER(move) {
    WaitForLevel(driver);
    // Seeded anew for each order, so a move depends on the board and not on how many orders came
    // before.
    RandomSource chance(1);
    MakeMove(driver, chance);
}
JOURNEY_ORDER(win) {
    WinLevel(driver);
}
JOURNEY_ORDER(run_out) {
    RunOutOfMoves(driver);
}

JOURNEY_ORDER(lose) {
    LoseLevel(driver);
}

}
