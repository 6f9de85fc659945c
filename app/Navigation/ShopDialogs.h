/*
 * Declares the openers of the shop and the dialogs around it; those for a purchase take callbacks
 * for its outcome, while the others take nothing.
 */
#pragma once
#include "app/Navigation/MenuDialogs.h"

namespace Snorb {

// Declared without its values, which the language allows because a scoped enum is an int by
// default.
enum class CurrencyToUse;

// The dialogs of the shop, its offers, adverts and gifts.
class ShopDialogs : public DialogsOf<ShopDialogs> {
public:
    void InstantiateShopDialog();
    void InstantiateBackgroundShopDialog(const std::string& backgroundId, Action onPurchaseCallback,
                                         CurrencyToUse currencyToUse, const std::string& source,
                                         const std::string& subsource);
    void InstantiateStickerShopDialog(const std::string& stickerId, Action onPurchaseCallback,
                                      CurrencyToUse currencyToUse, const std::string& source,
                                      const std::string& subsource);
    // Any of the callbacks may be left out, but only from the right: to give the last one, a
    // caller must pass the first two as well.
    void InstantiateNoAdsOfferDialog(Action onPurchaseSuccess = {}, Action onPurchaseFailed = {},
                                     Action onPurchaseDeferred = {});
    void InstantiateInitialOfferDialog();
    void InstantiateTimeOfDayAdsDialog();
    void InstantiatePlayerSurveyDialog();
    void InstantiatePreRegRewardDialog();
};

}
