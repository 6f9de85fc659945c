#pragma once
#include "common/Namespaces.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Event.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Button;
class Text;
}

// Promotions as the shop lists them.
namespace Snorb {

class PromoService;
class RewardIconRegistryService;

// Sells one for money. It hides while that can't be shown, and once it is bought.
class BasePromoPanel : public Component {
    DESCRIBED(BasePromoPanel, Component)
public:
    void UpdateView();

    Event<> onPurchaseSuccess, onPurchaseFail, onPurchaseDeferred;

protected:
    void OnCreated() override;

private:
    void OnPromoPurchaseButtonClick();

    std::string _promoConfigId;
    Ref<SceneObject> _rewardParent, _packItemTemplate;
    Ref<Button> _promoPurchaseButton;
    Ref<Text> _purchaseCostText;
    PromoService* _promoService = nullptr;
    RewardIconRegistryService* _rewardIconRegistryService = nullptr;
    bool _isPurchasing = false;
};

// Sells one for coins, as often as the player likes.
class CoinPurchasableItem : public Component {
    DESCRIBED(CoinPurchasableItem, Component)
public:
    // After every attempt.
    static Event<>& OnPurchased() { return *_onPurchased; }

    void UpdateView();
    void PurchaseProduct();

    // As those of a shop item, for a screen that sells it in another way; a purchase for coins calls none of them.
    void OnPurchaseSuccess();
    void OnPurchaseFailed() { Answer(onPurchaseFailed); }
    void OnPurchaseDeferred() { Answer(onPurchaseDeferred); }

    bool OneTimePurchase = false;
    Event<> onPurchaseAttempt, onPurchaseSuccess, onPurchaseFailed, onPurchaseDeferred;

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    void Answer(const Event<>& outcome);

    static inline AppStatic<Event<>> _onPurchased;

    std::string _promoId;
    Ref<SceneObject> _picture; // what is bought flies from it
    Ref<Button> _purchaseButton;
    Ref<Text> _titleText, _descriptionText, _priceText; // the first two may be missing
    PromoService* _promoService = nullptr;
    int _coinsSeen = 0;
};

}
