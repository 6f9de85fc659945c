/*
 * Runs the dialog that names the next area and completes the current one on closing, and opens two
 * of the claw's dialogs by their content path.
 */
#include "app/Claw/Screen/AreaCompleteDialogController.h"

#include "app/Navigation/ClawDialogs.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "player/Claw/ClawMachineService.h"
#include "player/Inventory/InventoryService.h"

namespace Snorb {

void AreaCompleteDialogController::OpenDialog() {
    BasePopupDialogController::OpenDialog();
    // The index still belongs to the finished area and counts from 0, so index 0 gives "Area 2".
    _areaNameText->SetText(Format("Area {0}", _inventoryService->AreaIndex() + AreaIndexOffset));
}

void AreaCompleteDialogController::CloseDialog() {
    // Without this check a second close would call CompleteArea again.
    if (!IsDialogShowing()) return;
    BasePopupDialogController::CloseDialog();
    _clawMachineService->CompleteArea();
}

void ClawDialogs::InstantiateAreaCompleteDialog() {
    Open("Claw/AreaComplete");
}

void ClawDialogs::InstantiateAreaUnlockedDialog(Action onHideDialog) {
    MenuDialogs::AddOnHide(Open("Claw/AreaUnlocked"), std::move(onHideDialog));
}

DESCRIBE(AreaCompleteDialogController) {
    Field<&Self::_areaNameText>();
    Inject(&Self::_clawMachineService, &Self::_inventoryService);
    Operation<&Self::ContinueToNextArea>();
}

}
