#pragma once
#include "common/Loading/InitializationTemplate.h"
#include "common/SignIn/SignInProviders.h"
#include "common/Singletons/InstanceSlot.h"
#include "engine/Scene/Component.h"

namespace Snorb {

// Ties the account that the phone belongs to to the player's account on the game server, and at each start looks whether
// it still holds. The provider's token is kept among the credentials, never in the save. It lives as long as the game.
class AppleHandler : public Component {
    DESCRIBED(AppleHandler, Component)
public:
    static constexpr const char* LOG_CODE = "<color=#FFBF00>[AppleHandler] </color>";
    static constexpr const char* APPLE_USER_ID_KEY = "APPLE_USER_ID_KEY";
    static constexpr double QuickLoginTimeoutSeconds = 15;

    static AppleHandler* Instance() { return _instance.Get(); }
    static bool IsPlatformSupported() { return IAppleSignIn::Instance() != nullptr; }

    Event<> OnLoginStatusChanged;

    bool IsSignedIn() const { return _isSignedIn; }
    bool IsAuthenticating() const { return _attempt.IsRunning(); }

    // Once in a run it looks, without asking the player, whether he is signed in.
    void Initialize();
    // Asks the player, links, and says how it went. After a success the menu starts anew.
    void SignInWithApple();
    void CheckForLogout();
    // The provider's part of a sign-out.
    void ForgetSignIn();
    void HandleLogout();

protected:
    void OnCreated() override;

private:
    bool IsReady(std::string_view operation) const;
    void Attempt(Routine routine);
    Routine CheckCredentialStatusForUserID(std::string appleUserID);
    Routine AttemptQuickLogin();
    Routine SignInAndLink();
    Routine TryAuthenticate(std::string token);
    Routine LogOut();
    void OnCredentialsRevoked();
    void OnRevoked();
    Routine ShowRevoked();
    void Forget();
    void SetSignedIn(bool isSignedIn);

    static inline InstanceSlot<AppleHandler> _instance;

    RoutineHandle _attempt;
    bool _isInitialized = false, _isSignedIn = false;
};

// Makes the handler, and waits a while for its first look.
class InitializeAppleService : public InitializationTemplate {
    DESCRIBED(InitializeAppleService, InitializationTemplate)
protected:
    Task<Result> InitializeInternal() override;

private:
    float _connectionTimeoutTime = 120;
};

}
