#pragma once
#include "common/Cloud/CloudServiceHandler.h"
#include "engine/Time/DateTime.h"
#include "server_client/Namespaces.h"

namespace QuorNakama {

// A signed-in player: a short-lived token, and a longer-lived one that renews it. All who hold a session share it, and
// a renewal changes it in place. Both tokens are credentials: never log them.
class ServerSession : public CloudSession {
public:
    // Asks no server. Throws ServerFailure for texts that are no tokens.
    ServerSession(std::string authToken, std::string refreshToken);

    const std::string& AuthToken() const { return _authToken; }
    const std::string& RefreshToken() const { return _refreshToken; }
    const std::string& UserId() const { return _userId; }
    const std::string& Username() const { return _username; }

    // The account was made with this sign-in, and holds nothing yet.
    bool IsOfNewAccount() const { return _isOfNewAccount; }

    bool HasExpired(DateTime at) const { return at > _expiry; }
    bool HasRefreshExpired(DateTime at) const { return at > _refreshExpiry; }

    // Asked for a new session of the same player when this one is too old to be renewed. May be empty, or give none.
    std::function<Task<std::shared_ptr<ServerSession>>()> SignInAgain;

private:
    friend class ServerClient;
    void TakeTokensOf(const ServerSession& other);

    std::string _authToken, _refreshToken, _userId, _username;
    DateTime _expiry, _refreshExpiry;
    bool _isOfNewAccount = false;
    Task<void> _renewal; // requests that find the token run out wait for the same one
};

using SessionPointer = std::shared_ptr<ServerSession>;

}
