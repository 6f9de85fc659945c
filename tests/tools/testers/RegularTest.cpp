/*
 * Lets one player play seven days in a row. The popups are checked each day, the levels and
 * snorbels only in the last day's report.
 */
#include "tools/testers/Regular.h"

#include "tests/app/GameFixture.h"

using namespace Snorb;

using RegularTest = GameFixture;

// tools/year plays the other fifty-one.
TEST_F(RegularTest, PlaysAWeekFromTheAgeQuestionOn) {
    Regular player(game, 1);
    Regular::Day day;
    for (int number = 1; number <= 7; number++) {
        day = player.PlayDay();
        EXPECT_LE(day.longestRowOfPopups.size(), 3u) << "day " << number;
    }
    EXPECT_GE(day.levels, 20);
    EXPECT_GE(day.snorbels, 12);
}
