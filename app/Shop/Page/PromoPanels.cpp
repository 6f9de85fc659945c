/*
 * Keeps the shop's promotion panels up to date and sells what they offer, BasePromoPanel for money
 * and CoinPurchasableItem for coins. Both look their promotion up by id at each use instead of
 * keeping a pointer, and hide when it is missing or can't be shown. The money panel redraws on
 * events, and its sale ends in a callback. The coin item compares the coins on each frame, settles
 * its sale within the click and then raises OnPurchased, to which all of these items listen.
 */
#include "app/Shop/Page/PromoPanels.h"

#include "app/Rewards/Icons/RewardIconRegistry.h"
#include "app/Shop/PromoSale.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Purchases/IAPManager.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Shop/PromoService.h"

namespace Snorb {

// ---- for money

void BasePromoPanel::OnCreated() {
    // What the panel shows depends on the remote configuration, on processed payouts and on the
    // store being initialized, so each of the three redraws it. The direct call at the end covers
    // whatever happened before the panel was created.
    PromoService::OnPromoRemoteConfigRead().Add(this, &Self::UpdateView);
    IAPManager::Instance()->OnPayoutsProcessed.Add(*this, [this](const std::string&) { UpdateView(); });
    IAPManager::Instance()->OnInitialize.Add(this, &Self::UpdateView);
    _promoPurchaseButton->click.Add(this, &Self::OnPromoPurchaseButtonClick);
    UpdateView();
}

void BasePromoPanel::UpdateView() {
    const PromoConfigScriptableData* promo = _promoService->GetPromoConfig(_promoConfigId);
    const bool isOffered =
        promo != nullptr && promo->CanBeShown() && !_promoService->IsPromoPurchased(promo->PromoID);
    Owner().SetActive(isOffered);
    if (!isOffered) return;
    // An event may redraw the panel in the middle of a purchase; the flag keeps the button off
    // until the outcome is known.
    _promoPurchaseButton->SetInteractable(!_isPurchasing);
    if (_rewardParent != nullptr) {
        PromoSale::ShowRewards(promo->PromoRewards, *_rewardParent, *_packItemTemplate,
                               *_rewardIconRegistryService);
        _rewardParent->SetActive(promo->PromoRewards.size() == 1); // there is no room for more
    }
    _purchaseCostText->SetText(PromoSale::Price(*promo));
}

void BasePromoPanel::OnPromoPurchaseButtonClick() {
    const PromoConfigScriptableData* promo = _promoService->GetPromoConfig(_promoConfigId);
    if (promo == nullptr) return;
    // Set before the purchase starts, so that an UpdateView during it does not turn the button on
    // again.
    _isPurchasing = true;
    _promoPurchaseButton->SetInteractable(false);
    PromoSale::Purchase(*promo, *this, [this](PromoSale::Outcome outcome) {
        using enum PromoSale::Outcome;
        // Every outcome frees the button, a deferred one included. This happens before the event
        // goes out, so its listeners find the panel ready for another try.
        _isPurchasing = false;
        _promoPurchaseButton->SetInteractable(true);
        (outcome == Success ? onPurchaseSuccess : outcome == Failure ? onPurchaseFail : onPurchaseDeferred)();
    });
}

// ---- for coins

static int Coins() {
    return ProgressionHandler::Instance()->GetNumCoins();
}

void CoinPurchasableItem::OnCreated() {
    _purchaseButton->click.Add(this, &Self::PurchaseProduct);
    OnPurchased().Add(this, &Self::UpdateView);
    UpdateView();
}

// Coins come and go in many places while the shop's page stands.
void CoinPurchasableItem::OnFrame() {
    if (Coins() != _coinsSeen) UpdateView();
}

void CoinPurchasableItem::UpdateView() {
    const PromoConfigScriptableData* promo = _promoService->GetPromoConfig(_promoId);
    if (promo == nullptr) Log::Info("PromoConfig " + _promoId + " in CoinPurchasableItem is null");
    const bool isOffered = promo != nullptr && promo->HardCurrencyPurchasable && promo->CanBeShown();
    Owner().SetActive(isOffered);
    if (!isOffered) return;
    if (_titleText != nullptr) {
        std::string title = promo->TitleText.Text();
        // Cuts the title at its first bracket and then drops the blanks left at the end: "Big Pack
        // (500)" becomes "Big Pack " and then "Big Pack". A title without a bracket stays whole,
        // as substr takes npos for the full length. If nothing but blanks is left, npos + 1 wraps
        // to 0 and the title is emptied.
        title = title.substr(0, title.find('('));
        _titleText->SetText(title.erase(title.find_last_not_of(" \t") + 1));
    }
    if (_descriptionText != nullptr && !promo->PromoRewards.empty())
        _descriptionText->SetText("x" + ToText(promo->PromoRewards.front().RewardQuantity, "N0"));
    _priceText->SetText(ToText(promo->HardCurrencyPrice, "N0"));
    // The amount is remembered together with the button's state that follows from it, so OnFrame
    // redraws only when the coins differ from this.
    _coinsSeen = Coins();
    _purchaseButton->SetInteractable(_coinsSeen >= promo->HardCurrencyPrice);
}

void CoinPurchasableItem::PurchaseProduct() {
    const PromoConfigScriptableData* promo = _promoService->GetPromoConfig(_promoId);
    if (promo == nullptr) return;
    // Read once, so that the check, the payment and the reports all use the same price.
    const int price = promo->HardCurrencyPrice;
    Log::Info(Format("Try to purchase with coins: {0} {1}", _promoId, price));
    onPurchaseAttempt();
    // The coins are counted again, whatever the button showed. At a price of 500 a player with 500
    // coins can buy, while one with 499 causes onPurchaseFailed.
    if (Coins() >= price) {
        ProgressionHandler::Instance()->SpendCoins(price, promo->AnalyticsItemName, promo->AnalyticsSubsource,
                                                   "", 0, "", "");
        _promoService->PurchasePromo(_promoId, "store", "currencyExchange", true, _picture->Position());
        AnalyticsEventService::SendSpendCurrencyEvent(price, 0, EventRewardType::Coins, "store",
                                                      "currencyExchange", "", 0, "", "cash");
    } else {
        Log::Info(Format("Not enough coins for purchase: {0} {1} {2}", _promoId, price, Coins()));
        onPurchaseFailed();
    }
    // Both branches end here. The redraw it causes turns off the button of every item that has
    // become too dear after the payment.
    OnPurchased()();
}

void CoinPurchasableItem::Answer(const Event<>& outcome) {
    _purchaseButton->SetInteractable(true);
    outcome();
}

void CoinPurchasableItem::OnPurchaseSuccess() {
    // The purchase is recorded and the item hidden before the event goes out, so listeners find
    // both done.
    if (OneTimePurchase) {
        ProgressionHandler::Instance()->AddOneTimePurchase(_promoId);
        Owner().SetActive(false);
    }
    Answer(onPurchaseSuccess);
}

DESCRIBE(BasePromoPanel) {
    Field<&Self::_promoConfigId>();
    Field<&Self::_rewardParent>();
    Field<&Self::_packItemTemplate>();
    Field<&Self::_promoPurchaseButton>();
    Field<&Self::_purchaseCostText>();
    Field<&Self::onPurchaseSuccess>("purchaseSuccess");
    Field<&Self::onPurchaseFail>("purchaseFail");
    Field<&Self::onPurchaseDeferred>("purchaseDeferred");
    Inject(&Self::_promoService, &Self::_rewardIconRegistryService);
}

DESCRIBE(CoinPurchasableItem) {
    Field<&Self::_promoId>();
    Field<&Self::OneTimePurchase>();
    Field<&Self::_picture>();
    Field<&Self::_purchaseButton>();
    Field<&Self::_titleText>();
    Field<&Self::_descriptionText>();
    Field<&Self::_priceText>();
    Field<&Self::onPurchaseAttempt>("purchaseAttempt");
    Field<&Self::onPurchaseSuccess>("purchaseSuccess");
    Field<&Self::onPurchaseFailed>("purchaseFailed");
    Field<&Self::onPurchaseDeferred>("purchaseDeferred");
    Inject(&Self::_promoService);
}

}
