/*
 * Changes the player's name and avatar while requests overlap, fail, get lost or meet a change
 * made on another computer, and compares what the game shows with what the built-in server holds.
 * The tests call the profile service directly, play through the dialogs, or write to the server's
 * database behind the game's back. The last one feeds a thousand odd profiles to the profile
 * dialog and measures whether the texts stay within their frames.
 */
#include "app/Navigation/FeedDialogs.h"
#include "app/Profile/ChangeNameDialog.h"
#include "common/Values/TextUtility.h"
#include "engine/Core/Random.h"
#include "engine/Text/Format.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "local/Server/BuiltInServer.h"
#include "local/Server/PlayerCalls.h"
#include "local/Server/Population.h"
#include "player/Profile/ProfileService.h"
#include "server_client/Handler/NakamaHandler.h"
#include "tests/app/GameFixture.h"

namespace Snorb {

namespace {

class Profiles : public GameFixture {
protected:
    Profiles() { EnterMenu(game, 12); }

    static ProfileService& Own() { return Service<ProfileService>(); }
    // Writes straight into the server's database, so the running game gets no word of it, just as
    // if another device had done it.
    static void RenameElsewhere(const std::string& name) {
        Local::BuiltInServer::Running().GetRealm().db.Run("UPDATE users SET display_name = ? WHERE id = ?",
                                                          {name, ProfileService::OwnPlayerId()});
    }
};

}

TEST_F(Profiles, ChangesThatOverlapDoNotUndoEachOther) {
    // These four go out without waiting for one another. Of the two avatars the later must win,
    // and the refused name must not take the accepted one along when it is undone.
    const auto taken = Own().SetDisplayName("Pimlico");
    Own().SetAvatarName("Radlet");
    Own().SetAvatarName("Sipsy");
    const auto refused = Own().SetDisplayName(std::string(300, 'x'));
    // Waits for the last request alone. The first result is read right after, so it has to be
    // there by then.
    game.Until("all are answered", [&] { return !refused.IsRunning(); });
    EXPECT_EQ(taken.Result(), ProfileService::StatusCode::SUCCESS);
    EXPECT_EQ(refused.Result(), ProfileService::StatusCode::FAIL);
    // After the restart the values no longer rest on what the old session had in memory.
    Play("restart\nmenu");
    EXPECT_EQ(ProfileService::OwnName(), "Pimlico");
    EXPECT_EQ(Own().OwnAvatarName(), "Sipsy");

    // His other computer has given him a new name since this one has looked.
    RenameElsewhere("Pimpernel");
    // This game still knows him as Pimlico. If the avatar were sent along with the whole old
    // profile, the new name on the server would be overwritten.
    Own().SetAvatarName("Radlet");
    game.Until("the avatar is sent",
               [] { return QuorNakama::NakamaHandler::Instance()->GetAvatarURL() == "Radlet"; });
    EXPECT_EQ(ProfileService::OwnName(), "Pimpernel");
}

TEST_F(Profiles, ANameThatTheServerHasTakenIsHisThoughItAnsweredWithAnError) {
    // The server carries out the change but answers the first request on this path with an error.
    // The client must find out what really happened before it reports a failure.
    game.AddSettings(R"({"local": {"server": {"only": "/v2/account", "failAnswers": 1}}})");
    const auto taken = Own().SetDisplayName("Pimlico");
    game.Until("it is answered", [&] { return !taken.IsRunning(); });
    EXPECT_EQ(taken.Result(), ProfileService::StatusCode::SUCCESS);
    EXPECT_EQ(ProfileService::OwnName(), "Pimlico");
}

TEST_F(Profiles, AnOpenGameHearsOfTheNameThatAnotherComputerHasGivenHim) {
    RenameElsewhere("Pimpernel");
    // No restart here: the game has to ask again by itself during these steps.
    Play("steps 1900\ntap Tabs/Home\nsteps 60\ntap TopBar/Profile\nexpect Player/Name Pimpernel");
}

TEST_F(Profiles, AnAvatarChosenWithoutAConnectionIsSentLater) {
    Play(R"(allow akama
        settings { "local": { "server": { "offline": true } } })");
    Own().SetAvatarName("Radlet");
    // A kill, unlike an orderly end, leaves no last chance to save. The choice must already be on
    // the device, together with the knowledge that it is still to be sent.
    Play("steps 60\nkill\nmenu");
    EXPECT_EQ(Own().OwnAvatarName(), "Radlet");
    Play(R"(settings { "local": { "server": { "offline": false } } })");
    game.Until("the server has it",
               [] { return QuorNakama::NakamaHandler::Instance()->GetAvatarURL() == "Radlet"; });
}

TEST_F(Profiles, OnlyANameThatHasBeenCheckedCanBeSent) {
    Play("tap TopBar/Profile\ntap Player/Portrait\ntap EditProfile/Rename");
    const Button& submit = *game.Wait("ChangeName/Submit").GetComponent<Button>();
    auto& dialog = *World::Find<ChangeNameDialog>();
    // Without its space "Jo " is too short. Length is counted in letters and not in bytes: the row
    // of Å takes more bytes than SixteenLettersXX and yet is accepted.
    const std::pair<std::string, bool> cases[] = {
        {"Jo ", false}, {"Zoë", true}, {"ÅÅÅÅÅÅÅÅÅÅÅÅÅÅÅ", true}, {"SixteenLettersXX", false}, {"Pim", true}};
    for (const auto& [name, isGood] : cases) {
        dialog.OnValueChanged(name);
        game.Steps(3);
        EXPECT_EQ(submit.IsInteractable(), isGood) << name;
    }
    dialog.OnValueChanged("Big A55");
    // The verdict belongs to Pim while the field holds Big A55, so it must not unlock the button.
    dialog.CheckName("Pim", false); // late, and for another text
    EXPECT_FALSE(submit.IsInteractable());
    // Called directly, past the locked button, to show that the dialog itself also refuses a name
    // without a verdict.
    dialog.OnSubmit();
    game.Steps(60);
    EXPECT_NE(ProfileService::OwnName(), "Big A55");
}

TEST_F(Profiles, AbsurdOnesStayInTheirFrame) {
    game.Allow("");
    // A thousand rounds would take long if each waited for a delayed server.
    game.AddSettings(R"({"local": {"server": {"delayMs": 0}}})");
    const LogCapture quiet;
    // A fixed seed gives the same names in each run, so a failure can be repeated.
    RandomSource random(5);
    const auto pick = [&](std::vector<std::string> values) {
        // Relies on Range leaving out its upper bound, as the size itself is no valid index.
        return values[size_t(random.Range(0, int(values.size())))];
    };
    Local::Database& server = Local::BuiltInServer::Running().GetRealm().db;
    const std::string id = Local::Population::Table().players.front().Id();

    for (int count = 0; count < 1000; count++) {
        // The number in front makes each name differ from the one before. Otherwise the wait below
        // could be satisfied by a label from the previous round.
        std::string name = ToText(count) + "..";
        for (int left = random.Range(0, 8); left > 0; left--)
            name += pick(
                {"<size=900>", "<sprite=9>", "</b>", "{0}", "\n", "\u202E", "語", std::string(600, 'W')});
        server.Run("UPDATE users SET display_name = ?, avatar_url = ? WHERE id = ?",
                   {name, pick({"", "../nobody", "SIPSY", std::string(500, 'x')}), id});
        // The scores reach to both ends of 32 bits and beyond, hence the conversion to a long
        // long.
        Local::PlayerCalls::PutProfile(server, id,
                                       std::stoll(pick({"0", "-2147483648", "2147483647", "99999999999"})));
        FeedDialogs::Instance()->InstantiatePlayerProfileDialog(id);

        const std::string shown = TextUtility::ShownName(name, SnorbUser::MaxDisplayNameLength);
        const Text& label = *game.Wait("PlayerProfile/Name").GetComponent<Text>();
        game.Until("the name has come", [&] { return label.GetText() == shown; });
        // One unit is allowed for rounding. The label is measured against its own frame, after the
        // markup and the long runs have taken effect.
        ASSERT_LE(label.Bounds().width, label.Owner().GetRect()->Size().x + 1) << name;
        ASSERT_LE(label.Bounds().height, label.Owner().GetRect()->Size().y + 1) << name;
        // Unknown, empty and overlong avatar names must still lead to some picture.
        ASSERT_NE(game.Wait("PlayerProfile/Portrait/Picture").GetComponent<Image>()->GetSprite(), nullptr);
    }
}

}
