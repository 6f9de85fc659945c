/*
 * Scripts that bring up the advert screens: the break dialog after won levels, a rewarded advert
 * and the consent form. Those that need an advert first wait until the AdService has one loaded.
 */
#include "app/Adverts/AdBreakService.h"
#include "app/Adverts/AdService.h"
#include "app/Debug/MadeUpPlayer.h"
#include "engine/Journeys/Journey.h"

namespace Snorb {

// As if so many levels had been entered after a win since the last break.
JOURNEY_ORDER(levelsSinceBreak) {
    driver.Until("an advert is there", &AdService::HasLoadedInterstitialAd);
    for (int left = words.Number(); left > 0; left--)
        AdBreakService::ShowAdBreakDialog(AdBreakType::LevelWon);
}

SHOWCASE(AdBreak) {
    EnterMenu(driver);
    driver.Until("an advert is there", &AdService::HasLoadedInterstitialAd);
    // The call is made again on each try, as if one more level had been won, until the dialog is
    // seen.
    driver.Until("a break comes", [&] {
        AdBreakService::ShowAdBreakDialog(AdBreakType::LevelWon);
        return driver.Sees("AdBreak");
    });
}

SHOWCASE(HouseFilm) {
    EnterMenu(driver);
    driver.Until("an advert is there", &AdService::HasLoadedRewardedAd);
    AdService::ShowRewardedAd();
    driver.Steps(6 * 60);
}

SHOWCASE(AdConsentForm) {
    driver.AddSettings(R"({"local": {"adConsent": "Required"}})");
    MakePlayer(SomeWayIn);
    driver.Wait("AdConsentForm");
}

}
