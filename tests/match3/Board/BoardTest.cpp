/*
 * Loads small boards from maps of letters, steps the world and looks at tiles, pieces and
 * obstacles. The rows of a map run from top to bottom while y counts from the bottom, so the last
 * string is row 0. Many tests first let the board settle, disturb it by breaking a piece or
 * reloading, and then count steps or compare what stands there. Those that load several maps shut
 * the world down after each.
 */
#include "engine/View/Camera.h"
#include "match3/Board/AnimateBoard.h"
#include "match3/Matching/Automatcher.h"
#include "match3/Pieces/PieceSpawner.h"
#include "match3/Pieces/PieceSpawnerManager.h"
#include "tests/match3/BoardFixture.h"
#include "tests/match3/PlainPowerups.h"

using namespace Match3;

namespace {

// Writes x and y without a gap, so it's clear only for single digits: the tile at x 1, y 0 becomes
// "10 ".
std::string Places(const std::vector<Tile*>& tiles) {
    std::string text;
    for (const Tile* tile : tiles)
        text += std::to_string(tile->BoardPos().x) + std::to_string(tile->BoardPos().y) + " ";
    return text;
}

}

TEST_F(BoardTest, FindsItsTiles) {
    const Board& board = Load({"GRB", "#GR", "RBG"});
    EXPECT_EQ(board.GetTile(-1, 0), nullptr);
    EXPECT_EQ(board.GetTile(3, 0), nullptr);
    EXPECT_EQ(board.GetTile(0, 3), nullptr);
    EXPECT_EQ(board.GetTileAbove(At(0, 2)), nullptr);
    EXPECT_EQ(Places(board.GetAdjacentTiles(At(0, 0))), "01 10 ");
    // The neighbours come in the order left, above, right, below. The '#' at 0 1 is among them,
    // though it can't have a piece.
    EXPECT_EQ(Places(board.GetAdjacentTiles(At(1, 1))), "01 12 21 10 ");
    EXPECT_EQ(Places(board.GetRowOfTiles(0)), "00 10 20 ");
    EXPECT_TRUE(board.GetRowOfTiles(3).empty());
    EXPECT_EQ(board.GetColumnOfTiles(2)->at(1), &At(2, 1));
    // A column is returned by pointer and is null outside the board, whereas a row comes back as
    // an empty list.
    EXPECT_EQ(board.GetColumnOfTiles(3), nullptr);
    EXPECT_EQ(board.GetTileCountThatCanHavePieces(), 8 + 3);
    EXPECT_EQ(At(2, 1).Name(), "Tile_2_1");
}

TEST_F(BoardTest, DrawsOnlyBasicPiecesThatCanMatch) {
    const Board& board = Load({"GRB", "voR"});
    // With this tile blocked, and v and o not being basic pieces, three of the six tiles remain.
    Blocker::Put(At(0, 1), false, true);
    EXPECT_TRUE(board.GetRandomTilesWithBasicPiece(0).empty());
    EXPECT_EQ(board.GetRandomTilesWithBasicPiece(2).size(), 2u);
    // Asking for nine gives the three there are. They come in random order, so they're sorted by x
    // and then y before being compared.
    std::vector<Tile*> all = board.GetRandomTilesWithBasicPiece(9);
    std::sort(all.begin(), all.end(),
              [](const Tile* a, const Tile* b) { return a->BoardPos() < b->BoardPos(); });
    EXPECT_EQ(Places(all), "11 20 21 ");
}

TEST_F(BoardTest, WhatFliesKeepsItFromResting) {
    const Board& board = Load({"GRB", "BGR", "GRB"});
    World::Step();
    Settle();
    BoardView& view = board.GetBoardView();
    SceneObject* flying = SceneObject::Create();
    view.AddChildToPowerupParent(*flying); // the fourth there
    EXPECT_FALSE(board.IsBoardAtRest());
    // The same object moves from one parent to the other. An exploding obstacle leaves the board
    // at rest unless the argument true asks for these as well.
    view.AddChildToExplodingObstaclesParent(*flying);
    EXPECT_TRUE(board.IsBoardAtRest());
    EXPECT_FALSE(board.IsBoardAtRest(true));
    flying->Destroy();
    EXPECT_TRUE(board.IsBoardAtRest(true));
}

TEST_F(BoardTest, TheObstacleOnTopIsTheOneThatBlocksMost) {
    Load({"GRB"});
    Tile& tile = At(0, 0);
    const Blocker& grass = Blocker::Put(tile, false, false);
    EXPECT_EQ(tile.GetObstacleOnTop(), &grass);
    const Blocker& crate = Blocker::Put(tile, true, false);
    EXPECT_EQ(tile.GetObstacleOnTop(), &crate);
    // Blocking matches outranks blocking the fall, so honey goes on top although it lets pieces
    // fall and the crate doesn't.
    Blocker& honey = Blocker::Put(tile, false, true);
    EXPECT_EQ(tile.GetObstacleOnTop(), &honey);
    tile.MatchAllObstacles(&tile, 1);
    tile.MatchAllObstacles(&tile, 1); // the same source counts once
    // Three in all means one hit for each obstacle, not two.
    EXPECT_EQ(grass.tileHits + crate.tileHits + honey.tileHits, 3);
    tile.RemoveObstacle(honey);
    // The second removal finds nothing and must only be logged.
    tile.RemoveObstacle(honey);
    EXPECT_TRUE(log.Has("Attempting to remove obstacle that is not on tile"));
}

TEST_F(BoardTest, ANormalMatchHitsAnObstacleBesideItOnce) {
    Random::Seed(1); // what falls in must not match there again
    // The three B at x 1 to 3 match at once. The X beside them at x 4 feels it as a neighbour, and
    // the blocker put under the middle B as a tile that was matched.
    Load({"RGYRG", "GBBBX"});
    const Blocker& beside = static_cast<Blocker&>(*At(4, 0).GetObstacleOnTop());
    const Blocker& under = Blocker::Put(At(2, 0), false, false);
    World::Steps(40);
    EXPECT_EQ(beside.adjacentHits, 1);
    EXPECT_EQ(under.tileHits, 1);
}

// A column of nine that loses its lowest piece stands again within 0.7 s, and a whole new one does not take
// long either.
TEST_F(BoardTest, FallsBriskly) {
    Load({"R", "G", "B", "R", "G", "B", "R", "G", "B"});
    // Otherwise pieces that fall in could match and break, and lengthen the time measured.
    Automatcher::Instance()->SetEnabled(false);
    World::Steps(2);
    At(0, 0).GetPiece()->OnBroken(false, PieceType::NONE, nullptr, nullptr);
    // Settle gives the steps it took; 42 of them are the 0.7 s, at 60 a second.
    EXPECT_LE(Settle(), 42);
    for (int y = 0; y < 9; y++) At(0, y).GetPiece()->OnBroken(false, PieceType::NONE, nullptr, nullptr);
    EXPECT_LE(Settle(), 80);
}

// The topmost is at full speed already when those below it begin to fall.
TEST_F(BoardTest, FallingPiecesNeverCoverEachOther) {
    for (const Map& map : {Map{"B", "_", "_", "_", "_", "G", "Y", "R", "P"},
                           Map{"B", "_", "_", "_", "G", "Y", "#", "R", "P"}}) {
        Load(map);
        // Gives the B time to gather speed across the gap before the lowest piece breaks and sets
        // the others moving.
        World::Steps(16);
        At(0, 0).GetPiece()->OnBroken(false, PieceType::NONE, nullptr, nullptr);
        float leastDistance = 1;
        for (int step = 0; step < 90; step++) {
            World::Step();
            std::vector<float> heights;
            // There is one column, so the heights alone tell the distances. Sorted, each piece
            // need only be compared with the next one. Pieces neither falling nor at rest are left
            // out.
            for (const Piece* piece : World::FindAll<Piece>()) {
                if (piece->IsFalling() || piece->IsAtRest())
                    heights.push_back(piece->Owner().LocalPosition().y);
            }
            std::ranges::sort(heights);
            for (size_t i = 1; i < heights.size(); i++)
                leastDistance = std::min(leastDistance, heights[i] - heights[i - 1]);
        }
        // Tiles are 1 apart; a falling piece may come up to 0.15 closer than that to its
        // neighbour.
        EXPECT_GT(leastDistance, 0.85f);
        World::Shutdown();
    }
}

// Under a lid nothing comes from a spawner, yet what is there still falls.
TEST_F(BoardTest, DoesNotRestWhileAClosedPartSinks) {
    for (const Map& map :
         {Map{"XXX", "GRB", "BGR", "_RB"}, Map{"XXX", "XGX", "___"}, Map{"XX", "GB", "#R", "_G"}}) {
        Load(map);
        World::Step();
        EXPECT_FALSE(Board::Instance()->IsBoardAtRest());
        Settle();
        // Had the board been called at rest too early, the picture would change within the next 60
        // steps.
        const Map settled = Show();
        World::Steps(60);
        EXPECT_EQ(Show(), settled);
        World::Shutdown();
    }
}

TEST_F(BoardTest, StartsAnewWithinOneFrame) {
    Load(Map(7, "......."));
    const PlainPowerups& powerups = PlainPowerups::Add();
    World::Steps(30);
    Settle();
    for (int i = 0; i < 3; i++) {
        At(3, 3).GetPiece()->OnBroken(true, PieceType::NONE, nullptr, nullptr);
        // Waits 0, 7 and 14 steps, so the reload comes at a different moment of the fall each
        // time.
        World::Steps(7 * i); // something is falling, or about to
        mode->ReloadGame();
        // The new board must already be there, before the next Step.
        EXPECT_EQ(At(0, 0).GetPiece()->Name(), "Piece1");
        World::Step();
        Settle();
    }
    // Seven rows of seven make 49 pieces, and seven columns have one spawner each. More would be
    // left over from an earlier round.
    EXPECT_EQ(Board::Instance()->GetBoardView().Owner().GetComponentsInChildren<Piece>(true).size(), 49u);
    EXPECT_EQ(PieceSpawnerManager::Instance()->Owner().ChildCount(), 7);
    EXPECT_EQ(powerups.fired, 0);
}

TEST_F(BoardTest, TellsOnceWhenItIsShown) {
    Load({"GRB", "BGR", "GRB"});
    int told = 0;
    // Added once, the listener must also hear the end of Redo, which brings the count to 2.
    AnimateBoard::Instance()->AddListener([&told] { told++; });
    World::Steps(120);
    EXPECT_EQ(told, 1);
    AnimateBoard::Instance()->Redo();
    World::Steps(120);
    EXPECT_EQ(told, 2);
}

TEST_F(BoardTest, AHiddenBoardComesBackWithItsBorders) {
    BoardView& view = Load({"GRB", "BGR", "GRB"}).GetBoardView();
    World::Steps(60);
    const Vector3 place = view.Owner().Position();
    view.HideBoard();
    // Hiding moves the board far off along z; setting the borders has to bring it back to the
    // exact place it had.
    EXPECT_EQ(view.Owner().Position().z, 1000);
    view.SetTileBorders();
    World::Steps(2);
    EXPECT_EQ(view.Owner().Position(), place);
}
