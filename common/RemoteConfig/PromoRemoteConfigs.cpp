/*
 * Describes the promo records and checks that the products they name are in the catalog. A
 * carousel has no check of its own: its groups are checked one by one as FindMistakes goes down
 * into offer_groups. offer_priority_order is not compared with anything here.
 */
#include "common/RemoteConfig/PromoRemoteConfigs.h"

#include "common/RemoteConfig/Mistakes.h"
#include "common/RemoteConfig/RemoteRecord.h"
#include "engine/Core/Describe.h"

namespace Common {

static const RemoteCheck<OfferGroup> group{[](const OfferGroup& group) {
    std::string mistake;
    for (const std::string& id : group.product_ids) {
        // The first mistake is kept and later ids are no longer looked up, since one is enough to
        // refuse the record.
        if (mistake.empty()) mistake = Mistakes::InProduct({"product_ids", id});
    }
    return mistake;
}};
static const RemoteCheck<PromoShopConfig> products{[](const PromoShopConfig& shop) {
    // The order decides which mistake is told: the coin pack before bundle 0, and that before
    // bundle 1.
    std::string mistake = Mistakes::InProduct({"coin_pack_id", shop.coin_pack_id});
    if (mistake.empty()) mistake = Mistakes::InProduct({"bundle_id_0", shop.bundle_id_0});
    return mistake.empty() ? Mistakes::InProduct({"bundle_id_1", shop.bundle_id_1}) : mistake;
}};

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
