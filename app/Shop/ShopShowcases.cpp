#include "app/Debug/MadeUpPlayer.h"
#include "app/Shop/ShopDialogs.h"
#include "engine/Journeys/Journey.h"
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

}
