#pragma once
#include "common/Items/ItemShopPopup.h"

namespace Snorb {

// The game's two item shops. They also tell analytics of a sale.

class PKXBoosterShopPopup : public BoosterShopPopup {
    DESCRIBED(PKXBoosterShopPopup, BoosterShopPopup)
public:
    void OnPurchase() override;
};

class PKXPowerupShopPopup : public PowerupShopPopup {
    DESCRIBED(PKXPowerupShopPopup, PowerupShopPopup)
public:
    void OnPurchase() override;
};

}
