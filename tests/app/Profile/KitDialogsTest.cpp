/*
 * Opens the profile dialogs on their own, outside the pages that normally lead to them, and drives
 * them through the fixture's taps and expectations. Two small subclasses fill in what the base
 * dialogs leave to them, and templates added from text bind their fields to parts of a plain
 * question dialog. Answers that a server would give are set by the tests, through a static status
 * or a callback, so each outcome can be played in turn.
 */
#include "app/Profile/Kit/AccountDeletionDialogController.h"
#include "app/Profile/Kit/ChangeNameDialogController.h"
#include "app/Profile/Kit/ProfileDialogs.h"
#include "app/Profile/ProfileAvatar.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Journeys/Sight.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/UI/Widgets/TextField.h"
#include "player/Profile/ProfileService.h"
#include "tests/app/GameFixture.h"

namespace Snorb {

// Fills in the least that the base dialog asks for: one line of statistics, made from the template
// bound in the test's JSON, and no avatar.
class PlainProfileDialog : public ProfileDialogController {
    DESCRIBED(PlainProfileDialog, ProfileDialogController)
    void SetUpStats() override {
        Instantiate(*_profileStatTemplate, _profileStatLines[0].Get())->Init(nullptr, "Wins", "3");
    }
    void SetUpAvatar() override {}
};
DESCRIBE(PlainProfileDialog) {}

// An editor with 20 avatars, of which number 15 is the chosen one. Picking an avatar reports a
// change through ToggleChangeMade, and that is what makes saving possible.
class PlainProfileEditor : public EditProfileDialogController {
    DESCRIBED(PlainProfileEditor, EditProfileDialogController)
    void OnEditUsernameClick() override {}
    void SetUpAvatar() override {}
    void SetUpAvatarSelection() override {
        for (int index = 0; index < 20; index++) {
            ProfileAvatar* avatar =
                _profileAvatars.emplace_back(Instantiate(*_avatarTemplate, _avatarContentParent.Get()));
            avatar->Owner().SetName("Avatar" + std::to_string(index));
            avatar->Init("", nullptr, index == 15, [this](ProfileAvatar&) { ToggleChangeMade(true); }, false);
        }
        // Stands after the loop because it needs avatar 15, and the list has its full length only
        // then.
        FocusViewOnAvatar(_profileAvatars[15]);
    }
};
DESCRIBE(PlainProfileEditor) {}

namespace {

class KitDialogs : public GameFixture {
protected:
    KitDialogs() { EnterMenu(game, 5); }

    template <class T>
    static T& Make(std::string_view path) {
        return *Instantiate(*Assets::Template<T>(path));
    }
    void Write(std::string_view field, std::string text) {
        game.Wait(field).GetComponent<TextField>()->SetText(std::move(text));
        // Gives the dialog time to judge the new text before a test looks at its status or its
        // button.
        game.Steps(40);
    }
};

}

TEST_F(KitDialogs, OnlyADeletionThatSucceededSaysSo) {
    using Dialog = AccountDeletionDialogController;
    using enum Dialog::DeletionStatus;
    // The status is static and outlives a dialog. The one opened next must not take this old value
    // for its own progress.
    Dialog::SetStatus(IN_PROGRESS); // left over from an earlier run
    int deletions = 0;
    Make<Dialog>("Profile/Kit/Deletion").OnOpen([&] { deletions++; });
    // The word must match exactly: small letters are refused, and so is a trailing space.
    for (const std::string word : {"delete", "DELETE ", "DELETE"}) {
        Write("Deletion/Word", word);
        EXPECT_EQ(game.CanTap("Deletion/Delete"), word == "DELETE");
    }
    Play("tap Deletion/Delete\nwait Waiting");
    // Back to NONE means that the attempt came to nothing. The button must work again, and its
    // second tap brings the count to 2.
    Dialog::SetStatus(NONE);
    Play("tap Deletion/Delete\nwait Waiting");
    Dialog::SetStatus(SUCCESS);
    Play("wait Deleted\nrestart");
    EXPECT_EQ(deletions, 2);
    EXPECT_FALSE(DeviceStore::Has("Match3LevelsCompleted"));
}

TEST_F(KitDialogs, ANameIsJudgedHereAndThenByTheServer) {
    using Code = CloudServiceHandler::StatusCode;
    // Captured by reference below, so a new value here changes what the next request is told.
    Code answer = Code::OTHER;
    auto& dialog = Make<ChangeNameDialogController>("Profile/Kit/Name");
    // Returns a task that is already completed, so the dialog has its answer as soon as it asks.
    const auto send = [&](std::string) {
        TaskSource<Code> source;
        source.SetResult(answer);
        return source.GetTask();
    };
    dialog.OnOpen(ChangeNameDialogController::ChangeNameDialogContext::CHANGE_NAME, send, "Pimlico", false);
    // Blank, too short, the present name with a space behind it, and a bad word. The dialog turns
    // these down by itself, as the button cannot be tapped and the callback is not reached.
    const std::pair<const char*, const char*> refused[] = {
        {"   ", "Sorry*"}, {"Pim", "Name must*"}, {"Pimlico ", "That is your*"}, {"big ass", "Sorry*"}};
    for (const auto& [name, status] : refused) {
        Write("UserName/Name", name);
        game.Expect("UserName/Status", status);
        EXPECT_FALSE(game.CanTap("UserName/Change")) << name;
    }
    Write("UserName/Name", "Sipsy");
    // After a failed connection the same name may be sent again, which the next lines do. A name
    // that is taken locks the button until the text changes, hence Sipsy2 for the success.
    Play("tap UserName/Change\nexpect UserName/Status Connection not found");
    answer = Code::FAIL;
    Play("tap UserName/Change\nexpect UserName/Status Username is taken");
    EXPECT_FALSE(game.CanTap("UserName/Change"));
    answer = Code::SUCCESS;
    Write("UserName/Name", "Sipsy2");
    game.Tap("UserName/Change");
    EXPECT_FALSE(dialog.IsDialogShowing());
}

TEST_F(KitDialogs, AProfileIsShownEditedAndLeft) {
    // These templates exist for this test alone. They reuse the question dialog, and in the second
    // its Close button becomes the save button and calls Save.
    Assets::AddFile(
        "templates/Shown.json",
        R"({ "name": "Shown", "template": "Dialogs/Question", "components": { "PlainProfileDialog": {
        "_dateJoinedText": "Header/Label", "_profileStatTemplate": "template:Profile/Stat", "_profileStatLines": ["Panel"] } } })");
    Assets::AddFile(
        "templates/Edited.json",
        R"({ "name": "Edited", "template": "Dialogs/Question", "components": { "PlainProfileEditor": {
        "_usernameText": "Header/Label", "_saveButton": "Close", "_avatarTemplate": "template:Profile/Avatar",
        "_avatarContentParent": "Content", "_avatarScrollRect": "ScrollList" } },
        "set": { "Close.on": { "click": "PlainProfileEditor.Save" } }, "into": "Panel", "children": [{ "template": "Buttons/ScrollList" }] })");
    Make<PlainProfileDialog>("Shown").OpenDialog();
    Play("expect Shown/Header 01/2026\nexpect ProfileStatComponent_Wins 3\ntap Shown/Close");

    Make<PlainProfileEditor>("Edited").OpenDialog();
    game.Expect("Edited/Header", ProfileService::OwnUserName());
    // Tapping the avatar that is already chosen is no change, so there is still nothing to save.
    // Avatar16 is one, and saving it closes the editor.
    game.Tap("Avatar15"); // chosen already
    EXPECT_FALSE(game.CanTap("Edited/Close"));
    Play("tap Avatar16\ntap Edited/Close\ngone Avatar16");

    auto& question = Make<QuitEditingProfileDialogController>("Profile/Kit/QuitEditing");
    int saves = 0;
    question.OnSaveAction = [&] { saves++; };
    // The action is set once, before both rounds. The first Save uses it up, so the second finds
    // none and the count stays at 1.
    for (int times = 0; times < 2; times++) {
        question.OpenDialog();
        game.Tap("QuitEditing/Save");
    }
    EXPECT_EQ(saves, 1);
}

}
