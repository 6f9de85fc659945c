#include "common/Analytics/AnalyticsServices.h"
#include "engine/Net/Url.h"
#include "engine/Store/PrivateFile.h"
#include "engine/Store/UserFiles.h"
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

TEST_F(AnalyticsBootTest, NothingIsSentOrWrittenForAPlayerUnderAge) {
    Play("age 8\ntap Privacy/Continue\ntap PurchaseNotice/Continue\nwin\ntap LevelComplete/Continue\nmenu");
    EXPECT_TRUE(server.requests.empty());
    EXPECT_EQ(Written(), "");
}

TEST_F(AnalyticsBootTest, WithoutSettingsNothingIsKept) {
    *analyticsSettings = {};
    EnterMenu(game);
    game.Restart();
    EXPECT_FALSE(UserFiles::Exists("CachedEvents/cachedZorvathEvents.json"));
    EXPECT_EQ(Written(), "");
}
