/*
 * Checks how the remote configuration is fetched, laid over the packaged records, kept for the
 * next run and used to adjust levels. The source is an address or a file, set before the fetch; a
 * local server plays the service, and the world is stepped until the answer is in. The last test
 * needs no source and hands its records straight to Apply.
 */
#include "common/RemoteConfig/RemoteConfiguration.h"

#include "common/RemoteConfig/ABTesting_LevelData.h"
#include "common/RemoteConfig/RemoteConfigStrings.h"
#include "engine/Assets/Assets.h"
#include "engine/Store/PrivateFile.h"
#include "tests/engine/Net/Network.h"
#include "tests/engine/Store/ProfileFixture.h"

using namespace Common;

namespace {

class RemoteConfigurationTest : public ProfileFixture {
protected:
    // Runs before the log and the profile of the base are taken down, so objects that end with the
    // world still find both.
    ~RemoteConfigurationTest() override { World::Shutdown(); }

    static void Fetch() {
        const Task<void> fetch = RemoteConfiguration::Fetch();
        ASSERT_TRUE(StepUntilReceived([&] { return fetch.IsCompleted(); }));
    }
    static void ApplyLevelTest(const char* record) {
        Json members;
        members.Set("LevelAdjustment-AB-Test", record);
        RemoteConfiguration::Apply(members);
        World::Step();
    }
    LogCapture log;
};

}

TEST_F(RemoteConfigurationTest, TheLastGoodAnswerLiesOverThePackagedRecords) {
    Assets::AddFile("remote/A.json", "1");
    Assets::AddFile("remote/B.json", "2");
    RecordingServer server;
    *remoteConfigurationSource = server.listener.Address();
    std::string fetches;
    RemoteConfiguration::FetchCompleted().Add([&](bool isAnswered) { fetches += isAnswered ? '+' : '-'; });

    server.answer = {200, R"({"B": {"n": 3}, "AA": "text"})"};
    Fetch();
    const std::string hash = RemoteConfigStrings::AssignmentHash();
    // A failed status, JSON that is no object, broken JSON and an empty response: each counts as a
    // failure and leaves the good answer in place.
    for (const HttpResponse& answer : {HttpResponse{500, "{}"}, {200, "[]"}, {200, "{"}, {}}) {
        server.answer = answer;
        Fetch();
    }
    EXPECT_EQ(fetches, "+----");
    // A comes from the package, AA from the answer, and B from the answer over the package's 2.
    // Texts come without quotes and objects as JSON without spaces.
    EXPECT_EQ(RemoteConfigStrings::GetString("A") + RemoteConfigStrings::GetString("AA") +
                  RemoteConfigStrings::GetString("B"),
              R"(1text{"n":3})");
    const std::vector<std::string> keys = RemoteConfiguration::Keys();
    EXPECT_EQ(std::vector(keys.begin(), keys.begin() + 2), (std::vector<std::string>{"A", "AA"}));
    EXPECT_EQ(std::ranges::count(keys, "B"), 1);

    StartRun();
    *remoteConfigurationSource = Folder() + "/remote.json";
    RemoteConfiguration::Initialize();
    Fetch(); // there is no such file yet
    // The new run has had no answer of its own, so the equal hash shows that the last one was
    // kept.
    EXPECT_EQ(RemoteConfigStrings::AssignmentHash(), hash);
    PrivateFile::Write(*remoteConfigurationSource, R"({"C": 1})");
    Fetch();
    EXPECT_NE(RemoteConfigStrings::AssignmentHash(), hash);
    EXPECT_EQ(RemoteConfigStrings::Find("AA"), std::nullopt);
}

TEST_F(RemoteConfigurationTest, AFileThatIsMissingIsNamedOnceAndAnAddressThatDoesNotAnswerNever) {
    for (const auto& [source, named] :
         {std::pair{Folder() + "/remote.json", 1}, {"http://127.0.0.1:9/remote.json", 0}}) {
        *remoteConfigurationSource = source;
        log.Clear();
        for (int times = 0; times < 2; times++) Fetch();
        EXPECT_EQ(log.Count(source + ": The file can't be read"), named);
        EXPECT_EQ(std::ranges::count(log.Lines(), LogLevel::Error, &LogCapture::Line::level), named);
    }
}

TEST_F(RemoteConfigurationTest, ASourceThatHangsHoldsUpNobodyForLong) {
    // Stands before the server, whose handler refers to it and to the count, so both outlive the
    // server.
    const TaskSource<HttpResponse> answer;
    int requests = 0;
    HttpListener server([&](HttpRequest) {
        requests++;
        return answer.GetTask();
    });
    *remoteConfigurationSource = server.Address();
    const Task<void> first = RemoteConfiguration::Fetch();
    ASSERT_TRUE(StepUntilReceived([&] { return requests > 0; }));
    EXPECT_TRUE(first.IsRunning());
    // Three seconds without an answer end the wait but not the request: its late answer is still
    // taken below.
    Clock::Pass(TimeSpan(0, 0, 3));
    World::Step();
    EXPECT_TRUE(first.IsCompleted());
    EXPECT_TRUE(RemoteConfiguration::Fetch().IsCompleted()) << "each module of the start would wait anew";

    TaskSource<HttpResponse>(answer).SetResult(HttpResponse{200, R"({"A": 1})"});
    EXPECT_TRUE(StepUntilReceived([] { return RemoteConfigStrings::GetString("A") == "1"; }));
    EXPECT_EQ(requests, 1);
}

TEST_F(RemoteConfigurationTest, ATestChangesTheMovesOfLevels) {
    SceneObject::Create("Tests")->AddComponent<ABTesting_LevelData>();
    const char* first = R"({"level": [5, 6], "move_percent": 80, "move_adjust": 2})";
    const char* second = R"({"ex_version": "1.0.1", "_data": [{"level": [-1], "move_percent": 120},
        {"from": 10, "to": 12, "move_percent": 10, "move_adjust": -5}, {"from": 1, "move_adjust": 9},
        {"level": [3], "variant": "C", "move_adjust": 1}]})";
    // Level 5: 80 percent of 20 are 16, and 2 make 18. Level 3: 120 percent of 25 are 30, and 1
    // makes 31; B gets only the 1, since the entry with 120 percent names no variant. Level 12
    // would fall below zero and stops at 1. The damaged text leaves the record before it in force,
    // so its 20 become 24, and the order of the cases matters.
    const struct {
        const char* record;
        int level;
        const char* variant;
        int moves, adjusted;
    } cases[] = {{first, 5, "", 20, 18},     {first, 7, "", 20, 20}, {first, 5, "B", 20, 20},
                 {second, 3, "", 25, 31},    {second, 12, "", 3, 1}, {second, 3, "B", 25, 26},
                 {"{damaged", 5, "", 20, 24}};
    for (const auto& test : cases) {
        ApplyLevelTest(test.record);
        EXPECT_EQ(ABTesting_LevelData::AdjustMoveCount(test.level, test.variant, test.moves), test.adjusted)
            << test.record << " at " << test.level;
        EXPECT_EQ(BalanceVersionAnalyticsManager::GetBalanceVersion(), 0);
    }

    ApplyLevelTest(
        R"({"ex_version": "1.1.0", "Coin_Color_Overrides": [{"from": 2, "to": 3, "coin_color_type": "GREEN"},
        {"level": [3, 4], "coin_color_type": "BLUE"}]})");
    // Level 3 is in both entries and takes the first; the range from 2 to 3 includes its end.
    EXPECT_EQ(ABTesting_LevelData::AdjustCoinColor(3, "", "GOLD"), "GREEN");
    EXPECT_EQ(ABTesting_LevelData::AdjustCoinColor(4, "", "GOLD"), "BLUE");
    EXPECT_EQ(ABTesting_LevelData::AdjustCoinColor(5, "", "GOLD"), "GOLD");
    // 1.0.1 above gave 0 and 1.1.0 gives 1, in step with the middle number.
    EXPECT_EQ(BalanceVersionAnalyticsManager::GetBalanceVersion(), 1);
}
