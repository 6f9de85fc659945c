/*
 * Starts the game against a server that records its requests and checks what analytics makes of a
 * session. Two tests keep the fixture's settings and look at what the server received and at the
 * log file in the profile's folder. Three others put the settings back to their defaults and count
 * the "Sent event" lines in the log instead. Their capture begins only after the play that leads
 * up to the case, so the counts cover just the steps that follow.
 */
#include "app/Analytics/AnalyticsEventService.h"
#include "app/Shop/PKXIAPManager.h"
#include "common/Analytics/AnalyticsServices.h"
#include "engine/Core/Log.h"
#include "engine/Net/Url.h"
#include "engine/Store/PrivateFile.h"
#include "engine/Store/UserFiles.h"
#include "local/Server/BuiltInServer.h"
#include "local/Server/Realm.h"
#include "tests/app/GameFixture.h"
#include "tests/engine/Net/Network.h"

using namespace Snorb;

namespace {

// How many events were sent whose line holds all of these.
long Sent(const LogCapture& log, const auto&... words) {
    // The fold asks for every word within the same line, in any order. Called without words it
    // would count all sent events.
    return std::ranges::count_if(log.Lines(), [&](const LogCapture::Line& line) {
        return line.text.starts_with("Analytics (Zorvath): Sent event: ") &&
               (... && (line.text.find(words) != std::string::npos));
    });
}

class AnalyticsBootTest : public GameFixture {
protected:
    // The server is a member, so it already listens when its address is read here.
    AnalyticsBootTest() {
        server.answer.body = R"({"success": "1"})";
        *analyticsSettings = {.ingestionEndpoint = server.listener.Address(), .writeFile = true};
    }
    // A read that gives nothing becomes the empty text, so comparing with "" holds for an absent
    // file as well as for an empty one.
    std::string Written() const {
        return PrivateFile::Read(profile.Folder() + "/analytics.log").value_or("");
    }

    RecordingServer server;
};

}

TEST_F(AnalyticsBootTest, ANewPlayersStartIsReportedUnderTheServersId) {
    WaitForLevel(game);
    // An ASSERT, because requests[0] is read next and must exist.
    ASSERT_TRUE(StepUntilReceived([&] { return !server.requests.empty(); }));

    // The body is a form whose "events" field holds a JSON list as text. If the field is missing,
    // at() throws and the test fails.
    const Url::Pairs form = Url::ParseQuery(server.requests[0].body);
    const Json events = Json::Parse(std::map(form.begin(), form.end()).at("events"));
    std::string names;
    for (const Json& event : events.Items()) {
        // The space after each name makes the comparison below one of whole names in their order,
        // while further events may follow.
        names += event["event"].AsText() + " ";
        EXPECT_NE(event["userId"], Json(""));
    }
    EXPECT_TRUE(names.starts_with("install playerData sessionBegin ")) << names;

    game.Allow("went wrong");
    Log::Exception("Something went wrong");
    game.Steps(1);
    EXPECT_NE(Written().find(R"("service":"crash")"), std::string::npos);
}

TEST_F(AnalyticsBootTest, APlayerUnderAgeIsCountedOnceAndNothingElseIsSentOrWritten) {
    Play("age 8\ntap Privacy/Continue\ntap PurchaseNotice/Continue\nwin\ntap LevelComplete/Continue\nmenu");
    // The restart is what puts "once" to the test: a player counted at each start would bring the
    // counter to 2.
    Play("restart\nmenu");
    EXPECT_EQ(Local::BuiltInServer::Running().GetRealm().Counter("under age"), 1);
    EXPECT_TRUE(server.requests.empty());
    EXPECT_EQ(Written(), "");
}

TEST_F(AnalyticsBootTest, TheStepOfAnEventThatALevelCompletesIsReported) {
    *analyticsSettings = {};
    // The 39 are collected before the capture begins, so the single win below is what completes
    // the step.
    Play("player 40\nmenu\ncollect 39\nmenu");
    const LogCapture log;
    Play("tap Play\nwin\ntap LevelComplete/Continue\nmenu");
    // The closing bar keeps a source such as 10 or 12 from matching.
    EXPECT_EQ(Sent(log, "eventMilestoneComplete | source: 1 |"), 1);
    EXPECT_EQ(Sent(log, "eventComplete"), 0);
}

TEST_F(AnalyticsBootTest, AContinueIsReportedFromEitherDialogAndOnlyWhenItIsTaken) {
    *analyticsSettings = {};
    Play("player 20\nmenu\ncoins 2500\ntap Play\nrun_out");
    const LogCapture log;
    Play("tap FreeOffer/Word\ntap FreeOffer/Gift\nexpect Hud/Moves 5\nrun_out");
    EXPECT_EQ(Sent(log, "subsource: levelContinue"), 0);
    // Of the 2500 coins the paid continue takes 1400. The 1100 left do not cover that price again,
    // so the last tap on PlayOn buys nothing.
    Play("wait AdOffer\ntap PlayOn\nexpect Hud/Moves 5\nrun_out\ntap PlayOn"); // too dear the second time
    EXPECT_EQ(Sent(log, "subsource: levelContinue"), 1);
    EXPECT_EQ(Sent(log, "subsource: levelContinue", "| amount: 1400 |", "Spent"), 1);
    // One free continue and one paid one; the refused one does not count.
    EXPECT_EQ(AnalyticsEventService::LevelAttemptEventData().ContinueUsed, 2);
}

TEST_F(AnalyticsBootTest, CashThatIsBoughtIsReportedOnce) {
    *analyticsSettings = {};
    EnterMenu(game);
    const LogCapture log;
    IAPManager::Instance()->PurchaseProduct("cash_1", {}, {}, {}, nullptr);
    // The 60 further steps give a second report of the same purchase time to show itself.
    Play("tap PurchaseSheet/Confirm\nwait PurchaseComplete/OK\nsteps 60");
    EXPECT_EQ(Sent(log, "purchase |"), 1);
    EXPECT_EQ(Sent(log, "currencyName: cash"), 1);

    As<PKXIAPManager>(IAPManager::Instance())->SendPurchaseFailedEvent("cash_1", "Unknown");
    EXPECT_EQ(Sent(log, "itemName: cash_1", "failureReason: Unknown"), 1);
}

TEST_F(AnalyticsBootTest, WithoutSettingsNothingIsKept) {
    *analyticsSettings = {};
    EnterMenu(game);
    // Both checks come after a restart, so a file written while the first run ends or the second
    // begins would be seen too.
    game.Restart();
    EXPECT_FALSE(UserFiles::Exists("CachedEvents/cachedZorvathEvents.json"));
    EXPECT_EQ(Written(), "");
}
