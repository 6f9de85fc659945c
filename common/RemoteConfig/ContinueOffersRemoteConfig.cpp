#include "common/RemoteConfig/ContinueOffersRemoteConfig.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(OutOfMoves_ConfigurableOffer) {
    Field("PurchaseType", &Self::PurchaseType);
    Field("PurchaseCost", &Self::PurchaseCost);
    Field("MovesOffered", &Self::MovesOffered);
    Field("AdditionalRewards", &Self::AdditionalRewards);
    Field("DiscountText_Corner", &Self::DiscountText_Corner);
    Field("DiscountText_Button", &Self::DiscountText_Button);
    Field("CarouselPriority", &Self::CarouselPriority);
    Field("OfferId", &Self::OfferId);
}
DESCRIBE(ContinueOffersConfig) {
    Field("NonPayerLevelMin", &Self::NonPayerLevelMin);
    Field("Active", &Self::Active);
    Field("TopTrack_NonSpender", &Self::TopTrack_NonSpender);
    Field("TopTrack_Spender", &Self::TopTrack_Spender);
    Field("BottomTrack_NonSpender", &Self::BottomTrack_NonSpender);
    Field("BottomTrack_Spender", &Self::BottomTrack_Spender);
}
DESCRIBE(ContinueOffersRemoteConfig) {}

}
