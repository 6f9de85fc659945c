#pragma once
#include "common/Loading/InitializationTemplate.h"
#include "engine/Core/AppStatic.h"
#include "engine/Scene/Component.h"

namespace Snorb {

// Ties the player's account at a social network to his account on the game server. The network remembers that he is
// logged in; at each start its token is handed to the server's sign-in. It lives as long as the game.
class FacebookHandler : public Component {
    DESCRIBED(FacebookHandler, Component)
public:
    static Task<void> Initialize();
    static bool IsInitialized();
    static bool HasCompletedInit() { return *_completedInit; } // since the app was last resumed
    static bool IsLoggedIntoFacebook();
    static std::string GetCurrentAccessToken(); // empty unless he is logged in

    // These say how it went. After a success the menu starts anew.
    static Task<void> HandleLogin();
    static Task<void> HandleLogout();

protected:
    void OnCreated() override { Owner().KeepAcrossScenes(); }
    void OnAppPaused(bool paused) override;

private:
    static Task<void> TryAuthenticate();

    static inline AppStatic<bool> _completedInit;
};

// Makes the handler, and waits a while for the network.
class InitializeFacebookService : public InitializationTemplate {
    DESCRIBED(InitializeFacebookService, InitializationTemplate)
protected:
    Task<Result> InitializeInternal() override;

private:
    float _connectionTimeoutTime = 5;
};

}
