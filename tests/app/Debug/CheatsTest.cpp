/*
 * Presses debug options by their labels, as a tester would, and compares what the game shows
 * before and after. The cheats have to be turned on before the menu is entered, which Enter does
 * in that order; a test that enters the menu without it finds no panel and an empty list of
 * options. Cheat goes through the play script, while Read asks the registered option directly, so
 * a check does not depend on the panel's own text.
 */
#include "app/Debug/Cheats/EventOptions.h"
#include "app/Debug/Cheats/LeaderboardOptions.h"
#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "engine/Platform/DebugPanel.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

namespace {

class CheatsTest : public GameFixture {
protected:
    void Enter() {
        Cheats::TurnOn();
        EnterMenu(game);
    }
    // The quotes keep a label with spaces together as one argument of the script.
    void Cheat(const std::string& label) { Play("cheat \"" + label + "\""); }
    // The label must name a registered option that has a read function, as neither is checked
    // here.
    static std::string Read(const std::string& label) { return DebugOptions::Find(label)->read(); }
};

TEST_F(CheatsTest, PlayersHaveNone) {
    EnterMenu(game);
    EXPECT_EQ(DebugPanel::Instance(), nullptr);
    EXPECT_TRUE(DebugOptions::All().empty());
}

TEST_F(CheatsTest, ActionsChangeWhatTheySay) {
    Enter();
    // Each row holds the action, the value to read and the expected change. The change is measured
    // against a fresh reading, so the player's starting balance does not matter. Adding 500 comes
    // before spending 100, so the spending is covered.
    const std::tuple<const char*, const char*, int> changes[] = {
        {"Add 500 Verozavoze", "Verozavoze (cash)", 500},
        {"Spend 100 Verozavoze", "Verozavoze (cash)", -100},
        {"Season Tokens +100", "Season Tokens", 100},
        {"Add 1 Key", "Keys", 1}};
    for (const auto& [action, value, change] : changes) {
        const int before = std::stoi(Read(value));
        Cheat(action);
        EXPECT_EQ(std::stoi(Read(value)), before + change) << action;
    }
    // The ten steps give the label time to follow the new number of lives.
    Play("cheat \"Set Lives to 1\"\nsteps 10\nexpect Lives/Label 1\n"
         "cheat \"Set Lives to Max\"\nsteps 10\nexpect Lives/Label 5");
    Cheat("Unlock All Characters");
    EXPECT_EQ(size_t(Service<InventoryService>().GetUniqueOwnedCharacterAmount()),
              Service<ResourceService>().GetCharacters(CharacterSource::All).size());

    {
        LogCapture log;
        // The capture has to exist before the script runs, since the rank is only seen as a logged
        // line. The score is sent first and given 60 steps, so that the list can contain it.
        Play("cheat \"Global score 100\"\nsteps 60\ncheat \"Global list\"\nsteps 60");
        EXPECT_TRUE(std::ranges::any_of(
            log.Lines(), [](const LogCapture::Line& line) { return line.text.starts_with("Rank: 1, "); }));
    }

    const CollectionEventOrganizer& event =
        *EventManager::Instance()->GetRunningCollectionEventOrganizers().at(0);
    Cheat("Almost finish collection event");
    // The cheat stops 10 short of the whole event: if all steps together need 300, the progress
    // must be 290.
    EXPECT_EQ(event.StepGoalProgress().TotalProgress(), event.GetTotalCumulativeStepProgressRequired() - 10);
    EXPECT_NE(EventOptions::SnorbEventData(), "");
    EXPECT_NE(EventOptions::LeaderboardModeData() + EventOptions::PendingEvents(), "");
}

TEST_F(CheatsTest, EveryOptionRuns) {
    Enter();
    for (const char* refusal : {"Last game progress data is null", "ad not", "eaderboard"})
        game.Allow(refusal);
    // These options are read but not run in the loop, because they lead away from the menu that
    // the other options need. All but EnterBonusLevel are run in RestartsLeadBackToTheMenu.
    const std::vector<std::string> leaving = {"Restart Game",  "Load Cloud Save", "Load startup scene",
                                              "Load art test", "Reset User",      "EnterBonusLevel"};
    for (const DebugOption& option : DebugOptions::All()) {
        SCOPED_TRACE(option.label);
        if (option.read) option.read();
        if (!option.run || std::ranges::count(leaving, option.label) > 0) continue;
        option.run();
        game.Steps(10);
    }
    // The array keeps the three tasks until none is running, so the test does not end in the
    // middle of a call.
    const Task<void> calls[] = {LeaderboardOptions::EventPlus("trial", 5),
                                LeaderboardOptions::EventList("trial"),
                                LeaderboardOptions::EventClaim("trial")};
    game.Until("the server has answered", [&] {
        return std::ranges::none_of(calls, [](const Task<void>& call) { return call.IsRunning(); });
    });
}

TEST_F(CheatsTest, RestartsLeadBackToTheMenu) {
    Enter();
    Cheat("Load art test");
    game.Wait("GemSet");
    for (const char* restart : {"Load startup scene", "Restart Game", "Load Cloud Save"}) {
        SCOPED_TRACE(restart);
        Cheat(restart);
        // Without these steps the wait could be met at once by the menu that is about to go.
        game.Steps(30);
        WaitForMenu(game);
        EXPECT_NE(DebugOptions::Find("Keys"), nullptr);
    }
    Cheat("Reset User");
    EXPECT_EQ(PKXProgressionHandler::Instance()->Match3LevelsCompleted(), 0);
}

}
