#include "common/Loading/LoadLevelConfig.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"

#include <gtest/gtest.h>

using namespace Common;

namespace {

struct Level {
    RECORD(Level)
    int Moves = 20;
};
DESCRIBE(Level) {
    Field("Moves", &Self::Moves);
}

class Runner : public Component {
    DESCRIBED(Runner, Component)
};
DESCRIBE(Runner) {}

}

// Of a game mode without levels of its own.
TEST(LoadLevelConfig, FindsLevelsByModeVariantAndNumber) {
    Assets::AddFile("Chess/Levels/Level12.qoconfig", R"({ "Moves": 12 })");
    Assets::AddFile("Chess_Bonus/Levels/Level12.qoconfig", R"({ "Moves": 30, "Later": true })");
    Assets::AddFile("Chess/Levels/Level13.qoconfig", R"({ "Moves": )");
    LogCapture log;
    EXPECT_EQ(LoadLevelConfig::LoadLevel<Level>("Chess", 12)->Moves, 12);
    EXPECT_EQ(LoadLevelConfig::LoadLevel<Level>("Chess", 12, "Bonus")->Moves, 30);
    EXPECT_EQ(LoadLevelConfig::LoadLevel<Level>("Chess", 11), nullptr);
    EXPECT_TRUE(log.Lines().empty());
    EXPECT_EQ(LoadLevelConfig::LoadLevel<Level>("Chess", 13), nullptr); // damaged
    EXPECT_EQ(log.Lines().size(), 1u);
    EXPECT_TRUE(LoadLevelConfig::HasNextLevel("Chess", 11));
    EXPECT_FALSE(LoadLevelConfig::HasPreviousLevel("Chess", 12));
}

TEST(LoadLevelConfig, TellsTheCallbackOfALevelThatIsMissing) {
    Runner* runner = SceneObject::Create("runner")->AddComponent<Runner>();
    Assets::AddFile("Chess/Levels/Level1.qoconfig", R"({ "Moves": 9 })");
    std::string heard;
    const auto hear = [&heard](std::unique_ptr<Level> level) {
        heard += level ? std::to_string(level->Moves) : "none";
    };
    LoadLevelConfig::LoadLevelRoutine<Level>("Chess", 1, "", *runner, hear);
    LoadLevelConfig::LoadLevelRoutine<Level>("Chess", 9999, "", *runner, hear);
    EXPECT_EQ(heard, "");
    World::Steps(2);
    EXPECT_EQ(heard, "9none");
}
