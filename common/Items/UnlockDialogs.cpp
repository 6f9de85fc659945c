/*
 * Fills and opens two popups: one presents a newly unlocked powerup, the other plays its sound and
 * opens. Contents are set before OpenDialog, so the popup never opens with old ones.
 */
#include "common/Items/UnlockDialogs.h"

#include "common/GameModes/BoosterAndPowerupSettings.h"
#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"

namespace Common {

void PowerupUnlockedPopup::OnOpen(const BoosterOrPowerupInfo& powerupInfo) {
    std::string name = powerupInfo.Name.Text();
    // Strips ASCII punctuation, so "Mega-Bomb!" becomes "MegaBomb". Bytes from 0x80 up, as in
    // accented UTF-8 letters, are kept.
    std::erase_if(name, [](unsigned char letter) { return letter < 0x80 && std::ispunct(letter); });
    _powerupNameText->SetText(std::move(name));
    _descriptionText->SetText(powerupInfo.BuyDescription);
    _itemImage->SetSprite(powerupInfo.Texture);
    OpenDialog();
}

void SuperDiscoBallActiveDialogController::OpenDialog() {
    SoundManager::TryPlayIfSet(sfx);
    BasePopupDialogController::OpenDialog();
}

DESCRIBE(PowerupUnlockedPopup) {
    Field<&Self::_itemImage>();
    Field<&Self::_powerupNameText>();
    Field<&Self::_descriptionText>();
}

DESCRIBE(SuperDiscoBallActiveDialogController) {
    Field<&Self::sfx>();
}

}
