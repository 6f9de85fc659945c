#pragma once
#include "common/Dialogs/BasePopupDialogController.h"

namespace Engine {
class Text;
}

namespace Snorb {

class PromoService;
class RewardIconRegistryService;
struct PromoConfigScriptableData;

// Sells the promotion that its template names. It does not open for one that can't be shown, and closes when it is bought.
class BasePromoDialogController : public BasePopupDialogController {
    DESCRIBED(BasePromoDialogController, BasePopupDialogController)
public:
    void SetupDialog(Action onPurchaseSuccess, Action onPurchaseFailed, Action onPurchaseDeferred);
    void OpenDialog() override;
    // A player who leaves without a try has declined: that is a failed purchase to who waits for one.
    void CloseDialog() override;
    void OnPurchasePromoButtonClick();

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    struct Callbacks {
        Action onSuccess, onFailure, onDeferred;
    };

    // None unless it can be shown.
    const PromoConfigScriptableData* Promo() const;
    void UpdateView();
    void OnPromoPurchased(std::string promoId);
    void EndPurchase(const Action& callback);

    std::string _promoConfigId;
    Ref<SceneObject> _rewardParent, _packItemTemplate;
    Ref<Button> _promoPurchaseButton;
    Ref<Text> _purchaseCostText;
    PromoService* _promoService = nullptr;
    RewardIconRegistryService* _rewardIconRegistryService = nullptr;

    Callbacks _callbacks;
    bool _isPurchasing = false;
};

}
