/*
 * Fires the real powerups on quiet boards and checks which pieces they take, how often they hit
 * obstacles, how long they play and how they spread jelly. A test loads a map through LoadQuiet,
 * which remembers the pieces of the start, then fires by Fire, Swap or the factory. Finish runs
 * until the last powerup is over, Settle until the board rests. Hits and CountHits then tell which
 * of the first pieces are gone, by the place where they stood at the start, so falling and
 * refilled pieces don't blur the picture.
 */
#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"
#include "match3/Matching/MatchHandler.h"
#include "match3/Powerups/Helicopter.h"
#include "tests/match3/Powerups/PowerupFixture.h"

using namespace Match3;

class PowerupsTest : public PowerupTest {
protected:
    // No match, and no colour more often than red.
    const Map mixed{"RGYPRGY", "GYPRGYP", "YPRGYPR", "PRGYPRG", "RGYPRGY", "GYPRGYP", "YPRGYPR"};

    Map With(std::initializer_list<std::pair<Vector2Int, char>> powerups) const {
        Map map = mixed;
        // Rows count from the top and y from the bottom, so (3,2) is row 4, column 3.
        for (const auto& [pos, letter] : powerups) map[size_t(6 - pos.y)][size_t(pos.x)] = letter;
        return map;
    }
};

TEST_F(PowerupsTest, EachAloneClearsItsShape) {
    const struct {
        char powerup;
        Vector2Int pos;
        // Drawn with the top row first, and the powerup's own tile is marked too. A bomb reaches
        // two tiles each way, so in the corner just three by three of its 25 remain.
        Map hits;
    } cases[] = {
        {'-', {3, 3}, {".......", ".......", ".......", "xxxxxxx", ".......", ".......", "......."}},
        {'-', {0, 6}, {"xxxxxxx", ".......", ".......", ".......", ".......", ".......", "......."}},
        {'|', {3, 3}, {"...x...", "...x...", "...x...", "...x...", "...x...", "...x...", "...x..."}},
        {'|', {6, 0}, {"......x", "......x", "......x", "......x", "......x", "......x", "......x"}},
        {'o', {3, 3}, {".......", ".xxxxx.", ".xxxxx.", ".xxxxx.", ".xxxxx.", ".xxxxx.", "......."}},
        {'o', {0, 0}, {".......", ".......", ".......", ".......", "xxx....", "xxx....", "xxx...."}},
    };
    for (const auto& test : cases) {
        LoadQuiet(With({{test.pos, test.powerup}}));
        Fire(test.pos.x, test.pos.y);
        Finish();
        EXPECT_EQ(Hits(), test.hits) << test.powerup;
        World::Shutdown();
    }
}

TEST_F(PowerupsTest, AHelicopterHitsItsNeighboursAndOnePieceFurtherAway) {
    LoadQuiet(With({{{3, 3}, 'h'}}));
    Fire(3, 3);
    // The neighbours go between the third and the seventh step, long before the flight ends: five
    // with the helicopter itself, and the target makes six.
    World::Steps(2);
    EXPECT_EQ(CountHits(), 0);
    World::Steps(5);
    EXPECT_EQ(Hits(), (Map{".......", ".......", "...x...", "..xxx..", "...x...", ".......", "......."}));
    Finish();
    EXPECT_EQ(CountHits(), 6);
}

TEST_F(PowerupsTest, ADiscoBallTakesItsPartnersColourOrTheMostNumerousOne) {
    for (const bool isSwapped : {false, true}) {
        LoadQuiet(With({{{3, 3}, '*'}}));
        std::map<PieceType, int> counts;
        // Counted before anything fires, because the pieces can't be asked for their type once
        // they are gone.
        for (const auto& [pos, piece] : first) counts[piece->GetPieceType()]++;
        const PieceType most = BurstsDataManager::Instance()->GetMostNumerousPieceColor();
        const PieceType color = isSwapped ? At(3, 4).GetPiece()->GetPieceType() : most;
        std::map<PieceType, std::vector<Ref<Piece>>> pieces;
        for (const auto& [pos, piece] : first) pieces[piece->GetPieceType()].push_back(piece);
        if (isSwapped) {
            Swap(At(3, 3), At(3, 4));
        } else {
            Fire(3, 3);
        }
        Settle();
        for (const Ref<Piece>& piece : pieces[color]) EXPECT_EQ(piece, nullptr);
        // The one more is the ball itself. With it in the middle each of the four colours stands
        // twelve times, so thirteen pieces go.
        EXPECT_EQ(CountHits(), counts[color] + 1) << isSwapped;
        World::Shutdown();
    }
}

// What two powerups clear that are swapped in the middle of a board: at least what is marked, and so many
// more.
TEST_F(PowerupsTest, EachPairMakesItsCombo) {
    const Map cross{"...x...", "...x...", "...x...", "xxxxxxx", "...x...", "...x...", "...x..."};
    const Map broad{"..xxx..", "..xxx..", "xxxxxxx", "xxxxxxx", "xxxxxxx", "..xxx..", "..xxx.."};
    const Map plus{".......", ".......", "...x...", "..xxx..", "...x...", ".......", "......."};
    const Map all(7, "xxxxxxx");
    const Map none(7, ".......");
    // S is no letter of the map: such a piece is loaded as an ordinary disco ball and changed into
    // a super one before the swap.
    constexpr char V = '|', H = '-', B = 'o', C = 'h', D = '*', S = 's';
    const struct {
        char first, second;
        Map hits;
        // Both are added to the number of marked tiles. Two helicopters mark five and take three
        // more, so exactly eight must go; a rocket with a disco ball marks none and may take 20 to
        // 49.
        int more, atMost;
    } cases[] = {
        {V, V, cross, 0, 0},  {V, H, cross, 0, 0},  {H, H, cross, 0, 0},  {V, B, broad, 0, 0},
        {H, B, broad, 0, 0},  {B, B, all, 0, 0},    {C, C, plus, 3, 3},   {V, C, plus, 4, 7},
        {H, C, plus, 4, 7},   {B, C, plus, 4, 25},  {V, D, none, 20, 49}, {H, D, none, 20, 49},
        {B, D, none, 30, 49}, {C, D, none, 12, 40}, {D, D, all, 0, 0},    {V, S, none, 20, 49},
        {H, S, none, 20, 49}, {B, S, none, 30, 49}, {C, S, none, 12, 40}, {D, S, all, 0, 0},
        {S, S, all, 0, 0},    {C, B, plus, 4, 25},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(std::string(1, test.first) + test.second);
        const char firstLetter = test.first == S ? D : test.first,
                   secondLetter = test.second == S ? D : test.second;
        LoadQuiet(With({{{2, 3}, firstLetter}, {{3, 3}, secondLetter}}));
        if (test.first == S) At(2, 3).GetPiece()->SetPieceType(PieceType::SUPER_DISCO);
        if (test.second == S) At(3, 3).GetPiece()->SetPieceType(PieceType::SUPER_DISCO);
        // The first one moves onto (3,3), so the shapes are centred there. The tile it left,
        // (2,3), is empty of its first piece as well.
        Swap(At(2, 3), At(3, 3));
        EXPECT_LE(Settle(), 360);
        const Map hits = Hits();
        int marked = 0;
        for (size_t y = 0; y < hits.size(); y++) {
            for (size_t x = 0; x < hits[y].size(); x++) {
                if (test.hits[y][x] != 'x') continue;
                marked++;
                EXPECT_EQ(hits[y][x], 'x') << x << "," << 6 - y;
            }
        }
        EXPECT_GE(CountHits(), marked + test.more);
        EXPECT_LE(CountHits(), marked + test.atMost);
        World::Shutdown();
    }
}

TEST_F(PowerupsTest, PowerupsThatAreHitFireOnceAndAlone) {
    LoadQuiet(With({{{3, 3}, '-'}, {{0, 3}, '|'}, {{6, 3}, 'o'}}));
    Fire(3, 3);
    Finish();
    // The row hits both others. The vertical rocket clears column 0, and the bomb at (6,3) clears
    // columns 4 to 6 in rows 1 to 5, as the edge cuts off the rest. Neither forms a combo with the
    // rocket that hit it.
    EXPECT_EQ(Hits(), (Map{"x......", "x...xxx", "x...xxx", "xxxxxxx", "x...xxx", "x...xxx", "x......"}));
}

// What a vertical rocket clears goes at once, so that all above it sinks while it flies.
TEST_F(PowerupsTest, APowerupOverAVerticalRocketFiresToo) {
    LoadQuiet(With({{{3, 2}, '|'}, {{3, 3}, 'o'}}));
    Fire(3, 2);
    Finish();
    // The column alone would give seven, so a larger count shows that the bomb above went off as
    // well.
    EXPECT_GT(CountHits(), 7 + 10) << "not just the column";
}

TEST_F(PowerupsTest, ARocketThatIsDroppedClearsItsWholeColumn) {
    LoadQuiet(mixed);
    // No piece on the board is the rocket here, so all seven hits come from its flight.
    PowerupsFactory::Instance()->CreateVerticalRocket({3, 3}, nullptr, true);
    Finish();
    EXPECT_EQ(Hits(), Map(7, "...x..."));
}

// ---- hits

TEST_F(PowerupsTest, AnObstacleCountsOneHitForEachSource) {
    const struct {
        const char* name;
        char first, second; // swapped with each other where there are two
        // This is the lower left of the four tiles that the wall covers. At (4,4) the near combo
        // meets it with both its rows and its columns, which makes two hits; at (5,3) just the
        // rows reach it, and two of them still count once.
        Vector2Int wall;
        int hits;
    } cases[] = {
        {"rocket", '-', 0, {5, 3}, 1},       {"both heads", '-', 0, {0, 3}, 1},
        {"bomb", 'o', 0, {4, 4}, 1},         {"two rockets", '-', '|', {5, 3}, 1},
        {"near combo", '-', 'o', {4, 4}, 2}, {"distant combo", '-', 'o', {5, 3}, 1},
        {"two discos", '*', '*', {5, 5}, 1},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        LoadQuiet(test.second != 0 ? With({{{2, 3}, test.first}, {{3, 3}, test.second}})
                                   : With({{{3, 3}, test.first}}));
        const auto [x, y] = test.wall;
        // Nine hits are more than any case deals, so the wall can't run out before the count is
        // read.
        const Wall& wall = Wall::Put({&At(x, y), &At(x + 1, y), &At(x, y + 1), &At(x + 1, y + 1)}, 9);
        if (test.second != 0) {
            Swap(At(2, 3), At(3, 3));
        } else {
            Fire(3, 3);
        }
        Finish();
        EXPECT_EQ(wall.hits, test.hits);
        World::Shutdown();
    }
}

TEST_F(PowerupsTest, WhatBlocksMatchingShieldsThePieceBelow) {
    for (const char powerup : {'-', 'o', 'h'}) {
        LoadQuiet(With({{{3, 3}, powerup}}));
        Wall& wall = Wall::Put({&At(4, 3)}, 1);
        wall.blocksMatching = true;
        const Ref<Piece> below = At(4, 3).GetPiece();
        Fire(3, 3);
        World::Steps(30);
        // The wall takes the hit in place of the piece, which must outlive it although the wall
        // has no hits left afterwards.
        EXPECT_EQ(wall.hits, 1) << powerup;
        EXPECT_NE(below, nullptr) << powerup;
        World::Shutdown();
    }
}

TEST_F(PowerupsTest, SuperDiscoBallsBombsHitTwice) {
    LoadQuiet(mixed);
    ProgressionHandler::Instance()->SetSuperDiscoBallActive(true);
    const Wall& wall = Wall::Put({&At(4, 4)}, 9);
    // The bomb covers (4,4) once, and an ordinary one counts a single hit there, so the second
    // comes from the active super disco ball.
    PowerupsFactory::Instance()->CreateBomb({3, 3}, std::make_shared<HitSet>(), nullptr);
    World::Steps(60);
    EXPECT_EQ(wall.hits, 2);
}

TEST_F(PowerupsTest, BombsThatShareTheirTilesHitEachOnce) {
    LoadQuiet(mixed);
    const Wall& wall = Wall::Put({&At(3, 3)}, 9);
    // The bombs reach columns 0 to 4 and 2 to 6, so both cover the wall at (3,3). The one that
    // comes second must find that tile already in the set.
    const auto tiles = std::make_shared<HitSet>();
    PowerupsFactory::Instance()->CreateBomb({2, 3}, tiles, nullptr);
    PowerupsFactory::Instance()->CreateBomb({4, 3}, tiles, nullptr);
    World::Steps(60);
    EXPECT_EQ(wall.hits, 1);
}

// ---- time

TEST_F(PowerupsTest, ADoubleDiscosWaveGoesOneTileAStep) {
    LoadQuiet(Map(9, "........."));
    Ref<Piece> corner = At(8, 8).GetPiece(), next = At(0, 1).GetPiece();
    PowerupsFactory::Instance()->CreateDiscoBomb({0, 0});
    int nextAt = 0, cornerAt = 0;
    for (int step = 1; step < 200 && cornerAt == 0; step++) {
        World::Step();
        if (next == nullptr && nextAt == 0) nextAt = step;
        if (corner == nullptr) cornerAt = step;
    }
    // Without this, a neighbour that never burst would leave nextAt at 0, and a corner gone at
    // step 15 would pass.
    EXPECT_GT(nextAt, 0);
    // The wave counts tiles along rows and columns: the corner is 8 + 8 = 16 away and the
    // neighbour 1, which leaves 15 steps between them.
    EXPECT_EQ(cornerAt - nextAt, 15);
}

TEST_F(PowerupsTest, ADiscoBallWaitsForRockets) {
    LoadQuiet(With({{{3, 3}, '*'}, {{0, 0}, '-'}}));
    Fire(3, 3);
    World::Steps(1);
    Fire(0, 0);
    const auto held = [this] {
        // Pieces the rocket has already taken are null by now, so that is asked first.
        return std::count_if(first.begin(), first.end(), [](const auto& item) {
            return item.second != nullptr && item.second->IsInDiscoHold();
        });
    };
    World::Steps(20);
    EXPECT_TRUE(Board::Instance()->GetBoardView().FiringNonDiscoPowerups());
    // The ball was fired a step earlier than the rocket, yet it may hold no piece while the rocket
    // still flies.
    EXPECT_EQ(held(), 0);
    World::Steps(30);
    EXPECT_GT(held(), 0);
}

// Nobody wants to wait: in steps, from the tap until everything rests.
TEST_F(PowerupsTest, NonePlaysForLong) {
    // At sixty steps a second, 110 steps are a little under two seconds and 150 are two and a
    // half.
    const std::map<char, int> most{{'-', 110}, {'|', 130}, {'o', 110}, {'h', 130}, {'*', 150}};
    for (const auto& [powerup, steps] : most) {
        LoadQuiet(With({{{3, 3}, powerup}}));
        Fire(3, 3);
        EXPECT_LE(Settle(), steps) << powerup;
        World::Shutdown();
    }
}

// ---- the level ends or begins anew in the middle of it

TEST_F(PowerupsTest, ABoardThatIsClearedLeavesNothingBehind) {
    for (const char powerup : {'-', '|', 'o', 'h', '*'}) {
        LoadQuiet(With({{{3, 3}, powerup}}));
        const PieceType most = BurstsDataManager::Instance()->GetMostNumerousPieceColor();
        Fire(3, 3);
        World::Steps(10);
        mode->ReloadGame();
        // No step has passed since the reload, so the powerups must be gone at once and not merely
        // by the next frame.
        EXPECT_FALSE(Board::Instance()->GetBoardView().HasFiringPowerups()) << powerup;
        World::Steps(3);
        EXPECT_NE(BurstsDataManager::Instance()->GetMostNumerousPieceColor(), PieceType::NONE);
        BurstsDataManager::Instance()->AddTargetedDiscoColor(most);
        // The registry must work on the new board as before: a colour that is claimed is no longer
        // offered.
        EXPECT_NE(BurstsDataManager::Instance()->GetMostNumerousPieceColor(), most);
        Settle();
        World::Shutdown();
    }
}

// ---- jelly

TEST_F(PowerupsTest, JellySpreadsFromWhereTheyStartOrCross) {
    const struct {
        char powerup;
        Vector2Int jelly;
        // A rocket carries jelly onward from where it crosses it: from (5,3) it covers that tile
        // and (6,3). Bombs and helicopters spread it just from their own tile, so a bomb on jelly
        // covers 25, but with jelly at (2,2), inside its blast, there is still one. A helicopter
        // on jelly covers its five tiles and its target.
        int covered;
    } cases[] = {
        {'-', {3, 3}, 7}, {'-', {5, 3}, 2}, {'|', {3, 3}, 7}, {'o', {3, 3}, 25},
        {'o', {2, 2}, 1}, {'h', {3, 3}, 6}, {'h', {3, 2}, 1},
    };
    for (const auto& test : cases) {
        const std::string pos = R"("PositionX": )" + std::to_string(test.jelly.x) + R"(, "PositionY": )" +
                                std::to_string(test.jelly.y);
        LoadQuiet(With({{{3, 3}, test.powerup}}),
                  R"(, "Obstacles": [{ "ObstacleType": "JELLY", )" + pos +
                      R"( }], "Goals": [{ "_goalType": 42, "_threshold": 40 }])");
        Fire(3, 3);
        // A fixed time instead of Finish, so that jelly which is still spreading after the powerup
        // is counted too.
        World::Steps(150);
        const auto& tiles = Board::Instance()->GetAllTiles();
        const auto covered = std::count_if(tiles.begin(), tiles.end(), [](const Ref<Tile>& tile) {
            return tile->HasObstacle(ObstacleType::JELLY);
        });
        EXPECT_EQ(covered, test.covered) << test.powerup << test.jelly.x;
        World::Shutdown();
    }
}
