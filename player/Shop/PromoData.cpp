#include "player/Shop/PromoData.h"

#include "engine/Core/Describe.h"

namespace Snorb {

DESCRIBE(PromoData) {
    Field("Id", &Self::Id);
    Field("Title", &Self::Title);
    Field("Description", &Self::Details);
    Field("ProductId", &Self::ProductId);
    Field("Payouts", &Self::Payouts);
    Field("Currency", &Self::Currency);
    Field("Cost", &Self::Cost);
    Field("Placement", &Self::Placement);
    Field("PayoutList", &Self::PayoutList);
}

DESCRIBE(PromoDataContainer) {
    Field("promoDataList", &Self::promoDataList);
}

}
