#pragma once
#include "common/Purchases/IAPShopItem.h"

namespace Common {

// Offers the premium pass of the running season pass, as long as that can be bought. Its button opens the pass's own
// purchase dialog. It may be meant only for players who still see adverts between levels, or only for the others.
class PremiumPassIAPShopItem : public IAPShopItem {
    DESCRIBED(PremiumPassIAPShopItem, IAPShopItem)

public:
    bool IsProductActive() const override {
        return IAPShopItem::IsProductActive() && CanSeasonPassVIPBeUnlocked() && RunsWithCurrentAdState();
    }
    bool CanSeasonPassVIPBeUnlocked() const;
    bool RunsWithCurrentAdState() const;
    bool IsExtraMovesPurchase() const { return _isExtraMovesPurchase; }
    void ShowNonPayerOnlyContent();
    void ShowPremiumPassDialog();

protected:
    void OnCreated() override;

private:
    bool _isExtraMovesPurchase = false, _nonPaidOnly = false, _paidOnly = false;
    Ref<SceneObject> _freePlayerContentParent;
};

}
