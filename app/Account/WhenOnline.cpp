#include "app/Account/WhenOnline.h"

#include "app/Navigation/MenuDialogs.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "engine/Core/AppStatic.h"

namespace Snorb {

static AppStatic<bool> isAsking;

static Task<void> Ask(Ref<CloudServiceHandler> server, Ref<Component> asker, std::function<void()> action) {
    using enum CloudServiceHandler::OnlineState;
    const auto state = co_await server->HasInternetConnectionAsync();
    if (server != nullptr && state == ONLINE) {
        server->SetOnlineStatus(ONLINE);
        // It also signs in, where the game has started without a connection.
        co_await AnyTask(server->OnConnectionReachedAsync(asker.Get(), true, true));
    }
    *isAsking = false;
    if (asker == nullptr) co_return;
    if (state == ONLINE) co_return action();
    if (auto* dialogs = MenuDialogs::Instance())
        dialogs->InstantiateInternetConnectionLostDialog(asker.Get());
}

void WhenOnline(const Component& asker, std::function<void()> action) {
    CloudServiceHandler* server = CloudServiceHandler::Instance();
    if (server == nullptr) return action();
    if (!std::exchange(*isAsking, true)) Ask(server, &asker, std::move(action));
}

}
