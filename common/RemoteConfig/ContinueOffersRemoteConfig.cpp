#include "common/RemoteConfig/ContinueOffersRemoteConfig.h"

#include "engine/Core/Describe.h"

namespace Common {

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
