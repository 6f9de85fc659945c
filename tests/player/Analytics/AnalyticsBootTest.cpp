/*
 * Drives the whole game through scripted play and checks which analytics events come out of it.
 * There are three places to look: the requests that reach a local recording server, the file the
 * events are written to, and the log lines of the service. The fixture switches on the first two;
 * tests that clear the settings read the log instead. A log capture is opened only after the
 * preparations, so events from before it are not counted.
 */
#include "common/Analytics/AnalyticsServices.h"
#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Net/Url.h"
#include "engine/Scene/World.h"
#include "engine/Store/PrivateFile.h"
#include "engine/Store/UserFiles.h"
#include "local/Server/BuiltInServer.h"
#include "local/Server/Realm.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Claw/ClawMachineService.h"
#include "player/Events/EventHelper.h"
#include "player/Shop/PKXIAPManager.h"
#include "tests/app/GameFixture.h"
#include "tests/engine/Net/Network.h"

#include <sstream>

using namespace Snorb;

namespace {

// How many events were sent whose line holds all of these.
long Sent(const LogCapture& log, const auto&... words) {
    // The words may stand anywhere in the line and in any order; with none given, every sent event
    // counts.
    return std::ranges::count_if(log.Lines(), [&](const LogCapture::Line& line) {
        return line.text.starts_with("Analytics (Zorvath): Sent event: ") &&
               (... && (line.text.find(words) != std::string::npos));
    });
}

class AnalyticsBootTest : public GameFixture {
protected:
    // Points the service at the recording server, which answers each request with success, and has
    // the events written to the file too.
    AnalyticsBootTest() {
        server.answer.body = R"({"success": "1"})";
        *analyticsSettings = {.ingestionEndpoint = server.listener.Address(), .writeFile = true};
    }
    // A file that was never written reads as empty text, which the tests for silence rely on.
    std::string Written() const {
        return PrivateFile::Read(profile.Folder() + "/analytics.log").value_or("");
    }
    // How many lines of it hold that.
    int Lines(const std::string& words) const {
        std::istringstream written(Written());
        int count = 0;
        for (std::string line; std::getline(written, line);) count += line.find(words) != std::string::npos;
        return count;
    }
    // The names of those that came first. All must be that player's.
    static std::string FirstEvents(const RecordingServer& server, const std::string& userId) {
        // Looks at the first request only, so the caller must have waited for one. The events
        // travel as JSON inside a form field, and a request without that field throws.
        const Url::Pairs form = Url::ParseQuery(server.requests[0].body);
        const Json events = Json::Parse(std::map(form.begin(), form.end()).at("events"));
        std::string names;
        for (const Json& event : events.Items()) {
            names += event["event"].AsText() + " ";
            EXPECT_EQ(event["userId"], Json(userId));
        }
        return names;
    }

    RecordingServer server;
};

}

// The second start runs with the built-in server offline, so the account id has to come from what
// the first start kept.
TEST_F(AnalyticsBootTest, ANewPlayersStartIsReportedUnderTheServersId) {
    WaitForLevel(game);
    ASSERT_TRUE(StepUntilReceived([&] { return !server.requests.empty(); }));

    const std::string id = DeviceStore::Account(), names = FirstEvents(server, id);
    EXPECT_TRUE(names.starts_with("install playerData sessionBegin ")) << names;

    game.AddSettings(R"({"local": {"server": {"offline": true}}})");
    game.Restart();
    game.Allow("");
    // A fresh recorder holds only what is sent after the restart, so its first request belongs to
    // the second start.
    const RecordingServer later;
    analyticsSettings->ingestionEndpoint = later.listener.Address();
    WaitForLevel(game);
    ASSERT_TRUE(StepUntilReceived([&] { return !later.requests.empty(); }));
    // Called for its check of the user id; the names do not matter here.
    FirstEvents(later, id);
}

// The same error is raised in three separate steps, and still only one crash line may be in the
// file.
TEST_F(AnalyticsBootTest, AnErrorThatComesAgainAndAgainIsWrittenOnce) {
    EnterMenu(game);
    game.Allow("went wrong");
    for (int times = 0; times < 3; times++) {
        Log::Exception("Something went wrong");
        game.Steps(1);
    }
    EXPECT_EQ(Lines(R"("service":"crash")"), 1);
}

TEST_F(AnalyticsBootTest, AnOfferCountsAsSeenWhenItIs) {
    EnterMenu(game);
    // Having no lives is not enough: ten seconds or not, 600 steps pass without a report, and only
    // opening the panel adds one.
    Play("lives 0\nsteps 600");
    EXPECT_EQ(Lines("lives_refill"), 0);
    for (int times = 1; times <= 2; times++) {
        Play("tap LevelPanel/Lives\nsteps 60\ntap OutOfLives/Close\nsteps 600");
        EXPECT_EQ(Lines("lives_refill"), times);
    }
    EXPECT_EQ(Lines("bundle_snack"), 0);
}

// The restart shows that the count is kept: a second visit must not raise it to 2. The server
// counts the player without any event being sent.
TEST_F(AnalyticsBootTest, APlayerUnderAgeIsCountedOnceAndNothingElseIsSentOrWritten) {
    Play("age 8\ntap Privacy/Continue\ntap PurchaseNotice/Continue\nwin\ntap LevelComplete/Continue\nmenu");
    Play("restart\nmenu");
    EXPECT_EQ(Local::BuiltInServer::Running().GetRealm().Counter("under age"), 1);
    EXPECT_TRUE(server.requests.empty());
    EXPECT_EQ(Written(), "");
}

TEST_F(AnalyticsBootTest, ALevelThatIsWonOrLeftIsReportedUnderItsOwnNumber) {
    // Without an address nothing is sent, but the events still go to the file, which is read
    // below.
    analyticsSettings->ingestionEndpoint.clear();
    Play("player 3\nmenu\ntap Play\nwin\ntap LevelComplete/Continue\nmenu");
    Play("tap Play\nlevel\ntap Hud/Settings\ntap Buttons/Quit\ntap Leave\nmenu");
    Play("tap Play\nlevel\nkey Back\nsteps 60\nkey Back\nmenu");
    // A player with 3 levels done starts level 4, wins it and then leaves level 5 twice, once
    // through the settings and once with the back key, so 5 starts and exits two times.
    std::string levels;
    std::istringstream lines(Written());
    for (std::string line; std::getline(lines, line);) {
        const Json report = Json::Parse(line);
        // Other services write to the same file, so only the product lines about levels are picked
        // out.
        if (report["service"] == Json("product") && report["event"].AsText().starts_with("level_"))
            levels += report["event"].AsText() + report["parameters"]["level_index"].ToText() + " ";
    }
    EXPECT_EQ(levels, "level_start4 level_end4 level_start5 level_exit5 level_start5 level_exit5 ");
}

TEST_F(AnalyticsBootTest, TheStepOfAnEventThatALevelCompletesIsReported) {
    *analyticsSettings = {};
    // Stops one short of the 40 that complete the step, so the win below supplies the last one.
    Play("player 40\nmenu\ncollect 39\nmenu");
    const LogCapture log;
    Play("tap Play\nwin\ntap LevelComplete/Continue\nmenu");
    EXPECT_EQ(Sent(log, "eventMilestoneComplete | source: 1 |"), 1);
    EXPECT_EQ(Sent(log, "eventComplete"), 0);
}

TEST_F(AnalyticsBootTest, TheLevelThatFinishesAnEventAndThePassReportsBoth) {
    *analyticsSettings = {};
    Play("player 52\nseason\npoints 69");
    const std::string event = EventHelper::CurrentEventId();
    // Collecting all but one of the total leaves the event open until the level is won. The check
    // for zero before the win shows that neither completion came early.
    const int total =
        EventHelper::GetCollectionEventOrganizer(event)->GetTotalCumulativeStepProgressRequired();
    const LogCapture log;
    Play("collect " + ToText(total - 1) + "\nmenu");
    EXPECT_EQ(Sent(log, "eventComplete") + Sent(log, "seasonPassComplete"), 0);
    Play("tap Play\nwin\ntap LevelComplete/Continue\nmenu");
    EXPECT_EQ(Sent(log, "eventComplete | source: " + event), 1);
    EXPECT_EQ(Sent(log, "seasonPassComplete", "subsource: free"), 1);
}

TEST_F(AnalyticsBootTest, AVisitReportsItsTestGroupItsSurveyAFailedAdvertAndItsEnd) {
    *analyticsSettings = {};
    // Both files must be there before the game starts, as that is when the test group is reported.
    Assets::AddFile("remote/SeasonPassTest.json",
                    R"({ "IsActive": true, "TestName": "Price", "VariantGroup": "B",
        "StartTime": "01.01.2026 00:00:00", "EndTime": "01.02.2026 00:00:00" })");
    Assets::AddFile("remote/PlayerSurvey.json",
                    R"({ "_enabled": true, "_surveyUrl": "https://survey.example/",
        "_startTimeUTC": "01.01.2026 00:00:00", "_endTimeUTC": "01.02.2026 00:00:00" })");
    const LogCapture log;
    Play("player 52\nseason");
    EXPECT_EQ(Sent(log, "testName: Price | groupId: B"), 1);

    Play("tap SurveyButton\ntap PlayerSurvey/Start\ntap PlayerSurvey/Close\ngone PlayerSurvey");
    EXPECT_EQ(Sent(log, "popupCTA | source: accept"), 1);
    EXPECT_EQ(Sent(log, "popupCTA | source: dismiss"), 1);

    // Makes the next advert fail, so the failure is reported and no completion.
    game.AddSettings(R"({ "local": { "adverts": { "outcome": "FailToShow" } } })");
    Play("pass 7h\ntap EveningGift\ntap TimeOfDay/Watch\nsteps 30");
    EXPECT_EQ(Sent(log, "Video Ad Failed"), 1);
    EXPECT_EQ(Sent(log, "Video Ad Complete"), 0);

    World::SetPaused(true);
    World::SetPaused(false);
    // The text matches the beginning of the number: seven hours are 25200 seconds, so anything up
    // to 25299 fits.
    EXPECT_EQ(Sent(log, "sessionEnd | duration: 252"), 1); // seven hours and some seconds
}

// The count tells the places apart: a restart from the menu gives 1, a pause inside a level leaves
// it at 1, and a restart out of that level makes it 2.
TEST_F(AnalyticsBootTest, APauseEndsTheSessionInTheMenuAndClosingTheWindowAnywhere) {
    *analyticsSettings = {};
    EnterMenu(game, 20);
    const LogCapture log;
    Play("restart\nmenu");
    EXPECT_EQ(Sent(log, "sessionEnd"), 1);
    Play("tap Play\nlevel");
    World::SetPaused(true);
    World::SetPaused(false);
    EXPECT_EQ(Sent(log, "sessionEnd"), 1);
    Play("restart\nmenu");
    EXPECT_EQ(Sent(log, "sessionEnd"), 2);
}

TEST_F(AnalyticsBootTest, AMagnetHuntIsReportedFromItsStartToItsCatch) {
    *analyticsSettings = {};
    Play("player 8\nstars 9\nclaw\npull");
    const LogCapture log;
    Play("meet Dandle\ntap SnorbelInfo/Magnet\nwait Claw/MagnetPanel\n"
         "tap SnorbelInfo/Close\nsteps 30\nkey Back\ntap Tabs/Home\nwait Claw/Pull");
    EXPECT_EQ(Sent(log, "feedHuntCharacterStart | source: Dandle"), 1);

    // Looks for a seed whose first draw from 0 and 1 is not 0, which makes the first pull miss.
    uint64_t missing = 1;
    while (RandomSource(missing).Range(0, 2) == 0) missing++;
    // A new source with that seed, so the draw tested above is still to come.
    Random::SetMain(std::make_shared<RandomSource>(missing));
    int pulls = 0;
    // The magnet panel goes away with the catch, so the last pull counted is the one that
    // succeeded. With 3 pulls, 2 must be reported as unsuccessful and 1 as successful.
    for (; game.Sees("Claw/MagnetPanel"); pulls++) {
        Service<ClawMachineService>().Pull();
        Play("tap NewCharacter/Continue\nwait Claw/Pull");
    }
    ASSERT_GT(pulls, 1) << "the first pull is meant to miss";
    EXPECT_EQ(Sent(log, "huntCharacterPull", "subsource: unsuccessful"), pulls - 1);
    // The leading "subsource: " keeps the unsuccessful pulls out of this count.
    EXPECT_EQ(Sent(log, "huntCharacterPull", "subsource: successful | details: Dandle"), 1);
}

// The first continue is a gift and reports no spending. The next two cost 1400 and 1600, which
// leaves 1100 of the 4100 coins, too few for another.
TEST_F(AnalyticsBootTest, AContinueIsReportedFromEitherDialogAndOnlyWhenItIsTaken) {
    *analyticsSettings = {};
    Play("player 20\nmenu\ncoins 4100\ntap Play\nrun_out");
    const LogCapture log;
    Play("tap FreeOffer/Word\ntap FreeOffer/Gift\nexpect Hud/Moves 5\nrun_out");
    EXPECT_EQ(Sent(log, "subsource: levelContinue"), 0);
    Play("wait AdOffer\ntap PlayOn\nexpect Hud/Moves 5\nrun_out");
    Play("tap CurrencyOffer/Buy\nexpect Hud/Moves 9\nrun_out\ntap PlayOn"); // too dear the third time
    EXPECT_EQ(Sent(log, "subsource: levelContinue"), 2);
    EXPECT_EQ(Sent(log, "subsource: levelContinue", "| amount: 1400 |", "Spent"), 1);
    EXPECT_EQ(Sent(log, "subsource: levelContinue", "| amount: 1600 |", "Spent"), 1);
    // The attempt counts the gift as well as the two that were paid for.
    EXPECT_EQ(AnalyticsEventService::LevelAttemptEventData().ContinueUsed, 3);
}

TEST_F(AnalyticsBootTest, CashThatIsBoughtIsReportedOnce) {
    *analyticsSettings = {};
    EnterMenu(game);
    const LogCapture log;
    IAPManager::Instance()->PurchaseProduct("cash_1", {}, {}, {}, nullptr);
    Play("tap PurchaseSheet/Confirm\nwait PurchaseComplete/OK\nsteps 60");
    // The bar ends the word, so events whose names merely go on after "purchase" are left out.
    EXPECT_EQ(Sent(log, "purchase |"), 1);
    EXPECT_EQ(Sent(log, "currencyName: cash"), 1);

    As<PKXIAPManager>(IAPManager::Instance())->SendPurchaseFailedEvent("cash_1", "Unknown");
    EXPECT_EQ(Sent(log, "itemName: cash_1", "failureReason: Unknown"), 1);
}

// The restart gives the service a chance to store what it holds, and still neither the cache nor
// the event file may have anything in it.
TEST_F(AnalyticsBootTest, WithoutSettingsNothingIsKept) {
    *analyticsSettings = {};
    EnterMenu(game);
    game.Restart();
    EXPECT_FALSE(UserFiles::Exists("CachedEvents/cachedZorvathEvents.json"));
    EXPECT_EQ(Written(), "");
}
