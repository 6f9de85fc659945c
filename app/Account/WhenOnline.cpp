/*
 * Runs an action only after the server has answered, and tells the player when it can't be
 * reached. One flag for the whole app drops further requests while the first waits.
 */
#include "app/Account/WhenOnline.h"

#include "app/Navigation/MenuDialogs.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "engine/Core/AppStatic.h"
#include "engine/UI/Question.h"

namespace Snorb {

static AppStatic<bool> isAsking;

static Task<void> Ask(Ref<CloudServiceHandler> server, Ref<Component> asker, std::function<void()> action) {
    const Question asked(*asker, Question::Leaves);
    const bool isOnline = co_await server->ReachNow(asker.Get());
    *isAsking = false;
    // The flag is already cleared here, so a screen closed during the wait doesn't block later
    // requests.
    if (asked.IsOver()) co_return;
    if (isOnline) co_return action();
    if (auto* dialogs = MenuDialogs::Instance())
        dialogs->InstantiateInternetConnectionLostDialog(asker.Get());
}

void WhenOnline(const Component& asker, std::function<void()> action) {
    CloudServiceHandler* server = CloudServiceHandler::Instance();
    if (server == nullptr) return action();
    if (!std::exchange(*isAsking, true)) Ask(server, &asker, std::move(action));
}

}
