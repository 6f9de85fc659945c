#pragma once
#include "common/Cloud/IBuiltInServer.h"
#include "tools/testers/Harm.h"

#include <map>

namespace Snorb {

// Stands between the game and its built-in server for one run of the app, and spoils the answers of some kinds. A kind is
// the request's method and path without what is particular to it: "GET /v2/leaderboard/*". The
// socket's messages are of the kind "GET /ws".
class Meddler : public IBuiltInServer {
public:
    using Answers = std::map<std::string, std::string>; // the longest of each kind, as the server gave it

    // Before the first step. What it has heard outlives the game.
    Meddler(std::vector<std::string> kinds, Harm harm, uint64_t seed, Answers& heard);

    Task<HttpResponse> Send(HttpRequest request) override;
    Task<std::shared_ptr<WebSocket>> Connect(std::string url, double timeoutSeconds) override;

    static HttpResponse Spoilt(const std::string& answer, Harm harm, uint64_t seed);

private:
    std::vector<std::string> _kinds;
    Harm _harm;
    uint64_t _seed;
    Answers& _heard;
    std::shared_ptr<WebSocket> _line; // the server's end of a spoilt socket
};

}
