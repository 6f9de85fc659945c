#pragma once
#include "server_client/Wire/ServerClient.h"

namespace QuorNakama {

// The standing connection by which the server sees that the player is online. While it is open it is read a few times
// a second, which keeps it alive.
class RealtimeSocket {
public:
    explicit RealtimeSocket(std::shared_ptr<ServerClient> client) : _client(std::move(client)) {}

    // Replaces the connection that there may be.
    Task<void> Connect(SessionPointer session, bool appearOnline, double timeoutSeconds,
                       std::string language);
    bool IsConnected() const;
    // It was connected, and nobody here has closed it.
    bool HasBroken() const { return _line != nullptr && !IsConnected(); }
    void Close();

private:
    std::shared_ptr<ServerClient> _client;
    std::shared_ptr<WebSocket> _line;
};

}
