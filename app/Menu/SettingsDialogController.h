#pragma once
#include "common/Dialogs/BasePopupDialogController.h"

namespace Engine {
class Toggle;
}

namespace Snorb {

// The player's switches for music, sounds and vibration. The sound manager keeps them.
class SettingsDialogController : public BasePopupDialogController {
    DESCRIBED(SettingsDialogController, BasePopupDialogController)
protected:
    void OnStarted() override;

private:
    Ref<Toggle> _music, _sounds, _haptics;
};

}
