/*
 * Brings the game to the collection's pages and dialogs, one state for each showcase, and lets a
 * journey open the dialog about a named Snorbel. Pages are reached by tapping through the tabs,
 * most dialogs by asking CollectionDialogs directly with settings made up here. Every showcase
 * enters the menu first, itself or through OpenTab(), and only then touches dialogs or services.
 */
#include "app/Collection/Info/SnorbelViewButton.h"
#include "app/Debug/MadeUpPlayer.h"
#include "app/Debug/Service.h"
#include "app/Navigation/CollectionDialogs.h"
#include "engine/Journeys/Journey.h"
#include "player/Collection/CharacterLists.h"
#include "player/Collection/CharacterSourceDescriptions.h"
#include "player/Collection/ItemServices.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"

namespace Snorb {

namespace {

// Dereferences the instance unchecked, so call it only once the game is up, after WaitForGame() or
// EnterMenu().
CollectionDialogs& Dialogs() {
    return *CollectionDialogs::Instance();
}

void OpenAsInFeed(const std::string& name) {
    Dialogs().InstantiateSnorbInfoDialog(
        {.Character = &RequireSnorbel(name),
         .CharacterSource = Service<ResourceService>().GetCharacterSource(name),
         .InfoDialogState = InfoDialogState::Feed},
        false);
}

// The tab's name is the last part of the tapped path: "Mine" taps "CollectionPage/Tabs/Mine".
void OpenTab(Driver& driver, const std::string& tab) {
    EnterMenu(driver);
    driver.Tap("Tabs/Collection");
    driver.Tap("CollectionPage/Tabs/" + tab);
}

}

// The dialog about a Snorbel, with all that it offers in somebody's post.
JOURNEY_ORDER(meet) {
    WaitForGame(driver);
    // The Snorbel's name is taken from the order's own words.
    OpenAsInFeed(words.Next());
}

SHOWCASE(Index) {
    OpenTab(driver, "All");
}

SHOWCASE(Collections) {
    OpenTab(driver, "Collections");
}

SHOWCASE(MySquad) {
    OpenTab(driver, "Mine");
}

SHOWCASE(SizeGuide) {
    OpenTab(driver, "Mine");
    driver.Tap("Squad/Sizes");
}

SHOWCASE(SourceCollection) {
    OpenTab(driver, "Collections");
    driver.Tap("Sources/AreaClaw");
}

SHOWCASE(SnorbelInfo) {
    EnterMenu(driver);
    Dialogs().InstantiateSnorbInfoDialog(
        SnorbelsInfoSettings::For(RequireSnorbel("Pim"), InfoDialogState::SnorbGuide), false);
}

SHOWCASE(SnorbelInfoLocked) {
    // The tab is opened first so that the dialog stands over the index.
    OpenTab(driver, "All");
    Dialogs().InstantiateSnorbInfoDialog(
        SnorbelsInfoSettings::For(RequireSnorbel("Origor"), InfoDialogState::Locked), false);
}

SHOWCASE(SnorbelInfoMine) {
    OpenTab(driver, "Mine");
    driver.Tap("Squad/Picture#1");
}

SHOWCASE(SnorbelInfoFeed) {
    EnterMenu(driver);
    OpenAsInFeed("Sockrates");
}

SHOWCASE(Wishlist) {
    EnterMenu(driver);
    // The wishes are made before the dialog opens, so that it has entries to show.
    for (const char* name : {"Sipsy", "Origor"})
        Service<WishlistService>().WishlistCharacter(RequireSnorbel(name));
    Dialogs().InstantiateWishlistDialog();
}

SHOWCASE(DuplicateCharacter) {
    EnterMenu(driver);
    // Takes the ninth character of this source, so the source must list at least nine.
    const CharacterResource& character =
        *Service<ResourceService>().GetCharacters(CharacterSource::SeasonClaw)[8];
    // The settings describe a catch of a character with an owned count of 2, which makes it a
    // duplicate.
    Dialogs().InstantiateNewSnorbDialog(
        {.character = character,
         .source = CharacterSource::SeasonClaw,
         .sourceDescription = Service<CharacterSourceDescriptionService>().DescriptionOf(
             character.Name, Service<ResourceService>()),
         .owned = 2,
         .wasHunted = true,
         .isCaught = true},
        {});
    driver.Wait("NewCharacter/Continue");
}

SHOWCASE(NewSticker) {
    EnterMenu(driver);
    Dialogs().InstantiateNewStickerDialog("LuckyClover");
    driver.Wait("NewSticker/Claim");
}

SHOWCASE(NewBackground) {
    EnterMenu(driver);
    Dialogs().InstantiateNewBackgroundDialog("CloverMeadow");
    driver.Wait("NewBackground/Claim");
}

SHOWCASE(ItemInfo) {
    EnterMenu(driver);
    // Picks the first background whose PurchasableByVerozavoze() holds. The result is dereferenced
    // at once, so the list must contain one.
    Dialogs().InstantiateBackgroundInfoDialog(*std::ranges::find_if(
        Service<BackgroundDataService>().GetFullSpriteList(), &ItemData::PurchasableByVerozavoze));
}

}
