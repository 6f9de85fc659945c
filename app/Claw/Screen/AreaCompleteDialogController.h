#pragma once
#include "common/Dialogs/BasePopupDialogController.h"

namespace Engine {
class Text;
}

namespace Snorb {

class ClawMachineService;
class InventoryService;

// Names the next area. However it is left, the claw machine moves on to that.
class AreaCompleteDialogController : public BasePopupDialogController {
    DESCRIBED(AreaCompleteDialogController, BasePopupDialogController)
public:
    static constexpr int AreaIndexOffset = 2;

    void OpenDialog() override;
    void CloseDialog() override;
    void ContinueToNextArea() { CloseDialog(); }

private:
    Ref<Text> _areaNameText;
    ClawMachineService* _clawMachineService = nullptr;
    InventoryService* _inventoryService = nullptr;
};

}
