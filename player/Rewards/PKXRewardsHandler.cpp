#include "player/Rewards/PKXRewardsHandler.h"

#include "engine/Core/Describe.h"
#include "player/Collection/ItemServices.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Rewards/PKXReward.h"

namespace Snorb {

bool PKXRewardsHandler::Knows(Reward customReward) const {
    using Is = EventRewardParameterExtensions;
    const std::string name = Is::CleanCustomId(customReward);
    if (Is::IsBackgroundReward(customReward)) return _backgrounds->GetBackgroundData(name) != nullptr;
    if (Is::IsStickerReward(customReward)) return _stickers->GetStickerData(name) != nullptr;
    if (Is::IsSnorbelsReward(customReward)) return _resourceService->GetCharacter(name) != nullptr;
    constexpr std::string_view Currencies[] = {"Key", "Ticket", "EventBonus", "SeasonToken", "SquadPoint"};
    return std::ranges::count(Currencies, customReward.CustomReward) > 0;
}

void PKXRewardsHandler::GiveCustomEventReward(Reward customReward, Text source, Text subsource, Text details,
                                              bool invokeOnChangeAction) {
    using Is = EventRewardParameterExtensions;
    InventoryService& inventory = *_inventoryService;
    const std::string& id = customReward.CustomReward;
    const std::string name = Is::CleanCustomId(customReward);
    const int amount = std::max(customReward.RewardQuantity, 0);
    if (!Knows(customReward)) return Log::Error("Custom reward not found: " + id);

    if (id == "Key") return inventory.AddKeys(amount);
    if (id == "Ticket") return inventory.AddLastChanceCurrency(amount);
    if (id == "EventBonus") return inventory.AddEventBonus(amount);
    if (id == "SeasonToken")
        return void(inventory.AddSeasonCurrency(SeasonCurrencyType::SeasonToken, amount));
    if (id == "SquadPoint") return inventory.AddCollectionScore(amount);
    if (Is::IsBackgroundReward(customReward))
        return inventory.AddBackground(name, source, subsource, details);
    if (Is::IsStickerReward(customReward)) return inventory.AddSticker(name, source, subsource, details);
    inventory.AddPurchasedSnorb(name, _resourceService->GetCharacterSource(name),
                                PlacementType::CharacterSmall, subsource, details, true,
                                invokeOnChangeAction);
}

DESCRIBE(PKXRewardsHandler) {
    Inject(&Self::_inventoryService, &Self::_resourceService, &Self::_backgrounds, &Self::_stickers);
}

}
