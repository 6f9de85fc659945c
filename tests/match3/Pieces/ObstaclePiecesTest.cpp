/*
 * Covers pieces that behave like obstacles: ducks, large pieces, frogs, piggy banks, pouches and
 * lanterns. The tests place them through Start, hit tiles or end a move, and check where the
 * pieces stand and what the goals have counted. Frogs and lanterns react to the end of a move, so
 * the order of hits and moves matters in their tests.
 */
#include "tests/match3/Obstacles/ObstacleFixture.h"

using namespace Match3;
using enum PieceType;

class ObstaclePiecesTest : public ObstacleBoardTest {
protected:
    // Hits all the tiles before resting once, so nothing settles between them through a Rest;
    // separate calls let the board settle after each group.
    static void Clear(std::initializer_list<Vector2Int> tiles) {
        for (const Vector2Int pos : tiles) Blast(pos.x, pos.y);
        Rest();
    }
};

TEST_F(ObstaclePiecesTest, OnlyTheBottomTakesADuck) {
    Start({Placed(4, 0, "CHAIN")},
          {PlacedPiece(0, 1, "DUCK"), PlacedPiece(1, 1, "DUCK"), PlacedPiece(2, 2, "DUCK"),
           PlacedPiece(4, 0, "DUCK")},
          {},
          R"(, "MissingTiles": [{ "PositionX": 1, "PositionY": 0 }, { "PositionX": 2, "PositionY": 1 }])");
    EXPECT_EQ(Counted(GoalType::DUCK), 1); // with nothing but a hole below it
    MatchBeside(0, 1);
    Clear({{0, 1}});
    // Neither the match beside it nor the blast removes the duck itself; the only one missing of
    // the four is the one that stood over the hole.
    EXPECT_EQ(Count(DUCK), 3);
    // The first duck drops to the bottom row, and the other blast frees the chained one already
    // there. The duck at (2, 2) stays, because below its hole there is still a tile.
    Clear({{0, 0}, {4, 0}});
    EXPECT_EQ(Counted(GoalType::DUCK), 3);
    EXPECT_EQ(TypeOn(2, 2), DUCK);
}

TEST_F(ObstaclePiecesTest, LargePiecesFallAsOneBlock) {
    for (const PieceType type : {BIGDUCK, POLARBEAR}) {
        SCOPED_TRACE(NameOf(type));
        Start({}, {PlacedPiece(0, 2, NameOf(type))});
        EXPECT_FALSE(At(1, 3).GetPiece()->IsInteractable());
        Clear({{0, 1}});
        EXPECT_EQ(TypeOn(0, 3), type) << "its right half still stands on something";
        Clear({{1, 1}, {1, 0}, {0, 0}});
        if (type == POLARBEAR) { // it waits in its ice, and no hit breaks it
            // Reaching the bottom does not collect the bear: it covers all four tiles before each
            // of two matches and goes only with the blast after them.
            for (int i = 0; i < 2; i++) {
                for (const Vector2Int pos : {Vector2Int(0, 0), {0, 1}, {1, 0}, {1, 1}})
                    EXPECT_EQ(TypeOn(pos.x, pos.y), type);
                MatchBeside(1, 1, RED, 2);
            }
            Clear({{0, 0}});
        }
        EXPECT_EQ(Count(type), 0);
        EXPECT_EQ(Counted(GoalsManager::GetPieceGoal(type)), 1);
        // 36 pieces fill the six-by-six board again, so no part of the block is left over.
        EXPECT_EQ(World::FindAll<Piece>().size(), 36u);
    }
}

TEST_F(ObstaclePiecesTest, AFrogJumpsUnlessItHasComeDownOrHasNoRoom) {
    Start({Placed(4, 2, "CRATE")}, {PlacedPiece(0, 1, "FROG"), PlacedPiece(2, 4, "FROG"),
                                    PlacedPiece(2, 5, "FROG"), PlacedPiece(4, 1, "FROG")});
    PassMove();
    // Only the first frog has jumped, from (0, 1) to (0, 2). In column 2 one frog sits under
    // another that is in the top row, and in column 4 the crate is in the way.
    for (const Vector2Int pos : {Vector2Int(0, 2), {2, 4}, {2, 5}, {4, 1}})
        EXPECT_EQ(TypeOn(pos.x, pos.y), FROG) << pos.x;
    // The frog falls from row 2 to row 1 during this move, so it does not jump at the end of it.
    Blast(0, 0);
    PassMove();
    EXPECT_EQ(TypeOn(0, 1), FROG);
    Clear({{0, 0}});
    EXPECT_EQ(Counted(GoalType::FROG), 1);
}

TEST_F(ObstaclePiecesTest, AFrogThatThePlayerMovesDownStaysThere) {
    Start({}, {PlacedPiece(0, 2, "FROG"), PlacedPiece(0, 1, "RED"), PlacedPiece(1, 2, "RED"),
               PlacedPiece(2, 2, "RED")});
    // The swap lifts the red piece to (0, 2), where it completes a row of three, so the move is a
    // matching one.
    Swap(At(0, 2), At(0, 1));
    Rest();
    EXPECT_EQ(TypeOn(0, 1), FROG);
}

TEST_F(ObstaclePiecesTest, APiggyBankTakesAPowerupForEachLayer) {
    // The hits needed are the start state plus one, held between 1 and 3: -1 and 0 take one, 2 and
    // 9 take three.
    for (const auto& [state, hits] : {std::pair(-1, 1), {0, 1}, {2, 3}, {9, 3}}) {
        Start({}, {PlacedPiece(0, 0, "PIGGYBANK", Format(R"("StartState": {0})", state))});
        // A match beside the bank must not cost it a layer.
        MatchBeside(0, 0);
        for (int i = 0; i < hits; i++) {
            EXPECT_EQ(TypeOn(0, 0), PIGGYBANK) << state;
            Clear({{0, 0}});
        }
        EXPECT_EQ(Counted(GoalType::PIGGYBANK), 1) << state;
    }
}

TEST_F(ObstaclePiecesTest, APouchBecomesAPowerup) {
    Start({},
          {PlacedPiece(0, 0, "POUCH", R"("ExtraDetails": ["vase", "bomb"])"), PlacedPiece(3, 0, "POUCH")});
    for (int i = 0; i < 2; i++) {
        EXPECT_EQ(Count(POUCH), 2);
        MatchBeside(0, 0, RED, 2);
        Clear({{3, 0}});
    }
    // The vase in the list is no powerup and is passed over for the bomb. The pouch without a list
    // still turns into something that can fire.
    EXPECT_EQ(TypeOn(0, 0), BOMB);
    EXPECT_TRUE(At(3, 0).GetPiece()->CanFire());
}

TEST_F(ObstaclePiecesTest, ALanternMendsItselfInAMoveThatLeavesItAlone) {
    Start({}, {PlacedPiece(0, 0, "LANTERN")});
    const Ref<PieceVariant> lantern = At(0, 0).GetPiece()->GetCurrentPieceVariant();
    Clear({{0, 0}});
    EXPECT_TRUE(lantern->HasBeenHit());
    PassMove();
    EXPECT_FALSE(lantern->HasBeenHit());
    Clear({{0, 0}});
    // The lantern was hit in the move that ends here, so it stays as it is and the next match
    // finishes it.
    mode->OnMoveComplete(nullptr, nullptr, NONE);
    MatchBeside(0, 0);
    EXPECT_EQ(Counted(GoalType::LANTERN), 1);
}
