#pragma once
#include "common/Dialogs/BasePopupDialogController.h"

namespace Common {

// Base of dialogs that are copied anew for each request: closing one is its end.
class OneTimeDialog : public BasePopupDialogController {
    DESCRIBED(OneTimeDialog, BasePopupDialogController)
public:
    void CloseDialog() override { DestroyDialog(true); }
};

}
