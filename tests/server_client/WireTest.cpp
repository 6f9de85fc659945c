/*
 * Tests the client over real sockets, in two ways. ClientOnTheWire compares single requests with
 * written text, gives written answers back, and checks what is sent again and how a wrongly set up
 * server is reported. OverTheNetwork runs the game against its own built-in server on a local
 * port: Prepare starts a device, then Connect writes the settings and signs in. Both wait with
 * Receive or StepUntilReceived, because the answers arrive through the network.
 */
#include "tests/server_client/ServerFixture.h"

#include "engine/Net/WebSocket.h"
#include "engine/Text/Format.h"
#include "local/Server/Accounts.h"
#include "server_client/Wire/MetaKitSystems.h"
#include "tests/engine/Net/Network.h"

#include <filesystem>

// The requests and answers here are written out as a real server takes and gives them, so that the client and the
// built-in server can't agree on a mistake.
namespace {

// {"uid":"u-1","usn":"ada","exp":4102444800}
const std::string Token = "e30.eyJ1aWQiOiJ1LTEiLCJ1c24iOiJhZGEiLCJleHAiOjQxMDI0NDQ4MDB9.c2ln";

template <class T>
T Receive(const Task<T>& task) {
    // Result throws where the task failed, which the checks for refusals and failures below need.
    StepUntilReceived([&] { return !task.IsRunning(); });
    return task.Result();
}

class ClientOnTheWire : public testing::Test {
protected:
    // Checks the request, "METHOD ADDRESS BODY", and gives the answer.
    template <class T>
    T Exchange(const Task<T>& task, const std::string& request, const std::string& answer = "{}",
               const std::string& authorization = "Bearer " + Token) {
        server.answer.body = answer;
        StepUntilReceived([&] { return !task.IsRunning(); });
        const HttpRequest& sent = server.requests.back();
        // The body is added only if there is one, so a GET compares as method and address alone.
        EXPECT_EQ(sent.method + " " + sent.url + (sent.body.empty() ? "" : " " + sent.body), request);
        EXPECT_EQ(sent.Header("Authorization"), authorization);
        return task.Result();
    }

    RecordingServer server;
    std::shared_ptr<ServerClient> client =
        ServerClient::Create({"http", "127.0.0.1", server.listener.Port(), "key", "h&k"});
    SessionPointer session = std::make_shared<ServerSession>(Token, Token);
};

}

TEST_F(ClientOnTheWire, Accounts) {
    const std::string tokens =
        R"({"created":true,"token":")" + Token + R"(","refresh_token":")" + Token + R"("})";
    // Signing in and renewing a session go out with this Basic header; the other calls default to
    // the session's Bearer token.
    const std::string key = "Basic a2V5Og==";
    EXPECT_EQ(Exchange(client->Authenticate(AuthTypes::DEVICE, "0123456789", true),
                       R"(POST /v2/account/authenticate/device?create=true {"id":"0123456789"})", tokens, key)
                  ->UserId(),
              "u-1");
    // The create parameter is written whether true or false, while sync appears only where it was
    // asked for.
    Exchange(client->Authenticate(AuthTypes::FACEBOOK, "t", false, true),
             R"(POST /v2/account/authenticate/facebook?create=false&sync=true {"token":"t"})", tokens, key);
    Exchange(client->RefreshSession(session),
             R"(POST /v2/account/session/refresh {"token":")" + Token + R"("})", tokens, key);
    Exchange(client->Link(session, AuthTypes::GOOGLE, "t"), R"(POST /v2/account/link/google {"token":"t"})");
    Exchange(client->Unlink(session, AuthTypes::FACEBOOK, "t"),
             R"(POST /v2/account/unlink/facebook {"token":"t"})");
    // An empty name is sent as an empty text, while a field that isn't set is left out of the
    // request altogether.
    Exchange(client->UpdateAccount(session, {.DisplayName = "", .Location = "1.0"}),
             R"(PUT /v2/account {"display_name":"","location":"1.0"})");
    Exchange(client->DeleteAccount(session), "DELETE /v2/account");
    EXPECT_EQ(
        Exchange(
            client->GetAccount(session), "GET /v2/account",
            R"({"user":{"id":"u-1","username":"ada","create_time":"2024-03-05T17:04:09Z"},"wallet":"{}"})")
            .User.CreateTime,
        "2024-03-05T17:04:09Z");
    // Several ids repeat the parameter. An answer without a list of users counts as an empty one.
    EXPECT_TRUE(Exchange(client->GetUsers(session, {"a", "b"}), "GET /v2/user?ids=a&ids=b").empty());
    EXPECT_EQ(Exchange(client->ListMutualFriends(session, 100), "GET /v2/friend?state=0&limit=100",
                       R"({"friends":[{"user":{"id":"u-2"},"state":0}]})")
                  .at(0)
                  .Id,
              "u-2");
}

TEST_F(ClientOnTheWire, CallsObjectsAndBoards) {
    // A payload is JSON text inside a JSON string both ways, so it is escaped once on the wire and
    // comes back unescaped.
    EXPECT_EQ(Exchange(client->Rpc(session, "f", R"({"a":1})"), R"(POST /v2/rpc/f "{\"a\":1}")",
                       R"({"payload":"{\"b\":2}"})")
                  .Payload,
              R"({"b":2})");
    // This call carries its key in the address and has no Authorization header. The & must be
    // escaped, or it would begin another parameter.
    Exchange(client->RpcByHttpKey("healthcheck"), "GET /v2/rpc/healthcheck?http_key=h%26k", "{}", "");

    // The permissions are not given here and go out as 1.
    EXPECT_EQ(
        Exchange(
            client->WriteObjects(session, {{"c", "k", R"({"a":1})", "*"}}),
            R"(PUT /v2/storage {"objects":[{"collection":"c","key":"k","value":"{\"a\":1}","version":"*","permission_read":1,"permission_write":1}]})",
            R"({"acks":[{"collection":"c","key":"k","version":"v1","user_id":"u-1"}]})")
            .at(0)
            .Version,
        "v1");
    // The value keeps the server's blank after the colon: it is handed on as text, not written
    // anew.
    EXPECT_EQ(Exchange(client->ReadObjects(session, {{"c", "k", "u-1"}}),
                       R"(POST /v2/storage {"object_ids":[{"collection":"c","key":"k","user_id":"u-1"}]})",
                       R"({"objects":[{"collection":"c","key":"k","value":"{\"a\": 1}","version":"v1"}]})")
                  .at(0)
                  .Value,
              R"({"a": 1})");
    Exchange(client->DeleteObjects(session, {{"c", "k"}}),
             R"(PUT /v2/storage/delete {"object_ids":[{"collection":"c","key":"k"}]})");
    // The slash is escaped, since otherwise the collection would become two parts of the path.
    Exchange(client->ListObjects(session, "c/d", "u-1", 10), "GET /v2/storage/c%2Fd/u-1?limit=10");

    // Scores travel as text and are numbers in the client. This one is too large for 32 bits.
    EXPECT_EQ(Exchange(client->WriteLeaderboardRecord(session, "b", 5'000'000'000, LeaderboardOperator::SET),
                       R"(POST /v2/leaderboard/b {"score":"5000000000","subscore":"0","operator":2})",
                       R"({"leaderboard_id":"b","owner_id":"u-1","score":"5000000000","rank":"1"})")
                  .Score,
              5'000'000'000);
    // A rank that is no number and a null each cost their own row. Of three rows the last remains,
    // so index 0 has rank 9.
    EXPECT_EQ(
        Exchange(
            client->ListLeaderboardRecords(session, "b", {"u-1", "u-2"}, 10),
            "GET /v2/leaderboard/b?limit=10&owner_ids=u-1&owner_ids=u-2",
            R"({"owner_records":[{"owner_id":"u-1","rank":"first"},null,{"owner_id":"u-2","rank":"9"}]})")
            .OwnerRecords.at(0)
            .Rank,
        9);
    Exchange(client->ListLeaderboardRecordsAroundOwner(session, "b", "u-1", 1),
             "GET /v2/leaderboard/b/owner/u-1?limit=1");
}

TEST_F(ClientOnTheWire, AnEventsBoardIsNothingWithoutTheCallersTrueScore) {
    MetaKitSystems kit(client, session);
    kit.AddEventLeaderboards();
    // The caller is u-1. Another player's unreadable rank costs only his row, which leaves two of
    // three, and a board without the caller is still sound. If the caller's own score is no
    // number, negative or the largest that 64 bits hold, the whole board fails.
    const std::tuple<const char*, bool, size_t> cases[] = {
        {R"({"id":"u-1","score":"12"},{"id":"u-2","rank":"first"},{"id":"u-3"})", true, 2},
        {R"({"id":"u-2"})", true, 1},
        {R"({"id":"u-1","score":"many"},{"id":"u-2"})", false, 0},
        {R"({"id":"u-1","score":-7})", false, 0},
        {R"({"id":"u-1","score":"9223372036854775807"})", false, 0}};
    for (const auto& [rows, isSound, count] : cases) {
        const Json payload = Format(R"({"scores":[{0}]})", std::string(rows));
        server.answer.body = Wire::ObjectOf({{"payload", payload}}).ToText();
        const auto board = kit.GetEventLeaderboard("race", {});
        StepUntilReceived([&] { return !board.IsRunning(); });
        // Has to stop the test on a mismatch, since Result below would throw for a board that
        // failed.
        ASSERT_EQ(board.IsCompleted(), isSound) << rows;
        if (isSound) EXPECT_EQ(board.Result()->Scores.size(), count) << rows;
    }
}

TEST_F(ClientOnTheWire, OnlyWhatGotNoAnswerIsSentAgain) {
    // The 404 is an answer, so that request is sent once. The 503 counts as none: one attempt and
    // two retries make three more, four together.
    client->GlobalRetryConfiguration = {.MaxRetries = 2};
    server.answer = {404, R"({"error":{},"code":5,"message":"RPC function not found"})"};
    EXPECT_THROW(Receive(client->Rpc(session, "f")), ServerRefusal);
    EXPECT_EQ(server.requests.size(), 1u);
    server.answer = {503, "Service Unavailable"};
    EXPECT_THROW(Receive(client->Rpc(session, "f")), ServerFailure);
    EXPECT_EQ(server.requests.size(), 4u);
}

TEST_F(ClientOnTheWire, EachFaultOfTheServerIsToldOnce) {
    // The second server is a temporary that is gone at the end of this line, so nobody listens at
    // its port any more.
    const int openPort = server.listener.Port(), closedPort = RecordingServer().listener.Port();
    // Each case gives a port, an answer and the reason expected in the log. The port 99999 is
    // above 65535, the highest there is. The two 401 answers, like the two 404 answers, share a
    // status, so the body has to tell them apart.
    const struct {
        int port;
        HttpResponse answer;
        std::string line;
    } cases[] = {
        {closedPort, {}, "nobody answers at this host and port, or a proxy refuses them"},
        {99999, {}, "scheme, host and port make no address"},
        {openPort,
         {400, "Client sent an HTTP request to an HTTPS server."},
         "it gives no answer that can be read; this may be another service's port, or the wrong scheme"},
        {openPort, {502, "<h1>Bad Gateway</h1>"}, "the proxy before it does not reach it"},
        {openPort, {401, R"({"code":16,"message":"Server key invalid"})"}, "it refuses the serverKey"},
        {openPort, {401, R"({"code":16,"message":"HTTP key invalid"})"}, "it refuses the httpKey"},
        {openPort, {404, R"({"code":5,"message":"RPC function not found"})"}, "it lacks the call f"},
        {openPort,
         {404, R"({"code":5,"message":"Not Found","details":[]})"},
         "it knows no players' calls; this may be its console's port"},
    };
    LogCapture log;
    for (const auto& [port, answer, line] : cases) {
        server.answer = answer;
        const auto wrong = ServerClient::Create({"http", "127.0.0.1", port, "key", "key"});
        // Both calls must fail, but the reason is logged only once.
        for (int i = 0; i < 2; i++) EXPECT_ANY_THROW(Receive(wrong->RpcByHttpKey("f")));
        EXPECT_EQ(log.Count("The game server " + wrong->Address() + " can't be used as it is: " + line + "."),
                  1);
    }
}

class OverTheNetwork : public ServerFixture {
protected:
    // To this game's own server, as another game would.
    static Local::BuiltInServer& Connect(int port = 0) {
        // Port 0 lets the system choose a free one, and Listen returns the port for the settings.
        // A test that wants the same address again passes the number. The settings have to be
        // written before Initialize, which signs in by them.
        Local::BuiltInServer& server = Local::BuiltInServer::Running();
        *Snorb::serverSettings = {"http", "127.0.0.1", server.Listen(port), server.ServerKey(),
                                  server.HttpKey()};
        server.LeaveRole();
        Receive(Handler().Initialize());
        return server;
    }
};

TEST_F(OverTheNetwork, WhoeverHasSignedInWhilePlayingAloneStaysHimself) {
    std::set<std::string> accounts;
    for (const char* player : {"ann", "bob"}) {
        Prepare(player);
        // Both devices hold the same Google login from playing alone. If it were used to sign in
        // here, both players would land in one account and the set would hold one id.
        Auth().SetAndAddLinkedAuthType(AuthTypes::GOOGLE);
        Auth().SetLoginData(AuthTypes::GOOGLE, Local::Accounts::PracticeToken(AuthTypes::GOOGLE, "player"));
        Connect();
        accounts.insert(Handler().GetUserId());
    }
    EXPECT_EQ(accounts.size(), 2u);
    // The linked login is not forgotten on the device, though it wasn't used for signing in.
    EXPECT_EQ(DeviceStore::GetInt(NakamaAuthenticator::AUTH_TYPE_KEY), int(AuthTypes::GOOGLE));
}

TEST_F(OverTheNetwork, EachPlayerOfAComputerHasAnAccountOfHisOwn) {
    Prepare();
    Connect();
    const std::string ann = Handler().GetUserId();
    // Signs in without naming a login type, so the account depends on the drawer that is open.
    const auto signIn = [] {
        return Receive(Auth().AuthenticateBy(Handler().Connection().Client(), AuthTypes::NONE))->UserId();
    };
    TwoRecords::Set(3);
    // A new drawer keeps its records apart: bob's 5 leaves ann's 3 as it was, and signing in binds
    // his new account to the drawer.
    DeviceStore::OpenDrawer("bob at home");
    TwoRecords::Set(5);
    const std::string bob = signIn();
    EXPECT_NE(bob, ann);
    EXPECT_EQ(DeviceStore::Account(), bob);
    EXPECT_EQ(TwoRecords::Get(), 5);
    EXPECT_EQ(signIn(), bob);

    // Ann's drawer goes by her account id, and opening it brings back both her account and her 3.
    DeviceStore::OpenDrawer(ann);
    EXPECT_EQ(signIn(), ann);
    EXPECT_EQ(TwoRecords::Get(), 3);
}

// At each address the device has another account. That it is new may remain unheard, or his other computer was first.
TEST_F(OverTheNetwork, WhoFollowsHisServerToAnotherAddressKeepsWhatIsHere) {
    for (const bool isAlone : {true, false}) {
        SCOPED_TRACE(isAlone);
        const std::string desktop = isAlone ? "desktop" : "family's", laptop = desktop + " copy";
        Prepare(desktop);
        // On a shared computer bob's 9 lies in another drawer. None of the checks below may find
        // it in place of ann's number.
        if (!isAlone) {
            TwoRecords::Set(9);
            DeviceStore::NameDrawer("bob");
            DeviceStore::OpenDrawer("ann");
        }
        Connect();
        Receive(Save(3));
        const std::filesystem::path folder = Profile::Folder();
        End();
        // The store is closed by now, so the copy is complete. It lies beside the first folder,
        // where Prepare finds it under the laptop's name, with the same stored logins.
        std::filesystem::copy(folder, folder.parent_path() / laptop,
                              std::filesystem::copy_options::recursive);
        Prepare(laptop);
        TwoRecords::Set(5); // without a connection
        Connect();          // and is killed before it has saved at that address

        Prepare(desktop);
        // Only the answer to signing in gets lost, so the device has to sign in again without
        // having heard the first answer.
        Faults().only = "authenticate";
        Faults().loseAnswers = 1;
        Connect();
        // The desktop keeps its own 3, whatever the laptop has done in the meantime.
        EXPECT_EQ(TwoRecords::Get(), 3);
        Receive(Save(4));
        const int port = Snorb::serverSettings->PortNumber;
        Prepare(laptop);
        // Goes to the address where the desktop has just saved 4. The laptop must still keep its
        // 5.
        Connect(port);
        EXPECT_EQ(TwoRecords::Get(), 5);
    }
}

TEST_F(OverTheNetwork, TheGameSignsInSavesAndHoldsItsSocket) {
    Prepare();
    Local::BuiltInServer& server = Connect();
    Receive(Save(3));
    EXPECT_EQ(LevelOnServer(), 3);
    Steps(40); // with pings
    EXPECT_TRUE(Handler().Connection().Socket()->IsConnected());
    EXPECT_TRUE(Receive(Handler().GetUser(Handler().GetUserId()))->Online);
    server.GetRealm().presences.clear(); // as a server that is started anew
    // The client has to notice by itself that the server no longer knows it, and be present again.
    Steps(25);
    EXPECT_TRUE(StepUntilReceived([&] { return !server.GetRealm().presences.empty(); }));
    Handler().Connection().Socket()->Close();
    // Closing the socket on the client's side must also take the player off the server's list.
    EXPECT_TRUE(StepUntilReceived([&] { return server.GetRealm().presences.empty(); }));

    const std::string address =
        Handler().Connection().Client()->Address() + "/ws?lang=en&status=false&token=";
    // The token written at the top of the file wasn't issued by this server, so the connection is
    // refused.
    EXPECT_THROW(Receive(WebSocket::Connect(address + Token, 30)), std::runtime_error);
    // Renews the session first, so that the next connection uses a token from this server.
    Receive(Handler().RefreshSessionAsync(nullptr));
    const auto socket =
        Receive(WebSocket::Connect(address + Handler().Connection().Session->AuthToken(), 30));
    socket->Send(R"({"cid":"1","ping":{}})");
    std::vector<std::string> answers;
    StepUntilReceived([&] { return !(answers = socket->Receive()).empty(); });
    EXPECT_EQ(answers, std::vector<std::string>{R"({"cid":"1","pong":{}})"});
    EXPECT_EQ(WebSocket::AcceptKey("dGhlIHNhbXBsZSBub25jZQ=="), "s3pPLMBiTxaQ9kYGzzhZRbK+xOo="); // RFC 6455
    // Covers the whole test: neither the cleared presences nor the refused connection may be
    // logged as an error.
    for (const LogCapture::Line& line : log.Lines()) EXPECT_LT(line.level, LogLevel::Error) << line.text;
}
