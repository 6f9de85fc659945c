#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/Loading/LoadLevelConfig.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "match3/Board/Board.h"
#include "match3/Dialogs/LevelCompleteDialog.h"
#include "match3/EndGame/EndGameManager.h"
#include "match3/GameMode/GameModeMatch3.h"

#include <gtest/gtest.h>

using namespace Match3;

// The levels are dealt out to so many tests.
constexpr int Shares = 8;

class LevelEnds : public testing::TestWithParam<int> {};

// Whatever stands on a level's board when it is won, the celebration comes to its end. Where its time runs out
// first, no coin is lost by that, and it is not because something on the board hangs.
TEST_P(LevelEnds, InEveryLevelThereIs) {
    for (int level = GetParam() + 1; LoadLevelConfig::HasLevel("Match3", level); level += Shares) {
        LogCapture log;
        Random::Seed(uint64_t(level));
        Instantiate(Assets::RequireTemplate("Boot/Progress"));
        GameModeRuntimeManager::Instance().CustomLevelIndex = level;
        Scenes::Load("Match3", LoadMode::Single);
        World::Steps(90);
        ASSERT_NE(GameModeMatch3::Instance(), nullptr);
        GameModeMatch3::Instance()->EndGame(true);
        int steps = 0, mostCoins = 0;
        while (steps < 6000 && LevelCompleteDialog::Instance() == nullptr) {
            if (const EndGameManager* end = EndGameManager::Instance())
                mostCoins = std::max(mostCoins, end->GetExpectedCoins());
            World::Step();
            steps++;
        }
        EXPECT_LT(steps, 3600) << "the end of level " << level << " takes longer than a minute";
        EXPECT_GE(EndGameManager::Instance()->GetCoins(), mostCoins) << "level " << level;
        for (steps = 0; steps < 900 && !Board::Instance()->IsBoardAtRest(); steps++) World::Step();
        EXPECT_LT(steps, 900) << "the board of level " << level << " does not come to rest";
        for (const LogCapture::Line& line : log.Lines())
            EXPECT_LT(line.level, LogLevel::Error) << "level " << level << ": " << line.text;
        World::Shutdown();
    }
}
INSTANTIATE_TEST_SUITE_P(, LevelEnds, testing::Range(0, Shares));
