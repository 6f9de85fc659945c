/*
 * Plays one whole match-3 level by itself and reports in a Game whether it was won, how many moves
 * were left, the longest wait for the board and the first fault. Play builds a LevelPlayer, whose
 * constructor sets up a repeatable world and loads the scene; Run then alternates WaitForPlayer
 * and Move until the level is over or something fails. After that WaitForEnd lets the end game
 * finish, and CompareResults holds the goal counters and the progress against what really
 * happened. The code moves the world on itself, so the waits are counted in steps, not in real
 * time.
 */
#include "match3/Debug/LevelPlayer.h"

#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/Loading/LoadLevelConfig.h"
#include "common/Progression/InGameStats.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Random.h"
#include "engine/Input/InputScript.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "engine/View/Camera.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/Debug/MoveChooser.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Input/HandlePlayerClicks.h"
#include "match3/Levels/EndGameManager.h"
#include "match3/Levels/GameModeMatch3.h"
#include "match3/Levels/StatDescriptions.h"
#include "match3/Obstacles/Obstacle.h"
#include "match3/Pieces/Piece.h"

namespace Match3 {

namespace {

// Steps, not milliseconds: the limits below are numbers of World::Step calls, so LongestRest is
// 3600 steps and Patience 1200.
constexpr int Second = 60;
constexpr int LongestRest = 60 * Second; // no cascade takes so long
constexpr int MostMoves = 1000;          // nobody plays longer
constexpr int Patience = 20 * Second;    // for what should come by itself

// ": a BLUE piece on Tile_3_4 is Falling"
std::string FindRestless() {
    // Stops at the first tile that is not at rest, which is enough for a message. The result is
    // empty if each tile rests, as when only something flying to a goal held up the wait.
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        if (Board::IsAtRest(*tile)) continue;
        const Piece* piece = tile->GetPiece();
        if (piece == nullptr) return ": " + tile->Name() + " is empty but could be filled";
        return Format(": a {0} piece on {1} is {2}", NameOf(piece->GetPieceType()), tile->Name(),
                      piece->StateName());
    }
    return {};
}

Vector2 OnScreen(const Tile& tile) {
    return Camera::Main()->WorldToScreen(tile.Owner().Position());
}

}

// The result is copied out before the player is destroyed, and its destructor shuts the world down
// again, so nothing in Game may point into the world.
LevelPlayer::Game LevelPlayer::Play(int level, uint64_t seed, const std::string& text) {
    LevelPlayer player(level, seed, text);
    player.Run();
    return player._game;
}

// The order matters: the old world goes first, and the level text, the seed, the clock and the
// level index are in place before the scene is loaded. The choice of moves draws from _chance, a
// generator of its own with the same seed, and so does not disturb the numbers the game draws.
LevelPlayer::LevelPlayer(int level, uint64_t seed, const std::string& text) : _chance(seed) {
    World::Shutdown(); // whatever was there
    // With an empty text nothing is added, and the level is played as the assets hold it.
    if (!text.empty())
        Assets::AddFile(LoadLevelConfig::GetLevelAddressableKey(GameModeMatch3::GAME_MODE, level), text);
    Random::Seed(seed);
    // A fixed start time keeps whatever depends on the date the same from run to run.
    Clock::DriveBySteps(DateTime(2026, 1, 1, 12, 0, 0));
    Instantiate(Assets::RequireTemplate("Boot/Progress"));
    // Taken before the level is played; CompareResults expects exactly one more after a win and
    // the same number after a loss.
    _levelsBefore = ProgressionHandler::Instance()->GetLevelsCompleted(GameModeMatch3::GAME_MODE);
    GameModeRuntimeManager::Instance().CustomLevelIndex = level;
    Scenes::Load("Match3", LoadMode::Single);
}

LevelPlayer::~LevelPlayer() {
    World::Shutdown();
}

void LevelPlayer::Fail(std::string fault) {
    // The first fault wins, since later ones are often just its consequences.
    if (_game.fault.empty()) _game.fault = std::move(fault);
}

void LevelPlayer::Run() {
    for (int i = 0; i < Patience; i++) {
        World::Step();
        const GameModeMatch3* mode = GameModeMatch3::Instance();
        if (mode != nullptr && mode->IsLoaded()) break;
    }
    const GameModeMatch3* mode = GameModeMatch3::Instance();
    if (mode == nullptr || !mode->IsLoaded()) return Fail("the level was not loaded");
    _obstaclesAtStart = CountObstacles();
    // The fault is looked at before WaitForPlayer, so the world does not step on after a failed
    // move. Moves 0 to 999 are played; if the player is still to move after those 1000, the run
    // fails and the loop ends.
    for (int moves = 0; _game.fault.empty() && WaitForPlayer(); moves++)
        moves < MostMoves ? Move() : Fail("the level does not end");
    // WaitForPlayer also returns false when it gives up, so the fault tells a finished level from
    // a stuck one.
    if (!_game.fault.empty()) return;
    // Both are read before WaitForEnd steps the world further, so they describe the moment at
    // which the level was decided.
    _game.isWon = GameModeMatch3::Instance()->DidPlayerWin();
    _game.movesLeft = GameModeMatch3::Instance()->GetMovesRemaining();
    WaitForEnd();
    if (_game.fault.empty()) CompareResults();
}

bool LevelPlayer::IsOver() const {
    const GameModeMatch3& mode = *GameModeMatch3::Instance();
    return !mode.HasMovesRemaining() || !mode.HasGoalsRemaining();
}

// Returns true when the player may move, and false when the level is over or the wait ran out;
// only the latter leaves a fault.
bool LevelPlayer::WaitForPlayer() {
    for (int steps = 0; steps < LongestRest; steps++) {
        const bool isAtRest = Board::Instance()->IsBoardAtRest(true);
        // What still flies to a goal may end the level.
        if (isAtRest && !FlyToUIParent::Instance()->HasChildren()) {
            // The steps of this one wait in seconds: 90 steps give 1.5. Only the board and the
            // flights count here, not a further wait for the click handler below.
            _game.longestRest = std::max(_game.longestRest, float(steps) / Second);
            // Asked before the click handler, which need not come to rest again once the level is
            // over.
            if (IsOver()) return false;
            if (HandlePlayerClicks::Instance()->IsAtRest()) return true;
        }
        World::Step();
    }
    Fail("the board does not come to rest" + FindRestless());
    return false;
}

// With a finger, as the player does it.
void LevelPlayer::Move() {
    // A move without a from means that none was found; one without a to is a tap, and one with
    // both is a drag between two tiles.
    const BoardMove move = MoveChooser::Choose(_chance);
    // The input is set for the coming step, which the first World::Step in the loop below runs.
    const uint64_t step = World::StepNumber() + 1;
    if (move.from == nullptr) {
        // The board is being reshuffled, or should be.
        static constexpr int Wait = 2 * Second;
        World::Steps(Wait);
        // Looks again after two seconds, and fails only if the board rests and still offers
        // nothing. Otherwise Run waits and calls Move anew; such a round also counts towards
        // MostMoves.
        if (MoveChooser::Choose(_chance).from == nullptr && Board::Instance()->IsBoardAtRest(true))
            Fail("there is no move left");
        return;
    }
    const Vector2 from = OnScreen(*move.from);
    if (move.to == nullptr) {
        InputScript::Play(Format("{0} tap {1} {2}", step, from.x, from.y));
    } else {
        const Vector2 to = OnScreen(*move.to);
        InputScript::Play(Format("{0} drag {1} {2} {3} {4} 4", step, from.x, from.y, to.x, to.y));
    }
    // The move counter shows whether the input was taken. It has 180 steps to change; if it does
    // not, the tap or drag had no effect on the level and that is a fault.
    const int before = GameModeMatch3::Instance()->GetMovesRemaining();
    for (int i = 0; i < 3 * Second; i++) {
        World::Step();
        if (GameModeMatch3::Instance()->GetMovesRemaining() != before) return;
    }
    Fail(Format("a move on {0} did nothing", move.from->Name()));
}

// ---- after the last move

// The level waits a while before it ends; then the end game judges it, once everything rests.
void LevelPlayer::WaitForEnd() {
    const bool hasEndGame = GameModeMatch3::Instance()->GameSettings().EndGameManagerTemplate != nullptr;
    // Where the settings have no end game template no manager is waited for, and only the wait for
    // rest below remains.
    for (int i = 0; hasEndGame && EndGameManager::Instance() == nullptr; i++) {
        if (i > Patience) return Fail("the level does not end");
        World::Step();
    }
    // Asks for 60 restful steps in a row. A single restless step sets the count back to 0, so a
    // short pause between two cascades does not pass for the end.
    for (int rested = 0, i = 0; rested < Second; i++) {
        if (i > LongestRest) return Fail("the board does not come to rest after the last move");
        const bool rests =
            Board::Instance()->IsBoardAtRest(true) && !FlyToUIParent::Instance()->HasChildren();
        rested = rests ? rested + 1 : 0;
        World::Step();
    }
}

// Counts by goal and colour. An obstacle may be listed by several tiles, so the set of those seen
// lets each one count once; helpers and obstacles without a goal are left out.
LevelPlayer::Counts LevelPlayer::CountObstacles() const {
    Counts counts;
    std::set<const Obstacle*> seen;
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        for (const Obstacle* obstacle : tile->GetObstacles()) {
            const GoalType goal = GoalsManager::GetObstacleGoal(obstacle->GetObstacleType());
            const bool isHelper = obstacle->GetType().IsA(HelperObstacle::StaticType);
            if (goal == GoalType::NONE || isHelper || !seen.insert(obstacle).second) continue;
            counts[{goal, obstacle->GetColorType()}]++;
        }
    }
    return counts;
}

void LevelPlayer::CompareResults() {
    GameModeMatch3& mode = *GameModeMatch3::Instance();
    const StatsCache& stats = InGameStats::Instance()->StatsCache();
    Counts gone = _obstaclesAtStart;
    // What was there at the start less what is there now: 5 before and 2 now make 3 gone. A kind
    // that has grown in number comes out negative.
    for (const auto& [goal, count] : CountObstacles()) gone[goal] -= count;
    for (const LevelGoalWithStatus& goal : mode.GetGoalsWithStatus()) {
        const GoalType type = goal.LevelGoal._goalType;
        const int counted = GoalsManager::Instance()->GetCurrentVal(type, goal.LevelGoal.ColorPieceType());
        const int wanted = goal.LevelGoal.Threshold();
        // Goals that are neither for a piece colour nor for crates keep this value, so the
        // comparison below cannot fail for them.
        int happened = counted;
        // Steps through the enum by number, which needs the colours from BLUE to PURPLE to follow
        // one another without other kinds between them.
        for (PieceType color = PieceType::BLUE; color <= PieceType::PURPLE;
             color = PieceType(int(color) + 1)) {
            if (GoalsManager::GetPieceGoal(color) == type)
                happened = stats.Get<int>(StatDescriptions::GetPieceMatchedStat(color));
        }
        // Crates are summed over all colours, as the counts are kept for each colour apart.
        if (type == GoalType::CRATE) {
            happened = 0;
            for (const auto& [key, count] : gone) happened += key.first == type ? count : 0;
        }
        // Nothing flies to a goal that is met.
        if (std::min(counted, wanted) != std::min(happened, wanted)) {
            // Both sides were capped at the wanted number. With 20 wanted, 20 counted and 23 gone
            // agree, while 18 counted and 20 gone do not.
            return Fail(Format("the goal {0} counted {1}, but {2} went from the board", NameOf(type), counted,
                               happened));
        }
    }
    // Without an end game nothing is expected to book the win, so the progress is not compared.
    if (mode.GameSettings().EndGameManagerTemplate == nullptr) return;
    const bool isCountedAsWon = stats.Get<int>(StatDescriptions::MATCH3_LEVELS_COMPLETED) == 1;
    const int levels = ProgressionHandler::Instance()->GetLevelsCompleted(GameModeMatch3::GAME_MODE);
    // Both records must agree with the result: the level's own statistic is 1 just after a win,
    // and the progress has grown by one, say from 4 to 5. After a loss it must still be 4.
    if (isCountedAsWon != _game.isWon || levels != _levelsBefore + int(_game.isWon)) {
        Fail(_game.isWon ? "the level was won, but does not count as won"
                         : "the level was lost, but counts as won");
    }
}

}
