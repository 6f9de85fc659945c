/*
 * Exercises an obstacle that gathers pieces of one colour: first how CanCollect claims against
 * TotalRemaining, then how a spawned flyer reports its landing. TestCollector fills in the
 * obstacle's hit and match hooks with empty bodies and counts FinishCollect calls, so a test can
 * watch arrivals without further effects.
 */
#include "match3/Obstacles/PieceCollectObstacle.h"
#include "engine/Core/Describe.h"
#include "match3/Collection/FlyingPiece.h"
#include "tests/match3/BoardFixture.h"

using namespace Match3;

namespace Match3 {

class TestCollector : public PieceCollectObstacle {
    DESCRIBED(TestCollector, PieceCollectObstacle)
public:
    int arrived = 0;

    // Keeps the address of the caller's object, not a copy, so the flyer has to stay alive while
    // the collector uses it.
    void SetFlyer(const FlyingPiece& flyer) { _flyingPieceTemplate = &flyer; }
    void FinishCollect() override { arrived++; }
    void OnTileMatched(Object*, int) override {}
    void OnAdjacentTileMatched(Match*, int) override {}
    bool BlocksFalling() const override { return false; }
    void OnHit(int) override {}
    void OnMatch() override {}
};
DESCRIBE(TestCollector) {}

}

class PieceCollectObstacleTest : public BoardTest {
protected:
    void SetUp() override {
        Load({"BG", "GB"});
        collector = SceneObject::Create("Collector")->AddComponent<TestCollector>();
        collector->SetColorType(PieceType::RED);
        collector->TotalRemaining = 1;
    }
    Ref<TestCollector> collector;
};

TEST_F(PieceCollectObstacleTest, ClaimsPiecesOfItsColourWhileItWantsAny) {
    EXPECT_FALSE(collector->CanCollect(PieceType::BLUE, true));
    EXPECT_TRUE(collector->CanCollect(PieceType::RED, false));
    // Asking with false left the count at 1; claiming with true lowers it to 0, so the next claim
    // is refused.
    EXPECT_EQ(collector->TotalRemaining, 1);
    EXPECT_TRUE(collector->CanCollect(PieceType::RED, true));
    EXPECT_FALSE(collector->CanCollect(PieceType::RED, true));
    EXPECT_EQ(collector->TotalRemaining, 0);
}

TEST_F(PieceCollectObstacleTest, APieceCountsWhenItLands) {
    const FlyingPiece& flyer = *SceneObject::Create("Flyer")->AddComponent<FlyingPiece>();
    collector->SetFlyer(flyer);
    collector->SpawnFlyingPiece(PieceType::RED, At(1, 0));
    World::Steps(50);
    // The flyer is still under way after 50 steps and has landed by step 70, when its object is
    // gone too.
    EXPECT_EQ(collector->arrived, 0);
    const SceneObject* flying = World::FindObject("FlyingPiece(RED)_1_0");
    EXPECT_NE(flying, nullptr);
    World::Steps(20);
    EXPECT_EQ(collector->arrived, 1);
    EXPECT_EQ(World::FindObject("FlyingPiece(RED)_1_0"), nullptr);
}
