/*
 * Puts the shop's campaign dialogs and the survey button on screen, one for each showcase. Those
 * for a dialog enter the menu first and then ask ShopDialogs for it. The ones about the survey
 * also apply a remote configuration that enables it, with the unlock level they are given.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "app/Navigation/ShopDialogs.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "engine/Time/Clock.h"
#include "player/Shop/Campaigns.h"
#include "server_client/Handler/NakamaHandler.h"

namespace Snorb {

static ShopDialogs& Dialogs(Driver& driver) {
    EnterMenu(driver);
    return *ShopDialogs::Instance();
}

static void SwitchSurveyOn(int levelUnlock) {
    // The start is fixed but the end is always 77 hours from now, so the survey has not run out on
    // whatever day this is run.
    RemoteConfiguration::Apply(Json::Parse(
        R"({ "PlayerSurvey": { "_enabled": true, "_startTimeUTC": "01.01.2025 00:00:00", "_surveyUrl": "https://example.org/survey/", )"
        R"("_termsConditionsUrl": "https://example.org/terms", "_endTimeUTC": ")" +
        ToText(Clock::UtcNow() + TimeSpan::FromHours(77), CampaignWindow::DateTimeFormat) +
        R"(", "_levelUnlock": )" + std::to_string(levelUnlock) + "} }"));
}

static void ShowSurvey(Driver& driver, int levelUnlock) {
    auto& dialogs = Dialogs(driver);
    SwitchSurveyOn(levelUnlock);
    dialogs.InstantiatePlayerSurveyDialog();
}

SHOWCASE(InitialOffer) {
    Dialogs(driver).InstantiateInitialOfferDialog();
}

SHOWCASE(NoAdsOffer) {
    Dialogs(driver).InstantiateNoAdsOfferDialog();
}

SHOWCASE(EarlyGift) {
    Dialogs(driver).InstantiatePreRegRewardDialog();
}

SHOWCASE(Survey) {
    ShowSurvey(driver, 0);
}

SHOWCASE(SurveyButton) {
    MakePlayer(SomeWayIn);
    driver.Until("the server, which comes after the remote configuration", &NakamaHandler::HasSession);
    SwitchSurveyOn(0); // before the home page decides on its buttons
    WaitForMenu(driver);
    driver.Wait("SurveyButton");
}

SHOWCASE(SurveyTeaser) {
    // Unlocks five levels beyond SomeWayIn, where the other survey showcases pass 0.
    ShowSurvey(driver, SomeWayIn + 5);
}

}
