#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Random.h"
#include "tools/testers/GoalAudit.h"

#include <string>

namespace Snorb {

// Plays a level of the real game from its first step to its end, without a window and with a finger of its own: the move
// that MoveChooser finds, whenever the board rests. It makes the game's world and ends it.
class LevelPlayer {
public:
    struct Game {
        bool isWon = false;
        int movesLeft = 0;
        float longestRest = 0; // seconds from a move until the board lay still
        std::string fault;     // what went wrong, in one line; empty when all went well
    };
    // The same level and seed play the same game. A text takes the place of the level's own file. So many levels
    // won in a row earn him a gift.
    static Game Play(int level, uint64_t seed, const std::string& text = {}, int winStreak = 0);

private:
    LevelPlayer(int level, uint64_t seed, const std::string& text, int winStreak);
    ~LevelPlayer();

    // What belongs to the player.
    struct Balance {
        int levels = 0, lives = 0, coins = 0, stars = 0;
        bool operator==(const Balance&) const = default;
    };

    static void GiveWinStreak(int length);
    void Run();
    void Step();
    bool WaitForPlayer(); // until he may move; false when the level is over
    void Move();
    bool IsOver() const;
    void WaitForEnd();
    void WaitForResult(); // of a level that is won
    void CompareBalance();
    static Balance CurrentBalance();
    void Fail(std::string fault);

    Game _game;
    RandomSource _chance;            // the player's own
    std::optional<GoalAudit> _audit; // once the board stands
    Balance _before;
};

}
