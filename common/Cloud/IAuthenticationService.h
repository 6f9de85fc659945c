#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Event.h"
#include "engine/Tasks/Task.h"

namespace Common {

enum class AuthTypes { NONE = 0, DEVICE = 1, FACEBOOK = 2, APPLE = 3, GOOGLE = 4 };

// LOGGING while a sign-in, a switch of accounts or a log-out runs; DELETING while the account is deleted.
enum class AuthStatus { NONE = 0, LOGGING = 1, DELETING = 2 };

// The names of the sign-in methods that were ever linked on this device, in the order of their coming.
struct LinkedAuthTypes {
    RECORD(LinkedAuthTypes)

    std::vector<std::string> LinkedAuthTypesList;

    bool operator==(const LinkedAuthTypes&) const = default;
};

// Who the player is to the game server: by the device at first, by a provider's identity once one is linked.
class IAuthenticationService {
public:
    virtual ~IAuthenticationService() = default;

    // Kept on the device.
    virtual AuthTypes AuthType() = 0;
    virtual void SetAuthType(AuthTypes authType) = 0;
    virtual AuthStatus GetAuthStatus() = 0;
    virtual void SetAuthStatus(AuthStatus status) = 0;

    // Does nothing: the player is signed in while the handler connects.
    virtual Task<void> AuthenticateAsync(AuthTypes authType, std::string loginData) = 0;
    // It alone signs the player in: never show or log it.
    virtual std::string GetDeviceId() = 0;

    // True when the identity is now the player's: linked to this account, or the game has switched to its account.
    virtual Task<bool> TryLinkFacebook(std::string accessToken, bool importFriends) = 0;
    virtual Task<bool> TryLinkApple(std::string token) = 0;
    virtual Task<bool> TryLinkGoogle(std::string token) = 0;
    // Back to the device's sign-in, with that account's records.
    virtual Task<void> LogOutOfThirdPartyServiceAsync() = 0;

    // Only listeners for FACEBOOK are kept.
    virtual ListenerId AddListenerOnAuth(AuthTypes authType, std::function<void()> callback) = 0;
    virtual void RemoveListenerOnAuth(AuthTypes authType, ListenerId listener) = 0;

    // Ends in the clean-up scene.
    virtual void DeleteAccount() = 0;

    // A provider's token, for this run only.
    virtual void SetLoginData(AuthTypes authType, std::string loginData) = 0;
    virtual std::string GetLoginData() = 0;
    // Forgets the providers' tokens. The list of linked methods stays on the device.
    virtual void ResetData() = 0;
    virtual LinkedAuthTypes GetLinkedAuthTypes() = 0;
    virtual void SetLinkedAuthTypes(const LinkedAuthTypes& data) = 0;
};

}
