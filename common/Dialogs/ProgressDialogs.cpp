#include "common/Dialogs/ProgressDialogs.h"

#include "engine/Core/Describe.h"

namespace Common {

void OutOfStarsDialogController::Open(bool hasTooFew) {
    _notEnoughStarsText->SetActive(hasTooFew);
    _getStarsText->SetActive(!hasTooFew);
    BasePopupDialogController::OpenDialog();
}

DESCRIBE(OutOfStarsDialogController) {
    Field("_notEnoughStarsText", &Self::_notEnoughStarsText);
    Field("_getStarsText", &Self::_getStarsText);
    Operation("OpenDialogOnButtonPress", &Self::OpenDialogOnButtonPress);
}

DESCRIBE(EndOfContentDialogController) {}

}
