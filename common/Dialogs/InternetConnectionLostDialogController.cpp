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

Routine InternetConnectionLostDialogController::WaitForConnection() {
    const Ref<CloudServiceHandler> cloud = CloudServiceHandler::Instance();
    while (cloud != nullptr && IsDialogShowing()) {
        co_await Seconds(SecondsBetweenTries);
        const bool isBack = cloud != nullptr && co_await cloud->ReachNow(_source);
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
