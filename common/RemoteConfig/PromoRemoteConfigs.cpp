#include "common/RemoteConfig/PromoRemoteConfigs.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(OfferGroup) {
    Field("product_ids", &Self::product_ids);
}
DESCRIBE(PromoCarouselConfig) {
    Field("use_remote", &Self::use_remote);
    Field("lives_threshold", &Self::lives_threshold);
    Field("nonpayer_level_min", &Self::nonpayer_level_min);
    Field("offer_groups", &Self::offer_groups);
    Field("offer_priority_order", &Self::offer_priority_order);
}
DESCRIBE(PromoShopConfig) {
    Field("use_remote", &Self::use_remote);
    Field("coin_pack_id", &Self::coin_pack_id);
    Field("bundle_id_0", &Self::bundle_id_0);
    Field("bundle_id_1", &Self::bundle_id_1);
}
DESCRIBE(ContinuePromoCarouselRemoteConfig) {}
DESCRIBE(OutOfLivesPromoCarouselRemoteConfig) {}
DESCRIBE(PromoShopRemoteConfig) {}

}
