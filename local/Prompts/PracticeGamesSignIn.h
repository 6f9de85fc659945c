#pragma once
#include "common/SignIn/IGamesSignIn.h"
#include "engine/App/Settings.h"
#include "engine/Scene/Component.h"
#include "local/Namespaces.h"

namespace Local {

class PracticePrompt;

// "local.signIn"
struct PracticeSignInSettings {
    RECORD(PracticeSignInSettings)
    // Refuse: no sign-in succeeds. NoCode and BadCode: it does, but the server can't be told. NeverAnswer: no answer.
    enum class Outcome { Succeed, Refuse, NoCode, BadCode, NeverAnswer };
    Outcome outcome = Outcome::Succeed;
    std::string identity = "player"; // another one is another person
    bool revoked = false;     // the player has withdrawn his consent at the phone and at the social network
    bool transferred = false; // the phone's provider knows the player, but under another publisher
    // Each start of a player who has signed in waits for two answers.
    float answerSeconds = 0.1f;
};
extern SettingsSection<PracticeSignInSettings> practiceSignInSettings;

// Stands in for the device's games service. Its account exists on this machine only, and only the built-in server
// accepts its codes. Like a real one it stays signed in whatever becomes of the game's save.
class PracticeGamesSignIn : public Component, public IGamesSignIn {
    DESCRIBED(PracticeGamesSignIn, Component)
public:
    bool IsAuthenticated() override { return _isAuthenticated; }
    void Authenticate(Answer answer) override { StartRoutine(SignIn(false, std::move(answer))); }
    void ManuallyAuthenticate(Answer answer) override { StartRoutine(SignIn(true, std::move(answer))); }
    void RequestServerSideAccess(bool forceRefresh, std::function<void(std::string)> callback) override;

protected:
    void OnCreated() override { TakeRole(); }
    void OnDestroyed() override { LeaveRole(); }

private:
    Routine SignIn(bool mayAsk, Answer answer);

    Ref<PracticePrompt> _promptTemplate;
    bool _isAuthenticated = false;
};

}
