/*
 * Connects the game to its server, signs the player in, keeps the session renewed and routes
 * remote calls. A start runs from Initialize through Connect and TryConnect, which restores or
 * creates a session, to EnterWithSession. These paths end in SetInitStatus, which settles the
 * online status and loads the saved data. The client, socket, session and account are shared
 * through _connection, where a session counts as signed in once it is set there. _initializing
 * keeps a second start out, and _initialized says that the game can be played, online or not. The
 * tokens in the device store carry a session over to the next start.
 */
#include "server_client/Handler/NakamaHandler.h"

#include "common/Loading/LoadingManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Store/Drawers.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "server_client/Handler/MetaKitManager.h"
#include "server_client/Handler/NakamaAuthenticator.h"
#include "server_client/Handler/NakamaDataManager.h"
#include "server_client/Handler/NakamaKeyReference.h"
#include "server_client/Handler/NakamaLeaderboardManager.h"
#include "server_client/Handler/NakamaLogger.h"

namespace QuorNakama {

static const ComputersOwn own{NakamaHandler::AUTH_TOKEN_KEY, NakamaHandler::REFRESH_TOKEN_KEY};
static constexpr ServerLog serverLog{NakamaHandler::LOG_CODE};

// It reports and changes no status: going offline is left to the callers. The message of the error
// goes to the log, while the tracked text names what was being done, so "REFRESHING" gives "An
// error occurred REFRESHING Nakama, defaulting status to offline".
static void ReportUnreached(std::string_view doing, const std::exception& error) {
    serverLog.Warning(Format("An error occurred reaching Nakama, defaulting status to offline; message: {0}",
                             error.what()));
    serverLog.Track(
        Format("{0} An error occurred {1} Nakama, defaulting status to offline", serverLog.logCode, doing),
        &error);
}

// The two belong together: RestoreSession builds a session from this pair, and TryConnect does not
// try that without the first one.
static void StoreTokens(const ServerSession& session) {
    DeviceStore::SetText(NakamaHandler::AUTH_TOKEN_KEY, session.AuthToken());
    DeviceStore::SetText(NakamaHandler::REFRESH_TOKEN_KEY, session.RefreshToken());
}

NakamaHandler* NakamaHandler::Instance() {
    return dynamic_cast<NakamaHandler*>(CloudServiceHandler::Instance());
}

// The reference is to the live connection. After a wait, the session read through it may be
// another one, or none.
NakamaGameConnection& NakamaHandler::SignedInConnection() {
    NakamaHandler* handler = Instance();
    if (handler == nullptr || !handler->_connection.IsSignedIn()) throw ServerFailure("There is no session");
    return handler->_connection;
}

NakamaAuthenticator& NakamaHandler::Authenticator() const {
    return *_authenticator;
}

NakamaDataManager& NakamaHandler::DataManager() const {
    return *_dataManager;
}

// The same three objects serve under their own types in this class and as the services of the base
// class.
void NakamaHandler::OnCreated() {
    CloudServiceHandler::OnCreated();
    _authenticationService = _authenticator;
    _cloudIOService = _dataManager;
    _leaderboardService = _leaderboardManager;
}

std::string_view NakamaHandler::AuthTypeName() const {
    return NameOf(_authenticator->AuthType());
}

float NakamaHandler::SecondsSinceOperationStart() const {
    return float(Clock::GameSeconds() - _operationStartTime);
}

// With a slow server the game starts offline, and is connected while it is open. Only a player without an account here
// waits.
Task<void> NakamaHandler::Initialize() {
    // The start is kept in _start and not in a local, as it may go on after this method has
    // returned. The account is noted beforehand, because a sign-in may put another in its place,
    // and the test after the loop compares the two.
    if (_initialized) co_return;
    const std::string player = DeviceStore::Account();
    _start = InitializeCloudServiceAsync(true);
    const auto client = _connection.Client();
    // Without an account the end is now, so the loop is skipped and the start is awaited in full.
    // With one, a start at second 2 may be waited for until second 8; a wait that ends at 5.5 is
    // followed by another of 2500 ms.
    const double end = Clock::GameSeconds() + (player.empty() ? 0 : SecondsOfPatience);
    while (_start.IsRunning() && Clock::GameSeconds() < end) // a sleep does not count
        co_await AnyTask(_start.WithCancel(client->CancelAfter((end - Clock::GameSeconds()) * 1000)));
    // Once signed in, only the cloud save is missing, and that is worth the wait.
    if (!_start.IsRunning() || _connection.Session != nullptr || player.empty() ||
        DeviceStore::Account() != player)
        co_return co_await _start;
    // Reached with a known player, no session yet and the start still running. The game opens with
    // the device's data, and SetInitStatus later sets the status and calls the data manager's Init
    // once more. _initializing stays true until then, so no second start can begin beside this
    // one.
    serverLog.Info("The server is slow. The game starts without it");
    SetOnlineStatus(OnlineState::OFFLINE);
    co_await _dataManager->Init();
    _initialized = true;
}

// Refuses while a start is running or a session exists. This is why a failed connection has to
// clear its session: if it stayed, no later attempt would get past this test.
bool NakamaHandler::CanInitialize() {
    if (_initializing) {
        serverLog.Warning(Format("In the process of initializing with AuthType: {0}", AuthTypeName()));
        return false;
    }
    if (_connection.Session != nullptr) {
        serverLog.Warning(
            Format("Connection already exists. Cannot initialize with AuthType: {0}", AuthTypeName()));
        return false;
    }
    return true;
}

Task<void> NakamaHandler::InitializeCloudServiceAsync(bool doTryRefresh) {
    serverLog.Info(Format("Initializing Cloud Service Async with AuthType: {0}", AuthTypeName()));
    if (!CanInitialize()) co_return;
    // Raised before the first wait, so that no other call can slip in between the test and the
    // flag.
    _initializing = true;
    _operationStartTime = Clock::GameSeconds();
    try {
        co_await Connect(doTryRefresh);
    } catch (const std::exception&) {
        // On the other paths SetInitStatus lowers the flag. After an exception it has not got that
        // far, and with the flag left up CanInitialize would refuse every later start.
        _initializing = false;
        throw;
    }
}

// Connect keeps the client made here; RpcAsync makes a passing one when there is none. Both thus
// share the same retry settings.
std::shared_ptr<ServerClient> NakamaHandler::MakeClient(const NakamaKey& key) {
    auto client = ServerClient::Create(key, this);
    client->GlobalRetryConfiguration = {1, 5, [] { serverLog.Info("Attempting to Retry"); }};
    return client;
}

Task<void> NakamaHandler::Connect(bool doTryRefresh) {
    // A missing reference and a missing key both end in an offline start, and here no connection
    // check follows, since without a key there is nothing to connect with.
    const std::optional<NakamaKey> key = _keyReference ? _keyReference->GetNakamaKey() : std::nullopt;
    if (!key) {
        serverLog.Error(_keyReference ? "Nakama key is null. Cannot initialize Nakama."
                                      : "No nakama key reference. Cannot initialize Nakama.");
        co_return co_await SetInitStatus(false);
    }
    const auto client = MakeClient(*key);
    const auto socket = std::make_shared<RealtimeSocket>(client);
    // Stored before the first wait, because Initialize reads the client as soon as it has launched
    // the start. The session is not touched yet.
    _connection.SetClient(client, socket);

    SetOnlineStatus(co_await HasInternetConnectionAsync());
    if (OnlineStatus() == OnlineState::ONLINE) co_return co_await TryConnect(client, socket, doTryRefresh);
    // The offline start is finished first, with the saved data loaded and the flags settled, and
    // then the watch for the server begins. A sign-in that fails although the network is there
    // ends in TryConnect and does not come by here.
    co_await SetInitStatus(false);
    StartConnectionCheck(this, {}, false);
}

// Beside the start, which needs nothing of it.
static Task<void> CompleteAccount(std::shared_ptr<ServerClient> client, SessionPointer session) {
    // Nobody awaits this task, so it has to deal with its own errors. A failure here leaves the
    // player signed in.
    try {
        co_await client->UpdateAccount(std::move(session), NakamaAuthenticator::NoteAccount());
    } catch (const std::exception& error) {
        Log::Error(error.what());
    }
}

// EnterWithSession does not wait for this, so a socket that fails to open is logged and the
// sign-in goes on. The pointers are taken by value to keep both objects alive for as long as the
// task runs. A null socket is thrown into the same catch, so that one message covers both cases.
Task<void> NakamaHandler::OpenSocket(std::shared_ptr<RealtimeSocket> socket, SessionPointer session) {
    try {
        if (socket == nullptr) throw ServerFailure("There is no socket");
        co_await socket->Connect(session, true, 30, "en");
    } catch (const std::exception& error) {
        serverLog.Error(
            Format("Error connecting socket, session expired='{0}', socket null='{1}', message: {2}",
                   session->HasExpired(Clock::UtcNow()), socket == nullptr, error.what()));
    }
}

// The common end of a start, good or bad. For a success the session must already be in
// _connection, as the account update takes it from there. The online status is set before the data
// manager's Init, and the flags change after it, so nobody sees a finished start whose data is
// still loading. _initialized becomes true after a failure too, because the game is then played
// offline.
Task<void> NakamaHandler::SetInitStatus(bool success) {
    _authenticator->SetAuthStatus(AuthStatus::NONE);
    if (success) CompleteAccount(_connection.Client(), _connection.Session);
    SetOnlineStatus(success ? OnlineState::ONLINE : OnlineState::OFFLINE);
    co_await _dataManager->Init();
    _initializing = false;
    _initialized = true;
    serverLog.Info(Format("Initialized with OnlineStatus: {0}. Total INIT time: {1}s", OnlineStatus(),
                          SecondsSinceOperationStart()));
}

// Ends online through EnterWithSession or offline through SetInitStatus(false). A stored session
// is tried when three things hold: the caller allows it, the sign-in type is linked, and a token
// is stored. Otherwise a new session is created.
Task<void> NakamaHandler::TryConnect(std::shared_ptr<ServerClient> client,
                                     std::shared_ptr<RealtimeSocket> socket, bool doTryRefresh) {
    // The device can always sign in anew. A provider may have forgotten the player, whom his session still lets in.
    if (_authenticator->AuthType() <= AuthTypes::DEVICE) {
        doTryRefresh = false;
        serverLog.Info(
            Format("Do not attempt refresh for AuthType {0} because the login data is null or empty.",
                   AuthTypeName()));
    }
    // A phone that has signed in by itself has not said yet who that is.
    const bool restores = doTryRefresh && _authenticator->HasLinkedAuthType(_authenticator->AuthType()) &&
                          !DeviceStore::GetText(AUTH_TOKEN_KEY).empty();
    // A null session means that the reason has already been reported, and leads straight to the
    // offline end. An error from entering is reported in the catch below.
    if (const SessionPointer session = co_await (restores ? RestoreSession(client) : CreateSession(client))) {
        try {
            co_return co_await EnterWithSession(client, socket, session);
        } catch (const std::exception& error) {
            ReportUnreached("REACHING", error);
            // Without a session the next connection begins anew, and so loads what this one could not.
            _connection.Init(client, socket, std::nullopt, nullptr);
        }
    }
    // Both failures meet here, after the try block, because C++ allows no co_await inside a catch.
    co_await SetInitStatus(false);
}

// None, and the reason in the log, when the player stays offline.
Task<SessionPointer> NakamaHandler::CreateSession(std::shared_ptr<ServerClient> client) {
    // Errors are turned into a null session here, so TryConnect has one kind of failure to handle.
    // The authentication status, which is not reset when the sign-in throws, is then reset by
    // SetInitStatus.
    try {
        const SessionPointer session =
            co_await _authenticator->NakamaAuthenticateAsync(client, AuthTypes::NONE);
        _authenticator->SetAuthStatus(AuthStatus::NONE);
        if (session != nullptr)
            StoreTokens(*session);
        else
            serverLog.Error("Could not CREATE session");
        // New tokens have been stored by now, so the next start can restore this session.
        co_return session;
    } catch (const std::exception& error) {
        ReportUnreached("REACHING", error);
        co_return nullptr;
    }
}

// Four outcomes: the stored session as it is, the same one renewed, a new one from CreateSession,
// or null to stay offline. Which it is depends on whether the tokens can be read, whose they are,
// how long they last and how the server answers.
Task<SessionPointer> NakamaHandler::RestoreSession(std::shared_ptr<ServerClient> client) {
    SessionPointer session;
    try {
        session = std::make_shared<ServerSession>(DeviceStore::GetText(AUTH_TOKEN_KEY),
                                                  DeviceStore::GetText(REFRESH_TOKEN_KEY));
    } catch (const std::exception& error) {
        serverLog.Error(Format("Could not RESTORE session. Error: {0}", error.what()));
        serverLog.Track(Format("{0} Could not RESTORE session, defaulting status to offline", LOG_CODE),
                        &error);
        DeviceStore::Delete(AUTH_TOKEN_KEY); // or no later attempt would get any further
        co_return nullptr;
    }
    // The tokens may be left from another account than the one the device now holds. They are
    // passed over in favour of a new sign-in.
    if (session->UserId() != DeviceStore::Account()) co_return co_await CreateSession(client);
    serverLog.Info("Successfully restored session");
    // A day is kept in reserve: a session with 30 hours left is used as it stands, one with 10
    // hours left is renewed first.
    if (!session->HasExpired(Clock::UtcNow().AddDays(1))) co_return session;

    try {
        // Renews the session object in place, which is why the same pointer is stored and
        // returned. A refusal falls out of the try block to a new sign-in; another error counts as
        // an unreached server, and the stored tokens stay for a later attempt.
        co_await client->RefreshSession(session);
        serverLog.Info(Format("Refresh session that was about to expire. AuthType was {0}", AuthTypeName()));
        StoreTokens(*session);
        co_return session;
    } catch (const ServerRefusal&) {
        // Too old to be renewed.
    } catch (const std::exception& error) {
        ReportUnreached("REFRESHING", error);
        co_return nullptr;
    }
    co_return co_await CreateSession(client);
}

// Without a loading manager the answer is no. Otherwise the wait in EnterWithSession could go on
// with no menu ever to come.
static bool IsAwayFromMenu() {
    return LoadingManager::Instance() != nullptr && !LoadingManager::IsInMainMenu();
}

// Errors of the renewal, and others not caught here, pass to TryConnect, which ends offline.
// During a first start _initialized is still false and the wait below is skipped; it matters when
// a slow start goes on beside a running game.
Task<void> NakamaHandler::EnterWithSession(std::shared_ptr<ServerClient> client,
                                           std::shared_ptr<RealtimeSocket> socket, SessionPointer session) {
    // Another player's game opens only in the menu.
    while (_initialized && session->UserId() != DeviceStore::Account() && IsAwayFromMenu())
        co_await NextFrame();
    _authenticator->MakeRoomFor(*session);
    // Comes before the first request made with this session, so that even the renewal below can
    // ask for a successor.
    KeepRenewable(*session);
    co_await client->RefreshSession(session);
    DeviceStore::SetText(REFRESH_TOKEN_KEY, session->RefreshToken());
    if (MetaKitManager* kit = MetaKitManager::Instance()) co_await kit->InitMetaKit(_keyReference, session);

    OpenSocket(socket, session);
    // A failed read of the account does not undo the sign-in. The player enters with a session and
    // no account, so IsConnectedToAccount stays false until a later read fills it in.
    std::optional<ServerAccount> account;
    try {
        account = co_await client->GetAccount(session);
    } catch (const std::exception& error) {
        serverLog.Error(Format("Error getting user account: {0}", error.what()));
    }
    // Here the new session becomes visible to others. Until now Initialize has seen none and could
    // still give up waiting. It must also come before SetInitStatus, which uses the session.
    _connection.Init(client, socket, std::move(account), session);
    co_await SetInitStatus(true);
}

// Any request may be the first to find that the session has run out.
void NakamaHandler::KeepRenewable(ServerSession& session) {
    // The function is stored inside the session it refers to, so a reference is enough. A shared
    // pointer in its place would make the session hold itself and never be freed.
    session.SignInAgain = [self = Ref(this), &session] { return SuccessorOf(self, session.UserId()); };
}

// Static and given a Ref, because a session may outlive the handler: that is tested before any
// member is used.
Task<SessionPointer> NakamaHandler::SuccessorOf(Ref<NakamaHandler> handler, std::string userId) {
    // An account that is being deleted gets no successor.
    if (handler == nullptr || handler->_connection.Client() == nullptr ||
        handler->_authenticator->GetAuthStatus() == AuthStatus::DELETING)
        co_return nullptr;
    co_return co_await handler->CreateSessionOf(std::move(userId));
}

// None where the sign-in leads to somebody else, as when a provider fails and the device's own account answers. Where the
// player's account was deleted meanwhile, he plays on in the one that has come in its place.
Task<SessionPointer> NakamaHandler::CreateSessionOf(std::string userId) {
    // Asked before the sign-in, as that may change which account the device has open. The device's
    // account is compared afterwards for the same reason.
    const bool isPlayers = Drawers::IsOpenOneOf(userId);
    SessionPointer session = co_await _authenticator->AuthenticateBy(_connection.Client(), AuthTypes::NONE);
    if (session == nullptr) co_return nullptr;
    if (session->UserId() == userId) co_return session;
    // Say the session was for A. If A answers, it has been returned above. If B answers, it is
    // accepted provided that A was the open player and the device now holds B; if the device still
    // holds A, B is turned away.
    if (!isPlayers || session->UserId() != DeviceStore::Account()) co_return nullptr;
    // The account in _connection was that of the former player, and is replaced to match the new
    // session. An error here goes on to the caller.
    _connection.Account = co_await _connection.Client()->GetAccount(session);
    // Should that fail, the next start does it.
    co_await AnyTask(_connection.Client()->UpdateAccount(session, NakamaAuthenticator::NoteAccount()));
    co_return session;
}

Task<void> NakamaHandler::HandleRefreshExpirationAsync() {
    // Whoever comes while a sign-in is running waits for that one and starts no second. Its
    // failure is not thrown here but to the caller who began it.
    if (_signingIn.IsRunning()) co_return co_await AnyTask(_signingIn);
    if (Clock::RealSeconds() >= _refreshLockEnd) _lockHandleRefreshExpiration = false;
    if (OnlineStatus() != OnlineState::ONLINE || _initializing || !_initialized ||
        _lockHandleRefreshExpiration)
        co_return;
    // Acts when the refresh token has a minute or less to live: with 40 seconds left it signs in
    // anew, with 90 it returns.
    if (!_connection.Session || !_connection.Session->HasRefreshExpired(Clock::UtcNow().AddMinutes(1)))
        co_return;

    // For the length of the sign-in the handler looks as it does during a start, so CanInitialize
    // keeps a connection from being made beside it.
    _initializing = _lockHandleRefreshExpiration = true;
    _initialized = false;
    const Task<bool> signingIn = _signingIn = SignInAnew();
    // Awaited through AnyTask, so that a failure does not skip the lines that put the flags back.
    co_await AnyTask(signingIn);
    _initializing = false;
    _initialized = true;

    if (signingIn.IsCompleted() && signingIn.Result()) {
        // A success at second 100 keeps the lock until 160, so a new token that seems to expire at
        // once does not cause one sign-in after another.
        _refreshLockEnd = Clock::RealSeconds() + 60; // also while the game sleeps
        co_return;
    }
    // As after a start without a sign-in: the provider is asked again until it lets the player in.
    SetOnlineStatus(OnlineState::OFFLINE);
    // With the session gone, CanInitialize lets the next connection through. The lock is lifted as
    // well, since it is meant to follow a success.
    _connection.Session = nullptr;
    _lockHandleRefreshExpiration = false;
    // Thrown last, when status, session and flags are already in order. A sign-in that merely
    // returned false throws nothing.
    signingIn.ThrowUnlessCompleted();
}

Task<bool> NakamaHandler::SignInAnew() {
    // Noted first, because the sign-in may change the type, and the error message below names
    // both.
    const std::string_view earlierType = AuthTypeName();
    serverLog.Info(Format("Reauthenticating to get new Refresh Token. AuthType before is {0}", earlierType));
    const SessionPointer session = co_await CreateSessionOf(_connection.Session->UserId());
    if (session == nullptr || !co_await RefreshSessionAsync(session)) {
        serverLog.Error(Format("Could not {0} session with AuthType: {1}. AuthType is now {2}",
                               session == nullptr ? "CREATE" : "refresh", earlierType, AuthTypeName()));
        co_return false;
    }
    co_return true;
}

// Needs a session that is not null. It sends no request of its own to renew the session or read
// the account: the caller vouches for both.
void NakamaHandler::Take(SessionPointer session, std::optional<ServerAccount> account) {
    KeepRenewable(*session);
    StoreTokens(*session);
    _connection.Session = session;
    _connection.Account = std::move(account);
    if (MetaKitManager* kit = MetaKitManager::Instance()) kit->ReloadMetaKit(_keyReference, session);
}

Task<bool> NakamaHandler::RefreshSessionAsync(std::shared_ptr<CloudSession> newSession) {
    // A ServerSession replaces the present one. Null, or a session of another kind, fails the cast
    // and means that the present session is renewed in place.
    if (const auto session = std::dynamic_pointer_cast<ServerSession>(newSession)) {
        // The old account stays for the moment, until the read below replaces it.
        Take(session, _connection.Account);
    } else {
        try {
            co_await SignedInConnection().Client()->RefreshSession(_connection.Session);
        } catch (const std::exception& error) {
            serverLog.Error(Format("Failed to refresh session. Message: {0}", error.what()));
            co_return false;
        }
    }
    // The player may have logged out during the request, so client and session are tested again
    // before use.
    if (!_connection.IsSignedIn()) co_return false;
    StoreTokens(*_connection.Session);

    try {
        // When this read fails the answer is false, yet the renewed session and its stored tokens
        // remain in use.
        _connection.Account = co_await _connection.Client()->GetAccount(_connection.Session);
    } catch (const std::exception& error) {
        serverLog.Error(Format("Failed to find account with refreshed session. Message: {0}", error.what()));
        co_return false;
    }
    NakamaAuthenticator::NoteAccount();
    const ServerUser& user = _connection.Account->User;
    serverLog.Info(Format("Refreshed session. Current username: {0}, userId: {1}", user.Username, user.Id));
    co_return true;
}

// With the auth token deleted, the next TryConnect creates a session and restores none. The online
// status is left as it is.
void NakamaHandler::Logout() {
    _connection.Logout();
    for (const char* key : {NakamaAuthenticator::DEVICE_ID_KEY, AUTH_TOKEN_KEY, REFRESH_TOKEN_KEY})
        DeviceStore::Delete(key);
}

Task<std::optional<std::string>> NakamaHandler::RpcAsync(RpcSignature rpcSignature, std::string id,
                                                         std::string payload,
                                                         std::optional<RetryConfiguration> retryConfiguration,
                                                         CancelToken canceller) {
    // Asked of every call, whatever its signature, before a route is chosen.
    if (_keyReference == nullptr) throw std::runtime_error("No nakama key reference");
    const RequestOptions options{retryConfiguration, canceller};
    switch (rpcSignature) {
    case RpcSignature::HTTP: {
        const std::optional<NakamaKey> key = _keyReference->GetNakamaKey();
        if (!key) throw std::runtime_error("Nakama key is null");
        // After a log-out there is no client, and the health check must still find the server.
        const auto client = _connection.Client() ? _connection.Client() : MakeClient(*key);
        // Goes by the key alone, so it works without a signed-in player.
        co_return (co_await WithPlainErrors(client->RpcByHttpKey(id, payload, options))).Payload;
    }
    case RpcSignature::SESSION: {
        // Throws where nobody is signed in. The client is copied and not referred to, so it lives
        // through the request even if a log-out drops it from the connection.
        const auto client = SignedInConnection().Client();
        co_return (co_await WithPlainErrors(client->Rpc(_connection.Session, id, payload, options))).Payload;
    }
    case RpcSignature::OTHER:
        // A missing kit, or one that gives no reply, ends like NONE: with no value and no error.
        if (auto reply = co_await RpcMetaKitAsync(id, payload, retryConfiguration, canceller))
            co_return reply->Payload;
        break;
    case RpcSignature::NONE:
        break;
    }
    co_return std::nullopt;
}

Task<std::optional<RpcReply>> NakamaHandler::RpcMetaKitAsync(std::string id, std::string payload,
                                                             std::optional<RetryConfiguration> retryConfig,
                                                             CancelToken canceller) {
    MetaKitManager* kit = MetaKitManager::Instance();
    if (kit == nullptr) co_return std::nullopt;
    co_return co_await kit->RpcAsync(std::move(id), std::move(payload), std::move(retryConfig), canceller);
}

// The key reference may be missing, which Connect and RpcAsync test for. The three services are
// used without a test and must be present.
DESCRIBE(NakamaHandler) {
    Field<&Self::_keyReference>();
    Field<&Self::_dataManager>();
    Field<&Self::_authenticator>();
    Field<&Self::_leaderboardManager>();
}

}
