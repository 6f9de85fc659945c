/*
 * Holds the state of one running level: the shared level file, the goals, the moves left and the
 * swaps still playing out. Other code reaches the mode through Instance() and reports a swap with
 * OnStartMove, then OnInProgressMoveComplete once it has settled, while OnMove takes a move off
 * the total. Whether the player won is worked out on request from the goals and the kind of level.
 */
#pragma once
#include "match3/Levels/GameModeBase.h"

namespace Match3 {

class LevelConfigFile;

// Runs one level: loads it, has the board built, counts moves and goals, and ends it.
class GameModeMatch3 : public GameModeBase {
    DESCRIBED(GameModeMatch3, GameModeBase)
public:
    static constexpr const char* GAME_MODE = "Match3";
    static GameModeMatch3* Instance() { return _instance.Get(); }

    std::string GetGameName() override { return GAME_MODE; }
    void AwakenMode() override;
    Routine LoadAndInitialize() override;
    Routine ShutdownAndUnload() override;
    void StartMode() override;
    void UpdateMode(float) override {}
    void FixedUpdateMode(float) override {}
    GameModeCompletionData GetGameData() override { return {}; }
    void EndGame(bool forceWin) override;
    void AddMovesRemaining(int moves) override { _movesRemaining += moves; }
    void ReloadGame() override;

    int GetMovesRemaining() override { return _movesRemaining; }
    bool HasGoalRemaining(GoalType type, PieceType color) override;
    std::vector<LevelGoal> GetRemainingGoals() override;
    std::vector<LevelGoalWithStatus> GetGoalsWithStatus() override;
    bool ContainsGoal(GoalType type, PieceType color) override;
    void OnMove() override { _movesRemaining--; }
    void ResumeGame(bool isCarousel) override;
    LevelDifficulty GetLevelDifficulty() override;
    bool LevelHasTutorial() override;
    // An infinite play level counts as won whatever its goals say, because the first test ends the
    // expression.
    bool DidPlayerWin() override { return IsInfinitePlayLevel() || !HasGoalsRemaining(); }

    bool HasBoard() const { return _config != nullptr; }
    // A swap that will cost a move has begun, and has settled.
    void OnStartMove() { _movesInProgress++; }
    void OnInProgressMoveComplete() { _movesInProgress--; }
    void OnMoveComplete(Piece* movedPiece, Piece* swappedPiece, PieceType swappedPieceType);
    // Swaps still settling count as spent: with 1 move left and 1 in progress this is false,
    // though GetMovesRemaining() still returns 1.
    bool HasMovesRemaining() const { return _movesRemaining - _movesInProgress > 0; }
    bool HasGoalsRemaining() const;
    bool IsInfinitePlayLevel() const; // it asks for coins: only the moves end it
    PieceType GetCoinColorType() const;
    bool HintSystemEnabled() const { return _hintSystemEnabled; }
    int ReloadCount() const { return _reloadCount; }
    int levelIndex() const { return _levelIndex; }

private:
    static int Remaining(const LevelGoal& goal);
    int ChooseLevelIndex() const;

    static inline InstanceSlot<GameModeMatch3> _instance;
    // A shared_ptr can hold a class that is only forward-declared here. Null means that there is
    // no board.
    std::shared_ptr<LevelConfigFile> _config;
    std::vector<LevelGoal> _goals;
    int _movesRemaining = 20, _movesInProgress = 0;
    int _levelIndex = 1, _reloadCount = 0;
    bool _hintSystemEnabled = false;
};

}
