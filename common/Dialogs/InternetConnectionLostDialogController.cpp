/*
 * Remembers who reported the lost connection and, on closing, passes that source to the cloud
 * service before the base class hides the dialog. Without a cloud service it just closes.
 */
#include "common/Dialogs/InternetConnectionLostDialogController.h"

#include "common/Cloud/CloudServiceHandler.h"
#include "engine/Core/Describe.h"

namespace Common {

void InternetConnectionLostDialogController::OpenDialog(const void* source) {
    _source = source;
    OpenDialog();
}

void InternetConnectionLostDialogController::CloseDialog() {
    if (CloudServiceHandler* cloud = CloudServiceHandler::Instance()) {
        cloud->StopConnectionCheck(_source, {}, true);
        cloud->ReachNow(_source); // for the player's next try
    }
    BasePopupDialogController::CloseDialog();
}

DESCRIBE(InternetConnectionLostDialogController) {}

}
