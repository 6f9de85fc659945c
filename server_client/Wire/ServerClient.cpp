/*
 * Carries a request to the network or the built-in server, repeats it after certain failures, and
 * turns the answer into JSON or an exception. SendWithKey and SendWithSession add the
 * authorization and pass on to Send, which hands over each try by HandOver and judges the last
 * answer by AnswerOf. SendWithSession renews a session that is about to run out or was refused,
 * and callers that need this at the same time share one renewal. After waiting for an answer or a
 * pause, HaltUnlessOwned stops the coroutine for good if the owner is gone.
 */
#include "server_client/Wire/ServerClient.h"

#include "common/Cloud/IBuiltInServer.h"
#include "common/Cloud/WireText.h"
#include "engine/App/App.h"
#include "engine/App/Device.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Log.h"
#include "engine/Net/NetworkActivity.h"
#include "engine/Text/Digest.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"

#include <chrono>
#include <set>

// How a request travels. What the requests are stands in ServerClient_Requests.cpp.
namespace QuorNakama {

namespace {

// A token that has less left may run out on its way.
constexpr double RenewalMarginSeconds = 10;

// Requests under way that do more than ask, also between two tries. The answer may be what pays the player, so a closed game
// waits for it.
struct Unanswered {
    int count = 0;
    bool isWaitedFor = false;
};
AppStatic<Unanswered> unanswered;

Task<void> UntilAnswered(AnyTask answer) {
    // The condition is handed to the app just once, at the first such request; it reads the shared
    // count, so it holds for later ones too.
    if (!std::exchange(unanswered->isWaitedFor, true)) App::EndAfter([] { return unanswered->count > 0; });
    unanswered->count++;
    // The built-in server and a pause take their time by the clock, too.
    const auto waiting = Clock::IsDrivenBySteps() ? nullptr : std::make_unique<NetworkActivity>();
    co_await answer;
    unanswered->count--;
}

// 502 to 504 come from what stands in front of a server that is away.
bool IsWorthAnotherTry(const HttpResponse& response) {
    // A timeout is not among these, so a request that has waited its full time is not repeated.
    return response.failure == HttpFailure::NoConnection || response.failure == HttpFailure::Broken ||
           (response.status >= 502 && response.status <= 504);
}

Json ObjectOrNull(const std::string& text) {
    // Text that is no JSON, and JSON that is no object, both give null, so callers need only one
    // check.
    try {
        Json json = Json::Parse(text);
        if (json.IsObject()) return json;
    } catch (const JsonError&) {
    }
    return {};
}

// What its operator, or who has named it in the settings, must mend; empty where there is nothing.
std::string FaultOf(const std::string& path, const HttpResponse& response) {
    if (response.failure == HttpFailure::BadRequest) return "scheme, host and port make no address";
    if (response.failure == HttpFailure::NoConnection && Device::IsInternetReachable())
        return "nobody answers at this host and port, or a proxy refuses them";
    if (response.failure == HttpFailure::Untrusted) return "its certificate is refused";
    const Json body = ObjectOrNull(response.body);
    // A 503 with a JSON object comes from the game server itself and passes on to the reasons
    // below; a 503 with a web page is put down to the proxy. This must stand before the next
    // check, which would take the same answer for another service.
    if (response.status != 0 && body.IsNull() && IsWorthAnotherTry(response))
        return "the proxy before it does not reach it";
    if (response.failure == HttpFailure::Broken || (response.status != 0 && body.IsNull()))
        return "it gives no answer that can be read; this may be another service's port, or the wrong scheme";
    const std::string reason = body["message"].IsText() ? body["message"].AsText() : "";
    return reason == "Server key invalid"                ? "it refuses the serverKey"
           : reason == "HTTP key invalid"                ? "it refuses the httpKey"
           : reason == "Auth token or HTTP key required" ? "the settings lack its httpKey"
           : reason == "RPC function not found" ? "it lacks the call " + path.substr(path.rfind('/') + 1)
           : reason == "Not Found"              ? "it knows no players' calls; this may be its console's port"
                                                : "";
}

Json AnswerOf(const HttpResponse& response) {
    // A cancelled request is told apart first, so that it doesn't look like a failure of the
    // server.
    if (response.failure == HttpFailure::Cancelled) throw TaskCancelled();
    if (response.failure != HttpFailure::None) throw ServerFailure(response.ErrorText());
    Json body = ObjectOrNull(response.body);
    if (response.IsSuccess()) {
        if (body.IsNull()) throw ServerFailure("The server's answer can't be read");
        return body;
    }
    // Only an error with an integer code counts as a refusal: status 404 with code 5 gives
    // ServerRefusal(404, 5), while a bare 404 page gives ServerFailure.
    if (body["code"].GetKind() != Json::Kind::Integer) throw ServerFailure(response.ErrorText());
    throw ServerRefusal(response.status, int(body["code"].AsInteger()),
                        body["message"].IsText() ? body["message"].AsText() : response.ErrorText());
}

}

std::shared_ptr<ServerClient> ServerClient::Create(NakamaKey key, const Object* owner) {
    // The constructor is private, which rules out make_shared, and shared_from_this needs a
    // shared_ptr to exist.
    return std::shared_ptr<ServerClient>(new ServerClient(std::move(key), owner));
}

ServerClient::ServerClient(NakamaKey key, const Object* owner) : _key(std::move(key)) {
    // Without an owner the optional stays empty. That differs from a reference whose object is
    // gone, and HaltUnlessOwned relies on the difference.
    if (owner != nullptr) _owner = Ref<Object>(owner);
}

bool ServerClient::IsBuiltIn() const {
    return _key.Scheme == IBuiltInServer::Scheme;
}

std::string ServerClient::Address() const {
    return IsBuiltIn() ? _key.Scheme : Format("{0}://{1}:{2}", _key.Scheme, _key.ServerIp, _key.PortNumber);
}

CancelToken ServerClient::CancelAfter(double milliseconds) const {
    CancelSource source;
    // A run without a window outruns the network, which keeps to the device's own clock.
    using Watch = std::chrono::steady_clock;
    // For the built-in server the end is already reached, so only the Delay counts. For any other,
    // both the Delay and the device's clock must have run their time.
    const auto end = Watch::now() + std::chrono::duration<double, std::milli>(IsBuiltIn() ? 0 : milliseconds);
    Task<void>([source, milliseconds, end]() mutable -> Task<void> {
        co_await Delay(milliseconds);
        while (Watch::now() < end) co_await Delay(100);
        source.Cancel();
    });
    return source.Token();
}

Task<void> ServerClient::HaltUnlessOwned() const {
    TaskSource<void> source;
    // Where the owner is gone the task gets no result, so the coroutine that awaits it never goes
    // on.
    if (!_owner || *_owner != nullptr) source.SetResult();
    return source.GetTask();
}

Task<HttpResponse> ServerClient::HandOver(HttpRequest request, CancelToken canceller) {
    if (!IsBuiltIn()) {
        request.url = Address() + request.url;
        return Http::Send(std::move(request), canceller);
    }
    IBuiltInServer* server = IBuiltInServer::Instance();
    if (server == nullptr) throw ServerFailure("No server is built in");
    return server->Send(std::move(request)).WithCancel(canceller);
}

void ServerClient::TellOfFault(const std::string& fault) const {
    static AppStatic<std::set<std::string>> told;
    const std::string line = Format("The game server {0} can't be used as it is: {1}.", Address(), fault);
    // The whole line is the key, so another address or another fault is still told. The built-in
    // server is left out.
    if (!fault.empty() && !IsBuiltIn() && told->insert(line).second) Log::Warning(line);
}

Task<Json> ServerClient::Send(Request request, std::string authorization) {
    // Holds the client until the last try is over, even if the caller lets go of it meanwhile.
    const auto self = shared_from_this();
    HttpRequest sent{.method = request.method, .url = request.path, .timeoutSeconds = TimeoutSeconds};
    if (!request.query.empty()) sent.url += "?" + Url::ToQuery(request.query);
    if (!authorization.empty()) sent.headers.emplace_back("Authorization", authorization);
    if (request.body) {
        sent.headers.emplace_back("Content-Type", "application/json");
        sent.body = request.body->ToText();
    }

    const bool onlyAsks = sent.method == "GET";
    const RetryConfiguration retry = request.options.retry.value_or(GlobalRetryConfiguration);
    // The first try is no retry: with MaxRetries 3 a request goes out up to four times.
    for (int retries = 0;; retries++) {
        request.options.canceller.ThrowIfCancelled();
        // HandOver gets a copy, because it puts the address before the path and the next try needs
        // the bare path again.
        const Task<HttpResponse> answer = HandOver(sent, request.options.canceller);
        co_await (onlyAsks ? AnyTask(answer) : UntilAnswered(answer));
        co_await HaltUnlessOwned();
        if (!IsWorthAnotherTry(answer.Result()) || retries >= retry.MaxRetries) {
            TellOfFault(FaultOf(request.path, answer.Result()));
            co_return AnswerOf(answer.Result());
        }

        // The pause doubles each time: a base of 500 gives 500, 1000 and then 2000 milliseconds.
        const Task<void> pause = Delay(std::ldexp(retry.BaseDelayMs, retries));
        co_await (onlyAsks ? AnyTask(pause) : UntilAnswered(pause));
        co_await HaltUnlessOwned();
        if (retry.RetryListener) retry.RetryListener();
    }
}

Task<Json> ServerClient::SendWithKey(Request request) {
    // In Basic authorization the server key stands as the user name, and nothing follows the colon
    // as password.
    return Send(std::move(request), "Basic " + ToBase64(_key.ServerKey + ":"));
}

Task<Json> ServerClient::SendWithSession(SessionPointer session, Request request) {
    const auto self = shared_from_this();
    if (session == nullptr) throw ServerFailure("There is no session");
    // There are at most two rounds. The renewal stands at the top of the second, since C++ allows
    // no co_await inside a catch block.
    for (bool wasRefused = false;; wasRefused = true) {
        if (wasRefused || session->HasExpired(Clock::UtcNow().AddSeconds(RenewalMarginSeconds)))
            co_await RefreshSession(session);
        try {
            co_return co_await Send(request, "Bearer " + session->AuthToken());
        } catch (const ServerRefusal& refusal) {
            // The device's clock may be slow, or the computer have slept.
            if (wasRefused || std::string_view(refusal.what()) != "Auth token invalid") throw;
        }
    }
}

Task<void> ServerClient::RefreshSession(SessionPointer session) {
    if (session == nullptr) throw ServerFailure("There is no session");
    // Whoever comes while a renewal is running awaits that one, so the refresh token isn't sent
    // twice at once.
    if (!session->_renewal.IsRunning()) session->_renewal = Renew(session);
    co_await session->_renewal;
}

// Only the server says whether a session is too old to be renewed.
Task<void> ServerClient::Renew(SessionPointer session) {
    try {
        const Json answer = co_await SendWithKey({"POST",
                                                  "/v2/account/session/refresh",
                                                  {},
                                                  Wire::ObjectOf({{"token", session->RefreshToken()}})});
        // The tokens go into the same session object, so everyone who holds it uses the new ones.
        co_return session->TakeTokensOf(
            ServerSession(answer["token"].AsText(), answer["refresh_token"].AsText()));
    } catch (const ServerRefusal& refusal) {
        // Only an Unauthenticated refusal of a session that can sign in again goes on below; other
        // refusals reach the caller, as do failures of the connection.
        if (refusal.GrpcStatusCode != Wire::Unauthenticated || !session->SignInAgain) throw;
    }
    const SessionPointer successor = co_await session->SignInAgain();
    if (successor == nullptr) throw ServerFailure("The session has run out");
    session->TakeTokensOf(*successor);
}

Task<std::shared_ptr<WebSocket>> ServerClient::OpenSocket(SessionPointer session, bool appearOnline,
                                                          double timeoutSeconds, std::string language) {
    const auto self = shared_from_this();
    // Here the session is renewed only after a failed opening, and once at most.
    for (bool wasRefused = false;; wasRefused = true) {
        if (wasRefused) co_await RefreshSession(session);
        const std::string url = "/ws?" + Url::ToQuery({{"lang", language},
                                                       {"status", appearOnline ? "true" : "false"},
                                                       {"token", session->AuthToken()}});
        IBuiltInServer* server = IsBuiltIn() ? IBuiltInServer::Instance() : nullptr;
        const Task<std::shared_ptr<WebSocket>> opening =
            server != nullptr ? server->Connect(url, timeoutSeconds)
                              : WebSocket::Connect(Address() + url, timeoutSeconds);
        co_await AnyTask(opening);
        co_await HaltUnlessOwned();
        // A failed opening doesn't say why, so the clock decides: if the session has expired, a
        // renewal may help; otherwise the outcome goes to the caller as it is.
        const bool hasRunOut = !wasRefused && session->HasExpired(Clock::UtcNow());
        if (opening.IsCompleted() || !hasRunOut) co_return opening.Result();
    }
}

}
