#pragma once
#include "common/Dialogs/BasePopupDialogController.h"

namespace Common {

struct BoosterOrPowerupInfo;

// A dialog that celebrates a new boost or powerup.
class BasePowerupUnlockedPopup : public BasePopupDialogController {
    DESCRIBED(BasePowerupUnlockedPopup, BasePopupDialogController)
public:
    // Shows the item and opens.
    virtual void OnOpen(const BoosterOrPowerupInfo& powerupInfo) = 0;
};

// Makes dialogs from their templates when they are first needed, each once while it lives.
class BaseInstantiatedPopupDialogController : public Component {
    DESCRIBED(BaseInstantiatedPopupDialogController, Component)
public:
    // A dialog below this object has opened.
    Event<BasePopupDialogController*> OnDialogInstantiated;

    void InstantiateEndOfContentDialog();
    void InstantiatePowerupUnlockedPopup(const BoosterOrPowerupInfo& powerupInfo);

private:
    Ref<BasePopupDialogController> _endOfContentDialogTemplate, _endOfContentDialogInstance;
    Ref<BasePowerupUnlockedPopup> _powerupUnlockedPopupTemplate, _powerupUnlockedPopupInstance;
};

}
