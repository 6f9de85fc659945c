/*
 * Carries out the jumps between the menu's pages, the shop, the feed, the post editor, crafting
 * and the claw screens. The commands look up the live menu, feed or view when they run, and share
 * the helpers at the top for turning pages and closing what lies over them. The longest path is
 * the magnet's: StepAside hides the dialogs and the feed and hands back a function that restores
 * them, which ShowMagnet calls when the claw machine reports that it is done.
 */
#include "app/Navigation/NavigationCommands.h"

#include "app/Boot/Server/NakamaConnectionController.h"
#include "app/Crafting/CraftingView.h"
#include "app/Feed/Editor/PostEditorCanvas.h"
#include "app/Feed/PlayerFeedCanvas.h"
#include "app/Menu/LevelSelect/StageSelectDialogController.h"
#include "app/Navigation/MenuDialogs.h"
#include "app/Navigation/MenuPages.h"
#include "app/Seasons/Claw/ClawPages.h"
#include "app/Widgets/TabParent.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Popups/PopupManager.h"
#include "common/Transitions/ScreenFader.h"
#include "engine/App/Links.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Claw/ClawMachineService.h"
#include "player/Seasons/LastChanceClawMachineService.h"
#include "player/Seasons/SeasonClawMachineService.h"

namespace Snorb {

namespace {

// Switches the canvas, not the object. A name that finds nothing is passed over, but an object
// that is found must carry a Canvas.
void ShowScreen(const char* name, bool isShown) {
    if (const SceneObject* screen = World::FindObject(name))
        screen->GetComponent<Canvas>()->SetEnabled(isShown);
}

void TurnTo(int page) {
    if (MainMenuInputController* menu = MainMenuInputController::Instance()) menu->GoToPageImmediate(page);
}

// False outside the main menu.
bool GoHome() {
    MainMenuInputController* menu = MainMenuInputController::Instance();
    if (menu != nullptr) menu->GoToHomePageImmediate();
    return menu != nullptr;
}

void GoToShopTab(int tab) {
    const PKXShopPageController* shop = PKXShopPageController::Instance();
    MainMenuInputController* menu = MainMenuInputController::Instance();
    // Both are checked before the page is turned, so nothing moves without them. If only the tabs
    // are missing, the shop still opens, on whichever tab it had.
    if (shop == nullptr || menu == nullptr) return;
    menu->GoToPageImmediate(MenuPage::Shop);
    if (TabParent* tabs = shop->ShopTabs()) tabs->ChangeTab(tab);
}

void CloseFeed() {
    if (PostEditorCanvas* editor = PostEditorCanvas::Instance()) editor->HidePostEditor(false);
    if (PlayerFeedCanvas* feed = PlayerFeedCanvas::Find()) feed->HideFeed();
}

}

void GoToPageCommand::Execute(int value) {
    MainMenuInputController* menu = MainMenuInputController::Instance();
    if (menu == nullptr) return;
    const NakamaConnectionController* connection = NakamaConnectionController::Instance();
    // Only the shop asks for a connection; other pages open offline too. Where there is no
    // connection controller, the player counts as connected.
    if (value == MenuPage::Shop && connection != nullptr && !connection->HasConnection())
        return MenuDialogs::Instance()->InstantiateInternetConnectionLostDialog(this);
    menu->GoToPageImmediate(value);
}

void GoToStoreCommand::Execute() {
    GoToShopTab(0);
}

void GoToPermanentStoreCommand::Execute() {
    GoToShopTab(1);
}

void GoToSeasonPassCommand::Execute() {
    // Asked for before the screens change, and also where GoHome then finds no menu.
    ScreenFader::Dissolve(0.25f);
    if (GoHome()) ShowScreen(SeasonPassCanvasObjectName, true);
}

void HideSeasonPassCommand::Execute() {
    ShowScreen(GoToSeasonPassCommand::SeasonPassCanvasObjectName, false);
}

void GoToSeasonPassClawCommand::Execute() {
    if (GoHome()) World::Find<SeasonCollectionView>()->Open(false);
}

void GoToLastChanceClawCommand::Execute() {
    if (GoHome()) World::Find<LastChanceView>()->Open(false);
}

void ShowPlayerFeedCommand::Execute() {
    if (PlayerFeedCanvas* feed = PlayerFeedCanvas::Find()) feed->ShowFeedWithoutUpdate();
}

void HidePlayerFeedCommand::Execute() {
    if (PlayerFeedCanvas* feed = PlayerFeedCanvas::Find()) feed->HideFeedWithoutUpdate();
}

// Needs the main menu, whose page it reads. The caller must keep the returned function and call
// it, or the dialogs stay hidden.
std::function<void()> StepAside() {
    const auto openDialogs = BasePopupDialogController::HideAll();
    HidePlayerFeedCommand().Execute();
    // The page is noted now, because ShowMagnet goes home right afterwards and the current page
    // would then be the wrong one to return to.
    return [openDialogs, page = MainMenuInputController::Instance()->CurrentPage()] {
        ScreenFader::Dissolve();
        TurnTo(page);
        ShowPlayerFeedCommand().Execute();
        // The dialogs come last, once the page and the feed beneath them are back.
        openDialogs();
    };
}

void GoToCraftingCommand::Execute() {
    TurnTo(MenuPage::Crafting);
    CloseFeed();
    OpenCraftingCommand().Execute({});
}

void OpenCraftingCommand::Execute(std::string_view characterName) {
    if (CraftingView* view = World::Find<CraftingView>()) view->Open(characterName);
}

void HideCraftingCommand::Execute() {
    // Only the view closes; the menu stays on its page.
    if (CraftingView* view = World::Find<CraftingView>()) view->Close();
}

static Routine ShowMagnet(CharacterSource source, Ref<BasePopupDialogController> dialog) {
    // Lives as long as the routine, so it also spans the wait at the end.
    const PopupManager::Presentation presentation;
    const auto comeBack = StepAside();
    GoHome();
    if (PostEditorCanvas* editor = PostEditorCanvas::Instance()) editor->HidePostEditor(false);
    // The source decides which service's event ends the showing. The area claw needs no further
    // screen after GoHome, while the other two open their own.
    Event<>* shown = nullptr;
    if (source == CharacterSource::AreaClaw) {
        shown = &ClawMachineService::OnMagnetActivatedComplete();
    } else if (source == CharacterSource::SeasonClaw) {
        shown = &SeasonClawMachineService::OnMagnetActivatedComplete();
        GoToSeasonPassClawCommand().Execute();
    } else if (source == CharacterSource::LastChance) {
        shown = &LastChanceClawMachineService::OnMagnetActivatedComplete();
        GoToLastChanceClawCommand().Execute();
    } else {
        co_return;
    }

    // The id is known only once Add has returned, yet the listener needs it to remove itself. Both
    // share this one slot, which is filled by the time the event fires.
    const auto listener = std::make_shared<ListenerId>();
    *listener = shown->Add(*dialog, [=] {
        if (source == CharacterSource::SeasonClaw)
            World::Find<SeasonCollectionView>()->CloseSeasonCollection();
        if (source == CharacterSource::LastChance) World::Find<LastChanceView>()->Close();
        comeBack();
        // Removed after one run, so a later magnet does not bring the player back here. It comes
        // last because removal may drop this function along with what it captured.
        shown->Remove(*listener);
    });
    // StepAside has hidden the dialog, and comeBack shows it again. A dialog that has become null
    // ends the wait too, or the routine would never finish.
    co_await Until([&dialog] { return dialog == nullptr || dialog->IsDialogShowing(); });
}

void ShowMagnetActivatedCommand::Execute(CharacterSource value,
                                         BasePopupDialogController* popupDialogController) {
    // The menu runs the routine, so nothing starts without one, and StepAside can count on its
    // being there.
    if (MainMenuInputController* menu = MainMenuInputController::Instance())
        menu->StartRoutine(ShowMagnet(value, popupDialogController));
}

void OpenLinkCommand::Execute(std::string value) {
    Links::Open(value);
}

// Without the server the player is told so, and stays where he is.
static bool RefuseOffline(const void* command) {
    CloudServiceHandler* server = CloudServiceHandler::Instance();
    // Only a definite OFFLINE refuses. A missing server or any other state lets the command go on.
    if (server == nullptr || server->OnlineStatus() != CloudServiceHandler::OnlineState::OFFLINE)
        return false;
    // A refusal also starts a new connection check, besides telling the player.
    server->RunConnectionCheckAsync(true, command, {}, {}, {}, true);
    if (auto* dialogs = MenuDialogs::Instance()) dialogs->InstantiateInternetConnectionLostDialog(command);
    return true;
}

void GoToPlayerFeedCommand::Execute(std::string_view source) {
    if (RefuseOffline(this)) return;
    // The editor is hidden before the feed is shown, so that the two do not overlap.
    if (PostEditorCanvas* editor = PostEditorCanvas::Instance()) editor->HidePostEditor(false);
    if (PlayerFeedCanvas* feed = PlayerFeedCanvas::Find()) feed->ShowFeed(source);
    TurnTo(MenuPage::TopPosts);
}

void GoToPostEditorCommand::Execute(std::string_view source, std::string wish) {
    if (RefuseOffline(this)) return;
    PlayerFeedCanvas* feed = PlayerFeedCanvas::Find();
    // Read before the feed is hidden, since the editor and the analytics below still need to know
    // where the player came from.
    const bool isFromFeed = feed != nullptr && feed->IsFeedVisible();
    if (isFromFeed) feed->HideFeed();
    if (PostEditorCanvas* editor = PostEditorCanvas::Instance())
        editor->ShowPostEditor(isFromFeed, std::move(wish));
    // A goal is reported as the subsource, with the place as the source: from the open feed that
    // gives "feed" and "goal", from elsewhere "mainGame" and "goal". Any other source is passed on
    // as it is.
    if (source == "goal") {
        AnalyticsEventService::SendFeedActionEvent("feedCreatePostStart", isFromFeed ? "feed" : "mainGame",
                                                   "goal");
    } else {
        AnalyticsEventService::SendFeedActionEvent("feedCreatePostStart", source);
    }
    TurnTo(MenuPage::TopPosts);
}

void OpenLevelMenuCommand::Execute(std::string_view) {
    // The editor and the feed are cleared away and the home page is turned to before the dialog
    // opens. The level itself waits for the dialog's play button.
    CloseFeed();
    TurnTo(MenuPage::Home);
    if (auto* levelSelect = World::Find<StageSelectDialogController>(true)) levelSelect->OpenDialog();
}

// The actions from here on get their command injected and offer Execute as an operation, as
// MenuButtonAction does with its click.
DESCRIBE(GoToPageAction) {
    Inject(&Self::_command);
    Operation<&Self::Execute>();
}
DESCRIBE(GoToPermanentStoreAction) {
    Inject(&Self::_command);
    Operation<&Self::Execute>();
}
DESCRIBE(GoToCreatePostAction) {
    Inject(&Self::_command);
    Operation<&Self::Execute>();
}
DESCRIBE(OpenLinkAction) {
    Inject(&Self::_command);
    Operation<&Self::Execute>();
}

}
