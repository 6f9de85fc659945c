#include "common/Events/Offers/EventPurchases.h"

#include "common/Purchases/IAPDialogsController.h"

namespace Common {

bool EventPurchases::IsShowingIAPDialog() {
    const IAPDialogsController* dialogs = IAPDialogsController::Instance();
    return dialogs != nullptr && dialogs->IsShowingIAPDialog();
}

bool EventPurchases::IsOnValidDialogTargetScene() {
    const IAPDialogsController* dialogs = IAPDialogsController::Instance();
    return dialogs != nullptr && dialogs->IsOnValidDialogTargetScene();
}

}
