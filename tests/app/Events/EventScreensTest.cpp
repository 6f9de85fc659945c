/*
 * Checks that what the event screens show agrees with what the event has counted, and that a
 * doubled level is counted twice and no more. The doubling tests finish a level, read its plain
 * count while the result is still open, and compare twice that count with the event's total once
 * the player is back at the menu. The others look at bars, rings, dialogs and buttons after a win,
 * a refused purchase or a missing advert. They share the running game, the device's store and the
 * settings given to it.
 */
#include "app/Adverts/EventProgressAdsService.h"
#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "common/Events/Rewards/EventRewardDialog.h"
#include "common/Events/Rewards/GiveReward.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Progression/StatDescriptions.h"
#include "engine/Assets/Assets.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"
#include "engine/UI/Text.h"
#include "player/Events/EventBonusHelper.h"
#include "player/Events/EventHelper.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

class EventScreens : public GameFixture {
protected:
    static CollectionEventOrganizer& Current() {
        // Looked up at each call, so it gives the organizer of the moment even after a kill has
        // rebuilt the events. An event must be running, as the result is not checked for null.
        return *EventHelper::GetCollectionEventOrganizer(EventHelper::CurrentEventId());
    }
    static int Collected() { return Current().StepGoalProgress().TotalProgress(); }
    static int CountOfLastLevel() {
        // Needs a finished level. Despite the method's name this is the count before doubling: the
        // tests below expect twice of it.
        return Current().CountWithModifier(*EventManager::Instance()->GetLastLevelEventProgress());
    }
};

TEST_F(EventScreens, OnlyAnAdvertThatIsWatchedToItsEndDoublesTheLevel) {
    Play("settings {\"local\": {\"adverts\": {\"outcome\": \"Unavailable\"}}}\n"
         "player 40\nmenu\ncollect 20\nmenu");
    // Reports three levels without playing them, so that the offer is due at the next real win.
    for (int win = 0; win < 3; win++) Service<EventProgressAdsService>().LevelCompleted();
    // The first try finds none, and asks for one.
    Play("tap Play\nwin\nwait AdvertOffer/Watch\nsteps 120\n"
         "settings {\"local\": {\"adverts\": {\"outcome\": \"Play\"}}}\n"
         "tap AdvertOffer/Watch\nwait NoAdvert\nsteps 120\n"
         "tap AdvertOffer/Watch\ntap HouseFilm/Skip\ngone HouseFilm");
    const int count = CountOfLastLevel();
    // An advert that was missing and one that was skipped lie behind us here, and the offer must
    // still show the single count.
    game.Expect("AdvertOffer/Amount", ToText(count));
    Play("steps 240\ntap AdvertOffer/Watch\ntap HouseFilm/Close\nwait AdvertOffer/Boosted");
    game.Expect("AdvertOffer/Amount", ToText(2 * count));
    game.Tap("LevelComplete/Continue");
    game.Expect("EventProgress", ToText(2 * count));
    WaitForMenu(game);
    // The 20 were collected beforehand and must not be doubled. A level of 5 would give 20 + 2 * 5
    // = 30.
    EXPECT_EQ(Collected(), 20 + 2 * count);
}

TEST_F(EventScreens, AWatchedAdvertStillDoublesTheLevelAfterASuddenEnd) {
    Play("player 40\nmenu\ncollect 20\nmenu");
    for (int win = 0; win < 3; win++) Service<EventProgressAdsService>().LevelCompleted();
    Play("tap Play\nwin\ntap AdvertOffer/Watch\ntap HouseFilm/Close\nwait AdvertOffer/Boosted");
    const int count = CountOfLastLevel();
    // The kill comes before Continue is tapped, so the doubled count must already have been stored
    // when the advert ended.
    Play("kill\nmenu");
    EXPECT_EQ(Collected(), 20 + 2 * count);
}

TEST_F(EventScreens, TheTagShowsWhileLevelsCountTwice) {
    Play("player 40\nmenu\ngone Double/Tag");
    // The doubling lasts 30 minutes, so the tag should show twenty-odd minutes after the first
    // level.
    GiveReward::Give(EventRewardParameter::Of(EventRewardType::x2Multiplier, 30), "", "", "");
    Play("tap Play\nwin\nwait LevelComplete/Continue");
    int count = CountOfLastLevel();
    Play("tap LevelComplete/Continue\nmenu\nexpect Double/Time 00:2*");
    // The last one is won in time, and its board comes to rest after it.
    Play("tap Play\nwin\npass 30m\nwait LevelComplete/Continue");
    // The second level was won before the time ran out, so both count twice, although the tag is
    // gone by the time the menu opens.
    count += CountOfLastLevel();
    Play("tap LevelComplete/Continue\nmenu\ngone Double/Tag");
    EXPECT_EQ(Collected(), 2 * count);
}

TEST_F(EventScreens, AFullWinStreakDoublesALevelOnce) {
    EnterMenu(game, 40);
    DeviceStore::SetInt(Common::StatDescriptions::BONUS_WIN_STREAK, EventBonusHelper::FullWinStreak);
    Play("tap Play\nwin\nwait LevelComplete/Continue");
    // Without an active bonus the rest would test nothing, so the test stops here.
    ASSERT_TRUE(EventBonusHelper::IsMultiplierActive());
    const int count = CountOfLastLevel();
    Play("tap LevelComplete/Continue\nmenu\nwait Double/Tag\ngone Double/Time");
    // Twice and not four times. The tag shows no time, as this doubling comes from the streak and
    // not from a clock.
    EXPECT_EQ(Collected(), 2 * count);
}

TEST_F(EventScreens, TheKitsBarCountsTheHaulOverTheScreenAndGoesBackToItsSlot) {
    // The full path in the second check tells that the bar hangs in its slot again after counting
    // up in front of the screen.
    Play("player 10\nmenu\nevent StonesBar\ntap Stones/Play\nwin\ntap LevelComplete/Continue\nexpect "
         "Haul/Amount 1\nmenu\n"
         "expect EventProgressBarParent/StonesBar/Amount 1/2\ntap StonesBar\nwait Stones");
}

TEST_F(EventScreens, TheLastWinFillsTheSuperDiscoRingAndIsCelebrated) {
    EnterMenu(game, 300);
    // Nine wins are stored, so the next one is the tenth and fills the ring.
    DeviceStore::SetInt(Common::StatDescriptions::SUPER_DISCO_BALL_NUM_WINS_TOWARD_ACTIVE_KEY, 9);
    Play("tap Play\nwin\ntap LevelComplete/Continue");
    game.Until("the celebration", [&] {
        // Other rewards of the win may come first, so whichever claim can be tapped is taken until
        // the celebration appears.
        for (const char* claim : {"RewardDialog/Claim", "ChestRewardDialog/Claim"}) {
            if (game.CanTap(claim)) game.Touch(claim);
        }
        return game.Sees("SuperDiscoActive");
    });
    // The loss ends the active ball, and the win after it starts a new count at 1/10.
    Play("menu\nexpect SuperDiscoIcon/Plate Active*\ntap Play\nlose\ntap TryAgain/TryAgain\n"
         "win\ntap LevelComplete/Continue\nmenu\nexpect SuperDiscoIcon/Plate 1/10");
}

TEST_F(EventScreens, TheSuperDiscoBallIsNotCelebratedOverWhatThePlayerHasOpened) {
    EnterMenu(game, 300);
    DeviceStore::SetInt(Common::StatDescriptions::SUPER_DISCO_BALL_NUM_WINS_TOWARD_ACTIVE_KEY, 9);
    // The player has opened the level panel by the time the ring is full. The plate must say so,
    // but 150 steps later no celebration may have come up.
    Play("tap Play\nwin\ntap LevelComplete/Continue\ntap RewardDialog/Claim\ntap LevelPanel/Play\n"
         "expect SuperDiscoIcon/Plate Active*\nsteps 150");
    EXPECT_FALSE(game.Sees("SuperDiscoActive"));
}

TEST_F(EventScreens, ABarPutsItsTimerRightAgain) {
    EnterMenu(game);
    // Puts a wrong text in place; only a timer that writes its label again will replace it.
    game.Wait("EventBar/Timer/Label").GetComponent<Text>()->SetText("stuck");
    game.Expect("EventBar/Timer", "3d *");
}

TEST_F(EventScreens, TheBarTellsTheLastRankUntilTheServerHasAnswered) {
    Play("player 40\nmenu\ncollect 2700\nmenu\nexpect RankBar/Rank/Value 7\ntap Play\nwin\n"
         "tap LevelComplete/Continue");
    // The rank is read straight after the win, before a fresh one need have arrived. The last
    // known rank should stand there, not a dash.
    EXPECT_NE(game.Wait("RankBar/Rank/Value").GetComponent<Text>()->GetText(), "-");
}

TEST_F(EventScreens, AChestShowsAllThatTheStepsOfAnEventPayAtOnce) {
    EnterMenu(game);
    for (const std::string event : {"Sprout", "Sunbeam", "Whirly"}) {
        EventRewardList rewards;
        for (const auto* step :
             Assets::Load<BaseEventDataAsset>("Events/Definitions/" + event)->BaseEventSteps())
            rewards.insert(rewards.end(), step->StepRewards.begin(), step->StepRewards.end());
        // The rewards of every step go into one dialog, and the callback takes whatever arguments
        // it is given and ignores them.
        EventDialogFactory::Instance()->CreateChestEventRewardDialog([](auto&&...) {}, rewards, {}, false,
                                                                     "CHEST", ChestRewardType::Gold, "");
        auto& dialog = *World::Find<ChestEventRewardDialog>();
        // Inactive icons are counted too, so one that is still hidden is not missed: one icon for
        // each reward.
        EXPECT_EQ(dialog.GetComponentsInChildren<BaseEventRewardIcon>(true).size(), rewards.size()) << event;
        dialog.CloseDialog();
        // Gives the closed dialog a step to go, so that the search in the next round finds the new
        // one.
        game.Steps(1);
    }
}

TEST_F(EventScreens, AButtonWorksAgainAfterTheStoreHasRefused) {
    game.Allow("[IAPManager]");
    game.AddSettings(R"({"local": {"store": {"outcome": "RefuseToStart"}}})");
    game.Pass(TimeSpan::FromDays(8));
    // The second tap on the same offer is the test: a button left locked by the refused purchase
    // could not be tapped.
    Play("player 40\nmenu\ntap PicnicIcon\ntap Offer1/Buy\nsteps 120\nkey Back\ntap Offer1/Buy");
}

TEST_F(EventScreens, AButtonSaysThatItsAdvertIsNotThere) {
    game.AddSettings(R"({"local": {"adverts": {"outcome": "Unavailable"}}})");
    game.Pass(TimeSpan::FromDays(12));
    // No advert was shown, so the count must stay at 0 of 8.
    Play("player 40\nmenu\ntap MatineeIcon\ntap Matinee/Play\nwait NoAdvert/Bubble\ngone NoAdvert\nexpect "
         "Matinee/Count 0/8");
}
