/*
 * Checks how analytics values are converted on their way to a platform, by reading the notes a
 * recording platform took.
 */
#include "common/Analytics/CurrencyAnalyticPayload.h"
#include "tests/common/Analytics/AnalyticsNotes.h"

#include <gtest/gtest.h>

using namespace Common;

TEST(AnalyticsManager, ConvertsForThePlatformsAndTellsOfOneStoreVisit) {
    AnalyticsNotes analytics;
    AnalyticsManager& manager = *AnalyticsManager::Instance();
    manager.SendEventSeasonMilestoneComplete("pass", 3, true);
    manager.SendEventEventComplete("event_acorns");
    // The prefix goes only from the front: "event_acorns" becomes "acorns", but "my_event_acorns"
    // stays.
    manager.SendEventEventComplete("my_event_acorns");
    manager.SendFirstIapStoreVisit("page");
    // The second visit leaves no note.
    manager.SendFirstIapStoreVisit("dialog");
    EXPECT_EQ(analytics.Take(), "season pass 3 premium;event acorns;event my_event_acorns;store page;");
}

TEST(DoubleParts, SplitsIntoBaseAndExponent) {
    // 1500 is 1.5 * 10^3, while -20 stays whole; zero and infinity both give base 0 with exponent
    // 1.
    const std::tuple<float, double, int> cases[] = {{0, 0, 1},      {7, 7, 0},     {1000, 1, 3},
                                                    {1500, 1.5, 3}, {-20, -20, 0}, {INFINITY, 0, 1}};
    for (const auto& [value, base, exponent] : cases) {
        EXPECT_EQ(DoubleParts::Of(value).Base, base) << value;
        EXPECT_EQ(DoubleParts::Of(value).Exp, exponent) << value;
    }
}
