/*
 * Checks that a second cloud handler gives way to the first, that a reset leaves the online status
 * alone, and how leaderboard texts become numbers.
 */
#include "engine/Core/Log.h"
#include "tests/common/Cloud/FakeCloud.h"

#include <gtest/gtest.h>

using namespace Common;

TEST(CloudServiceHandler, TheFirstOneStays) {
    EXPECT_EQ(CloudServiceHandler::CloudIO(), nullptr);
    FakeCloud& first = FakeCloud::Make();
    EXPECT_TRUE(FakeCloud::Make().Owner().IsDestroyed());
    EXPECT_EQ(CloudServiceHandler::Instance(), &first);
    first.Reset();
    EXPECT_FALSE(first.Initialized());
    EXPECT_EQ(first.OnlineStatus(), CloudServiceHandler::OnlineState::ONLINE);
}

TEST(LeaderboardInfo, ReadsWhatIsANumber) {
    LogCapture log;
    EXPECT_EQ((LeaderboardInfo{" 7 ", "Pip", "id", "1234567"}.GetRankAsNumber()), 7);
    EXPECT_EQ(LeaderboardInfo::GetFormattedString("1234567"), "1,234,567");
    // Empty text, text with separators and 2147483648, one more than an int holds, each give "0"
    // and a logged error instead of an exception.
    for (const std::string text : {"", "1,234", "2147483648"}) {
        EXPECT_EQ(LeaderboardInfo::GetFormattedString(text), "0");
        EXPECT_TRUE(log.Has("Error parsing string: " + text));
    }
    EXPECT_EQ((FullLeaderboardData{{{"1", "Pip", "id", "30"}}, 1, 20}.ToString()),
              "CohortSize: 1, MaxCohortSize: 20, Entries: [{Id: Pip, Rank: 1, Score: 30}, ]");
}
