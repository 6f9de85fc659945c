#include "common/Dialogs/InternetConnectionLostDialogController.h"

#include "common/Cloud/CloudServiceHandler.h"
#include "engine/Core/Describe.h"

namespace Common {

void InternetConnectionLostDialogController::OpenDialog(const void* source) {
    _source = source;
    OpenDialog();
    _search.Stop();
    _search = StartRoutine(WaitForConnection());
}

// The check that has failed may have been a single one, so it asks by itself. While another check goes on, that one's
// result counts.
Routine InternetConnectionLostDialogController::WaitForConnection() {
    const Ref<CloudServiceHandler> cloud = CloudServiceHandler::Instance();
    while (cloud != nullptr && IsDialogShowing()) {
        co_await Seconds(SecondsBetweenTries);
        if (cloud != nullptr)
            co_await AnyTask(cloud->RunConnectionCheckAsync(false, _source, {}, {}, {}, true));
        const bool isBack =
            cloud != nullptr && cloud->OnlineStatus() == CloudServiceHandler::OnlineState::ONLINE;
        if (isBack && IsDialogShowing()) CloseDialog();
    }
}

void InternetConnectionLostDialogController::CloseDialog() {
    if (CloudServiceHandler* cloud = CloudServiceHandler::Instance())
        cloud->StopConnectionCheck(_source, {}, true);
    BasePopupDialogController::CloseDialog();
}

DESCRIBE(InternetConnectionLostDialogController) {}

}
