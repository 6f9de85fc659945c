// Plays levels of the real game like a decent person and says how they went, one row each.
//
//   level-player [--games N] [--seed N] [--streak N] [--needed] LEVEL...
//   level-player --summary LEVEL...
//
// A LEVEL is a number or the path of a level file. A summary says what is in it, and nothing is played.
// With --streak the player has won so many levels in a row, and begins with what that earns him.
// --needed lists the moves that each won game took: give a level far too many, and the list tells the share
// won with any number. Without a streak, a row tells where a level is marked as harder or easier than it is.
// It ends with 1 when something went wrong in a game, and with 2 for a level that nobody can play.
#include "tools/GivenLevel.h"
#include "tools/testers/LevelPlayer.h"

#include <algorithm>
#include <cmath>

using namespace Snorb;

namespace {

constexpr const char* Usage = "Usage: level-player [--games N] [--seed N] [--streak N] [--needed] LEVEL...\n"
                              "       level-player --summary LEVEL...\n"
                              "A LEVEL is a number or a level file.";

struct Level {
    GivenLevel given;
    int moves = 0;
    LevelDifficulty mark = LevelDifficulty::NONE;
};

// A hard level is won less than 60 times in a hundred, a super hard one less than 45 times. What chance alone may bring
// is no mistake.
const char* FindWrongMark(LevelDifficulty mark, int won, int games) {
    const auto [least, most] = mark == LevelDifficulty::DIFFICULT ? std::pair(0.0, 0.45)
                               : mark == LevelDifficulty::MEDIUM  ? std::pair(0.45, 0.6)
                                                                  : std::pair(0.6, 1.0);
    const double share = double(won) / games, chance = 1.5 * std::sqrt(share * (1 - share) / games);
    if (share < least - chance) return "  harder than it is marked";
    return share > most + chance ? "  easier than it is marked" : "";
}

void PrintNeeded(std::vector<int> needed) {
    std::ranges::sort(needed);
    std::printf("  needed:");
    for (const int moves : needed) std::printf(" %d", moves);
    std::printf("\n");
}

}

int main(int argc, char** argv) {
    int games = 10, seed = 1, streak = 0;
    bool isSummary = false, listsNeeded = false;
    std::vector<Level> levels;
    for (const std::string& argument : ReadArguments(
             argc, argv, Usage, {{"--games", {&games}}, {"--seed", {&seed}}, {"--streak", {&streak}}},
             {{"--summary", &isSummary}, {"--needed", &listsNeeded}}))
        levels.push_back({GivenLevel::Find(argument)});
    if (levels.empty()) Refuse(Usage);
    for (Level& level : levels) {
        const auto config = level.given.Read();
        level.moves = config->TotalMoves;
        level.mark = config->LevelDifficulty;
        if (isSummary) std::printf("%s\n\n", config->Summarize().c_str());
    }
    if (isSummary) return 0;

    Log::SetPrinted(LogLevel::Exception);
    bool isSound = true;
    for (const Level& level : levels) {
        int won = 0, movesLeft = 0;
        float longest = 0;
        std::vector<int> needed;
        for (int i = 0; i < games; i++) {
            const uint64_t gameSeed = uint64_t(seed) + uint64_t(i);
            const LevelPlayer::Game game =
                LevelPlayer::Play(level.given.number, gameSeed, level.given.text, streak);
            won += game.isWon;
            movesLeft += game.isWon ? game.movesLeft : 0;
            if (game.isWon) needed.push_back(level.moves - game.movesLeft);
            longest = std::max(longest, game.longestRest);
            if (game.fault.empty()) continue;
            isSound = false;
            std::printf("%s: seed %llu: %s\n", level.given.name.c_str(), (unsigned long long)gameSeed,
                        game.fault.c_str());
        }
        std::printf("%-8s %4d games %4d %% won %5.1f moves left %5.1f s to rest%s\n",
                    level.given.name.c_str(), games, int(100.0f * float(won) / float(games) + 0.5f),
                    won > 0 ? double(movesLeft) / won : 0, double(longest),
                    streak > 0 ? "" : FindWrongMark(level.mark, won, games));
        if (listsNeeded) PrintNeeded(std::move(needed));
        std::fflush(stdout);
    }
    return isSound ? 0 : 1;
}
