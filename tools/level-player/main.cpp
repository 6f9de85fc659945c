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
#include "common/GameModes/GameModeSettings.h"
#include "common/Loading/LoadLevelConfig.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Text/Numbers.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Levels/LevelConfigFile.h"
#include "tools/testers/LevelPlayer.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>

using namespace Snorb;

namespace {

constexpr const char* Usage = "Usage: level-player [--games N] [--seed N] [--streak N] [--needed] LEVEL...\n"
                              "       level-player --summary LEVEL...\n"
                              "A LEVEL is a number or a level file.";

[[noreturn]] void Refuse(const std::string& why) {
    std::fprintf(stderr, "%s\n", why.c_str());
    std::exit(2);
}

int Number(const std::string& text, const char* option) {
    const std::optional<int> number = ParseNumber<int>(text);
    if (!number || *number < 1) Refuse(std::string(option) + " needs a number from 1, not \"" + text + "\".");
    return *number;
}

struct Level {
    std::string name;
    int number = 1;
    std::string text; // of a file that is played in its place
    int moves = 0;
    LevelDifficulty mark = LevelDifficulty::NONE;
};

Level Find(const std::string& argument) {
    if (const std::optional<int> number = ParseNumber<int>(argument)) return {argument, *number, {}};
    std::ifstream file(argument, std::ios::binary);
    std::stringstream text;
    text << file.rdbuf();
    if (!file || std::filesystem::is_directory(argument))
        Refuse("Can't read the level file " + argument + ".");
    return {argument, 1, text.str().empty() ? " " : text.str()};
}

std::unique_ptr<LevelConfigFile> Check(const Level& level) {
    const std::string key =
        level.text.empty() ? LoadLevelConfig::GetLevelAddressableKey("Match3", level.number) : level.name;
    if (!level.text.empty()) Assets::AddFile(key, level.text);
    LogCapture log;
    auto config = LoadLevelConfig::LoadLevelAddressable<LevelConfigFile>(key);
    if (config == nullptr) {
        const std::string why = log.Lines().empty() ? "there is no such level" : log.Lines().front().text;
        Refuse("Can't play the level " + level.name + ": " + why);
    }
    const auto* settings = GameModeSettings::GetSettings<Match3GameSettings>("Match3");
    if (settings == nullptr) Refuse("Can't play: the content has no settings of the game.");
    const std::string mistake = config->FindMistake(settings->MaxBoardSize);
    if (!mistake.empty()) Refuse("Can't play the level " + level.name + ": " + mistake);
    for (const std::string& name : config->FindUnknownNames()) {
        std::fprintf(stderr, "%s: nobody knows \"%s\", so it is left out.\n", level.name.c_str(),
                     name.c_str());
    }
    return config;
}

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
    for (int i = 1; i < argc; i++) {
        const std::string argument = argv[i];
        if (argument == "--games" || argument == "--seed" || argument == "--streak") {
            const std::string value = ++i < argc ? argv[i] : "";
            (argument == "--games"  ? games
             : argument == "--seed" ? seed
                                    : streak) = Number(value, argument.c_str());
        } else if (argument == "--summary") {
            isSummary = true;
        } else if (argument == "--needed") {
            listsNeeded = true;
        } else if (argument.starts_with("--")) {
            Refuse(Usage);
        } else {
            levels.push_back(Find(argument));
        }
    }
    if (levels.empty()) Refuse(Usage);
    for (Level& level : levels) {
        const auto config = Check(level);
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
            const LevelPlayer::Game game = LevelPlayer::Play(level.number, gameSeed, level.text, streak);
            won += game.isWon;
            movesLeft += game.isWon ? game.movesLeft : 0;
            if (game.isWon) needed.push_back(level.moves - game.movesLeft);
            longest = std::max(longest, game.longestRest);
            if (game.fault.empty()) continue;
            isSound = false;
            std::printf("%s: seed %llu: %s\n", level.name.c_str(), (unsigned long long)gameSeed,
                        game.fault.c_str());
        }
        std::printf("%-8s %4d games %4d %% won %5.1f moves left %5.1f s to rest%s\n", level.name.c_str(),
                    games, int(100.0f * float(won) / float(games) + 0.5f),
                    won > 0 ? double(movesLeft) / won : 0, double(longest),
                    streak > 0 ? "" : FindWrongMark(level.mark, won, games));
        if (listsNeeded) PrintNeeded(std::move(needed));
        std::fflush(stdout);
    }
    return isSound ? 0 : 1;
}
