#include "app/Tutorials/TutorialService.h"

#include "app/Tutorials/TutorialCanvas.h"
#include "engine/Assets/Assets.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

class MenuTutorials : public GameFixture {
protected:
    // The only tutorials, "0", "1" and so on, for the home page; each has these further members.
    static void Define(const std::vector<std::string>& tutorials) {
        std::string names;
        for (size_t i = 0; i < tutorials.size(); i++) {
            const std::string id = std::to_string(i);
            Assets::AddFile("tables/Lesson" + id + ".json",
                            R"({ "asset": "TutorialDefinition", "TriggerMenu": "HomePage", "Id": ")" + id +
                                "\", " + tutorials[i] + "}");
            names += (i > 0 ? ", \"Lesson" : "\"Lesson") + id + "\"";
        }
        Assets::AddFile("tables/TutorialConfiguration.json", R"({ "TutorialDefinitions": [)" + names + "] }");
    }
    void Enter() {
        EnterMenu(game, 7);
        Play("tutorials");
    }
    static TutorialService& Tutorials() { return Container::App().Get<TutorialService>(); }

    const std::string words = R"("Steps": [{ "Type": "TutorialNarrativeDefinition" }])";
};

TEST_F(MenuTutorials, AllThatAreDuePlayInARow) {
    const std::pair<std::string, bool> cases[] = {
        {R"("TriggerLevel": 5)", true},
        {R"("TriggerLevel": 8)", false},
        {R"("TriggerLevel": 5, "MaxTriggerLevel": 7)", true},
        {R"("TriggerLevel": 5, "MaxTriggerLevel": 6)", false},
        {R"("TriggerLevel": 1, "ManuallyTriggered": true)", false},
        {R"("TriggerLevel": 1, "ForceDisable": true)", false},
        {R"("TriggerLevel": 1, "TutorialCheckPath": "Tutorials/Checks/FeedSeen")", false},
        {R"("TriggerLevel": 1, "TutorialCheckPath": "Tutorials/Checks/NoMediumPim")", true},
    };
    std::vector<std::string> tutorials;
    for (const auto& [members, isDue] : cases) tutorials.push_back(members);
    Define(tutorials);
    Enter();
    for (size_t i = 0; i < std::size(cases); i++)
        EXPECT_EQ(TutorialService::IsTutorialComplete(std::to_string(i)), cases[i].second) << cases[i].first;
}

TEST_F(MenuTutorials, AQueuedOneWaitsOverARestartAndLeavesNothingQueued) {
    const std::string id = TutorialIDs::TutorialMissionsCompleteTutorialId;
    EnterMenu(game, 1);
    Play("tutorials\ntap Tabs/Collection\nsteps 60");
    Tutorials().AddManualTutorialToQueue(id);
    Tutorials().AddManualTutorialToQueue(id);
    EXPECT_FALSE(Tutorials().IsPlayingTutorial());
    Play("steps 90\nkill\nobey 1\nlearnt " + id);
    Tutorials().AddManualTutorialToQueue(id);
    EXPECT_FALSE(Tutorials().IsTutorialQueued());
}

TEST_F(MenuTutorials, OneThatLosesItsCanvasIsOverAndNotComplete) {
    Define({R"("TriggerLevel": 1, )" + words});
    Enter();
    ASSERT_TRUE(Tutorials().IsPlayingTutorial());
    World::Find<TutorialCanvas>()->Owner().Destroy();
    game.Steps(2);
    EXPECT_FALSE(Tutorials().IsPlayingTutorial());
    EXPECT_FALSE(TutorialService::IsTutorialComplete("0"));
}

TEST_F(MenuTutorials, AControlThatIsMissingOrGoesAwayLocksNobodyIn) {
    Define({R"("TriggerLevel": 1, "Steps": [
        { "Type": "TutorialGuideDefinition", "Object": { "TutorialButtonId": "Nowhere" } },
        { "Type": "TutorialTriggerButtonDefinition", "Object": { "TutorialButtonId": "PostsTab" } },
        { "Type": "TutorialGuideDefinition", "Object": { "TutorialButtonId": "BrowseFeed" } }])"});
    game.Allow("TutorialButton is null after 2 seconds");
    Enter();
    game.Wait("MenuTutorial/Guide");
    game.Wait("TopPostsPage/Browse").SetActive(false);
    Play("learnt 0\ntap Tabs/Home");
}
