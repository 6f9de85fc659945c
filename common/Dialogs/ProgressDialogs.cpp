/*
 * Opens the stars dialog with one of its two texts showing.
 */
#include "common/Dialogs/ProgressDialogs.h"

#include "engine/Core/Describe.h"

namespace Common {

void OutOfStarsDialogController::Open(bool hasTooFew) {
    _notEnoughStarsText->SetActive(hasTooFew);
    _getStarsText->SetActive(!hasTooFew);
    // Named with its class, since the override would call Open again without end.
    BasePopupDialogController::OpenDialog();
}

DESCRIBE(OutOfStarsDialogController) {
    Field<&Self::_notEnoughStarsText>();
    Field<&Self::_getStarsText>();
    Operation<&Self::OpenDialogOnButtonPress>();
}

DESCRIBE(EndOfContentDialogController) {}

}
