/*
 * Extends the continue dialogs with analytics, a staged free offer, and payment in cash or season
 * tokens. Every way to continue here passes through ContinueAndReport, which judges by the
 * vanished dialog and the coin balance what there is to tell. The free offer starts in
 * RunTutorial, moves from stage 0 to 1 on a click, and plays the claim animation. The animation's
 * done state, listened for since Init, then runs the stored completion and continues the level.
 */
#include "app/Level/PKXContinueDialog.h"

#include "common/TutorialKit/TutorialHook.h"
#include "common/TutorialKit/TutorialManager.h"
#include "common/Values/Lists.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Container/Injection.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "match3/GameMode/GameModeBase.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Seasons/SeasonProgressService.h"

namespace Snorb {

// A dialog that outlives its button has sent the player to the shop: then there is nothing to report.
static void ContinueAndReport(Ref<ContinueDialog> dialog, const std::function<void()>& pressButton) {
    // The price is taken from the balance: 1000 coins before and 100 after report a spend of 900.
    // A continue paid in cash or tokens leaves the coins alone, so only the level attempt is
    // updated.
    const auto coins = [] { return ProgressionHandler::Instance()->GetNumCoins(); };
    const int before = coins();
    pressButton();
    if (dialog != nullptr) return;
    AnalyticsEventService::UpdateLevelAttempt(true, GameModeBase::Instance()->GetMovesRemaining());
    if (coins() < before)
        AnalyticsEventService::SendSpendCurrencyEvent(before - coins(), 0, EventRewardType::Coins, "gameplay",
                                                      "levelContinue");
}

void PKXContinueDialog::Init(Camera* camera, int sortingId) {
    _freeOfferAnimatorStateHandler->AddListener(DONE_STATE, this,
                                                &PKXContinueDialog::OnFreeOfferTapToClaimComplete);
    if (!SeasonProgressService::IsPassOffered()) DisableProduct(SeasonPassService::SeasonPassProductId());
    ContinueDialog::Init(camera, sortingId);
}

void PKXContinueDialog::DisableProduct(const std::string& productId) {
    // One matching product removes its whole group, along with whatever else that group offers.
    std::erase_if(_currentConfig.offer_groups,
                  [&](const OfferGroup& group) { return Contains(group.product_ids, productId); });
}

void PKXContinueDialog::OpenDialog(Request request) {
    // Undoes what an earlier RunTutorial left behind. It comes before the base call, since a free
    // offer started while the base opens would otherwise be hidden again.
    _freeOfferPanel->SetActive(false);
    ToggleCoinCounter(true);
    ContinueDialog::OpenDialog(std::move(request));
    AnalyticsEventService::SendViewPromoEvent("gameplay", OutOfMovesProductId);
}

void PKXContinueDialog::SetContinueCost(int amount) {
    ContinueDialog::SetContinueCost(amount);
    _freeOfferCoinText->SetText(Format("{0:N0}", amount));
}

void PKXContinueDialog::OnContinue() {
    // The qualified name matters: a plain OnContinue would call this override again without end.
    ContinueAndReport(this, [this] { ContinueDialog::OnContinue(); });
}

void PKXConfigurableContinueDialog::OpenDialog(Request request) {
    ContinueDialog_ConfigurableOffers::OpenDialog(std::move(request));
    AnalyticsEventService::SendViewPromoEvent("gameplay", PKXContinueDialog::OutOfMovesProductId);
}

void PKXConfigurableContinueDialog::TrackAContinueOnClick() {
    ContinueAndReport(this, [this] { ContinueDialog_ConfigurableOffers::TrackAContinueOnClick(); });
}

// ---- the free continue

void PKXContinueDialog::RunTutorial(const std::string& tutorialName, Action onBeginAction,
                                    Action onCompleteAction, bool hideCoinsArea) {
    ToggleCoinCounter(!hideCoinsArea);
    _promo.Show(false);
    _freeOfferPanel->SetActive(true);
    ShowFreeOfferStage(0);
    // Stored before the early return below, so that a gift offered again without its lesson can
    // still be claimed.
    _onFreeOfferComplete = std::move(onCompleteAction);
    // The lesson comes once; the gift stays until it is claimed.
    if (std::exchange(_hasTaught, true)) return;
    SetCloseButtonsInteractable(false); // as the lesson has it
    // The lesson can end after the dialog is gone, so the callback holds a Ref and checks it.
    const auto onEnd = [self = Ref(this)] {
        if (self != nullptr) self->SetCloseButtonsInteractable(true);
    };
    // If the lesson doesn't start, onEnd is run by hand, or the close buttons would stay disabled.
    if (!_tutorialHook->StartTutorial(tutorialName,
                                      {.beginEvent = std::move(onBeginAction), .endEvent = onEnd}))
        onEnd();
}

void PKXContinueDialog::ShowFreeOfferStage(int stage) {
    _tutorialStageZeroObject->SetActive(stage == 0);
    _freeOfferSpeech->SetActive(stage == 0);
    _tutorialStageOneObject->SetActive(stage == 1);
}

void PKXContinueDialog::OnFreeOfferTapToClaim() {
    // Closing is blocked while the animation plays, because the claim is completed only at its
    // done state.
    SetCloseButtonsInteractable(false);
    _freeOfferAnimator->SetTrigger(TAP_TO_CLAIM_TRIGGER);
}

void PKXContinueDialog::OnFreeOfferTapToClaimComplete() {
    // The action is taken out of the member before it runs, so a second done event can't run it
    // twice. OnContinue comes last because it may close the dialog.
    if (const Action action = std::exchange(_onFreeOfferComplete, nullptr)) action();
    if (TutorialManager* tutorials = TutorialManager::Instance()) tutorials->DoManualAdvance();
    OnContinue();
}

// ---- offers for cash and tokens

using Paid = OutOfMoves_ConfigurableOffer::CurrencyType;

// Balance and Pay must choose the same purse for an offer: green cash for CASH, season currency
// for TOKENS, and the base class for the rest. Without an inventory the token balance is 0.
int PKXConfigurableCurrencyItem::Balance() const {
    if (_offer.PurchaseType == Paid::CASH) return PKXProgressionHandler::Instance()->GetNumGreenCash();
    if (_offer.PurchaseType == Paid::TOKENS)
        return _inventory != nullptr ? _inventory->GetSeasonCurrency() : 0;
    return OutOfMoves_ConfigurableCurrencyItem::Balance();
}

void PKXConfigurableCurrencyItem::Pay(int price) {
    if (_offer.PurchaseType == Paid::CASH) {
        PKXProgressionHandler::Instance()->SpendGreenCash(price, "gameplay", "level_continue", _offer.OfferId,
                                                          true);
    } else if (_offer.PurchaseType != Paid::TOKENS) {
        OutOfMoves_ConfigurableCurrencyItem::Pay(price);
    } else if (_inventory != nullptr) {
        // Tokens are taken only where there is an inventory, in line with the balance of 0
        // reported without one.
        _inventory->SpendSeasonCurrency(price, "gameplay", "level_continue", _offer.OfferId, true);
    }
}

void PKXConfigurableCurrencyItem::OnPurchaseButton() {
    // The dialog is looked up before the press, as the press may close it and this item with it.
    ContinueAndReport(GetComponentInParent<ContinueDialog>(),
                      [this] { OutOfMoves_ConfigurableCurrencyItem::OnPurchaseButton(); });
}

DESCRIBE(PKXContinueDialog) {
    Field<&Self::_tutorialHook>();
    Field<&Self::_coinButtonArea>();
    Field<&Self::_freeOfferPanel>();
    Field<&Self::_freeOfferCoinText>();
    Field<&Self::_tutorialStageZeroObject>();
    Field<&Self::_tutorialStageOneObject>();
    Field<&Self::_freeOfferAnimator>();
    Field<&Self::_freeOfferAnimatorStateHandler>();
    Field<&Self::_freeOfferSpeech>();
    Operation<&Self::OnFreeOfferStageZeroClick>();
    Operation<&Self::OnFreeOfferTapToClaim>();
}

DESCRIBE(PKXConfigurableContinueDialog) {}

DESCRIBE(PKXConfigurableCurrencyItem) {
    // Optional, so the item also works without an inventory service; hence the null checks in
    // Balance and Pay.
    InjectOptional(&Self::_inventory);
}

}
