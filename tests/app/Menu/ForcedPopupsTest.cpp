/*
 * Brings a player back to the menu again and again and compares the names of the popups that come
 * up by themselves, in their order. A test lays down its configuration and stored values, starts
 * the game with a script and reads the first batch with Sequence; Return then sets the levels won,
 * restarts and reads the next.
 */
#include "app/Menu/Popups/ForcedPopups.h"

#include "app/Boot/RestartHelper.h"
#include "app/Menu/PKXMainMenuMetaController.h"
#include "app/Shop/PreRegService.h"
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "engine/Assets/Assets.h"
#include "engine/Store/DeviceStore.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Events/EventHelper.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/SeasonProgressService.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

namespace {

// Of the season and the events there is no news, unless a test says so.
class Popups : public GameFixture {
protected:
    // The members are pasted in front of the toggles and have to bring their own trailing comma;
    // an empty string leaves the JSON valid.
    static void Configure(const std::string& members) {
        Assets::AddFile("remote/ForcedPopupConfig.json",
                        "{" + members + R"("_popupToggles": { "_seasonPassStarting": false,
            "_seasonPassReminder": false, "_newEventStarting": false, "_endlessDeals": false, "_timeOfDayAd": false } })");
    }
    // The names of those that come now, each of which is closed.
    std::string Sequence() {
        game.Until("the menu is up", [] { return PKXMainMenuMetaController::Instance() != nullptr; });
        std::string names;
        // There are 400 rounds in all, and a popup does not start the count anew. Each round takes
        // at most one dialog and then asks for the list afresh, since closing one may change it.
        for (int quiet = 0; quiet < 400; quiet++, game.Steps(1)) {
            for (BasePopupDialogController* dialog : World::FindAll<BasePopupDialogController>()) {
                if (!dialog->IsDialogShowing()) continue;
                // Without "Clone" in it, the name is taken whole. The space added here is why the
                // expected strings end in one.
                names += dialog->Name().substr(0, dialog->Name().find("Clone")) + " ";
                game.Steps(30);
                dialog->CloseDialog();
                break;
            }
        }
        return names;
    }
    // As from a level that leaves the player with so many won.
    void ComeBack(int levelsWon) {
        PKXProgressionHandler::Instance()->SetLevelsCompleted("Match3", levelsWon);
        AnalyticsEventService::InitializeLevelAttempt(levelsWon, "", false, false, 0, 0, 0, 0, 0, false);
        // The old menu has to be seen gone first; otherwise the wait for a menu would be met at
        // once by the one that is leaving.
        const Ref<PKXMainMenuMetaController> before = PKXMainMenuMetaController::Instance();
        RestartHelper::Restart();
        game.Until("the menu has gone", [&] { return before == nullptr; });
        game.Until("it is back", [] { return PKXMainMenuMetaController::Instance() != nullptr; });
    }
    std::string Return(int levelsWon) {
        ComeBack(levelsWon);
        return Sequence();
    }
};

}

TEST_F(Popups, NewsComeInTheirOrderAndKeepOffersAway) {
    Configure("");
    Assets::AddFile("remote/PlayerSurvey.json",
                    R"({ "_enabled": true, "_teaserLevelUnlock": 30, "_levelUnlock": 45,
        "_startTimeUTC": "01.01.2025 00:00:00", "_endTimeUTC": "01.01.2037 00:00:00" })");
    Play("player 40\npopups");
    EXPECT_EQ(Sequence(), "EventStart EarlyGift PlayerSurvey ");
    DeviceStore::SetInt(PreRegService::PreRegSaveKey, 1);
    // The survey's teaser is due from 30 levels and the survey itself from 45, so it comes at 40
    // and again here. The offer has to wait for the next return, which has no news.
    EXPECT_EQ(Return(45), "PlayerSurvey ");
    EXPECT_EQ(Return(46), "InitialOffer ");
    EXPECT_EQ(Return(47), "");
}

TEST_F(Popups, ASeasonsEndFollowsWhatWaitsInTheQueueAndTheEarlyGift) {
    Play("player 40\nseason\npopups\nsteps 2\nrestart 35d");
    EXPECT_EQ(Sequence(), "EventStart EarlyGift SeasonRewards ");
}

TEST_F(Popups, WithEverythingDueOneComesAtEachReturn) {
    Assets::AddFile("remote/ForcedPopupConfig.json", R"({ "_dailyGoalsMinDaysFromLastCompletion": 0 })");
    DeviceStore::SetInt(PreRegService::PreRegSaveKey, 1);
    Play("player 59\npopups\npass 5d"); // the endless deals run
    std::string order = Sequence();
    // Each return puts a bar before what it brings: 60 brings CollectionEvent, 61 EndlessDeals,
    // and so on to PassOffer at 65. 66 brings nothing, so the string ends with a bar.
    for (int levels = 60; levels < 67; levels++) {
        Play("lives 0");
        order += "| " + Return(levels);
        // Found by its path on the screen, as Sequence does not name it.
        if (game.Sees("SeasonPassModal/PurchaseModal")) order += "PassOffer ";
    }
    // Only the first of each is cut out, so a second one would fail the comparison.
    for (const std::string_view ofEvents : {"EventStart ", "ExplorersKit "}) { // they open their own
        if (const size_t at = order.find(ofEvents); at != order.npos) order.erase(at, ofEvents.size());
    }
    EXPECT_EQ(
        order,
        "SeasonIntro | CollectionEvent | EndlessDeals | InitialOffer | TimeOfDay | Missions | PassOffer | ");
}

TEST_F(Popups, WhatEndsSoonIsToldOnceAndTheLeaderboardWhenItOpens) {
    Assets::AddFile("remote/ForcedPopupConfig.json",
                    R"({ "_seasonPassEndReminderHoursBefore": 2400, "_tricklesLimitPerSession": 0 })");
    DeviceStore::SetInt(PreRegService::PreRegSaveKey, 1);
    Play("player 40\npopups");
    EXPECT_EQ(Sequence(), "EventStart "); // the season's reminder has no dialog, but takes its turn
    EXPECT_TRUE(Service<SeasonProgressService>().Current()->Progress._endReminderShown);
    EXPECT_EQ(Return(40), "SeasonIntro ");
    EXPECT_EQ(Return(40), "CollectionEvent ");
    EXPECT_EQ(Return(40), "");

    const int goal = EventHelper::GetCollectionEventOrganizer(EventHelper::CurrentEventId())
                         ->GetTotalCumulativeStepProgressRequired();
    // The first round stops one short of the goal and the second adds the missing 1: with a goal
    // of 500, 499 and then 1.
    for (const auto& [amount, popup] : {std::pair(goal - 1, "CollectionEvent "), {1, "EventLeaderboard "}}) {
        Play("collect " + std::to_string(amount) + "\nmenu");
        EXPECT_EQ(Return(40), popup);
        EXPECT_EQ(Return(40), "");
    }
}

TEST_F(Popups, AnOfferComesOnlyAfterALevelAndWithinItsLimits) {
    Configure(R"("_levelsBetweenTrickles": 26, )");
    Play("player 26\npopups");
    game.Allow(PopupProgress::PopupProgressKey);
    DeviceStore::SetText(PopupProgress::PopupProgressKey, "{ damaged");
    // The player has 26 levels already, but has not come from one, so no offer is due.
    EXPECT_EQ(Sequence(), "");
    EXPECT_EQ(Return(25), "");
    EXPECT_EQ(Return(26), "InitialOffer ");
    game.Restart(); // it has introduced itself
    WaitForMenu(game);
    EXPECT_EQ(Return(27).find("InitialOffer"), std::string::npos);
    // With this record gone, the missing offer at 28 cannot be put down to its having been shown
    // before.
    DeviceStore::Delete("ShownPromos");
    game.Restart(TimeSpan::FromDays(4)); // its time is over
    WaitForMenu(game);
    EXPECT_EQ(Return(28).find("InitialOffer"), std::string::npos);
}

TEST_F(Popups, GoOnWithoutTheirRecordAndWithoutTheOffer) {
    Assets::AddFile("remote/ForcedPopupConfig.json", "");
    Assets::AddFile("remote/Promo_InitialOffer.json", "{}");
    Play("player 24\npopups");
    // The names do not matter here; the call lets the popups come and closes them.
    Sequence();
    for (const int levels : {25, 26}) EXPECT_EQ(Return(levels).find("InitialOffer"), std::string::npos);
    game.Restart();
    Assets::AddFile("remote/Promo_InitialOffer.json", // for no time
                    R"({ "_promoID": "Promo_InitialOffer", "_timed": false })");
    WaitForMenu(game);
    for (const int levels : {27, 28}) EXPECT_EQ(Return(levels).find("InitialOffer"), std::string::npos);
    game.Tap("Play");
}
