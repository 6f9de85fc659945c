/*
 * Tests dialogs against the menu they lie over: locking its input, counting the open ones, fading
 * in and out, and deciding what a tap on the close button or beside the panel does. The fixture
 * first makes a menu and a popup manager, since the dialogs report to both, and then finds the
 * pages whose canvas shows whether the menu takes touches. Two further subjects share the file,
 * tabs within a page and panels that fit their height to their rows. Time passes only through
 * explicit world steps, so the fades are checked after fixed numbers of them.
 */
#include "common/Dialogs/DialogMotion.h"
#include "common/Dialogs/InternetConnectionLostDialogController.h"
#include "common/Dialogs/MessageDialogController.h"
#include "common/Menu/BasePageController.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Popups/PopupManager.h"
#include "engine/Assets/Assets.h"
#include "engine/Assets/ObjectLoader.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Text.h"
#include "engine/UI/UnderFinger.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/UI/Widgets/ScrollView.h"
#include "engine/View/Screen.h"
#include "tests/common/Cloud/FakeCloud.h"
#include "tests/common/Menu/TestMenu.h"
#include "tests/engine/UI/Finger.h"

#include <gtest/gtest.h>

using namespace Common;

namespace {

// The template read from text belongs to the caller, so it is deleted once the copy has been made;
// the copy stays in the world.
SceneObject* Make(const char* text) {
    SceneObject* source = ObjectLoader::ReadTemplate(text, "test");
    SceneObject* copy = Instantiate(*source);
    delete source;
    return copy;
}

class DialogsTest : public testing::Test {
protected:
    DialogsTest() {
        Make(TestMenu);
        SceneObject::Create()->AddComponent<PopupManager>();
        pages = World::Find<HorizontalPageSwipingScrollRect>();
    }
    static MessageDialogController* MakeDialog() {
        return Instantiate(*Assets::Template<MessageDialogController>("Dialogs/Message"));
    }
    // Also expects the canvas of the pages to agree with the input switch, so every use checks
    // that the two move together.
    bool IsMenuLocked() const {
        const bool locked = !MainMenuInputController::Instance()->IsInputEnabled();
        EXPECT_EQ(pages->GetComponent<Canvas>()->IsTouchable(), !locked);
        return locked;
    }
    static std::string Status() {
        // Cuts a single character out of the status text, so it depends on the exact wording
        // before the number and on fewer than ten open dialogs.
        return PopupManager::Instance()->GetStatus().substr(22, 1);
    } // the open dialogs

    LogCapture log;
    Ref<HorizontalPageSwipingScrollRect> pages;
};

}

TEST_F(DialogsTest, OpenDialogsLockTheMenuAndAreCounted) {
    // Held by Ref because both are destroyed in the course of the test.
    const Ref<MessageDialogController> first = MakeDialog(), second = MakeDialog();
    EXPECT_FALSE(first->IsDialogShowing());
    first->CloseDialog(); // is closed already
    MainMenuInputController::Instance()->DisableMainMenuInput();
    // Somebody else has locked the menu in the meantime, and closing a dialog that is not open
    // must not undo that.
    first->CloseDialog();
    EXPECT_TRUE(IsMenuLocked());

    first->OpenDialog();
    // Opening twice counts once, or the status below would be 3.
    first->OpenDialog();
    second->OpenDialog();
    EXPECT_EQ(Status(), "2");
    second->CloseDialog(); // a switch, not a count
    EXPECT_FALSE(IsMenuLocked());
    EXPECT_EQ(Status(), "1");

    second->OpenDialog();
    int hidden = 0;
    second->SetOnHideDialog([&] { hidden++; });
    // Hiding tells the listener but, unlike closing, leaves the menu locked.
    second->HideDialog(); // steps aside
    EXPECT_TRUE(IsMenuLocked());
    EXPECT_EQ(hidden, 1);
    second->OpenDialog();
    // Destroying an open dialog takes it off the count without unlocking the menu and without
    // calling the hide listener again.
    second->DestroyDialog(false);
    EXPECT_TRUE(IsMenuLocked());
    EXPECT_EQ(hidden, 1);
    EXPECT_EQ(Status(), "1");
    first->Owner().Destroy(); // by whoever: it is not open for ever
    EXPECT_EQ(Status(), "0");
    // The count stops at zero; a surplus report must not make it negative.
    PopupManager::Instance()->MarkPopupClosed("once too often");
    EXPECT_EQ(Status(), "0");
}

TEST_F(DialogsTest, AMessageShowsWhatItIsGiven) {
    const MessageDialogController* dialog = MakeDialog();
    const SceneObject& panel = *dialog->Owner().FindChild("Panel");
    MessageDialogController& message = const_cast<MessageDialogController&>(*dialog);
    // One character each for the header, confirm and cancel, "x" if active: "---" is a bare
    // message and "xxx" has all three.
    const auto shown = [&panel] {
        std::string all;
        for (const char* part : {"Header", "Buttons/Confirm", "Buttons/Cancel"})
            all += panel.FindChild(part)->ActiveSelf() ? "x" : "-";
        return all;
    };
    message.Initialize("Hello");
    EXPECT_EQ(panel.FindChild("Message")->GetComponent<Text>()->GetText(), "Hello");
    EXPECT_EQ(shown(), "---");
    int agreed = 0;
    message.Initialize("", "Title", {}, [&] { agreed++; }, "No");
    EXPECT_EQ(shown(), "xxx");
    message.OpenDialog();
    TapOn("Buttons/Confirm");
    EXPECT_EQ(agreed, 1);
    EXPECT_TRUE(message.IsDialogShowing()); // what agreeing means says the caller
    TapOn("Buttons/Cancel");
    EXPECT_FALSE(message.IsDialogShowing());
}

TEST_F(DialogsTest, AClosedDialogTakesTouchesUntilItHasFaded) {
    MessageDialogController* dialog = MakeDialog();
    const CanvasGroup* panel = dialog->Owner().FindChild("Panel")->GetComponent<CanvasGroup>();
    dialog->OpenDialog();
    World::Step();
    // The panel is still fading in after one step and is fully opaque by the fortieth after that.
    EXPECT_LT(panel->Alpha(), 0.9f);
    World::Steps(40);
    EXPECT_EQ(panel->Alpha(), 1);
    dialog->CloseDialog();
    World::Step();
    ASSERT_NE(World::Find<Afterimage>(), nullptr);
    // While the closed dialog fades, its afterimage lies at the middle of the screen and catches
    // the touch that would otherwise reach the menu.
    EXPECT_EQ(UnderFinger::At(Screen::Size() / 2), &World::Find<Afterimage>()->Owner());
    // Opening again has to clear the afterimage, or it would lie about while the real panel is
    // back.
    dialog->OpenDialog(); // at once again
    World::Step();
    EXPECT_EQ(World::Find<Afterimage>(), nullptr);
    dialog->CloseDialog();
    World::Steps(20);
    EXPECT_EQ(World::Find<Afterimage>(), nullptr);
    dialog->OpenDialog();
    World::Step();
    dialog->DestroyDialog(true); // also one that is gone at once
    World::Step();
    // Something must still catch the touch although the dialog itself has been destroyed.
    EXPECT_NE(UnderFinger::At(Screen::Size() / 2), nullptr);
    World::Steps(20);
    EXPECT_EQ(World::Find<Afterimage>(), nullptr);
}

TEST_F(DialogsTest, ClosingTheLostConnectionEndsItsSearch) {
    FakeCloud& cloud = FakeCloud::Make();
    // Only the address matters: it serves as the source that the search is started and stopped
    // for.
    const int feed = 0;
    auto* dialog =
        Instantiate(*Assets::Template<InternetConnectionLostDialogController>("Dialogs/ConnectionLost"));
    dialog->OpenDialog(&feed);
    TapOn("Panel/Close");
    EXPECT_EQ(cloud.stoppedCheck, &feed);
    EXPECT_FALSE(dialog->IsDialogShowing());
}

TEST_F(DialogsTest, TheMenuKnowsItsHomePage) {
    MainMenuInputController& menu = *MainMenuInputController::Instance();
    EXPECT_TRUE(menu.IsMainMenuOnHomePage());
    pages->GoToPage(0);
    EXPECT_FALSE(menu.IsMainMenuOnHomePage());
    menu.GoToHomePageImmediate();
    EXPECT_EQ(menu.GetCurrentPageName(), "page2");
    // Renamed so that the name tells which controller is the instance once a second one has been
    // made.
    pages->Owner().SetName("first");
    Make(R"({ "name": "second", "components": { "MainMenuInputController": {} } })");
    EXPECT_EQ(MainMenuInputController::Instance()->Name(), "first");
}

TEST(MultiTabPageController, ShowsOneTab) {
    const SceneObject* page =
        Make(R"({ "name": "page", "components": { "Canvas": {}, "CanvasGroup": {}, "MultiTabPageController": {
        "_firstActiveTabIndex": 1, "_tabPagesCanvasGroups": ["a", "b"] } }, "children": [
        { "name": "a", "components": { "CanvasGroup": {} } }, { "name": "b", "components": { "CanvasGroup": {} } } ] })");
    MultiTabPageController* tabs = page->GetComponent<MultiTabPageController>();
    // A tab counts as shown only if it is both opaque and touchable, so one that is invisible but
    // still catches touches fails the check.
    const auto shown = [page](const char* name) {
        const CanvasGroup* tab = page->FindChild(name)->GetComponent<CanvasGroup>();
        return tab->Alpha() == 1 && tab->BlocksTouches();
    };
    EXPECT_TRUE(!shown("a") && shown("b"));
    tabs->SwitchTabs(0);
    EXPECT_TRUE(shown("a") && !shown("b"));
    tabs->DisablePageInput();
    EXPECT_FALSE(tabs->IsInputEnabled());
    // Hiding the page switches off its canvas, not its object.
    tabs->HidePage();
    EXPECT_FALSE(page->GetComponent<Canvas>()->IsEnabled());
}

TEST_F(DialogsTest, WhoListensToTheCloseButtonDecidesAlsoForATapBeside) {
    auto* dialog = Instantiate(*Assets::Template<BasePopupDialogController>("Dialogs/ConnectionLost"));
    Button* close = dialog->Owner().FindChild("Panel/Close")->GetComponent<Button>();
    Button* dim = dialog->Owner().FindChild("Dim")->GetComponent<Button>();
    int refused = 0;
    // Adds 1 only if the dialog is still open at that moment. The sum of 2 therefore shows that
    // the first click did not close it and that the tap beside reached the same listener.
    const ListenerId listener = close->click.Add([&] { refused += dialog->IsDialogShowing(); });
    dialog->OpenDialog();
    close->Click();
    dim->Click();
    EXPECT_EQ(refused, 2);

    close->click.Remove(listener);
    // With the close button inactive a tap beside does nothing; once it is active again and has no
    // extra listener, the tap closes the dialog.
    close->Owner().SetActive(false);
    dim->Click();
    EXPECT_TRUE(dialog->IsDialogShowing());
    close->Owner().SetActive(true);
    dim->Click();
    EXPECT_FALSE(dialog->IsDialogShowing());
}

TEST_F(DialogsTest, APanelIsAsHighAsItsRowsAndAtMostAsItWasMade) {
    SceneObject* dialog = Make(R"({ "name": "Dialog", "components": { "Canvas": {} }, "children": [
        { "name": "Panel", "rect": { "size": [900, 1300] }, "components": { "PanelFitter": {} }, "children": [
            { "template": "Buttons/ScrollList", "rect": { "anchor": "stretch", "margins": [0, 100, 0, 100] } } ] } ] })");
    const SceneObject& panel = *dialog->FindChild("Panel");
    SceneObject* content = panel.GetComponentInChildren<ScrollView>()->Content();
    // One row needs 348 and each further one 114, its own 100 and a gap of 14: three rows make 348
    // + 2 * 114 = 576. Twenty would need 2514 and are held at the 1300 the panel was made with.
    // Two rows come last to show that the panel also shrinks again.
    for (const auto& [rows, height] : {std::pair{1, 348}, {3, 576}, {20, 1300}, {2, 462}}) {
        content->DestroyChildren();
        for (int i = 0; i < rows; i++)
            SceneObject::Create("Row", content)->MakeRect().SetSizeDelta({800, 100});
        // The height is read after a step, when the new rows have been laid out.
        World::Step();
        EXPECT_EQ(panel.GetRect()->Size().y, height);
    }
}
