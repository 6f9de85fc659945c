#include "common/Progression/InGameStats.h"
#include "match3/Collection/FlyToGoalUI.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/Collection/IEventGoals.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/Goals/LevelGoalsUI.h"
#include "tests/match3/Levels/LevelFixture.h"

using namespace Match3;

namespace {

// A running event that collects one kind of thing.
class Events : public IEventGoals {
public:
    Events() { TakeRole(); }
    bool IsGoalTypeInRunningCollectionEvent(Match3EventGoalTypes type) override { return type == wanted; }
    void CreateDingDong(Match3EventGoalTypes type, int amount, Vector3) override {
        shown += std::string(NameOf(type)) + " " + std::to_string(amount) + ";";
    }
    Match3EventGoalTypes wanted = Match3EventGoalTypes::None;
    std::string shown;
};

}

class PieceCollectionTest : public LevelTest {
protected:
    static int Counted(GoalType goal) {
        return GoalsManager::Instance()->GetCurrentVal(goal, PieceType::NONE);
    }
    static void Match(PieceType type) {
        Tile& tile = *Board::Instance()->GetTile(3, 3);
        PieceCollectionManager::Instance()->NofityMatch({type, PieceType::NONE}, tile,
                                                        tile.Owner().Position());
    }
    static int InTheAir() { return int(FlyToUIParent::Instance()->GetFlyers().size()); }
};

TEST_F(PieceCollectionTest, WhatAGoalWantsCountsWhenItLands) {
    Start(R"({ "_goalType": 3, "_threshold": 9 })");
    Match(PieceType::RED);
    Match(PieceType::BLUE); // nobody wants it
    EXPECT_EQ(Counted(GoalType::GEMS_BLUE), 1);
    EXPECT_EQ(Counted(GoalType::GEMS_RED), 0);
    EXPECT_EQ(InTheAir(), 1);
    int steps = 0;
    while (InTheAir() > 0 && steps < 300) {
        World::Step();
        steps++;
    }
    EXPECT_EQ(Counted(GoalType::GEMS_RED), 1);
    EXPECT_LT(steps, 60) << "a flight takes half a second";
}

TEST_F(PieceCollectionTest, WithoutADisplayItCountsAtOnce) {
    Start(R"({ "_goalType": 3, "_threshold": 9 })");
    LevelGoalsUI::Instance()->Clear();
    Match(PieceType::RED);
    EXPECT_EQ(Counted(GoalType::GEMS_RED), 1);
    EXPECT_EQ(InTheAir(), 0);
}

TEST_F(PieceCollectionTest, AFlightWhoseDisplayGoesStillCounts) {
    Start(R"({ "_goalType": 3, "_threshold": 9 })");
    Match(PieceType::RED);
    World::Steps(15);
    EXPECT_EQ(InTheAir(), 1);
    LevelGoalsUI::Instance()->Clear();
    World::Steps(60);
    EXPECT_EQ(Counted(GoalType::GEMS_RED), 1);
    EXPECT_EQ(InTheAir(), 0);
}

TEST_F(PieceCollectionTest, EventsHearOfWhatTheyCollect) {
    struct Case {
        PieceType piece;
        Match3EventGoalTypes event;
        int counted;
        const char* shown;
    };
    Start(R"({ "_goalType": 3, "_threshold": 9 })");
    for (const Case& c : {Case{PieceType::RED, Match3EventGoalTypes::RedGems, 1, "RedGems 1;"},
                          Case{PieceType::COIN, Match3EventGoalTypes::None, 0, ""},
                          Case{PieceType::SUPER_DISCO, Match3EventGoalTypes::None, 0, ""},
                          Case{PieceType::POTTEDPLANT, Match3EventGoalTypes::Unknown, 0, ""},
                          Case{PieceType::BLUE, Match3EventGoalTypes::RedGems, 0, "BlueGems 1;"}}) {
        SCOPED_TRACE(NameOf(c.piece));
        Events events;
        events.wanted = c.event;
        Stats().Clear();
        Match(c.piece);
        EXPECT_EQ(Stats().Get<int>(NameOf(c.event)), c.counted);
        EXPECT_EQ(events.shown, c.shown);
    }
}
