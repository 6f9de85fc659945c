/*
 * Covers how special pieces take hits: how many they need, which sources count and what reaches
 * the goals. Middle turns the centre of a three-by-three board into the piece under test, and the
 * two Hit helpers call that piece directly with a neighbouring match or a powerup's explosion.
 * Tests that expect a piece to break hold it in a Ref, which compares equal to nullptr once the
 * piece is gone. Loops shut the world down after each case, so that Middle can load a new board.
 */
#include "engine/Graphics/Sprite.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Obstacles/ObstacleFactory.h"
#include "match3/Pieces/Variants/BowTiePieceVariant.h"
#include "match3/Pieces/Variants/MultiHitPieceVariant.h"
#include "tests/match3/BoardFixture.h"
#include "tests/match3/HitSources.h"

using namespace Match3;

class PieceVariantTest : public BoardTest {
protected:
    // The piece in the middle; nothing round it matches.
    Piece& Middle(PieceType type, PieceType color = PieceType::NONE, int startState = 0) {
        Load({"BGB", "GBG", "BGB"});
        Piece& piece = *At(1, 1).GetPiece();
        // Changes the piece that was loaded there instead of creating another; one step then runs
        // before the test touches it.
        piece.SetPieceInfo(type, color, startState, {});
        World::Step();
        return piece;
    }
    // The default argument is evaluated at each call, so calls without a match are separate
    // matches. Pass the same match again to repeat one hit.
    static void HitFromSide(Piece& piece, PieceType type, const MatchPtr& match = MakeMatch({})) {
        piece.OnAdjacentTileMatched(type, match);
    }
    static void HitByPowerup(Piece& piece, Object& source, int numHits = 1) {
        piece.OnExplodedByPowerup({0, 0}, &source, nullptr, numHits, false);
    }
    static int Count(GoalType goal, PieceType color = PieceType::NONE) {
        return GoalsManager::Instance()->GetCurrentVal(goal, color);
    }
};

TEST_F(PieceVariantTest, SomePiecesTakeTwoHits) {
    for (const PieceType type : {PieceType::VASE, PieceType::OYSTER, PieceType::PUMPKIN, PieceType::SOAP,
                                 PieceType::TREASUREBOTTLE}) {
        const Ref<Piece> piece = &Middle(type);
        const MatchPtr match = MakeMatch({});
        HitFromSide(*piece, PieceType::RED, match);
        // The repeated match costs nothing: the piece goes from 2 to 1, and only a new match
        // breaks it.
        HitFromSide(*piece, PieceType::RED, match); // the same again
        EXPECT_EQ(piece->GetCurrentPieceVariant()->HitsRemaining, 1) << NameOf(type);
        HitFromSide(*piece, PieceType::RED);
        EXPECT_EQ(piece, nullptr) << NameOf(type);
        World::Shutdown();
    }
}

TEST_F(PieceVariantTest, SourcesCountAsTheyMay) {
    struct {
        Object* (*make)();
        // The first is how often the source strikes, the second how many hits each strike carries.
        int hits, numHits;
        bool breaks;
    } cases[] = {
        {[]() -> Object* { return &MakeSource<TestPowerup>(); }, 2, 1, false},
        {[]() -> Object* { return &MakeSource<TestPowerup>(); }, 1, 2, true},
        {[]() -> Object* { return &MakeSource<TestRocket>(); }, 3, 1, false},
        {[]() -> Object* { return &MakeSource<TestHelicopter>(); }, 2, 1, true},
    };
    for (const auto& test : cases) {
        const Ref<Piece> vase = &Middle(PieceType::VASE);
        Object* source = test.make();
        // All strikes of a case come from one source. A powerup or rocket that strikes again does
        // not count again, while a helicopter does. The loop checks the Ref each time, because a
        // broken vase can no longer be dereferenced.
        for (int i = 0; i < test.hits && vase != nullptr; i++) HitByPowerup(*vase, *source, test.numHits);
        // The pointer difference gives the index of the failing case; it works because test is a
        // reference into the array.
        EXPECT_EQ(vase == nullptr, test.breaks) << &test - cases;
        World::Shutdown();
    }
}

TEST_F(PieceVariantTest, ARocketBombHitsTwiceBesideItsOriginOnly) {
    struct {
        Vector2Int origin;
        bool metObstacle;
        int hits;
    } cases[] = {{{0, 0}, false, 2}, {{0, 0}, true, 1}, {{5, 1}, false, 1}};
    for (const auto& test : cases) {
        Piece& gem = Middle(PieceType::ROCKGEM);
        PieceVariant& variant = *gem.GetCurrentPieceVariant();
        // Raised so that the gem outlasts all four rockets and the loss can be read off.
        variant.HitsRemaining = 9;
        const auto combo = std::make_shared<HitterInfo>();
        combo->Origin = test.origin;
        combo->HitObstacleBlocksMatching = test.metObstacle;
        // The rockets are four separate sources, so what limits them is the combo they share. From
        // (0, 0), next to the gem's corner, two count and 9 becomes 7; from (5, 1), or once the
        // combo has met an obstacle, only one does.
        for (int i = 0; i < 4; i++) {
            TestRocket& rocket = MakeSource<TestRocket>();
            rocket.combo = combo;
            HitByPowerup(gem, rocket);
        }
        EXPECT_EQ(variant.HitsRemaining, 9 - test.hits) << &test - cases;
        World::Shutdown();
    }
}

TEST_F(PieceVariantTest, OnlyAPowerupOpensTheRockRoundAGem) {
    const Ref<Piece> gem = &Middle(PieceType::ROCKGEM);
    HitFromSide(*gem, PieceType::RED);
    // At 2 the match beside it has no effect. The powerup brings the gem to 1, and from there a
    // match is enough to break it.
    EXPECT_EQ(gem->GetCurrentPieceVariant()->HitsRemaining, 2);
    HitByPowerup(*gem, MakeSource<TestPowerup>());
    EXPECT_EQ(gem->GetCurrentPieceVariant()->HitsRemaining, 1);
    HitFromSide(*gem, PieceType::RED);
    EXPECT_EQ(gem, nullptr);
    EXPECT_EQ(Count(GoalType::ROCKGEM), 1);
}

TEST_F(PieceVariantTest, BalloonsPopForTheirColour) {
    struct {
        PieceType balloon, match;
        // The plain balloon pops for red. The blue one holds against red but gives way to blue and
        // to a bomb.
        bool pops;
    } cases[] = {{PieceType::NONE, PieceType::RED, true},
                 {PieceType::BLUE, PieceType::RED, false},
                 {PieceType::BLUE, PieceType::BLUE, true},
                 {PieceType::BLUE, PieceType::BOMB, true}};
    for (const auto& test : cases) {
        const Ref<Piece> balloon = &Middle(PieceType::BALLOON, test.balloon);
        const auto* look = balloon->GetCurrentPieceVariant()->GetComponent<SpriteRenderer>();
        EXPECT_EQ(look->GetSprite()->name,
                  test.balloon == PieceType::BLUE ? "Pieces/BalloonBlue" : "Pieces/Balloon");
        HitFromSide(*balloon, test.match);
        EXPECT_TRUE(balloon != nullptr); // it swells first
        // Balloons that should stay are given the same time, so a late pop would be noticed as
        // well.
        World::Steps(20);
        EXPECT_EQ(balloon == nullptr, test.pops) << NameOf(test.match);
        // The bool is compared as 1 or 0, and the goal is looked up under the balloon's own
        // colour, not that of the match.
        EXPECT_EQ(Count(GoalType::BALLOON, test.balloon), test.pops);
        World::Shutdown();
    }
}

TEST_F(PieceVariantTest, ACoinCountsWhereNothingCanFly) {
    const Ref<Piece> coin = &Middle(PieceType::COIN, PieceType::RED);
    HitFromSide(*coin, PieceType::BLUE);
    EXPECT_EQ(coin, nullptr);
    // The goal has gone up without a step being run, and it is kept under the coin's red, not the
    // blue of the match.
    EXPECT_EQ(Count(GoalType::COIN, PieceType::RED), 1);
}

// ---- bow ties

TEST_F(PieceVariantTest, ABowTieOpensAndClosesAfterEachMove) {
    Piece& tie = Middle(PieceType::BOWTIE, PieceType::NONE, 1);
    World::Steps(30);
    // Start state 1 is open and each finished move flips it. The three passes see open, closed and
    // open, and the last move closes it again.
    for (const bool open : {true, false, true}) {
        EXPECT_EQ(tie.CanBeHit(), open);
        PieceCollectionManager::Instance()->OnMoveComplete(nullptr, nullptr, PieceType::NONE);
        World::Steps(30);
    }
    // The tie is closed now, so the next move would open it; held by the chain, it misses its
    // turn.
    ObstacleFactory::Instance()->CreateObstacle(ObstacleType::CHAIN, PieceType::NONE, 1, 1);
    PieceCollectionManager::Instance()->OnMoveComplete(nullptr, nullptr, PieceType::NONE);
    World::Steps(30);
    EXPECT_FALSE(tie.CanBeHit()); // it can't move in a chain
}

TEST_F(PieceVariantTest, AClosedBowTieWithstandsAllButHammersAndDrills) {
    struct {
        int startState, numHits;
        bool isHammer, breaks;
    } cases[] = {{0, 1, false, false}, {1, 1, false, true}, {0, 1, true, true}, {0, 99, false, true}};
    for (const auto& test : cases) {
        const Ref<Piece> tie = &Middle(PieceType::BOWTIE, PieceType::NONE, test.startState);
        // The two sources have different types; the cast gives the conditional expression a common
        // Object& to settle on.
        Object& source =
            test.isHammer ? static_cast<Object&>(MakeSource<TestHammer>()) : MakeSource<TestPowerup>();
        HitByPowerup(*tie, source, test.numHits);
        EXPECT_EQ(tie == nullptr, test.breaks) << &test - cases;
        World::Shutdown();
    }
}

TEST_F(PieceVariantTest, AWrongStartStateOfABowTieIsReported) {
    Piece& tie = Middle(PieceType::BOWTIE, PieceType::NONE, 7);
    EXPECT_TRUE(log.Has("Start State of 7 is not a valid State for BowTiePieceVariants"));
    // After the report the tie behaves like a closed one.
    EXPECT_FALSE(tie.CanBeHit());
}
