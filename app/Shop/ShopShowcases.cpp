/*
 * Leads the game to the shop's page and dialogs for the showcases, and adds the journey order that
 * sets the player's green cash. Most scenes enter the menu and then tap or call ShopDialogs, while
 * PromoShop plays a written journey with one order to a line.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "app/Debug/Service.h"
#include "app/Navigation/ShopDialogs.h"
#include "engine/Journeys/Journey.h"
#include "player/Collection/ItemServices.h"
#include "player/Inventory/InventoryService.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

static void OpenShopPage(Driver& driver, int levelsWon) {
    EnterMenu(driver, levelsWon);
    driver.Tap("Tabs/Shop");
}

// The player has just so much green cash.
JOURNEY_ORDER(cash) {
    WaitForGame(driver);
    PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
    // Adds the difference, which may be negative: with 30 in hand, an order for 100 adds 70 and
    // one for 10 adds -20.
    player.AddGreenCash(words.Number() - player.GetNumGreenCash(), "", "", false);
}

SHOWCASE(ShopPage) {
    OpenShopPage(driver, SomeWayIn);
    driver.Wait("PassBanner");
}

SHOWCASE(ShopSnorbels) {
    OpenShopPage(driver, 25);
    driver.Tap("SnorbelsTab");
}

SHOWCASE(ShopDialog) {
    EnterMenu(driver);
    ShopDialogs::Instance()->InstantiateShopDialog();
}

SHOWCASE(PromoShop) {
    // The first two literals join into the single order "tap FreeOffer/Gift". The moves run out
    // twice because the first time is answered with the free offer; the promo shop is awaited
    // after the second.
    Journey("player 20\nmenu\ncoins 30\ntap Play\nrun_out\ntap FreeOffer/Word\ntap "
            "FreeOffer/Gift\nrun_out\ntap PlayOn\nwait PromoShop",
            "PromoShop")
        .Play(driver);
}

SHOWCASE(TimeOfDayGift) {
    EnterMenu(driver);
    driver.Pass(TimeSpan::FromMinutes(1));
    ShopDialogs::Instance()->InstantiateTimeOfDayAdsDialog();
}

SHOWCASE(BackgroundShop) {
    EnterMenu(driver);
    // Takes the first background of this kind. The list must hold one, since its path is read
    // straight from the result.
    const auto background = std::ranges::find_if(Service<BackgroundDataService>().GetFullSpriteList(),
                                                 &ItemData::PurchasableByVerozavoze);
    ShopDialogs::Instance()->InstantiateBackgroundShopDialog(background->SpritePath, {},
                                                             CurrencyToUse::GreenCash, "", "");
}

SHOWCASE(StickerShop) {
    EnterMenu(driver);
    // The tokens come before the dialog, which is opened to sell for that currency.
    Service<InventoryService>().AddSeasonCurrency(SeasonCurrencyType::SeasonToken, 1200);
    // The last sticker of the list stands for all, so the list must not be empty.
    const std::string& sticker = Service<StickerDataService>().GetFullSpriteList().back().SpritePath;
    ShopDialogs::Instance()->InstantiateStickerShopDialog(sticker, {}, CurrencyToUse::SeasonTokens, "", "");
}

}
