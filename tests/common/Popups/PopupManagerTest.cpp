/*
 * Feeds keys to the PopupManager and checks which popups open, in which order and when. A queued
 * popup writes its key into opened, and Run() steps the world and returns what has gathered since
 * the last call, so "ab" means a and then b. Scenes, menu, dialog table and ordering data are
 * files registered in memory. The tests of ordinary popups begin in the main menu, because a popup
 * added in a level is dropped; purchase popups are the exception. The last two tests check the
 * ordering data's day limit and the table's validation without a manager.
 */
#include "common/Popups/PopupManager.h"

#include "common/Loading/LoadingManager.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Popups/PopupDialogDictionaryDataAsset.h"
#include "common/Purchases/IAPDialogsController.h"
#include "common/Time/TimeSync.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/Time/Clock.h"
#include "tests/common/Menu/TestMenu.h"
#include "tests/common/TutorialKit/TestTutorials.h"

#include <gtest/gtest.h>

using namespace Common;

namespace {

// A main menu, a level, and a queue whose popups write their keys down when they open.
class PopupManagerTest : public testing::Test {
protected:
    PopupManagerTest() {
        // A minute before 7:00, when the day of the popups ends unless the ordering data says
        // otherwise.
        Clock::DriveBySteps({2025, 6, 3, 6, 59});
        Assets::AddFile("scenes/MainMenuScene.json", std::string(R"({ "objects": [)") + TestMenu + "] }");
        Assets::AddFile("scenes/Match3.json", R"({ "objects": [] })");
        Assets::AddFile("scenes/Start.json", R"({ "objects": [
            { "name": "Loader", "components": { "LoadingManager": { "_gameModeScenes": ["Match3"] } } },
            { "name": "Popups", "components": { "TimeSync": {}, "PopupManager": { "_eventDialogDictionary": "Keys" } } } ] })");
        Assets::AddFile("tables/Keys.json",
                        R"({ "asset": "PopupDialogDictionaryDataAsset", "_popupDialogDictionary": [
            { "DialogName": "a" }, { "DialogName": "b" }, { "DialogName": "c" }, { "DialogName": "d" }, { "DialogName": "unordered" }] })");
        // Popups can be cut off at c once two have been shown.
        SetOrder(R"("PopupCutoffs": ["c"], "MinPopupsForCutoff": 2)");
        Scenes::Load("Start", LoadMode::Single);
        World::Steps(2);
    }
    // The text in more follows a comma, so it has to hold at least one field.
    static void SetOrder(const std::string& more) {
        Assets::AddFile("remote/POPUP_ORDERING_DATA.json",
                        R"({ "PopupKeysInOrder": ["a", "b", "c", "d"], )" + more + "}");
    }
    static PopupManager& Popups() { return *PopupManager::Instance(); }
    void GoTo(const char* scene) {
        LoadingManager::Instance()->LoadScene(scene, LoadMode::Single, scene, false);
        World::Steps(5);
    }
    // Into the menu, past the start delay.
    void Visit() {
        GoTo("MainMenuScene");
        Popups().ShowQueuedPopups();
        World::Steps(70);
    }
    // Asks for a popup as the game would: force lets it go without waiting for
    // DoneAddingEventPopups(), over lets it open above another popup, and can answers whether it
    // may open at all. Opening only writes the key down; a test that needs a popup to stand open
    // says so with MarkPopupOpened().
    void Add(const std::string& key, bool force = true, bool over = true, bool can = true) {
        Popups().AddPopupToQueue(key, [can] { return can; }, [this, key] { opened += key; }, over, force);
    }
    std::string Run(int steps = 10) {
        World::Steps(steps);
        return std::exchange(opened, {});
    }

    LogCapture log;
    std::string opened;
};

}

TEST_F(PopupManagerTest, OneAFrameInTheirOrder) {
    Visit();
    Add("d");
    Add("b", false); // waits for the live events
    Add("a", true, true, false);
    Add("c");
    Add("unknown");
    Add("unordered");
    // In the order a, b, c, d the first two are held up, a by its own refusal and b by the live
    // events, so c leads and d follows a frame later.
    EXPECT_EQ(Run(1), "c");
    EXPECT_EQ(Run(1), "d");
    EXPECT_EQ(Run(), "");
    EXPECT_FALSE(Popups().HasQueuedPopup("a")); // it could not open
    EXPECT_FALSE(Popups().HasQueuedPopup("unknown"));
    Popups().DoneAddingEventPopups();
    EXPECT_EQ(Run(), "b");
    EXPECT_TRUE(log.Has("<color=#E000E0>[PopupManager] </color>Showing: b, popups shown this round: 3"));
    // A key that is in the table but has no place in the order stays queued, while one that the
    // table does not know is dropped.
    EXPECT_TRUE(Popups().HasQueuedPopup("unordered"));
    EXPECT_EQ(Popups().GetStatus(), "[PopupManager] True, 0, True, True, True, False, False");
}

TEST_F(PopupManagerTest, NothingOpensAtTheWrongMoment) {
    GoTo("MainMenuScene");
    Popups().ShowQueuedPopups();
    Add("a");
    EXPECT_EQ(Run(30), ""); // the player looks round first
    EXPECT_EQ(Run(40), "a");

    MainMenuInputController::Instance()->GoToPageImmediate(0);
    Add("a");
    EXPECT_EQ(Run(), "");
    MainMenuInputController::Instance()->GoToHomePageImmediate();
    EXPECT_EQ(Run(), "a");

    Add("a");
    TutorialManager& tutorials = MakeTutorials("{}");
    tutorials.Load("Lesson", true);
    EXPECT_EQ(Run(), "");
    tutorials.ExitFromFailure();
    EXPECT_EQ(Run(), "a");

    Popups().MarkPopupOpened();
    Add("a", true, false);
    Add("b"); // could, but the one before it blocks the way
    EXPECT_EQ(Run(), "");
    Popups().MarkPopupClosed("x");
    EXPECT_EQ(Run(1), ""); // whoever closed it may be about to open his next
    // Opened within the one frame of grace after the closing, so the queue goes on waiting for
    // this one too.
    Popups().MarkPopupOpened();
    EXPECT_EQ(Run(), "");
    Popups().MarkPopupClosed("x");
    EXPECT_EQ(Run(), "ab");
}

TEST_F(PopupManagerTest, LessImportantOnesWaitForTheNextVisit) {
    Visit();
    for (const char* key : {"a", "b", "c", "d"}) Add(key);
    // Two have been shown when c comes up, so the cut-off applies, and c and d wait.
    EXPECT_EQ(Run(), "ab");
    EXPECT_TRUE(Popups().HasHitCutoffIndex());
    GoTo("Match3");
    Add("a"); // dropped: it belongs to no visit
    World::Steps(30);
    Visit();
    for (const char* key : {"b", "c", "d"}) Add(key);
    EXPECT_EQ(Run(), "bcd"); // past the last cut-off there is none
    // One second past the end of the day on which the test began. The new day brings the cut-off
    // at c back, so a and b open below and c waits again.
    Clock::SetUtcNow({2025, 6, 3, 7, 0, 1});
    GoTo("Match3");
    Clock::Advance(3600); // the popups' new day
    Visit();
    for (const char* key : {"a", "b", "c"}) Add(key);
    EXPECT_EQ(Run(), "ab");
}

TEST_F(PopupManagerTest, TheSameKeyTwice) {
    Visit();
    // Away from the home page the queue holds still, so the second request for a meets the first
    // one still waiting.
    MainMenuInputController::Instance()->GoToPageImmediate(0);
    Add("a");
    // Without a last argument the first request for a key wins, while the false further down lets
    // the newcomer replace it. An empty condition does not stop a popup from opening, as the 7 of
    // b shows.
    Popups().AddPopupToQueue("a", {}, [this] { opened += "second"; }, true, true);
    Popups().AddRewardPopupToQueue(
        "b", {}, [this](const auto& rewards) { opened += std::to_string(rewards[0].RewardQuantity); },
        {{.RewardQuantity = 7}}, true);
    MainMenuInputController::Instance()->GoToHomePageImmediate();
    EXPECT_EQ(Run(), "a7");
    MainMenuInputController::Instance()->GoToPageImmediate(0);
    Add("a");
    Popups().AddPopupToQueue("a", {}, [this] { opened += "second"; }, true, true, false);
    EXPECT_TRUE(log.Has("<color=#E000E0>[PopupManager] </color>Overwrote existing: a"));
    MainMenuInputController::Instance()->GoToHomePageImmediate();
    EXPECT_EQ(Run(), "second");
}

TEST_F(PopupManagerTest, PurchasesSpeakInTheirOrderInLevelsToo) {
    Instantiate(*Assets::Template("Boot/Purchases"));
    // Purchase dialogs write nothing into opened, so the log has to tell which page was shown.
    const auto wasShown = [&](const char* page) {
        return log.Has(Format("{0}Showing IAP Popup: {1}", PopupManager::LOG_CODE, page));
    };
    GoTo("Match3");
    Popups().MarkPopupOpened();
    Popups().AddIAPPopupToQueue(IAPPageType::Success);
    Run();
    EXPECT_FALSE(wasShown("Success")); // he is busy
    // Nothing has closed the open popup, yet the failed purchase sets the queue going, and the
    // Success that was queued before it goes out first, one a frame.
    Popups().AddIAPPopupToQueue(IAPPageType::Failed);
    Run(1);
    EXPECT_TRUE(wasShown("Success") && !wasShown("Failed"));
    Run(1);
    EXPECT_TRUE(wasShown("Failed"));
    IAPDialogsController::Instance()->CloseAllDialogs();
    Popups().AddIAPPopupToQueue(IAPPageType::Success);
    Run();
    Popups().MarkPopupClosed("");
    Run();
    EXPECT_TRUE(Popups().IsPopupOpen());
}

TEST(PopupOrderingData, TheDayEndsAtItsTime) {
    PopupOrderingData order;
    // At 6:59 the end of the day is still to come today; a second after 7:00 the next one is
    // tomorrow's.
    EXPECT_EQ(order.GetNextDayRolloverTimeFormatted({2025, 6, 3, 6, 59}), DateTime(2025, 6, 3, 7));
    EXPECT_EQ(order.GetNextDayRolloverTimeFormatted({2025, 6, 3, 7, 0, 1}), DateTime(2025, 6, 4, 7));
    order.DayRolloverTime = "11:30 PM";
    EXPECT_EQ(order.GetNextDayRolloverTimeFormatted({2025, 12, 31, 23, 45}), DateTime(2026, 1, 1, 23, 30));
}

TEST(PopupDialogDictionary, TellsItsAuthorsWhatIsWrong) {
    const auto validate = [](const char* entries) {
        // A new name for each call, so that no table loaded earlier is found in its place.
        static int number = 0;
        const std::string name = "Dialogs" + std::to_string(number++);
        Assets::AddFile("tables/" + name + ".json",
                        R"({ "asset": "PopupDialogDictionaryDataAsset", "_popupDialogDictionary": [)" +
                            std::string(entries) + "] }");
        std::string report = Assets::Load<PopupDialogDictionaryDataAsset>(name)->Validate();
        // The report carries the asset's name, which changes with the number, so D takes its place
        // in the expected texts.
        for (size_t at; (at = report.find(name)) != report.npos;) report.replace(at, name.size(), "D");
        return report;
    };
    EXPECT_EQ(validate(R"({ "DialogName": "a", "Dialog": "template:Dialogs/Message" })"),
              "Dictionary is valid!");
    EXPECT_EQ(validate(R"({ "DialogName": "" })"),
              "[D] The Dialog Name at Element 0 is blank!\n[D] The Dialog at Element 0 is empty!");
    // Elements 0 and 2 name no dialog. Two missing dialogs count as identical, and the report then
    // says so instead of calling them empty.
    EXPECT_EQ(
        validate(
            R"({ "DialogName": "a" }, { "DialogName": "a", "Dialog": "template:Dialogs/Message" }, { "DialogName": "b" })"),
        "[D] The Dialog Names at Element 0 and Element 1 are identical, this is not allowed!\n"
        "[D] The Dialogs at Element 0 and Element 2 are identical, this is not allowed!");
}
