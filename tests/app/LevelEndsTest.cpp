#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/Loading/LoadLevelConfig.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "match3/Dialogs/LevelCompleteDialog.h"
#include "match3/GameMode/GameModeMatch3.h"

#include <gtest/gtest.h>

using namespace Match3;

// Whatever stands on a level's board when it is won, the celebration comes to its end.
TEST(LevelEnds, InEveryLevelThereIs) {
    for (int level = 1; LoadLevelConfig::HasLevel("Match3", level); level++) {
        LogCapture log;
        Random::Seed(uint64_t(level));
        Instantiate(Assets::RequireTemplate("Boot/Progress"));
        GameModeRuntimeManager::Instance().CustomLevelIndex = level;
        Scenes::Load("Match3", LoadMode::Single);
        World::Steps(90);
        ASSERT_NE(GameModeMatch3::Instance(), nullptr);
        GameModeMatch3::Instance()->EndGame(true);
        int steps = 0;
        while (steps < 6000 && LevelCompleteDialog::Instance() == nullptr) {
            World::Step();
            steps++;
        }
        EXPECT_LT(steps, 3600) << "the end of level " << level << " takes longer than a minute";
        for (const LogCapture::Line& line : log.Lines())
            EXPECT_LT(line.level, LogLevel::Error) << "level " << level << ": " << line.text;
        World::Shutdown();
    }
}
