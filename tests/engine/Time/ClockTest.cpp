/*
 * Drives the clock by hand and checks how steps, sleep and a changed device time show in each kind
 * of time.
 */
#include "engine/Time/Clock.h"

#include "engine/Core/AppStatic.h"
#include "engine/Time/Stopwatch.h"
#include <gtest/gtest.h>

using namespace Engine;

TEST(Clock, StepsDriveAllOfItHeadless) {
    AppStaticBase::ResetAll();
    const DateTime start(2025, 1, 1);
    Clock::DriveBySteps(start);
    const double realBefore = Clock::RealSeconds();
    Stopwatch watch = Stopwatch::StartNew();
    for (int i = 0; i < 120; i++) Clock::Advance(1.0 / 60);
    EXPECT_NEAR(Clock::GameSeconds(), 2, 1e-9);
    EXPECT_NEAR(Clock::RealSeconds() - realBefore, 2, 1e-9);
    EXPECT_NEAR((Clock::UtcNow() - start).TotalSeconds(), 2, 1e-6);
    EXPECT_EQ(Clock::Steps(), 120);

    watch.Stop();
    Clock::Advance(5);
    // The five seconds passed while the watch stood, so it still shows 2, and 3 after the next
    // second.
    EXPECT_NEAR(watch.Seconds(), 2, 1e-9);
    watch.Start();
    Clock::Advance(1);
    EXPECT_NEAR(watch.Elapsed().TotalSeconds(), 3, 1e-6);

    // The player sets the device's clock back: the real seconds do not care.
    Clock::SetUtcNow(DateTime(2020, 1, 1));
    EXPECT_EQ(Clock::UtcNow().Year(), 2020);
    EXPECT_NEAR(Clock::RealSeconds() - realBefore, 8, 1e-9);

    // Time that the player sees go by is no sleep.
    Clock::Pass(TimeSpan::FromHours(1));
    Clock::Sleep(TimeSpan::FromHours(8));
    // Only the sleep counts here, while the real seconds take all nine hours on top of the 2, 5
    // and 1 from the advances.
    EXPECT_NEAR(Clock::SecondsSinceStep(), 8 * 3600, 1e-6);
    EXPECT_NEAR(Clock::RealSeconds() - realBefore, 8 + 9 * 3600, 1e-6);
    EXPECT_EQ(Clock::UtcNow().Hour(), 9);
    Clock::Advance(1);
    EXPECT_NEAR(Clock::SecondsSinceStep(), 0, 1e-6);
    AppStaticBase::ResetAll();
    EXPECT_EQ(Clock::Steps(), 0);
    // Without the reset the date would still be in 2020.
    EXPECT_GT(Clock::UtcNow().Year(), 2020);
}
