/*
 * Plays signing in and out with three providers, running the same tests for each by way of a
 * parameter. SignInProviders uses one device, TwoDevices makes two that share a server, and
 * PhoneSignIn covers what happens when Apple no longer vouches for the player. The usual measure
 * is SignInSteps::Account()->AuthType(): the provider's type while he is signed in, DEVICE once he
 * is not.
 */
#include "common/SignIn/SignInProviders.h"
#include "app/Account/AppleHandler.h"
#include "app/Account/SignInSteps.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "engine/Store/Credentials.h"
#include "engine/Text/Format.h"
#include "player/Profile/ProfileService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "tests/app/GameFixture.h"

#include <fstream>

namespace Snorb {

namespace {

// The row is the provider's name on the page, and NameOfRow makes it the end of the test's name as
// well. GoogleTest wants those names unique and made of letters, digits and underscores.
struct Provider {
    const char* row;
    AuthTypes type;
};

// Has to start in the menu, and doesn't wait for what the button sets off.
void Press(Driver& game, const char* row, const char* button) {
    game.Tap("TopBar/Settings");
    game.Tap("SettingsDialog/SaveProgress");
    game.Tap(Format("{0}/{1}", row, button));
}

class SignInProviders : public GameFixture, public testing::WithParamInterface<Provider> {};
// Has no game of its own, unlike SignInProviders, because its test starts one per device.
class TwoDevices : public testing::TestWithParam<Provider> {};
using PhoneSignIn = GameFixture;

const Provider Games{"Games", AuthTypes::GOOGLE}, Phone{"Phone", AuthTypes::APPLE},
    Network{"Network", AuthTypes::FACEBOOK};
const auto NameOfRow = [](const auto& info) { return info.param.row; };

}

TEST_P(SignInProviders, ASignInOutlastsARestartAndCanBeTakenBack) {
    EnterMenu(game, 5);
    SignIn(game, GetParam().row);
    // The restart leaves just what was stored, so the check doesn't rest on what the running game
    // remembers. The one after signing out does the same for the way back.
    Play("restart\nmenu");
    EXPECT_EQ(SignInSteps::Account()->AuthType(), GetParam().type);
    Press(game, GetParam().row, "SignOut");
    Play("tap Question/Confirm\nwait SignedOut\ngone SignedOut\nrestart\nmenu");
    EXPECT_EQ(SignInSteps::Account()->AuthType(), AuthTypes::DEVICE);
}

TEST_P(SignInProviders, AMistakeInTheRemoteTogglesSignsNobodyOut) {
    EnterMenu(game, 5);
    SignIn(game, GetParam().row);
    const std::string file = std::string(profile.Folder()) + "/remote.json";
    // The stream is a temporary and closes at the end of the statement, so the file is complete
    // before the restart.
    std::ofstream(file) << R"({"FeatureToggles": {"AdBreak": "no"}})";
    // The doubled braces are Format's way to write single ones.
    game.AddSettings(Format(R"({{"remoteConfiguration": "{0}"}})", file));
    game.Allow("FeatureToggles");
    Play("restart\nmenu");
    EXPECT_EQ(SignInSteps::Account()->AuthType(), GetParam().type);
}

// Somebody else may want to play his own game on this computer.
TEST_P(SignInProviders, ThePlayerCanLeaveAlsoWhereHisProviderDoesNotKnowHimJustNow) {
    EnterMenu(game, 5);
    game.Allow("");
    SignIn(game, GetParam().row);
    IFacebookSignIn::Instance()->LogOut();
    Play(R"(
        settings {"local": {"device": {"offline": true}}}
        restart
        menu)");
    Press(game, GetParam().row, "SignOut"); // it does not look as if somebody had signed him out
    Play(R"(
        tap ConnectionLost/Close
        wait SaveProgress/Id
        steps 60)");
    EXPECT_FALSE(game.Sees("=ID: *"));
    game.AddSettings(R"({"local": {"device": {"offline": false}}})");
    game.Tap(Format("{0}/SignOut", GetParam().row));
    // The device is online again, but the server is not. Signing out then fails with a message and
    // he stays signed in, which is why the button can be pressed once more below.
    Play(R"(
        wait Question/Confirm
        settings {"local": {"server": {"offline": true}}}
        tap Question/Confirm
        expect TextToast/Message You could not be signed out. *
        gone Waiting
        settings {"local": {"server": {"offline": false}}})");
    game.Tap(Format("{0}/SignOut", GetParam().row));
    // Nothing that he began before the server has answered would last.
    Play(R"(
        wait Question/Confirm
        settings {"local": {"server": {"delayMs": 1000}}}
        tap Question/Confirm
        wait Waiting
        key Back
        steps 60
        wait Waiting
        wait SignedOut
        steps 30
        tap Result/OK
        steps 60)");
    EXPECT_FALSE(game.Sees("SignedOut"));
    // After the slow server's answer he is back on the device's own account.
    EXPECT_EQ(SignInSteps::Account()->AuthType(), AuthTypes::DEVICE);
}

TEST_P(SignInProviders, EveryFailureIsShownAndNothingRestartsOverIt) {
    EnterMenu(game, 5);
    game.Allow("");
    // A cancelled prompt ends in Failed, whose Retry button the later steps use.
    Press(game, GetParam().row, "SignIn");
    Play("tap SignInPrompt/Cancel\nwait Failed");
    // Who closes the page while the server is still asked has given it up: he may be on his way into a level.
    Play(R"(
        settings {"local": {"server": {"delayMs": 1000}}}
        tap Failed/Retry
        tap SignInStatus/Close
        steps 200)");
    // The late answer must not bring the page back.
    EXPECT_FALSE(game.Sees("SignInStatus"));
    game.AddSettings(R"({"local": {"server": {"delayMs": 0}}})");
    // The page was closed together with its Retry button, so this try begins at the row again.
    game.Tap(Format("{0}/SignIn", GetParam().row));
    Play("tap SignInPrompt/Cancel\nwait Failed");
    // Each round starts from the Failed of the one before, and the outcome is set before Retry so
    // that the new try meets it. Refuse fails by itself, NeverAnswer needs 3 minutes to pass, and
    // BadCode gets as far as the prompt.
    for (const std::string outcome : {"Refuse", "NeverAnswer", "BadCode"}) {
        game.AddSettings(R"({"local": {"signIn": {"outcome": ")" + outcome + R"("}}})");
        game.Tap("Failed/Retry");
        if (outcome == "NeverAnswer") Play("wait Waiting\npass 3m");
        if (outcome == "BadCode") game.Tap("SignInPrompt/Confirm");
        // Failed must still be there 200 steps later, so neither a restart nor another page may
        // replace it.
        Play("wait Failed\nsteps 200");
        EXPECT_TRUE(game.Sees("Failed")) << outcome;
    }
    // Without a connection, Retry leads to ConnectionLost and not to Failed.
    game.AddSettings(R"({"local": {"device": {"offline": true}}})");
    Play("tap Failed/Retry\nwait ConnectionLost");
    game.AddSettings(R"({"local": {"device": {"offline": false}}})");
    Play("restart\nmenu");
    EXPECT_EQ(SignInSteps::Account()->AuthType(), AuthTypes::DEVICE);
}

TEST_P(TwoDevices, TheSecondGetsTheFirstOnesProgressAlsoOnceItsProviderHasForgottenHim) {
    // Lives through both rounds, while the profile inside the loop is new in each: two devices and
    // one server.
    const ScratchProfile server;
    std::string first;
    // The first device wins 7 levels and signs in. The second wins 2, and after signing in must
    // show the first one's 7 and its player id.
    for (const int levelsWon : {7, 2}) {
        const ScratchProfile profile;
        Session session{{.profile = profile.Folder(), .headless = true, .seed = uint64_t(levelsWon)}, "Boot"};
        Driver game{session};
        // Both games get the same database file, and this is how the second one finds the first
        // one's account.
        game.AddSettings(Format(R"({{"local": {{"server": {{"file": "{0}/server.db"}}}}}})",
                                std::string(server.Folder())));
        EnterMenu(game, levelsWon);
        PKXProgressionHandler::Instance()->SaveProgression();
        SignIn(game, GetParam().row);
        // In the first round this makes the next check true by itself; it means something in the
        // second.
        if (first.empty()) first = ProfileService::OwnPlayerId();
        EXPECT_EQ(ProfileService::OwnPlayerId(), first);
        EXPECT_EQ(PKXProgressionHandler::Instance()->Match3LevelsCompleted(), 7);
        if (levelsWon == 7) continue;

        // Both providers forget him, whichever one is being tested, and the restart comes 40 days
        // later.
        IAppleSignIn::Instance()->Forget();
        IFacebookSignIn::Instance()->LogOut();
        game.Allow("");
        game.Restart(TimeSpan::FromDays(40));
        game.Tap("Result/OK"); // he is told
        WaitForMenu(game);
        if (SignInSteps::IsEnteredBy({GetParam().type})) { // whoever has begun here wants to play, too
            Press(game, GetParam().row, "SignOut");
            game.Tap("Question/Confirm");
            game.Wait("SignedOut");
            game.Gone("SignedOut");
            WaitForMenu(game);
        }
        // Signed out, the second device shows its own 2 levels again, so the 7 had not overwritten
        // them.
        EXPECT_EQ(PKXProgressionHandler::Instance()->Match3LevelsCompleted(), 2);
        // Signing in anew must lead to the old account, not to a fresh one: the same id in the
        // profile and in the cloud service, and 7 levels.
        SignIn(game, GetParam().row);
        EXPECT_EQ(ProfileService::OwnPlayerId(), first);
        EXPECT_EQ(CloudServiceHandler::Instance()->GetUserId(), first);
        EXPECT_EQ(PKXProgressionHandler::Instance()->Match3LevelsCompleted(), 7);
    }
}

INSTANTIATE_TEST_SUITE_P(, SignInProviders, testing::Values(Games, Phone, Network), NameOfRow);
INSTANTIATE_TEST_SUITE_P(, TwoDevices, testing::Values(Phone, Network), NameOfRow);

TEST_F(PhoneSignIn, AnUnknownStateEndsTheLookAndARevokedOneIsToldInTheMenu) {
    EnterMenu(game, 5);
    SignIn(game, "Phone");
    // This state says neither that the credential holds nor that it is revoked. The look must come
    // to an end all the same, and the stored token must stay.
    game.AddSettings(R"({"local": {"signIn": {"transferred": true}}})");
    Play("restart\nmenu");
    EXPECT_FALSE(AppleHandler::Instance()->IsAuthenticating());
    EXPECT_TRUE(Credentials::Get("APPLE_TOKEN_KEY"));

    game.AddSettings(R"({"local": {"signIn": {"revoked": true}}})");
    // A revoked one is told after the restart and its token is dropped, but his progress stays: 5
    // levels won, so level 6 is next.
    Play("restart\nwait Revoked\ntap Result/OK\nmenu\nexpect Play Level 6");
    EXPECT_FALSE(Credentials::Get("APPLE_TOKEN_KEY"));
}

TEST_F(PhoneSignIn, ARevokedCredentialIsForgotten) {
    EnterMenu(game, 5);
    SignIn(game, "Phone");
    // Makes sure that there is a token to lose; otherwise the check after the revocation would
    // prove nothing.
    ASSERT_TRUE(Credentials::Get("APPLE_TOKEN_KEY"));
    game.AddSettings(R"({"local": {"signIn": {"revoked": true}}})");
    // No restart this time: the credential is revoked while the game runs, and the game has to
    // notice it by itself.
    game.Wait("SignedOut");
    EXPECT_FALSE(Credentials::Get("APPLE_TOKEN_KEY"));
    EXPECT_FALSE(AppleHandler::Instance()->IsSignedIn());
    // Nothing that he began before the server has answered would last.
    Play(R"(
        settings {"local": {"server": {"delayMs": 1000}}}
        tap Result/OK
        wait Waiting
        key Back
        steps 60
        wait Waiting
        gone Waiting
        restart
        menu
        expect Play Level 6)");
    // Asked after a last restart, so the return to the device's account has been stored as well.
    EXPECT_EQ(SignInSteps::Account()->AuthType(), AuthTypes::DEVICE);
}

}
