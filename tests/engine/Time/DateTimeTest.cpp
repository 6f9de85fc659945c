/*
 * Checks dates and times against the calendar: as text by patterns and in ISO form, in arithmetic,
 * as Unix time, in JSON and across time zones. Text that does not fit gives nullopt, and
 * arithmetic that leaves the range stops at MinValue or MaxValue instead of wrapping. Values count
 * as UTC until TimeZone turns them into local time. The zone tests change state of the whole
 * process, so they end by setting it again.
 */
#include "engine/Time/DateTime.h"

#include "engine/Core/Json.h"
#include "engine/Text/Format.h"
#include "engine/Time/TimeZone.h"
#include <gtest/gtest.h>

using namespace Engine;

// The last day of a long month, an hour past noon and single-digit parts make a wrong pattern or a
// missing zero show.
static const DateTime evening(2025, 1, 31, 19, 5, 9);

TEST(DateTime, PatternsPrintAndParseBack) {
    struct {
        const char* pattern;
        const char* text;
        // What the pattern leaves out comes back as its start: MM/yyyy gives the first of the
        // month at midnight, h:mm tt the first day of year 1.
        DateTime parsed;
    } const cases[] = {
        {"", "01/31/2025 19:05:09", evening},
        {"u", "2025-01-31 19:05:09Z", evening},
        {"dd/MM/yyyy h:mm tt", "31/01/2025 7:05 PM", DateTime(2025, 1, 31, 19, 5)},
        {"MM/dd/yyyy h:mm tt", "01/31/2025 7:05 PM", DateTime(2025, 1, 31, 19, 5)},
        {"dd.MM.yyyy HH:mm:ss", "31.01.2025 19:05:09", evening},
        {"yy-MM-dd HH:mm:ss", "25-01-31 19:05:09", evening},
        {"yyMMdd", "250131", DateTime(2025, 1, 31)},
        {"MM/yyyy", "01/2025", DateTime(2025, 1, 1)},
        {"h:mm tt", "7:05 PM", DateTime(1, 1, 1, 19, 5)},
        {"hh:mm:ss tt", "07:05:09 PM", DateTime(1, 1, 1, 19, 5, 9)},
        {"dddd, d MMM yyyy", "Friday, 31 Jan 2025", DateTime(2025, 1, 31)},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(ToText(evening, c.pattern), c.text);
        EXPECT_EQ(DateTime::Parse(c.text, c.pattern), c.parsed) << c.text;
    }
    EXPECT_EQ(Format("${0}-{1:yyMMdd}", "Gold", evening), "$Gold-250131");
    // Only the first colon ends the index; the second belongs to the pattern.
    EXPECT_EQ(Format("{0:HH:mm}", evening), "19:05");
}

TEST(DateTime, NoonAndMidnight) {
    EXPECT_EQ(DateTime::Parse("12:00 AM", "h:mm tt")->Hour(), 0);
    EXPECT_EQ(DateTime::Parse("12:00 pm", "h:mm tt")->Hour(), 12);
    EXPECT_EQ(ToText(DateTime(2025, 1, 1, 0, 30), "h:mm tt"), "12:30 AM");
    EXPECT_EQ(ToText(DateTime(2025, 1, 1, 12, 30), "h:mm tt"), "12:30 PM");
}

TEST(DateTime, RefusesWhatDoesNotFitThePattern) {
    // Among the rules broken here: dd wants two digits, a 12-hour clock has neither 0 nor 13, and
    // 2023 had no 29 February.
    const char* const bad[][2] = {
        {"2024-12-31", "dd/MM/yyyy h:mm tt"},
        {"31/12/2024 7:00", "dd/MM/yyyy h:mm tt"},
        {"31/12/2024 13:00 PM", "dd/MM/yyyy h:mm tt"},
        {"31/12/2024 0:00 AM", "dd/MM/yyyy h:mm tt"},
        {"1/12/2024 7:00 AM", "dd/MM/yyyy h:mm tt"},
        {" 31/12/2024 7:00 AM", "dd/MM/yyyy h:mm tt"},
        {"29.02.2023 00:00:00", "dd.MM.yyyy HH:mm:ss"},
        {"01.01.2023 24:00:00", "dd.MM.yyyy HH:mm:ss"},
        {"01.13.2023 00:00:00", "dd.MM.yyyy HH:mm:ss"},
        {"00/2023", "MM/yyyy"},
        {"01/0000", "MM/yyyy"},
        {"", "h:mm tt"},
    };
    for (const auto& c : bad) EXPECT_EQ(DateTime::Parse(c[0], c[1]), std::nullopt) << c[0] << " as " << c[1];
    for (const char* text : {"", "0", "yesterday", "2024-01-01T00:00:00.Z", "2024-01-01T00:00:00+2"}) {
        EXPECT_EQ(DateTime::Parse(text), std::nullopt) << text;
    }
}

TEST(DateTime, BothEndsAreRealValues) {
    EXPECT_EQ(ToText(DateTime::MinValue(), "u"), "0001-01-01 00:00:00Z");
    EXPECT_EQ(ToText(DateTime::MaxValue(), "u"), "9999-12-31 23:59:59Z");
    for (DateTime end : {DateTime::MinValue(), DateTime::MaxValue()})
        EXPECT_EQ(DateTime::Parse(ToIsoText(end)), end);
    EXPECT_EQ(DateTime::MinValue().AddSeconds(-1), DateTime::MinValue());
    EXPECT_EQ(DateTime::MaxValue() + TimeSpan::MaxValue(), DateTime::MaxValue());
    EXPECT_EQ(DateTime::MaxValue().AddMonths(1), DateTime::MaxValue());
    EXPECT_EQ(DateTime::MinValue().AddMonths(std::numeric_limits<int>::min()), DateTime::MinValue());
}

TEST(DateTime, EveryDayOfTheCalendarReturns) {
    // 400 years are one whole round of the calendar.
    DateTime day(1999, 12, 31);
    int year = 1999, month = 12, date = 31;
    // 146,097 is 400 times 365 plus 97 leap days. The two extra rounds take in the starting day
    // and the first day of 2400.
    for (int i = 0; i < 146097 + 2; i++) {
        ASSERT_EQ(day, DateTime(year, month, date));
        ASSERT_TRUE(day.Year() == year && day.Month() == month && day.Day() == date) << ToText(day);
        day += TimeSpan(1, 0, 0, 0);
        if (++date > DateTime::DaysInMonth(year, month)) date = 1, month++;
        if (month > 12) month = 1, year++;
    }
    EXPECT_EQ(DateTime(2024, 2, 29).GetDayOfWeek(), DayOfWeek::Thursday);
}

TEST(DateTime, MonthsKeepToTheCalendar) {
    // February has no 31st, so the day drops to the 28th and the time of day stays.
    EXPECT_EQ(evening.AddMonths(1), DateTime(2025, 2, 28, 19, 5, 9));
    EXPECT_EQ(evening.AddMonths(-1), DateTime(2024, 12, 31, 19, 5, 9));
    EXPECT_EQ(DateTime(2024, 2, 29).AddMonths(12), DateTime(2025, 2, 28));
}

TEST(DateTime, UnixTime) {
    EXPECT_EQ(DateTime(1970, 1, 2).UnixSeconds(), 86400);
    // The seconds are held to the range of an int, which ends in January 2038.
    EXPECT_EQ(DateTime(2100, 1, 1).UnixSeconds(), std::numeric_limits<int>::max());
    EXPECT_EQ(DateTime::MinValue().UnixSeconds(), std::numeric_limits<int>::min());
    EXPECT_EQ(DateTime::FromUnixSeconds(1'700'000'000), DateTime(2023, 11, 14, 22, 13, 20));
    EXPECT_EQ(DateTime::FromUnixSeconds(std::numeric_limits<std::int64_t>::max()), DateTime::MaxValue());
    EXPECT_EQ(DateTime(1970, 1, 1, 0, 0, 2, 5).UnixMilliseconds(), 2005);
}

TEST(DateTime, Iso) {
    EXPECT_EQ(ToIsoText(evening), "2025-01-31T19:05:09Z");
    // The offset is only written behind the time, not applied to it; Parse does apply it, and
    // 19:05 at -03:30 becomes 22:35.
    EXPECT_EQ(ToIsoText(evening + TimeSpan::FromMilliseconds(250), TimeSpan(-3, -30, 0)),
              "2025-01-31T19:05:09.25-03:30");
    EXPECT_EQ(DateTime::Parse("2025-01-31T19:05:09.25-03:30"), DateTime(2025, 1, 31, 22, 35, 9, 250));
    EXPECT_EQ(DateTime::Parse("2025-01-31T19:05:09"), evening);
    EXPECT_EQ(DateTime::Parse("2025-01-31 19:05:09Z"), evening);
}

TEST(DateTime, Json) {
    DateTime value = evening;
    CustomValue<DateTime>::FromJson(value, CustomValue<DateTime>::ToJson(DateTime::MaxValue()));
    EXPECT_EQ(value, DateTime::MaxValue());
    EXPECT_THROW(CustomValue<DateTime>::FromJson(value, "soon"), JsonError);
    TimeSpan span;
    CustomValue<TimeSpan>::FromJson(span, "1.00:00:00");
    EXPECT_EQ(span, TimeSpan(1, 0, 0, 0));
}

TEST(DateTime, Zones) {
    ASSERT_TRUE(TimeZone::Set("Europe/Berlin"));
    EXPECT_EQ(TimeZone::ToLocal(DateTime(2025, 7, 1, 12)), DateTime(2025, 7, 1, 14));
    EXPECT_EQ(TimeZone::DisplayName(), "Central European Standard Time");
    EXPECT_FALSE(TimeZone::Set("Nowhere/Atlantis"));
    ASSERT_TRUE(TimeZone::Set("America/New_York"));
    // New York lies behind UTC, so the earliest value cannot go lower and stays.
    EXPECT_EQ(TimeZone::ToLocal(DateTime::MinValue()), DateTime::MinValue());
    TimeZone::Set("");
}

TEST(DateTime, TheDevicesZoneFollowsItsOwnRules) {
    const char* const before = std::getenv("TZ");
    // A copy, because setenv may invalidate what getenv returned.
    const std::string zone = before != nullptr ? before : "";
    // POSIX counts hours west of Greenwich, so -3 means UTC+3 and -5 means UTC+5. Summer runs from
    // the first Sunday in April to the first in October, when 2:00 falls back to 0:00 at 21:00
    // UTC. At 22:00 UTC on 3 October 2026 it is therefore 1:00 on the 4th for the second time.
    setenv("TZ", "WINTER-3SUMMER-5,M4.1.0,M10.1.0", 1);
    for (const auto& [local, utc] : {std::pair(DateTime(2026, 1, 1, 12), DateTime(2026, 1, 1, 9)),
                                     {DateTime(2026, 7, 1, 12), DateTime(2026, 7, 1, 7)},
                                     {DateTime(2026, 10, 4, 1), DateTime(2026, 10, 3, 22)}}) {
        EXPECT_EQ(TimeZone::ToLocal(utc), local);
    }
    setenv("TZ", "Asia/Tokyo", 1); // it has travelled
    // The zone may not be remembered from the calls above.
    EXPECT_EQ(TimeZone::ToLocal(DateTime(2026, 1, 1)), DateTime(2026, 1, 1, 9));
    before != nullptr ? setenv("TZ", zone.c_str(), 1) : unsetenv("TZ");
}
