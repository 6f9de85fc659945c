#include "common/RemoteConfig/PromoRemoteConfigs.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(OfferGroup) {
    Field<&Self::product_ids>();
}
DESCRIBE(PromoCarouselConfig) {
    Field<&Self::use_remote>();
    Field<&Self::lives_threshold>();
    Field<&Self::nonpayer_level_min>();
    Field<&Self::offer_groups>();
    Field<&Self::offer_priority_order>();
}
DESCRIBE(PromoShopConfig) {
    Field<&Self::use_remote>();
    Field<&Self::coin_pack_id>();
    Field<&Self::bundle_id_0>();
    Field<&Self::bundle_id_1>();
}
DESCRIBE(ContinuePromoCarouselRemoteConfig) {}
DESCRIBE(OutOfLivesPromoCarouselRemoteConfig) {}
DESCRIBE(PromoShopRemoteConfig) {}

}
