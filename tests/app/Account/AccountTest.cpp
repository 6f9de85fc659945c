/*
 * Plays the account pages in the running game: settings, signing in and out, a refused link,
 * deletion and the request for a rating. The scripts given to Play press the buttons, and their
 * settings lines make the simulated provider, server or device slow, offline or unwilling. The
 * EXPECT lines then ask the game's services whether what the player saw is also what was kept.
 */
#include "app/Account/AccountDeletion.h"
#include "app/Account/GooglePlayGamesHandler.h"
#include "app/Menu/Popups/AppReviewController.h"
#include "app/Notifications/LocalNotificationService.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Sound/SoundManager.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Digest.h"
#include "player/Save/PKXProgressionHandler.h"
#include "server_client/Handler/NakamaHandler.h"
#include "tests/app/GameFixture.h"
#include "tests/engine/Net/Network.h"

using namespace Snorb;

namespace {

class Account : public GameFixture {
protected:
    // Stops once the button is pressed, so that a test can decide what happens at the provider's
    // prompt.
    void SignIn() {
        Play(R"(
            tap TopBar/Settings
            tap SettingsDialog/SaveProgress
            tap Games/SignIn)");
    }
    // Returns when the notice has gone, so the next script finds the page free.
    void PlaySignedIn() {
        EnterMenu(game, 5);
        SignIn();
        Play(R"(
            tap SignInPrompt/Confirm
            wait SignedIn
            gone SignedIn)");
    }
};

}

TEST_F(Account, WhoCopiesHisNumberIsTold) {
    EnterMenu(game, 5);
    Play(R"(
        tap TopBar/Settings
        tap SettingsDialog/Id
        expect TextToast/Message Your player number is copied.)");
}

TEST_F(Account, EachSwitchTurnsWhatItNamesAndNothingElse) {
    EnterMenu(game, 5);
    const SoundManager& sound = *SoundManager::Instance();
    // Asks the services and not the switches, so a switch that moves without effect is noticed.
    const auto states = [&sound] {
        return std::map<std::string, bool>{{"Music", sound.IsMusicOn()},
                                           {"Sounds", sound.IsSoundEffectsOn()},
                                           {"Vibration", sound.IsHapticsOn()},
                                           {"Hints", PKXProgressionHandler::Instance()->GetHintsEnabled()},
                                           {"Reminders", LocalNotificationService::NotificationsEnabled()}};
    };
    for (const auto& [name, unused] : states()) {
        // The second round turns it back, which tests both directions and leaves the next switch
        // the state that the first one found.
        for (int time = 0; time < 2; time++) {
            // Taken afresh before the tap. Comparing the whole map afterwards also shows a switch
            // that changes a neighbour.
            auto expected = states();
            expected[name] = !expected[name];
            Play("tap TopBar/Settings\ntap " + name + "/Switch\nsteps 30\ntap SettingsDialog/Close");
            EXPECT_EQ(states(), expected) << name;
        }
    }
}

TEST_F(Account, ASignInOutlastsARestartAndCanBeTakenBack) {
    PlaySignedIn();
    Play("restart");
    // The restarted game has to be caught while it is asking; the hour passes after that.
    game.Until("the start asks the provider", [] {
        return GooglePlayGamesHandler::Instance() && GooglePlayGamesHandler::Instance()->IsAuthenticating();
    });
    Play(R"(
        pass 1h
        menu)");
    EXPECT_TRUE(GooglePlayGamesHandler::IsGoogleAuth());
    // The coins are set before he signs out, so the last line shows that leaving the account
    // doesn't take the progress with it.
    Play(R"(
        pass 40d
        menu
        coins 7777
        tap TopBar/Settings
        expect SettingsDialog/SaveProgress Your account
        tap SettingsDialog/SaveProgress
        expect Panel/Message You are signed in. Your progress is saved whenever you are online!
        expect SaveProgress/Id ID: *
        tap Games/SignOut
        tap Question/Confirm
        wait SignedOut
        gone SignedOut
        menu
        expect Bar/Coins 7,777)");
    EXPECT_FALSE(GooglePlayGamesHandler::IsGoogleAuth());
}

TEST_F(Account, AProviderThatWasAskedWithoutAConnectionHasForgottenNobody) {
    PlaySignedIn();
    Play(R"(
        settings {"local": {"device": {"offline": true}}}
        restart)");
    // The connection must stay away until the start has finished without it; otherwise the
    // provider could still be asked in time.
    game.Until("the start has found no server", [] {
        return CloudServiceHandler::Instance() && CloudServiceHandler::Instance()->Initialized();
    });
    // The steps give a wrong notice time to appear once the connection is back.
    Play(R"(
        settings {"local": {"device": {"offline": false}}}
        steps 300)");
    EXPECT_FALSE(game.Sees("Revoked"));
    EXPECT_TRUE(game.Sees("Play"));
}

TEST_F(Account, WhomASlowServerStillLetsInIsNotToldThatHeIsSignedOut) {
    PlaySignedIn();
    Play(R"(
        settings {"local": {"signIn": {"outcome": "Refuse"}, "server": {"delayMs": 3000}}}
        restart
        wait Play)");
    // Makes sure that the case is the intended one: with an answer delayed by 3 seconds, the menu
    // is there before the session.
    EXPECT_FALSE(NakamaHandler::HasSession());
    // Looks after each step, since a notice that comes and goes would escape a single look at the
    // end. The session checked afterwards proves that the server's answer fell into this time.
    for (int i = 0; i < 1200; i++) {
        game.Steps(1);
        ASSERT_FALSE(game.Sees("Revoked"));
    }
    EXPECT_TRUE(NakamaHandler::HasSession());
}

TEST_F(Account, ALinkThatTheServerRefusesLeavesTheWayInAsItWas) {
    // With BadCode the provider lets him in, but the server refuses what it handed out.
    Play(R"(
        settings { "local": { "signIn": { "outcome": "BadCode" } } }
        player 5
        menu)");
    // Without its first letter the word fits both "Google" and "google".
    game.Allow("oogle");
    SignIn();
    // The delay keeps the second try open long enough for Waiting to be seen. Level 6 at the end
    // is the next one after the 5 that he has won, so the failed link cost him nothing.
    Play(R"(
        tap SignInPrompt/Confirm
        wait Failed
        settings { "local": { "server": { "delayMs": 1500 } } }
        tap Failed/Retry
        steps 330
        wait Waiting
        settings { "local": { "server": { "delayMs": 0 } } }
        wait Failed
        restart
        menu
        expect Play Level 6)");
    // Asked after a restart, so it also covers what was stored on the device.
    EXPECT_FALSE(GooglePlayGamesHandler::IsGoogleAuth());

    // Nor does another provider's link pass for it.
    Play(R"(
        settings { "local": { "signIn": { "outcome": "Succeed" } } }
        tap TopBar/Settings
        tap SettingsDialog/SaveProgress
        tap Network/SignIn
        tap SignInPrompt/Confirm
        wait SignedIn
        gone SignedIn
        menu)");
    SignIn();
    Play(R"(
        wait SignedIn
        gone SignedIn
        menu
        expect Play Level 6)");
}

TEST_F(Account, IsNotDeletedWhileAnalyticsRefusesToForgetIt) {
    RecordingServer analytics;
    // The analytics server refuses the deletion, and the game must then keep the account: after
    // the restart he still stands at level 6.
    analytics.answer = {403};
    game.AddSettings(R"({ "analytics": { "appId": "game", "appSecret": "hush", "deletionEndpoint": ")" +
                     analytics.listener.Address() + R"(" } })");
    Play(R"(
        allow Failed to delete Zorvath user data: HTTP 403
        player 5
        menu
        tap TopBar/Settings
        tap SettingsDialog/Delete
        tap DeleteAccount/Word
        type DELETE
        tap DeleteAccount/Confirm
        wait TextToast/Message
        restart
        menu
        expect Play Level 6)");
    // One request in all, also after the restart. It has to be an ASSERT, because the next line
    // reads the first element.
    ASSERT_EQ(analytics.requests.size(), 1u);
    const HttpRequest& request = analytics.requests[0];
    EXPECT_TRUE(request.body.starts_with("app=game&userId="));
    // The signature covers the body exactly as sent, with the app's secret appended. A change in
    // the order or the escaping of the fields changes it.
    EXPECT_EQ(request.Header("x-auth"), HmacSha256("hush", request.body + "hush"));
}

TEST_F(Account, TheRatingWaitsForTheLevelsResult) {
    MakePlayer(30);
    // Without this the game could take the question as asked already, and the test would wait for
    // nothing.
    DeviceStore::Delete(AppReviewController::HAS_SEEN_REVIEW_PLAYERPREF_KEY);
    Play("menu\ntap Play\nwin");
    // The condition runs again and again while the game goes on, so the check inside it covers the
    // whole time before the result.
    game.Until("the result is there", [&] {
        EXPECT_FALSE(game.Sees("ReviewPrompt"));
        return game.Sees("LevelComplete/Continue");
    });
    Play("tap ReviewPrompt/Cancel\ntap LevelComplete/Continue\nmenu");
}

TEST_F(Account, TheRatingIsAskedForOnceFromItsLevelOn) {
    MakePlayer(28);
    DeviceStore::Delete(AppReviewController::HAS_SEEN_REVIEW_PLAYERPREF_KEY);
    WaitForMenu(game);
    // The first round has 28 levels, too few. The second has 29 and is asked. The third has 29
    // again, but he has seen the question by then.
    for (const bool isAsked : {false, true, false}) {
        // The first pair of parentheses fetches the event and the second raises it, so no level
        // has to be played.
        PKXProgressionHandler::OnLevelCleared()();
        game.Steps(90);
        ASSERT_EQ(game.Sees("ReviewPrompt/Cancel"), isAsked);
        if (isAsked) Play("tap ReviewPrompt/Cancel\ngone ReviewPrompt/Cancel");
        PKXProgressionHandler::Instance()->SetLevelsCompleted("Match3", 29);
    }
}
