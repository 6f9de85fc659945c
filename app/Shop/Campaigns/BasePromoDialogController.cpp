/*
 * Runs the dialog that sells one promotion, from opening to the outcome of the purchase. Promo()
 * decides whether the offer still stands, and opening, redrawing, buying and the check in each
 * frame all go by it. A caller may leave three callbacks through SetupDialog; they are taken out
 * before one is called, so a caller hears one answer at most. While _isPurchasing is set, closing
 * the dialog leaves them in place for the purchase to answer.
 */
#include "app/Shop/Campaigns/BasePromoDialogController.h"

#include "app/Navigation/ShopDialogs.h"
#include "app/Rewards/Icons/RewardIconRegistry.h"
#include "app/Shop/PromoSale.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Compare.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Shop/PKXIAPManager.h"
#include "player/Shop/PromoService.h"

namespace Snorb {

void BasePromoDialogController::OnCreated() {
    BasePopupDialogController::OnCreated();
    // These events may come while the dialog is closed; UpdateView then does nothing.
    PromoService::OnPromoRemoteConfigRead().Add(this, &Self::UpdateView);
    IAPManager::Instance()->OnInitialize.Add(this, &Self::UpdateView);
    PKXIAPManager::OnPromoPurchased().Add(this, &Self::OnPromoPurchased);
    _promoPurchaseButton->click.Add(this, &Self::OnPurchasePromoButtonClick);
}

void BasePromoDialogController::SetupDialog(Action onPurchaseSuccess, Action onPurchaseFailed,
                                            Action onPurchaseDeferred) {
    _callbacks = {std::move(onPurchaseSuccess), std::move(onPurchaseFailed), std::move(onPurchaseDeferred)};
}

const PromoConfigScriptableData* BasePromoDialogController::Promo() const {
    const PromoConfigScriptableData* promo = _promoService->GetPromoConfig(_promoConfigId);
    // Null stands for each way an offer can be missing: not in the config, not to be shown now, or
    // over for this player.
    return promo != nullptr && promo->CanBeShown() && !_promoService->IsOver(*promo) ? promo : nullptr;
}

void BasePromoDialogController::OnFrame() {
    // An offer that runs out closes its dialog, but not during a purchase, whose outcome is still
    // to come.
    if (IsDialogShowing() && !_isPurchasing && Promo() == nullptr) CloseDialog();
}

void BasePromoDialogController::OpenDialog() {
    if (Promo() == nullptr) return Log::Info("_promoConfigScriptableData is NULL");
    BasePopupDialogController::OpenDialog();
    // After the base has opened, since UpdateView returns at once unless the dialog is showing.
    UpdateView();
}

void BasePromoDialogController::CloseDialog() {
    BasePopupDialogController::CloseDialog();
    // A running purchase will answer the caller itself, so closing now is no refusal.
    if (_isPurchasing) return;
    // The callbacks are emptied before the call. A second close then finds none, and callbacks
    // that are set up anew from within the call are not wiped afterwards.
    if (const Action declined = std::exchange(_callbacks, {}).onFailure) declined();
}

void BasePromoDialogController::UpdateView() {
    if (!IsDialogShowing()) return;
    const PromoConfigScriptableData* promo = Promo();
    // With no purchase running, this close also tells a waiting caller that the purchase failed.
    if (promo == nullptr) return CloseDialog();
    _promoPurchaseButton->SetInteractable(!_isPurchasing && !_promoService->IsPromoPurchased(promo->PromoID));
    _promoService->PromoShown(_promoConfigId);

    if (_rewardParent != nullptr)
        PromoSale::ShowRewards(promo->PromoRewards, *_rewardParent, *_packItemTemplate,
                               *_rewardIconRegistryService);
    if (_purchaseCostText != nullptr) _purchaseCostText->SetText(PromoSale::Price(*promo));
    AnalyticsEventService::SendViewPromoEvent("homeScreen", promo->ProductID);
}

void BasePromoDialogController::OnPurchasePromoButtonClick() {
    const PromoConfigScriptableData* promo = Promo();
    if (promo == nullptr) return;
    // Set before the purchase starts, so that an outcome delivered at once can clear it and is not
    // overwritten. The button goes off with it, against a second tap.
    _isPurchasing = true;
    _promoPurchaseButton->SetInteractable(false);
    PromoSale::Purchase(*promo, *this, [this](PromoSale::Outcome outcome) {
        using enum PromoSale::Outcome;
        // Taken out before EndPurchase closes the dialog. Otherwise CloseDialog would find
        // onFailure still there and report a refusal even after a success.
        const Callbacks waiting = std::exchange(_callbacks, {});
        // Whatever is neither Success nor Failure is answered as deferred.
        EndPurchase(outcome == Success   ? waiting.onSuccess
                    : outcome == Failure ? waiting.onFailure
                                         : waiting.onDeferred);
    });
}

// Who waited for the purchase goes on now, and needs the screen.
void BasePromoDialogController::EndPurchase(const Action& callback) {
    _isPurchasing = false;
    // After a failure the button can be pressed again; once the promotion is bought it stays off.
    _promoPurchaseButton->SetInteractable(!_promoService->IsPromoPurchased(_promoConfigId));
    // With nobody waiting, the dialog is not closed from here, so after a failed purchase the
    // player can try again.
    if (!callback) return;
    CloseDialog();
    callback();
}

void BasePromoDialogController::OnPromoPurchased(std::string promoId) {
    // Ids are compared without regard to case. The purchase of another promotion just redraws this
    // dialog.
    if (!EqualsIgnoreCase(promoId, _promoConfigId)) return UpdateView();
    Log::Info("Purchase completed. Close promo panel.");
    CloseDialog();
}

void ShopDialogs::InstantiateNoAdsOfferDialog(Action onPurchaseSuccess, Action onPurchaseFailed,
                                              Action onPurchaseDeferred) {
    auto& dialog = Dialog<BasePromoDialogController>("Shop/NoAdsOffer");
    // The callbacks are in place before the dialog opens, because closing it can call one of them.
    dialog.SetupDialog(std::move(onPurchaseSuccess), std::move(onPurchaseFailed),
                       std::move(onPurchaseDeferred));
    dialog.OpenDialog();
}

void ShopDialogs::InstantiateInitialOfferDialog() {
    Open("Shop/InitialOffer");
}

DESCRIBE(BasePromoDialogController) {
    Field<&Self::_promoConfigId>();
    Field<&Self::_rewardParent>();
    Field<&Self::_packItemTemplate>();
    Field<&Self::_promoPurchaseButton>();
    Field<&Self::_purchaseCostText>();
    Inject(&Self::_promoService, &Self::_rewardIconRegistryService);
}

}
