/*
 * Plays the game's adverts with films of its own and checks who is offered one, when it comes,
 * what it pays and how often. The usual path is to wait until films are loaded, ask for an advert
 * or a break, close or skip the film by script, and compare coins, callbacks and the names that
 * were paid. The settings of the house adverts decide whether a film is there, fails or pays late,
 * and they have to be set before the film they are meant for. Further tests cover stretches of the
 * day, boosts of events, the kit's own break handler and a film in a minimised window.
 */
#include "app/Adverts/AdBreakService.h"
#include "app/Adverts/AdService.h"
#include "app/Adverts/EventProgressAdsService.h"
#include "app/Adverts/TimeOfDayAdsService.h"
#include "common/Adverts/AdsProviderBase.h"
#include "common/Analytics/AnalyticsServices.h"
#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/Collection/EventProgressAdReward.h"
#include "common/Events/EventManager.h"
#include "common/Rewards/EventRewardParameter.h"
#include "common/Spare/Parts/AdbreakHandler.h"
#include "engine/App/App.h"
#include "engine/Assets/Assets.h"
#include "engine/Scene/World.h"
#include "engine/Store/PrivateFile.h"
#include "engine/Time/Clock.h"
#include "engine/Time/TimeZone.h"
#include "engine/View/Drawing.h"
#include "local/Adverts/HouseAdverts.h"
#include "match3/EndGame/States/ShowContinueDialogEndGameState.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Events/EventBonusHelper.h"
#include "player/Events/EventHelper.h"
#include "player/Inventory/InventoryService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Shop/PromoService.h"
#include "tests/app/GameFixture.h"

#include <SDL2/SDL.h>
#include <fstream>
#include <thread>

using namespace Snorb;
using Local::houseAdvertSettings;
using Outcome = Local::HouseAdvertSettings::Outcome;

namespace {

// The two differ in the button: Close is there when the film is over and earns the reward, while
// Skip leaves early. The 20 steps let a prompt reward arrive before the test looks.
constexpr const char* Watch = "tap HouseFilm/Close\ngone HouseFilm\nsteps 20";
constexpr const char* Skip = "tap HouseFilm/Skip\ngone HouseFilm\nsteps 20";

// Records what the adverts answer, so that a test can compare it after the film. The callbacks
// write into the fixture and may come long after the call that passed them.
class AdvertsTest : public GameFixture {
protected:
    static int Coins() { return PKXProgressionHandler::Instance()->GetNumCoins(); }

    // A film that has been shown must be loaded again, so tests call this before each one they
    // count on. It returns when both kinds are there.
    void WaitForAdverts() {
        AdService::LoadInterstitialAd();
        game.Until("adverts",
                   [] { return AdService::HasLoadedRewardedAd() && AdService::HasLoadedInterstitialAd(); });
    }
    void Show(const std::string& name) {
        WaitForAdverts();
        // The name is copied, because a delayed reward answers when Show has long returned and the
        // next advert is playing.
        const auto answer = [=, this](const std::string&, bool wasWatched) {
            paid += wasWatched ? name : "failed";
        };
        EXPECT_TRUE(AdsProviderBase::ShowRewardedAd(answer, "test"));
    }
    // True when that many requests bring a break. Each callback is counted.
    bool Request(int times, AdBreakType type = AdBreakType::LevelWon) {
        // The requests follow one another without steps between them, and the 30 steps afterwards
        // let a dialog appear. Where no break comes, the callback runs so that the game goes on; a
        // break holds its own back until it is over.
        for (int i = 0; i < times; i++) AdBreakService::ShowAdBreakDialog(type, [this] { callbacks++; });
        game.Steps(30);
        return game.Sees("AdBreak");
    }
    // Applies to the running game; the step lets it take the new values in before the test goes
    // on.
    void Configure(const char* json) {
        RemoteConfiguration::Apply(Json::Parse(json));
        game.Steps(1);
    }

    // Holds the names of the paid requests one after another, so a reward that comes twice would
    // show as a doubled name.
    std::string paid;
    int callbacks = 0;
};

}

TEST_F(AdvertsTest, OnlyAWatchedAdvertPaysAndOnlyItsOwnRequest) {
    EnterMenu(game);
    // The last field is what has been paid since the case before, which need not be the case's own
    // name. Film d pays after two seconds, later than its 20 steps, so its row is empty and its
    // name turns up during e, which is skipped and pays nothing itself.
    const struct {
        const char* name;
        Local::HouseAdvertSettings settings;
        const char* orders;
        const char* paid;
    } cases[] = {
        {"a", {}, Skip, ""},
        {"b", {}, Watch, "b"},
        {"c", {.outcome = Outcome::FailToShow}, "steps 5", "failed"},
        {"d", {.rewardDelaySeconds = 2}, Watch, ""},
        {"e", {}, Skip, "d"}, // whose reward comes while this one plays
        {"f", {}, Watch, "f"},
    };
    for (const auto& test : cases) {
        *houseAdvertSettings = test.settings;
        Show(test.name);
        Play(test.orders);
        // Takes the names out and leaves the string empty for the next case.
        EXPECT_EQ(std::exchange(paid, {}), test.paid) << test.name;
        EXPECT_FALSE(AdMediation::Instance()->IsPlaying());
    }
}

TEST_F(AdvertsTest, NothingIsShownThatIsNotThereOrSwitchedOff) {
    houseAdvertSettings->outcome = Outcome::Unavailable;
    EnterMenu(game);
    EXPECT_FALSE(AdsProviderBase::ShowRewardedAd({}, "test"));
    // Eight requests would bring a break if a film were there. Without one all eight callbacks
    // must run, or the player would be stuck after his level.
    EXPECT_FALSE(Request(8));
    EXPECT_EQ(callbacks, 8);

    game.Steps(120);
    houseAdvertSettings->outcome = Outcome::Play;
    EXPECT_FALSE(AdsProviderBase::ShowRewardedAd({}, "test")); // which asks for one again
    // The film is loaded before adverts are switched off, so the refusal that follows can come
    // from the switch alone.
    WaitForAdverts();
    Configure(R"({"UnityAdsConfig": {"enable_ads": false}})");
    EXPECT_FALSE(AdsProviderBase::ShowRewardedAd({}, "test"));
}

TEST_F(AdvertsTest, AChildIsOfferedNone) {
    DeviceStore::SetInt(ShowContinueDialogEndGameState::FreeContinuesKey, 1);
    EnterMenu(game, 20);
    WaitForAdverts();
    // The grown-up comes first and does see the offer, which gives its absence for the child a
    // meaning.
    for (const bool isChild : {false, true}) {
        DataCollectionManager::SetDataCollectionEnabled(!isChild);
        EXPECT_EQ(AdsProviderBase::AdsAreEnabled(), !isChild);
        Play("tap Play\nrun_out\nsteps 60");
        EXPECT_EQ(game.Sees("AdOffer/Buy"), !isChild);
        Play("tap MoreMoves/Close\ntap TryAgain/Close\nmenu");
    }
}

TEST_F(AdvertsTest, AChildWithBreaksIsSoldNoSeasonPass) {
    // The toggles are in place before the game starts, through a file named in its settings. The
    // doubled braces become single ones in the formatted text.
    const std::string file = std::string(profile.Folder()) + "/remote.json";
    std::ofstream(file) << R"({"FeatureToggles": {"AdBreak": true, "AdsForCOPPAUsers": true}})";
    game.AddSettings(Format(R"({{"remoteConfiguration": "{0}"}})", file));
    EnterMenu(game);
    DataCollectionManager::SetDataCollectionEnabled(false);
    WaitForAdverts();
    // The break itself has to appear, or the missing offers below would prove nothing.
    ASSERT_TRUE(Request(8));
    EXPECT_FALSE(game.Sees("AdBreak/Offers"));
}

TEST_F(AdvertsTest, RevenueIsReportedOnceHoweverOftenTheServiceIsStarted) {
    EnterMenu(game);
    // Must be switched on before the film, whose revenue is looked for in this file.
    analyticsSettings->writeFile = true;
    Attribution::Initialize();
    // A second start must not add a second listener, which would report the same film twice.
    AdService::Initialize("again", false);
    Show("a");
    Play(Watch);
    const std::string log = PrivateFile::Read(profile.Folder() + "/analytics.log").value();
    // Needed for the next check too: with no entry, both searches would return npos and be equal.
    EXPECT_NE(log.find("adRevenue"), log.npos);
    EXPECT_EQ(log.find("adRevenue"), log.rfind("adRevenue"));
    EXPECT_EQ(paid, "a");
}

TEST_F(AdvertsTest, InterstitialsKeepThePaceOfTheLastRangeThatHoldsTheLevel) {
    EnterMenu(game);
    // Level 3 lies in the first range alone, whose -1 means no adverts. Level 7 lies in both, and
    // the later one counts with its pace of 2.
    Configure(R"({"InterstitialAdConfig": {"rates": [{"range_min": 0, "range_max": 10, "failures_per_ad": -1},
                                                     {"range_min": 5, "failures_per_ad": 2}]}})");
    WaitForAdverts();
    const auto show = [](int level, bool isContinue) {
        return AdsProviderBase::ShowInterstitial(level, {}, isContinue, "", "", "", "");
    };
    EXPECT_FALSE(show(3, false));
    AdsProviderBase::ResetInterstitialTryCounter();
    // A continue does not count as a try. If it did, the next call would be the second one and
    // bring the advert too early.
    EXPECT_FALSE(show(7, true));
    // The first counted try passes without an advert, and the second brings it.
    EXPECT_FALSE(show(7, false));
    EXPECT_TRUE(show(7, false));
}

TEST_F(AdvertsTest, ABreakComesAfterALongRunAndPaysOnce) {
    EnterMenu(game);
    WaitForAdverts();
    const int coins = Coins();
    // Seven wins are one too few. The lost level then starts the count again, so another seven
    // bring nothing and the eighth does. That makes 16 requests, of which the last waits for its
    // break: 15 callbacks.
    EXPECT_FALSE(Request(7));
    EXPECT_FALSE(Request(1, AdBreakType::LevelFail));
    EXPECT_FALSE(Request(7));
    ASSERT_TRUE(Request(1));
    EXPECT_EQ(callbacks, 15);

    // The countdown would start the film by itself. Letting it run out behind the film shows that
    // the break neither starts a second one nor calls back twice.
    Play("tap AdBreak/Watch\nwait HouseFilm\nsteps 400"); // beyond the end of the countdown
    Play(Watch);
    EXPECT_EQ(callbacks, 16);
    EXPECT_EQ(Coins() - coins, 50);
    EXPECT_EQ(AdBreakService::AdBreaksShown(), 1);

    game.Steps(300);
    // The count is full, but no film is loaded, so all eight callbacks run and make 16 + 8 = 24.
    EXPECT_FALSE(Request(8)); // there is no film, and one is asked for
    EXPECT_EQ(callbacks, 24);
    game.Until("the next film is there", &AdService::HasLoadedInterstitialAd);
    houseAdvertSettings->outcome = Outcome::FailToShow; // which keeps nobody from his level
    // Seven of the eight call back at once, which makes 31. The last follows when its film has
    // failed to show: 32.
    ASSERT_TRUE(Request(8));
    Play("tap AdBreak/Watch\nsteps 20");
    EXPECT_EQ(callbacks, 32);
}

// Whoever closes the game in the film has not begun another try.
TEST_F(AdvertsTest, AnotherTryCostsItsLifeAfterTheFilm) {
    EnterMenu(game);
    Play("tap Play");
    const auto lives = [] { return PKXProgressionHandler::Instance()->GetNumLives(); };
    int before = 0;
    // Loses a level and stops in the middle of the film. By then the attempt is open, but its life
    // has not been taken.
    const auto watch = [&] {
        Play("lose\nwait TryAgain/TryAgain");
        WaitForAdverts();
        // Five requests stay below the pace for lost levels, so the break is brought by the tap on
        // TryAgain.
        EXPECT_FALSE(Request(5, AdBreakType::LevelFail));
        before = lives();
        Play("tap TryAgain/TryAgain\ntap AdBreak/Watch\nwait HouseFilm\nsteps 60");
        EXPECT_EQ(lives(), before);
        EXPECT_TRUE(AnalyticsEventService::LevelAttemptEventData().IsOpen()); // with what he has now
    };
    watch();
    Play("tap HouseFilm/Close\nlevel");
    // The life goes when the film is closed and the level begins.
    EXPECT_EQ(lives(), before - 1);
    watch();
    Play("tap HouseFilm/Close"); // which takes a moment
    // The counter lives in the lambda and gives true 60 times, then false. The game thus ends
    // shortly after the film was closed, before the new level has cost its life, and the count
    // must be unchanged after the restart.
    App::EndAfter([steps = 60]() mutable { return steps-- > 0; });
    game.Restart();
    Play("menu");
    EXPECT_EQ(lives(), before);
}

TEST_F(AdvertsTest, ABreakWaitsForTheStoreAndEndsForGoodWithAPurchase) {
    EnterMenu(game);
    WaitForAdverts();
    ASSERT_TRUE(Request(8));
    // The purchase is cancelled first, and 400 steps pass, more than the countdown takes. The
    // break must still be there for the second try, and the film must not have started meanwhile.
    Play("tap AdBreak/Vip\ntap PurchaseSheet/Cancel\ntap PurchaseFailed/OK\nsteps 400\n"
         "tap AdBreak/Vip\ntap PurchaseSheet/Confirm\ntap PurchaseComplete/OK\ngone AdBreak");
    // Seven callbacks ran at once, and the eighth came with the purchase; no film was shown, so
    // the count of breaks stays at 0.
    EXPECT_EQ(callbacks, 8);
    EXPECT_EQ(AdBreakService::AdBreaksShown(), 0);
    EXPECT_TRUE(Service<InventoryService>().IsSeasonPassVipActive());

    // Breaks must stay away even when the pass itself has run out, because the purchase ended them
    // for good.
    Service<InventoryService>().ExpireSeasonPassVip();
    EXPECT_FALSE(Request(8));
    EXPECT_EQ(callbacks, 16);
}

TEST_F(AdvertsTest, TheEndOfBreaksIsPaidThoughItsOfferIsGoneByThen) {
    Play(R"(settings {"local": {"store": {"outcome": "Defer"}}}
        player 52
        menu
        tap Play
        level)");
    WaitForAdverts();
    ASSERT_TRUE(Request(8));
    Play("tap AdBreak/NoAds\ntap PurchaseSheet/Confirm\ntap PurchaseDeferred/OK");
    // Read while the payment is still deferred, so the 2000 coins can be seen to come with its
    // approval.
    const int coins = Coins();
    // Takes the offer away between order and approval. What was paid for has to be delivered
    // without it.
    Configure(R"({"Promo_NoAdsOffer": {"_promoID": "Promo_NoAdsOffer", "_enabled": false}})");
    PromoService::Initialize();
    Play("pass 1m\nsteps 60");
    EXPECT_EQ(Coins(), coins + 2000);
}

// The player is at level 39 and gets no break where others would after eight requests; the
// callbacks still have to run.
TEST_F(AdvertsTest, NewPlayersGetNoBreaks) {
    EnterMenu(game, 39);
    WaitForAdverts();
    EXPECT_FALSE(Request(8));
    EXPECT_EQ(callbacks, 8);
}

TEST_F(AdvertsTest, EachStretchOfTheDayPaysOnce) {
    EnterMenu(game);
    Clock::SetUtcNow(DateTime(2026, 1, 2, 7));
    const int coins = Coins();
    houseAdvertSettings->rewardDelaySeconds = 5; // meanwhile it can be watched again
    // All three are started before the first reward arrives. The skipped film pays nothing, and of
    // the two watched ones one may pay: 200 coins, not 400.
    for (const char* orders : {Skip, Watch, Watch}) {
        WaitForAdverts();
        ASSERT_TRUE(Service<TimeOfDayAdsService>().PlayAd());
        Play(orders);
    }
    game.Steps(300);
    EXPECT_EQ(Coins() - coins, 200);

    // That the stretch is used up must be saved and not just remembered by the running game.
    game.Restart();
    WaitForMenu(game);
    EXPECT_FALSE(Service<TimeOfDayAdsService>().CanShowAd());
    // At 13:00 another stretch has begun. At 3:00 there is none, and at 7:00 the next day the
    // morning stretch is open again.
    for (const auto& [time, canShow] : {std::pair(DateTime(2026, 1, 2, 13), true),
                                        {DateTime(2026, 1, 3, 3), false},
                                        {DateTime(2026, 1, 3, 7), true}}) {
        Clock::SetUtcNow(time);
        EXPECT_EQ(Service<TimeOfDayAdsService>().CanShowAd(), canShow) << ToText(time);
    }
    // The second turn sets the clock back by a day. A stretch must open when its day differs from
    // the last one paid, not just when it is later, or a clock once set ahead would lock him out.
    for (const int day : {3, 2}) { // the clock was a day ahead, or he has flown over the date line
        Clock::SetUtcNow(DateTime(2026, 1, day, 7));
        WaitForAdverts();
        ASSERT_TRUE(Service<TimeOfDayAdsService>().PlayAd());
        Play(Watch);
        game.Steps(300);
        EXPECT_FALSE(Service<TimeOfDayAdsService>().CanShowAd()) << day;
    }
}

TEST(TimeOfDayConfig, AStretchMayRunPastMidnight) {
    // The seconds count from midnight: 79200 is 22:00 and 14400 is 4:00. The end lies before the
    // start, so the stretch holds the hours after 22:00 and those before 4:00. Its two borders are
    // expected to lie outside.
    const TimeOfDayConfig night{.StartTime = 79200, .EndTime = 14400};
    for (const auto& [hours, holds] : {std::pair(23.5, true), {3, true}, {0, false}, {4, false}, {22, false}})
        EXPECT_EQ(night.Holds(TimeSpan::FromHours(hours)), holds) << hours;
}

TEST(TimeOfDayConfig, AStretchEndsByTheClockOnTheWall) {
    // The cases below hold references to these two, so they have to live as long as the table
    // does.
    const TimeOfDayConfig night{.StartTime = 79200, .EndTime = 14400}, evening{.EndTime = 86400};
    const struct {
        const char* zone;
        const TimeOfDayConfig& window;
        DateTime now, end;
    } cases[] = {
        {"Europe/Berlin", night, {2026, 1, 1, 22, 30}, {2026, 1, 2, 3}},
        {"Europe/Berlin", night, {2026, 1, 2, 1}, {2026, 1, 2, 3}},
        {"Europe/Berlin", evening, {2026, 7, 1, 18}, {2026, 7, 1, 22}},
    };
    for (const auto& [zone, window, now, end] : cases) {
        ASSERT_TRUE(TimeZone::Set(zone));
        // The times are in UTC, but the stretch ends by local time. In winter Berlin is an hour
        // ahead, so 4:00 there is 3:00 UTC; in July it is two, so midnight is 22:00. In the first
        // case 23:30 local time leads to the next day's end, in the second 2:00 leads to the same
        // day's.
        EXPECT_EQ(window.EndAfter(now), end) << zone << " " << ToText(now);
    }
    TimeZone::Set("");
}

TEST_F(AdvertsTest, AnEventsBoostIsSetOnceForEachAdvert) {
    EnterMenu(game);
    EventProgressAdsService& boosts = Service<EventProgressAdsService>();
    PKXProgressionHandler::OnLevelCleared()();
    EXPECT_EQ(boosts.LevelsCompleted(), 1);
    // Announces the advert, which AdShown then settles: the count of levels goes back to 0, and a
    // reward of 12 is doubled to 24.
    boosts.ShowingAd();
    boosts.AdShown();
    EXPECT_EQ(boosts.LevelsCompleted(), 0);
    EXPECT_EQ(EventProgressAdReward::calculateReward(12), 24);

    // A different boost is set so that another doubling could be told apart. AdShown without an
    // announcement must leave it alone: 12 + 5 = 17.
    EventProgressAdReward::setReward("+5");
    game.Allow("not pending");
    boosts.AdShown();
    EXPECT_EQ(EventProgressAdReward::calculateReward(12), 17);
}

// The game is closed over the level's result, where the film says that the reward is ready.
TEST_F(AdvertsTest, AFilmThatIsOverDoublesTheLevelThatAClosingGameCounts) {
    // Computes what the last level brings to the event, modifier included. A level must have been
    // played, since the progress is taken without a check.
    const auto lastLevel = [] {
        return EventHelper::GetCollectionEventOrganizer(EventHelper::CurrentEventId())
            ->CountWithModifier(EventManager::Instance()->GetLastLevelEventProgress().value());
    };
    const auto collected = [] { return CollectionEventHelper::StepProgress(EventHelper::CurrentEventId()); };
    Play("player 60\nmenu\ncollect 20\nmenu");
    // Clears four levels without playing them, so that the offer to watch is there after the one
    // that is won next.
    for (int level = 0; level < 4; level++) PKXProgressionHandler::OnLevelCleared()();
    const int before = collected();
    // Stops where the film can be closed and does not close it; the reward is earned by then, but
    // the level has not been added up.
    Play("tap Play\nwin\ntap LevelComplete/Watch\nwait HouseFilm/Close");
    const int won = lastLevel();
    // With nothing won, the doubled sum below would be right without any doubling.
    EXPECT_GT(won, 0);
    Play("restart\nmenu");
    // The next start has to count the open level and its earned doubling, although the result
    // window was never closed.
    EXPECT_EQ(collected(), before + 2 * won);
    Play("tap Play\nwin\nwait LevelComplete/Continue");
    const int next = lastLevel();
    Play("tap LevelComplete/Continue\nmenu");
    // The level after it counts once, so the doubling has been used up.
    EXPECT_EQ(collected(), before + 2 * won + next);
}

namespace {

// Adds to the kit's handler just what the test needs: a watched film saves its reward, which fills
// the cap. The windows the handler would open stay empty. The template below creates it by its
// described name.
class KitBreaks : public AdbreakHandler {
    DESCRIBED(KitBreaks, AdbreakHandler)
protected:
    void OnAdBreakComplete(const std::string&, bool wasWatched) override {
        if (wasWatched) SaveEarnedRewardForCurrentTest(CurrentPlacement(), CurrentReward()->RewardQuantity);
    }
    void ShowSeasonPassPopup() override {}
    void ShowRewardIcon(const EventRewardParameter&, SceneObject&) override {}
};
DESCRIBE(KitBreaks) {}

}

TEST_F(AdvertsTest, TheKitsOwnBreaksKeepTheirCutoffPauseAndCap) {
    EnterMenu(game);
    Configure(
        R"({"AdbreakRemoteConfig": {"nonpayer_level_min": 10, "win_streak_break_enabled": true, "win_count_cutoff": 3,
        "winstreak_watch_ad_reward": {"RewardQuantity": 10}, "winstreak_reward_cap": 20, "overall_reward_cap": 100,
        "reward_cap_refresh_rate": 86400}})");
    Assets::AddFile("templates/KitBreaks.json",
                    R"({"name": "KitBreaks", "components": {"Canvas": {}, "KitBreaks": {"_background": "Back",
        "_panel": "Panel", "_rewardIconParent": "Back", "_watchButton": "Panel", "_seasonPassButton": "Pass"}},
        "children": [{"name": "Back", "rect": {}}, {"name": "Panel", "template": "Buttons/Primary"}, {"name": "Pass", "template": "Buttons/Round", "active": false}]})");
    Instantiate(*Assets::Template("KitBreaks"));

    // The hours add up from row to row. A streak of 4 is no multiple of the cutoff 3; 3 is, and
    // pays 10. A streak of 6 comes too soon at first, but an hour later it pays and reaches the
    // cap of 20. So 9 brings nothing after another hour, and does 24 hours later, when the 86400
    // seconds have renewed the cap.
    const std::tuple<double, int, bool> cases[] = {{0, 4, false}, {0, 3, true},  {0, 6, false},
                                                   {1, 6, true},  {1, 9, false}, {24, 9, true}};
    for (const auto& [hoursLater, streak, isDue] : cases) {
        Clock::SetUtcNow(Clock::UtcNow().AddHours(hoursLater));
        WaitForAdverts();
        callbacks = 0;
        AdbreakHandler::Instance()->OnWin(streak, [this] { callbacks++; });
        // Without a break the callback comes at once; with one it waits until the film has been
        // watched. Either way it has come exactly once at the end of the round.
        ASSERT_EQ(callbacks, isDue ? 0 : 1) << streak;
        if (isDue) Play(Watch);
        EXPECT_EQ(callbacks, 1);
    }
}

// What it brings begins when he is back.
TEST(HouseAdvertsTest, AFilmThatIsOverWaitsInAMinimisedWindow) {
    // Puts a window event into SDL's queue, which may be done from another thread, so the game
    // sees it as if the window system had sent it.
    const auto report = [](SDL_WindowEventID what) {
        SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = uint8_t(what)}};
        SDL_PushEvent(&event);
    };
    // Declared before the session so that the folder outlives the game that writes into it.
    const ScratchProfile profile;
    ASSERT_TRUE(Drawing::Start({.width = 8, .height = 8, .surface = Window::Surface::Software}));
    Session session({.profile = profile.Folder(), .templateName = "Boot/Adverts"}, "Boot");
    const Driver game(session);
    const auto isOver = [&game] { return game.Sees("HouseFilm/Close"); };
    session.Step();
    World::Find<Local::HouseAdverts>()->LaunchTestSuite();
    // Runs the film to its end at full speed, with a limit so that a film that does not end cannot
    // hang the test.
    for (int step = 0; step < 1200 && !isOver(); step++) {
        App::Hurry();
        session.Step();
    }
    std::atomic<bool> isBack = false;
    // The window is minimised and restored from a second thread, because the main thread has to go
    // on stepping the game meanwhile. The atomic flag tells it when to stop.
    std::thread player([&] {
        report(SDL_WINDOWEVENT_MINIMIZED);
        std::this_thread::sleep_for(std::chrono::milliseconds(300));
        report(SDL_WINDOWEVENT_RESTORED);
        isBack = true;
    });
    while (!isBack) session.Step();
    // The thread uses variables of this function by reference, so it has to end before they go.
    player.join();
    EXPECT_TRUE(isOver());
}
