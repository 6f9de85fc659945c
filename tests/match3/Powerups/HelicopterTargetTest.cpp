/*
 * Sends helicopters over prepared boards and checks which tile they choose, how they share targets
 * and what they do when a target moves or vanishes. Most boards come from one map without blue
 * pieces, into which With puts the few that matter for a blue goal. Send creates a helicopter
 * directly through the factory, and Aim reads its choice at once, before a step has passed. The
 * last tests ask BurstsDataManager itself, which keeps the claimed tiles and the claimed disco
 * colours.
 */
#include "match3/Goals/GoalsManager.h"
#include "match3/Pieces/PieceVariant.h"
#include "match3/Powerups/Helicopter.h"
#include "tests/match3/Powerups/PowerupFixture.h"

using namespace Match3;
using Kind = HelicopterTarget::Kind;

class HelicopterTargetTest : public PowerupTest {
protected:
    const Map mixed{"RGYPRGYPR", "GYPRGYPRG", "YPRGYPRGY", "PRGYPRGYP",
                    "RGYPRGYPR", "GYPRGYPRG", "YPRGYPRGY"};

    Map With(std::initializer_list<std::pair<Vector2Int, char>> letters) const {
        Map map = mixed;
        // The map's first row is the top one, y = 6, so (7,5) lands in row 1, column 7.
        for (const auto& [pos, letter] : letters) map[size_t(6 - pos.y)][size_t(pos.x)] = letter;
        return map;
    }
    static std::string Goal(int type) {
        // The text begins with a comma because it is appended to the fields of a level that is
        // already begun.
        return R"(, "Goals": [{ "_goalType": )" + std::to_string(type) + R"(, "_threshold": 50 }])";
    }
    // Sends one from there and answers what it aims at.
    static Helicopter& Send(Vector2Int from, PieceType ferry = PieceType::NONE, bool hitAdjacent = false) {
        PowerupsFactory::Instance()->CreateHelicopter(from, ferry, hitAdjacent, 0);
        // This relies on FindAll listing the newest helicopter last.
        return *World::FindAll<Helicopter>().back();
    }
    // The helicopter must have a target here, since nothing checks for null.
    static Vector2Int Aim(const Helicopter& helicopter) { return helicopter.Target()->Tile->BoardPos(); }
};

TEST_F(HelicopterTargetTest, WhatTheLevelNeedsIsWorthMost) {
    const struct {
        const char* name;
        Map map;
        std::string more;
        std::function<bool(Vector2Int)> isWanted;
    } cases[] = {
        {"a piece of the goal's colour", With({{{7, 5}, 'B'}}), Goal(2),
         [](Vector2Int pos) { return pos == Vector2Int(7, 5); }},
        {"an obstacle piece", With({{{0, 2}, 'v'}}), Goal(2),
         [](Vector2Int pos) { return pos == Vector2Int(0, 2); }},
        {"far from its own column", mixed, Goal(2), [](Vector2Int pos) { return std::abs(pos.x - 4) > 1; }},
        {"what the level names, whatever else counts", With({{{7, 5}, 'B'}, {{0, 1}, 'B'}, {{2, 6}, 'v'}}),
         Goal(2) + R"(, "HighestPriorityHelicopterTargets": ["Vase"])",
         [](Vector2Int pos) { return pos == Vector2Int(2, 6); }},
        {"never a powerup", With({{{0, 0}, 'o'}, {{8, 0}, '-'}}), Goal(2),
         [](Vector2Int pos) { return pos.y != 0 || (pos.x != 0 && pos.x != 8); }},
        {"unless the level names it", With({{{0, 0}, 'o'}, {{8, 0}, '-'}}),
         Goal(2) + R"(, "HighestPriorityHelicopterTargets": ["BOMB"])",
         [](Vector2Int pos) { return pos == Vector2Int(0, 0); }},
        {"or honey lies over it", With({{{0, 0}, 'o'}}),
         Goal(2) + R"(, "Obstacles": [{ "ObstacleType": "HONEY" }])",
         [](Vector2Int pos) { return pos == Vector2Int(0, 0); }},
        {"or a roof tile", With({{{0, 0}, 'o'}}),
         Goal(2) + R"(, "Obstacles": [{ "ObstacleType": "ROOFTILE" }])",
         [](Vector2Int pos) { return pos == Vector2Int(0, 0); }},
    };
    for (const auto& test : cases) {
        // Choices among equally good tiles are random, so one lucky draw proves little and each
        // case runs with five seeds.
        for (uint64_t seed = 1; seed <= 5; seed++) {
            LoadQuiet(test.map, test.more);
            // Seeded after loading, so that the draws made while the board is set up don't shift
            // those of the helicopter.
            Random::Seed(seed);
            const Vector2Int aim = Aim(Send({4, 3}));
            EXPECT_TRUE(test.isWanted(aim)) << test.name << ": " << aim.x << "," << aim.y;
            World::Shutdown();
        }
    }
}

TEST_F(HelicopterTargetTest, WhatIsBegunIsFinishedFirst) {
    for (uint64_t seed = 1; seed <= 5; seed++) {
        LoadQuiet(mixed, Goal(2));
        for (const int y : {0, 2, 4, 6}) At(0, y).GetPiece()->SetPieceType(PieceType::LANTERN);
        // All four lanterns are alike but for this one, which needs one hit fewer.
        At(0, 4).GetPiece()->GetCurrentPieceVariant()->HitsRemaining--;
        Random::Seed(seed);
        EXPECT_EQ(Aim(Send({4, 3})), Vector2Int(0, 4)) << "the lantern that was hit";
        World::Shutdown();

        LoadQuiet(mixed, Goal(2) + R"(, "Obstacles": [{ "ObstacleType": "MOLEBOX" },
                                                      { "ObstacleType": "MOLEBOX", "PositionX": 7 }])");
        At(7, 0).GetObstacleOnTop()->HitsRemaining--;
        Random::Seed(seed);
        // The box covers more than one tile, and on a board nine wide it can be hit in column 7 or
        // 8.
        EXPECT_GE(Aim(Send({4, 3})).x, 7) << "the box with fewer moles";
        World::Shutdown();
    }
}

TEST_F(HelicopterTargetTest, SeveralSpreadAsFarAsHitsAreNeeded) {
    LoadQuiet(With({{{7, 5}, 'B'}, {{1, 1}, 'B'}}), Goal(2));
    Wall::Put({&At(0, 6)}, 2);
    std::vector<Vector2Int> aims;
    // No step passes between them, so all five claims stand together: one for each blue piece and
    // two for the wall make four, and the fifth has to look elsewhere.
    for (int i = 0; i < 5; i++) aims.push_back(Aim(Send({4, 3})));
    const auto count = [&](int x, int y) { return std::count(aims.begin(), aims.end(), Vector2Int(x, y)); };
    EXPECT_EQ(count(7, 5), 1);
    EXPECT_EQ(count(1, 1), 1);
    EXPECT_EQ(count(0, 6), 2);
}

TEST_F(HelicopterTargetTest, ACarriedPowerupGoesWhereItClearsMost) {
    const Map map =
        With({{{7, 6}, 'B'}, {{7, 4}, 'B'}, {{7, 0}, 'B'}, {{1, 1}, 'B'}, {{2, 1}, 'B'}, {{4, 1}, 'B'}});
    LoadQuiet(map, Goal(2));
    // Column 7 holds three blue pieces and row 1 holds three others, while no other column or row
    // has more than one.
    EXPECT_EQ(Aim(Send({4, 3}, PieceType::ROCKET_VERTICAL)).x, 7);
    EXPECT_EQ(Aim(Send({4, 3}, PieceType::ROCKET_HORIZONTAL)).y, 1);
    World::Shutdown();

    // The whole column is claimed until the dropped rocket is over.
    LoadQuiet(map, Goal(2));
    Send({4, 3}, PieceType::ROCKET_VERTICAL);
    const BurstsDataManager& bursts = *BurstsDataManager::Instance();
    for (int y = 0; y < 7; y++) EXPECT_TRUE(bursts.ContainsHelicopterTarget(At(7, y))) << y;
    // With column 7 claimed, its blue pieces no longer count for a second rocket.
    EXPECT_NE(Aim(Send({4, 3}, PieceType::ROCKET_VERTICAL)).x, 7);
    Finish();
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        EXPECT_FALSE(bursts.ContainsHelicopterTarget(*tile))
            << tile->BoardPos().x << "," << tile->BoardPos().y;
    }
}

// Once it is locked, it crashes where the target was.
TEST_F(HelicopterTargetTest, ATargetThatIsGoneIsReplacedUntilItIsLocked) {
    for (const bool isLate : {false, true}) {
        LoadQuiet(With({{{7, 5}, 'B'}, {{1, 1}, 'B'}}), Goal(2));
        const Ref<Helicopter> helicopter = &Send({4, 3});
        const Vector2Int aim = Aim(*helicopter);
        while (isLate && !helicopter->IsTargetLocked()) World::Step();
        // Early on, the helicopter finds the other blue piece, so the goal counts two. Once locked
        // it stays on its course, and just the piece broken here counts.
        At(aim.x, aim.y).GetPiece()->OnBroken(false, PieceType::NONE, nullptr, nullptr);
        Finish();
        EXPECT_EQ(helicopter, nullptr);
        EXPECT_EQ(GoalsManager::Instance()->GetCurrentVal(GoalType::GEMS_BLUE, PieceType::NONE),
                  isLate ? 1 : 2);
        World::Shutdown();
    }
}

TEST_F(HelicopterTargetTest, AFallingTargetIsFollowed) {
    LoadQuiet(With({{{7, 5}, 'B'}}), Goal(2));
    const Ref<Piece> target = At(7, 5).GetPiece();
    Send({2, 3});
    World::Steps(25);
    // Three pieces go from below the target, so it sinks from (7,5) to (7,2) during the flight.
    for (int y = 1; y < 4; y++) At(7, y).GetPiece()->OnBroken(false, PieceType::NONE, nullptr, nullptr);
    Finish();
    EXPECT_EQ(target, nullptr);
}

TEST_F(HelicopterTargetTest, WithNothingToHitItCrashes) {
    LoadQuiet({"h"});
    const Ref<Helicopter> helicopter = &Send({0, 0});
    // Finish gives up after 600 steps, so a helicopter that circles forever fails here too.
    EXPECT_LE(Finish(), 60);
    EXPECT_EQ(helicopter, nullptr);
}

// ---- the registry

TEST_F(HelicopterTargetTest, DiscoBallsShareTheColours) {
    LoadQuiet({"BRG", "GBR", "RGB"});
    BurstsDataManager& bursts = *BurstsDataManager::Instance();
    for (const PieceType expected : {PieceType::BLUE, PieceType::GREEN, PieceType::RED, PieceType::YELLOW,
                                     PieceType::PURPLE, PieceType::NONE}) {
        // Blue, green and red stand three times each, so order decides. Yellow and purple are
        // still offered although none is on the board, and NONE comes when all five are claimed.
        EXPECT_EQ(bursts.GetMostNumerousPieceColor(), expected); // of equal ones the first
        bursts.AddTargetedDiscoColor(expected);
    }
    bursts.RemoveTargetedDiscoColor(PieceType::RED);
    EXPECT_EQ(bursts.GetMostNumerousPieceColor(), PieceType::RED);
}

TEST_F(HelicopterTargetTest, OnlyADiscoBallThatTakesAColourIsNoCombo) {
    LoadQuiet({"*oR"});
    // Red swapped with blue also answers true, so true alone doesn't mean that a disco ball takes
    // part.
    const struct {
        int moved;
        PieceType swapped;
        bool isCombo;
    } cases[] = {
        {0, PieceType::NONE, false}, {0, PieceType::RED, false},   {0, PieceType::BOMB, true},
        {0, PieceType::DISCO, true}, {2, PieceType::DISCO, false}, {2, PieceType::BLUE, true},
        {1, PieceType::DISCO, true},
    };
    for (const auto& test : cases) {
        EXPECT_EQ(BurstsDataManager::IsDiscoCombo(*At(test.moved, 0).GetPiece(), test.swapped), test.isCombo)
            << test.moved << NameOf(test.swapped);
    }
}
