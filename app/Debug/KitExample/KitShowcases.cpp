/*
 * Showcases of the collection and gacha kits, played with the example's keepsakes. Each starts
 * from EnterKit, which brings up the menu, installs the kit and gives three keepsakes. The Open
 * helpers build on one another, from the page to the nested to the single collection, so a change
 * to one moves the showcases that go deeper.
 */
#include "app/Debug/KitExample/Keepsakes.h"
#include "app/Debug/MadeUpPlayer.h"
#include "common/Rewards/QuantityReward.h"
#include "common/Spare/Collection/CollectionCards.h"
#include "common/Spare/Gacha/GachaReward.h"
#include "engine/Assets/Assets.h"

namespace Snorb {

// The menu comes first, as Install puts its managers into the scene that is there at the time.
static CollectionManager& EnterKit(Driver& driver) {
    EnterMenu(driver);
    KeepsakeManager::Install();
    for (const char* name : {"Pim", "Bumbold", "Dottie"}) {
        KeepsakeReward keepsake;
        keepsake.Name = name;
        // Bought outright with blank details and a 0, so that the collections show owned items
        // beside missing ones.
        keepsake.Purchase("", "", "", 0, "", "");
    }
    return *CollectionManager::Instance();
}

static void OpenPage(Driver& driver) {
    EnterKit(driver);
    Instantiate(Assets::RequireTemplate("CollectionKit/Page"))
        ->GetComponent<CollectionPageController>()
        ->ShowPage();
}

static void OpenNested(Driver& driver) {
    OpenPage(driver);
    // Relies on the page that OpenPage has just shown; the card is found by its text.
    driver.Tap("Cards/=Keepsakes");
}

static void OpenSingle(Driver& driver) {
    OpenNested(driver);
    driver.Tap("Cards/=Meadow");
}

SHOWCASE(KitPage) {
    OpenPage(driver);
}

SHOWCASE(KitNestedCollection) {
    OpenNested(driver);
    driver.Tap("Cards/=Tea time");
}

SHOWCASE(KitCustomCollection) {
    OpenPage(driver);
    driver.Tap("Cards/=Top shelf");
}

SHOWCASE(KitCollection) {
    OpenSingle(driver);
}

SHOWCASE(KitItemInfo) {
    OpenSingle(driver);
    driver.Tap("KitCollection/Keepsake#2");
}

SHOWCASE(KitWhereToGet) {
    CollectionManager& manager = EnterKit(driver);
    // Takes the second item of the first collection, so the example's content must have at least
    // one collection with two items.
    manager.ShowWhereToGetDialog(manager.GetAllCollections()[0]->GetItems()[1]);
}

SHOWCASE(KitInstructions) {
    EnterKit(driver).ShowInstructionsDialog();
}

SHOWCASE(KitGachaBox) {
    CollectionManager& manager = EnterKit(driver);
    const auto box = std::make_shared<GachaReward>();
    box->GachaBoxName = "Picnic";
    box->Purchase("", "", "", 0, "", "");
    manager.ShowRewardDialog(box);
}

// Builds the plain coin rewards that both the chest and the loose reward showcase hand over.
static std::shared_ptr<CoinsReward> Coins(int quantity) {
    const auto coins = std::make_shared<CoinsReward>();
    coins->Quantity = quantity;
    return coins;
}

SHOWCASE(KitChest) {
    const auto chest =
        std::make_shared<ChestReward>(std::vector<std::shared_ptr<NonChestReward>>{Coins(250), Coins(50)});
    chest->ChestType = ChestType::TIER_2;
    EnterKit(driver).ShowRewardDialog(chest);
    // The chest stays shut until it is tapped, so the showcase opens it itself.
    driver.Tap("KitChest/Open");
}

SHOWCASE(KitRewards) {
    EnterKit(driver).ShowRewardDialog({Coins(250), Coins(50)});
}

}
