#pragma once
#include "common/Dialogs/BasePopupDialogController.h"

namespace Common {

// Says where stars come from: to who has too few, or to who asks.
class OutOfStarsDialogController : public BasePopupDialogController {
    DESCRIBED(OutOfStarsDialogController, BasePopupDialogController)
public:
    void OpenDialog() override { Open(true); }
    void OpenDialogOnButtonPress() { Open(false); }

private:
    void Open(bool hasTooFew);
    Ref<SceneObject> _notEnoughStarsText, _getStarsText;
};

// The player has been through all that there is.
class EndOfContentDialogController : public BasePopupDialogController {
    DESCRIBED(EndOfContentDialogController, BasePopupDialogController)
};

}
