#pragma once
#include "app/Account/SignInStatusDialogs.h"
#include "common/Cloud/IAuthenticationService.h"

// What the handlers of all sign-in providers do alike.
namespace Snorb::SignInSteps {

constexpr float ReadingSeconds = 1.5f;
// After so long a provider that says nothing has failed: its waiting dialog can't be closed.
constexpr double PatienceMilliseconds = 120'000;

// None where there is no server.
IAuthenticationService* Account();
bool IsEnteredBy(std::initializer_list<AuthTypes> ways);
// A link that throws has not succeeded.
Task<bool> Succeeds(Task<bool> link);
// Back to the device's own account, where there is a server. A failure is told, and answered with false.
Task<bool> SignOut();
// The restart takes the status dialog with it.
Task<void> RestartWhenRead();
// The time in which the game sleeps does not count, since nobody can answer then.
Task<void> WaitWhile(std::function<bool()> holds, float mostSeconds);

}
