#pragma once
#include "common/Singletons/OptionalService.h"
#include "engine/Net/Http.h"
#include "engine/Net/WebSocket.h"

namespace Common {

// A game server within this program. The client hands it the very requests that would go over the network, when the
// server's scheme is this one; their addresses are path and query alone.
class IBuiltInServer : public OptionalService<IBuiltInServer> {
public:
    static constexpr const char* Scheme = "built-in";

    // As Http::Send and WebSocket::Connect.
    virtual Task<HttpResponse> Send(HttpRequest request) = 0;
    virtual Task<std::shared_ptr<WebSocket>> Connect(std::string url, double timeoutSeconds) = 0;
};

}
