/*
 * Names the fields of the continue offers for the JSON reader and registers a check that can
 * refuse a record. The check is a static object that links itself into the list of
 * RemoteRecord.cpp. FindMistakes reaches it for the offers inside the tracks, however deep the
 * lists are nested.
 */
#include "common/RemoteConfig/ContinueOffersRemoteConfig.h"

#include "common/RemoteConfig/Mistakes.h"
#include "common/RemoteConfig/RemoteRecord.h"
#include "engine/Core/Describe.h"

namespace Common {

static const RemoteCheck<OutOfMoves_ConfigurableOffer> offer{
    [](const OutOfMoves_ConfigurableOffer& offer) -> std::string {
        using enum OutOfMoves_ConfigurableOffer::CurrencyType;
        // An IAP offer is judged by its product alone and its PurchaseCost is not looked at. COINS
        // at 0.5 is a mistake, ADS at 0 is not.
        if (offer.PurchaseType == IAP) return Mistakes::InProduct({"OfferId", offer.OfferId});
        return offer.PurchaseCost < 1 && offer.PurchaseType != ADS ? "PurchaseCost: expected 1 or more" : "";
    }};

DESCRIBE(OutOfMoves_ConfigurableOffer) {
    Field<&Self::PurchaseType>();
    Field<&Self::PurchaseCost>();
    Field<&Self::MovesOffered>();
    Field<&Self::AdditionalRewards>();
    Field<&Self::DiscountText_Corner>();
    Field<&Self::DiscountText_Button>();
    Field<&Self::CarouselPriority>();
    Field<&Self::OfferId>();
}
DESCRIBE(ContinueOffersConfig) {
    Field<&Self::NonPayerLevelMin>();
    Field<&Self::Active>();
    Field<&Self::TopTrack_NonSpender>();
    Field<&Self::TopTrack_Spender>();
    Field<&Self::BottomTrack_NonSpender>();
    Field<&Self::BottomTrack_Spender>();
}
DESCRIBE(ContinueOffersRemoteConfig) {}

}
