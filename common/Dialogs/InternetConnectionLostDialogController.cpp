#include "common/Dialogs/InternetConnectionLostDialogController.h"

#include "common/Services/ICloudServiceHandler.h"
#include "engine/Core/Describe.h"

namespace Common {

void InternetConnectionLostDialogController::OpenDialog(std::string source) {
    _source = std::move(source);
    OpenDialog();
}

void InternetConnectionLostDialogController::CloseDialog() {
    if (ICloudServiceHandler* cloud = ICloudServiceHandler::Instance()) cloud->StopConnectionCheck(_source);
    BasePopupDialogController::CloseDialog();
}

DESCRIBE(InternetConnectionLostDialogController) {}

}
