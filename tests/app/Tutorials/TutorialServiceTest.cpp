/*
 * Plays menu tutorials, either the game's own or small ones written by a test, and checks which of
 * them start, what their steps wait for and how they end when a control, canvas or connection is
 * lost. Tables are defined before the menu is entered; then script lines start a tutorial, obey
 * its steps and wait until it is learnt. Being over and being complete are separate states: one
 * that was interrupted must stop playing without being marked complete, so that it can come again.
 */
#include "app/Tutorials/TutorialService.h"

#include "app/Navigation/SeasonDialogs.h"
#include "app/Tutorials/TutorialCanvas.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Purchases/IAPDialogsController.h"
#include "engine/Assets/Assets.h"
#include "engine/Input/Input.h"
#include "engine/Journeys/Sight.h"
#include "engine/Store/DeviceStore.h"
#include "engine/UI/Widgets/ScrollView.h"
#include "player/Collection/CharacterResource.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Missions/DailyMissionsService.h"
#include "player/Seasons/SeasonPassProgressService.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "player/Signals/Command.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

class MenuTutorials : public GameFixture {
protected:
    // The only tutorials, "0", "1" and so on, for the home page; each has these further members.
    static void Define(const std::vector<std::string>& tutorials) {
        std::string names;
        for (size_t i = 0; i < tutorials.size(); i++) {
            const std::string id = std::to_string(i);
            // The members are pasted as raw JSON after the Id and a comma, so each entry needs at
            // least one member and no braces of its own.
            Assets::AddFile("tables/Lesson" + id + ".json",
                            R"({ "asset": "TutorialDefinition", "TriggerMenu": "HomePage", "Id": ")" + id +
                                "\", " + tutorials[i] + "}");
            // Builds a quoted list such as "Lesson0", "Lesson1"; only entries after the first
            // bring a comma.
            names += (i > 0 ? ", \"Lesson" : "\"Lesson") + id + "\"";
        }
        Assets::AddFile("tables/TutorialConfiguration.json", R"({ "TutorialDefinitions": [)" + names + "] }");
    }
    // Enters at level 7, the level against which the trigger levels in the tests are chosen.
    void Enter() {
        EnterMenu(game, 7);
        Play("tutorials");
    }
    static TutorialService& Tutorials() { return Container::App().Get<TutorialService>(); }

    // A single narrative step that waits for the player, for tests that need a tutorial to be
    // still playing when they interfere.
    const std::string words = R"("Steps": [{ "Type": "TutorialNarrativeDefinition" }])";
};

TEST_F(MenuTutorials, AllThatAreDuePlayInARow) {
    // None of these has steps, so one that starts is complete at once, and completion tells which
    // were started. At level 7 a trigger of 5 is due and 8 is not; a maximum of 7 still lets it
    // in, while 6 is already passed.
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
    // The index doubles as the Id, because Define numbers the tutorials in the order given.
    for (size_t i = 0; i < std::size(cases); i++)
        EXPECT_EQ(TutorialService::IsTutorialComplete(std::to_string(i)), cases[i].second) << cases[i].first;
}

TEST_F(MenuTutorials, AQueuedOneWaitsOverARestartAndLeavesNothingQueued) {
    const std::string id = TutorialIDs::TutorialMissionsCompleteTutorialId;
    EnterMenu(game, 1);
    Play("tutorials\ntap Tabs/Collection\nsteps 60");
    // Asked for twice on the Collection page, where it must wait and not start.
    Tutorials().AddManualTutorialToQueue(id);
    Tutorials().AddManualTutorialToQueue(id);
    EXPECT_FALSE(Tutorials().IsPlayingTutorial());
    // The queue has to outlive the kill: afterwards one obeyed step is enough to learn the
    // tutorial.
    Play("steps 90\nkill\nobey 1\nlearnt " + id);
    Tutorials().AddManualTutorialToQueue(id);
    // Nothing may be left from the doubled request, and asking for a tutorial that is already
    // complete must not queue it again.
    EXPECT_FALSE(Tutorials().IsTutorialQueued());
}

TEST_F(MenuTutorials, NothingWaitsForOneThatWasLearntOnAnotherComputer) {
    const std::string id = TutorialIDs::TutorialMissionsCompleteTutorialId;
    EnterMenu(game, 1);
    Play("tutorials\ntap Tabs/Collection\nsteps 60");
    Tutorials().AddManualTutorialToQueue(id);
    EXPECT_TRUE(Tutorials().IsTutorialQueued());
    // Marks it complete without playing it, as progress that arrives from elsewhere would. The
    // entry must then no longer count as queued, though nothing took it out by hand.
    TutorialService::SetTutorialComplete(id);
    EXPECT_FALSE(Tutorials().IsTutorialQueued());
}

TEST_F(MenuTutorials, OneThatLosesItsCanvasIsOverAndNotComplete) {
    Define({R"("TriggerLevel": 1, )" + words});
    Enter();
    ASSERT_TRUE(Tutorials().IsPlayingTutorial());
    // The canvas goes in the middle of the only step. Two steps later the tutorial must have
    // noticed and ended without counting as complete.
    World::Find<TutorialCanvas>()->Owner().Destroy();
    game.Steps(2);
    EXPECT_FALSE(Tutorials().IsPlayingTutorial());
    EXPECT_FALSE(TutorialService::IsTutorialComplete("0"));
}

TEST_F(MenuTutorials, OneThatLosesTheConnectionComesAgainWithIt) {
    // Two steps, so that obeying the first still leaves one for which the missing connection
    // matters.
    Define({R"("TriggerLevel": 1, "DisableWithoutConnection": true,
        "Steps": [{ "Type": "TutorialNarrativeDefinition" }, { "Type": "TutorialNarrativeDefinition" }])"});
    Enter();
    auto& server = *CloudServiceHandler::Instance();
    server.SetOnlineStatus(CloudServiceHandler::OnlineState::OFFLINE);
    Play("obey 1\nsteps 10");
    EXPECT_FALSE(Tutorials().IsPlayingTutorial());
    EXPECT_FALSE(TutorialService::IsTutorialComplete("0"));
    server.SetOnlineStatus(CloudServiceHandler::OnlineState::ONLINE);
    // Going to another page and back home gives it a new chance to start. Both steps have to be
    // obeyed again, so it begins anew and doesn't resume at the second.
    Play("tap Tabs/Collection\ntap Tabs/Home\nobey 2\nlearnt 0");
}

TEST_F(MenuTutorials, AControlThatIsMissingOrGoesAwayLocksNobodyIn) {
    // The three steps are a control that doesn't exist, one that does, and one that the test hides
    // while the guide points at it.
    Define({R"("TriggerLevel": 1, "Steps": [
        { "Type": "TutorialGuideDefinition", "Object": { "TutorialButtonId": "Nowhere" } },
        { "Type": "TutorialTriggerButtonDefinition", "Object": { "TutorialButtonId": "PostsTab" } },
        { "Type": "TutorialGuideDefinition", "Object": { "TutorialButtonId": "BrowseFeed" } }])"});
    game.Allow("TutorialButton is null after 2 seconds");
    Enter();
    // This guide belongs to the third step: the first has been given up after its two seconds and
    // the second has opened the Posts tab.
    game.Wait("MenuTutorial/Guide");
    game.Wait("TopPostsPage/Browse").SetActive(false);
    // The tutorial still gets to its end, and the tap on Home shows that the menu takes input
    // again.
    Play("learnt 0\ntap Tabs/Home");
}

TEST_F(MenuTutorials, AGuideUnderADialogGivesWayAndComesAgainAfterIt) {
    Define({R"("TriggerLevel": 1, "Steps": [
        { "Type": "TutorialGuideDefinition", "Object": { "TutorialButtonId": "Missions" } }])"});
    Play("player 20\nmenu\nseason\ntutorials\nwait MenuTutorial/Guide");
    // The dialog comes up over a guide that is already showing, which must then leave and not keep
    // pointing at a covered control.
    SeasonDialogs::Instance()->InstantiateSeasonPassIntroDialog();
    Play("gone MenuTutorial/Guide\nsteps 120");
    EXPECT_FALSE(Tutorials().IsPlayingTutorial());
    EXPECT_FALSE(TutorialService::IsTutorialComplete("0"));
    // Back closes the dialog, and the guide returns without being asked for; only now does obeying
    // it complete the tutorial.
    Play("key Back\nobey 1\nlearnt 0");
}

TEST_F(MenuTutorials, AControlOnAListStaysInReachOrItsGuideGivesWay) {
    const auto isInReach = [this] { return game.CanTap("Step#1/Free/Claim"); };
    Play("player 16\nmenu\nseason\nlesson TUTORIAL_SEASON_PASS\nobey 2\nwait MenuTutorial/Guide\nsteps 60");
    // The wheel and then a swipe try to scroll the control away, and the list must not let it out
    // of reach while the guide is on it.
    Input::FeedWheel({0, -20}, Sight::Middle(game.Wait("Step#1/Free/Claim")));
    Play("swipe Step#1/Free/Claim up\nsteps 60");
    EXPECT_TRUE(isInReach());
    // Setting the position directly gets around that hold and does move the control away. The
    // guide must then give way, and the swipe and the close that follow show that the page is free
    // again.
    game.Wait("SeasonPassPage/Area/Track").GetComponent<ScrollView>()->SetNormalizedPosition({});
    EXPECT_FALSE(isInReach());
    Play("gone MenuTutorial/Guide\nswipe SeasonPassPage/Area/Track down\ntap SeasonPassModal/Close");
}

TEST_F(MenuTutorials, AFingerThatSlipsOnItsControlPressesIt) {
    Play("player 3\nmenu\ntutorials\nobey 1");
    for (const char* control : {"Score", "RoadClaim"}) {
        Play("wait MenuTutorial/Guide\nsteps 60");
        const TutorialButton& target = *World::Find<TutorialGuideContainer>()->Target();
        EXPECT_EQ(target.TutorialId, control);
        const Vector2 place = target.OnScreen().Center();
        // The finger goes down in the middle of the control and lifts 40 to the right, which must
        // still count as a press. If it didn't, the guide for the next control would never come.
        game.DragBetween(place, place + Vector2(40, 0));
        game.Steps(20);
    }
    Play("learnt TUTORIAL_REWARD_ROAD_1");
}

TEST_F(MenuTutorials, AGestureUnderADialogGivesWay) {
    Play("player 25\nmenu\nseason\ntutorials\nobey 1\ntap MenuTutorial/Collect\nobey 2\nwait "
         "MenuTutorial/CraftDrag");
    // The same rule as for a guide, here for a step that asks for a drag instead of a tap.
    SeasonDialogs::Instance()->InstantiateSeasonPassIntroDialog();
    Play("gone MenuTutorial/CraftDrag");
}

TEST_F(MenuTutorials, HandAndDarkAreAwayWhileASnorbelIsHeld) {
    Define({R"("ForceDisable": true, "Steps": [
        { "Type": "TutorialSnorbFeedDragDefinition", "Object": { "TutorialButtonId": "EditorCards" } }])"});
    Play("player 20\nmenu\ntap Tabs/Posts\ntap Create\ntap Tabs/Snorbels\nlesson 0\nwait MenuTutorial/Drag");
    const Vector2 card = game.Reach("StripCard#1");
    Input::FeedTouch(0, TouchPhase::Began, card);
    game.Steps(1);
    // Each row holds the phase, the height above the card and whether the hand shows. Held far up
    // or brought back close to its place, the card keeps the hand away; letting go there places
    // nothing, so the hand returns to ask again.
    for (const auto& [phase, up, isShown] : {std::tuple(TouchPhase::Moved, 600.f, false),
                                             {TouchPhase::Moved, 40.f, false},
                                             {TouchPhase::Ended, 40.f, true}}) {
        Input::FeedTouch(0, phase, card + Vector2(0, up));
        game.Steps(15);
        EXPECT_EQ(game.Sees("MenuTutorial/Drag"), isShown) << up;
    }
    // Only a real placement completes the step.
    Play("place StripCard#1 0 0\nlearnt 0");
}

TEST_F(MenuTutorials, StepsOpenTheirScreens) {
    // ForceDisable keeps these from starting by themselves, while the lesson line starts one by
    // its Id all the same.
    Define({R"("ForceDisable": true, "Steps": [{ "Type": "TutorialSeasonPassOpenPurchasePopupDefinition" }])",
            R"("ForceDisable": true, "Steps": [{ "Type": "TutorialOpenProfilePopupDefinition" }])"});
    // The step is learnt as soon as the purchase screen has been opened; it doesn't wait for it to
    // be closed.
    Play("player 20\nmenu\nseason\nlesson 0\nlearnt 0\nwait PurchaseModal");
    Play("key Back\nkey Back\nlesson 1\nlearnt 1\nwait EditProfile/Save");
    // Opened by the tutorial, the profile has no Close button, so saving is the way out.
    EXPECT_FALSE(game.Sees("EditProfile/Close"));
    Play("tap EditProfile/Save\ngone EditProfile");
}

TEST_F(MenuTutorials, AStepThatOnlyWaitsLeavesTheMenuOpen) {
    Define({R"("TriggerLevel": 1, "Steps": [
        { "Type": "TutorialWaitForButtonDefinition", "Object": { "TutorialButtonId": "PostsTab" } }])"});
    Enter();
    // Neither another tab nor 300 steps may end the wait or block the menu; only the Posts tab
    // completes it.
    Play("tap Tabs/Collection\nsteps 300");
    EXPECT_TRUE(Tutorials().IsPlayingTutorial());
    Play("tap Tabs/Posts\nlearnt 0");
}

TEST_F(MenuTutorials, PimHasOtherWordsWhileNoDataIsCollected) {
    Define({R"("ForceDisable": true, "Steps": [{ "Type": "TutorialNarrativeOfflineAlternateDefinition",
        "Object": { "LocalizationKey": "Together", "OfflineLocalizationKey": "Alone" } }])"});
    Enter();
    Play("lesson 0\nwait =Together");
    IAPDialogsController::Instance()->QueueDialog(IAPPageType::NoInternet); // it lies over him
    // Once the dialog is gone the same words must still be there, and a single obeyed step must
    // end them.
    Play("tap PurchaseNoInternet/OK\nsteps 60\nwait =Together\nobey 1\ngone MenuTutorial/Narrative");
    // The other words depend on data collection being off, not on the connection: the dialog about
    // missing internet above left the usual ones in place.
    DataCollectionManager::SetDataCollectionEnabled(false);
    Play("lesson 0\nwait =Alone");
}

TEST_F(MenuTutorials, AMissionsStepPointsOnlyAtTheMissionThatItMeans) {
    // Makes a tutorial that opens the daily missions and then points at the claim button of the
    // one mission with the given task type.
    const auto step = [](const std::string& type) {
        return R"("ForceDisable": true, "Steps": [
            { "Type": "TutorialOpenPopupDefinition", "Object": { "TutorialPopups": "DailyMissions" } },
            { "Type": "TutorialDailyMissionTaskDefinition",
              "Object": { "TutorialButtonId": "MissionClaim", "TaskType": ")" +
               type + "\" } }]";
    };
    Define({step("PiecesMatched"), step("BeatLevels")});
    // The first lesson is learnt with no step obeyed, and the claim for BeatLevels stays, so the
    // guide didn't settle for another mission. The second takes one obeyed step, after which that
    // claim is gone.
    Play("player 12\nmenu\nmissions_reached\nlesson 0\nlearnt 0\nwait Missions/BeatLevels/Claim");
    Play("lesson 1\nobey 1\nlearnt 1\ngone Missions/BeatLevels/Claim");
}

TEST_F(MenuTutorials, ChecksAskForCashAndForTheStepOfThePass) {
    Assets::AddFile("tables/Remind.json",
                    R"({ "asset": "SeasonPassReminderRequirementCheckCommand", "PrizeIndices": [1, 2] })");
    // Runs a check by its table name. It is copied first, so the services are injected into the
    // copy and not into the loaded asset.
    const auto passes = [](const char* path) {
        const auto check = Assets::Copy(*Assets::Load<CommandWithBooleanResult>(path));
        Container::App().Inject(*check);
        return check->Execute();
    };
    Play("player 20\nmenu\nseason");

    const auto all = Service<ResourceService>().GetCharacters(CharacterSource::All);
    const auto wanted = std::ranges::find_if(all, &CharacterResource::IsBuyable);
    // The lines below dereference the result, so the test has to stop here if no character can be
    // bought.
    ASSERT_NE(wanted, all.end());
    Assets::AddFile("tables/Afford.json",
                    R"({ "asset": "CanAffordCharacterRequirementCheckCommand", "characterToFind": ")" +
                        (*wanted)->Name + "\" }");
    const int price = (*wanted)->SnorbBuckPrice;
    // Tries both sides of the limit: one less than the price must fail, and exactly the price must
    // pass.
    for (const int cash : {price - 1, price}) {
        DeviceStore::SetInt("NUM_GREEN_CASH", cash);
        EXPECT_EQ(passes("Afford"), cash == price);
    }

    auto& inventory = Service<InventoryService>();
    EXPECT_FALSE(passes("Remind"));
    const int season = Service<SeasonProgressService>().Current()->Index();
    // The reminder is wanted exactly at the threshold, so the currency is added one at a time; a
    // larger amount could jump past it and the loop would never end.
    while (!Service<SeasonPassProgressService>().IsExactlyAtMilestoneRewardThreshold(season, 2))
        inventory.AddSeasonPassCurrency(1);
    EXPECT_TRUE(passes("Remind"));
    Service<SeasonPassService>().PurchaseSeasonPassVip();
    // The currency hasn't changed since the reminder was due, so it is owning the pass that
    // silences it.
    EXPECT_FALSE(passes("Remind"));
}

TEST_F(MenuTutorials, WhoClaimsHisFirstMissionsAtOnceIsNotLedToThem) {
    Play("player 12\nmenu\ntutorials\nobey 2\nwait Missions");
    auto& missions = Service<DailyMissionsService>();
    // Walks a copy of the list, so a change that an increment makes to the service's own list
    // can't disturb the loop.
    for (const auto& mission : DailyMissionsService::Missions(missions.GetCurrentMissionList()))
        missions.IncrementDailyMission(mission->TaskType(), 1000);
    // Everything is claimed before the tutorial can point at it. After closing the dialog, 300
    // steps leave time for a needless guide to show itself, and none may be playing.
    Play("claim_missions\nobey 1\ntap Missions/Close\nsteps 300");
    EXPECT_FALSE(Tutorials().IsPlayingTutorial());
}
