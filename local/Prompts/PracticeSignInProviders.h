#pragma once
#include "common/SignIn/SignInProviders.h"
#include "engine/Scene/Component.h"
#include "local/Namespaces.h"

// Stand in for two sign-in providers, as PracticeGamesSignIn does for the third and by the same settings. Their accounts
// exist on this machine only; that the player has agreed stands in a private file.

namespace Local {

class PracticePrompt;

class PracticeAppleSignIn : public Component, public IAppleSignIn {
    DESCRIBED(PracticeAppleSignIn, Component)
public:
    Task<Credential> QuickLogin() override { return SignIn(nullptr); }
    Task<Credential> Login() override { return SignIn(_promptTemplate); }
    Task<CredentialState> GetCredentialState(std::string user) override;
    void Forget() override;

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override { LeaveRole(); }

private:
    static Task<Credential> SignIn(Ref<PracticePrompt> prompt);

    Ref<PracticePrompt> _promptTemplate;
    bool _wasRevoked = false;
};

class PracticeFacebookSignIn : public Component, public IFacebookSignIn {
    DESCRIBED(PracticeFacebookSignIn, Component)
public:
    Task<void> Initialize() override;
    bool IsInitialized() override { return _isInitialized; }
    void SetDataProcessingOptions(std::vector<std::string> options, int country, int state) override;
    void ActivateApp() override;
    bool IsLoggedIn() override;
    Task<void> LogIn(std::vector<std::string> permissions, bool isLimited) override;
    std::string Token(bool isLimited) override;
    void LogOut() override;

protected:
    void OnCreated() override { TakeRole(); }
    void OnDestroyed() override { LeaveRole(); }

private:
    Ref<PracticePrompt> _promptTemplate;
    bool _isInitialized = false;
};

}
