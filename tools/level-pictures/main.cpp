// Shows levels as pictures side by side: each one as it begins and again while a decent person plays it.
//
//   level-pictures OUT.png [--seed N] [--moves N] [--shots N] [--scale N] LEVEL...
//
// A LEVEL is a number or a level file. Each takes one row of the picture, with so many moves between two
// shots.
#include "app/Debug/MoveChooser.h"
#include "common/GameModes/GameModeRuntimeManager.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Random.h"
#include "engine/Input/InputScript.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/Text/Numbers.h"
#include "engine/Time/Clock.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Input/HandlePlayerClicks.h"
#include "match3/Input/RaycastTile.h"
#include "tools/FrameSheet.h"

#include <fstream>
#include <sstream>

using namespace Snorb;

namespace {

constexpr int Width = 1080, Height = 1920;

struct Options {
    std::string file;
    int seed = 1, moves = 6, shots = 3, scale = 3;
    std::vector<std::string> levels;
};

[[noreturn]] void Refuse(const std::string& why) {
    std::fprintf(stderr, "%s\n", why.c_str());
    std::exit(2);
}

Options Read(int argc, char** argv) {
    Options options;
    const std::map<std::string, int*> numbers = {{"--seed", &options.seed},
                                                 {"--moves", &options.moves},
                                                 {"--shots", &options.shots},
                                                 {"--scale", &options.scale}};
    for (int i = 1; i < argc; i++) {
        const auto number = numbers.find(argv[i]);
        if (number != numbers.end()) {
            const std::optional<int> value = ParseNumber<int>(++i < argc ? argv[i] : "");
            if (!value || *value < 1) Refuse(number->first + " needs a number from 1.");
            *number->second = *value;
        } else if (options.file.empty()) {
            options.file = argv[i];
        } else {
            options.levels.push_back(argv[i]);
        }
    }
    if (options.levels.empty())
        Refuse("level-pictures OUT.png [--seed N] [--moves N] [--shots N] [--scale N] LEVEL...");
    return options;
}

void Begin(const std::string& level, int seed) {
    int number = 1;
    if (const std::optional<int> given = ParseNumber<int>(level)) {
        number = *given;
    } else {
        std::ifstream file(level, std::ios::binary);
        std::stringstream text;
        text << file.rdbuf();
        if (!file) Refuse("Can't read the level file " + level + ".");
        Assets::AddFile("Match3/Levels/Level1.qoconfig", text.str());
    }
    Random::Seed(uint64_t(seed));
    Clock::DriveBySteps(DateTime(2026, 1, 1, 12, 0, 0));
    GameModeRuntimeManager::Instance().CustomLevelIndex = number;
    Scenes::Load("Match3", LoadMode::Single);
}

bool WaitForRest() {
    for (int i = 0; i < 3600; i++) {
        World::Step();
        const GameModeMatch3* mode = GameModeMatch3::Instance();
        if (mode == nullptr || !mode->IsLoaded() || i < 90) continue;
        if (!mode->HasMovesRemaining() || !mode->HasGoalsRemaining()) return false;
        if (Board::Instance()->IsBoardAtRest(true) && HandlePlayerClicks::Instance()->IsAtRest()) return true;
    }
    return false;
}

void Move(RandomSource& chance) {
    const BoardMove move = MoveChooser::Choose(chance);
    if (move.from == nullptr) return;
    const Vector2 from = ScreenPlaceOf(*move.from),
                  to = ScreenPlaceOf(move.to != nullptr ? *move.to : *move.from);
    const uint64_t step = World::StepNumber() + 1;
    InputScript::Play(move.to == nullptr
                          ? Format("{0} tap {1} {2}", step, from.x, from.y)
                          : Format("{0} drag {1} {2} {3} {4} 4", step, from.x, from.y, to.x, to.y));
}

}

int main(int argc, char** argv) {
    const Options options = Read(argc, argv);
    FrameSheet sheet(options.file, options.shots, int(options.levels.size()), options.scale, Width, Height);
    for (size_t row = 0; row < options.levels.size(); row++) {
        if (!Drawing::Start({.width = Width, .height = Height, .surface = Window::Surface::Offscreen}))
            return 1;
        Drawing::SetSkipped(true);
        Begin(options.levels[row], options.seed);
        RandomSource chance{uint64_t(options.seed)};
        for (int shot = 0; shot < options.shots; shot++) {
            bool goesOn = WaitForRest();
            for (int i = 0; shot > 0 && i < options.moves && goesOn; i++) {
                Move(chance);
                goesOn = WaitForRest();
            }
            Drawing::SetSkipped(false);
            World::Step();
            sheet.Add(shot, int(row));
            Drawing::SetSkipped(true);
        }
        World::Shutdown();
    }
    return sheet.Write() ? 0 : 1;
}
