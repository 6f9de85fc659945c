/*
 * Plays boards with random swaps, some of them made while pieces still fall, and fails when a
 * board rests with a match on it or offers a hint that cannot be played. Two random sources take
 * part: the shared one seeded through Random::Seed, and a separate one that picks the moves, so a
 * failing seed can be played again. Play alternates bursts of TryMove with random waits and calls
 * Rest in between, on fixed levels and a list of shapes. PlayBoard does much the same on levels
 * built by MakeLevel, adding powerups, consumables, bought moves and a goal audit that looks on
 * after each step made through Steps.
 */
#include "common/Progression/ProgressionHandler.h"
#include "match3/Continue/ContinueDialog.h"
#include "match3/EndGame/EndGameManager.h"
#include "match3/GameMode/Match3BoostManager.h"
#include "match3/Input/Match3HandlePlayerClicks.h"
#include "match3/Input/Match3HintManager.h"
#include "match3/Matching/MatchCalculator.h"
#include "match3/Obstacles/Obstacle.h"
#include "match3/Pieces/PieceVariant.h"
#include "tests/match3/Obstacles/ObstacleFixture.h"
#include "tests/match3/PlainPowerups.h"
#include "tools/testers/GoalAudit.h"

using namespace Match3;

// Plays by chance, now and then before the board has settled, and sees to it that everything always comes to
// rest.
class RandomPlayerTest : public ObstacleBoardTest {
protected:
    // A null tile gives false, so a neighbour looked up past the edge can be passed in unchecked.
    // Whether the tile holds a piece is left to the caller, since Rest also accepts empty tiles.
    static bool CanSwap(const Tile* tile) {
        return tile != nullptr && !tile->IsMissingTile() && !tile->ObstacleBlocksFalling() &&
               !tile->ObstacleBlocksMatching();
    }

    // A try often does nothing: the tile, its piece or its neighbour may not allow a move, and
    // then the try is used up. movesMade counts only swaps, not powerups set off in place.
    void TryMove(RandomSource& chance) {
        const Board& board = *Board::Instance();
        Tile& from = At(chance.Range(0, board.Width()), chance.Range(0, board.Height()));
        if (!CanSwap(&from) || from.GetPiece() == nullptr || !from.GetPiece()->IsInteractable()) return;
        // A powerup is set off where it stands in one case of three; otherwise it goes on to be
        // swapped like any other piece.
        if (from.GetPiece()->IsPowerup() && chance.Range(0, 3) == 0)
            return from.GetPiece()->OnBroken(false, PieceType::NONE, nullptr, nullptr);
        const Directions direction = Directions(chance.Range(1, 5));
        Tile* to = board.GetTile(from.BoardPos() + OffsetOf(direction));
        if (!CanSwap(to) || to->GetPiece() == nullptr || !to->GetPiece()->IsInteractable()) return;
        // With plain powerups the swap is made even where the click rules would refuse it; with
        // the real ones those rules decide.
        if (!isPlain && !Match3HandlePlayerClicks::AreSwappable(from, *to)) return;
        Swap(from, *to);
        movesMade++;
    }

    // At rest no match stands, and every hint is a move that can be made.
    void Rest() {
        // One quiet Settle is not enough, since the step after it may start something new. Three
        // in a row must return 0: results of 12, 0, 5, 0, 0, 0 take still through 0, 1, 0, 1, 2,
        // 3. A failure ends the loop as well.
        for (int still = 0; still < 3 && !HasFailure(); World::Step()) {
            const int took = Settle();
            longest = std::max(longest, took);
            still = took == 0 ? still + 1 : 0;
        }
        // The checks below hold only for a resting board, so they are passed over if the last step
        // set something moving again.
        if (!Board::Instance()->IsBoardAtRest(true)) return;
        EXPECT_TRUE(MatchCalculator::Instance()->CalcAutoMatches(false).empty()) << Restless();
        // Made on the first call in a world and found again by the later ones.
        if (Match3HintManager::Instance() == nullptr)
            SceneObject::Create("Hints")->AddComponent<Match3HintManager>();
        Match3HintManager::Instance()->CalculateHints();
        for (const auto& hint : Match3HintManager::Instance()->HintsToShow()) {
            // Either end of a hint may be unset. An empty tile is accepted as long as it could
            // hold a piece.
            for (const Tile* tile : {hint.MatchingTile.Get(), hint.SwapTile.Get()}) {
                if (tile == nullptr) continue;
                const Piece* piece = tile->GetPiece();
                EXPECT_TRUE(CanSwap(tile) &&
                            (piece != nullptr ? piece->IsInteractable() : tile->CanHoldPiece()))
                    << tile->Name() << Restless();
            }
        }
    }

    // Each round makes four tries and then waits 0 to 24 steps, so the next round may meet a board
    // that is still falling. Every fourth round, beginning with the first, waits for full rest and
    // checks the board. The level must be loaded before the call.
    void Play(int moves, uint64_t seed) {
        RandomSource chance(seed);
        if (isPlain) PlainPowerups::Add();
        Settle();
        for (int i = 0; i < moves && !HasFailure(); i++) {
            for (int j = 0; j < 4; j++) TryMove(chance);
            World::Steps(chance.Range(0, 25));
            if (i % 4 == 0) Rest();
        }
        longest = std::max(longest, Settle());
        steps += int(World::StepNumber());
    }

    // Must be set before Play, which adds the plain powerups only while this is true.
    bool isPlain = true;
    // These run on over all seeds of one test: longest keeps the greatest result of Settle, the
    // other two are sums.
    int longest = 0, steps = 0, movesMade = 0;
};

// The holes at x 1 and 2 of row 3 have a spawner right beside them in row 2. A hundred rounds make
// 400 tries at most, well under the 3000 moves of the level.
TEST_F(RandomPlayerTest, SpawnersUnderHolesLetTheBoardRest) {
    for (uint64_t seed = 1; seed <= 10 && !HasFailure(); seed++) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        // Has to come before the level is loaded, so that whatever the loading draws from the
        // shared source repeats with the seed.
        Random::Seed(seed);
        LoadLevel(
            R"({ "Width": 5, "Height": 4, "TotalMoves": 3000, "AvailableGems": ["BLUE", "RED", "GREEN", "YELLOW"],
            "Goals": [{ "_goalType": 2, "_threshold": 9999 }],
            "MissingTiles": [{ "PositionX": 1, "PositionY": 3 }, { "PositionX": 2, "PositionY": 3 }],
            "OnBoardPieceSpawners": [{ "PositionX": 1, "PositionY": 2 }, { "PositionX": 2, "PositionY": 2 }] })");
        Play(100, seed);
        World::Shutdown();
    }
}

struct Shape {
    // Becomes part of the test's name, so it must be unique and hold only letters, digits and
    // underscores.
    const char* name;
    std::vector<std::string> map;
    // Further level settings as JSON text; where there are any, the text brings its own leading
    // comma.
    std::string more;
};

class RandomPlayerShapes : public RandomPlayerTest, public testing::WithParamInterface<Shape> {};

// Three seeds of 250 rounds give up to 3000 tries for each shape.
TEST_P(RandomPlayerShapes, AlwaysComesToRest) {
    for (uint64_t seed = 1; seed <= 3 && !HasFailure(); seed++) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        Random::Seed(seed);
        Load(GetParam().map, GetParam().more);
        Play(250, seed);
        World::Shutdown();
    }
    // Puts the longest wait into the test report, beside the line printed for the console.
    RecordProperty("longest", longest);
    std::printf("%s: longest %d, steps %d\n", GetParam().name, longest, steps);
}

// Clearing isPlain before Play leaves the plain powerups out and makes TryMove ask AreSwappable
// before each swap.
TEST_P(RandomPlayerShapes, AlsoWithItsRealPowerups) {
    isPlain = false;
    for (uint64_t seed = 1; seed <= 3 && !HasFailure(); seed++) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        Random::Seed(seed);
        Load(GetParam().map, GetParam().more);
        Play(150, seed);
        World::Shutdown();
    }
    std::printf("%s: longest %d, steps %d\n", GetParam().name, longest, steps);
}

// Each of the 13 shapes runs through both tests above, which makes 26 tests, named after the shape
// by the function at the end.
INSTANTIATE_TEST_SUITE_P(
    Boards, RandomPlayerShapes,
    testing::Values(
        Shape{"full", std::vector<std::string>(9, "........."), ""},
        Shape{"small", std::vector<std::string>(4, "...."), ""},
        Shape{"narrow", std::vector<std::string>(10, "..."), ""},
        Shape{"cross", {"##...##", "##...##", ".......", ".......", ".......", "##...##", "##...##"}, ""},
        Shape{"holes",
              {".........", "..#...#..", ".........", "....#....", "...###...", ".........", ".#.....#.",
               "........."},
              ""},
        Shape{"roofed",
              {"#########", "....#....", "....#....", "###...###", ".........", ".........", "........."},
              ""},
        Shape{"steps", {"#####..", "####...", "###....", "##.....", "#......", "......."}, ""},
        Shape{
            "spawners", std::vector<std::string>(8, "........"),
            R"(, "OnBoardPieceSpawners": [{ "PositionX": 3, "PositionY": 4 }, { "PositionX": 6, "PositionY": 5 }])"},
        Shape{"blocked",
              {".........", "..X...X..", ".........", "XX..X..XX", ".........", "...XXX...", "........."},
              ""},
        Shape{"chained",
              {"....c....", ".c.....c.", "....#....", "..c.X.c..", ".........", "c.......c", "........."},
              ""},
        Shape{"powerups",
              {"|o-h*|oh-", "oh*-|oh|-", "-|oh*-o|h", "h-|o-h*-|", "o|h-oh|-o", "*-o|h-|oh", "|h-o*|-ho",
               "-oh|-o*h|"},
              ""},
        Shape{"vases",
              {".........", "..v...v..", ".........", ".v.....v.", ".........", "....v....", "........."},
              ""},
        Shape{"obstacles",
              {".........", "..b.v.$..", "R........", ".........", "...bvb...", ".........", "....B...."},
              R"(, "Goals": [{ "_goalType": 42, "_threshold": 40 }], "Obstacles": [
                  { "PositionX": 0, "PositionY": 4, "ObstacleType": "CHAIN", "HitsRemaining": 2 },
                  { "PositionX": 4, "PositionY": 0, "ObstacleType": "CHAIN", "HitsRemaining": 1 },
                  { "PositionX": 4, "PositionY": 3, "ObstacleType": "JELLY" },
                  { "PositionX": 1, "PositionY": 0, "ObstacleType": "CRATE" },
                  { "PositionX": 2, "PositionY": 2, "ObstacleType": "CRATE_4" },
                  { "PositionX": 6, "PositionY": 3, "ObstacleType": "CRATE_2", "ColorType": "RED" },
                  { "PositionX": 7, "PositionY": 0, "ObstacleType": "CRATE_3" }])"}),
    [](const testing::TestParamInfo<Shape>& info) { return info.param.name; });

// Boards made by chance of all obstacles and obstacle pieces, with powerups dealt in as they are played.
class RandomObstaclesTest : public RandomPlayerTest {
protected:
    // The size is in tiles. Unlike in Shape, the extra JSON has no leading comma; place puts one
    // in where it is needed.
    struct Kind {
        const char* type;
        Vector2Int size{1, 1};
        const char* more = "";
    };

    // Holes, blocks, pieces and layers are dealt in that order into one shared set of taken cells,
    // so no two of them overlap and the later ones get what room is left. Changing the order or
    // number of draws changes the board that belongs to a seed.
    static std::string MakeLevel(RandomSource& chance) {
        static const Kind Blocks[] = {
            {"CRATE_2"},
            {"BUBBLE"},
            {"OWLSTATUE", {1, 1}, R"("HitsRemaining": 2)"},
            {"MAILBOX"},
            {"COOKIEJAR"},
            {"UFOLAUNCHER"},
            {"MAGICHAT"},
            {"CAULDRON"},
            {"SEEDBOX"},
            {"HONEYPOT"},
            {"CUPBOARD", {2, 2}},
            {"BOWLINGBOX", {2, 2}},
            {"POTIONS", {2, 2}},
            {"BUSH", {2, 2}},
            {"SAFE", {2, 2}},
            {"DYNAMITEBOX", {2, 2}},
            {"BIRDHOUSE", {2, 2}},
            {"GUMMYMAKER", {2, 2}},
            {"MOLEBOX", {2, 2}},
            {"LIGHTBULB", {2, 2}, R"("ColorType": "RED")"},
            {"TEACUPSHELF", {3, 1}},
            {"SOIL", {2, 3}},
            {"TREASUREMAP", {2, 2}},
            {"CURTAIN", {3, 2}, R"("ColorType": "GREEN", "HitsRemaining": 9)"},
            {"DRILL", {1, 2}, R"("ColorType": "BLUE", "HitsRemaining": 6, "Direction": "UP")"},
            {"DRILL", {3, 1}, R"("ColorType": "RED", "HitsRemaining": 12, "Direction": "RIGHT")"},
            {"ICEMACHINE", {4, 1}, R"("Direction": "RIGHT")"},
            {"STEELPIPE", {1, 3}, R"("Direction": "UP")"}};
        // TREASUREBOTTLE stands here twice, which gives it two chances in fourteen.
        static const Kind Pieces[] = {{"DUCK"},
                                      {"FROG"},
                                      {"PIGGYBANK", {1, 1}, R"("StartState": 1)"},
                                      {"POTTEDPLANT"},
                                      {"HONEYPOT"},
                                      {"POUCH"},
                                      {"LANTERN"},
                                      {"VASE"},
                                      {"TREASUREBOTTLE"},
                                      {"TREASUREBOTTLE"},
                                      {"BIGDUCK", {2, 2}},
                                      {"POLARBEAR", {2, 2}},
                                      {"GUMMY_CONTAINER_VERTICAL", {1, 2}},
                                      {"GUMMY_CONTAINER_HORIZONTAL", {2, 1}}};
        static const Kind Layers[] = {{"GRASS"}, {"GRASS_2"}, {"HONEY"}, {"ROOFTILE"}, {"CHAIN"}, {"JELLY"}};

        // Boards are 6 to 9 wide and 7 to 10 high.
        const Vector2Int size(chance.Range(6, 10), chance.Range(7, 11));
        std::set<std::pair<int, int>> taken;
        List obstacles, pieces, holes;
        // The count is a number of attempts, not of results: a spot that is partly taken is given
        // up, not drawn again.
        const auto scatter = [&](std::span<const Kind> kinds, int count, int rows, auto add) {
            for (int i = 0; i < count; i++) {
                // The range for a corner must not be empty. The tightest case is the smallest
                // board: blocks get 7 - 3 = 4 rows there, so a kind 3 high can start at row 0 or
                // 1, and one 4 wide at column 0 to 2.
                const Kind& kind = kinds[size_t(chance.Range(0, int(kinds.size())))];
                const int x = chance.Range(0, size.x - kind.size.x + 1),
                          y = chance.Range(0, rows - kind.size.y + 1);
                auto cells = taken;
                const int area = kind.size.x * kind.size.y;
                // Walks the area row by row: for a width of 2, cell 3 lies at x + 1, y + 1.
                for (int cell = 0; cell < area; cell++)
                    cells.emplace(x + cell % kind.size.x, y + cell / kind.size.x);
                // The set swallows duplicates, so it grows by the full area only if every cell was
                // free. With 10 cells taken, a 2 by 2 kind that hits one of them gives 13 instead
                // of 14 and is dropped.
                if (cells.size() != taken.size() + size_t(area)) continue;
                taken = cells;
                add(x, y, kind);
            }
        };
        const auto place = [&](int x, int y, const Kind& kind) {
            obstacles.push_back(Placed(x, y, kind.type,
                                       Format(R"("Width": {0}, "Height": {1}{2}{3})", kind.size.x,
                                              kind.size.y, *kind.more != 0 ? ", " : "", kind.more)));
        };
        // Up to three holes. Layers serves here only as a list of kinds one tile in size; the kind
        // drawn is ignored.
        scatter(Layers, chance.Range(0, 4), size.y, [&](int x, int y, const Kind&) {
            holes.push_back("{" + Format(R"("PositionX": {0}, "PositionY": {1})", x, y) + "}");
        });
        // Keeps blocks out of the three rows with the highest y; pieces and layers may go there.
        scatter(Blocks, 9, size.y - 3, place);
        scatter(Pieces, 12, size.y, [&](int x, int y, const Kind& kind) {
            pieces.push_back(PlacedPiece(x, y, kind.type, kind.more));
        });
        scatter(Layers, 8, size.y, place);

        Goals goals;
        // Relies on the order of the enum: every goal from GRASS onward except COIN is asked for.
        for (const GoalType goal : ValuesOf<GoalType>()) {
            if (goal >= GoalType::GRASS && goal != GoalType::COIN) goals.emplace_back(goal, 25);
        }
        goals.emplace_back(GoalType::GEMS_PURPLE, 12);
        return LevelOf(obstacles, pieces, goals, size,
                       R"(, "ObstaclePieceSpawnRate": 0.02, "MissingTiles": [)" + Joined(holes) + "]", true);
    }

    // To be used here instead of World::Steps, so that the audit sees the board after each single
    // step. The audit must exist by then.
    void Steps(int count) {
        for (int i = 0; i < count; i++) {
            World::Step();
            audit->Watch();
        }
    }

    // Some obstacles take a moment before they set anything off.
    void ExpectRest() {
        // Thirty resting steps in a row are needed, and any unrest starts the count again. The
        // limit of 6000 turns an endless board into a failure.
        for (int rested = 0, steps = 0; rested < 30; steps++) {
            ASSERT_LT(steps, 6000) << "The board does not come to rest: " << Restless();
            rested = Board::Instance()->IsBoardAtRest(true) ? rested + 1 : 0;
            Steps(1);
        }
        EXPECT_TRUE(MatchCalculator::Instance()->CalcAutoMatches(false).empty());
        EXPECT_EQ(audit->FindMistake(), "");
        for (const Tile* tile : Board::Instance()->GetAllTiles())
            EXPECT_FALSE(tile->IsClaimedByFlyingGem) << tile->Name();
        for (const Piece* piece : World::FindAll<Piece>()) {
            // Such pieces need not stand on a tile yet, so the checks below would not fit them.
            if (piece->IsSpawningOrServing()) continue;
            ASSERT_NE(piece->GetTile(), nullptr);
            EXPECT_TRUE(piece->GetCurrentPieceVariant()->Owner().IsActive())
                << piece->GetTile()->Name() << " is not seen";
            // A piece that covers several tiles must be known to each of them, not just to the one
            // it is anchored on.
            for (const Tile* tile : piece->GetAllTiles())
                EXPECT_EQ(tile->GetPiece(), piece)
                    << tile->Name() << " " << NameOf(piece->GetPieceType()) << " " << piece->StateName();
            // A resting piece may share its tile with an obstacle that blocks falling only if that
            // obstacle lies on the top layer or the piece is locked. Where there is no obstacle
            // the condition holds, so the message never reads its name.
            const Obstacle* obstacle = piece->GetTile()->GetTopFallBlockingObstacle();
            EXPECT_TRUE(obstacle == nullptr || obstacle->GetObstacleLayer() == ObstacleLayer::TOP ||
                        piece->IsLocked())
                << obstacle->Name();
        }
    }

    // Any of the four, on any tile that takes it.
    void UseConsumable(RandomSource& chance) {
        const Board& board = *Board::Instance();
        Tile& target = At(chance.Range(0, board.Width()), chance.Range(0, board.Height()));
        if (!Consumable::IsValidTarget(&target)) return;
        const auto type = Consumable::ConsumableType(chance.Range(1, 5));
        const Ref<Consumable> used = Instantiate(*mode->GameSettings().GetConsumableTemplate(type));
        used->Use(&target);
        // The reference turns null once the consumable is gone, which is how its end is noticed.
        for (int steps = 0; used != nullptr; steps++, Steps(1)) ASSERT_LT(steps, 600) << NameOf(type);
    }

    // The moves run out, and are bought again: from the second time on with boosts, among which he plays on at once.
    void Continue() {
        // Paid in before each continue, so the purchase does not fail for want of coins.
        ProgressionHandler::Instance()->AddCoins("test", 2000, "test");
        mode->EndGame(false);
        for (int steps = 0; World::Find<ContinueDialog>() == nullptr; steps++, Steps(1))
            ASSERT_LT(steps, 6000) << Restless();
        World::Find<ContinueDialog>()->OnContinue();
        ASSERT_EQ(EndGameManager::Instance(), nullptr);
    }

    // The world is shut down first, so progress, boosts, level and camera are all set up anew for
    // each board. The helpers leave only themselves on a fatal failure, which is why HasFailure is
    // asked again here.
    void PlayBoard(uint64_t seed) {
        RandomSource chance(seed);
        isPlain = false;
        World::Shutdown();
        Random::Seed(seed);
        Instantiate(Assets::RequireTemplate("Boot/Progress"));
        SceneObject::Create("Boosts")->AddComponent<Match3BoostManager>();
        LoadLevel(MakeLevel(chance));
        AddCamera();
        // Replaces the audit of the board before, and must come ahead of the first ExpectRest,
        // whose steps use it.
        audit.emplace();
        for (int turn = 0; turn < 80 && !HasFailure(); turn++) {
            if (turn % 5 == 0) ExpectRest();
            // Turns 5, 15 and so on are multiples of five too, as are 10, 40 and 70 for Continue,
            // so both follow right after ExpectRest.
            if (turn % 10 == 5) UseConsumable(chance);
            if (turn % 30 == 10 && !HasFailure()) Continue();
            if (turn % 2 == 0) {
                // Turns one random basic piece into a powerup, DISCO included; without a basic
                // piece the loop does nothing.
                for (const Tile* tile : Board::Instance()->GetRandomTilesWithBasicPiece(1))
                    tile->GetPiece()->SetPieceType(
                        PieceType(chance.Range(int(PieceType::ROCKET_VERTICAL), int(PieceType::DISCO) + 1)));
            }
            for (int i = 0; i < 12; i++) TryMove(chance);
            Steps(chance.Range(0, 25));
        }
        if (!HasFailure()) ExpectRest();
    }

    std::optional<Snorb::GoalAudit> audit;
};

// SNORBELS_BOARDS="FIRST COUNT" plays other boards, and more of them.
TEST_F(RandomObstaclesTest, TheBoardAlwaysRestsAndTheCountsAgree) {
    int first = 1, count = 12;
    // A number that is not given keeps its default: "40" alone plays boards 40 to 51.
    if (const char* boards = std::getenv("SNORBELS_BOARDS")) std::sscanf(boards, "%d %d", &first, &count);
    for (int seed = first; seed < first + count && !HasFailure(); seed++) {
        SCOPED_TRACE("board " + std::to_string(seed));
        PlayBoard(uint64_t(seed));
    }
    std::printf("%d moves made\n", movesMade);
}
