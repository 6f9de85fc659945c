/*
 * Makes the powerup shop and passes state changes on to the buttons of the bar. Setup creates the
 * shop first, then hands it to the buttons, which open it themselves. ConsumePowerup takes what
 * was used from the player's stock and redraws the bar.
 */
#include "common/Items/PowerupManager.h"

#include "common/GameModes/BoosterAndPowerupSettings.h"
#include "common/Items/ItemShopPopup.h"
#include "common/Items/PowerupUI.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Purchases/IAPDialogsController.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/View/Camera.h"

namespace Common {

void PowerupManager::OnCreated() {
    _instance.TakeOrDestroy(*this);
}

void PowerupManager::Setup(const BoosterAndPowerupGameModeLibrary* settings, int currLevel,
                           Action onOpenEvent, Action onCloseEvent,
                           const PowerupShopPopup* powerupShopTemplate, const Sprite* addButtonSprite,
                           Action onPurchaseEvent) {
    if (settings == nullptr) return;
    if (powerupShopTemplate == nullptr) powerupShopTemplate = _powerupShopTemplate;
    // A later Setup keeps the existing popup, with the library and the open and close actions of
    // the first call. The buttons are set up anew each time.
    if (powerupShopTemplate != nullptr && _powerupShopPopup == nullptr) {
        _powerupShopPopup = Instantiate(*powerupShopTemplate, &Owner());
        _powerupShopPopup->Init(settings->PowerupLibrary, std::move(onOpenEvent), std::move(onCloseEvent));
        _powerupShopPopup->SetCamera(
            _shopCamera, _overrideShopCanvasSortOrder ? std::optional(_shopCanvasSortOrder) : std::nullopt);
    }
    for (PowerupUI* button : _powerupSelectables) {
        button->Setup(*settings, currLevel, _powerupShopPopup, addButtonSprite, onPurchaseEvent);
        // Button setup leaves usable buttons live, so this turns them off until the level says
        // otherwise. A free one stays live even with false.
        button->ToggleInteractability(false, false);
    }
}

void PowerupManager::FinishDoUnlock() {
    for (PowerupUI* button : _powerupSelectables) button->FinishDoUnlock();
}

void PowerupManager::ConsumePowerup(int powerupNum, int numToUse) {
    for (PowerupUI* button : _powerupSelectables) {
        // A free powerup is not taken from the stock, so its button does not match. The redraw
        // below still reaches every button.
        if (button->IsMatchingAndNotFree(powerupNum))
            ProgressionHandler::Instance()->UsePowerup(powerupNum, numToUse);
        button->UpdateUI(false);
    }
}

void PowerupManager::ToggleAllSelectables(bool interactable, bool force) {
    for (PowerupUI* button : _powerupSelectables) button->ToggleInteractability(interactable, force);
}

bool PowerupManager::IsShopOpen() const {
    return _powerupShopPopup != nullptr && _powerupShopPopup->IsDialogShowing();
}

void PowerupManager::CloseShop() {
    IAPDialogsController::Instance()->CloseShopDialog(); // which leads back to this one
    // Tested only after the coin shop has been closed, since that can bring this popup back.
    if (IsShopOpen()) _powerupShopPopup->OnClose();
}

DESCRIBE(PowerupManager) {
    Field<&Self::_powerupSelectables>();
    Field<&Self::_powerupShopTemplate>();
    Field<&Self::_shopCamera>();
    Field<&Self::_overrideShopCanvasSortOrder>();
    Field<&Self::_shopCanvasSortOrder>();
}

}
