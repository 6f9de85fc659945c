/*
 * Checks how spans of time are written, read and reckoned with. Writing and exact parsing go by a
 * pattern, lenient parsing takes several common shapes, and arithmetic that leaves the range stops
 * at its ends.
 */
#include "engine/Time/TimeSpan.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(TimeSpan, Patterns) {
    const TimeSpan span(3, 4, 5, 6);
    // A backslash makes the next character plain text. Each letter gives what is left below the
    // larger unit, so 3 days and 4 hours show as 4h, not 76h.
    struct {
        const char* pattern;
        const char* text;
    } const cases[] = {
        {"", "3.04:05:06"},
        {"d\\.hh\\:mm\\:ss", "3.04:05:06"},
        {"dd\\:hh\\:mm\\:ss", "03:04:05:06"},
        {"hh\\:mm\\:ss", "04:05:06"},
        {"d\\d\\ h\\h", "3d 4h"},
        {"h\\h\\ m\\m\\ s\\s", "4h 5m 6s"},
        {"m\\m\\ s\\s", "5m 6s"},
        {"s\\s", "6s"},
    };
    for (const auto& c : cases) EXPECT_EQ(ToText(span, c.pattern), c.text);
    EXPECT_EQ(ToText(TimeSpan(1, 0, 0, 0), "hh\\:mm\\:ss"), "00:00:00");
    EXPECT_EQ(ToText(-span), "-3.04:05:06");
    EXPECT_EQ(ToText(TimeSpan::FromMilliseconds(1500)), "00:00:01.5000000");
    EXPECT_EQ(ToText(TimeSpan::MinValue()), "-10675199.02:48:05.4775808");
}

TEST(TimeSpan, ParsesExactly) {
    EXPECT_EQ(TimeSpan::Parse("1.00:00:00", "d\\.hh\\:mm\\:ss"), TimeSpan(1, 0, 0, 0));
    EXPECT_EQ(TimeSpan::Parse("02:03:04:05", "dd\\:hh\\:mm\\:ss"), TimeSpan(2, 3, 4, 5));
    // The exact form wants the days, two digits per field and hours below 24.
    for (const char* bad : {"", "00:15:00", "1.0:00:00", "1.24:00:00", "1.00:60:00", "1.00:00:00 ",
                            "-1.00:00:00", "99999999.00:00:00"}) {
        EXPECT_EQ(TimeSpan::Parse(bad, "d\\.hh\\:mm\\:ss"), std::nullopt) << bad;
    }
}

TEST(TimeSpan, ParsesLeniently) {
    struct {
        // A lone number is days, two with a colon are hours and minutes, and a leading minus
        // applies to all parts.
        const char* text;
        TimeSpan span;
    } const cases[] = {
        {"1.02:03:04", {1, 2, 3, 4}},
        {"00:15:00", {0, 15, 0}},
        {" 2:03 ", {2, 3, 0}},
        {"7", {7, 0, 0, 0}},
        {"1.02:03", {1, 2, 3, 0}},
        {"1:02:03:04", {1, 2, 3, 4}},
        {"-0:00:01.5", {0, 0, 0, -1, -500}},
    };
    for (const auto& c : cases) EXPECT_EQ(TimeSpan::Parse(c.text), c.span) << c.text;
    for (const char* bad :
         {"", "-", "1.", "1.5", "24:00", "1:2:3:4:5", "1:", "00:00:00.", "1.2:3:4:5", "a"}) {
        EXPECT_EQ(TimeSpan::Parse(bad), std::nullopt) << bad;
    }
}

TEST(TimeSpan, Arithmetic) {
    EXPECT_EQ(TimeSpan(1, 0, 0) * 2.5, TimeSpan(2, 30, 0));
    // The quotient is a whole number cut towards zero: 3.5 gives 3 and -3.5 gives -3.
    EXPECT_EQ(TimeSpan(7, 0, 0) / TimeSpan(2, 0, 0), 3);
    EXPECT_EQ(-TimeSpan(7, 0, 0) / TimeSpan(2, 0, 0), -3);
    EXPECT_EQ(TimeSpan(7, 0, 0) / TimeSpan::Zero(), 0);
    EXPECT_EQ(TimeSpan::FromSeconds(0.1).Ticks(), 1'000'000);
    EXPECT_EQ(TimeSpan::FromDays(1e300), TimeSpan::MaxValue());
    EXPECT_EQ(TimeSpan::MinValue() - TimeSpan(1, 0, 0), TimeSpan::MinValue());
    EXPECT_EQ(-TimeSpan::MinValue(), TimeSpan::MaxValue());
    EXPECT_EQ(TimeSpan::MaxValue() * -2, TimeSpan::MinValue());
}
