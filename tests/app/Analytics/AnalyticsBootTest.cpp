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

class AnalyticsBootTest : public GameFixture {
protected:
    AnalyticsBootTest() {
        server.answer.body = R"({"success": "1"})";
        *analyticsSettings = {.ingestionEndpoint = server.listener.Address(), .writeFile = true};
    }
    std::string Written() const {
        return PrivateFile::Read(profile.Folder() + "/analytics.log").value_or("");
    }

    RecordingServer server;
};

}

TEST_F(AnalyticsBootTest, ANewPlayersStartIsReportedUnderTheServersId) {
    WaitForLevel(game);
    ASSERT_TRUE(StepUntilReceived([&] { return !server.requests.empty(); }));

    const Url::Pairs form = Url::ParseQuery(server.requests[0].body);
    const Json events = Json::Parse(std::map(form.begin(), form.end()).at("events"));
    std::string names;
    for (const Json& event : events.Items()) {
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
    Play("restart\nmenu");
    EXPECT_EQ(Local::BuiltInServer::Running().GetRealm().Counter("under age"), 1);
    EXPECT_TRUE(server.requests.empty());
    EXPECT_EQ(Written(), "");
}

TEST_F(AnalyticsBootTest, TheStepOfAnEventThatALevelCompletesIsReported) {
    *analyticsSettings = {};
    Play("player 40\nmenu\ncollect 39\nmenu");
    const LogCapture log;
    Play("tap Play\nwin\ntap LevelComplete/Continue\nmenu");
    const auto sent = [&](std::string_view start) {
        return std::ranges::count_if(log.Lines(), [&](const LogCapture::Line& line) {
            return line.text.starts_with("Analytics (Zorvath): Sent event: " + std::string(start));
        });
    };
    EXPECT_EQ(sent("eventMilestoneComplete | source: 1 |"), 1);
    EXPECT_EQ(sent("eventComplete"), 0);
}

TEST_F(AnalyticsBootTest, WithoutSettingsNothingIsKept) {
    *analyticsSettings = {};
    EnterMenu(game);
    game.Restart();
    EXPECT_FALSE(UserFiles::Exists("CachedEvents/cachedZorvathEvents.json"));
    EXPECT_EQ(Written(), "");
}
