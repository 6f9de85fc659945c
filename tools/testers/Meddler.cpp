/*
 * Stands between the game and the built-in server and spoils the answers to chosen kinds of
 * requests. Send and Connect both pass the request on first, note what came back under its kind,
 * and then hand it over whole or spoilt. The seed moves on with each request picked for spoiling.
 * The noted answers belong to the caller and must outlive requests still under way.
 */
#include "tools/testers/Meddler.h"

#include "common/Cloud/WireText.h"
#include "common/Values/TextUtility.h"
#include "local/Server/BuiltInServer.h"

namespace Snorb {

namespace {

std::string KindOf(const HttpRequest& request) {
    std::vector<std::string> names = TextUtility::Split(request.url.substr(0, request.url.find('?')), '/');
    if (names.size() > 3 && (names[2] == "leaderboard" || (names[2] == "storage" && names.size() > 4))) {
        for (size_t i = 3; i < names.size(); i++) {
            if (names[i] != "owner") names[i] = "*";
        }
    }
    return request.method + " " + TextUtility::Join(names, "/");
}

}

Meddler::Meddler(std::vector<std::string> kinds, Harm harm, uint64_t seed, Answers& heard)
    : _kinds(std::move(kinds)), _harm(harm), _seed(seed), _heard(heard) {
    Local::BuiltInServer::Running();
    TakeRole();
}

Task<HttpResponse> Meddler::Send(HttpRequest request) {
    const std::string kind = KindOf(request);
    const bool isSpoilt = std::ranges::count(_kinds, kind) > 0;
    const Harm harm = _harm;
    // Drawn before the wait, so the order of the requests decides the seeds, not that of the
    // answers.
    const uint64_t seed = isSpoilt ? _seed++ : 0;
    Answers& heard = _heard; // the run may end over the wait, and this object with it
    const HttpResponse response = co_await Local::BuiltInServer::Running().Send(std::move(request));
    if (!response.IsSuccess()) co_return response;
    // Keeps the longest answer of each kind; failures were returned above, unnoted and unspoilt.
    if (response.body.size() > heard[kind].size()) heard[kind] = response.body;
    co_return isSpoilt ? Spoilt(response.body, harm, seed) : response;
}

Task<std::shared_ptr<WebSocket>> Meddler::Connect(std::string url, double timeoutSeconds) {
    const std::string kind = KindOf({.method = "GET", .url = url});
    const auto socket = co_await Local::BuiltInServer::Running().Connect(std::move(url), timeoutSeconds);
    for (std::string& greeting : socket->Receive()) _heard[kind] = std::move(greeting);
    if (std::ranges::count(_kinds, kind) == 0) co_return socket;

    const HttpResponse message = Spoilt(_heard[kind], _harm, _seed++);
    if (!message.IsSuccess()) throw std::runtime_error("The handshake was refused");
    // The game gets one end of a new pair instead of the server's socket, and hears only the
    // spoilt greeting on it.
    const auto [ours, theirs] = WebSocket::Pair();
    ours->Send(message.body);
    if (_harm != Harm::Cut) _line = ours; // or it hangs up
    co_return theirs;
}

HttpResponse Meddler::Spoilt(const std::string& answer, Harm harm, uint64_t seed) {
    switch (harm) {
    case Harm::Missing:
        return {404, R"({"code": 5, "message": "Not Found"})"};
    case Harm::Refused:
        return {400, R"({"code": 3, "message": null})"};
    case Harm::Unauthorised:
        return {401, R"({"code": 16, "message": "Auth token invalid"})"};
    case Harm::ServerError:
        return {500, "<html>Oops</html>"};
    case Harm::Cut:
    case Harm::OtherShape:
    case Harm::Hollow:
        // Of a call, these befall what it has to say, and leave the envelope whole.
        if (const Json body = Json::Parse(answer); body["payload"].IsText())
            return {200, Wire::ObjectOf({{"payload", Spoil(body["payload"].AsText(), harm, seed)}}).ToText()};
        [[fallthrough]];
    default:
        return {200, Spoil(answer, harm, seed)};
    }
}

}
