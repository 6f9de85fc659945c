/*
 * Opens two dialogs on demand from their templates. The instance is kept for later calls, and one
 * that has been destroyed is made anew. The powerup popup gets its item on each call, since a kept
 * instance would still show the last one.
 */
#include "common/Dialogs/BaseInstantiatedPopupDialogController.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"

namespace Common {

void BaseInstantiatedPopupDialogController::InstantiateEndOfContentDialog() {
    if (_endOfContentDialogInstance == nullptr)
        _endOfContentDialogInstance = Instantiate(*_endOfContentDialogTemplate);
    _endOfContentDialogInstance->OpenDialog();
}

void BaseInstantiatedPopupDialogController::InstantiatePowerupUnlockedPopup(
    const BoosterOrPowerupInfo& powerupInfo) {
    if (_powerupUnlockedPopupInstance == nullptr)
        _powerupUnlockedPopupInstance = Instantiate(*_powerupUnlockedPopupTemplate);
    _powerupUnlockedPopupInstance->OnOpen(powerupInfo);
}

DESCRIBE(BasePowerupUnlockedPopup) {}
DESCRIBE(BaseInstantiatedPopupDialogController) {
    Field<&Self::_endOfContentDialogTemplate>();
    Field<&Self::_powerupUnlockedPopupTemplate>();
}

}
