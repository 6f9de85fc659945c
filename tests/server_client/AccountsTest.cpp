/*
 * Drives sign-in, linking, switching, sign-out and deletion of accounts through Auth() and
 * Handler(), and checks the outcome both on the device and in the server's database by SQL. Many
 * tests begin with MakeTwoAccounts, which leaves the tablet running on its own account while the
 * provider's identity belongs to ada, so that the next TryLink has to switch accounts instead of
 * linking. Start changes the computer at play, Pass lets time go by until sessions run out, and
 * Faults makes chosen requests fail. The level tells whose game is open: 30 and above is mostly
 * ada's, low numbers belong to the other computer.
 */
#include "tests/server_client/ServerFixture.h"

#include "common/SignIn/IGamesSignIn.h"
#include "engine/Scene/Scenes.h"
#include "engine/Store/Credentials.h"
#include "local/Server/Accounts.h"
#include "server_client/Calls/NakamaPublicPlayerProfile.h"
#include "server_client/Calls/SavePlayerPrefs.h"

namespace {

// The provider and the player's name together make the identity: the same pair leads to the same
// account from every computer, while "Bob" is a stranger to Ada's account.
std::string Token(AuthTypes provider, std::string_view player = "Ada") {
    return Local::Accounts::PracticeToken(provider, player);
}

// Answers at once and with success, so a Google sign-in needs no steps of its own. It takes the
// role in its constructor and therefore has to live for as long as a code may be asked for. The
// name is held as a view, so the text behind it must outlive the object.
struct Games : IGamesSignIn {
    explicit Games(std::string_view player) : _player(player) { TakeRole(); }
    bool IsAuthenticated() override { return true; }
    void Authenticate(Answer answer) override { answer(SignInStatus::Success); }
    void ManuallyAuthenticate(Answer answer) override { Authenticate(answer); }
    void RequestServerSideAccess(bool, std::function<void(std::string)> callback) override {
        callback(Token(AuthTypes::GOOGLE, _player));
    }

private:
    std::string_view _player;
};

class Accounts : public ServerFixture {
protected:
    // Whatever is neither Facebook nor Apple goes to Google, so DEVICE must not be passed here.
    // The Games object is needed for Google alone and lives until Await has returned; a test in
    // which a code is asked for later must hold one itself.
    static bool TryLink(AuthTypes provider, std::string_view player = "Ada") {
        Games games(player);
        const std::string token = Token(provider, player);
        return Await(provider == AuthTypes::FACEBOOK ? Auth().TryLinkFacebook(token, true)
                     : provider == AuthTypes::APPLE  ? Auth().TryLinkApple(token)
                                                     : Auth().TryLinkGoogle(token));
    }
    // Ada has level 30 on her phone. The tablet has an account of its own with level 2, saved later.
    void MakeTwoAccounts(AuthTypes provider) {
        Start();
        Await(Save(30));
        ada = Handler().GetUserId();
        // This identity is still free, so linking adds it to the present account and the id stays.
        // The same call from the tablet later finds it taken and switches. The assertions require
        // this helper to return void.
        ASSERT_TRUE(TryLink(provider));
        ASSERT_EQ(Handler().GetUserId(), ada);
        Start("tablet");
        // Saved after the 30, so a switch that let the newer record win would show 2 where the
        // tests expect 30.
        Await(Save(2));
        // Added after both starts, so the count begins at 0 with the tablet's own account open and
        // grows with the changes the test itself brings about.
        SavePlayerPrefs::AddClearAction(this, [this] { changes++; });
    }

    // As a server whose operator has lost everything, or one on which all have deleted their accounts.
    static void ForgetEverybody() { Server().Run("DELETE FROM users"); }

    // The id of the account with level 30. Tests that don't call MakeTwoAccounts set it themselves
    // where they need it.
    std::string ada;
    int changes = 0; // of players, that the owners of records have heard of
};

// Runs its tests once for each provider listed at INSTANTIATE_TEST_SUITE_P below; GetParam() is
// the provider of the run.
class Providers : public Accounts, public testing::WithParamInterface<AuthTypes> {};

}

TEST_P(Providers, LinkSwitchAndLogOut) {
    MakeTwoAccounts(GetParam());
    const std::string own = Handler().GetUserId();
    Save(3);
    Save(4); // still in the queue when the switch begins
    ASSERT_TRUE(TryLink(GetParam()));
    EXPECT_EQ(Handler().GetUserId(), ada);
    EXPECT_EQ(TwoRecords::Get(), 30);
    EXPECT_EQ(Auth().AuthType(), GetParam());
    // What goes to the server after the switch must count for ada: the row in cohorts would carry
    // the tablet's former id if an old session were still in use.
    Await(Handler().LeaderboardService()->RollEventLeaderboardAsync("race", {}));
    EXPECT_EQ(Server().One("SELECT user_id FROM cohorts")["user_id"], Json(ada));

    Await(Auth().LogOutOfThirdPartyServiceAsync());
    EXPECT_EQ(Handler().GetUserId(), own);
    // The 4 was queued when the switch began. It has to reach the account it was made in, neither
    // getting lost nor ending up in ada's.
    EXPECT_EQ(TwoRecords::Get(), 4);
    EXPECT_EQ(Auth().AuthType(), AuthTypes::DEVICE);
    // One change for the switch and one for the way back.
    EXPECT_EQ(changes, 2);
    EXPECT_TRUE(Auth().HasLinkedAuthType(GetParam()));
    for (const LogCapture::Line& line : log.Lines()) EXPECT_LT(line.level, LogLevel::Error) << line.text;
}

TEST_P(Providers, WhoIsForgottenByOneStaysSignedInAndFindsBackAfterAYear) {
    MakeTwoAccounts(GetParam());
    ASSERT_TRUE(TryLink(GetParam()));
    Start("tablet");
    EXPECT_EQ(Handler().GetUserId(), ada);
    Await(Save(31));

    // After a year the session can't be renewed, and this start has no token for the provider. The
    // id is then empty, but the tablet goes on showing ada's 31 and not its own account's 2.
    Pass(365 * 24 * 3600);
    Start("tablet");
    EXPECT_EQ(Handler().GetUserId(), "");
    EXPECT_EQ(TwoRecords::Get(), 31);
    // Played while signed in nowhere. The sign-in below must bring this 32 to the server, where 31
    // is stored, and not replace it with the older record.
    TwoRecords::Set(32);
    Steps(60);
    ASSERT_TRUE(TryLink(GetParam()));
    EXPECT_EQ(Handler().GetUserId(), ada);
    Await(Handler().LeaderboardService()->RollEventLeaderboardAsync("race", {}));
    Steps(10);
    EXPECT_EQ(LevelOnServer(), 32);
}

TEST_P(Providers, ALinkWhoseAnswerIsLostHasSucceeded) {
    Start();
    // The server has carried out the link by the time its answer is dropped. The client must come
    // to see that the identity is already its own and not report a failure or switch.
    Faults() = {.only = "/v2/account/link", .loseAnswers = 1};
    EXPECT_TRUE(TryLink(GetParam()));
    EXPECT_EQ(Auth().AuthType(), GetParam());
}

INSTANTIATE_TEST_SUITE_P(Accounts, Providers,
                         testing::Values(AuthTypes::FACEBOOK, AuthTypes::APPLE, AuthTypes::GOOGLE));

// In every step an answer comes that somebody waits for, also in that of the change.
TEST_F(Accounts, WhatIsAnsweredWhileTheAccountChangesIsWrittenForNobodyElse) {
    MakeTwoAccounts(AuthTypes::APPLE);
    const std::string own = DeviceStore::Account();
    int answers = 0, misplaced = 0;
    // An answer that arrives before the owners of records have been told of the change must still
    // find the tablet's own account in the store; otherwise it would be written among ada's
    // things.
    const auto ask = [&]() -> Task<void> {
        co_await NakamaPublicPlayerProfile::GetOwnProfile();
        answers++;
        misplaced += changes == 0 && DeviceStore::Account() != own;
    };
    const Task<void> asking([&]() -> Task<void> {
        // The requests are started and not awaited, so one more sets out in each step and several
        // are under way when the change comes. The loop ends by itself with the first change.
        for (; changes == 0; co_await NextFrame()) ask();
    });
    ASSERT_TRUE(TryLink(AuthTypes::APPLE));
    EXPECT_EQ(Handler().GetUserId(), ada);
    // Without a single answer the check for misplaced ones would prove nothing.
    EXPECT_GT(answers, 0);
    EXPECT_EQ(misplaced, 0);
}

TEST_F(Accounts, ADamagedIdKeepsNobodyOffline) {
    Start();
    Await(Save(30));
    const std::string own = Handler().GetUserId();
    DeviceStore::SetText("CLOUD_SAVE_OWNER", "damaged");
    Start();
    EXPECT_EQ(Handler().GetUserId(), own);
    EXPECT_EQ(TwoRecords::Get(), 30);
}

TEST_F(Accounts, ASwitchThatCannotReadTheOtherAccountChangesNothing) {
    MakeTwoAccounts(AuthTypes::APPLE);
    const std::string own = Handler().GetUserId();
    // Once with a tablet that has signed in before the attempt, once with one that started without
    // a network.
    for (const bool startsOffline : {false, true}) {
        Prepare("tablet");
        Faults().offline = startsOffline;
        Await(Handler().Initialize());
        // From here the fault strikes the storage calls alone: the sign-in to ada's account can
        // succeed, but her records can't be read. The switch has to be given up at that point,
        // with the tablet's session and type as before.
        Faults().only = "/v2/storage";
        Faults().offline = true;
        EXPECT_FALSE(TryLink(AuthTypes::APPLE));
        EXPECT_EQ(Auth().GetAuthStatus(), AuthStatus::NONE);
        EXPECT_EQ(Auth().AuthType(), AuthTypes::DEVICE);
        Faults().offline = false;
        // A different level in each round, so that the second can't pass on what the first has
        // written.
        Await(Save(startsOffline ? 4 : 3));
        EXPECT_EQ(Handler().GetUserId(), own);
        EXPECT_EQ(LevelOnServer(), startsOffline ? 4 : 3);
    }
}

// So nothing that is sent meanwhile counts for somebody else.
TEST_F(Accounts, TheServerTakesNobodyForTheOneWhoIsSigningInOrOut) {
    MakeTwoAccounts(AuthTypes::APPLE);
    // Goes step by step because Await would show just the end. The session and the stored account
    // have to change within the same step; in between, a request would be sent for one player and
    // its answer kept for the other.
    const auto follow = [](const AnyTask& change) {
        while (change.IsRunning()) {
            World::Step();
            ASSERT_EQ(Handler().Connection().Session->UserId(), DeviceStore::Account());
        }
        EXPECT_TRUE(change.IsCompleted());
    };
    follow(Auth().TryLinkApple(Token(AuthTypes::APPLE)));
    EXPECT_EQ(DeviceStore::Account(), ada);
    follow(Auth().LogOutOfThirdPartyServiceAsync());
    EXPECT_NE(DeviceStore::Account(), ada);
}

// Each way back shows the player what he has left, also without a network.
TEST_F(Accounts, EachAccountKeepsADrawerOfItsOwn) {
    MakeTwoAccounts(AuthTypes::APPLE);
    ASSERT_TRUE(TryLink(AuthTypes::APPLE));
    // A plain entry of the device, not a cloud record. It has to vanish and return together with
    // the account.
    DeviceStore::SetText("album", "ada's");
    const Task<void> leaving = Auth().LogOutOfThirdPartyServiceAsync();
    while (Auth().GetAuthStatus() != AuthStatus::LOGGING) World::Step();
    TwoRecords::Set(31); // too late to be sent
    Await(leaving);
    EXPECT_FALSE(DeviceStore::Has("album"));
    DeviceStore::SetText("album", "own");
    ASSERT_TRUE(TryLink(AuthTypes::APPLE));
    // Without a network nothing can come from the server, so the album must come from ada's drawer
    // on the tablet. The 31 was set when her sign-out had already begun, and must not be lost
    // either.
    Faults() = {.offline = true};
    Start("tablet");
    EXPECT_EQ(DeviceStore::Account(), ada);
    EXPECT_EQ(DeviceStore::GetText("album"), "ada's");
    EXPECT_EQ(TwoRecords::Get(), 31);
}

TEST_F(Accounts, WhatWasDoneRightBeforeASignOutIsThereAtTheOtherComputer) {
    MakeTwoAccounts(AuthTypes::APPLE);
    ASSERT_TRUE(TryLink(AuthTypes::APPLE));
    // As if the phone had gone from 30 to 32 meanwhile. The new version makes the copy the tablet
    // knows an outdated one.
    Server().Run("UPDATE objects SET value = json_set(value, '$.level', 32, '$.Writes.phone', 1), "
                 "version = 'phone' WHERE key = 'game' AND user_id = ?",
                 {ada});
    // Nothing waits for a save here, so the sign-out itself has to send the 31 and merge it with
    // the phone's 32.
    TwoRecords::Set(31);
    Await(Auth().LogOutOfThirdPartyServiceAsync());

    ASSERT_TRUE(TryLink(AuthTypes::APPLE));
    TwoRecords::Set(TwoRecords::Get() + 1);
    // Not awaited: the reload runs into the sign-out and must not put the server's record over the
    // level just reached.
    Data().ReloadDataAsync(); // as a new connection does
    Await(Auth().LogOutOfThirdPartyServiceAsync());
    Start();
    // 30, plus 2 from the phone, 1 from the tablet and 1 after the second sign-in. Keeping the
    // higher level instead of adding both gains would give 32 and then 33.
    EXPECT_EQ(TwoRecords::Get(), 34);
}

TEST_F(Accounts, WhoWasNeverConnectedFindsHisGameAgainAfterASignIn) {
    MakeTwoAccounts(AuthTypes::APPLE);
    Prepare("laptop");
    Faults().offline = true;
    Await(Handler().Initialize());
    TwoRecords::Set(5);
    // Still offline, but now for the device's sign-in alone. The laptop has no account yet that
    // could keep its 5, so the switch must fail loudly before ada's game takes its place.
    Faults().only = "/v2/account/authenticate/device";
    EXPECT_THROW(TryLink(AuthTypes::APPLE), ServerFailure);
    EXPECT_EQ(TwoRecords::Get(), 5);
    Faults() = {};
    ASSERT_TRUE(TryLink(AuthTypes::APPLE));
    EXPECT_EQ(TwoRecords::Get(), 30);
    Await(Auth().LogOutOfThirdPartyServiceAsync());
    // The laptop's game has been given an account of its own before the switch, and signing out
    // leads back to it.
    EXPECT_EQ(TwoRecords::Get(), 5);
}

TEST_F(Accounts, WhoSignsInAfterAnotherHasLeftGetsAnAccountOfHisOwn) {
    Start();
    Await(Save(30));
    ada = Handler().GetUserId();
    ASSERT_TRUE(TryLink(AuthTypes::APPLE));
    // Ada's account already has an Apple identity but none from Facebook. In the second round
    // Bob's could therefore be linked to hers without a conflict, which would give him her game.
    // In both he must get a new account with level 0.
    for (const AuthTypes way : {AuthTypes::APPLE, AuthTypes::FACEBOOK}) {
        Await(Auth().LogOutOfThirdPartyServiceAsync());
        EXPECT_EQ(Handler().GetUserId(), ada);
        ASSERT_TRUE(TryLink(way, "Bob"));
        EXPECT_NE(Handler().GetUserId(), ada);
        EXPECT_EQ(TwoRecords::Get(), 0);
    }

    // Shows that nothing of Bob's games has reached ada's account.
    Start("tablet");
    ASSERT_TRUE(TryLink(AuthTypes::APPLE));
    EXPECT_EQ(Handler().GetUserId(), ada);
    EXPECT_EQ(TwoRecords::Get(), 30);
}

TEST_F(Accounts, NobodyTakesThePlaceOfWhoeverAnotherComputerHasLinked) {
    Start();
    ada = Handler().GetUserId();
    ASSERT_TRUE(TryLink(AuthTypes::FACEBOOK));
    // Links Apple to ada's account straight through the client, past Handler(), so the device at
    // play isn't told. Bob's Apple identity must then neither replace Ada's nor be added to her
    // account.
    const auto client = Handler().Connection().Client();
    const auto tablet = Await(client->Authenticate(AuthTypes::FACEBOOK, Token(AuthTypes::FACEBOOK), false));
    Await(client->Link(tablet, AuthTypes::APPLE, Token(AuthTypes::APPLE), false));
    ASSERT_TRUE(TryLink(AuthTypes::APPLE, "Bob"));
    EXPECT_NE(Handler().GetUserId(), ada);
    ASSERT_TRUE(TryLink(AuthTypes::APPLE));
    EXPECT_EQ(Handler().GetUserId(), ada);
}

TEST_F(Accounts, WhatCannotBeLinkedChangesNothing) {
    Start();
    const std::string own = Handler().GetUserId();
    // Each refusal comes back as false and not as an exception, whether the token is missing, the
    // server rejects it or there is no connection. Session, type and status are compared at the
    // end, after all of them.
    EXPECT_FALSE(Await(Auth().TryLinkApple("")));
    EXPECT_TRUE(Logged("Cannot Link Apple. Token is missing"));
    EXPECT_FALSE(Await(Auth().TryLinkApple("forged")));
    EXPECT_FALSE(Await(Auth().TryLinkDevice("nobody's-device")));
    Handler().SetOnlineStatus(OnlineState::OFFLINE);
    EXPECT_FALSE(TryLink(AuthTypes::FACEBOOK));
    EXPECT_TRUE(Logged("Cannot Link Facebook. Nakama Connection not set. Internet connection: OFFLINE"));
    EXPECT_EQ(Handler().Connection().Session->UserId(), own);
    EXPECT_EQ(Auth().AuthType(), AuthTypes::DEVICE);
    EXPECT_EQ(Auth().GetAuthStatus(), AuthStatus::NONE);
}

TEST_F(Accounts, AProviderWithoutATokenFallsBackToTheDevice) {
    Start();
    const std::string own = Handler().GetUserId();
    ASSERT_TRUE(TryLink(AuthTypes::FACEBOOK) && TryLink(AuthTypes::APPLE));
    Pass(40 * 24 * 3600);
    Start();
    // Forty days outlast the session, and Facebook has no token. The phone's device id still leads
    // to the same account, because the providers were linked to it here. On a tablet that has
    // switched, it would lead to the tablet's own account instead.
    EXPECT_EQ(Handler().GetUserId(), own);
    EXPECT_EQ(Auth().AuthType(), AuthTypes::APPLE);
    EXPECT_TRUE(Logged("Cannot authenticate with Facebook because there is no access token"));

    Await(Auth().UnlinkFacebook(Token(AuthTypes::FACEBOOK)));
    EXPECT_EQ(Handler().Connection().Account->User.FacebookId, "");
    EXPECT_EQ(Auth().AuthType(), AuthTypes::DEVICE);
}

TEST_F(Accounts, ASessionThatHasRunOutIsMadeAnewWithAFreshCode) {
    MakeTwoAccounts(AuthTypes::GOOGLE);
    ASSERT_TRUE(TryLink(AuthTypes::GOOGLE));
    // The one in TryLink is gone by now, and the renewal asks for a code while the game is
    // running. Two rounds, since a code that was kept from the first would not do for the second.
    Games games("Ada");
    for (const int level : {31, 32}) {
        Pass(40 * 24 * 3600);
        Await(Save(level));
        Steps(5);
        EXPECT_EQ(Handler().GetUserId(), ada);
        EXPECT_EQ(LevelOnServer(), level);
    }
}

TEST_F(Accounts, AProviderThatFailsInTheMiddleOfARunLeadsIntoNoOtherAccount) {
    MakeTwoAccounts(AuthTypes::APPLE);
    ASSERT_TRUE(TryLink(AuthTypes::APPLE));
    Pass(40 * 24 * 3600);
    // Without a token for Apple the session can't be renewed. The call must fail rather than sign
    // in with the tablet's device id, which belongs to the other account.
    EXPECT_THROW(Await(Handler().GetUser(ada)), ServerFailure);
    Await(Save(31));
    EXPECT_EQ(DeviceStore::Account(), ada);
    EXPECT_EQ(TwoRecords::Get(), 31);

    // Once there is a token again, the steps alone must lead to a sign-in and send the 31 that was
    // saved meanwhile.
    Credentials::Set(NakamaAuthenticator::APPLE_TOKEN_KEY, Token(AuthTypes::APPLE));
    Steps(60);
    EXPECT_EQ(Handler().GetUserId(), ada);
    EXPECT_EQ(LevelOnServer(), 31);
}

TEST_F(Accounts, AStartWithoutTheProviderIsAStartOfTheSamePlayer) {
    MakeTwoAccounts(AuthTypes::APPLE);
    ASSERT_TRUE(TryLink(AuthTypes::APPLE));
    Pass(40 * 24 * 3600);
    Start("tablet");
    EXPECT_EQ(Handler().GetUserId(), "");
    // From the tablet's own store. A start that fell back to the device id would show 2.
    EXPECT_EQ(TwoRecords::Get(), 30);
    TwoRecords::Set(31);
    Steps(60);
    Auth().SetLoginData(AuthTypes::APPLE, Token(AuthTypes::APPLE));
    Steps(60);
    EXPECT_EQ(Handler().GetUserId(), ada);
    EXPECT_EQ(TwoRecords::Get(), 31);
    EXPECT_EQ(LevelOnServer(), 31);
}

TEST_F(Accounts, AProviderThatKnowsSomebodyElseByNowLeadsIntoNoOtherAccount) {
    MakeTwoAccounts(AuthTypes::APPLE);
    ASSERT_TRUE(TryLink(AuthTypes::APPLE));
    for (const char* other : {"Bob", "Bob"}) { // without an account, and with one
        Pass(40 * 24 * 3600);
        Credentials::Set(NakamaAuthenticator::APPLE_TOKEN_KEY,
                         Local::Accounts::PracticeToken(AuthTypes::APPLE, other));
        Start("tablet");
        Steps(5);
        // Whoever the provider names, the tablet keeps ada's account and her level: neither an
        // empty game of Bob's nor a mixture of both.
        EXPECT_EQ(DeviceStore::Account(), ada);
        EXPECT_EQ(TwoRecords::Get(), 30);
    }
}

TEST_F(Accounts, AnAccountThatIsGoneFromTheServerGoesOnUnderANewOne) {
    for (const AuthTypes way : {AuthTypes::DEVICE, AuthTypes::APPLE}) {
        for (const bool isOpen : {false, true}) {
            SCOPED_TRACE(Format("{0} {1}", way, isOpen));
            // A device of its own for each of the four cases, so that none finds anything left by
            // another.
            const std::string device = Format("phone-{0}-{1}", way, isOpen);
            Start(device);
            if (way == AuthTypes::APPLE) ASSERT_TRUE(TryLink(way));
            Credentials::Set(NakamaAuthenticator::APPLE_TOKEN_KEY, Token(AuthTypes::APPLE));
            Await(Save(30));
            const std::string former = Handler().GetUserId();
            ForgetEverybody();
            // Either the game starts anew and finds its account gone, or it stays open with a
            // session for an account that no longer exists. Both have to end in a new account that
            // holds the whole game.
            if (!isOpen) Start(device);
            TwoRecords::Set(31);
            Steps(10);
            EXPECT_EQ(TwoRecords::Get(), 31);
            EXPECT_EQ(LevelOnServer(), 31);
            // The other record was never changed but has to move too: 0 means it is there, whereas
            // -1 would mean there is none.
            EXPECT_EQ(LevelOnServer("extra"), 0);
            EXPECT_NE(DeviceStore::Account(), former);
            EXPECT_EQ(Handler().GetUserId(), DeviceStore::Account());
        }
    }
}

// Another computer has made it, from an earlier copy.
TEST_F(Accounts, WhatIsNewInAnOpenGameComesToTheNextAccount) {
    Start();
    ASSERT_TRUE(TryLink(AuthTypes::APPLE));
    Credentials::Set(NakamaAuthenticator::APPLE_TOKEN_KEY, Token(AuthTypes::APPLE));
    Await(Save(30));
    ForgetEverybody();
    const auto client = Handler().Connection().Client();
    const auto next = Await(client->Authenticate(AuthTypes::APPLE, Token(AuthTypes::APPLE), true));
    // Its Writes name the tablet alone, so nothing in it tells of what this device has written.
    Await(client->WriteObjects(next, {{.Collection = "records",
                                       .Key = "game",
                                       .Value = R"({"a":[1,2],"level":35,"Writes":{"tablet":7}})"}}));
    TwoRecords::Set(37);
    Steps(10);
    // The open game's own level stands. Adding both gains to 30, as for two computers at one
    // account, would make 30 + 5 + 7 = 42.
    EXPECT_EQ(TwoRecords::Get(), 37);
    EXPECT_EQ(LevelOnServer(), 37);
}

// The device and the provider have an account each there, and both are his.
TEST_F(Accounts, WhoSignsOutAndInAgainAtAServerThatHasLostEverythingPlaysOn) {
    Start();
    ASSERT_TRUE(TryLink(AuthTypes::APPLE));
    Credentials::Set(NakamaAuthenticator::APPLE_TOKEN_KEY, Token(AuthTypes::APPLE));
    Await(Save(30));
    ForgetEverybody();
    Start();
    Await(Auth().LogOutOfThirdPartyServiceAsync());
    // Saved in the device's account, while the provider's still has 30. Unlike the two accounts of
    // MakeTwoAccounts, these come from one game, so the sign-in must show 31 and the sign-out
    // after it 32.
    Await(Save(31));
    ASSERT_TRUE(TryLink(AuthTypes::APPLE));
    EXPECT_EQ(TwoRecords::Get(), 31);
    Await(Save(32));
    Await(Auth().LogOutOfThirdPartyServiceAsync());
    EXPECT_EQ(TwoRecords::Get(), 32);
    Steps(10);
    EXPECT_EQ(LevelOnServer(), 32);
}

TEST_F(Accounts, ProgressGoesAlongToAnotherServerAndBack) {
    for (const AuthTypes way : {AuthTypes::DEVICE, AuthTypes::APPLE}) {
        const std::string device = Format("phone-{0}", way);
        const auto startAt = [&](const char* server) {
            Prepare(device);
            // Another file is another server with accounts of its own. The first sign-in there
            // also loses its answer, so an account may exist of which the device hasn't heard.
            Faults().file += server;
            Faults().only = "authenticate";
            Faults().loseAnswers = 1;
            Await(Handler().Initialize());
            Steps(10);
        };
        startAt("");
        if (way == AuthTypes::APPLE) ASSERT_TRUE(TryLink(way));
        Credentials::Set(NakamaAuthenticator::APPLE_TOKEN_KEY, Token(AuthTypes::APPLE));
        int level = 30;
        // The level rises before each move. The third start, for example, returns to the first
        // server, which still has 32, with 33 from the other; the fourth brings 34 to the other,
        // which has 33. The older record must lose each time.
        for (const char* server : {"", "-other", "", "-other"}) {
            SCOPED_TRACE(Format("{0} {1}", way, server));
            Await(Save(++level));
            startAt(server);
            EXPECT_EQ(TwoRecords::Get(), level);
            EXPECT_EQ(LevelOnServer(), level);
        }
    }
}

TEST_F(Accounts, EachServerLearnsADeviceIdOfItsOwn) {
    Start();
    const std::string own = Auth().GetDeviceId();
    // Another port is enough to make another server, and no request is needed to ask for the id.
    const auto idAt = [&](int port) {
        Handler().Connection().SetClient(ServerClient::Create({"http", "example.org", port}), nullptr);
        return Auth().GetDeviceId();
    };
    EXPECT_EQ((std::set{own, idAt(1), idAt(2)}).size(), 3u);
    // The id must not be drawn anew each time it is asked for.
    EXPECT_EQ(idAt(1), idAt(1));
    // From when there was one for all: the server that knows it keeps it.
    DeviceStore::Delete(NakamaAuthenticator::DEVICE_IDS_KEY);
    EXPECT_EQ(idAt(1), own);
}

TEST_F(Accounts, ThePhonesOwnSignInMakesNoAccount) {
    Start();
    Await(Save(3));
    Credentials::Set(NakamaAuthenticator::APPLE_TOKEN_KEY, Token(AuthTypes::APPLE));
    // A token and the type are there, but nobody has linked them. The start must go on with the
    // device's account and leave no identity for Apple behind.
    Auth().SetAuthType(AuthTypes::APPLE);
    Start();
    EXPECT_EQ(TwoRecords::Get(), 3);
    EXPECT_EQ(Auth().AuthType(), AuthTypes::DEVICE);
    EXPECT_TRUE(Server().One("SELECT 1 FROM identities WHERE provider = 'apple'").IsNull());
}

TEST_F(Accounts, AProviderThatIsGoneForGoodLeavesBothCloudSavesAlone) {
    MakeTwoAccounts(AuthTypes::APPLE);
    ASSERT_TRUE(TryLink(AuthTypes::APPLE));
    Pass(3600);
    Await(Save(31));
    // Ada's account is open with 31 when the type is taken back, so the next start goes by the
    // device id. Her 31 must not be written into the tablet's account, nor its 2 or 3 into hers.
    Auth().SetAuthType(AuthTypes::DEVICE);
    Start("tablet");
    EXPECT_EQ(TwoRecords::Get(), 2);
    Await(Save(3));
    EXPECT_EQ(LevelOnServer(), 3);
    Start();
    EXPECT_EQ(TwoRecords::Get(), 31);
}

TEST_F(Accounts, AnotherDevicesIdOpensItsAccountForGood) {
    Start();
    Await(Save(30));
    const std::string id = Auth().GetDeviceId(), user = Handler().GetUserId();
    Start("tablet");
    EXPECT_TRUE(Await(Auth().TryLinkDevice(id)));
    // A second start, because the foreign id must have been stored and not just used once.
    Start("tablet");
    EXPECT_EQ(Handler().GetUserId(), user);
    EXPECT_EQ(TwoRecords::Get(), 30);
}

TEST_F(Accounts, DeletionTakesEverythingOrNothing) {
    Start();
    Await(Save(30));
    const std::string user = Handler().GetUserId();
    // Reads how many writes this device has counted in the game's record; the path is made from
    // its alias.
    const auto lastWrite = [own = "$.Writes." + DeviceId::Alias()] {
        return Server()
            .One("SELECT json_extract(value, ?) AS number FROM objects WHERE key = 'game'", {own})["number"]
            .AsInteger();
    };
    const int64_t earlier = lastWrite();
    Assets::AddFile("scenes/Scenes/DeleteAccountCleanUp.json", R"({ "objects": [] })");
    // Offline first, since that attempt must leave everything in place for the second: both
    // records and the mark that a deletion is due. Online, the records and the mark go.
    for (const bool isOffline : {true, false}) {
        Faults().offline = isOffline;
        Auth().SetAuthStatus(AuthStatus::DELETING);
        DeviceStore::SetInt("AccountDeletionStatus", 1);
        Auth().DeleteAccount();
        Steps(1);
        EXPECT_EQ(Auth().GetAuthStatus(), isOffline ? AuthStatus::NONE : AuthStatus::DELETING);
        EXPECT_EQ(DeviceStore::GetInt("AccountDeletionStatus"), isOffline ? 1 : 0);
        EXPECT_EQ(Server().All("SELECT 1 FROM objects WHERE user_id = ?", {user}).size(),
                  isOffline ? 2u : 0u);
    }
    EXPECT_FALSE(Handler().Connection().Socket()->IsConnected());
    // As on a new installation: the store is empty and the next start makes a new account without
    // records. The count of writes must nevertheless go on from where the old game ended.
    DeviceStore::DeleteAll();
    Handler().Reset();
    Await(Handler().Initialize());
    EXPECT_NE(Handler().GetUserId(), user);
    EXPECT_EQ(LevelOnServer(), -1);
    Await(Save(1));
    EXPECT_GT(lastWrite(), earlier) << "another computer would take the new game for a copy of the old one";
}

TEST_F(Accounts, DeletionEndsWhereTheAccountIsGoneAndOnlyThere) {
    Assets::AddFile("scenes/Scenes/DeleteAccountCleanUp.json", R"({ "objects": [] })");
    const struct {
        const char* what;
        std::function<void()> befalls;
        // Decides what must be left: the account stays on both sides or is gone from both. A lost
        // answer counts as gone, since the server had already deleted it.
        bool isGone;
    } cases[] = {
        {"it never arrives", [] { Faults().loseRequests = 6; }, false},
        {"another computer was first", ForgetEverybody, true},
        {"the answer is lost", [] { Faults().loseAnswers = 1; }, true},
    };
    for (const auto& [what, befalls, isGone] : cases) {
        Start(what);
        Await(Save(30));
        // Set before the mishap, which changes other fields of the same Faults, so that it strikes
        // the calls for the account.
        Faults().only = "/v2/account";
        befalls();
        Auth().SetAuthStatus(AuthStatus::DELETING);
        Auth().DeleteAccount();
        Steps(20);
        EXPECT_EQ(DeviceStore::Account().empty(), isGone) << what;
        // Counts the identities of all devices, so the order of the cases matters: the first
        // leaves its account behind, and the second clears that one away too.
        EXPECT_EQ(Server().All("SELECT 1 FROM identities").empty(), isGone) << what;
    }
}

TEST_F(Accounts, AnAccountThatCouldNotBeDeletedIsSavedAgain) {
    Start();
    Faults().offline = true;
    Auth().SetAuthStatus(AuthStatus::DELETING);
    // The saves are cancelled before the deletion. When it fails, saving has to work again, or the
    // 31 would never arrive.
    Data().CancelSaveTasks();
    Auth().DeleteAccount();
    Steps(1);

    Faults().offline = false;
    Await(Save(31));
    EXPECT_EQ(LevelOnServer(), 31);
}

TEST_F(Accounts, PlayersWhoAreAskedForAtOnceTravelTogether) {
    Start("tablet");
    const std::string bob = Handler().GetUserId();
    Start();
    ada = Handler().GetUserId();
    const auto ask = [&] {
        return std::vector{Handler().GetUser(ada), Handler().GetUser(bob), Handler().GetUser(ada)};
    };
    Faults().only = "/v2/user";
    // A single answer fails and yet all three calls throw, which shows that they travelled in one
    // request.
    Faults().failAnswers = 1;
    for (const auto& asking : ask()) EXPECT_THROW(Await(asking), ServerRefusal);

    // Asked for together with the others, the unknown id must fail for its own caller alone. The
    // others get their players in the order asked, also the one who was asked for twice.
    const auto nobody = Handler().GetUser("nobody");
    std::vector<std::string> found;
    for (const auto& asking : ask()) found.push_back(Await(asking)->Id);
    EXPECT_EQ(found, std::vector({ada, bob, ada}));
    EXPECT_THROW(Await(nobody), ServerRefusal);

    const auto late = Handler().GetUser(bob);
    Scenes::DestroyEverything();
    Steps(5);
    // Whoever waits when everything is destroyed gets neither an answer nor an exception.
    EXPECT_TRUE(late.IsRunning());
}

TEST_F(Accounts, NamesChangeOneAtATime) {
    using Status = CloudServiceHandler::StatusCode;
    Start();
    EXPECT_EQ(Await(Handler().ChangeDisplayName("Ada L")), Status::SUCCESS);
    EXPECT_EQ(Await(Handler().ChangeAvatarURL("Pim")), Status::SUCCESS);
    EXPECT_EQ(Await(Handler().ChangeUsername("ada")), Status::SUCCESS);
    EXPECT_EQ(Await(Handler().ChangeUsername("MapleMoon")), Status::FAIL);
    // The refused name has left the earlier one in place, and no change has touched the other two
    // fields.
    EXPECT_EQ(Handler().GetUsername() + Handler().GetDisplayName() + Handler().GetAvatarURL(), "adaAda LPim");
    EXPECT_EQ(Handler().Connection().Session->Username(), "ada");

    ada = Handler().GetUserId();
    Start("tablet");
    EXPECT_EQ(Await(Handler().GetDisplayName(ada)), "Ada L");
    EXPECT_EQ(Await(Handler().GetAvatarURL(Local::Realm::IdOf("nobody"))), std::nullopt);
    Handler().SetOnlineStatus(OnlineState::OFFLINE);
    EXPECT_EQ(Handler().GetUserId(), "");
    // Without a connection the result is OTHER, to be told apart from the FAIL of a refused name.
    EXPECT_EQ(Await(Handler().ChangeUsername("bob")), Status::OTHER);
}
