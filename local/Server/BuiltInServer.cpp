/*
 * Runs a game server inside the app, reached directly through Send and Connect or, if a port is
 * set, over the network. A request passes the delays and faults of the settings in Travel, then
 * Answer opens a transaction, and Route checks the credential and calls the function that the
 * tables name for the path. Refusals thrown on the way become HTTP errors in Answer. A socket is
 * admitted by token and kept in the realm's presences, which TendSockets polls, pings and clears
 * of closed ones. Coroutines hold the server weakly, so it can go away while they wait.
 */
#include "local/Server/BuiltInServer.h"

#include "common/Values/TextUtility.h"
#include "engine/App/Device.h"
#include "engine/App/SettingsFile.h"
#include "engine/Core/Log.h"
#include "engine/Store/Profile.h"
#include "engine/Text/Digest.h"
#include "local/Server/Accounts.h"
#include "local/Server/Boards.h"
#include "local/Server/BuiltInServerSettings.h"
#include "local/Server/Feed.h"
#include "local/Server/PlayerCalls.h"
#include "local/Server/Population.h"
#include "local/Server/Storage.h"

namespace Local {

using namespace Wire;

namespace {

constexpr size_t LongestBody = 256u << 10;
// When a ninth opens, Attend drops the oldest.
constexpr int MostSocketsOfAPlayer = 8;
constexpr size_t MostSockets = 64; // of all: each takes one of the system's few files

// One row of the table that Route searches. What the stars stand for reaches the function in
// call.names, in the order of the path.
struct Endpoint {
    std::string_view method, path; // a star stands for any one name
    Json (*answer)(Call&);
    bool needsPlayer = true; // else the server key
};

constexpr Endpoint Endpoints[] = {
    {"POST", "/v2/account/authenticate/*", Accounts::Authenticate, false},
    {"POST", "/v2/account/session/refresh", Accounts::Refresh, false},
    {"POST", "/v2/account/link/*", Accounts::Link},
    {"POST", "/v2/account/unlink/*", Accounts::Unlink},
    {"GET", "/v2/account", Accounts::Get},
    {"PUT", "/v2/account", Accounts::Update},
    {"DELETE", "/v2/account", Accounts::Delete},
    {"GET", "/v2/user", Accounts::Users},
    {"GET", "/v2/friend", Accounts::Friends},
    {"POST", "/v2/storage", Storage::Read},
    {"PUT", "/v2/storage", Storage::Write},
    {"PUT", "/v2/storage/delete", Storage::Delete},
    {"GET", "/v2/storage/*/*", Storage::List},
    {"POST", "/v2/leaderboard/*", Boards::Write},
    {"GET", "/v2/leaderboard/*", Boards::List},
    {"GET", "/v2/leaderboard/*/owner/*", Boards::ListAroundOwner},
};

// A function called by its id under /v2/rpc/. Unlike an endpoint it does not depend on the method,
// and its JSON travels wrapped in text.
struct ServerCall {
    std::string_view id;
    Json (*answer)(Call&);
    bool needsPlayer = true; // else the HTTP key will do
};

// docs/server-calls.md describes them.
constexpr ServerCall ServerCalls[] = {
    {"healthcheck", PlayerCalls::HealthCheck, false},
    {"under_age_incr", PlayerCalls::CountUnderAge, false},
    {"add_mass_rewards", PlayerCalls::AddMassRewards},
    {"claim_rewards", PlayerCalls::ClaimRewards},
    {"update_public_squad_points", PlayerCalls::UpdateSquadPoints},
    {"player_feed_list", Feed::List},
    {"player_feed_like", Feed::Like},
    {"player_feed_create", Feed::Create},
    {"player_feed_history", Feed::History},
    {"public_top_posts", Feed::TopPosts},
    {"debug_player_feed_fill", Feed::Fill},
    {"event_leaderboard_roll", Boards::Roll},
    {"event_leaderboard_get", Boards::GetCohort},
    {"event_leaderboard_update", Boards::AddScore},
    {"event_leaderboard_claim", Boards::Claim},
};

// Without a question mark, find gives npos and the whole url is the path.
std::string PathOf(const HttpRequest& request) {
    return request.url.substr(0, request.url.find('?'));
}

// The caller's id, his name and the body are still missing; they are filled in once the credential
// has been checked.
Call CallOf(Realm& realm, const HttpRequest& request) {
    const size_t mark = request.url.find('?');
    return {.realm = realm,
            .db = realm.db,
            .query = Url::ParseQuery(mark == std::string::npos ? "" : request.url.substr(mark + 1))};
}

bool Match(std::string_view pattern, const std::string& path, std::vector<std::string>& names) {
    const std::vector<std::string> wanted = TextUtility::Split(pattern, '/'),
                                   given = TextUtility::Split(path, '/');
    // A pattern that fails late may have left names behind, and Route tries one pattern after
    // another with the same list.
    names.clear();
    return std::ranges::equal(wanted, given, [&](const std::string& want, const std::string& name) {
        if (want == "*") names.push_back(Url::Unescape(name));
        return want == "*" || want == name;
    });
}

// The kind includes its space, as in "Bearer ". A header of another kind gives an empty text,
// which the checks that follow must refuse.
std::string Credential(const HttpRequest& request, std::string_view kind) {
    const std::string header = request.Header("Authorization");
    return header.starts_with(kind) ? header.substr(kind.size()) : std::string();
}

// Fills in the call's user on success. A missing header and a bad token get different messages.
void RequirePlayer(Call& call, const HttpRequest& request, const char* missing = "Auth token required") {
    if (request.Header("Authorization").empty()) throw Refusal(Unauthenticated, missing);
    if (!Accounts::Identify(call, Credential(request, "Bearer ")))
        throw Refusal(Unauthenticated, "Auth token invalid");
}

HttpResponse ResponseOf(int status, const Json& body) {
    return {status, body.ToText(), {{"Content-Type", "application/json"}}};
}

HttpResponse ResponseOf(const Refusal& refusal) {
    return ResponseOf(refusal.HttpStatus(),
                      ObjectOf({{"code", int(refusal.code)}, {"message", refusal.what()}}));
}

// The file that the settings name goes before the one in the profile's folder.
std::string FileOfServer() {
    if (!builtInServerSettings->file.empty()) return FileOfSettings(builtInServerSettings->file);
    return Profile::Folder().empty() ? "" : Profile::Folder() + "/server.db";
}

// What the settings let befall a request before it is carried out.
Task<HttpFailure> Travel(const HttpRequest& request) {
    // Delays are in milliseconds, the timeout in seconds.
    const double timeout = request.timeoutSeconds * 1000;
    // The faults can be confined to urls that contain this text. An empty text is found in any url
    // and exposes them all.
    const bool isExposed = request.url.find(builtInServerSettings->only) != std::string::npos;
    // The delay applies to all requests, hanging only to the exposed ones. With a timeout of 10 s
    // and a delay of 12,000 ms, the request waits 10,000 ms and has then timed out.
    if ((isExposed && builtInServerSettings->hangs) || builtInServerSettings->delayMs >= timeout) {
        co_await Delay(timeout);
        co_return HttpFailure::TimedOut;
    }
    co_await Delay(builtInServerSettings->delayMs);
    if (!Device::IsInternetReachable() || (isExposed && builtInServerSettings->offline))
        co_return HttpFailure::NoConnection;
    if (!isExposed || builtInServerSettings->loseRequests <= 0) co_return HttpFailure::None;
    // Counts down, so a setting of 2 loses the next two exposed requests. They are lost before
    // they are carried out, unlike those of loseAnswers in Send.
    builtInServerSettings->loseRequests--;
    co_return HttpFailure::Broken;
}

AppStatic<std::shared_ptr<BuiltInServer>> running;

}

// Creates the server on first use and hands out the same one afterwards.
BuiltInServer& BuiltInServer::Running() {
    if (*running == nullptr) {
        running->reset(new BuiltInServer());
        (*running)->TakeRole();
        // The pointer is passed weakly, so the endless loop does not keep the server alive.
        TendSockets(*running);
        try {
            if (builtInServerSettings->port != 0) (*running)->Listen(builtInServerSettings->port);
        } catch (const std::exception& error) {
            // A port that cannot be opened is only logged, since the app itself reaches the server
            // without one.
            Log::Error(error.what());
        }
    }
    return **running;
}

BuiltInServer::BuiltInServer()
    : _realm(FileOfServer()), _serverKey(builtInServerSettings->serverKey),
      _httpKey(builtInServerSettings->httpKey) {
    // A header of the wrong kind yields an empty key in RequireServerKey, and an empty key here
    // would match it. A random one stands in for as long as this server lives.
    if (_serverKey.empty()) _serverKey = NewGuid();
    if (_httpKey.empty()) _httpKey = NewGuid();
}

// Takes the request by value, as it must outlast the wait. After the wait the server may be gone,
// so self is checked before any member is used.
Task<HttpResponse> BuiltInServer::Send(HttpRequest request) {
    const std::weak_ptr<BuiltInServer> self = weak_from_this();
    const HttpFailure failure = co_await Travel(request);
    if (failure != HttpFailure::None || self.expired()) co_return HttpResponse{.failure = failure};

    // The call is carried out before the faults below, so a lost or failed answer leaves its
    // changes in place. This is how a client comes to repeat a request that has already succeeded.
    HttpResponse response = Answer(request);
    BuiltInServerSettings& faults = *builtInServerSettings;
    if (request.url.find(faults.only) == std::string::npos) co_return response;
    // Lost answers are used up before failed ones, so with both set an answer counts against just
    // one of them.
    if (faults.loseAnswers > 0) {
        faults.loseAnswers--;
        co_return HttpResponse{.failure = HttpFailure::Broken};
    }
    if (faults.failAnswers > 0) {
        faults.failAnswers--;
        co_return ResponseOf(Refusal(Internal, "Internal server error."));
    }
    co_return response;
}

// Turns whatever happens into a response. Exceptions are caught outside the transaction, so a
// refusal leaves it by a throw and not by a normal return.
HttpResponse BuiltInServer::Answer(const HttpRequest& request) {
    if (!_realm.db.IsOpen()) return {503, "The server is away."};
    try {
        if (request.body.size() > LongestBody) throw Refusal(InvalidArgument, "http: request body too large");
        Json answer;
        // The made-up players are settled in the same transaction and before the call, which thus
        // finds them up to date.
        _realm.db.Transact([&] {
            Population::Settle(_realm);
            answer = Route(request);
        });
        return ResponseOf(200, answer);
    } catch (const Refusal& refusal) {
        return ResponseOf(refusal);
    } catch (const JsonError& error) {
        // Text that is not proper JSON is the caller's mistake, so he is told what is wrong with
        // it.
        return ResponseOf(Refusal(InvalidArgument, error.what()));
    } catch (const std::exception& error) {
        // The first handler that fits is taken, so the general one stands last. The details go to
        // the log, and the caller learns only that the server failed.
        Log::Error(std::string("The built-in server failed: ") + error.what());
        return ResponseOf(Refusal(Internal, "Internal server error."));
    }
}

void BuiltInServer::RequireServerKey(const HttpRequest& request) const {
    if (request.Header("Authorization").empty()) throw Refusal(Unauthenticated, "Server key required");
    // The header holds the key as the user name of Basic authentication: "abc:" decodes to the key
    // "abc". What cannot be decoded counts as empty.
    const std::string given = FromBase64(Credential(request, "Basic ")).value_or("");
    if (!Accounts::IsSameSecret(given.substr(0, given.find(':')), _serverKey))
        throw Refusal(Unauthenticated, "Server key invalid");
}

// Goes from the open health check to the server calls and then to the table. A known path with the
// wrong method matches no row and ends as not found.
Json BuiltInServer::Route(const HttpRequest& request) {
    const std::string path = PathOf(request);
    Call call = CallOf(_realm, request);
    if (path == "/healthcheck") return Json::Object();
    if (Match("/v2/rpc/*", path, call.names)) return RouteServerCall(call, request);

    for (const Endpoint& endpoint : Endpoints) {
        if (endpoint.method != request.method || !Match(endpoint.path, path, call.names)) continue;
        if (endpoint.needsPlayer)
            RequirePlayer(call, request);
        else
            RequireServerKey(request);
        // Parsed only after the credential has been checked, so a caller without one hears of that
        // first and not of errors in the body.
        if (!request.body.empty()) call.body = Json::Parse(request.body);
        return endpoint.answer(call);
    }
    throw Refusal(NotFound, "Not Found");
}

// Accepts a player's token or the HTTP key. With the key the token is not looked at, so the user
// stays empty and calls that need a player are refused.
Json BuiltInServer::RouteServerCall(Call& call, const HttpRequest& request) {
    if (call.Query("http_key").empty())
        RequirePlayer(call, request, "Auth token or HTTP key required");
    else if (!Accounts::IsSameSecret(call.Query("http_key"), _httpKey))
        throw Refusal(Unauthenticated, "HTTP key invalid");

    const auto* found = std::ranges::find(ServerCalls, call.names[0], &ServerCall::id);
    if (found == std::end(ServerCalls)) throw Refusal(NotFound, "RPC function not found");
    if (found->needsPlayer && call.userId.empty())
        throw Refusal(PermissionDenied, "This call needs a player.");
    if (request.method == "POST") {
        // The body has to be a JSON string that itself contains JSON, as in "{\"id\":\"weekly\"}"
        // with the outer quotes, so it is parsed twice.
        if (!request.body.starts_with('"'))
            throw Refusal(InvalidArgument, "json: cannot unmarshal object into Go value of type string");
        const std::string payload = Json::Parse(request.body).AsText();
        if (!payload.empty()) call.body = Json::Parse(payload);
    }
    const Json answer = found->answer(call);
    // The answer is wrapped in the same way, as text within the payload.
    return ObjectOf({{"payload", answer.IsNull() ? "" : answer.ToText()}});
}

// Finds out who opens a socket, with the token in the query going before the one in the header.
// Gives nothing if the database is closed or the token is not good.
std::optional<Call> BuiltInServer::Admit(const HttpRequest& request) {
    if (!_realm.db.IsOpen()) return std::nullopt;
    Call call = CallOf(_realm, request);
    const std::string token =
        call.Query("token").empty() ? Credential(request, "Bearer ") : call.Query("token");
    if (!Accounts::Identify(call, token)) return std::nullopt;
    return call;
}

// Enters an admitted socket into the realm's list. A player who asks for status is shown as online
// and is told of his own joining, which must be sent before the socket is moved away.
void BuiltInServer::Attend(const Call& call, std::shared_ptr<WebSocket> socket) {
    const bool isShown = call.Query("status") == "true";
    if (isShown) {
        Json joins = Json::Array();
        joins.Add(ObjectOf({{"user_id", call.userId}, {"username", call.username}, {"status", ""}}));
        socket->Send(ObjectOf({{"status_presence_event", ObjectOf({{"joins", joins}})}}).ToText());
    }
    _realm.presences.push_back({call.userId, std::move(socket), isShown});
    const auto isHis = [&](const Realm::Presence& presence) { return presence.userId == call.userId; };
    // The new socket has been added at the back, so the first one found is the oldest and not the
    // one just opened.
    if (std::ranges::count_if(_realm.presences, isHis) > MostSocketsOfAPlayer)
        _realm.presences.erase(std::ranges::find_if(_realm.presences, isHis));
}

// The way in from within the app, without a port. It passes the same faults as a request; one end
// of the pair goes to the presences and the other to the caller. Failures are thrown, as there is
// no response to carry them.
Task<std::shared_ptr<WebSocket>> BuiltInServer::Connect(std::string url, double timeoutSeconds) {
    const std::weak_ptr<BuiltInServer> self = weak_from_this();
    const HttpRequest request{.url = std::move(url), .timeoutSeconds = timeoutSeconds};
    if (co_await Travel(request) != HttpFailure::None || self.expired())
        throw std::runtime_error("No connection");
    const std::optional<Call> call = Admit(request);
    if (!call) throw std::runtime_error("The handshake was refused");
    const auto [ours, theirs] = WebSocket::Pair();
    Attend(*call, ours);
    co_return theirs;
}

int BuiltInServer::Listen(int port) {
    _listener.emplace(
        [this](HttpRequest request) {
            // Anything but the socket's path is handled like a request from the app itself, the
            // faults of the settings included.
            if (PathOf(request) != "/ws") return Send(std::move(request));
            TaskSource<HttpResponse> answer;
            // The answer is ready at once, so the task is handed back completed. A 101 must carry
            // the key derived from the client's own, or the client gives up the handshake.
            answer.SetResult(
                _realm.presences.size() >= MostSockets ? HttpResponse{503, "Too many connections"}
                : !Admit(request)
                    ? HttpResponse{401, "Missing or invalid token"}
                    : HttpResponse{101,
                                   "",
                                   {{"Upgrade", "websocket"},
                                    {"Sec-WebSocket-Accept",
                                     WebSocket::AcceptKey(request.Header("Sec-WebSocket-Key"))}}});
            return answer.GetTask();
        },
        port);
    // Only the response has passed between the two steps, so the token is checked again to learn
    // whose socket this is. If it no longer holds, the socket is let go at the end of this
    // function.
    _listener->OnUpgrade([this](const HttpRequest& request, int socket) {
        std::shared_ptr<WebSocket> line = WebSocket::Accept(socket);
        if (const std::optional<Call> call = Admit(request)) Attend(*call, std::move(line));
    });
    return _listener->Port();
}

Task<void> BuiltInServer::TendSockets(std::weak_ptr<BuiltInServer> weakServer) {
    constexpr int RoundsPerPing = 60;
    // Starts at 1, so that round 0, the one that pings, comes up first after 60 waits of 250 ms,
    // which is every 15 seconds.
    for (int round = 1;; round = (round + 1) % RoundsPerPing) {
        co_await Delay(250);
        // Locked only after the wait and released at the end of each round, so the server is not
        // held while the loop sleeps.
        const std::shared_ptr<BuiltInServer> server = weakServer.lock();
        if (server == nullptr) co_return;
        server->_realm.presences.remove_if([round](const Realm::Presence& presence) {
            WebSocket& socket = *presence.socket;
            if (round == 0) socket.Ping();
            try {
                for (const std::string& text : socket.Receive()) {
                    const Json message = Json::Parse(text);
                    // A ping within a message is answered under the same cid:
                    // {"cid":"7","ping":{}} gets a pong with "7". Other messages are read and
                    // ignored.
                    if (message.Find("ping") != nullptr)
                        socket.Send(ObjectOf({{"cid", message["cid"]}, {"pong", Json::Object()}}).ToText());
                }
            } catch (const JsonError&) {
                socket.Close();
            }
            // Also removes the sockets that were closed elsewhere since the last round, as when an
            // account is deleted.
            return !socket.IsOpen();
        });
    }
}

}
