/*
 * Keeps a session's two tokens and what their claims tell: who the player is, and when each token
 * runs out. The constructor reads them once, so the getters and expiry checks need no parsing.
 */
#include "server_client/Wire/ServerSession.h"

#include "common/Cloud/WireText.h"
#include "server_client/Wire/ServerRecords.h"

namespace QuorNakama {

// The middle of a token's three parts.
static Json ClaimsOf(const std::string& token) {
    // Equal positions mean no dot or a single one, so there is no middle part. For "a.b.c" they
    // are 1 and 3, which gives "b".
    const size_t first = token.find('.'), last = token.rfind('.');
    if (first == last) return {};
    return Json::Parse(Wire::FromBase64Url(token.substr(first + 1, last - first - 1)).value_or(""));
}

ServerSession::ServerSession(std::string authToken, std::string refreshToken)
    : _authToken(std::move(authToken)), _refreshToken(std::move(refreshToken)) {
    try {
        const Json claims = ClaimsOf(_authToken);
        _userId = claims["uid"].AsText();
        _username = Wire::TextOf(claims["usn"]);
        _expiry = DateTime::FromUnixSeconds(Wire::NumberOf(claims["exp"]));
        _refreshExpiry = DateTime::FromUnixSeconds(Wire::NumberOf(ClaimsOf(_refreshToken)["exp"]));
    } catch (const JsonError&) {
        throw ServerFailure("The session's tokens can't be read");
    }
}

// SignInAgain, _isOfNewAccount and _renewal stay this session's own; requests may be waiting for
// that _renewal.
void ServerSession::TakeTokensOf(const ServerSession& other) {
    _authToken = other._authToken;
    _refreshToken = other._refreshToken;
    _userId = other._userId;
    _username = other._username;
    _expiry = other._expiry;
    _refreshExpiry = other._refreshExpiry;
}

}
