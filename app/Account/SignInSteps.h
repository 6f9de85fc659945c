#pragma once
#include "app/Account/SignInStatusDialogs.h"
#include "common/Cloud/IAuthenticationService.h"

// What the handlers of all sign-in providers do alike.
namespace Snorb::SignInSteps {

// After so long a provider that says nothing has failed: its waiting dialog can't be closed.
constexpr double PatienceMilliseconds = 120'000;

// None where there is no server.
IAuthenticationService* Account();
bool IsEnteredBy(std::initializer_list<AuthTypes> ways);
// A link that throws has not succeeded.
Task<bool> Succeeds(Task<bool> link);
// Closes the status dialogs, and says it in a toast.
void TellFailure(std::string_view text);
// Back to the device's own account, where there is a server. A failure is told, and answered with false.
Task<bool> SignOut();
// Until the main menu shows, and nothing lies over it.
Task<void> WaitForFreeMenu();
// For a start at which the provider no longer knows the player. As long as his session is renewed without it, he is not
// bothered.
Task<void> AskToSignInAgain(void (*showStatus)(LoginStatus));
// Until the player has closed the status dialog, or has had the time to read it.
Task<void> WaitUntilRead(float mostSeconds = 5);
// The restart takes the dialog with it.
Task<void> RestartWhenRead();
// The time in which the game sleeps does not count, since nobody can answer then.
Task<void> WaitWhile(std::function<bool()> holds, float mostSeconds);

}
