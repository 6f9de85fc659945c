/*
 * Adds the game's own products and payouts to the general purchase handling, and reports
 * purchases. Promotions from PromoService become store products whose payout carries the
 * promotion's id. When such a payout comes back, its subtype decides whether green cash is added
 * here or an event asks a listener to pay. Reporting is a separate path, with one purchase event
 * followed by a currency event for each payout that analytics has a name for.
 */
#include "player/Shop/PKXIAPManager.h"

#include "common/Adverts/AdsProviderBase.h"
#include "common/Analytics/AnalyticsServices.h"
#include "common/GameModes/GameModeSettings.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Compare.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Analytics/AnalyticsEventUtility.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "player/Shop/PromoService.h"

namespace Snorb {

static AppStatic<Event<>> seasonPassPurchased;
static AppStatic<Event<std::string>> promoPurchased;

Event<>& PKXIAPManager::OnSeasonPassVipIAPPurchased() {
    return *seasonPassPurchased;
}

Event<std::string>& PKXIAPManager::OnPromoPurchased() {
    return *promoPurchased;
}

void PKXIAPManager::InitializeProductsFromRemote() {
    // PromoService must have read at least one promotion before this, since an empty result leaves
    // it in another state and no product is added.
    if (PromoService::State() != PromoServiceState::Initialized)
        return Log::Warning("PromoService is not initialized. Can't add promo products.");
    std::vector<ProductDefinition> products;
    for (const PromoConfigScriptableData& promo : PromoService::RemotePromoRegistry()) {
        // A promotion without a product id has nothing to register with the store. For the others
        // the promotion's id travels as the payout's subtype, and ProcessGameSpecificPayout hands
        // it on to the listeners.
        if (!promo.ProductID.empty())
            products.push_back({promo.ProductID, promo.StoreProductType, {{.subtype = promo.PromoID}}});
    }
    InitializePurchasing(std::move(products));
}

static bool AreBoostersOpen() {
    const auto* library =
        GameModeSettings::GetBoosterAndPowerupGameModeSettings(PKXProgressionHandler::GameMode);
    // Counts the level the player is about to play: with 11 completed this is 12, and a booster of
    // level 12 is open.
    const int level = PKXProgressionHandler::Instance()->Match3LevelsCompleted() + 1;
    // Without settings for this game mode no booster can be locked, so all count as open.
    return library == nullptr || std::ranges::all_of(library->BoosterLibrary, [level](const auto& booster) {
               return booster.Level <= level;
           });
}

bool PKXIAPManager::IsForSale(Text productId) const {
    if (!IAPManager::IsForSale(productId)) return false;
    const Product* product = GetProduct(productId);
    // One payout with an endless booster is enough to hold back the whole product. A product that
    // can't be found is not held back here, as the general check has already let it pass.
    return product == nullptr || AreBoostersOpen() ||
           std::ranges::none_of(product->definition.payouts, [](const PayoutDefinition& payout) {
               return payout.subtype.starts_with(IAPProductSubtypes::SUBTYPE_INFINITEBOOST);
           });
}

// Cash and the pass must match exactly, while a promotion is known by \"promo\" anywhere in the
// subtype, so \"Spring_Promo_2\" counts as one. The answer false means that the payout is none of
// the game's own.
bool PKXIAPManager::ProcessGameSpecificPayout(const PayoutDefinition& payout) {
    if (payout.subtype == PayoutSubtypeCash) {
        ProcessGreenCashPurchase(QuantityOf(payout));
    } else if (payout.subtype == PayoutSubtypeSeasonPass) {
        ProcessSeasonPassPurchase();
    } else if (ContainsIgnoreCase(payout.subtype, PayoutSubtypePromo)) {
        (*promoPurchased)(payout.subtype);
    } else {
        return false;
    }
    return true;
}

bool PKXIAPManager::IsPayoutDue(const PayoutDefinition& payout, Text productId) const {
    // The pass follows the season and not the general rule: its payout is due only while the pass
    // is for sale.
    return payout.subtype == PayoutSubtypeSeasonPass ? SeasonProgressService::IsPassForSale()
                                                     : IAPManager::IsPayoutDue(payout, productId);
}

void PKXIAPManager::ProcessGreenCashPurchase(int amount) {
    // Reported with the purchase's other payouts, not here as well.
    PKXProgressionHandler::Instance()->AddGreenCash(amount, "IAP", "", false, false);
    // The cash is already in the balance at this point; the queue gets the same amount as a
    // reward.
    QueueReward(EventRewardType::GreenCash, amount);
}

void PKXIAPManager::ProcessSeasonPassPurchase() {
    Log::Info("Purchasing Season Pass IAP...");
    (*seasonPassPurchased)();
}

// ---- analytics

void PKXIAPManager::SendPurchaseAnalytics(const Product& purchase) {
    const std::string& productId = purchase.definition.id;
    const ProductMetadata& offer = purchase.metadata;
    // Worked out once, so that the purchase event and the payout events carry the same details.
    const std::string details = GetAnalyticsDetails(productId);

    SendPurchaseEvent(purchase, details);
    Attribution::Event("revenue", {{"currency", offer.isoCurrencyCode},
                                   {"amount", offer.localizedPrice},
                                   {"productSKU", productId},
                                   {"productName", offer.localizedTitle},
                                   {"productCategory", ""},
                                   {"productQuantity", 1},
                                   {"productPrice", offer.localizedPrice}});
    SocialAppEvents::LogPurchase(
        float(offer.localizedPrice), offer.isoCurrencyCode,
        {{"item_type", GetAnalyticsItemType("offer")}, {"item_name", GetAnalyticsItemName(productId)}});
    // This one is no report but changes the game: it ends the interstitials, and the promotion
    // against adverts is then no longer shown.
    AdsProviderBase::DisableInterstitialsBecauseIAP();
    ProcessPayoutsForAnalytics(purchase, details);
}

void PKXIAPManager::SendPurchaseEvent(const Product& purchase, Text details) {
    AnalyticsEventService::SendPurchaseEvent(
        GetAnalyticsItemType("offer"), GetAnalyticsItemName(purchase.definition.id),
        float(purchase.metadata.localizedPrice), purchase.metadata.isoCurrencyCode, purchase.transactionID,
        GetAnalyticsSource("", true), GetAnalyticsSubsource("mainGame"), details);
}

void PKXIAPManager::SendPurchaseFailedEvent(Text productId, Text failureReason) {
    const Product* product = GetProduct(productId);
    // A failure is reported even for an unknown product, with empty metadata in place of its price
    // and currency.
    const ProductMetadata offer = product != nullptr ? product->metadata : ProductMetadata();
    AnalyticsEventService::SendPurchaseFailedEvent(
        GetAnalyticsItemType("offer"), GetAnalyticsItemName(productId), float(offer.localizedPrice),
        offer.isoCurrencyCode, failureReason);
}

std::string PKXIAPManager::GetAnalyticsDetails(Text productId) {
    // Details prepared before the purchase come first. Without them a product whose id contains
    // that of the season pass gets the current season's id, and others get an empty text.
    const std::string& prepared = AnalyticsEventService::PurchaseEventData().Details;
    if (!prepared.empty()) return prepared;
    return productId.find(SeasonPassService::SeasonPassProductId()) != productId.npos
               ? AnalyticsEventService::GetAnalyticsCurrentSeasonId()
               : "";
}

void PKXIAPManager::ProcessPayoutsForAnalytics(const Product& purchase, Text details) {
    for (const PayoutDefinition& payout : purchase.definition.payouts) {
        const Text name = AnalyticsEventUtility::GetAnalyticsPayoutName(payout.subtype);
        // A payout without a name is left out with a warning, and those after it are still
        // reported.
        if (name.empty()) {
            Log::Warning("No analytics payout name found for subtype: " + payout.subtype);
            continue;
        }
        // The quantity is rounded to the nearest whole number and not cut off: 2.6 is sent as 3.
        AnalyticsEventService::SendCurrencyEvent(
            int(std::lrint(payout.quantity)), 0, name, "IAP", "store", "", 0, details, purchase.transactionID,
            AnalyticsEventUtility::GetAnalyticsRewardItemSubtype(payout.subtype));
    }
}

DESCRIBE(PKXIAPManager) {}

}
