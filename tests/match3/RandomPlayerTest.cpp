#include "match3/Input/Match3HintManager.h"
#include "match3/Matching/MatchCalculator.h"
#include "match3/Obstacles/Obstacle.h"
#include "match3/Pieces/PieceVariant.h"
#include "tests/match3/BoardFixture.h"
#include "tests/match3/PlainPowerups.h"

using namespace Match3;

// Plays by chance, now and then before the board has settled, and sees to it that everything always comes to
// rest.
class RandomPlayerTest : public BoardTest {
protected:
    static bool CanSwap(const Tile* tile) {
        return tile != nullptr && !tile->IsMissingTile() && !tile->ObstacleBlocksFalling() &&
               !tile->ObstacleBlocksMatching();
    }

    void TryMove(RandomSource& chance) {
        const Board& board = *Board::Instance();
        Tile& from = At(chance.Range(0, board.Width()), chance.Range(0, board.Height()));
        if (!CanSwap(&from) || from.GetPiece() == nullptr || !from.GetPiece()->IsInteractable()) return;
        if (from.GetPiece()->IsPowerup() && chance.Range(0, 3) == 0)
            return from.GetPiece()->OnBroken(false, PieceType::NONE, nullptr, nullptr);
        const Directions direction = Directions(chance.Range(1, 5));
        Tile* to = board.GetTile(from.BoardPos() + OffsetOf(direction));
        if (!CanSwap(to) || to->GetPiece() == nullptr || !to->GetPiece()->IsInteractable()) return;
        Swap(from, *to);
    }

    // At rest no match stands, and every hint is a move that can be made.
    void Rest() {
        for (int still = 0; still < 3 && !HasFailure(); World::Step()) {
            const int took = Settle();
            longest = std::max(longest, took);
            still = took == 0 ? still + 1 : 0;
        }
        if (!Board::Instance()->IsBoardAtRest(true)) return;
        EXPECT_TRUE(MatchCalculator::Instance()->CalcAutoMatches(false).empty()) << Restless();
        if (Match3HintManager::Instance() == nullptr)
            SceneObject::Create("Hints")->AddComponent<Match3HintManager>();
        Match3HintManager::Instance()->CalculateHints();
        for (const auto& hint : Match3HintManager::Instance()->HintsToShow()) {
            for (const Tile* tile : {hint.MatchingTile.Get(), hint.SwapTile.Get()}) {
                if (tile == nullptr) continue;
                const Piece* piece = tile->GetPiece();
                EXPECT_TRUE(CanSwap(tile) &&
                            (piece != nullptr ? piece->IsInteractable() : tile->CanHoldPiece()))
                    << tile->Name() << Restless();
            }
        }
    }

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

    bool isPlain = true;
    int longest = 0, steps = 0;
};

TEST_F(RandomPlayerTest, SpawnersUnderHolesLetTheBoardRest) {
    for (uint64_t seed = 1; seed <= 10 && !HasFailure(); seed++) {
        SCOPED_TRACE("seed " + std::to_string(seed));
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
    const char* name;
    std::vector<std::string> map;
    std::string more;
};

class RandomPlayerShapes : public RandomPlayerTest, public testing::WithParamInterface<Shape> {};

TEST_P(RandomPlayerShapes, AlwaysComesToRest) {
    for (uint64_t seed = 1; seed <= 3 && !HasFailure(); seed++) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        Random::Seed(seed);
        Load(GetParam().map, GetParam().more);
        Play(250, seed);
        World::Shutdown();
    }
    RecordProperty("longest", longest);
    std::printf("%s: longest %d, steps %d\n", GetParam().name, longest, steps);
}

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
