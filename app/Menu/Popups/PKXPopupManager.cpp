/*
 * Lets the shared popup manager learn whether a pull is due from the claw machine service's static
 * check.
 */
#include "common/Popups/PopupManager.h"
#include "engine/Core/Describe.h"
#include "player/Claw/ClawMachineService.h"

namespace Snorb {

class PKXPopupManager : public PopupManager {
    DESCRIBED(PKXPopupManager, PopupManager)
protected:
    bool IsPullDue() const override { return ClawMachineService::AnyPullAvailableStatic(); }
};

DESCRIBE(PKXPopupManager) {}

}
