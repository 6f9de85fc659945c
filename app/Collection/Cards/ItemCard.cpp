/*
 * Decides whether an item belongs to the player and draws what stands in his way: a lock, or a
 * price he can or cannot pay. Derived cards pass their item and inventory answer to IsOwned, then
 * hand the result to ShowOffer. While enabled, the card listens for cash changes and passes them
 * to the derived OnCashChanged.
 */
#include "app/Collection/Cards/ItemCard.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/Collection/ItemData.h"
#include "player/RewardRoad/RewardRoadService.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

static int LevelsCompleted() {
    return PKXProgressionHandler::Instance()->GetLevelsCompleted(PKXProgressionHandler::GameMode);
}

bool ItemCard::IsOwned(const ItemData& item, bool isInInventory) const {
    if (isInInventory) return true;
    if (item.GetItemSource() == ItemSource::RewardRoad) {
        const int points =
            _rewardRoadService->GetRewardRoadMilestoneSquadPointsRequired(item.SubSource, true);
        // A milestone of 0 points does not count, or a player with a score of 0 would own the item
        // at once.
        return points >= 1 && _collectionScoreService->CollectionScore() >= points;
    }
    const bool isFree = item.LevelUnlock == 0 && item.SnorbbuckCost == 0;
    // An item with LevelUnlock 5 that is in the area rewards is owned from 5 completed levels on,
    // whatever its price; outside them it must be bought.
    return isFree || (item.InAreaRewards() && LevelsCompleted() >= item.LevelUnlock);
}

bool ItemCard::CanPay(const ItemData& item) {
    return PKXProgressionHandler::Instance()->GetNumGreenCash() >= item.SnorbbuckCost;
}

void ItemCard::ShowOffer(const ItemData& item, bool isOwned) {
    const bool isOnRoad = !isOwned && item.GetItemSource() == ItemSource::RewardRoad;
    // An unowned road item is locked whatever the player's level, since points and not levels
    // bring it.
    const bool isLocked = isOnRoad || (!isOwned && LevelsCompleted() < item.LevelUnlock);
    if (button != nullptr) button->SetInteractable(isOwned);
    // The purchase button stands for the whole offer: a card without it needs none of the texts
    // and containers used below.
    if (purchaseButton == nullptr) return;
    priceText->SetText(ToText(item.SnorbbuckCost, "N0"));
    levelUnlockText->SetText(isOnRoad ? "Reward Road" : Format("Lvl {0}", item.LevelUnlock));
    purchaseButton->SetInteractable(!isLocked && CanPay(item));
    lockIconContainer->SetActive(isLocked);
    // With LevelUnlock 10 and a price of 500, 9 levels show the lock and 12 show this container;
    // an item with no level or no price shows neither.
    unlockedContainer->SetActive(!isOwned && !isLocked && item.LevelUnlock >= 1 && item.SnorbbuckCost > 0);
}

void ItemCard::OnEnabled() {
    PKXProgressionHandler::OnGreenCashChanged().Add(this, &Self::OnCashChanged);
    // Catches up on cash that changed while disabled. This can come before the card has an item,
    // so overrides must cope with that.
    OnCashChanged(0);
}

void ItemCard::OnDisabled() {
    PKXProgressionHandler::OnGreenCashChanged().Remove(this, &Self::OnCashChanged);
}

DESCRIBE(ItemCard) {
    Inject(&Self::_inventoryService, &Self::_seenService, &Self::_rewardRoadService,
           &Self::_collectionScoreService);
    Field<&Self::button>();
    Field<&Self::purchaseButton>();
    Field<&Self::placedImage>();
    Field<&Self::newLabel>();
    Field<&Self::lockIconContainer>();
    Field<&Self::unlockedContainer>();
    Field<&Self::priceText>();
    Field<&Self::levelUnlockText>();
}

}
