// Shows levels as pictures side by side: each one as it begins and again while a decent person plays it.
//
//   level-pictures OUT.png [--seed N] [--moves N] [--shots N] [--scale N] LEVEL...
//
// A LEVEL is a number or a level file. Each takes one row of the picture, with so many moves between two
// shots.
#include "app/Debug/MoveChooser.h"
#include "common/GameModes/GameModeRuntimeManager.h"
#include "engine/Core/Random.h"
#include "engine/Input/InputScript.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Input/HandlePlayerClicks.h"
#include "match3/Input/RaycastTile.h"
#include "tools/FrameSheet.h"
#include "tools/GivenLevel.h"

using namespace Snorb;

namespace {

constexpr int Width = 1080, Height = 1920;

// All of this is set before the scene loads, so that loading already finds the level, the seed and
// the stepped clock. A level with text of its own is put in under the path of Level1.
void Begin(const GivenLevel& level, int seed) {
    if (!level.text.empty()) Assets::AddFile("Match3/Levels/Level1.qoconfig", level.text);
    Random::Seed(uint64_t(seed));
    Clock::DriveBySteps(DateTime(2026, 1, 1, 12, 0, 0));
    GameModeRuntimeManager::Instance().CustomLevelIndex = level.number;
    Scenes::Load("Match3", LoadMode::Single);
}

// Answers true once the board and the click handling both rest, and false when the level is over
// or 3600 steps have passed. Nothing is judged in the first 90 steps, so even a board that lies
// still is stepped 91 times.
bool WaitForRest() {
    for (int i = 0; i < 3600; i++) {
        World::Step();
        const GameModeMatch3* mode = GameModeMatch3::Instance();
        if (mode == nullptr || !mode->IsLoaded() || i < 90) continue;
        // Asked before the rest, so that a finished level ends the play even when its board lies
        // still.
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
    // The input is due in the next step, the first one that WaitForRest makes after this.
    const uint64_t step = World::StepNumber() + 1;
    InputScript::Play(move.to == nullptr
                          ? Format("{0} tap {1} {2}", step, from.x, from.y)
                          : Format("{0} drag {1} {2} {3} {4} 4", step, from.x, from.y, to.x, to.y));
}

}

int main(int argc, char** argv) {
    const std::string usage =
        "Usage: level-pictures OUT.png [--seed N] [--moves N] [--shots N] [--scale N] LEVEL...";
    int seed = 1, moves = 6, shots = 3, scale = 3;
    const std::vector<std::string> arguments = ReadArguments(
        argc, argv, usage,
        {{"--seed", {&seed}}, {"--moves", {&moves}}, {"--shots", {&shots}}, {"--scale", {&scale}}});
    if (arguments.size() < 2) Refuse(usage);
    std::vector<GivenLevel> levels;
    for (size_t i = 1; i < arguments.size(); i++) levels.emplace_back(GivenLevel::Find(arguments[i])).Read();

    FrameSheet sheet(arguments[0], shots, int(levels.size()), scale, Width, Height);
    for (size_t row = 0; row < levels.size(); row++) {
        if (!Drawing::Start({.width = Width, .height = Height, .surface = Window::Surface::Offscreen}))
            return 1;
        Drawing::SetSkipped(true);
        Begin(levels[row], seed);
        // Seeded anew for each row, so that its moves do not depend on the rows before it.
        RandomSource chance{uint64_t(seed)};
        for (int shot = 0; shot < shots; shot++) {
            bool goesOn = WaitForRest();
            // The first shot gets no moves: with 6 moves and 3 shots the pictures come after 0, 6
            // and 12. If the level ends early the moves stop, but the shot is still taken.
            for (int i = 0; shot > 0 && i < moves && goesOn; i++) {
                Move(chance);
                goesOn = WaitForRest();
            }
            // Drawing is on just for the step that goes into the sheet.
            Drawing::SetSkipped(false);
            World::Step();
            sheet.Add(shot, int(row));
            Drawing::SetSkipped(true);
        }
        World::Shutdown();
    }
    return sheet.Write() ? 0 : 1;
}
