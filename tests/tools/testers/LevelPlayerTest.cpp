/*
 * Builds small levels as text, lets the level player play them and looks at how the game ended.
 * One board leaves a single thing to do, and the others each hold one special piece or obstacle in
 * the middle of an ordinary board.
 */
#include "tools/testers/LevelPlayer.h"
#include "match3/Pieces/PieceType.h"

#include <gtest/gtest.h>

using namespace Snorb;

// No two pieces can be matched, and crates shut in the disco ball. The game waits for a tap on it, and so the
// player must find that.
TEST(LevelPlayerTest, FindsTheOnlyMove) {
    std::string pieces = R"({ "PositionX": 2, "PositionY": 2, "PieceType": "DISCO" })", crates;
    for (int x = 0; x < 5; x++) {
        for (int y = 0; y < 5; y++) {
            const std::string place =
                R"({ "PositionX": )" + std::to_string(x) + R"(, "PositionY": )" + std::to_string(y);
            // Counts the steps across and down from the disco ball at 2, 2. At 0 is the ball
            // itself, at 1 are the four crates around it, and from 2 on there are coloured pieces.
            const int way = std::abs(x - 2) + std::abs(y - 2);
            if (way == 1) crates += (crates.empty() ? "" : ", ") + place + R"(, "ObstacleType": "CRATE_4" })";
            if (way < 2) continue;
            // One step across adds 2 and one step down adds 1, modulo 5. The first row thus gives
            // 1, 3, 5, 2, 4 and the first column 1, 2, 3, 4, 5. No row or column has a colour
            // twice, so no single swap can bring three together.
            const PieceType color = PieceType(1 + (2 * x + y) % 5);
            pieces += ", " + place + R"(, "PieceType": ")" + std::string(NameOf(color)) + "\" }";
        }
    }
    const LevelPlayer::Game game = LevelPlayer::Play(1, 1,
                                                     R"({ "Width": 5, "Height": 5, "TotalMoves": 1,
        "AvailableGems": ["BLUE", "GREEN", "YELLOW", "RED", "PURPLE"],
        "Goals": [{ "_goalType": 1, "_threshold": 1000 }], "SpecifiedPieces": [)" +
                                                         pieces + R"(], "Obstacles": [)" + crates + "]}");
    EXPECT_EQ(game.fault, "");
    // The level has one move, and a move left over would mean that the player did not find the
    // tap. Whether the level is won is not asked.
    EXPECT_EQ(game.movesLeft, 0);
}

// Each of these asks for something that is not simply hit.
TEST(LevelPlayerTest, KnowsWhatObstaclesAskFor) {
    // Each level fills either the obstacles or the pieces. The count is the threshold of its goal.
    const struct {
        const char *obstacles, *pieces;
        GoalType goal;
        int count;
    } levels[] = {{"", R"("PieceType": "FROG")", GoalType::FROG, 1},
                  {"", R"("PieceType": "BIGDUCK")", GoalType::BIGDUCK, 1},
                  {R"("ObstacleType": "MOLEBOX")", "", GoalType::MOLEBOX, 4},
                  {R"("ObstacleType": "LIGHTBULB", "ColorType": "RED")", "", GoalType::LIGHTBULB, 4},
                  {R"("ObstacleType": "HONEYPOT")", "", GoalType::HONEY, 3}};
    // Puts the thing at 3, 3. An empty text stays empty, so that the list around it is an empty
    // list and not one with a broken entry.
    const auto placed = [](std::string what) {
        return what.empty() ? what : R"({ "PositionX": 3, "PositionY": 3, )" + what + "}";
    };
    for (const auto& level : levels) {
        const std::string text =
            R"({ "Width": 8, "Height": 8, "TotalMoves": 14, "AvailableGems": ["BLUE", "GREEN", "YELLOW", "RED", "PURPLE"], "Obstacles": [)" +
            placed(level.obstacles) + R"(], "SpecifiedPieces": [)" + placed(level.pieces) +
            R"(], "Goals": [{ "_goalType": )" + std::to_string(int(level.goal)) + R"(, "_threshold": )" +
            std::to_string(level.count) + "}]}";
        int won = 0;
        for (uint64_t seed = 1; seed <= 4; seed++) {
            const LevelPlayer::Game game = LevelPlayer::Play(1, seed, text);
            EXPECT_EQ(game.fault, "") << NameOf(level.goal);
            won += game.isWon;
        }
        // The boards differ with the seed and some may be unlucky, so two wins in four games are
        // enough. A fault is not forgiven in any of them.
        EXPECT_GE(won, 2) << NameOf(level.goal);
    }
}
