/*
 * Turns a press of the back key, or a wish to close the window, into one step back. OnFrame notes
 * the press, lets it end a drag, and otherwise passes it to HandleBackButtonPress, which tries
 * dialogs, main menu screens, the level and the home page in that order and stops at the first
 * that takes it. KeepsWindowOpen shares the press timer and the question whether to leave the
 * level, but not the rest of that path.
 */
#include "app/Menu/AndroidBackButtonController.h"

#include "app/Crafting/CraftingView.h"
#include "app/Feed/Editor/PostEditorCanvas.h"
#include "app/Feed/Editor/PostEditorFilterDialog.h"
#include "app/Feed/PlayerFeedCanvas.h"
#include "app/Seasons/Claw/ClawPages.h"
#include "app/Seasons/Pass/SeasonPassView.h"
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/LevelMenu/InGameSettingsMenuController.h"
#include "common/Loading/LoadingManager.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Popups/PopupManager.h"
#include "common/TutorialKit/TutorialManager.h"
#include "common/Widgets/BackKeyClick.h"
#include "engine/App/App.h"
#include "engine/Core/Describe.h"
#include "engine/Input/Input.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/UnderFinger.h"
#include "engine/View/Drawing.h"
#include "engine/View/Screen.h"
#include "match3/EndGame/EndGameManager.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Input/Match3HandlePlayerClicks.h"
#include "player/Tutorials/ITutorials.h"

namespace Snorb {

static constexpr int MostScreens = 20; // to close at once: one may refuse to, or open another

// Builds the closing call without running it, so IsAnyDialogOpen can use the same checks and close
// nothing. The order of the checks decides which screen goes first when several show.
std::function<void()> MainMenuViewReferenceHelper::TopCloser() const {
    for (BasePopupDialogController* dialog : {_levelMenuDialog, _outOfLivesDialog, _settingsDialog}) {
        if (dialog != nullptr && dialog->IsDialogShowing()) return [dialog] { dialog->CloseDialog(); };
    }
    if (PostEditorFilterDialog* sorting = _postEditorFilterDialog;
        sorting != nullptr && sorting->IsActiveAndEnabled())
        return [sorting] { sorting->CloseDialog(); };
    if (PostEditorCanvas* editor = _postEditorCanvas; editor != nullptr && editor->IsVisible())
        return [editor] { editor->HidePostEditor(); };
    if (PlayerFeedCanvas* feed = _playerFeedCanvas; feed != nullptr && feed->IsFeedVisible())
        return [feed] { feed->HideFeed(); };
    for (ClawPage* page : {_seasonCollectionView, _lastChanceView}) {
        if (page != nullptr && page->IsVisible()) return [page] { page->Close(); };
    }
    if (SeasonPassView* pass = _seasonPassView; pass != nullptr && pass->IsVisible())
        return [pass] { pass->CloseSeasonPass(); };
    // Not one of the fields: it is looked up in the world at each call.
    if (CraftingView* crafting = World::Find<CraftingView>(); crafting != nullptr && crafting->IsOpen())
        return [crafting] { crafting->Close(); };
    return nullptr;
}

bool MainMenuViewReferenceHelper::CloseTopDialog() {
    // Must be called at once, as the closer holds a plain pointer to its screen.
    const std::function<void()> close = TopCloser();
    if (close) close();
    return close != nullptr;
}

void AndroidBackButtonController::OnCreated() {
    // A second controller gives way here, before it can register the question below.
    if (!_instance.TakeOrDestroy(*this)) return;
    Owner().KeepAcrossScenes();
    App::AskBeforeClosing(&Self::KeepsWindowOpen);
}

// Not a mere click: what that began on decides first.
static bool IsHoldingSomething() {
    const std::vector<Touch>& touches = Input::Touches();
    return !touches.empty() && touches.front().phase != TouchPhase::Began && !touches.front().IsOver();
}

// Each press restarts the pause, even one that does not count. After a press at step 100, one at
// 120 is too early and moves the mark to 120; one at 145 is still too early, and one at 175
// counts.
bool AndroidBackButtonController::NotePress() {
    constexpr uint64_t Pause = 30; // steps
    const uint64_t now = World::StepNumber();
    return now >= std::exchange(_pressedAt, now) + Pause;
}

void AndroidBackButtonController::OnFrame() {
    if (!Input::WentDown(Key::Back)) return;
    // Noted before anything else, so a press that merely ends a drag also delays the next one that
    // may cost something.
    const bool isMeant = NotePress();
    // It ends the drag alone, and not the screen with all that has been put together there.
    if (IsHoldingSomething()) return Input::CancelTouches();
    const PostEditorCanvas* editor = PostEditorCanvas::Instance();
    // Elsewhere in the menu nothing is lost by a quick second press, so there the pause is
    // ignored.
    const bool isCostly = GameModeMatch3::Instance() != nullptr || (editor != nullptr && editor->IsVisible());
    if (isMeant || !isCostly) HandleBackButtonPress();
}

// Whether an advert or the device's own question lies over the game, or the way to another scene.
static bool IsScreenTaken() {
    // Judges by the middle of the screen: the foremost object there and the canvas around it.
    // Nothing there, or an object without a canvas, means the screen is free.
    const SceneObject* foremost = UnderFinger::At(Screen::Size() / 2);
    const Canvas* canvas = foremost != nullptr ? foremost->GetComponentInParent<Canvas>() : nullptr;
    return canvas != nullptr && canvas->SortingLayerId() >= DrawLayer::Find("Curtain");
}

void AndroidBackButtonController::HandleBackButtonPress() {
    // A lesson that runs or waits must not lose the screen it speaks of, so nothing is closed and
    // the app just steps aside.
    if (TutorialManager::IsRunning() || _tutorials->IsPlayingTutorial() || _tutorials->IsTutorialQueued())
        return MoveAndroidApplicationToBack();
    if (!Drawing::IsWhole()) return; // the player has yet to see what is there
    const LoadingManager* loading = LoadingManager::Instance();
    if (BackKeyClick::PressReachable() || IsScreenTaken() || (loading != nullptr && loading->IsLoading()))
        return;
    // A dialog that can't be closed wants an answer.
    if (CloseTopmost() || PopupManager::Instance()->IsPopupOpen()) return;
    // Handles the press whenever the in-game settings menu exists, so the steps below are for the
    // main menu.
    if (StepBackInLevel()) return;
    MainMenuInputController* menu = MainMenuInputController::Instance();
    if (menu != nullptr && !menu->IsMainMenuOnHomePage()) return menu->GoToHomePageImmediate();
    MoveAndroidApplicationToBack();
}

// True keeps the window. In a level the first request brings up the question and returns true; the
// next one finds it there already and returns false, unless it came within the pause.
bool AndroidBackButtonController::KeepsWindowOpen() {
    if (Instance() == nullptr) return false; // the account is deleted
    const bool isMeant = Instance()->NotePress();
    if (GameModeMatch3::Instance() == nullptr || EndGameManager::Instance() != nullptr) return false;
    // Stops early at a dialog that refuses to close.
    for (int closed = 0; closed < MostScreens; closed++) { // a shop lies over the question
        BasePopupDialogController* top = BasePopupDialogController::Top();
        if (top == nullptr || !top->PressClose()) break;
    }
    return AskWhetherToLeaveLevel() || !isMeant;
}

// True means that this very call brought the question up. It is false without a menu, when the
// question was there before, and when the menu would not open.
bool AndroidBackButtonController::AskWhetherToLeaveLevel() {
    InGameSettingsMenuController* menu = InGameSettingsMenuController::Instance();
    if (menu == nullptr || menu->IsAskingWhetherToQuit()) return false;
    if (TutorialManager::IsRunning()) TutorialManager::Instance()->Leave(); // it lies over the question
    if (!menu->IsOpen()) menu->OnOpenSettings();                            // refused while the level ends
    // Checked again, as the call above may have been refused.
    if (menu->IsOpen() && !menu->IsClosing()) menu->OnClickQuit();
    return menu->IsAskingWhetherToQuit();
}

bool AndroidBackButtonController::StepBackInLevel() {
    InGameSettingsMenuController* menu = InGameSettingsMenuController::Instance();
    if (menu == nullptr) return false;
    auto* clicks = As<Match3HandlePlayerClicks>(HandlePlayerClicks::Instance());
    // Putting down what is being aimed uses up the whole press; leaving the level takes another.
    if (clicks != nullptr && clicks->IsAiming() && !menu->IsOpen()) {
        clicks->CloseConsumable();
        return true;
    }
    // Goes on just when the question was already there before this press, which then counts as a
    // yes. If it has just come up, could not be asked, or the menu is closing, the press ends
    // here.
    if (AskWhetherToLeaveLevel() || !menu->IsAskingWhetherToQuit() || menu->IsClosing()) return true;
    if (GameModeMatch3* level = GameModeMatch3::Instance()) {
        // The level is ended as not won and its analytics sent before the way to the menu is
        // requested.
        level->EndGame(false);
        level->SendLevelQuitAnalytics();
        level->RequestQuitToMenu();
    }
    return true;
}

bool AndroidBackButtonController::CloseTopmost() {
    // An open dialog decides alone: if it refuses, the screens of the main menu beneath it are
    // left untouched.
    if (BasePopupDialogController* dialog = BasePopupDialogController::Top()) return dialog->PressClose();
    auto* views = World::Find<MainMenuViewReferenceHelper>();
    return views != nullptr && views->CloseTopDialog();
}

void AndroidBackButtonController::CloseAllOpenPopups() {
    // Ends as soon as nothing more closes, or after 20 screens, so one that keeps opening another
    // can't hold the game here.
    for (int closed = 0; closed < MostScreens && CloseTopmost();) closed++;
    if (MainMenuInputController* menu = MainMenuInputController::Instance()) menu->GoToHomePageImmediate();
}

void AndroidBackButtonController::MoveAndroidApplicationToBack() {
    Log::Info("The app moves to the background.");
    if (Window* window = Drawing::Window()) window->Minimise();
}

DESCRIBE(MainMenuViewReferenceHelper) {
    Field<&Self::_levelMenuDialog>();
    Field<&Self::_outOfLivesDialog>();
    Field<&Self::_postEditorFilterDialog>();
    Field<&Self::_postEditorCanvas>();
    Field<&Self::_playerFeedCanvas>();
    Field<&Self::_settingsDialog>();
    Field<&Self::_seasonCollectionView>();
    Field<&Self::_seasonPassView>();
    Field<&Self::_lastChanceView>();
}
DESCRIBE(AndroidBackButtonController) {
    Inject(&Self::_tutorials);
}

}
