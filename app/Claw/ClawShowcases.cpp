/*
 * Sets up claw machine scenes and adds two orders that give stars before a journey's first step.
 * The scenes with a pull first make a player with some levels won, then raise the stored counters
 * directly, and only then wait for the claw. The others enter the menu, and three of them open a
 * dialog with no pull behind it.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "app/Navigation/ClawDialogs.h"
#include "engine/Container/Container.h"
#include "engine/Journeys/Journey.h"
#include "player/Claw/AreaService.h"
#include "player/Claw/PluskModeService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

// Before the first step, after "player N": the stars of so many more levels, with no pull made for them.
static void WinUnseen(int levels) {
    // Both counters rise by the same amount, so the stars keep step with the levels.
    for (const char* key : {"Match3LevelsCompleted", "NUM_STARS"})
        DeviceStore::SetInt(key, DeviceStore::GetInt(key) + levels);
}

static void Magnetize(const std::string& name) {
    PKXProgressionHandler::Instance()->MagnetizeSnorb(
        name, Container::App().Get<ResourceService>().GetCharacterSource(name));
}

static void EnterWithPull(Driver& driver, int levelsWon, int levelsUnseen) {
    MakePlayer(levelsWon);
    WinUnseen(levelsUnseen);
    WaitForClaw(driver);
}

JOURNEY_ORDER(stars) {
    WinUnseen(words.Number());
}

// Before the first step: so many more stars of the Plusk mode.
JOURNEY_ORDER(blue_stars) {
    PluskModeService::AddBlueStars(words.Number(), "");
}

SHOWCASE(ClawReady) {
    EnterWithPull(driver, 3, 1);
}

SHOWCASE(ClawPull) {
    EnterWithPull(driver, 3, 1);
    driver.Tap("Claw/Pull");
    driver.Steps(40);
}

SHOWCASE(ClawMagnet) {
    EnterMenu(driver, 25);
    // Index 20 is the twenty-first character of the area claw, so the list must hold at least 21.
    Magnetize(Container::App().Get<ResourceService>().GetCharacters(CharacterSource::AreaClaw)[20]->Name);
    driver.Steps(130);
}

SHOWCASE(MagnetInfo) {
    EnterMenu(driver);
    ClawDialogs::Instance()->InstantiateMagnetInfoDialog();
}

SHOWCASE(NewCharacter) {
    EnterWithPull(driver, 3, 1);
    driver.Tap("Claw/Pull");
    driver.Until("the Snorbel is there", [&] { return driver.CanTap("NewCharacter/Continue"); });
}

SHOWCASE(BonusLevelOffer) {
    EnterWithPull(driver, 6, 2);
    MakePull(driver);
    driver.Wait("Claw/BonusLevel");
}

SHOWCASE(HomeEndless) {
    EnterMenu(driver, AreaService().TotalStarCost() + 1);
}

SHOWCASE(AreaComplete) {
    EnterMenu(driver);
    ClawDialogs::Instance()->InstantiateAreaCompleteDialog();
}

SHOWCASE(AreaUnlocked) {
    EnterMenu(driver);
    // The empty action leaves out the move to the next area, which the overlay passes when it
    // opens this dialog.
    ClawDialogs::Instance()->InstantiateAreaUnlockedDialog({});
}

}
