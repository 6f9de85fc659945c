#pragma once
#include "server_client/Wire/ServerClient.h"

namespace QuorNakama {

// Signs the player in, by the device's id or a provider's token, and changes which account the device plays: links,
// switches, logs out, deletes. Of the providers' tokens only Apple's is stored. The failure of a provider is an answer;
// only the device's own sign-in throws.
class NakamaAuthenticator : public Component, public IAuthenticationService {
    DESCRIBED(NakamaAuthenticator, Component)
public:
    static constexpr const char* LOG_CODE = "<color=#77DD77>[NakamaAuthenicator] </color>";
    static constexpr const char* AUTH_TYPE_KEY = "NakamaAuthType";
    static constexpr const char* LINKED_AUTH_TYPES_KEY = "NakamaLinkedAuthTypes";
    static constexpr const char* DEVICE_ID_KEY = "nakama.deviceId";   // the one in use
    static constexpr const char* DEVICE_IDS_KEY = "nakama.deviceIds"; // by server address
    static constexpr const char* APPLE_TOKEN_KEY = "APPLE_TOKEN_KEY"; // among the Credentials

    using Client = std::shared_ptr<ServerClient>;
    // A success without a session: the identity had no account, and was linked to the present one.
    struct SignIn {
        SessionPointer session;
        bool success = false;
    };

    // ---- What is remembered
    AuthTypes AuthType() override;
    void SetAuthType(AuthTypes authType) override;
    AuthStatus GetAuthStatus() override { return _authStatus; }
    void SetAuthStatus(AuthStatus status) override { _authStatus = status; }
    std::string GetDeviceId() override;
    virtual std::string GetThirdPartyAuthToken(AuthTypes authType);
    void SetLoginData(AuthTypes authType, std::string loginData) override;
    std::string GetLoginData() override { return _loginData[AuthType()]; }
    void RemoveLoginData(AuthTypes authType) { _loginData.erase(authType); }
    void ResetData() override;
    void TryInitLinkedAuthTypes();
    LinkedAuthTypes GetLinkedAuthTypes() override { return _linkedAuthTypes.value_or(LinkedAuthTypes()); }
    void SetLinkedAuthTypes(const LinkedAuthTypes& data) override;
    bool HasLinkedAuthType(AuthTypes authType);
    void SetAndAddLinkedAuthType(AuthTypes authType);
    ListenerId AddListenerOnAuth(AuthTypes authType, std::function<void()> callback) override;
    void RemoveListenerOnAuth(AuthTypes authType, ListenerId listener) override;
    static bool IsClientSetup();

    // ---- Signing in
    Task<void> AuthenticateAsync(AuthTypes, std::string) override { co_return; }
    // By that method, or by the stored one for NONE. If a provider fails, the device signs in instead, unless its account
    // is another player's: then there is no session. Leaves the status LOGGING.
    Task<SessionPointer> NakamaAuthenticateAsync(Client client, AuthTypes authType);
    // The same, but the status stays as it is, so that saves go on.
    Task<SessionPointer> AuthenticateBy(Client client, AuthTypes authType);
    // Opens the drawer of the session's account.
    void MakeRoomFor(const ServerSession& session);
    // Keeps the account's name, avatar and providers in the player's drawer. Answers what the account lacks of these: it
    // may be a new one in the place of a lost one.
    static AccountUpdate NoteAccount();
    // Whether the present player has an identity at that provider.
    static bool IsKnownTo(AuthTypes provider);
    // Creates the device's account where there is none.
    Task<SessionPointer> AuthenticateWithDevice(Client client);
    // An identity without an account is refused; a provider's is linked if tryLink says so.
    Task<SignIn> AuthenticateWithDevice(Client client, std::string token, bool tryLink);
    Task<SignIn> AuthenticateWithFacebook(Client client, std::string accessToken, bool importFriends,
                                          bool tryLink);
    Task<SignIn> AuthenticateWithApple(Client client, std::string token, bool tryLink);
    Task<SignIn> AuthenticateWithGoogle(Client client, std::string token, bool tryLink);
    Task<SignIn> AuthenticateWithFacebookOnLaunch(Client client) {
        return SignInOnLaunch(client, AuthTypes::FACEBOOK);
    }
    Task<SignIn> AuthenticateWithAppleOnLaunch(Client client) {
        return SignInOnLaunch(client, AuthTypes::APPLE);
    }
    Task<SignIn> AuthenticateWithGoogleOnLaunch(Client client) {
        return SignInOnLaunch(client, AuthTypes::GOOGLE);
    }

    // ---- Changing the account
    Task<bool> TryLinkFacebook(std::string accessToken, bool importFriends) override;
    Task<bool> TryLinkApple(std::string token) override;
    Task<bool> TryLinkGoogle(std::string token) override;
    // Switches to the account of another device's id.
    Task<bool> TryLinkDevice(std::string token);
    Task<bool> LinkFacebook(std::string accessToken, bool importFriends);
    Task<bool> LinkApple(std::string token);
    Task<bool> LinkGoogle(std::string token);
    Task<void> UnlinkFacebook(std::string accessToken);
    Task<void> LogOutOfThirdPartyServiceAsync() override { return LogOutOfThirdPartyServiceAsync(true); }
    Task<void> LogOutOfThirdPartyServiceAsync(bool saveAndReload);
    // Another account's drawer may be open now: tells the owners of what lay in the last one, and loads its records.
    virtual Task<void> Reload(std::string currUserId);
    void DeleteAccount() override;
    Task<void> TryDeleteAccount();

    Task<void> DebugReloadAsync() { co_return; }
    void DebugRemoveLoginData(AuthTypes) {}

protected:
    void OnCreated() override { TryInitLinkedAuthTypes(); }
    virtual void OnDeleteAccount() {}

private:
    struct Identity {
        AuthTypes type;
        std::string token;
        bool importFriends = false;

        // "Facebook"
        std::string Provider() const;
    };

    static constexpr AuthTypes Providers[] = {AuthTypes::FACEBOOK, AuthTypes::APPLE, AuthTypes::GOOGLE};

    enum class Unknown { Refuse, Link, Create }; // what becomes of an identity without an account
    Task<SignIn> SignInWith(Client client, Identity identity, Unknown unknown);
    Task<SignIn> SignInOnLaunch(Client client, AuthTypes type);
    Task<SessionPointer> AuthenticateAtHome(Client client);
    static std::string IdentityOf(const ServerUser& user, AuthTypes type);
    static std::string IdentityKey(AuthTypes type);
    static Task<bool> IsOfPlayerHere(Client client, SessionPointer session);
    static SessionPointer Stay(SessionPointer session);
    void SetDeviceId(const std::string& id);
    Task<bool> Link(Identity identity);
    static bool CanLink(const Identity& identity);
    Task<bool> TryLink(Identity identity);
    Task<bool> SwitchAccount(Identity identity);
    Task<void> ReturnToDeviceAccount(bool saveAndReload);
    Task<bool> Enter(SessionPointer session, std::optional<std::string> reloadFrom,
                     std::function<void()> remember);
    bool IsAnothersAccount(AuthTypes type);
    Task<void> WaitForSaves();

    AuthStatus _authStatus = AuthStatus::NONE;
    Event<> _onFacebookConnectAction;
    std::map<AuthTypes, std::string> _loginData;
    bool _hasSpentGoogleCode = false;
    std::optional<LinkedAuthTypes> _linkedAuthTypes;
};

}
