#include "app/Notifications/FirebaseMessagingHandler.h"
#include "app/Notifications/LocalNotificationService.h"
#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "engine/Time/Clock.h"
#include "local/Notifications/DesktopNotifications.h"
#include "local/Notifications/LocalPush.h"
#include "player/Events/EventHelper.h"
#include "player/Save/PKXProgressionHandler.h"
#include "server_client/Calls/NakamaFirebaseData.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

namespace {

class NotificationsTest : public GameFixture {
protected:
    static Local::DesktopNotifications& Device() { return *World::Find<Local::DesktopNotifications>(); }
    static Local::LocalPush& Push() { return *World::Find<Local::LocalPush>(); }

    // In how many minutes, by title.
    static std::multimap<std::string, int> Plan() {
        // A multimap, because a reminder that was planned twice has to show up twice; a plain map
        // would hide it.
        std::multimap<std::string, int> plan;
        for (const LocalNotification& reminder : Device().Pending()) {
            // A brace or a slash counts as a failure, for a placeholder such as {0} that was left
            // unfilled would otherwise reach the player.
            EXPECT_EQ((reminder.title + reminder.text).find_first_of("{/"), std::string::npos)
                << reminder.text;
            // Some steps pass between planning and reading, so 29.98 minutes must be rounded to 30
            // and not cut to 29.
            plan.emplace(reminder.title,
                         int(std::lround((reminder.fireTime - Clock::UtcNow()).TotalMinutes())));
        }
        return plan;
    }
};

}

TEST_F(NotificationsTest, ThePlanFollowsTheGameAndNeverStacks) {
    EnterMenu(game);
    game.Until("the season's reminders", [] { return Plan().contains("A Whole Day To Play!"); });
    // With no life missing there is nothing to announce. The same title has to be there once a
    // life has been taken.
    EXPECT_FALSE(Plan().contains("Ready to Play!"));
    PKXProgressionHandler::Instance()->UpdateLives(-1, "test");
    // The order matters: first the life goes, then the timer takes note of it, and then the plan
    // is made anew from both.
    NewLivesTimerManager::Instance()->UpdateState();
    LocalNotificationService::RefreshNotifications();
    game.Steps(2);

    const auto plan = Plan();
    const std::pair<const char*, int> expected[] = {{"Your Claw Machine is Rumbling!", 24 * 60},
                                                    {"Ready to Play!", 30},
                                                    {"New Day! New Goals!", 12 * 60},
                                                    {"Store Update!", 4 * 60}};
    for (const auto& [title, minutes] : expected) {
        // The plan was made on entering the menu and again by the refresh. A count of 2 would mean
        // that the second plan was laid on top of the first.
        ASSERT_EQ(plan.count(title), 1u) << title;
        EXPECT_EQ(plan.find(title)->second, minutes) << title;
    }
    ASSERT_TRUE(plan.contains("A Whole Day To Play!") && plan.contains("There's Still Time!"));
    // When these two come depends on the season, so just their distance is fixed: 20 hours, or
    // 1200 minutes.
    EXPECT_EQ(plan.find("There's Still Time!")->second - plan.find("A Whole Day To Play!")->second, 20 * 60);
}

// The week's event ends on Sunday at 20:00, the next one begins on Monday at 8:00. It is Thursday noon.
TEST_F(NotificationsTest, AnEventIsCalledAsInTheGameAndTheNextAnnouncedWhenItBegins) {
    EnterMenu(game, 40);
    game.Steps(600);
    const auto plan = Plan();
    std::string titles;
    for (const auto& [title, minutes] : plan) titles += title + "|";
    ASSERT_TRUE(plan.contains("Time to Snorb the Competition!")) << titles;
    // From Thursday noon to Monday noon would be four days; 8:00 is four hours less, which leaves
    // 3 days and 20 hours, or 5520 minutes.
    EXPECT_EQ(plan.find("Time to Snorb the Competition!")->second, (3 * 24 + 20) * 60);
    // Found by its ending, since the title begins with the name of the running event. That name is
    // compared below with the one the game itself shows.
    const auto ends =
        std::ranges::find_if(plan, [](const auto& one) { return one.first.ends_with("Event ends soon!"); });
    ASSERT_NE(ends, plan.end());
    EXPECT_EQ(
        ends->first,
        EventManager::FindOrganizer(EventHelper::CurrentEventId())->BaseEventData().EventTitleText().Text() +
            " Event ends soon!");
}

TEST_F(NotificationsTest, OnlyAPlayerWhoLooksElsewhereIsReminded) {
    EnterMenu(game, 2);
    game.Steps(600); // until the plan stands
    std::string shown;
    Device().Shown.Add([&](const LocalNotification& reminder) { shown += reminder.title; });
    // The first comes due within the 120 steps with focus, the second within the 120 steps without
    // it. The exact comparison at the end fails if the first is shown as well.
    LocalNotificationService::ScheduleNotification("playing", "", 1);
    LocalNotificationService::ScheduleNotification("away", "", 3);
    game.Steps(120);
    World::SetFocused(false);
    game.Steps(120);
    LocalNotificationService::ScheduleNotification("asleep", "", 3600);
    // The third reminder comes due during this sleep and must not appear in what was shown.
    game.Sleep(TimeSpan::FromHours(3));
    EXPECT_EQ(shown, "away");
}

TEST_F(NotificationsTest, SwitchingThemOffTakesAllBackAndLasts) {
    EnterMenu(game, 2);
    // One reminder stands here, so the empty plan at the end is owed to the switch.
    EXPECT_EQ(Plan().size(), 1u);
    LocalNotificationService::SetNotificationsEnabled(false);
    game.Steps(2);
    // The restart shows that the choice was stored and that a new start plans and subscribes
    // nothing.
    game.Restart();
    WaitForMenu(game);
    EXPECT_TRUE(Plan().empty());
    EXPECT_TRUE(Push().Topics().empty());
}

TEST_F(NotificationsTest, PushGivesTheServerATokenAndGoesOnAfterAFailedTopic) {
    game.Allow("test-250521");
    Local::localPushSettings->fails = {"test-250521"};
    EnterMenu(game, 2);
    game.Until("push", [] { return World::Find<FirebaseMessagingHandler>()->IsInitialized(); });
    // The failing topic is absent, while the others were still subscribed.
    EXPECT_EQ(Push().Topics(), (std::set<std::string>{"season-start", "new-top-post"}));

    const auto stored = QuorNakama::NakamaFirebaseData::GetFirebaseCloudMessagingData();
    game.Until("the server", [&] { return stored.IsCompleted(); });
    EXPECT_EQ(stored.Result().value().Token, Push().Token());

    LogCapture log;
    Push().Deliver("season-start", {.from = "us", .data = {{"a", "1"}}});
    // The message carries data but no notification, so nothing has to follow the last colon.
    EXPECT_TRUE(log.Has("Received a push message: From='us' 'a'='1' notification: "));
}
