/*
 * Checks which analytics events reach the Zorvath dispatcher and with what values. The fixture
 * brings up the analytics object from its boot template and initializes the handler; a test then
 * calls the service functions and reads the pending events through Take. Because Take also empties
 * that queue, a comparison covers just what was sent since the previous one, in the order of
 * sending. The last test reads a log file instead, which other analytics services fill once they
 * have been started.
 */
#include "player/Analytics/AnalyticsEventService.h"

#include "common/Analytics/AnalyticsServices.h"
#include "common/Analytics/Zorvath/ZorvathDispatcher.h"
#include "engine/Store/PrivateFile.h"
#include "engine/Store/Profile.h"
#include "player/Analytics/AnalyticsEventUtility.h"
#include "player/Analytics/ZorvathHandler.h"
#include "tests/common/Progression/ProgressionFixture.h"

#include <filesystem>
#include <sstream>

using namespace Snorb;

namespace {

using Service = AnalyticsEventService;

class AnalyticsEventServiceTest : public ProgressionFixture {
protected:
    AnalyticsEventServiceTest() {
        // The order matters: the inherited analytics leave first, then the template is
        // instantiated and the world stepped, and after that the handler instance must exist for
        // Initialize.
        analytics.Leave();
        Instantiate(*Assets::Template("Boot/Analytics"));
        World::Step();
        analyticsSettings->ingestionEndpoint = "http://127.0.0.1:1"; // no step is taken that would send
        ZorvathHandler::CurrentZorvathHandlerInstance()->Initialize("me");
    }

    // Of the events since the last call, these values: "a,b;c,d;".
    static std::string Take(std::initializer_list<const char*> keys) {
        // Values go through the dispatcher's own formatter, so the tests compare what the payload
        // would hold. At least one key is needed, because the last comma is overwritten by the
        // semicolon. An empty value leaves nothing between its separators: a revenue without
        // source and details reads "1.99,,;".
        ZorvathDispatcher& dispatcher = *ZorvathHandler::CurrentZorvathHandlerInstance()->Dispatcher();
        std::string text;
        for (const auto& event : dispatcher.GetPendingEvents()) {
            ZorvathTable fields = dispatcher.PayloadFormatter().FormatData(event->GetEventData());
            for (const char* key : keys) text += fields[key] + ",";
            text.back() = ';';
        }
        dispatcher.DebugClearPendingEvents();
        return text;
    }

    LogCapture log;
};

}

TEST_F(AnalyticsEventServiceTest, WhatWasPreparedServesOnePurchaseButEveryReportOfAnAdvert) {
    // The failed purchase shows none of the prepared values and does not use them up. The first
    // success takes the details "3" but keeps the source given in its own call, and the second
    // success finds nothing left.
    Service::InitializePurchaseEvent("home", "deals", "3");
    Service::SendPurchaseFailedEvent("pack", "small", 1.99f, "USD", "Unknown");
    Service::SendPurchaseEvent("pack", "small", 1.99f, "USD", "t1", "own");
    Service::SendPurchaseEvent("pack", "small", 1.99f, "USD", "t2");
    EXPECT_EQ(Take({"revenue", "source", "details"}), "1.99,,;1.99,own,3;1.99,,;");

    // For this advert "x" and "y" do not come through; homeScreen and EndlessDeals stand in their
    // place. The "Other" call adds no record. The completion still has the prepared details after
    // the start has used them, while its own subsource wins.
    Service::InitializeVideoAdEvent("freemiumRewardAd", "x", "y");
    Service::SendVideoAdStartEvent();
    Service::SendVideoAdEvent("Other", "", "", "");
    Service::SendVideoAdCompleteEvent("", "own");
    EXPECT_EQ(Take({"name", "subsource", "details"}),
              "Video Ad Start,homeScreen,EndlessDeals;Video Ad Complete,own,EndlessDeals;");
    EXPECT_TRUE(log.Has("Analytics (Zorvath): Sent event: Video Ad Start | source: freemiumRewardAd | "
                        "subsource: homeScreen | details: EndlessDeals"));
}

TEST_F(AnalyticsEventServiceTest, ASessionEndsOnlyAfterItBegan) {
    store->SetLevelsCompleted("Match3", 2);
    // Nothing has begun yet, so this call must leave no record: the two expected ones come from
    // the calls below. Two completed levels are reported as level 3.
    Service::SendSessionEndEvent();
    Service::SendSessionBeginEvent("me");
    SetMinutes(1.5);
    Service::SendSessionEndEvent();
    EXPECT_EQ(Take({"event", "userId", "level"}), "sessionBegin,me,3;sessionEnd,me,3;");
}

TEST_F(AnalyticsEventServiceTest, ATutorialIsReportedOnlyWhereItBeginsAndEnds) {
    using enum TutorialState;
    // The stage rises for unreported states too, and the reported step is the stage plus one:
    // BEGIN at 0 gives 1, COMPLETED at 3 gives 4, FAILED at 4 gives 5.
    int stage = 0;
    for (const TutorialState state : {BEGIN, ADVANCING, WAIT_FOR_INPUT, COMPLETED, FAILED})
        ZorvathHandler::TutorialEventFunc("Rockets", "", stage++, state);
    EXPECT_EQ(Take({"name", "step"}), "Rockets,1;Rockets,4;Rockets,5;");
}

TEST_F(AnalyticsEventServiceTest, ASeasonsSummaryListsOnlyItemsWithAName) {
    for (const char* name : {"", "coins"})
        Service::SendSeasonContentSummaryItemsEvent(name, "hardCurrency", 50, "spring", 7, "123", "free");
    EXPECT_EQ(Take({"itemName", "itemCount", "source", "rewardTier", "summaryId", "subsource"}),
              "coins,50,spring,7,123,free;");
}

TEST_F(AnalyticsEventServiceTest, AnAttemptIsSentOnceWithWhatWasUsed) {
    store->UpdateBoost(2, 3, "");
    store->UpdatePowerup(2, 1, "");
    store->SetInfiniteEndTime("INFINITE_BOOST_END_TIME3", 10, "", "");
    Service::InitializeLevelAttempt(12, "hard", false, false, 9, 4, 500, 20, 5);
    // Two boosts go, yet boosterTNTUsed is 1, so it tells whether and not how many. The inventory
    // stays at the 3 held when the attempt began. Gaining a powerup is no use of it, so the column
    // sweep reports 0.
    store->UpdateBoost(2, -2, "");
    store->UpdatePowerup(2, -1, "");
    store->UpdatePowerup(3, 1, "");
    Service::UpdateLevelAttempt(true, 2);
    // Coins used are the balance at the start less the one at the end: 500 - 320 = 180.
    Service::FinalizeLevelAttempt("loss", 320);
    Service::SendLevelAttemptsEvent();
    // The second send must add nothing, as one record is expected for both calls.
    Service::SendLevelAttemptsEvent();
    EXPECT_EQ(
        Take({"outcome", "coinsUsed", "continueUsed", "movesLeft", "boosterTNTUsed", "boosterTNTInventory",
              "powerupRowSweepUsed", "powerupColumnSweepUsed", "infiniteBoosterRainbowActive",
              "winstreakTNTActive", "winstreakRainbowActive", "fullBoost"}),
        "loss,180,1,2,1,3,1,0,1,2,0,0;");

    store->isStreakLocked = true;
    // A retry keeps the difficulty and the 20 starting moves of the first attempt but starts its
    // usage afresh, so continueUsed is 0 again. Coins rise from 320 to 620 here, and a gain is
    // reported as 0 used, not as -300.
    Service::TryAgainLevelAttempt(7, 7, 320, 4);
    Service::FinalizeLevelAttempt("win", 620);
    Service::SendLevelAttemptsEvent();
    EXPECT_EQ(
        Take({"difficulty", "startingMoves", "coinsUsed", "continueUsed", "winstreakTNTActive", "fullBoost"}),
        "hard,20,0,0,0,1;");
}

TEST_F(AnalyticsEventServiceTest, CurrenciesAreNamedSplitAndCompleted) {
    // Brings the balance to exactly 2500, whatever the store began with. The coin event reports
    // 2.5 from there, not the 0 passed to it. Amounts are split into base and power of ten: 1500
    // is 1.5 and 3, 50 is 5 and 1.
    store->AddCoins("", 2500 - store->GetNumCoins(), "");
    Service::SendCurrencyEvent(1500, 0, RewardType::Coins, "a", "b");
    Service::SendSpendCurrencyEvent(50, 70, EventRewardType::GreenCash, "a", "b");
    EXPECT_EQ(
        Take({"currencyName", "amountBase", "amountExp", "currencyBalanceBase", "itemType", "direction"}),
        "coins,1.5,3,2.5,hardCurrency,1;cash,5,1,7,softCurrency,0;");

    Service::SendCurrencyEvent(30, 0, RewardType::InfiniteLives, "a", "b");
    Service::SendCurrencyEvent(1, 0, RewardType::SeasonPassCurrency, "a", "b");
    // An unknown name such as this one yields no record, while ALLPOWERUPS yields four, one for
    // each powerup.
    Service::SendCurrencyEvent(1, 0, "Sticker", "a", "b");
    Service::SendCurrencyEvent(1, 0, "ALLPOWERUPS", "a", "b");
    EXPECT_EQ(Take({"currencyName", "itemSubtype"}),
              "hearts,infinite;SeasonPassCurrency,;hammer,;columnSweep,;rowSweep,;shuffle,;");
}

TEST_F(AnalyticsEventServiceTest, TheOtherServicesWriteOnlyOnceTheyAreStarted) {
    // mkdtemp replaces the X's in place, so afterwards the string holds the name of the folder
    // that was really made.
    std::string folder = (std::filesystem::temp_directory_path() / "analytics-XXXXXX").string();
    Profile::SetFolder(mkdtemp(folder.data()));
    analyticsSettings->writeFile = true;
    const auto play = [](int level, bool isBonus) {
        AnalyticsManager::Instance()->SendLevelRetry("Match3", level);
        Service::InitializeLevelAttempt(level, "normal", isBonus, false, 0, 0, 0, 20, 5);
        Service::FinalizeLevelAttempt("win", 0);
        Service::SendLevelAttemptsEvent();
    };
    play(5, false);
    AnalyticsManager::Instance()->SendLevelStart("Match3", 1, 7);
    EXPECT_FALSE(PrivateFile::Exists(folder + "/analytics.log"));

    ProductAnalytics::SetCollectionEnabled(true);
    Attribution::Initialize();
    AnalyticsManager::Instance()->SendLevelStart("Match3", 1, 7);
    // Completions are named for levels 1 and 25 but not for 2 or 29, and the retry sent by each
    // play does not show up in the expected list at all.
    for (int level : {1, 2, 25, 29}) play(level, false);
    play(5, true);

    std::istringstream lines(PrivateFile::Read(folder + "/analytics.log").value());
    std::string events;
    for (std::string line; std::getline(lines, line);) events += Json::Parse(line)["event"].AsText() + " ";
    EXPECT_EQ(events, "session level_start level_1_complete level_25_complete LevelComplete ");
    std::filesystem::remove_all(folder);
}
