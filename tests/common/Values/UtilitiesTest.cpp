/*
 * Pins the results of small helpers for time stamps, texts and enumerations at their edges, by
 * plain calls with fixed input. The time tests set the clock themselves and so do not depend on
 * the day they run.
 */
#include "common/Time/TimeUtility.h"
#include "common/Values/Extensions.h"
#include "common/Values/TextUtility.h"

#include <gtest/gtest.h>

using namespace Common;

TEST(UtilitiesTest, Timestamps) {
    Clock::DriveBySteps(DateTime(2024, 3, 10, 23, 59, 59, 900));
    // The 900 milliseconds are dropped, not rounded up. The end of the day is the next midnight,
    // one second later; at midnight itself it is already that of the new day, 86400 seconds on.
    EXPECT_EQ(TimeUtility::TimestampNow(), 1710115199);
    EXPECT_EQ(TimeUtility::TimestampEndOfDay(), 1710115200);
    Clock::DriveBySteps(DateTime(2024, 3, 11));
    EXPECT_EQ(TimeUtility::TimestampEndOfDay(), 1710201600);
    // Later dates stop at the largest 32-bit signed number.
    EXPECT_EQ(TimeUtility::DateToTimestamp(DateTime(2040, 1, 1)), 2147483647);
}

TEST(UtilitiesTest, Texts) {
    EXPECT_EQ(TextUtility::TrimAllWhitespace(" a\tb\n\u00A0ä\u2003"), "abä");
    for (const auto& [json, holdsSomething] :
         {std::pair{"", false}, {" {\n} ", false}, {"[]", true}, {"words", true}})
        EXPECT_EQ(TextUtility::ValidJson(json), holdsSomething) << json;
    // The digits are read from the end, five at most: 123456 gives 65432. Missing places are
    // filled from 12345 at the same position, so 0123 becomes 3210 and then 5.
    for (const auto& [id, digits] : {std::pair{"1a2-3456", "65432"}, {"x0123", "32105"}, {"none", "12345"}})
        EXPECT_EQ(TextUtility::IdToFallbackPlayerName(id), std::string("Player #") + digits);
    // The limit counts characters, not bytes: ä takes two bytes but one of the five places.
    EXPECT_EQ(TextUtility::ShownName("ä\nb\tcd", 5), "ä b c");
    EXPECT_EQ(TextUtility::Split("a,,b,", ','), (std::vector<std::string>{"a", "", "b", ""}));
}

TEST(UtilitiesTest, EnumerationsGoRound) {
    EXPECT_EQ(Extensions::Next(DayOfWeek::Monday), DayOfWeek::Tuesday);
    EXPECT_EQ(Extensions::Next(DayOfWeek::Saturday), DayOfWeek::Sunday);
    // A value outside the enumeration leads to its first entry.
    EXPECT_EQ(Extensions::Next(DayOfWeek(40)), DayOfWeek::Sunday);
}
