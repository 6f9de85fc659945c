/*
 * Checks how the game signs in, starts, watches its connection and recovers from a server that is
 * slow, silent, gone or talks nonsense. Where the start itself is under test, Prepare comes first,
 * then the faults, then Handler().Initialize(), which is to end even when the server can't be
 * reached. Time is the game's own: Steps lets it run, Pass lets it jump. Tokens become useless
 * either by such a jump or by deleting the server's keys, which the device can't notice
 * beforehand.
 */
#include "tests/server_client/ServerFixture.h"

#include "app/Boot/Server/NakamaConnectionController.h"
#include "common/Cloud/IBuiltInServer.h"
#include "engine/App/Session.h"
#include "engine/View/Drawing.h"
#include "local/Server/Accounts.h"
#include "tests/engine/Net/Network.h"

using Connection = ServerFixture;
using Signature = CloudServiceHandler::RpcSignature;

TEST_F(Connection, SignsInByTheDeviceAndKeepsItsSecrets) {
    Start();
    const std::string userId = Handler().GetUserId();
    ASSERT_FALSE(userId.empty());
    EXPECT_TRUE(Handler().Connection().Socket()->IsConnected());
    EXPECT_TRUE(Handler().Connection().Account->User.Online);
    EXPECT_EQ(Auth().GetLinkedAuthTypes(), LinkedAuthTypes{{"DEVICE"}});
    EXPECT_EQ(Auth().GetAuthStatus(), AuthStatus::NONE);

    Start();
    EXPECT_EQ(Handler().GetUserId(), userId);
    EXPECT_EQ(Handler().Connection().Account->User.Location, "1.0.0");
    EXPECT_FALSE(Logged(Auth().GetDeviceId()) || Logged(Handler().Connection().Session->AuthToken()));
}

TEST_F(Connection, NoLostRequestStopsTheStart) {
    // The first member is the part of the address whose requests fail. Without /ws the game is
    // still online, since saves don't need the socket.
    const struct {
        const char* lost;
        OnlineState state;
    } cases[] = {{"healthcheck", OnlineState::OFFLINE},
                 {"authenticate", OnlineState::OFFLINE},
                 {"refresh", OnlineState::OFFLINE},
                 {"/v2/storage", OnlineState::OFFLINE},
                 {"/ws", OnlineState::ONLINE}};
    int level = 3;
    for (const auto& [lost, state] : cases) {
        SCOPED_TRACE(lost);
        Prepare();
        Faults().only = lost;
        Faults().offline = true;
        Await(Handler().Initialize());
        EXPECT_EQ(Handler().OnlineStatus(), state);
        EXPECT_TRUE(Handler().Initialized() && Data().IsLoaded());

        Faults().offline = false;
        // The first check of the connection comes after five seconds, so six are enough to be
        // online again. The save then has to make up for what the start missed, the sign-in
        // included.
        Steps(6);
        Await(Save(++level));
        EXPECT_EQ(LevelOnServer(), level);
    }
}

// The player sees the loading screen until the last answer that is waited for.
TEST_F(Connection, TheStartWaitsOnlyForWhatTheGameNeeds) {
    Prepare();
    Faults().delayMs = 2000;
    Await(Handler().Initialize());
    constexpr int Answers = 5; // health, sign-in, session, account, records
    // The answers come one after another, 5 times 2 seconds. A sixth that the start waited for,
    // such as the socket's, would make it 12.
    EXPECT_NEAR(Clock::GameSeconds(), 2 * Answers, 0.5);
    Steps(3);
    EXPECT_TRUE(Handler().Connection().Socket()->IsConnected());
}

// Until it has answered, the player has what is here.
TEST_F(Connection, ASlowServerComesIntoTheOpenGame) {
    for (const int delay : {2500, 4500}) {
        Start();
        Await(Save(3));
        Server().Run("UPDATE objects SET value = json_set(value, '$.level', 7, '$.Writes.other', 1), "
                     "version = 'b' WHERE key = 'extra'");
        Prepare();
        Faults().delayMs = delay;
        Await(Handler().Initialize());
        EXPECT_NEAR(Clock::GameSeconds(), NakamaHandler::SecondsOfPatience, 0.1);
        EXPECT_TRUE(Handler().Initialized() && Data().IsLoaded());
        // Gained while the connection is still being made, so the load that follows must neither
        // undo it nor keep it from the server.
        TwoRecords::Set(4);
        // A tap on what needs the server waits for the same connection, and makes no other.
        const Task<bool> tap = Handler().ReachNow(this);
        for (int i = 0; i < 30 && !NakamaHandler::HasSession(); i++) Steps(1);
        const SessionPointer session = Handler().Connection().Session;
        EXPECT_TRUE(Await(tap) && Handler().IsConnectedToAccount());
        EXPECT_EQ(Handler().Connection().Session, session);
        EXPECT_EQ(TwoRecords::Get("extra"), 7);
        Steps(30);
        EXPECT_EQ(LevelOnServer(), 4);
        Faults().delayMs = 25;
    }
}

// Nobody sees the steps of a closed window, and they take no time.
TEST_F(Connection, AClosedWindowWaitsForTheBuiltInServer) {
    const ScratchProfile profile;
    // Declared outside the block because the end of the block is what must complete it: after the
    // single step below, the answer is still almost 500 milliseconds away, and closing the session
    // has to wait for it.
    Task<SessionPointer> request;
    {
        ASSERT_TRUE(Drawing::Start({.width = 8, .height = 8, .surface = Window::Surface::Software}));
        Session session({.profile = profile.Folder(), .templateName = "Buttons/Primary"}, "Boot");
        Faults().delayMs = 500;
        Faults().serverKey = "key";
        Local::BuiltInServer::Running();
        request = ServerClient::Create({.Scheme = IBuiltInServer::Scheme, .ServerKey = "key"})
                      ->Authenticate(AuthTypes::DEVICE, "0123456789", true);
        session.Step();
    }
    EXPECT_TRUE(request.IsCompleted());
}

TEST_F(Connection, ASilentServerIsAskedTwice) {
    Prepare();
    Faults().hangs = true;
    EXPECT_EQ(Await(Handler().HasInternetConnectionAsync()), OnlineState::OFFLINE);
    // Ten seconds cover both tries together, after which the answer is OFFLINE and the call does
    // not hang.
    EXPECT_NEAR(Clock::GameSeconds(), 10, 0.2);
}

TEST_F(Connection, TheWatchAsksEverMoreSeldomAndEndsWhenTheServerIsBack) {
    Start();
    std::string told;
    const auto tell = [&](const char* what) { return [&told, what] { told += what; }; };
    constexpr int Plenty = 1000;
    Faults().loseRequests = Plenty;
    Await(Handler().RunConnectionCheckAsync(true, this, tell("lost "), tell("back "), tell("still "), true));
    // Owners tell the listeners apart. The second joins the running watch without a request of its
    // own, and its leaving ends neither the watch nor the first listener; none of its texts may
    // show up in told.
    Await(Handler().RunConnectionCheckAsync(true, &told, tell("dropped "), tell("dropped "), {}, true));
    Handler().StopConnectionCheck(&told, tell("stopped "), true);

    int checks = 1;
    // Each round lasts 0.1 seconds longer than its wait. Over eight rounds that adds up to 0.8 at
    // most, still less than the one second of margin in the first count. The pauses stop growing
    // at a minute.
    for (const int wait : {5, 5, 10, 10, 15, 30, 60, 60}) {
        Steps(wait - 1);
        EXPECT_EQ(Plenty - Faults().loseRequests, checks);
        Steps(1.1);
        EXPECT_EQ(Plenty - Faults().loseRequests, ++checks);
    }
    Faults().loseRequests = 0;
    World::SetPaused(true);
    World::SetPaused(false); // which does not wait for the next turn
    Steps(0.5);
    EXPECT_EQ(told, "lost still back ");
    EXPECT_EQ(Handler().OnlineStatus(), OnlineState::ONLINE);
}

TEST_F(Connection, WhoTapsIsAnsweredWhileTheWatchGoesOn) {
    Start();
    Faults().offline = true;
    Await(Handler().RunConnectionCheckAsync(true, this, {}, {}, {}, true));
    EXPECT_FALSE(Await(Handler().ReachNow(this)));
    Faults().offline = false;
    EXPECT_TRUE(Await(Handler().ReachNow(this)));
}

TEST_F(Connection, ComingBackToTheGameSignsIn) {
    Prepare();
    Faults().offline = true;
    Await(Handler().Initialize());
    Faults().offline = false;
    Steps(6);
    EXPECT_EQ(Handler().OnlineStatus(), OnlineState::ONLINE);
    // The check has only found that the server answers. Signing in is left to the return from the
    // pause below.
    EXPECT_EQ(Handler().Connection().Session, nullptr);
    World::SetPaused(true);
    World::Step();
    World::SetPaused(false);
    Steps(1);
    EXPECT_TRUE(Handler().IsConnectedToAccount());
}

TEST_F(Connection, ASessionOutlivesBothItsTokens) {
    Start();
    int level = 0;
    // 61 seconds outlast the first token, 40 days the one for refreshing as well, so the second
    // round needs a new sign-in.
    for (const double idle : {61.0, 40 * 24 * 3600.0}) {
        Pass(idle);
        Await(Save(++level));
        EXPECT_EQ(LevelOnServer(), level);
        EXPECT_TRUE(Await(Handler().LeaderboardService()->RollEventLeaderboardAsync("race", {})));
    }
    // A token that seems good to the device, and is not.
    Server().Run("DELETE FROM facts WHERE name = 'token key'");
    // Just the key of the first token is gone, so refreshing still works. The server's refusal has
    // to lead there, since the device's clock gives no reason to.
    Await(Save(9));
    EXPECT_EQ(LevelOnServer(), 9);
}

TEST_F(Connection, TheGameMayFallAsleepInAnyStepOfItsRequests) {
    constexpr double Hour = 3600, Weeks = 40 * 24 * Hour;
    Start();
    int level = 0;
    // The time before decides which tokens are still good when the calls begin, the time during
    // which are left when the game wakes, and step how far the requests have got. That makes 3
    // times 2 times 12 = 72 cases with two saves each.
    for (const double before : {0.0, Hour, Weeks}) {
        for (const double during : {Hour, Weeks}) {
            for (int step = 0; step < 12; step++) {
                Pass(before);
                const auto call = Handler().RpcAsync(Signature::SESSION, "healthcheck", {}, {}, {});
                Save(++level);
                World::Steps(step);
                Pass(during);
                Save(++level);
                Steps(1);
                ASSERT_TRUE(call.IsCompleted()) << call.ErrorText();
                ASSERT_EQ(LevelOnServer(), level) << before << " " << during << " " << step;
            }
        }
    }
    for (int step = 0; step < 16; step++) {
        Prepare();
        const Task<void> start = Handler().Initialize();
        World::Steps(step);
        Clock::Pass(TimeSpan::FromHours(1));
        Await(start);
        EXPECT_TRUE(Handler().IsConnectedToAccount() && Handler().Connection().Socket()->IsConnected());
    }
    // Falling asleep is nothing out of the ordinary, so no line of these runs may be an error.
    for (const LogCapture::Line& line : log.Lines()) EXPECT_LT(line.level, LogLevel::Error) << line.text;
}

TEST_F(Connection, ASessionThatOnlySeemsGoodIsReplaced) {
    // So it is where the device's clock is slow.
    Start();
    // With both keys gone refreshing fails too, and the game has to sign in anew.
    Server().Run("DELETE FROM facts WHERE name IN ('token key', 'refresh key')");
    Await(Save(1));
    EXPECT_EQ(LevelOnServer(), 1);
}

TEST_F(Connection, AStoredSessionIsRestoredOrReplaced) {
    const std::string token = Local::Accounts::PracticeToken(AuthTypes::FACEBOOK, "Ada");
    Start();
    ASSERT_TRUE(Await(Auth().TryLinkFacebook(token, false)));
    constexpr double Day = 24 * 3600;
    const struct {
        double passed;
        bool isRefused; // by the server alone: the clock was ahead, and so the session seems to be new
        int signIns;
    } cases[] = {{0, false, 0}, {40 * Day, false, 1}, {-10 * Day, true, 1}};
    // The jumps add up: the session signed in at day 40 is read at day 30, so to the device it is
    // not yet old, and the server's refusal has to bring about the sign-in.
    for (const auto& [passed, isRefused, expected] : cases) {
        Pass(passed);
        if (isRefused) Server().Run("DELETE FROM facts WHERE name IN ('token key', 'refresh key')");
        Prepare();
        Auth().SetLoginData(AuthTypes::FACEBOOK, token);
        int signIns = 0;
        Auth().AddListenerOnAuth(AuthTypes::FACEBOOK, [&] { signIns++; });
        Await(Handler().Initialize());
        EXPECT_TRUE(Handler().IsConnectedToAccount());
        EXPECT_EQ(signIns, expected) << passed;
    }
}

TEST_F(Connection, CallsGoByKeySessionOrKit) {
    Start();
    const auto call = [](Signature signature, const char* id, CancelToken token = {}) {
        return Handler().RpcAsync(signature, id, R"({"squadPoints":3})", {}, token);
    };
    EXPECT_EQ(Await(call(Signature::NONE, "healthcheck")), std::nullopt);
    EXPECT_EQ(Await(call(Signature::HTTP, "healthcheck")), R"({"success":true})");
    // The key alone names no user, so a call that changes a user's points has to fail.
    EXPECT_THROW(Await(call(Signature::HTTP, "update_public_squad_points")), std::runtime_error);
    for (const Signature signature : {Signature::SESSION, Signature::OTHER})
        EXPECT_TRUE(Await(call(signature, "update_public_squad_points"))->ends_with(R"("squadPoints":3})"));
    CancelSource source;
    const auto cancelled = call(Signature::SESSION, "healthcheck", source.Token());
    source.Cancel();
    EXPECT_THROW(Await(cancelled), TaskCancelled);
}

TEST_F(Connection, WorkUnderWayEndsWithTheHandler) {
    Start();
    const Task<void> saving = Save(2);
    const Task<bool> linking = Auth().TryLinkApple("token");
    Handler().Owner().Destroy();
    Steps(1);
    // Ending means not going on: neither task completes or throws, so no code behind their awaits
    // runs on the destroyed handler.
    EXPECT_TRUE(saving.IsRunning() && linking.IsRunning());
}

TEST_F(Connection, NonsenseFromTheNetworkLeavesTheGameOffline) {
    // The third announces 900 bytes and sends fewer. The next two are well-formed but hold no
    // usable tokens, 9u << 20 makes 9 MiB of blanks, and the nested brackets would exhaust the
    // stack of a parser that recurses without a limit.
    const HttpResponse answers[] = {
        {500, "<html>"},
        {401, R"({"code":16,"message":"HTTP key invalid"})"},
        {200, R"({"token":"a.b)", {{"Content-Length", "900"}}},
        {200, R"({"token":7,"refresh_token":[]})"},
        {200, R"({"token":"a.b.c","refresh_token":""})"},
        {200, std::string(9u << 20, ' ')},
        {200, std::string(500'000, '[') + std::string(500'000, ']')},
        {0},
    };
    for (const HttpResponse& answer : answers) {
        SCOPED_TRACE(answer.body.substr(0, 40));
        Prepare();
        RecordingServer server;
        server.answer = answer;
        *Snorb::serverSettings = {"http", "127.0.0.1", server.listener.Port(), "the server key",
                                  "the-http-key"};
        const Task<void> start = Handler().Initialize();
        ASSERT_TRUE(StepUntilReceived([&] { return !start.IsRunning(); }));
        EXPECT_TRUE(start.IsCompleted() && Data().IsLoaded());
        EXPECT_EQ(Handler().OnlineStatus(), OnlineState::OFFLINE);
    }
    EXPECT_FALSE(Logged("the-http-key"));
}

TEST_F(Connection, TheWatcherKnowsTheFirstAndTheLatestAnswer) {
    using Status = Snorb::NakamaConnectionController::InternetStatus;
    Prepare();
    auto& watcher =
        *Instantiate(*Assets::Template<Snorb::NakamaConnectionController>("Boot/ConnectionWatcher"));
    std::vector<Status> changes;
    watcher.OnInternetStatusChanged.Add([&](Status status) { changes.push_back(status); });
    EXPECT_FALSE(watcher.HasConnection());
    Steps(61);
    Faults().hangs = true;
    Steps(35);
    // Just two entries: a status is told when it changes, not with each check. The first
    // connection stays on record after the loss.
    EXPECT_EQ(changes, (std::vector{Status::Connected, Status::Disconnected}));
    EXPECT_TRUE(watcher.HasInitialConnection());
}
