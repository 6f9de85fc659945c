#include "app/Account/WhenOnline.h"

#include "app/Menu/PKXInstantiatedPopupDialogController.h"
#include "common/Cloud/CloudServiceHandler.h"

namespace Snorb {

void WhenOnline(const Component& asker, std::function<void()> action) {
    CloudServiceHandler* server = CloudServiceHandler::Instance();
    if (server == nullptr) return action();
    const Ref<Component> source = &asker;
    const auto onOffline = [source] {
        auto* dialogs = PKXInstantiatedPopupDialogController::Instance();
        if (source != nullptr && dialogs != nullptr)
            dialogs->InstantiateInternetConnectionLostDialog(source.Get());
    };
    const auto onOnline = [source, action = std::move(action)] {
        if (source != nullptr) action();
    };
    server->RunConnectionCheckAsync(false, &asker, onOffline, onOnline, {}, true);
}

}
