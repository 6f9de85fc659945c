/*
 * Checks how collected pieces travel: sent off by a spawner to be counted, as a lone FlyingPiece,
 * and as a flight to a tile. SetUp puts FlyToUIParent and the spawner on one object, and pieces in
 * flight are counted as children there. Time passes by World steps alone, so the step counts pin
 * down when something leaves or lands.
 */
#include "engine/Core/Describe.h"
#include "engine/View/Camera.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/Collection/FlyingGemToTile.h"
#include "match3/Collection/FlyingPiece.h"
#include "match3/Collection/FlyingPieceUISpawner.h"
#include "match3/Goals/GoalsManager.h"
#include "tests/match3/BoardFixture.h"

using namespace Match3;

namespace {

struct Bird : FlyingGemToTile {
    DESCRIBED(Bird, FlyingGemToTile)
public:
    int arrivals = 0;
    // Counts instead of doing what the base does, so the bird can still be read after landing.
    void OnReachedDestination() override { arrivals++; }
};
DESCRIBE(Bird) {}

}

class FlyersTest : public BoardTest {
protected:
    void SetUp() override {
        SceneObject::Create("Camera")->AddComponent<Camera>();
        Load({"GRY", "RBG", "YPG"});
        SceneObject* flights = SceneObject::Create("Flights");
        flights->MakeRect();
        flights->AddComponent<FlyToUIParent>();
        spawner = flights->AddComponent<FlyingPieceUISpawner>();
    }
    static int Counted() {
        return GoalsManager::Instance()->GetCurrentVal(GoalType::GEMS_RED, PieceType::NONE);
    }
    // A flyer that lands leaves the children and joins the count, so the sum does not drop on
    // arrival.
    static int Sent() { return FlyToUIParent::Instance()->Owner().ChildCount() + Counted(); }
    Ref<FlyingPieceUISpawner> spawner;
};

TEST_F(FlyersTest, PiecesOfOneTileLeaveOneAfterAnother) {
    // From one tile, one leaves at once, the next by step 7 and the last by step 13. The piece of
    // the other tile does not queue behind them.
    for (int i = 0; i < 3; i++) spawner->NotifyMatch(PieceType::RED, At(0, 0));
    spawner->NotifyMatch(PieceType::RED, At(1, 0));
    EXPECT_EQ(Sent(), 2);
    World::Steps(5);
    EXPECT_EQ(Sent(), 2);
    World::Steps(2);
    EXPECT_EQ(Sent(), 3);
    World::Steps(6);
    EXPECT_EQ(Sent(), 4);
    spawner->OnEndGameSequenceStart();
    spawner->NotifyMatch(PieceType::RED, At(2, 0));
    EXPECT_EQ(Sent(), 4);
    World::Steps(120);
    EXPECT_EQ(Counted(), 4); // each counts when it arrives
    EXPECT_FALSE(FlyToUIParent::Instance()->HasChildren());
}

TEST_F(FlyersTest, AResetForgetsWhatWaits) {
    for (int i = 0; i < 3; i++) spawner->NotifyMatch(PieceType::RED, At(0, 0));
    spawner->OnEndGameSequenceStart();
    // The one already flying still counts; the two that wait are dropped. The spawner then accepts
    // pieces again.
    spawner->Reset();
    World::Steps(60);
    EXPECT_EQ(Counted(), 1);
    spawner->NotifyMatch(PieceType::RED, At(0, 0));
    World::Steps(60);
    EXPECT_EQ(Counted(), 2);
}

TEST_F(FlyersTest, APieceTellsThatItHasArrived) {
    FlyingPiece& piece = *SceneObject::Create("Flyer")->AddComponent<FlyingPiece>();
    const Ref<FlyingPiece> alive = &piece;
    int arrivals = 0;
    piece.Init({1, 2}, {5, 2}, PieceType::RED, [&] { arrivals++; });
    World::Steps(59);
    EXPECT_EQ(arrivals, 0);
    EXPECT_NEAR(piece.Owner().Position().x, 5, 0.1f);
    World::Steps(3);
    EXPECT_EQ(arrivals, 1);
    EXPECT_EQ(alive, nullptr);
}

TEST_F(FlyersTest, ABirdNeedsTheTimeOfTheStraightWay) {
    Bird& bird = *SceneObject::Create("Bird")->AddComponent<Bird>();
    const Vector3 dest = At(2, 2).Owner().Position();
    bird.Init(dest - Vector3(3, 4), At(2, 2));
    // The offset (3, 4) is 5 long and takes half a second, about 30 steps.
    EXPECT_FLOAT_EQ(bird.FlyTime(), 0.5f);
    World::Steps(29);
    EXPECT_EQ(bird.arrivals, 0);
    World::Steps(3);
    EXPECT_GE(bird.arrivals, 1);
    EXPECT_EQ(bird.Owner().Position(), dest);

    Bird& near = *SceneObject::Create("Bird")->AddComponent<Bird>();
    near.Init(At(2, 2).Owner().Position(), At(2, 2)); // the board is still coming to its place
    World::Step();
    EXPECT_EQ(near.arrivals, 1);
}
