/*
 * Boots a fresh world with a fixed clock and seed, plays one level in it step by step, and reports
 * the first thing that goes wrong. The constructor notes the balance and asks for the scene; Run
 * then alternates between waiting for rest and making one move until the moves or the goals run
 * out. After that it waits for the end game, asks the audit for mistakes and compares the player's
 * balance with what the result should have brought. Waits are counted in steps of the world, and
 * one that runs out becomes a fault.
 */
#include "tools/testers/LevelPlayer.h"

#include "app/Debug/MoveChooser.h"
#include "app/Debug/Pupil.h"
#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/GameModes/GameModeSettings.h"
#include "common/Loading/LoadLevelConfig.h"
#include "common/Progression/InGameStats.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Random.h"
#include "engine/Input/InputScript.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/Dialogs/LevelCompleteDialog.h"
#include "match3/EndGame/EndGameManager.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/GameMode/StatDescriptions.h"
#include "match3/Input/HandlePlayerClicks.h"
#include "match3/Pieces/Piece.h"

namespace Snorb {

namespace {

// In steps of the world, so a wait of 150 steps counts as 2.5 seconds and Patience is 1200 steps,
// however fast the computer runs them.
constexpr int Second = 60;
constexpr int LongestRest = 60 * Second; // no cascade takes so long
constexpr int MostMoves = 1000;          // nobody plays longer
constexpr int Patience = 20 * Second;    // for what should come by itself

// ": a BLUE piece on Tile_3_4 is Falling"
std::string FindRestless() {
    // Names the first restless tile only. The text is appended to a fault, and stays empty when
    // every tile rests and something else holds up the game.
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        if (Board::IsAtRest(*tile)) continue;
        const Piece* piece = tile->GetPiece();
        if (piece == nullptr) return ": " + tile->Name() + " is empty but could be filled";
        return Format(": a {0} piece on {1} is {2}", NameOf(piece->GetPieceType()), tile->Name(),
                      piece->StateName());
    }
    return {};
}

// What can be matched on each tile.
std::vector<PieceType> LookAtBoard() {
    std::vector<PieceType> pieces;
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        // A piece under a blocking obstacle reads as NONE, just like an empty tile, so a changed
        // obstacle can alter the picture even where the piece stays.
        const bool isOpen = tile->GetPiece() != nullptr && !tile->ObstacleBlocksMatching();
        pieces.push_back(isOpen ? tile->GetPiece()->GetPieceType() : PieceType::NONE);
    }
    return pieces;
}

}

// The result is copied out before the destructor shuts the world down. Since that world is shared
// by the whole process, two games can't be played side by side.
LevelPlayer::Game LevelPlayer::Play(int level, uint64_t seed, const std::string& text, int winStreak) {
    LevelPlayer player(level, seed, text, winStreak);
    player.Run();
    return player._game;
}

LevelPlayer::LevelPlayer(int level, uint64_t seed, const std::string& text, int winStreak) : _chance(seed) {
    World::Shutdown(); // whatever was there
    // Has to come before the scene is loaded, since the text is put under the key of the level's
    // own file.
    if (!text.empty())
        Assets::AddFile(LoadLevelConfig::GetLevelAddressableKey(GameModeMatch3::GAME_MODE, level), text);
    // The game draws from this source and the choice of moves is given _chance; both start from
    // the same seed, but are separate.
    Random::Seed(seed);
    Clock::DriveBySteps(DateTime(2026, 1, 1, 12, 0, 0));
    Instantiate(Assets::RequireTemplate("Boot/Progress"));
    if (winStreak > 0) GiveWinStreak(winStreak);
    // Taken after the win streak, which sets the completed levels, and before the level is
    // entered, so that whatever entering costs shows up in the comparison.
    _before = CurrentBalance();
    ProgressionHandler::Instance()->PrepareToEnterLevel(GameModeMatch3::GAME_MODE, "level");
    GameModeRuntimeManager::Instance().CustomLevelIndex = level;
    Scenes::Load("Match3", LoadMode::Single);
}

LevelPlayer::~LevelPlayer() {
    World::Shutdown();
}

void LevelPlayer::GiveWinStreak(int length) {
    ProgressionHandler& player = *ProgressionHandler::Instance();
    const auto* settings = GameModeSettings::GetSettings<Match3GameSettings>(GameModeMatch3::GAME_MODE);
    player.SetLevelsCompleted(GameModeMatch3::GAME_MODE, settings->MinWinStreakLevel);
    DeviceStore::SetInt(Common::StatDescriptions::BONUS_WIN_STREAK, length);
    player.SetAndCacheWinStreaks();
}

void LevelPlayer::Fail(std::string fault) {
    // Later faults are mostly consequences of the first, so they are dropped. An empty text
    // changes nothing, which lets Run pass on the audit's answer unasked.
    if (_game.fault.empty()) _game.fault = std::move(fault);
}

void LevelPlayer::Run() {
    for (int i = 0; i < Patience; i++) {
        Step();
        const GameModeMatch3* mode = GameModeMatch3::Instance();
        if (mode != nullptr && mode->IsLoaded()) break;
    }
    const GameModeMatch3* mode = GameModeMatch3::Instance();
    if (mode == nullptr || !mode->IsLoaded()) return Fail("the level was not loaded");
    // From here on Step lets the audit watch after each step of the world; the steps of loading
    // are not watched.
    _audit.emplace();
    // Rounds 0 to 999 call Move, even if it finds nothing to play; the next one sets the fault,
    // which ends the loop.
    for (int moves = 0; _game.fault.empty() && WaitForPlayer(); moves++)
        moves < MostMoves ? Move() : Fail("the level does not end");
    if (!_game.fault.empty()) return;
    _game.isWon = GameModeMatch3::Instance()->DidPlayerWin();
    _game.movesLeft = GameModeMatch3::Instance()->GetMovesRemaining();
    WaitForEnd();
    Fail(_audit->FindMistake());
    // Without an end game there is no result to compare, so the game is finished here.
    const bool hasEndGame = GameModeMatch3::Instance()->GameSettings().EndGameManagerTemplate != nullptr;
    if (!_game.fault.empty() || !hasEndGame) return;
    if (_game.isWon) WaitForResult();
    if (_game.fault.empty()) CompareBalance();
}

void LevelPlayer::Step() {
    World::Step();
    if (_audit) _audit->Watch();
}

bool LevelPlayer::IsOver() const {
    const GameModeMatch3& mode = *GameModeMatch3::Instance();
    return !mode.HasMovesRemaining() || !mode.HasGoalsRemaining();
}

bool LevelPlayer::WaitForPlayer() {
    for (int steps = 0; steps < LongestRest; steps++) {
        SkipTutorial();
        const bool isAtRest = Board::Instance()->IsBoardAtRest(true);
        // What still flies to a goal may end the level.
        if (isAtRest && !FlyToUIParent::Instance()->HasChildren()) {
            // Written again in each round in which only the click handler is still busy, so that
            // time is included: 90 steps give 1.5.
            _game.longestRest = std::max(_game.longestRest, float(steps) / Second);
            // Asked before the click handler, so that a finished level doesn't have to wait for
            // it.
            if (IsOver()) return false;
            if (HandlePlayerClicks::Instance()->IsAtRest()) return true;
        }
        Step();
    }
    Fail("the board does not come to rest" + FindRestless());
    return false;
}

void LevelPlayer::Move() {
    const BoardMove move = MoveChooser::Choose(_chance);
    if (move.from == nullptr) {
        // The board is being reshuffled, or should be.
        static constexpr int Wait = 2 * Second;
        for (int i = 0; i < Wait; i++) Step();
        // A move found now is not played; the next round waits for rest and chooses afresh. Only a
        // board that rests without a move is a fault.
        if (MoveChooser::Choose(_chance).from == nullptr && Board::Instance()->IsBoardAtRest(true))
            Fail("there is no move left");
        return;
    }
    PlayMove(move);
    const int before = GameModeMatch3::Instance()->GetMovesRemaining();
    const std::vector<PieceType> seen = LookAtBoard();
    // A move counts as made once the number of remaining moves changes, which it has 180 steps to
    // do.
    for (int i = 0; i < 3 * Second; i++) {
        Step();
        if (GameModeMatch3::Instance()->GetMovesRemaining() != before) return;
    }
    // A towel rolls up and a cauldron throws after the board has come to rest, which may spoil his match.
    if (LookAtBoard() != seen) return;
    Fail(Format("a move on {0} did nothing", move.from->Name()));
}

// ---- after the last move

// The level waits a while before it ends; then the end game judges it, once everything rests.
void LevelPlayer::WaitForEnd() {
    const bool hasEndGame = GameModeMatch3::Instance()->GameSettings().EndGameManagerTemplate != nullptr;
    for (int i = 0; hasEndGame && EndGameManager::Instance() == nullptr; i++) {
        if (i > Patience) return Fail("the level does not end");
        Step();
    }
    // Asks for 60 restful steps in a row. If something stirs after 59, the count starts again at
    // 0, while i goes on towards the limit.
    for (int rested = 0, i = 0; rested < Second; i++) {
        if (i > LongestRest) return Fail("the board does not come to rest after the last move");
        const bool rests =
            Board::Instance()->IsBoardAtRest(true) && !FlyToUIParent::Instance()->HasChildren();
        rested = rests ? rested + 1 : 0;
        Step();
    }
}

// ---- what the player has of it

LevelPlayer::Balance LevelPlayer::CurrentBalance() {
    ProgressionHandler& player = *ProgressionHandler::Instance();
    return {player.GetLevelsCompleted(GameModeMatch3::GAME_MODE), player.GetNumLives(), player.GetNumCoins(),
            player.GetNumStars()};
}

// He doesn't watch the celebration.
void LevelPlayer::WaitForResult() {
    InputScript::Play(Format("{0} tap 540 960", World::StepNumber() + 1));
    for (int i = 0; LevelCompleteDialog::Instance() == nullptr; i++) {
        if (i > Patience) return Fail("the result is not shown");
        // Steps the world directly, so the audit, which has already given its answer, doesn't
        // watch the celebration.
        World::Step();
    }
}

void LevelPlayer::CompareBalance() {
    const StatsCache& stats = InGameStats::Instance()->StatsCache();
    const int coins = stats.Get<int>(Common::StatDescriptions::NUM_COINS);
    if (stats.Get<int>(Match3::StatDescriptions::MATCH3_LEVELS_COMPLETED) != int(_game.isWon))
        return Fail(_game.isWon ? "the level was won, but does not count as won"
                                : "the level was lost, but counts as won");
    if (_game.isWon && coins < EndGameManager::Instance()->GetStartCoins())
        return Fail(Format("the win brought only {0} coins", coins));
    // From 10 levels, 5 lives, 100 coins and 3 stars, a win with 30 coins must lead to 11, 5, 130
    // and 4; a loss to 10, 4, 100 and 3, whatever coins the level had counted.
    Balance expected = _before;
    if (_game.isWon) {
        expected.levels++;
        expected.coins += coins;
        expected.stars++;
    } else {
        expected.lives--;
    }
    const Balance now = CurrentBalance();
    if (now == expected) return;
    const auto text = [](const Balance& balance) {
        return Format("{0} levels, {1} lives, {2} coins and {3} stars", balance.levels, balance.lives,
                      balance.coins, balance.stars);
    };
    Fail("the player has " + text(now) + " instead of " + text(expected));
}

}
