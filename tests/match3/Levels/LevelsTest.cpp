// Every level that the game has is played to its end.
#include "common/Loading/LoadLevelConfig.h"
#include "common/Progression/GameLevelsConfigDataAsset.h"
#include "engine/Core/Log.h"
#include "match3/Debug/LevelPlayer.h"
#include "match3/Levels/LevelConfigFile.h"

#include <gtest/gtest.h>

using namespace Match3;

TEST(LevelsTest, AllCanBePlayedToTheirEnd) {
    const int last = GameLevelsConfigDataAsset::Instance().MaxLevel();
    EXPECT_FALSE(LoadLevelConfig::HasLevel("Match3", last + 1))
        << "there are more levels than the table says";
    for (int number = 1; number <= last; number++) {
        SCOPED_TRACE("level " + std::to_string(number));
        const auto level = LoadLevelConfig::LoadLevel<LevelConfigFile>("Match3", number);
        ASSERT_NE(level, nullptr);
        EXPECT_EQ(level->FindUnknownNames(), std::vector<std::string>());
        EXPECT_FALSE(level->Goals.empty());
        if (number == 1) EXPECT_EQ(level->LevelName, "LEVEL1");
        LogCapture log;
        for (uint64_t seed = 1; seed <= 2; seed++) EXPECT_EQ(LevelPlayer::Play(number, seed).fault, "");
        for (const LogCapture::Line& line : log.Lines()) EXPECT_LT(line.level, LogLevel::Error) << line.text;
    }
}
