/*
 * Prepares the crafting screen for showcases by giving the player copies and then tapping and
 * dragging as a player would. The showcases build on each other: OpenPage leads to the page,
 * FillMachine goes on to two filled slots, and the last one starts the craft.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "engine/Container/Container.h"
#include "engine/Journeys/Journey.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"

namespace Snorb {

static void Give(const std::string& name, int copies) {
    const CharacterSource source = Container::App().Get<ResourceService>().GetCharacterSource(name);
    for (int i = 0; i < copies; i++)
        Container::App().Get<InventoryService>().DebugAddPurchasedSnorb(name, source, true);
}

// "snorbels Pim 3": so many more small ones.
JOURNEY_ORDER(snorbels) {
    WaitForGame(driver);
    const std::string name = RequireSnorbel(words.Next()).Name;
    Give(name, words.Number());
}

static void OpenPage(Driver& driver) {
    EnterMenu(driver);
    Give("Pim", 4);
    Give("Bumbold", 3);
    driver.Tap("Tabs/Crafting");
}

static void FillMachine(Driver& driver) {
    OpenPage(driver);
    driver.Tap("CraftingPage/Craft");
    // Both cards must be the same Snorbel in the same size, or the machine does not become ready
    // for the Craft tap.
    driver.Drag("Strip/StripCard#1", "Slots/Left");
    driver.Drag("Strip/StripCard#2", "Slots/Right");
}

SHOWCASE(CraftingPage) {
    OpenPage(driver);
}

SHOWCASE(Crafting) {
    OpenPage(driver);
    driver.Tap("CraftingPage/Craft");
}

SHOWCASE(CraftingReady) {
    FillMachine(driver);
}

SHOWCASE(CraftingDone) {
    FillMachine(driver);
    driver.Tap("CraftingModal/Craft");
    // Lets the craft's animation run on before the showcase ends.
    driver.Steps(60);
}

}
