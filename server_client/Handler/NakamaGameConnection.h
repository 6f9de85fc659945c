#pragma once
#include "server_client/Wire/RealtimeSocket.h"

namespace QuorNakama {

// What the handler holds of the server. Others read it at the moment of a call and keep nothing of it.
class NakamaGameConnection {
public:
    SessionPointer Session;
    std::optional<ServerAccount> Account;

    const std::shared_ptr<ServerClient>& Client() const { return _client; }
    const std::shared_ptr<RealtimeSocket>& Socket() const { return _socket; }
    bool IsSignedIn() const { return _client != nullptr && Session != nullptr; }

    void Init(std::shared_ptr<ServerClient> client, std::shared_ptr<RealtimeSocket> socket,
              std::optional<ServerAccount> account, SessionPointer session) {
        SetClient(std::move(client), std::move(socket));
        Account = std::move(account);
        Session = std::move(session);
    }
    void SetClient(std::shared_ptr<ServerClient> client, std::shared_ptr<RealtimeSocket> socket) {
        _client = std::move(client);
        _socket = std::move(socket);
    }
    // The socket stays.
    void Logout() { Init(nullptr, _socket, std::nullopt, nullptr); }

private:
    std::shared_ptr<ServerClient> _client;
    std::shared_ptr<RealtimeSocket> _socket;
};

}
