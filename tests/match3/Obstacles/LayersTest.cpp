/*
 * Tests obstacles that share a tile with a piece or with one another: grass, honey, roof tiles and
 * jelly, and the bushes and pots that spread grass and honey. Start loads the level, hits come
 * from Blast, MatchBeside or real powerups, and Rest waits until growth and flights are over. Goal
 * counts go negative when new layers appear, because those have to be cleared as well. The later
 * tests cover a tile while a powerup is still at work on it, and check that nothing stays stuck.
 */
#include "match3/Obstacles/ObstacleFactory.h"
#include "match3/Pieces/States/PieceStates.h"
#include "match3/Powerups/PowerupsFactory.h"
#include "tests/match3/Obstacles/ObstacleFixture.h"

using namespace Match3;

class LayersTest : public ObstacleBoardTest {};

TEST_F(LayersTest, GrassFeelsItsOwnTileHoneyAlsoItsNeighboursAndARoofOnlyPowerups) {
    Start({Placed(0, 0, "GRASS_2"), Placed(2, 0, "HONEY"), Placed(4, 0, "ROOFTILE")});
    EXPECT_TRUE(At(2, 0).ObstacleBlocksMatching() && !At(2, 0).ObstacleBlocksFalling());
    for (const int x : {0, 2, 4}) MatchBeside(x, 0, PieceType::RED, 2);
    EXPECT_EQ(On(0, 0)->HitsRemaining, 2);
    EXPECT_EQ(Counted(GoalType::HONEY), 1);
    // The pieces on the tiles themselves are matched now. Grass drops from 2 to 1, which is no
    // goal yet, and the roof ignores it.
    for (const int x : {0, 4}) At(x, 0).GetPiece()->CheckObstacleHitTile(&At(x, 0));
    EXPECT_EQ(Counted(GoalType::GRASS) + Counted(GoalType::ROOFTILE), 0);

    const Ref<Piece> covered = At(4, 0).GetPiece();
    for (const int x : {0, 4}) Blast(x, 0);
    // The blast took the second layer; the first went with the piece above.
    EXPECT_EQ(Counted(GoalType::GRASS), 1);
    EXPECT_EQ(Counted(GoalType::ROOFTILE), 1);
    // The roof took the blast in place of the piece below it.
    EXPECT_NE(covered, nullptr);
}

TEST_F(LayersTest, ABushLeavesGrassThatHasToBeClearedToo) {
    Start({Placed(0, 0, "BUSH"), Placed(2, 0, "MAILBOX"), Placed(2, 1, "CRATE"), Placed(0, 2, "GRASS")}, {},
          {{GoalType::GRASS, 1}});
    for (int i = 0; i < 5; i++) Blast(0, 0);
    EXPECT_EQ(Count(ObstacleType::GRASS_2), 8); // all but under the mailbox
    // Eight tiles have grass, but the one at (0,2) was there from the start and is part of the
    // goal already. The other seven are new and take the count from 0 to -7.
    EXPECT_EQ(Counted(GoalType::GRASS), -7);
    Blast(0, 0);
    EXPECT_EQ(On(0, 0)->HitsRemaining, 2) << "it still grows";
    // Grass can be hit only after it has finished growing.
    Rest();
    Blast(0, 0);
    EXPECT_EQ(On(0, 0)->HitsRemaining, 1);
}

TEST_F(LayersTest, AllGrassThatABushLeavesCanBeMown) {
    Start({Placed(0, 0, "BUSH"), Placed(2, 0, "HONEYPOT"), Placed(0, 2, "JELLY")}, {},
          {{GoalType::GRASS, 0}});
    for (int i = 0; i < 5; i++) Blast(0, 0);
    Rest();
    EXPECT_EQ(Count(ObstacleType::GRASS_2), 8) << "none under the hive, which stays";
    // Jelly on the same tile must not shield the grass: two blasts take both layers and leave
    // seven tiles.
    for (int i = 0; i < 2; i++) Blast(0, 2);
    EXPECT_EQ(Count(ObstacleType::GRASS_2), 7) << "on the jelly";
}

TEST_F(LayersTest, PotsSpillRoundThem) {
    Start({Placed(0, 0, "CUPBOARD"), Placed(3, 2, "GRASS_2"), Placed(3, 1, "GRASS")},
          {PlacedPiece(2, 1, "POTTEDPLANT"), PlacedPiece(2, 2, "HONEYPOT")}, {{GoalType::GRASS, 2}});
    for (int i = 0; i < 2; i++) {
        EXPECT_EQ(Count(ObstacleType::HONEY), 0);
        for (const int y : {1, 2}) MatchBeside(2, y, PieceType::RED, 2);
    }
    EXPECT_EQ(Counted(GoalType::POTTEDPLANT) + Counted(GoalType::HONEYPOT), 2);
    // The plant at (2,1) reaches nine tiles, x from 1 to 3 and y from 0 to 2. Two of them, (3,1)
    // and (3,2), had grass before, which leaves seven new ones.
    EXPECT_EQ(Counted(GoalType::GRASS), -7);
    EXPECT_EQ(At(3, 1).GetObstacle(ObstacleType::GRASS)->GetColorType(), PieceType::PURPLE);
    EXPECT_EQ(At(3, 2).GetObstacle(ObstacleType::GRASS_2)->GetColorType(), PieceType::NONE);
    // The pot at (2,2) also reaches nine tiles, but (1,1) belongs to the cupboard, so eight get
    // honey.
    EXPECT_EQ(Counted(GoalType::HONEY), -8); // none on the cupboard

    // Honey that still runs neither blocks nor takes hits, and lets a matched piece go.
    MatchBeside(3, 3);
    EXPECT_FALSE(At(3, 3).ObstacleBlocksMatching());
    World::Steps(15);
    EXPECT_TRUE(Board::Instance()->GetBoardView().HasExplodingObstacles());
    const Ref<Piece> matched = At(3, 3).GetPiece();
    matched->OnMatched(nullptr, MakeMatch({&At(3, 3)}), false);
    Rest();
    EXPECT_EQ(matched, nullptr);
    EXPECT_TRUE(At(1, 3).ObstacleBlocksMatching());
}

TEST_F(LayersTest, ADiscoBallLetsGoOfAPieceThatWasCoveredWhileItHeldIt) {
    for (const PieceType powerup : {PieceType::NONE, PieceType::HELICOPTER, PieceType::BOMB}) {
        SCOPED_TRACE(NameOf(powerup));
        // Purple is not among the gems that the level deals, so the piece at (0,0) is the one
        // target the disco ball can hold.
        Start({}, {PlacedPiece(5, 5, "DISCO"), PlacedPiece(0, 0, "PURPLE")});
        const Ref<Piece> piece = At(0, 0).GetPiece();
        PowerupsFactory::Instance()->CreateDisco({5, 5}, PieceType::PURPLE, powerup, {});
        World::Steps(20);
        ASSERT_TRUE(piece->IsInDiscoHold());
        for (const ObstacleType cover : {ObstacleType::ROOFTILE, ObstacleType::HONEY})
            ObstacleFactory::Instance()->CreateObstacle(cover, PieceType::NONE, 0, 0);
        Rest();
        // The piece may be used up or left over, but it must not hang in the hold for good.
        EXPECT_TRUE(piece == nullptr || piece->IsAtRest());
    }
}

TEST_F(LayersTest, ADrillThatMeetsAPowerupUnderFreshHoneyLeavesItWhole) {
    Start({Placed(0, 0, "HONEY")}, {PlacedPiece(0, 0, "BOMB")});
    TestPowerup& drill = MakeSource<TestPowerup>();
    drill.BoardPos = {5, 0};
    // Called on the piece directly, so the honey above it does not stop the hit, although the bomb
    // has to survive it.
    drill.MatchIgnoreObstacles(At(0, 0).GetPiece(), nullptr, nullptr, 99, false);
    Rest();
    Blast(0, 0); // the honey
    ASSERT_EQ(TypeOn(0, 0), PieceType::BOMB);
    // Being there is not enough: a bomb that was half set off by the drill could no longer fire.
    EXPECT_TRUE(At(0, 0).GetPiece()->CanFire());
}

// Bare jelly is a target for want of others, but never good enough for one that is on its way there.
TEST_F(LayersTest, AHelicopterWithoutAGoodTargetComesDownAllTheSame) {
    Start({Placed(0, 0, "JELLY")}, {PlacedPiece(5, 0, "HELICOPTER")});
    At(0, 0).GetPiece()->RemoveFromBoard();
    SceneObject* holder = SceneObject::Create("Holder");
    // Pieces on hold are no targets, and with its own piece removed the jelly is all that is left
    // to aim at.
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        if (Piece* piece = tile->GetPiece(); piece != nullptr && !piece->IsPowerup())
            piece->OnHold(true, holder, HoldPieceShowDingDong::DontShow);
    }
    PowerupsFactory::Instance()->CreateHelicopter({5, 0}, PieceType::NONE, false, 0);
    World::Steps(900);
    EXPECT_FALSE(Board::Instance()->GetBoardView().FiringNonDiscoPowerups());
}

TEST_F(LayersTest, TheUsedUpPartnerOfAComboGoesAlsoUnderFreshHoney) {
    Start({}, {PlacedPiece(2, 2, "HELICOPTER"), PlacedPiece(3, 2, "HELICOPTER")});
    Swap(At(2, 2), At(3, 2));
    // Count looks at pieces and not at empty tiles, so the loop ends when the used up helicopter
    // is found as a piece of type NONE. The honey has to come in that short time, before the piece
    // is removed.
    for (int i = 0; i < 60 && Count(PieceType::NONE) == 0; i++) World::Step();
    ASSERT_EQ(TypeOn(2, 2), PieceType::NONE);
    ObstacleFactory::Instance()->CreateObstacle(ObstacleType::HONEY, PieceType::NONE, 2, 2);
    Rest();
    EXPECT_EQ(Count(PieceType::NONE), 0);
}
