#pragma once
#include "common/Dialogs/BasePopupDialogController.h"

namespace Common {

// Says that there was no connection. Closing it ends the look for one that its source began.
class InternetConnectionLostDialogController : public BasePopupDialogController {
    DESCRIBED(InternetConnectionLostDialogController, BasePopupDialogController)
public:
    using BasePopupDialogController::OpenDialog;
    // The source is who reported the lost connection.
    void OpenDialog(const void* source);
    void CloseDialog() override;

private:
    const void* _source = nullptr;
};

}
