#pragma once
#include "common/Singletons/OptionalService.h"
#include "engine/Core/Event.h"
#include "engine/Tasks/Task.h"

// Two more ways in which the device can tell who holds it. Every answer comes some steps later, or never.

namespace Common {

// The account that the phone itself belongs to.
class IAppleSignIn : public OptionalService<IAppleSignIn> {
public:
    enum class CredentialState { Revoked, Authorized, NotFound, Transferred };

    struct Credential {
        std::string user, identityToken;
    };

    // The player has withdrawn his consent while the game runs.
    Event<> CredentialsRevoked;

    // A failure is a runtime_error, and a player who says no cancels the task. The first never shows anything; the second
    // may ask the player.
    virtual Task<Credential> QuickLogin() = 0;
    virtual Task<Credential> Login() = 0;
    virtual Task<CredentialState> GetCredentialState(std::string user) = 0;
    virtual void Forget() = 0;
};

// A social network. It remembers across starts that the player is logged in.
class IFacebookSignIn : public OptionalService<IFacebookSignIn> {
public:
    virtual Task<void> Initialize() = 0;
    virtual bool IsInitialized() = 0;
    // What the network may do with what it learns; 0 leaves it to find out where the player is.
    virtual void SetDataProcessingOptions(std::vector<std::string> options, int country, int state) = 0;
    virtual void ActivateApp() = 0;
    virtual bool IsLoggedIn() = 0;
    // However it goes. A limited login, and its token, are for a player who does not allow tracking.
    virtual Task<void> LogIn(std::vector<std::string> permissions, bool isLimited) = 0;
    virtual std::string Token(bool isLimited) = 0;
    virtual void LogOut() = 0;
};

}
