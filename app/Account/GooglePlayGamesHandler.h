#pragma once
#include "common/Loading/InitializationTemplate.h"
#include "common/SignIn/IGamesSignIn.h"
#include "common/Singletons/InstanceSlot.h"

namespace Snorb {

// Ties the player's identity at the device's games service to his account on the game server, so that he finds
// his progress on another device. It lives as long as the game; the player stays signed in to the service itself.
class GooglePlayGamesHandler : public Component {
    DESCRIBED(GooglePlayGamesHandler, Component)
public:
    static constexpr const char* LOG_CODE = "<color=#FFBF00>[GooglePlayGamesHandler] </color>";

    static GooglePlayGamesHandler* Instance() { return _instance.Get(); }

    static bool IsPlatformSupported() { return IGamesSignIn::Instance() != nullptr; }
    static bool IsSignedIn() { return IsPlatformSupported() && IGamesSignIn::Instance()->IsAuthenticated(); }
    static bool IsGoogleAuth(); // the server's account is entered by it
    bool IsAuthenticating() const { return _attempt.IsRunning(); }
    bool IsInitialized() const { return _isInitialized; }

    // Once in a run it looks, without asking the player, whether he is signed in; then the server can be told so.
    void Initialize();
    // Asks the player, links, says how it went, and starts the menu anew.
    void SignInWithGooglePlayGames();
    void HandleLogout(bool showDialog, bool autoRestart);

protected:
    void OnCreated() override;

private:
    Routine CheckLogin();
    Routine SignInAndLink();
    static Routine LogOut(bool showDialog, bool autoRestart);

    static inline InstanceSlot<GooglePlayGamesHandler> _instance;
    RoutineHandle _attempt;
    bool _isInitialized = false;
};

// Makes the handler, and waits a while for its first look.
class InitializeGoogleService : public InitializationTemplate {
    DESCRIBED(InitializeGoogleService, InitializationTemplate)
protected:
    Task<Result> InitializeInternal() override;

private:
    float _connectionTimeoutTime = 10;
};

}
