/*
 * Ties a sheet's promotion entries to the record's fields by the same names, except that Details
 * is read from \"Description\".
 */
#include "player/Shop/PromoData.h"

#include "engine/Core/Describe.h"

namespace Snorb {

DESCRIBE(PromoData) {
    Field<&Self::Id>();
    Field<&Self::Title>();
    Field<&Self::Details>("Description");
    Field<&Self::ProductId>();
    Field<&Self::Payouts>();
    Field<&Self::Currency>();
    Field<&Self::Cost>();
    Field<&Self::Placement>();
    Field<&Self::PayoutList>();
}

DESCRIBE(PromoDataContainer) {
    Field<&Self::promoDataList>();
}

}
