#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Button;
class Text;
}

namespace Snorb {

class CollectionScoreService;
class InventoryService;
struct ItemData;
class RewardRoadService;
class SeenService;

// What the cards of stickers and of backgrounds share: whether the player has the item, what keeps it from him, and
// its price. A card that shows neither has none of these parts.
class ItemCard : public Component {
    DESCRIBED(ItemCard, Component)
protected:
    // Bought, free, reached with an area, or claimed on the reward road.
    bool IsOwned(const ItemData& item, bool isInInventory) const;
    // The lock with its level, or the price.
    void ShowOffer(const ItemData& item, bool isOwned);
    static bool CanPay(const ItemData& item);

    void OnEnabled() override;
    void OnDisabled() override;
    virtual void OnCashChanged(int change) = 0;

    Ref<Button> button, purchaseButton;
    Ref<SceneObject> placedImage, newLabel;
    InventoryService* _inventoryService = nullptr;
    SeenService* _seenService = nullptr;

private:
    Ref<SceneObject> lockIconContainer, unlockedContainer;
    Ref<Text> priceText, levelUnlockText;
    RewardRoadService* _rewardRoadService = nullptr;
    CollectionScoreService* _collectionScoreService = nullptr;
};

}
