// All that a new kind of obstacle takes: its class, its template and its line in the settings.
#include "engine/Core/Describe.h"
#include "match3/Obstacles/BlockObstacle.h"
#include "tests/match3/Obstacles/ObstacleFixture.h"
#include "tools/testers/GoalAudit.h"

namespace Match3 {

// Registered while the program starts, so the name is known before a test reads it from the
// settings or a level.
static const ObstacleType WASPNEST = AddObstacleType("WASPNEST");

class WaspNest : public BlockObstacle {
    DESCRIBED(WaspNest, BlockObstacle)
public:
    // Has to agree with OnHit, which counts the goal once per hit: a nest with 3 hits left still
    // adds 3.
    int CountsLeft() const override { return HitsRemaining; }
    void OnHit(int) override {
        CountGoal();
        if (--HitsRemaining < 1) OnMatch();
    }
    void OnMatch() override { Burst(); }
};
DESCRIBE(WaspNest) {}

class NewObstacleTest : public ObstacleBoardTest {
protected:
    static void AddContent() {
        Assets::AddFile("templates/WaspNest.json", R"({ "name": "WaspNest", "components": { "WaspNest": {
            "_width": 2, "_goalType": "WASPNEST" } } })");
        std::string settings = *Assets::Text("tables/Match3GameSettings.json");
        const std::string_view list = R"("ObstacleTemplates": [)";
        // Goes in right behind the opening bracket and ends with a comma, so the list must already
        // have an entry to follow it.
        settings.insert(settings.find(list) + list.size(),
                        R"({ "ObstacleType": "WASPNEST", "Template": "template:WaspNest" }, )");
        Assets::AddFile("tables/Match3GameSettings.json", settings);
    }
};

TEST_F(NewObstacleTest, PlaysAndCountsAsItsTemplateSays) {
    AddContent();
    const GoalType goal = ParseEnum<GoalType>("WASPNEST").value();
    // The content must be added before this, as the level names the new type. Lower case in the
    // level file works too.
    LoadLevel(LevelOf({Placed(1, 1, "waspnest", R"("HitsRemaining": 3)")}, {}, {{goal, 3}}));
    const Snorb::GoalAudit audit;
    World::Steps(45);
    // The template's width of 2 covers (1,1) and (2,1), one nest on two tiles.
    EXPECT_EQ(Count(WASPNEST), 2);
    Blast(2, 1);
    MatchBeside(1, 1);
    EXPECT_EQ(Counted(goal), 2);
    // The audit compares again after the nest is gone, when no counts may be left over.
    EXPECT_EQ(audit.FindMistake(), "");
    Blast(1, 1);
    EXPECT_EQ(Count(WASPNEST), 0);
    EXPECT_EQ(audit.FindMistake(), "");
}

}
