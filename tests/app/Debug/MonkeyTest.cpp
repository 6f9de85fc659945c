#include "app/Debug/Monkey.h"

#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/Store/Profile.h"
#include "engine/Store/ScratchProfile.h"
#include "engine/Time/Clock.h"

#include <gtest/gtest.h>

using namespace Snorb;

// Ten minutes of everything at once. tools/monkey plays for hours.
TEST(Monkey, CannotBreakTheGame) {
    for (const uint64_t seed : {1, 2}) {
        LogCapture log;
        const ScratchProfile profile;
        Profile::SetFolder(profile.Folder());
        Random::Seed(seed);
        Clock::DriveBySteps(DateTime(2026, 1, 1, 12, 0, 0));
        Scenes::Load("Boot", LoadMode::Single);
        Monkey monkey(seed);
        for (int step = 0; step < 5 * 3600; step++) monkey.Step();
        for (const std::string& fault : monkey.TakeFaults())
            ADD_FAILURE() << "seed " << seed << ": " << fault;
        for (const LogCapture::Line& line : log.Lines())
            EXPECT_LT(line.level, LogLevel::Error) << "seed " << seed << ": " << line.text;
        World::Shutdown();
    }
}
