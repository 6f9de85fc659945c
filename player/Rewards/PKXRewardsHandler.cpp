/*
 * Decides which event rewards the game can pay and pays the custom ones into the inventory. A
 * custom reward is either a currency, looked up by its id in a table of functions, or a
 * background, sticker or Snorbel, looked up by its cleaned id at the service that holds its data.
 * Paying asks Knows first, so what follows can rely on those lookups. IsOfUse is a separate
 * question about the player, and paying does not ask it.
 */
#include "player/Rewards/PKXRewardsHandler.h"

#include "engine/Core/Describe.h"
#include "player/Collection/ItemServices.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Rewards/PKXReward.h"

namespace Snorb {

// The ids must match exactly, letter case included. The lambdas capture nothing and so fit a plain
// function pointer; the inventory comes in as an argument.
static const std::map<std::string_view, void (*)(InventoryService&, int amount)> Currencies{
    {"Key", [](InventoryService& inventory, int amount) { inventory.AddKeys(amount); }},
    {"Ticket", [](InventoryService& inventory, int amount) { inventory.AddLastChanceCurrency(amount); }},
    {"EventBonus", [](InventoryService& inventory, int amount) { inventory.AddEventBonus(amount); }},
    {"SeasonToken", [](InventoryService& inventory,
                       int amount) { inventory.AddSeasonCurrency(SeasonCurrencyType::SeasonToken, amount); }},
    {"SquadPoint", [](InventoryService& inventory, int amount) { inventory.AddCollectionScore(amount); }}};

bool PKXRewardsHandler::Knows(Reward reward) const {
    using Is = EventRewardParameterExtensions;
    using enum EventRewardType;
    // A type other than Custom is known unless it stands in this list.
    static constexpr EventRewardType Unpaid[] = {None, IdleSkin, Currency_3, ExtraMaxLives};
    if (reward.EventReward != Custom) return std::ranges::count(Unpaid, reward.EventReward) == 0;
    const std::string name = Is::CleanCustomId(reward);
    if (Is::IsBackgroundReward(reward)) return _backgrounds->GetBackgroundData(name) != nullptr;
    if (Is::IsStickerReward(reward)) return _stickers->GetStickerData(name) != nullptr;
    if (Is::IsSnorbelsReward(reward)) return _resourceService->GetCharacter(name) != nullptr;
    return Currencies.contains(reward.CustomReward);
}

// A child has neither the feed nor seasons, where season tokens are spent.
bool PKXRewardsHandler::IsOfUse(Reward reward) const {
    using Is = EventRewardParameterExtensions;
    if (!DataCollectionManager::IsDataCollectionDisabled()) return true;
    // For a child, a Snorbel is judged by its source alone; the other rewards go to SuitsAChild.
    if (Is::IsSnorbelsReward(reward))
        return _resourceService->GetCharacterSource(Is::CleanCustomId(reward)) != CharacterSource::SeasonClaw;
    return Is::SuitsAChild({reward}, {});
}

void PKXRewardsHandler::GiveCustomEventReward(Reward customReward, Text source, Text subsource, Text details,
                                              bool invokeOnChangeAction) {
    using Is = EventRewardParameterExtensions;
    InventoryService& inventory = *_inventoryService;
    const std::string name = Is::CleanCustomId(customReward);
    // The lines below use the looked-up data without a null check, so an unknown id has to end
    // here.
    if (!Knows(customReward)) return Log::Error("Custom reward not found: " + customReward.CustomReward);

    // A negative quantity counts as 0: -5 adds nothing and takes nothing away.
    if (const auto currency = Currencies.find(customReward.CustomReward); currency != Currencies.end())
        return currency->second(inventory, std::max(customReward.RewardQuantity, 0));
    // An operator's gift may word the id in any letter case.
    if (Is::IsBackgroundReward(customReward))
        return inventory.AddBackground(_backgrounds->GetBackgroundData(name)->SpritePath, source, subsource,
                                       details);
    if (Is::IsStickerReward(customReward))
        return inventory.AddSticker(_stickers->GetStickerData(name)->SpritePath, source, subsource, details);
    // A custom reward that passed Knows and matched no kind above is a Snorbel.
    inventory.AddPurchasedSnorb(name, _resourceService->GetCharacterSource(name),
                                PlacementType::CharacterSmall, subsource, details, true,
                                invokeOnChangeAction);
}

DESCRIBE(PKXRewardsHandler) {
    Inject(&Self::_inventoryService, &Self::_resourceService, &Self::_backgrounds, &Self::_stickers);
}

}
