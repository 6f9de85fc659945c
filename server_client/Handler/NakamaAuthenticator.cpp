#include "server_client/Handler/NakamaAuthenticator.h"

#include "common/Json/SerializeJSON.h"
#include "common/SignIn/IGamesSignIn.h"
#include "engine/Core/Describe.h"
#include "engine/Store/Credentials.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"
#include "server_client/Calls/SavePlayerPrefs.h"
#include "server_client/Handler/NakamaHandler.h"
#include "server_client/Handler/NakamaLogger.h"

namespace QuorNakama {

static const ComputersOwn own{NakamaAuthenticator::AUTH_TYPE_KEY, NakamaAuthenticator::LINKED_AUTH_TYPES_KEY,
                              NakamaAuthenticator::DEVICE_ID_KEY};
static constexpr ServerLog serverLog{NakamaAuthenticator::LOG_CODE};

std::string NakamaAuthenticator::Identity::Provider() const {
    const std::string_view name = NameOf(type);
    return name[0] + ToLower(name.substr(1));
}

AuthTypes NakamaAuthenticator::AuthType() {
    const auto stored = AuthTypes(DeviceStore::GetInt(AUTH_TYPE_KEY));
    return stored >= AuthTypes::NONE && stored <= AuthTypes::GOOGLE ? stored : AuthTypes::NONE;
}

void NakamaAuthenticator::SetAuthType(AuthTypes authType) {
    DeviceStore::SetInt(AUTH_TYPE_KEY, int(authType));
}

std::string NakamaAuthenticator::GetDeviceId() {
    const std::string stored = DeviceStore::GetText(DEVICE_ID_KEY);
    // With one that no server takes, the player would stay offline for ever.
    const bool isWellFormed = stored.size() >= 10 && stored.size() <= 128 &&
                              std::ranges::all_of(stored, [](unsigned char letter) { return letter > ' '; });
    return isWellFormed ? stored : DeviceId::Get();
}

std::string NakamaAuthenticator::GetThirdPartyAuthToken(AuthTypes authType) {
    return authType == AuthTypes::APPLE ? Credentials::Get(APPLE_TOKEN_KEY).value_or("") : "";
}

void NakamaAuthenticator::SetLoginData(AuthTypes authType, std::string loginData) {
    _loginData[authType] = std::move(loginData);
}

void NakamaAuthenticator::ResetData() {
    _loginData.clear();
    _hasSpentGoogleCode = false;
    _linkedAuthTypes.reset();
}

void NakamaAuthenticator::TryInitLinkedAuthTypes() {
    if (_linkedAuthTypes) return;
    const std::string stored = DeviceStore::GetText(LINKED_AUTH_TYPES_KEY);
    _linkedAuthTypes = stored.empty() ? LinkedAuthTypes() : SerializeJSON::FromJson<LinkedAuthTypes>(stored);
}

void NakamaAuthenticator::SetLinkedAuthTypes(const LinkedAuthTypes& data) {
    _linkedAuthTypes = data;
    DeviceStore::SetText(LINKED_AUTH_TYPES_KEY, SerializeJSON::ToJson(data));
}

bool NakamaAuthenticator::HasLinkedAuthType(AuthTypes authType) {
    TryInitLinkedAuthTypes();
    return std::ranges::count(_linkedAuthTypes->LinkedAuthTypesList, NameOf(authType)) > 0;
}

void NakamaAuthenticator::SetAndAddLinkedAuthType(AuthTypes authType) {
    SetAuthType(authType);
    if (HasLinkedAuthType(authType)) return;
    LinkedAuthTypes linked = GetLinkedAuthTypes();
    linked.LinkedAuthTypesList.emplace_back(NameOf(authType));
    SetLinkedAuthTypes(linked);
}

ListenerId NakamaAuthenticator::AddListenerOnAuth(AuthTypes authType, std::function<void()> callback) {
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
    _authStatus = AuthStatus::LOGGING;
    return AuthenticateBy(std::move(client), authType);
}

// The provider may know somebody else by now, whose account nobody here has asked for. A new one is the player's if his own
// was deleted on another device.
static Task<bool> IsOfPlayerHere(NakamaAuthenticator::Client client, SessionPointer session) {
    const std::string account = DeviceStore::Account();
    if (account.empty() || account == session->UserId()) co_return true;
    co_return session->IsOfNewAccount() && (co_await client->GetUsers(session, {account})).empty();
}

Task<SessionPointer> NakamaAuthenticator::AuthenticateBy(Client client, AuthTypes authType) {
    if (authType == AuthTypes::NONE) authType = AuthType();
    switch (authType) {
    case AuthTypes::NONE:
    case AuthTypes::DEVICE:
        SetAndAddLinkedAuthType(AuthTypes::DEVICE);
        co_return co_await AuthenticateWithDevice(client);
    case AuthTypes::FACEBOOK:
    case AuthTypes::APPLE:
    case AuthTypes::GOOGLE:
        SignIn result = co_await SignInOnLaunch(client, authType);
        if (!result.session && authType != AuthTypes::FACEBOOK && HasLinkedAuthType(AuthTypes::FACEBOOK))
            result = co_await AuthenticateWithFacebookOnLaunch(client);
        if (result.session && co_await IsOfPlayerHere(client, result.session)) co_return result.session;
        // The stored method stays, so that the provider is asked again.
        serverLog.Warning(Format("Failed to authenticate into {0}. Defaulting to DEVICE", authType));
        const SessionPointer fallBack = co_await AuthenticateWithDevice(client);
        if (co_await IsOfPlayerHere(client, fallBack)) co_return fallBack;
        serverLog.Warning(
            "The device's own account is another player's. Staying offline until the provider answers");
    }
    co_return nullptr;
}

Task<SessionPointer> NakamaAuthenticator::AuthenticateWithDevice(Client client) {
    const std::string id = GetDeviceId();
    DeviceStore::SetText(DEVICE_ID_KEY, id);
    SessionPointer session = co_await client->Authenticate(AuthTypes::DEVICE, id, true);
    DeviceStore::SetHome(session->UserId());
    serverLog.Info("Authenticated with device Id: ********");
    co_return session;
}

Task<NakamaAuthenticator::SignIn> NakamaAuthenticator::AuthenticateWithDevice(Client client,
                                                                              std::string token, bool) {
    // An id that has no account is a mistyped one, and must not become a way into this account.
    return SignInWith(client, {AuthTypes::DEVICE, std::move(token)}, Unknown::Refuse);
}

Task<NakamaAuthenticator::SignIn> NakamaAuthenticator::AuthenticateWithFacebook(Client client,
                                                                                std::string accessToken,
                                                                                bool importFriends,
                                                                                bool tryLink) {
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
    if (identity.type == AuthTypes::GOOGLE) _hasSpentGoogleCode = true;
    try {
        SessionPointer session = co_await client->Authenticate(
            identity.type, identity.token, unknown == Unknown::Create, identity.importFriends);
        if (identity.type == AuthTypes::FACEBOOK) _onFacebookConnectAction();
        serverLog.Info("Authenticated with " + provider);
        co_return SignIn{std::move(session), true};
    } catch (const std::exception& error) {
        const auto* refusal = dynamic_cast<const ServerRefusal*>(&error);
        // That a new identity has no account yet is how every first link begins.
        const bool isExpected = tryLink && refusal != nullptr && refusal->StatusCode == 404;
        serverLog.Write(Format("Error authenticating with {0}: {1}", provider, error.what()),
                        isExpected ? MessageType::WARNING : MessageType::ERROR);
        if (!tryLink || refusal == nullptr) co_return SignIn();
    }
    if (identity.type == AuthTypes::GOOGLE) {
        identity.token = co_await IGamesSignIn::AskForCode(); // the first one is spent
        SetLoginData(AuthTypes::GOOGLE, identity.token);
    }
    co_return SignIn{nullptr, co_await Link(identity)};
}

Task<NakamaAuthenticator::SignIn> NakamaAuthenticator::SignInOnLaunch(Client client, AuthTypes type) {
    Identity identity{type, _loginData[type], true};
    // A code is good for one sign-in, and only while it is new.
    const bool isStale =
        identity.token.empty() || _hasSpentGoogleCode || NakamaHandler::Instance()->Connection().IsSignedIn();
    if (type == AuthTypes::GOOGLE && isStale) identity.token = co_await IGamesSignIn::AskForCode();
    if (identity.token.empty()) identity.token = GetThirdPartyAuthToken(type);
    if (identity.token.empty()) {
        serverLog.Error(Format("Cannot authenticate with {0} because there is no {1} token",
                               identity.Provider(), type == AuthTypes::FACEBOOK ? "access" : "identity"));
        co_return SignIn();
    }
    SetLoginData(type, identity.token);
    // It had an account once. Deleted on another device, it gets a new one.
    co_return co_await SignInWith(client, identity, Unknown::Create);
}

void NakamaAuthenticator::MakeRoomFor(const ServerSession& session) {
    const std::string here = DeviceStore::Account(), account = session.UserId();
    if (account == here) return;
    if (here.empty() ? !DeviceStore::HasDrawer(account) : session.IsOfNewAccount())
        return DeviceStore::NameDrawer(account);
    DeviceStore::OpenDrawer(account);
    SavePlayerPrefs::DeleteAll();
}

DESCRIBE(NakamaAuthenticator) {}

}
