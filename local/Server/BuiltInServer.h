#pragma once
#include "common/Cloud/IBuiltInServer.h"
#include "engine/Net/HttpListener.h"
#include "local/Server/Realm.h"

namespace Local {

// The game server that the game has with it, so that it needs no network. It answers the same requests as one on the
// network, with the same bodies and refusals, a few frames later; it checks every key, token and right. How slow or
// faulty it is stands in its settings (BuiltInServerSettings.h).
class BuiltInServer : public IBuiltInServer, public std::enable_shared_from_this<BuiltInServer> {
public:
    // Started by the first call, for the rest of the run.
    static BuiltInServer& Running();

    const std::string& ServerKey() const { return _serverKey; }
    const std::string& HttpKey() const { return _httpKey; }
    // What it keeps, for whoever runs it.
    Realm& GetRealm() { return _realm; }

    Task<HttpResponse> Send(HttpRequest request) override;
    Task<std::shared_ptr<WebSocket>> Connect(std::string url, double timeoutSeconds) override;
    // Also answers on 127.0.0.1 from now on. Port 0 takes a free one; the answer is the port.
    int Listen(int port);

    // At once, and whatever the settings say of faults.
    HttpResponse Answer(const HttpRequest& request);

private:
    BuiltInServer();
    Json Route(const HttpRequest& request);
    Json RouteServerCall(Call& call, const HttpRequest& request);
    void RequireServerKey(const HttpRequest& request) const;
    // Who may open a socket with this request, if anybody.
    std::optional<Call> Admit(const HttpRequest& request);
    void Attend(const Call& call, std::shared_ptr<WebSocket> socket);
    static Task<void> TendSockets(std::weak_ptr<BuiltInServer> weakServer);

    Realm _realm;
    std::string _serverKey, _httpKey;
    std::optional<HttpListener> _listener;
};

}
