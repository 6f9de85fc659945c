#pragma once
#include "common/Dialogs/BaseInstantiatedPopupDialogController.h"

namespace Engine {
class Image;
class Text;
}

namespace Common {

// Celebrates a powerup that the player may use from now on.
class PowerupUnlockedPopup : public BasePowerupUnlockedPopup {
    DESCRIBED(PowerupUnlockedPopup, BasePowerupUnlockedPopup)
public:
    void OnOpen(const BoosterOrPowerupInfo& powerupInfo) override;

private:
    Ref<Image> _itemImage;
    Ref<Text> _powerupNameText, _descriptionText;
};

// Tells that the player's wins have turned his disco balls into super disco balls.
class SuperDiscoBallActiveDialogController : public BasePopupDialogController {
    DESCRIBED(SuperDiscoBallActiveDialogController, BasePopupDialogController)
public:
    void OpenDialog() override;

private:
    std::string sfx = "level_complete_dialog";
};

}
