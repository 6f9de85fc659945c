/*
 * Checks how level files are found by mode, variant and number, and what happens when one is
 * missing or damaged. The tests add small files under the paths the loader looks in and read them
 * back directly, through a callback, or through the questions about the next and previous level.
 */
#include "common/Loading/LoadLevelConfig.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"

#include <gtest/gtest.h>

using namespace Common;

namespace {

// No file below gives 20 moves, so a 20 would mean that the file was not read.
struct Level {
    RECORD(Level)
    int Moves = 20;
};
DESCRIBE(Level) {
    Field<&Self::Moves>();
}

// Does nothing itself; the loading routine needs a component to run on.
class Runner : public Component {
    DESCRIBED(Runner, Component)
};
DESCRIBE(Runner) {}

}

TEST(LoadLevelConfig, FindsLevelsByModeVariantAndNumber) {
    Assets::AddFile("Match3/Levels/Level912.qoconfig", R"({ "Moves": 12 })");
    // Level has no field named Later. It is passed over without a word in the log.
    Assets::AddFile("Match3_Bonus/Levels/Level912.qoconfig", R"({ "Moves": 30, "Later": true })");
    Assets::AddFile("Match3/Levels/Level913.qoconfig", R"({ "Moves": )");
    LogCapture log;
    EXPECT_EQ(LoadLevelConfig::LoadLevel<Level>("Match3", 912)->Moves, 12);
    EXPECT_EQ(LoadLevelConfig::LoadLevel<Level>("Match3", 912, "Bonus")->Moves, 30);
    // A missing file gives null silently, whereas the damaged one below is logged once.
    EXPECT_EQ(LoadLevelConfig::LoadLevel<Level>("Match3", 911), nullptr);
    EXPECT_TRUE(log.Lines().empty());
    EXPECT_EQ(LoadLevelConfig::LoadLevel<Level>("Match3", 913), nullptr); // damaged
    EXPECT_EQ(log.Lines().size(), 1u);
    // Level 911 need not exist itself; only 912 is looked for.
    EXPECT_TRUE(LoadLevelConfig::HasNextLevel("Match3", 911));
    EXPECT_FALSE(LoadLevelConfig::HasPreviousLevel("Match3", 912));
}

TEST(LoadLevelConfig, TellsTheCallbackOfALevelThatIsMissing) {
    Runner* runner = SceneObject::Create("runner")->AddComponent<Runner>();
    Assets::AddFile("Match3/Levels/Level1.qoconfig", R"({ "Moves": 9 })");
    std::string heard;
    const auto hear = [&heard](std::unique_ptr<Level> level) {
        heard += level ? std::to_string(level->Moves) : "none";
    };
    LoadLevelConfig::LoadLevelRoutine<Level>("Match3", 1, "", *runner, hear);
    LoadLevelConfig::LoadLevelRoutine<Level>("Match3", 9999, "", *runner, hear);
    // The callback is not called from within the request but in a later frame, so what it captures
    // has to live until then.
    EXPECT_EQ(heard, "");
    World::Steps(2);
    EXPECT_EQ(heard, "9none");
}

TEST(LoadLevelConfig, AFileThatDoesNotParseIsNoLevel) {
    Assets::AddFile("Match3/Levels/Level912.qoconfig", R"({ "Moves": 12 })");
    Assets::AddFile("Match3/Levels/Level913.qoconfig", R"({ "Moves": )");
    LogCapture log;
    // The level asked from may be damaged itself, as 913 is here; 912 before it is whole.
    EXPECT_TRUE(LoadLevelConfig::HasPreviousLevel("Match3", 913));
    EXPECT_FALSE(LoadLevelConfig::HasNextLevel("Match3", 912));
}
