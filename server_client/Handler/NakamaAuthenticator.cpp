/*
 * Gets a session for the player and decides whether it may go with the open drawer, where this
 * computer keeps his data. AuthenticateBy chooses the method; providers go through SignInOnLaunch
 * and SignInWith, the device through AuthenticateWithDevice. Unless the device's account is new,
 * IsOfPlayerHere then judges whose it is, and Stay names the drawer after it. That judgement rests
 * on digests which NoteAccount has stored earlier from the server's account. Ids, linked methods
 * and the chosen method are kept in DeviceStore, while login data lives in memory.
 */
#include "server_client/Handler/NakamaAuthenticator.h"

#include "common/Cloud/WireText.h"
#include "common/Json/SerializeJSON.h"
#include "common/SignIn/IGamesSignIn.h"
#include "common/Values/Kept.h"
#include "engine/App/Device.h"
#include "engine/Core/Describe.h"
#include "engine/Store/Credentials.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Store/Drawers.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Digest.h"
#include "engine/Text/Format.h"
#include "server_client/Calls/SavePlayerPrefs.h"
#include "server_client/Handler/NakamaDataManager.h"
#include "server_client/Handler/NakamaHandler.h"
#include "server_client/Handler/NakamaLogger.h"

namespace QuorNakama {

static const ComputersOwn own{NakamaAuthenticator::AUTH_TYPE_KEY, NakamaAuthenticator::LINKED_AUTH_TYPES_KEY,
                              NakamaAuthenticator::DEVICE_ID_KEY, NakamaAuthenticator::DEVICE_IDS_KEY};
static constexpr ServerLog serverLog{NakamaAuthenticator::LOG_CODE};

std::string NakamaAuthenticator::Identity::Provider() const {
    const std::string_view name = NameOf(type);
    // The first letter stays as it is and the rest becomes lower case, so FACEBOOK turns into
    // Facebook. The name must not be empty.
    return name[0] + ToLower(name.substr(1));
}

// Empty while there is no client. The handler must exist, which is why IsOnNetwork asks for it
// first.
static std::string ServerAddress() {
    const auto& client = NakamaHandler::Instance()->Connection().Client();
    return client != nullptr ? client->Address() : "";
}

static bool IsOnNetwork() {
    return NakamaHandler::Instance() != nullptr && ServerAddress().starts_with("http");
}

// On a server on the network only the device signs in: the providers' stand-ins know one player, and all would be him. The
// way into the built-in server stays stored.
AuthTypes NakamaAuthenticator::AuthType() {
    if (IsOnNetwork()) return AuthTypes::DEVICE;
    // The stored number may be anything, so it is checked after the cast: what lies outside NONE
    // to GOOGLE counts as NONE. A new provider has to stand between these two in the enum, or the
    // limit must move.
    const auto stored = AuthTypes(DeviceStore::GetInt(AUTH_TYPE_KEY));
    return stored >= AuthTypes::NONE && stored <= AuthTypes::GOOGLE ? stored : AuthTypes::NONE;
}

void NakamaAuthenticator::SetAuthType(AuthTypes authType) {
    // AuthenticateBy notes DEVICE at each device sign-in. Without this condition, one visit to a
    // server on the network would overwrite the provider chosen for the built-in one.
    if (!IsOnNetwork()) DeviceStore::SetInt(AUTH_TYPE_KEY, int(authType));
}

// One that every server takes.
static bool IsDeviceId(std::string_view id) {
    // Spaces and control characters are refused. The letter is taken as unsigned, since bytes
    // above 127 could otherwise be negative and fail the comparison.
    return id.size() >= 10 && id.size() <= 128 &&
           std::ranges::all_of(id, [](unsigned char letter) { return letter > ' '; });
}

using DeviceIds = std::map<std::string, std::string>;

// Each server learns an id of its own, so that whoever runs it can't sign in with it at another.
std::string NakamaAuthenticator::GetDeviceId() {
    // Looks in three places, in this order: the single id from before there was a list, the id
    // listed for this server, and a derived one. The derived id depends only on the device's id
    // and the address, so the same server gets the same one again even if the list is lost.
    const std::string server = ServerAddress(), last = DeviceStore::GetText(DEVICE_ID_KEY);
    DeviceIds ids = Kept<DeviceIds>(DEVICE_IDS_KEY).Get();
    if (ids.empty() && IsDeviceId(last)) return last; // of earlier versions
    // The index adds an empty entry where the server is unknown, but only to this local copy. An
    // empty id fails IsDeviceId, so the derived one is used.
    if (IsDeviceId(ids[server])) return ids[server];
    return IsOnNetwork() ? HmacSha256(DeviceId::Get(), server) : DeviceId::Get();
}

void NakamaAuthenticator::SetDeviceId(const std::string& id) {
    DeviceIds ids = Kept<DeviceIds>(DEVICE_IDS_KEY).Get();
    // Once an entry is here the list is no longer empty, so GetDeviceId stops handing the old
    // single id to whatever server comes next.
    ids[ServerAddress()] = id;
    DeviceStore::SetText(DEVICE_IDS_KEY, SerializeJSON::ToJson(ids));
    DeviceStore::SetText(DEVICE_ID_KEY, id);
}

// For a player of this computer, on a server where the computer's id signs in another one.
static std::string PlayersOwnDeviceId() {
    static const Kept<std::string> Id{"nakama.playersDeviceId"};
    // Made once and then kept. With a fresh one at each call the player would get another account
    // at every sign-in, because AuthenticateBy lets the server create it.
    if (!Id.Has()) Id.Set(NewGuid());
    return HmacSha256(Id.Get(), ServerAddress());
}

std::string NakamaAuthenticator::GetThirdPartyAuthToken(AuthTypes authType) {
    // For the other types the answer is empty, which SignInOnLaunch takes as having no token.
    return authType == AuthTypes::APPLE ? Credentials::Get(APPLE_TOKEN_KEY).value_or("") : "";
}

void NakamaAuthenticator::SetLoginData(AuthTypes authType, std::string loginData) {
    _loginData[authType] = std::move(loginData);
}

void NakamaAuthenticator::ResetData() {
    _loginData.clear();
    _hasSpentGoogleCode = false;
    // Unset, not emptied: the next TryInitLinkedAuthTypes reads the list from the store again.
    _linkedAuthTypes.reset();
}

void NakamaAuthenticator::TryInitLinkedAuthTypes() {
    // A value means that the store has been read, even if the list is empty. A later call
    // therefore can't replace what is in memory.
    if (_linkedAuthTypes) return;
    const std::string stored = DeviceStore::GetText(LINKED_AUTH_TYPES_KEY);
    _linkedAuthTypes = stored.empty() ? LinkedAuthTypes() : SerializeJSON::FromJson<LinkedAuthTypes>(stored);
}

void NakamaAuthenticator::SetLinkedAuthTypes(const LinkedAuthTypes& data) {
    _linkedAuthTypes = data;
    DeviceStore::SetText(LINKED_AUTH_TYPES_KEY, SerializeJSON::ToJson(data));
}

bool NakamaAuthenticator::HasLinkedAuthType(AuthTypes authType) {
    // Must come first, as the next line takes the value out of the optional without asking whether
    // there is one.
    TryInitLinkedAuthTypes();
    return std::ranges::count(_linkedAuthTypes->LinkedAuthTypesList, NameOf(authType)) > 0;
}

void NakamaAuthenticator::SetAndAddLinkedAuthType(AuthTypes authType) {
    SetAuthType(authType);
    // Besides keeping out duplicates, this call loads the list. GetLinkedAuthTypes answers an
    // empty one before that, and storing it with one entry added would lose the other methods.
    if (HasLinkedAuthType(authType)) return;
    LinkedAuthTypes linked = GetLinkedAuthTypes();
    linked.LinkedAuthTypesList.emplace_back(NameOf(authType));
    SetLinkedAuthTypes(linked);
}

ListenerId NakamaAuthenticator::AddListenerOnAuth(AuthTypes authType, std::function<void()> callback) {
    // Only Facebook has an event. For another type the callback is dropped and the answer is 0,
    // and RemoveListenerOnAuth ignores such a type as well.
    return authType == AuthTypes::FACEBOOK ? _onFacebookConnectAction.Add(std::move(callback)) : 0;
}

void NakamaAuthenticator::RemoveListenerOnAuth(AuthTypes authType, ListenerId listener) {
    if (authType == AuthTypes::FACEBOOK) _onFacebookConnectAction.Remove(listener);
}

bool NakamaAuthenticator::IsClientSetup() {
    NakamaHandler* handler = NakamaHandler::Instance();
    return handler != nullptr && handler->OnlineStatus() == CloudServiceHandler::OnlineState::ONLINE &&
           handler->Connection().Client() != nullptr;
}

Task<SessionPointer> NakamaAuthenticator::NakamaAuthenticateAsync(Client client, AuthTypes authType) {
    // This method is no coroutine itself, so the status has changed by the time the caller has the
    // task.
    _authStatus = AuthStatus::LOGGING;
    return AuthenticateBy(std::move(client), authType);
}

// Under it a drawer keeps its player's identity at that provider.
std::string NakamaAuthenticator::IdentityKey(AuthTypes type) {
    return Format("{0}_IDENTITY", type);
}

// A digest of the account's id at that provider; empty where it has none.
std::string NakamaAuthenticator::IdentityOf(const ServerUser& user, AuthTypes type) {
    // Whatever is neither Facebook nor Apple is read as Google, so callers pass only types from
    // Providers.
    const std::string& id = type == AuthTypes::FACEBOOK ? user.FacebookId
                            : type == AuthTypes::APPLE  ? user.AppleId
                                                        : user.GoogleId;
    // Equal ids give equal digests, which is all that IsOfPlayerHere needs. With another key or
    // length the digests already stored would match no longer, and a player would be taken for
    // somebody else.
    return id.empty() ? id : HmacSha256("identity", id).substr(0, 16);
}

AccountUpdate NakamaAuthenticator::NoteAccount() {
    AccountUpdate missing{.Location = Device::AppVersion}; // whoever runs the server reads that there
    auto& account = NakamaHandler::Instance()->Connection().Account;
    // The account in memory may be missing or not the one whose drawer is open. Noting it then
    // would put one player's identities into another's drawer.
    if (!account || account->User.Id != DeviceStore::Account()) return missing;
    for (const AuthTypes type : Providers) {
        // An empty identity does not erase the stored one. An account made in place of a lost one
        // has no providers yet, and the old digest is still what the player is recognized by.
        if (const std::string identity = IdentityOf(account->User, type); !identity.empty())
            DeviceStore::SetText(IdentityKey(type), identity);
    }
    // The server's value wins, and the drawer fills in where it has none. If the server says
    // "Ann", that is stored and nothing is missing. If the server's is empty and the drawer has
    // "Ann", both the account in memory and the answer get "Ann". If both are empty, the answer
    // stays unset.
    const auto keep = [](const char* key, std::string& there, std::optional<std::string>& isMissing) {
        if (!there.empty()) return DeviceStore::SetText(key, there);
        there = DeviceStore::GetText(key);
        if (!there.empty()) isMissing = there;
    };
    keep("ACCOUNT_DISPLAY_NAME", account->User.DisplayName, missing.DisplayName);
    keep("ACCOUNT_AVATAR", account->User.AvatarUrl, missing.AvatarUrl);
    return missing;
}

bool NakamaAuthenticator::IsKnownTo(AuthTypes provider) {
    return DeviceStore::Has(IdentityKey(provider));
}

// Whether the sign-in has led to the player who is here. His account may be another one than the last time, where the
// server is another one or has lost his.
Task<bool> NakamaAuthenticator::IsOfPlayerHere(Client client, SessionPointer session) {
    const std::string here = DeviceStore::Account();
    // Cheap answers come first, without a request. Nobody is here yet, or the open drawer already
    // belongs to this account. What has a drawer after that has a closed one, so it is another
    // player's.
    if (here.empty() || Drawers::IsOpenOneOf(session->UserId())) co_return true;
    if (DeviceStore::HasDrawer(session->UserId())) co_return false;
    const ServerAccount account = co_await client->GetAccount(session);
    for (const AuthTypes type : Providers) {
        // The first provider known on both sides decides, and later ones are not looked at. With a
        // stored Facebook digest and an account that has only Apple, Facebook is passed over; if
        // no provider is known to both, the questions below decide.
        const std::string his = DeviceStore::GetText(IdentityKey(type)),
                          other = IdentityOf(account.User, type);
        if (!his.empty() && !other.empty()) co_return his == other;
    }
    try {
        // Asks the server for the account that was here. If it knows none, the new account takes
        // the place of the lost one.
        if ((co_await client->GetUsers(session, {here})).empty()) co_return true;
    } catch (const ServerRefusal& refusal) {
        // Only this refusal says something about the id. Others go up to the caller, because to
        // take them for a yes could give the drawer to the wrong account.
        if (refusal.GrpcStatusCode != Wire::InvalidArgument) throw;
        co_return true; // a damaged id is nobody's
    }
    if (!IsOnNetwork()) co_return false;
    // The device's account on this server is his, unless others play here, too, and it holds records.
    co_return !Drawers::HasClosed() ||
        (co_await NakamaHandler::Instance()->DataManager().ReadNewcomer(session)).empty();
}

// The open drawer becomes that account's, unless it has another one.
SessionPointer NakamaAuthenticator::Stay(SessionPointer session) {
    const std::string& account = session->UserId();
    // If the account has a closed drawer of its own, nothing is renamed here. Otherwise two
    // drawers would claim the same account.
    if (Drawers::IsOpenOneOf(account) || !DeviceStore::HasDrawer(account)) DeviceStore::NameDrawer(account);
    return session;
}

Task<SessionPointer> NakamaAuthenticator::AuthenticateBy(Client client, AuthTypes authType) {
    // The stored method may be NONE as well, which is why the switch treats NONE like DEVICE.
    if (authType == AuthTypes::NONE) authType = AuthType();
    switch (authType) {
    case AuthTypes::NONE:
    case AuthTypes::DEVICE: {
        SetAndAddLinkedAuthType(AuthTypes::DEVICE);
        const SessionPointer session = co_await AuthenticateWithDevice(client);
        // A new account can't be another player's, so the requests of IsOfPlayerHere are spared.
        const bool isHis = session->IsOfNewAccount() || co_await IsOfPlayerHere(client, session);
        if (isHis) co_return Stay(session);
        // Returned without Stay: the open drawer keeps its present account, and MakeRoomFor can
        // tell from the differing ids that it has to open another one.
        if (!IsOnNetwork()) co_return session;
        // The computer's id leads to somebody else here, so this player signs in with an id of his
        // own. His account is created the first time and found again later.
        co_return Stay(co_await client->Authenticate(AuthTypes::DEVICE, PlayersOwnDeviceId(), true));
    }
    case AuthTypes::FACEBOOK:
    case AuthTypes::APPLE:
    case AuthTypes::GOOGLE:
        SignIn result = co_await SignInOnLaunch(client, authType);
        // A linked Facebook identity is a second chance before the device. If Facebook itself was
        // asked for, it is not tried twice.
        if (!result.session && authType != AuthTypes::FACEBOOK && HasLinkedAuthType(AuthTypes::FACEBOOK))
            result = co_await AuthenticateWithFacebookOnLaunch(client);
        // A session alone is not enough. One that leads to another player is dropped, and the
        // device is tried just as after a failed sign-in.
        if (result.session && co_await IsOfPlayerHere(client, result.session)) {
            SetAndAddLinkedAuthType(authType);
            co_return Stay(result.session);
        }
        // The stored method stays, so that the provider is asked again.
        serverLog.Warning(Format("Failed to authenticate into {0}. Defaulting to DEVICE", authType));
        const SessionPointer fallBack = co_await AuthenticateAtHome(client);
        if (co_await IsOfPlayerHere(client, fallBack)) {
            // The phone signs in by itself, also where nobody has an account with it.
            if (!HasLinkedAuthType(authType)) SetAuthType(AuthTypes::DEVICE);
            co_return Stay(fallBack);
        }
        serverLog.Warning(
            "The device's own account is another player's. Staying offline until the provider answers");
    }
    co_return nullptr;
}

Task<SessionPointer> NakamaAuthenticator::AuthenticateWithDevice(Client client) {
    const std::string id = GetDeviceId();
    // Stored before the request. If the server creates the account but its answer is lost, the
    // next attempt uses the same id and finds that account.
    SetDeviceId(id);
    SessionPointer session = co_await client->Authenticate(AuthTypes::DEVICE, id, true);
    // Notes this account as the device's own. AuthenticateAtHome depends on that when the server
    // later answers with a different one.
    DeviceStore::SetHome(session->UserId());
    serverLog.Info("Authenticated with device Id: ********");
    co_return session;
}

// A server that has lost the device's own account makes another one, which gets the lost one's drawer.
Task<SessionPointer> NakamaAuthenticator::AuthenticateAtHome(Client client) {
    // Has to be read before the sign-in, which overwrites it with the account it gets.
    const std::string home = Drawers::Home();
    const SessionPointer session = co_await AuthenticateWithDevice(client);
    const std::string account = session->UserId();
    // The new account joins the lost one's drawer only if it has none itself, open or closed. An
    // account that already has a drawer keeps its own records.
    if (DeviceStore::HasDrawer(home) && !DeviceStore::HasDrawer(account) && !Drawers::IsOpenOneOf(account))
        Drawers::AddAccount(Drawers::ClosedOneOf(home), account);
    co_return session;
}

// The last parameter has no effect: a device id is never linked here, whatever the caller asks
// for.
Task<NakamaAuthenticator::SignIn> NakamaAuthenticator::AuthenticateWithDevice(Client client,
                                                                              std::string token, bool) {
    // An id that has no account is a mistyped one, and must not become a way into this account.
    return SignInWith(client, {AuthTypes::DEVICE, std::move(token)}, Unknown::Refuse);
}

Task<NakamaAuthenticator::SignIn> NakamaAuthenticator::AuthenticateWithFacebook(Client client,
                                                                                std::string accessToken,
                                                                                bool importFriends,
                                                                                bool tryLink) {
    // The flag matters only after a refusal. The identity is first tried as a sign-in to an
    // account it may already have, and none is created.
    return SignInWith(client, {AuthTypes::FACEBOOK, std::move(accessToken), importFriends},
                      tryLink ? Unknown::Link : Unknown::Refuse);
}

Task<NakamaAuthenticator::SignIn> NakamaAuthenticator::AuthenticateWithApple(Client client, std::string token,
                                                                             bool tryLink) {
    return SignInWith(client, {AuthTypes::APPLE, std::move(token)},
                      tryLink ? Unknown::Link : Unknown::Refuse);
}

Task<NakamaAuthenticator::SignIn>
NakamaAuthenticator::AuthenticateWithGoogle(Client client, std::string token, bool tryLink) {
    return SignInWith(client, {AuthTypes::GOOGLE, std::move(token)},
                      tryLink ? Unknown::Link : Unknown::Refuse);
}

// Tries a sign-in and, if wanted, links after a refusal. There are three kinds of answer: a
// session with success, success without a session after a link, and neither after a failure.
// Failures of the sign-in request are logged and not thrown.
Task<NakamaAuthenticator::SignIn> NakamaAuthenticator::SignInWith(Client client, Identity identity,
                                                                  Unknown unknown) {
    const bool tryLink = unknown == Unknown::Link;
    const std::string provider = identity.type == AuthTypes::DEVICE ? "device" : identity.Provider();
    if (identity.token.empty()) {
        serverLog.Warning(
            identity.type == AuthTypes::FACEBOOK
                ? "Cannot authenticate Facebook. Access token is invalid: . Authenticating into Device."
                : "Cannot authenticate " + provider + ". Token is missing");
        co_return SignIn();
    }
    // Set before the request, because a code that was sent can't be used again even if the sign-in
    // fails. SignInOnLaunch then asks for a new one.
    if (identity.type == AuthTypes::GOOGLE) _hasSpentGoogleCode = true;
    try {
        SessionPointer session = co_await client->Authenticate(
            identity.type, identity.token, unknown == Unknown::Create, identity.importFriends);
        // Listeners run before the caller gets the session, so they can't count on the new
        // account's drawer being open.
        if (identity.type == AuthTypes::FACEBOOK) _onFacebookConnectAction();
        serverLog.Info("Authenticated with " + provider);
        co_return SignIn{std::move(session), true};
    } catch (const std::exception& error) {
        // Null for failures other than a refusal, such as a lost connection. Then the server has
        // not said that the identity is unknown, and no link is tried. A refusal with 404 is
        // logged as a warning, except for a device id; other failures are errors.
        const auto* refusal = dynamic_cast<const ServerRefusal*>(&error);
        // Before its first link an identity has no account.
        const bool isExpected =
            identity.type != AuthTypes::DEVICE && refusal != nullptr && refusal->StatusCode == 404;
        serverLog.Write(Format("Error authenticating with {0}: {1}", provider, error.what()),
                        isExpected ? MessageType::WARNING : MessageType::ERROR);
        if (!tryLink || refusal == nullptr) co_return SignIn();
    }
    // Linking stands after the try block, as C++ allows no co_await inside a catch handler. Only a
    // refusal with Unknown::Link gets this far.
    if (identity.type == AuthTypes::GOOGLE) {
        identity.token = co_await IGamesSignIn::AskForCode(); // the first one is spent
        SetLoginData(AuthTypes::GOOGLE, identity.token);
    }
    co_return SignIn{nullptr, co_await Link(identity)};
}

Task<NakamaAuthenticator::SignIn> NakamaAuthenticator::SignInOnLaunch(Client client, AuthTypes type) {
    // Where no login data was set, the index gives an empty token, and the steps below look for
    // another one.
    Identity identity{type, _loginData[type], true};
    // A code is good for one sign-in, and only while it is new.
    const bool isStale =
        identity.token.empty() || _hasSpentGoogleCode || NakamaHandler::Instance()->Connection().IsSignedIn();
    // Only Google's token is renewed like this. A code set by SetLoginData serves the first
    // sign-in; once one has been sent, or while a session exists, a new one is asked for.
    if (type == AuthTypes::GOOGLE && isStale) identity.token = co_await IGamesSignIn::AskForCode();
    // For Apple this is the stored token, used when memory has none, as after a restart. For
    // Google and Facebook it changes nothing, and an empty token ends the attempt below.
    if (identity.token.empty()) identity.token = GetThirdPartyAuthToken(type);
    if (identity.token.empty()) {
        serverLog.Error(Format("Cannot authenticate with {0} because there is no {1} token",
                               identity.Provider(), type == AuthTypes::FACEBOOK ? "access" : "identity"));
        co_return SignIn();
    }
    SetLoginData(type, identity.token);
    // A linked identity gets a new account where its own is gone, or the server is another one.
    co_return co_await SignInWith(client, identity,
                                  HasLinkedAuthType(type) ? Unknown::Create : Unknown::Refuse);
}

void NakamaAuthenticator::MakeRoomFor(const ServerSession& session) {
    // For the player who is already here nothing is opened or deleted, so his saved preferences
    // stay. They are cleared only when the account changes.
    if (session.UserId() == DeviceStore::Account()) return;
    NakamaHandler::Instance()->DataManager().Enter(session.UserId(), {});
    SavePlayerPrefs::DeleteAll();
}

DESCRIBE(NakamaAuthenticator) {}

}
