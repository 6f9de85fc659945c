/*
 * Runs one powerup button as a small state machine over LockState. Setup picks the first state
 * from the level, and UpdateUI draws it, moving an unlocked button with an empty stock to SHOP.
 * OnFrame compares the stock with the number last drawn, so changes made elsewhere show up without
 * a call. Until Setup finds the powerup in the library the state is NONE, and the button is
 * neither redrawn nor toggled without force.
 */
#include "common/Items/PowerupUI.h"

#include "common/GameModes/BoosterAndPowerupSettings.h"
#include "common/Items/ItemShopPopup.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Values/Lists.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/UI/Widgets/Toggle.h"

namespace Common {

void PowerupUI::OnCreated() {
    _buyButton->click.Add(this, &PowerupUI::OpenShop);
}

void PowerupUI::Setup(const BoosterAndPowerupGameModeLibrary& library, int currLevel, PowerupShopPopup* shop,
                      const Sprite* addButtonSprite, std::function<void()> gameModeOnPurchaseEvent) {
    _powerupShopPopup = shop;
    if (addButtonSprite != nullptr) _addButtonVisual->SetSprite(addButtonSprite);
    if (gameModeOnPurchaseEvent) _gameModeOnPurchaseEvent = std::move(gameModeOnPurchaseEvent);
    // Sibling order in the scene must match the numbers in the library: the third child has index
    // 2 and stands for powerup 3.
    _powerupNum = Owner().SiblingIndex() + 1;
    if (const auto* info = FindBy(library.PowerupLibrary, &BoosterOrPowerupInfo::NumKey, _powerupNum)) {
        _itemImage->SetSprite(info->Texture);
        _unlockLevelText->SetArguments({info->Level});
        _unlockReward = info->NumAwardedAfterUnlock;
        // With a powerup of level 12, level 11 gives LOCKED, level 12 gives DOUNLOCK unless
        // SkipUnlock is set, and level 13 gives UNLOCKED. UpdateUI may then turn UNLOCKED into
        // SHOP.
        if (currLevel < info->Level) {
            _lockState = LockState::LOCKED;
        } else {
            _lockState =
                currLevel == info->Level && !info->SkipUnlock ? LockState::DOUNLOCK : LockState::UNLOCKED;
        }
    }
    UpdateUI(true);
}

int PowerupUI::Count() const {
    return ProgressionHandler::Instance()->GetPowerupCount(_powerupNum);
}

void PowerupUI::UpdateUI(bool forcedInteractableState) {
    if (_lockState == LockState::NONE) return;
    // Callers can therefore set UNLOCKED without looking at the stock. The way back from SHOP is
    // not taken here, but in FollowCount and OnPurchase.
    if (_lockState == LockState::UNLOCKED && Count() <= 0) _lockState = LockState::SHOP;
    _lockVisual->SetActive(_lockState == LockState::LOCKED);
    _activeVisuals->SetActive(_lockState != LockState::LOCKED);
    _freeBanner->SetActive(_lockState == LockState::DOUNLOCK);
    _countParent->SetActive(_lockState == LockState::UNLOCKED);
    _shownCount = Count();
    _counterText->SetText(std::to_string(_shownCount));
    _buyButton->Owner().SetActive(_lockState == LockState::SHOP);
    _buyButton->SetInteractable(_lockState == LockState::SHOP && forcedInteractableState);
    if (_lockState == LockState::LOCKED) return _selectable->SetInteractable(false);
    // For UNLOCKED and SHOP, false leaves the selectable as it was, so a mere redraw does not take
    // touches away.
    if (forcedInteractableState || _lockState == LockState::DOUNLOCK)
        _selectable->SetInteractable(forcedInteractableState);
}

void PowerupUI::ToggleInteractability(bool interactable, bool force) {
    // Remembered so that FollowCount can restore touches after a change of state.
    _takesTouches = interactable;
    // Force sets the selectable whatever the state, even when locked, and leaves the buy button
    // alone.
    if (force) return _selectable->SetInteractable(interactable);
    if (_lockState == LockState::NONE) return;
    _selectable->SetInteractable(_lockState == LockState::DOUNLOCK ||
                                 (_lockState == LockState::UNLOCKED && interactable));
    if (_lockState == LockState::SHOP) _buyButton->SetInteractable(interactable);
}

void PowerupUI::FinishDoUnlock() {
    if (_lockState != LockState::DOUNLOCK) return;
    ProgressionHandler::Instance()->UnlockPowerup(_powerupNum, _unlockReward);
    // The reward is granted before the redraw, so that UpdateUI counts it and does not fall
    // through to SHOP.
    _lockState = LockState::UNLOCKED;
    UpdateUI(true);
}

// A gift or a purchase may bring some at any time.
void PowerupUI::OnFrame() {
    if (Count() != _shownCount) FollowCount();
}

void PowerupUI::FollowCount() {
    if (_lockState == LockState::DOUNLOCK) return; // still free: its lesson may wait for a tap
    // Only a guess that UpdateUI corrects: if the stock is still zero or less, it returns to SHOP.
    // It also stores the new count, which ends the calls from OnFrame.
    if (_lockState == LockState::SHOP) _lockState = LockState::UNLOCKED;
    UpdateUI(false);
    if (_takesTouches) ToggleInteractability(true, false);
}

void PowerupUI::OpenShop() {
    if (_powerupShopPopup == nullptr) return;
    // The popup holds on to this action, so it keeps a Ref and checks it in case the button is
    // gone by the time of the sale.
    _powerupShopPopup->OnOpen(_powerupNum, [self = Ref(this)] {
        if (self != nullptr) self->OnPurchase();
    });
}

void PowerupUI::OnPurchase() {
    _lockState = LockState::UNLOCKED;
    // Makes the selectable interactable before it is clicked or switched on below. The game mode
    // hears of the sale last, when the powerup is already chosen.
    UpdateUI(true);
    if (Button* button = As<Button>(_selectable.Get())) button->Click();
    if (Toggle* toggle = As<Toggle>(_selectable.Get())) toggle->SetOn(true);
    if (_gameModeOnPurchaseEvent) _gameModeOnPurchaseEvent();
}

DESCRIBE(PowerupUI) {
    Field<&Self::_counterText>();
    Field<&Self::_unlockLevelText>();
    Field<&Self::_selectable>();
    Field<&Self::_activeVisuals>();
    Field<&Self::_countParent>();
    Field<&Self::_freeBanner>();
    Field<&Self::_lockVisual>();
    Field<&Self::_buyButton>();
    Field<&Self::_addButtonVisual>();
    Field<&Self::_itemImage>();
}

}
