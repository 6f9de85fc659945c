/*
 * Plays through a day of coin goals on a clock that the tests move, and checks a countdown label.
 * A newly made service stands for a restarted game and has to go on from what was saved, so
 * several of them share one store. Shares are judged by the coins they bring.
 */
#include "player/Missions/DailyCoinsService.h"

#include "app/Widgets/TimerText.h"
#include "common/Posts/PlacementData.h"
#include "engine/UI/Text.h"
#include "tests/common/Progression/ProgressionFixture.h"

using namespace Snorb;

namespace {

class DailyCoinsServiceTest : public ProgressionFixture {
protected:
    // Answers the coins that it brings.
    int Share(DailyCoinsService& goals, size_t characters) {
        PlacementData post;
        post.Characters.resize(characters);
        const int coins = store->GetNumCoins();
        goals.TryCompleteShareTask(post);
        return store->GetNumCoins() - coins;
    }
    LogCapture log;
};

}

TEST_F(DailyCoinsServiceTest, GoalsOpenOneAfterTheOtherAndPayOnceADay) {
    DailyCoinsService goals;
    TasksUpdatedArgs told;
    // Each notice replaces the one before, so the checks see the latest.
    DailyCoinsService::OnTasksUpdated().Add([&](const TasksUpdatedArgs& changes) { told = changes; });
    goals.UseMagnet();
    EXPECT_EQ(Share(goals, 3), 0);
    EXPECT_EQ(Share(goals, 1), 100);
    EXPECT_EQ(told.ShareTaskIndices, (std::vector{0, 1}));
    EXPECT_TRUE(told.WasUpdated(DailyTaskType::Magnet));

    SetMinutes(119);
    // The second goal opens about two hours after the first was done: minute 119 pays nothing,
    // minute 121 pays.
    DailyCoinsService restarted;
    EXPECT_EQ(Share(restarted, 3), 0);
    EXPECT_EQ(Share(restarted, 1), 0);
    restarted.ClickShareTask(0);
    EXPECT_TRUE(told.OpenPostEditor);
    EXPECT_EQ(restarted.GetTask(0)->Status(), DailyTaskStatus::PendingRewards);
    SetMinutes(121);
    EXPECT_EQ(Share(restarted, 3), 100);
    restarted.CheatSkipShareTaskTimer(2);
    EXPECT_EQ(Share(restarted, 9), 100);

    const int coins = store->GetNumCoins();
    restarted.UseMagnet();
    // Another service must know that the goal is done, so both uses together bring 200 once.
    DailyCoinsService().UseMagnet();
    EXPECT_EQ(store->GetNumCoins() - coins, 200);

    // Thirteen hours after noon is the next day, which a new service begins with no goal done.
    SetMinutes(13 * 60);
    EXPECT_EQ(restarted.CompletedGoals(), 4);
    EXPECT_EQ(DailyCoinsService().CompletedGoals(), 0);
}

TEST_F(DailyCoinsServiceTest, TheTimeLeftIsWrittenToTheMinute) {
    SceneObject* label = SceneObject::Create();
    const Text* text = label->AddComponent<Text>();
    label->AddComponent<TimerText>()->Init("in ", Noon.AddHours(26).UnixSeconds());
    // 26 hours less 120.5 minutes leave 23 hours and 59.5 minutes, and the half is cut off. Past
    // the end it stays at zero.
    for (const auto& [minutes, shown] :
         {std::pair(-1.0, "in 1d 2h"), {120.5, "in 23h 59m"}, {9999, "in 0h 0m"}}) {
        SetMinutes(minutes);
        World::Step();
        EXPECT_EQ(text->GetText(), shown);
    }
}
