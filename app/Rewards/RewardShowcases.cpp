/*
 * Stages three reward dialogs with sample content, so that they can be looked at without earning
 * anything. Each showcase enters the menu first and then opens its dialog, two through
 * RewardDialogs and one straight from its template.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "app/Debug/Service.h"
#include "app/Navigation/RewardDialogs.h"
#include "app/Rewards/Dialogs/AdminRewardsDialogController.h"
#include "common/Events/Rewards/IEventRewardDialog.h"
#include "engine/Assets/Assets.h"
#include "engine/Container/Container.h"
#include "engine/Journeys/Journey.h"
#include "player/Collection/ItemServices.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Rewards/ChestRewards.h"

namespace Snorb {

SHOWCASE(AreaChest) {
    using enum RewardType;
    // Mixes counted rewards, a timed one and a custom one, whose id stands in the third place.
    const std::vector<PKXReward> rewards{
        {GreenCash, 1250}, {Coins, 500}, {InfiniteBombs, 90}, {Hammers, 2}, {Custom, 3, "Key"}};
    EnterMenu(driver);
    RewardDialogs::Instance()->InstantiateRewardChestDialog({"", rewards, {}}, {}, {});
    driver.Steps(90);
}

SHOWCASE(AreaReward) {
    const auto custom = EventRewardParameter::OfCustom;
    EnterMenu(driver);
    // The ids are taken from the game's own data, so they name things that exist. back() needs
    // each of these lists to have at least one entry.
    const std::string& background = Service<BackgroundDataService>().GetFullSpriteList().back().SpritePath;
    const std::string& sticker = Service<StickerDataService>().GetFullSpriteList().back().SpritePath;
    const std::string& snorbel =
        Service<ResourceService>().GetCharacters(CharacterSource::AreaClaw).back()->Name;
    // Each id is a kind, a hyphen and the item's path or name. The "Snorbels" prefix is also what
    // the icon lookup searches for.
    RewardDialogs::Instance()->InstantiateAreaRewardDialog({custom("Background-" + background, 1),
                                                            custom("Sticker-" + sticker, 1),
                                                            custom("Snorbels-" + snorbel, 1)},
                                                           {}, {});
    driver.Wait("AreaReward/Claim");
}

SHOWCASE(AdminRewards) {
    EnterMenu(driver);
    // The dialog takes its rewards as text, in the order type name, custom id, amount, so the id
    // comes before the amount here, unlike in AreaChest.
    Instantiate(Assets::RequireTemplate("Rewards/AdminRewards"))
        ->GetComponent<AdminRewardsDialogController>()
        ->OpenDialog({"sample",
                      "Sorry!",
                      "The game was out of reach for a while last night. Please take this for your patience.",
                      {{"Coins", "", 12500}, {"InfiniteLives", "", 120}, {"Custom", "Key", 3}}});
}

}
