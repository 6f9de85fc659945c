/*
 * Decides whether a made-up player gets tutorials, and plays through them in journeys. The kept
 * Wish holds the choice, while putAside holds the menu's definitions as long as they are withheld.
 * Tutorials come in two kinds: overlay ones, run by TutorialManager, and those of the menu, run by
 * TutorialService and recognised by what the driver sees. Heed ties both together: it waits for a
 * stage, tries stray touches on it, then does what the stage asks. The journey orders at the end
 * are thin entries to these functions.
 */
#include "app/Debug/Pupil.h"

#include "app/Debug/MadeUpPlayer.h"
#include "app/Tutorials/TutorialCanvas.h"
#include "app/Tutorials/TutorialService.h"
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/LevelMenu/InGameSettingsMenuController.h"
#include "common/Loading/LoadingManager.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/TutorialKit/TutorialElements.h"
#include "common/TutorialKit/TutorialManager.h"
#include "common/TutorialKit/TutorialRunner.h"
#include "common/Values/Kept.h"
#include "engine/Assets/Assets.h"
#include "engine/Journeys/Journey.h"
#include "engine/Journeys/RestartHook.h"
#include "engine/Text/Format.h"
#include "engine/UI/UnderFinger.h"
#include "engine/View/Screen.h"
#include "match3/GameMode/GameModeMatch3.h"

namespace Snorb {

namespace {

// Has tells a choice of false from no choice at all, and IsSpared needs that difference.
const Kept<bool> Wish{"MadeUpPlayerWantsTutorials", OfThisComputer}; // whoever signs in

AppStatic<std::vector<Ref<TutorialDefinition>>> putAside;

// Refers to the loaded asset's own list, so swapping it changes what the configuration holds.
std::vector<Ref<TutorialDefinition>>& MenuTutorials() {
    return Assets::Load<TutorialConfiguration>("TutorialConfiguration")->TutorialDefinitions;
}

const std::vector<TutorialData>& OverlayTutorials() {
    return Assets::Load<TutorialDataAsset>("Match3TutorialDescriptions")->Tutorials;
}

// Only tutorials that start by a hook are meant here; heed_later_levels takes the others, which
// belong to a level.
std::vector<std::string> DialogTutorials() {
    std::vector<std::string> names;
    for (const TutorialData& tutorial : OverlayTutorials()) {
        if (tutorial.TutorialStartType == TutorialStartType::HOOK) names.push_back(tutorial.Name);
    }
    return names;
}

bool IsSpared() {
    return Wish.Has() && !WantsTutorials();
}

void PutMenuTutorialsAside() {
    // The guard matters: a second swap would put the definitions back into the menu.
    if (putAside->empty()) putAside->swap(MenuTutorials());
}

// The wish is kept on the computer, so after a restart the definitions can be put aside again
// without anyone asking.
const RestartHook spareAgain([] {
    if (IsSpared()) PutMenuTutorialsAside();
});

TutorialService& Tutorials() {
    return Container::App().Get<TutorialService>();
}

// ---- the careless pupil

bool IsUp(const std::string& name) {
    // The name may belong to either kind. The service is asked only while a TutorialCanvas is in
    // the world.
    return TutorialManager::IsTutorialWithNameRunning(name) ||
           (World::Find<TutorialCanvas>() != nullptr && Tutorials().CurrentTutorialId() == name);
}

bool WantsGesture(const Driver& driver) {
    const Lesson lesson = MenuLesson(driver);
    return lesson == Lesson::Swipe || lesson == Lesson::Drag || lesson == Lesson::CraftDrag;
}

bool WantsTap(const Driver& driver) {
    const Lesson lesson = MenuLesson(driver);
    return lesson == Lesson::Words || lesson == Lesson::Guide;
}

// Whether a tap there is one that the tutorial asks for.
bool IsAskedFor(const Driver& driver, Vector2 place) {
    // Stray leaves out the places for which this is true, since a tap there would rightly move the
    // tutorial on. In an overlay tutorial that is the whole screen if any click will do, and also
    // between two stages, when there is nothing yet to judge by; otherwise it is where the stage
    // is open.
    if (TutorialManager::IsRunning()) {
        const auto* stage = World::Find<TutorialStage>(); // none between two of them
        return TutorialManager::Instance()->CompareTriggerType(TriggerType::SCREEN_CLICK) ||
               stage == nullptr || stage->IsOpenAt(place);
    }
    const auto* guide = World::Find<TutorialGuideContainer>();
    // With a guide only its target counts. Without one, a tap anywhere moves the words on, so no
    // place is stray then.
    return guide != nullptr ? guide->Target()->OnScreen().Contains(place)
                            : MenuLesson(driver) == Lesson::Words;
}

// What a stray tap must not change.
std::string Standing() {
    // Puts stage, guide target, open dialogs, menu page, moves left and settings into one text.
    // Comparing two such texts shows whether anything moved, and the failure message can print
    // them as they are.
    std::string standing =
        TutorialManager::IsRunning() ? ToText(TutorialManager::Instance()->GetCurrStageIndex()) : "";
    if (const auto* guide = World::Find<TutorialGuideContainer>()) standing += guide->Target()->TutorialId;
    for (const BasePopupDialogController* dialog : World::FindAll<BasePopupDialogController>()) {
        if (dialog->IsDialogShowing()) standing += " " + dialog->Name();
    }
    if (const MainMenuInputController* menu = MainMenuInputController::Instance())
        standing += " " + menu->GetCurrentPageName();
    if (GameModeMatch3* level = GameModeMatch3::Instance())
        standing += Format(" {0} moves", level->GetMovesRemaining());
    if (const auto* settings = InGameSettingsMenuController::Instance();
        settings != nullptr && settings->IsOpen())
        standing += " settings";
    return standing;
}

void Stray(Driver& driver) {
    const std::string before = Standing();
    driver.Press(Key::Back);
    // Shares of the screen, not pixels: on a screen of 1000 by 2000, the first place is 100, 120.
    for (const Vector2 share : {Vector2(0.1f, 0.06f), {0.92f, 0.06f}, {0.5f, 0.22f}, {0.1f, 0.96f}}) {
        const Vector2 place = share * Screen::Size();
        // Gives a place up to 15 steps to become touchable. After that the tap is made anyway,
        // unless the tutorial asks for one there.
        for (int looks = 0; looks < 15 && !UnderFinger::WouldCount(place); looks++) driver.Steps(1);
        if (!IsAskedFor(driver, place)) driver.TapAt(place);
    }
    // An unwanted effect may take some steps to show, so the second look waits for it.
    driver.Steps(15);
    if (Standing() != before)
        driver.Fail("A stray touch has led from '" + before + "' to '" + Standing() + "'.");
}

// With the prefix of a file's name, it takes a picture of every stage.
void Heed(Driver& driver, const std::string& name, const std::string& pictures) {
    driver.Until(name + " begins", [&] {
        // Asked again at each look, because the age question may come up while the tutorial is
        // still awaited and would hold it back.
        PassAgeQuestion();
        return IsUp(name);
    });
    for (int stage = 0;; stage++) {
        driver.Until(name + " goes on", [&] {
            // The end of the tutorial is one of the awaited conditions, so the last stage does not
            // leave this waiting for another.
            return !IsUp(name) || IsOverlayTutorialWaiting() || WantsTap(driver) || WantsGesture(driver) ||
                   driver.CanTap("MenuTutorial/Collect");
        });
        if (!IsUp(name)) return;
        driver.Steps(30);
        // With the prefix "bomb" the stages give bomb-0.png, bomb-1.png and so on.
        if (!pictures.empty()) driver.Shoot(Format("{0}-{1}.png", pictures, stage));
        Stray(driver);
        // Only after the picture and the stray touches, so that a stage which wants a gesture is
        // checked too. The gesture itself is left to the journey.
        if (WantsGesture(driver)) return;
        if (TutorialManager::IsRunning()) {
            FollowTutorial(driver);
        } else if (WantsTap(driver)) {
            ObeyTutorial(driver);
        } else {
            driver.Tap("MenuTutorial/Collect");
            // Waits for the gift to go, or the next round could take the same stage for a new one.
            driver.Gone("MenuTutorial/Gift");
        }
    }
}

}

void SpareTutorials() {
    // Comes before the early return, because the wish may be kept already while the definitions
    // are still in the menu.
    PutMenuTutorialsAside();
    if (IsSpared()) return;
    Wish.Set(false);
    for (const std::string& name : DialogTutorials()) TutorialManager::AddCompletedTutorial(name);
}

void WantTutorials() {
    // Must be asked before the wish is set, as IsSpared is false from then on. Only a spared
    // player has the dialogs' tutorials reset; for others, what they have completed stays.
    if (IsSpared()) {
        for (const std::string& name : DialogTutorials()) TutorialManager::DebugResetSpecificTutorials(name);
    }
    Wish.Set(true);
    // Gives the definitions back and leaves putAside empty, ready for the next SpareTutorials.
    if (!putAside->empty()) putAside->swap(MenuTutorials());
}

bool WantsTutorials() {
    return Wish.Get();
}

bool IsOverlayTutorialWaiting() {
    const TutorialManager* tutorial = TutorialManager::Instance();
    // A stage with one of these two triggers is running but does not wait for the player's touch.
    return tutorial != nullptr && tutorial->IsWaitingForPlayer() &&
           !tutorial->CompareTriggerType(TriggerType::IMMEDIATE) &&
           !tutorial->CompareTriggerType(TriggerType::MANUAL);
}

void SkipTutorial() {
    if (TutorialManager::IsRunning()) TutorialManager::Instance()->ExitFromFailure();
}

void DoAsTheHandShows(Driver& driver) {
    const TutorialGesture* hand = World::Find<TutorialGesture>();
    // Without a hand both ends are the middle of the screen, and equal ends make a tap instead of
    // a drag.
    const auto [from, to] =
        hand != nullptr ? hand->Stroke() : std::pair(Screen::Size() / 2, Screen::Size() / 2);
    from == to ? driver.TapAt(from) : driver.DragBetween(from, to);
}

Lesson MenuLesson(const Driver& driver) {
    using enum Lesson;
    constexpr std::pair<const char*, Lesson> Containers[] = {{"MenuTutorial/Narrative", Words},
                                                             {"MenuTutorial/Guide", Guide},
                                                             {"MenuTutorial/Swipe", Swipe},
                                                             {"MenuTutorial/Drag", Drag},
                                                             {"MenuTutorial/CraftDrag", CraftDrag}};
    // The first container in sight decides, so the order of the list settles it if two are
    // visible.
    for (const auto& [path, lesson] : Containers) {
        if (driver.Sees(path)) return lesson;
    }
    return None;
}

void TapAsTold(Driver& driver) {
    // If the guide's container is not there, the tap falls back to the middle of the screen, as it
    // does for words.
    const auto* guide = MenuLesson(driver) == Lesson::Guide ? World::Find<TutorialGuideContainer>() : nullptr;
    driver.TapAt(guide != nullptr ? guide->Target()->OnScreen().Center() : Screen::Size() / 2);
}

void ObeyTutorial(Driver& driver) {
    driver.Until("the tutorial wants a tap", [&driver] { return WantsTap(driver); });
    driver.Steps(30);
    TapAsTold(driver);
    // Lets the tap take effect before the next look; "obey 2" could otherwise count the same
    // lesson twice.
    driver.Steps(3);
}

JOURNEY_ORDER(tutorials) {
    WantTutorials();
    // The player may be on the home page already, so the service is told of the page again and can
    // start what is due there.
    if (MainMenuInputController::Instance() != nullptr) Tutorials().OnPageChanged("HomePage");
}
JOURNEY_ORDER(lesson) {
    WaitForGame(driver);
    // Must come before the tutorial is looked up and played: while the player is spared, the
    // configuration's list is empty.
    WantTutorials();
    const std::string name = words.Rest();
    if (TutorialService::GetDefinition(name) == nullptr)
        throw std::invalid_argument("there is no tutorial \"" + name + "\"");
    Tutorials().PlayTutorial(name);
}
JOURNEY_ORDER(obey) {
    for (int left = words.Number(); left > 0; left--) ObeyTutorial(driver);
}
// "heed NAME [PICTURES]": follows that tutorial to its end or to a step that wants a gesture. At every stage the back key
// and taps elsewhere come first, and must change nothing.
JOURNEY_ORDER(heed) {
    const std::string name = words.Next();
    Heed(driver, name, words.IsEmpty() ? "" : words.Rest());
}
// "heed_later_levels [PICTURES]" in a level: leaps from one later level with a tutorial to the next, and heeds each.
JOURNEY_ORDER(heed_later_levels) {
    RequireLevel();
    const std::string pictures = words.IsEmpty() ? "" : words.Rest();
    ProgressionHandler& player = *ProgressionHandler::Instance();
    for (const TutorialData& tutorial : OverlayTutorials()) {
        // With 4 levels completed, level 5 is the running one, so a tutorial for level 5 or below
        // is passed over. One for level 8 sets 7 as completed before the scene is loaded anew. The
        // count is read again each time, so the leaps only go forward.
        if (tutorial.TutorialStartType == TutorialStartType::HOOK ||
            tutorial.RunLevel <= player.GetLevelsCompleted("Match3") + 1)
            continue;
        player.SetLevelsCompleted("Match3", tutorial.RunLevel - 1);
        LoadingManager::Instance()->SwapScenes("Match3", "Match3", "Match3", false);
        Heed(driver, tutorial.Name, pictures.empty() ? "" : pictures + tutorial.Name);
    }
}
// Wins the running level without playing it, and leaves it.
JOURNEY_ORDER(be_done) {
    WaitForLevel(driver);
    GameModeMatch3::Instance()->EndGame(true);
    driver.Until("the level is over", [&driver] {
        return driver.CanTap("LevelComplete/Continue") || driver.Sees("ReviewPrompt");
    });
    // The review prompt may come up a little after the level's end, so it is looked for once more
    // after a pause and closed before Continue is tapped.
    driver.Steps(30);
    if (driver.Sees("ReviewPrompt")) driver.Tap("ReviewPrompt/Cancel");
    driver.Tap("LevelComplete/Continue");
}
JOURNEY_ORDER(learnt) {
    const std::string id = words.Rest();
    driver.Until(id + " is complete", [&] {
        // The id may be of either kind, so both records of completed tutorials are asked.
        return TutorialService::IsTutorialComplete(id) || TutorialManager::IsTutorialCompleted(id);
    });
}

}
