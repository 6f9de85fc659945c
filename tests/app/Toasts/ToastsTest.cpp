/*
 * Checks when toasts for words, points and missions appear, join, wait and give way to other
 * things on screen. The tests either hand a toast to the service or change the score or mission
 * behind it, then step frames. Most look twice, first that nothing shows too early and then that
 * it does come, because a toast that was lost would pass the first check alone.
 */
#include "app/Toasts/DailyMissionToast.h"
#include "app/Toasts/ToastService.h"
#include "engine/Assets/ObjectLoader.h"
#include "engine/Store/DeviceStore.h"
#include "player/Claw/ClawMachineService.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/Missions/DailyMissionsService.h"
#include "player/RewardRoad/RewardRoadService.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;
using Toasts = GameFixture;

TEST_F(Toasts, WaitForTheMenuAndComeOneByOne) {
    Play("player 0\nlevel");
    for (const char* words : {"one", "two"}) Service<ToastService>().ShowToast(words);
    // Even 300 steps inside a level must not bring out a toast; both are kept until the level is
    // left, and then come in the order given.
    game.Steps(300);
    EXPECT_FALSE(game.Sees("TextToast/Message"));
    Play(R"(
        win
        tap LevelComplete/Continue
        expect TextToast/Message one
        expect TextToast/Message two
        gone TextToast/Message)");
}

TEST_F(Toasts, PointsThatComeTogetherMakeOneThatKnowsWhenARewardIsReached) {
    EnterMenu(game, 20);
    const int next = Service<RewardRoadService>().GetReward(5)->CurrencyRequired;
    // Starting 9 short, 5 and 3 points add up to 8 and end at next - 1, so the toast must not
    // offer a claim. The single point added later reaches the reward exactly.
    DeviceStore::SetInt("CollectionScore", next - 9);
    for (const int points : {5, 3}) {
        Service<CollectionScoreService>().AddCollectionScore(points);
        game.Steps(30);
    }
    game.Expect("ScoreToast/Change", "+8");
    game.Expect("ScoreToast/Bar", std::to_string(next - 1));
    game.Until("it has gone without a claim", [&] {
        EXPECT_FALSE(game.Sees("ScoreToast/Claim"));
        return !game.Sees("ScoreToast/Bar");
    });
    Service<CollectionScoreService>().AddCollectionScore(1);
    game.Wait("ScoreToast/Claim");
}

TEST_F(Toasts, PointsThatMustWaitMakeOneToastThatPromisesNothingClaimed) {
    EnterMenu(game, 60);
    RewardRoadService& road = Service<RewardRoadService>();
    // 5 short of the first reward, so the first points already reach it while the open settings
    // hold the toast back.
    DeviceStore::SetInt("CollectionScore", road.GetReward(1)->CurrencyRequired - 5);
    game.Tap("TopBar/Settings");
    for (const int points : {5, 3}) {
        Service<CollectionScoreService>().AddCollectionScore(points);
        game.Steps(90);
    }
    // Claimed while the toast still waits. When it shows at last, it must judge the reward anew
    // and offer no claim.
    EXPECT_TRUE(road.ClaimReward(1));
    game.Tap("SettingsDialog/Close");
    game.Expect("ScoreToast/Change", "+8");
    game.Until("it has gone", [&] {
        EXPECT_FALSE(game.Sees("ScoreToast/Claim"));
        return World::Find<CollectionScoreToast>() == nullptr;
    });
}

TEST_F(Toasts, AMissionThatAdvancesIsShownAndMovesUpItsList) {
    EnterMenu(game);
    DailyMissionsService& missions = Service<DailyMissionsService>();
    const DailyMission &first = *missions.GetCurrentMissionList().front(),
                       &last = *missions.GetCurrentMissionList().back();
    // The template is written here so that the list holds just these two missions, with the last
    // one starting below the first.
    const std::unique_ptr<SceneObject> source(ObjectLoader::ReadTemplate(
        R"({ "template": "Examples/MissionsList", "set": { "_dailyMissionTaskTypesToShow": [")" +
            ToText(first.TaskType()) + R"(", ")" + ToText(last.TaskType()) + R"("] } })",
        "test"));
    Instantiate(*source, {.parent = World::FindObject("Flights")});
    game.Expect("Missions/Mission#1/Description", first.TaskDescription());

    // Adding the full step count completes the mission, so its bar reads full and it takes the top
    // row from the first.
    missions.IncrementDailyMission(last.TaskType(), last.TaskData().stepCount);
    game.Expect("MissionToast/Bar", Format("{0}/{0}", last.TaskData().stepCount));
    game.Expect("Missions/Mission#1/Description", last.TaskDescription());
}

TEST_F(Toasts, MissionsAreNewsAndOfOneOnlyTheNewestWaits) {
    EnterMenu(game, 60);
    DailyMissionsService::Missions missions = Service<DailyMissionsService>().GetCurrentMissionList();
    // The list is a copy, so the service keeps all its missions. Those with a single step go,
    // because the second one left has to advance twice and show 2 on its bar.
    std::erase_if(missions, [](const auto& mission) { return mission->TaskData().stepCount < 2; });
    game.Tap("Tabs/Shop");
    // Three calls for two missions: the second news of mission 1 must replace the one still
    // waiting, which leaves two toasts.
    for (const size_t index : {0, 1, 1}) {
        missions[index]->IncrementStep(1);
        Service<ToastService>().ShowToast(*missions[index]);
    }
    game.Steps(60);
    EXPECT_FALSE(game.Sees("MissionToast/Description"));
    EXPECT_EQ(World::FindAll<DailyMissionToast>().size(), 2u);
    game.Tap("Tabs/Home");
    for (const size_t index : {0, 1})
        game.Expect("MissionToast/Description", missions[index]->TaskDescription());
    game.Expect("MissionToast/Bar", Format("2/{0}", missions[1]->TaskData().stepCount));
    Play("tap Tabs/Shop\nsteps 20");
    EXPECT_TRUE(game.Sees("MissionToast/Description")); // it stays as he turns the page
}

TEST_F(Toasts, MissionsAreToldOnceNoPopupIsLeft) {
    Play("player 40\npopups\nwait EventStart/Close");
    Service<ToastService>().ShowToast(*Service<DailyMissionsService>().GetCurrentMissionList().front());
    game.Tap("EventStart/Close");
    // Between one popup closing and the next one opening there is a moment with none on screen,
    // and the toast must not slip into it.
    game.Until("the next one has come", [&] {
        EXPECT_FALSE(game.Sees("MissionToast/Description"));
        return game.Sees("EarlyGift/Close");
    });
    game.Tap("EarlyGift/Close");
    game.Wait("MissionToast/Description");
}

TEST_F(Toasts, MissionsWaitForAPullAndForTheMachineOfANewArea) {
    Play("player 31\nstars 1\nclaw");
    const DailyMission& mission = *Service<DailyMissionsService>().GetCurrentMissionList().front();
    // Queues a toast and makes sure that it is still held back 60 steps later; what releases it
    // differs between the two calls.
    const auto showLate = [&] {
        Service<ToastService>().ShowToast(mission);
        game.Steps(60);
        EXPECT_FALSE(game.Sees("MissionToast/Description"));
    };
    showLate();
    // The pull releases the mission toast. The score toast is waited out as well, so that it can't
    // be what delays the second round.
    Play("pull\nwait MissionToast/Description\nwait ScoreToast/Bar\ngone ScoreToast/Bar");
    Service<ClawMachineService>().CompleteArea();
    game.Steps(1);
    showLate();
    // No pull this time: the toast comes by itself once the new area's machine is ready.
    game.Wait("MissionToast/Description");
}
