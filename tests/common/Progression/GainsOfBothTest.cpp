/*
 * Merges a record that changed in two places and checks when the gains of both are added up and
 * when the record here stays as it is.
 */
#include "common/Progression/GainsOfBoth.h"
#include "engine/Text/Format.h"

#include <gtest/gtest.h>

using namespace Common;

TEST(GainsOfBoth, AreKeptWhereOneValueWouldHold) {
    const auto record = [](int wins, const char* begun, const char* end) {
        return Json::Parse(
            Format(R"({{"wins": {0}, "LIVES_SINCE": "01/11/2026 {1}:00", "LIVES": "01/11/2026 {2}:00"}})",
                   wins, begun, end));
    };
    // The common starting point. In the first case 3 and 6 wins are gains of 1 and 4 over these 2,
    // so 7; both gifts run 3 hours past 11:00, so 14:00 becomes 17:00.
    const Json before = record(2, "08:00", "11:00");
    const struct {
        const char* what;
        Json here, there, expected;
    } cases[] = {
        {"while an earlier gift lasted", record(3, "10:30", "14:00"), record(6, "10:00", "14:00"),
         record(7, "10:30", "17:00")},
        {"for a part of the time", record(3, "12:00", "15:00"), record(2, "13:00", "16:00"),
         record(3, "12:00", "18:00")},
        {"one after the other", record(0, "12:00", "15:00"), record(5, "16:00", "19:00"),
         record(0, "12:00", "15:00")},
        {"only there", before, record(3, "10:00", "14:00"), before},
        {"the same on both", record(2, "12:00", "15:00"), record(2, "12:00", "15:00"),
         record(2, "12:00", "15:00")},
    };
    for (const auto& [what, here, there, expected] : cases)
        EXPECT_EQ(WithGainsOfBoth(before, here, there, "wins").ToText(), expected.ToText()) << what;
    // With no earlier record to measure gains against, the one here is kept.
    const Json here = record(3, "10:30", "14:00");
    EXPECT_EQ(WithGainsOfBoth({}, here, record(6, "10:00", "14:00"), "wins"), here);
}
