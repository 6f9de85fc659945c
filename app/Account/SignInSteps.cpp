#include "app/Account/SignInSteps.h"

#include "app/Boot/RestartHelper.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Values/Lists.h"
#include "engine/Core/Log.h"
#include "engine/Time/Clock.h"

namespace Snorb::SignInSteps {

IAuthenticationService* Account() {
    const CloudServiceHandler* server = CloudServiceHandler::Instance();
    return server != nullptr ? server->AuthenticationService() : nullptr;
}

bool IsEnteredBy(std::initializer_list<AuthTypes> ways) {
    return Account() != nullptr && Contains(ways, Account()->AuthType());
}

Task<bool> Succeeds(Task<bool> link) {
    co_await AnyTask(link);
    if (!link.IsCompleted()) Log::Warning("The account could not be linked: " + link.ErrorText());
    co_return link.IsCompleted() && link.Result();
}

Task<void> RestartWhenRead() {
    co_await Delay(ReadingSeconds * 1000);
    RestartHelper::Restart();
}

Task<void> WaitWhile(std::function<bool()> holds, float mostSeconds) {
    const double end = Clock::GameSeconds() + mostSeconds;
    while (holds() && Clock::GameSeconds() < end) co_await NextFrame();
}

}
