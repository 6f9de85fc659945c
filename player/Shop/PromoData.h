/*
 * Holds a sheet's promotions as plain records, with the cost kept as text like the other single
 * values.
 */
#pragma once
#include "player/Inventory/BaseSheetDataContainer.h"

namespace Snorb {

// A promotion as the shop's sheet lists it.
struct PromoData {
    RECORD(PromoData)
    std::string Id, Title, Details, ProductId, Payouts, Currency, Cost, Placement;
    std::vector<std::string> PayoutList;
};

class PromoDataContainer : public BaseSheetDataContainer {
    DESCRIBED(PromoDataContainer, BaseSheetDataContainer)
public:
    std::vector<PromoData> promoDataList;
};

}
