/*
 * Sells one boost or powerup at a time for coins. Opening picks the item by its number from the
 * library given to Init, fills in the dialog and shows it; the buy button then either completes
 * the purchase or sends the player to the coin shop. The two popups share choosing, showing,
 * paying and the coin shop detour, and differ in whom they tell: boosts update the toggles of the
 * dialog behind, powerups run a callback. Init has to come before opening, or no item is found.
 */
#include "common/Items/ItemShopPopup.h"

#include "common/Cloud/CloudServiceHandler.h"
#include "common/Items/BoosterToggle.h"
#include "common/LevelMenu/InGameSettingsMenuController.h"
#include "common/Menu/MainMenuMetaController.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Purchases/IAPDialogsController.h"
#include "common/Purchases/Shops.h"
#include "common/Values/Lists.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Format.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

void ItemShopPopup::OnCreated() {
    BasePopupDialogController::OnCreated();
    _buyButton->click.Add(this, &ItemShopPopup::OnPurchase);
}

// The store may bring coins at any time.
void ItemShopPopup::OnFrame() {
    if (IsDialogShowing()) UpdateCoinCount();
}

void ItemShopPopup::Init(std::vector<BoosterOrPowerupInfo> library, Action onOpenEvent, Action onCloseEvent) {
    _itemInfos = std::move(library);
    _onOpenEvent = std::move(onOpenEvent);
    _onCloseEvent = std::move(onCloseEvent);
}

void ItemShopPopup::CloseDialog() {
    // Goes through OnClose so that each popup does its own tidying up, and does nothing when
    // already closed.
    if (IsDialogShowing()) OnClose();
}

const BoosterOrPowerupInfo* ItemShopPopup::GetItemInfo(int numKey) const {
    return FindBy(_itemInfos, &BoosterOrPowerupInfo::NumKey, numKey);
}

bool ItemShopPopup::Choose(int numKey) {
    const BoosterOrPowerupInfo* info = GetItemInfo(numKey);
    // A copy, so the item on sale outlives a change of the library. An unknown number clears the
    // earlier choice, and a purchase then does nothing.
    _currItemInfo = info != nullptr ? std::optional(*info) : std::nullopt;
    return info != nullptr;
}

void ItemShopPopup::ShowItem() {
    // Needs a chosen item; both OnOpen methods return early when Choose fails.
    _itemImage->SetSprite(_currItemInfo->Texture);
    _buyCostText->SetText(Format("{0:N0}", _currItemInfo->QuickBuyCost));
    _earnedAmountText->SetText(Format("x{0:N0}", _currItemInfo->QuickBuyAmount));
    _titleText->SetText(_currItemInfo->Name);
    _descriptionText->SetText(_currItemInfo->BuyDescription);
    OpenDialog();
    _showCoinCount ? ShowCoinCount() : HideCoinCount();
    UpdateCoinCount();
}

// ---- coins

void ItemShopPopup::ShowCoinCount() {
    _animator->SetTrigger(SHOW_COINS_TRIGGER);
    UpdateCoinCount();
}

void ItemShopPopup::HideCoinCount() {
    _animator->SetTrigger(HIDE_COINS_TRIGGER);
}

void ItemShopPopup::UpdateCoinCount() {
    if (_coinCountText == nullptr) return;
    _coinCountText->SetText(Format("{0:N0}", ProgressionHandler::Instance()->GetNumCoins()));
}

bool ItemShopPopup::CanAfford() const {
    // Having exactly the price is enough: 100 coins buy an item that costs 100.
    return _currItemInfo && ProgressionHandler::Instance()->GetNumCoins() >= _currItemInfo->QuickBuyCost;
}

void ItemShopPopup::Pay(std::string_view subsource) const {
    // Checks nothing itself, so CanAfford must have been asked before.
    ProgressionHandler::Instance()->SpendCoins(_currItemInfo->QuickBuyCost, "gameplay", subsource,
                                               _currItemInfo->ItemID, 0, "", "");
}

void ItemShopPopup::SaveToCloud() {
    if (ICloudIOService* cloud = CloudServiceHandler::CloudIO()) cloud->SaveStats();
}

void ItemShopPopup::OpenCoinShop(bool showShopBackgroundOverlay) {
    auto* shop = IAPDialogsController::Instance()->GetShopDialog();
    // Without a shop dialog the popup stays open as it is.
    if (shop == nullptr) return;
    HideCoinCount();
    HideDialog();
    // Set only when the shop has no such callback yet, so one that somebody else placed is not
    // overwritten.
    if (!shop->OnHideDialog()) {
        shop->SetOnHideDialog([self = Ref(this)] {
            // The popup may be gone by the time the shop closes.
            if (self != nullptr) self->CloseCoinShop();
        });
    }
    shop->TransitionInShop(showShopBackgroundOverlay, false, {});
}

void ItemShopPopup::CloseCoinShop() {
    ShowCoinCount();
    OpenDialog();
    // Taken back after use, or the next visit to the coin shop from elsewhere would open this
    // popup again.
    IAPDialogsController::Instance()->GetShopDialog()->SetOnHideDialog({});
}

// ---- boosts

void BoosterShopPopup::OnOpen(int numKey, CanvasGroup* priorDialogCanvasGroup,
                              std::vector<Ref<BoosterToggle>> boosterToggles) {
    _boosterToggles = std::move(boosterToggles);
    // An unknown boost leaves the dialog behind visible and opens nothing.
    if (!Choose(numKey)) return;
    _priorDialogCanvasGroup = priorDialogCanvasGroup;
    ShowPriorDialog(false);
    ShowItem();
}

void BoosterShopPopup::ShowPriorDialog(bool isShown) {
    if (_priorDialogCanvasGroup != nullptr) _priorDialogCanvasGroup->SetShown(isShown);
}

void BoosterShopPopup::OnPurchase() {
    if (!_currItemInfo) return;
    if (!CanAfford()) return OpenCoinShop(false);
    ShowPriorDialog(true);
    // Must come before the toggles are told below, because they read the new count from the store.
    ProgressionHandler::Instance()->UpdateBoost(_currItemInfo->NumKey, _currItemInfo->QuickBuyAmount,
                                                "boosterShop");
    Pay("boosterShop");
    if (MainMenuMetaController* menu = MainMenuMetaController::Instance())
        menu->AddToCoinText(-_currItemInfo->QuickBuyCost);
    HideDialog();
    for (BoosterToggle* toggle : _boosterToggles) {
        // Toggles of other boosts are left alone, so what was chosen there stays chosen.
        if (toggle->BoosterNum() == _currItemInfo->NumKey) toggle->OnCompletePurchase();
    }
    // Comes last, when both the boosts and the payment are in the stats.
    SaveToCloud();
}

void BoosterShopPopup::OnClose() {
    ShowPriorDialog(true);
    for (BoosterToggle* toggle : _boosterToggles) toggle->SetUp();
    HideDialog();
}

void BoosterShopPopup::CloseCoinShop() {
    ItemShopPopup::CloseCoinShop();
    // The base has just opened the popup again; this closes it and brings back the dialog behind,
    // so the player returns there and not to the item.
    OnClose();
}

// ---- powerups

void PowerupShopPopup::OnOpen(int numKey, Action onPurchaseEvent) {
    // Returns before the settings menu is closed or the open event runs, so an unknown powerup
    // disturbs nothing.
    if (!Choose(numKey)) return;
    InGameSettingsMenuController* menu = InGameSettingsMenuController::Instance();
    if (menu != nullptr && menu->IsOpen()) menu->OnCloseSettings();
    if (_onOpenEvent) _onOpenEvent();
    _onPurchaseEvent = std::move(onPurchaseEvent);
    ShowItem();
}

void PowerupShopPopup::OnPurchase() {
    if (!_currItemInfo) return;
    if (!CanAfford()) return OpenCoinShop(true);
    ProgressionHandler::Instance()->UpdatePowerup(_currItemInfo->NumKey, _currItemInfo->QuickBuyAmount,
                                                  "powerupShop");
    Pay("powerupShop");
    // Emptied before it is called, so it runs once at most, and a callback that stores a new one
    // does not have it wiped.
    if (const Action action = std::exchange(_onPurchaseEvent, nullptr)) action();
    HideDialog();
    SaveToCloud();
}

void PowerupShopPopup::OnClose() {
    if (_onCloseEvent) _onCloseEvent();
    // Dropped so that a later purchase cannot answer for an opening that was given up.
    _onPurchaseEvent = nullptr;
    HideDialog();
}

void PowerupShopPopup::SetCamera(Camera* camera, std::optional<int> sortOrder) {
    // Without a camera the canvas keeps its kind, though its world camera is still cleared;
    // without a sort order the present one stays.
    if (camera != nullptr) _dialogCanvas->SetKind(CanvasKind::Camera);
    _dialogCanvas->SetWorldCamera(camera);
    if (sortOrder) _dialogCanvas->SetSortingOrder(*sortOrder);
}

DESCRIBE(ItemShopPopup) {
    Field<&Self::_itemImage>();
    Field<&Self::_animator>();
    Field<&Self::_titleText>();
    Field<&Self::_descriptionText>();
    Field<&Self::_buyCostText>();
    Field<&Self::_earnedAmountText>();
    Field<&Self::_coinCountText>();
    Field<&Self::_showCoinCount>();
    Field<&Self::_buyButton>();
}
DESCRIBE(BoosterShopPopup) {}
DESCRIBE(PowerupShopPopup) {}

}
