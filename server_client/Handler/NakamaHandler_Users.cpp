/*
 * Serves the player's own account and the public data of other players. A change is sent by
 * ChangeAccount, checked against the server's copy if the answer fails, and followed by a renewal
 * of the session. The account in _connection is what the getters read, and ReadAccount brings it
 * up to date. Requests for single players are gathered in _askedFor for one step and answered
 * together through _answer.
 */
#include "server_client/Handler/NakamaHandler.h"

#include "common/Analytics/AnalyticsManager.h"
#include "common/Values/Lists.h"
#include "engine/Core/Log.h"
#include "engine/Text/Digest.h"
#include "engine/Text/Format.h"
#include "server_client/Handler/NakamaAuthenticator.h"
#include "server_client/Handler/NakamaLeaderboardManager.h"
#include "server_client/Handler/NakamaLogger.h"

namespace QuorNakama {

static constexpr ServerLog serverLog{NakamaHandler::LOG_CODE};

// Both are needed: a sign-in whose account could not be read is online without an account.
bool NakamaHandler::IsConnectedToAccount() const {
    return OnlineStatus() == OnlineState::ONLINE && _connection.Account;
}

const ServerUser& NakamaHandler::OwnUser() const {
    // Gives the reference something to point to when there is no account, which makes the getters
    // return empty texts.
    static const ServerUser nobody;
    return IsConnectedToAccount() ? _connection.Account->User : nobody;
}

// Each sends only what it changes: the rest may be another by now, from the player's other device.
Task<CloudServiceHandler::StatusCode> NakamaHandler::ChangeUsername(std::string newName) {
    // The name goes in twice: in the update for the server, and as the sign that analytics and
    // leaderboards must follow. The avatar passes none and skips both.
    return ChangeAccount({.Username = newName}, newName);
}

Task<CloudServiceHandler::StatusCode> NakamaHandler::ChangeDisplayName(std::string newName) {
    return ChangeAccount({.DisplayName = newName}, newName);
}

Task<CloudServiceHandler::StatusCode> NakamaHandler::ChangeAvatarURL(std::string newAvatarURL) {
    return ChangeAccount({.AvatarUrl = newAvatarURL}, {});
}

// A field that is not set is compared with itself and passes. An update with just the username
// "Ann" thus holds for a user named "Ann", whatever his display name and avatar.
static bool Holds(const ServerUser& user, const AccountUpdate& update) {
    return update.Username.value_or(user.Username) == user.Username &&
           update.DisplayName.value_or(user.DisplayName) == user.DisplayName &&
           update.AvatarUrl.value_or(user.AvatarUrl) == user.AvatarUrl;
}

Task<CloudServiceHandler::StatusCode> NakamaHandler::ChangeAccount(AccountUpdate update,
                                                                   std::optional<std::string> newName) {
    // The account itself may not have been heard of yet.
    if (OnlineStatus() != OnlineState::ONLINE || !_connection.IsSignedIn()) co_return StatusCode::OTHER;
    // Done before sending, so that a session at the end of its life is replaced first.
    co_await HandleRefreshExpirationAsync();
    try {
        const AnyTask sending = SignedInConnection().Client()->UpdateAccount(_connection.Session, update);
        co_await sending;
        // Where the answer is an error, or lost, it may have been carried out all the same.
        if (!sending.IsCompleted()) {
            // If "Ann" was sent and the answer got lost, the account is read back: when it says
            // "Ann" the change counts as made, otherwise it is a FAIL. An error in reading is a
            // FAIL too.
            co_await ReadAccount();
            if (!Holds(OwnUser(), update)) co_return StatusCode::FAIL;
        }
        co_await OnUpdateUsername();
    } catch (const std::exception&) {
        co_return StatusCode::FAIL;
    }
    // Null asks for a renewal of the present session. Its result is not looked at, as the change
    // has been made by now.
    co_await RefreshSessionAsync(nullptr); // the token carries the name
    if (newName) {
        AnalyticsManager::Instance()->SendSyncId("change_username", GetUserId() + "_" + *newName);
        co_await _leaderboardManager->UpdateAllGlobalBoards();
    }
    co_return StatusCode::SUCCESS;
}

Task<void> NakamaHandler::ReadAccount() {
    // Errors go to the caller. The account is stored only if the session still belongs to the same
    // user, and this also fills in one that was missing since the sign-in.
    ServerAccount account = co_await SignedInConnection().Client()->GetAccount(_connection.Session);
    // He may have signed in to another one meanwhile.
    if (!_connection.IsSignedIn() || _connection.Session->UserId() != account.User.Id) co_return;
    _connection.Account = std::move(account);
    NakamaAuthenticator::NoteAccount();
}

void NakamaHandler::PrintProfile() {
    if (IsConnectedToAccount())
        serverLog.Info(Format("username: {0}, userId: {1}", GetUsername(), GetUserId()));
}

void NakamaHandler::PrintThirdPartyLinks() {
    if (!IsConnectedToAccount()) return;
    serverLog.Info(Format("This user is linked to [Facebook: {0}, Apple: {1}", !OwnUser().FacebookId.empty(),
                          !OwnUser().AppleId.empty()));
}

Task<NakamaHandler::Users> NakamaHandler::GetUsers(std::vector<std::string> userIds) {
    // Being offline is an ordinary state and gives none without a word; an account without a
    // session is worth a warning.
    if (!IsConnectedToAccount()) co_return std::nullopt;
    if (!_connection.IsSignedIn()) {
        Log::Warning("Failed to get Nakama users: There is no session");
        co_return std::nullopt;
    }
    co_return co_await _connection.Client()->GetUsers(_connection.Session, std::move(userIds));
}

Task<NakamaHandler::Users> NakamaHandler::GetWithOthers(const std::string& userId) {
    // The first to ask in a step starts the request, and the others join its list. If A, B and A
    // are asked for, one request goes out for A and B, and all three callers share its answer.
    // Sending empties the list, so the next to ask starts a new one.
    if (_askedFor.empty()) {
        _answer = [self = Ref(this)]() -> Task<Users> {
            co_await NextFrame();
            if (self == nullptr) co_await TaskSource<void>().GetTask(); // as a request whose owner is gone
            co_return co_await self->GetUsers(std::exchange(self->_askedFor, {}));
        };
    }
    if (!Contains(_askedFor, userId)) _askedFor.push_back(userId);
    return _answer;
}

Task<std::optional<ServerUser>> NakamaHandler::GetUser(std::string userId) {
    if (!IsConnectedToAccount()) co_return std::nullopt;
    // The server would refuse the others with an id that is none.
    const Users users = co_await (IsGuid(userId) ? GetWithOthers(userId) : GetUsers({userId}));
    if (!users) co_return std::nullopt;
    // The shared answer also holds players that others asked for, so the right one is picked by
    // id. An id that the server does not know gives none.
    const auto found = std::ranges::find(*users, userId, &ServerUser::Id);
    co_return found != users->end() ? std::optional(*found) : std::nullopt;
}

Task<std::optional<std::string>> NakamaHandler::GetDisplayName(std::string otherPlayerId) {
    const auto user = co_await GetUser(std::move(otherPlayerId));
    // None means that the player was not found, while an empty text is a player without a display
    // name.
    co_return user ? std::optional(user->DisplayName) : std::nullopt;
}

Task<std::optional<std::string>> NakamaHandler::GetAvatarURL(std::string otherPlayerId) {
    const auto user = co_await GetUser(std::move(otherPlayerId));
    co_return user ? std::optional(user->AvatarUrl) : std::nullopt;
}

}
