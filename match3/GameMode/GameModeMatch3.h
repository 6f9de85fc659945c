#pragma once
#include "match3/GameMode/GameModeBase.h"

namespace Common {
class BackgroundImage;
struct BoosterAndPowerupGameModeLibrary;
}
namespace Engine {
class Button;
class Camera;
class Text;
}

namespace Match3 {

class LevelBackdrop;
class LevelConfigFile;
class LevelDifficultyUISwapper;

// Runs one level: loads it, has the board built, shows it, counts moves and goals, and hands over to the EndGameManager
// when no move or no goal is left. It stands in the level's scene. What is counted is in GameModeMatch3_Goals.cpp.
class GameModeMatch3 : public GameModeBase {
    DESCRIBED(GameModeMatch3, GameModeBase)
public:
    static constexpr const char* GAME_MODE = "Match3";
    static GameModeMatch3* Instance() { return _instance.Get(); }

    // What the player may use in a level, by number.
    enum class PowerupCode { HAMMER = 1, HORIZONTAL_SWEEP, VERTICAL_SWEEP, SHUFFLE };

    // ---- the level's life
    std::string GetGameName() override { return GAME_MODE; }
    void AwakenMode() override;
    Routine LoadAndInitialize() override;
    Routine ShutdownAndUnload() override;
    void StartMode() override;
    void UpdateMode(float) override {}
    void FixedUpdateMode(float) override {}
    GameModeCompletionData GetGameData() override { return {}; }
    void EndGame(bool forceWin) override;
    void ReloadGame() override;                // the player tries again
    void ResumeGame(bool isCarousel) override; // he bought more moves
    void SetUpPowerupBar();                    // anew: he may own more

    // ---- moves
    int GetMovesRemaining() override { return _movesRemaining; }
    int GetTotalMoves() const; // that the level gives
    void AddMovesRemaining(int moves) override;
    void OnMove() override { _movesRemaining--; }
    // A swap that will cost a move has begun, and has settled.
    void OnStartMove() { _movesInProgress++; }
    void OnInProgressMoveComplete();
    void OnMoveComplete(Piece* movedPiece, Piece* swappedPiece, PieceType swappedPieceType);
    bool HasMovesRemaining() const { return _movesRemaining - _movesInProgress > 0; }

    // ---- goals
    bool HasGoalRemaining(GoalType type, PieceType color) override;
    std::vector<LevelGoal> GetRemainingGoals() override;
    std::vector<LevelGoalWithStatus> GetGoalsWithStatus() override;
    bool ContainsGoal(GoalType type, PieceType color) override;
    const LevelGoal* GetGoal(GoalType type) const;
    bool HasGoalsRemaining() const;
    bool IsInfinitePlayLevel() const; // it asks for coins: only the moves end it
    bool DidPlayerWin() override { return _isWon || IsInfinitePlayLevel() || !HasGoalsRemaining(); }
    // Pays what a won level brings, with so many coins. Called again, it adds what has come since.
    void CountWin(int coins);

    // ---- what the level is
    bool HasBoard() const { return _config != nullptr; }
    LevelDifficulty GetLevelDifficulty() override;
    bool LevelHasTutorial() override;
    PieceType GetCoinColorType() const;
    bool HintSystemEnabled() const { return _hintSystemEnabled; }
    int ReloadCount() const { return _reloadCount; }
    int levelIndex() const { return _levelIndex; }
    bool IsStarted() const { return _isStarted; } // its board has been shown, and its first lesson given
    bool IsInRandomMode() const { return _inRandomMode; } // the player has been through all levels

protected:
    void OnFrame() override;
    void OnLateFrame() override;

private:
    enum class InitializationFlow { NoTutorial, TutorialAfterAnimate, TutorialControlsAnimate };

    void LoadLevelIndex();
    void LoadConfig();
    void TellOfMissingLevel();
    void DressScene();
    void CreateSettingsMenu();
    void CreateWinStreakManager();

    InitializationFlow ChooseFlow() const;
    void BeginShow();
    void ShowBoard();
    void OnBoardShown();
    void StartTutorial();
    void OnTutorialEnd();
    void DoDelayTasks();
    void GiveStartBonuses();
    void ResetInGameStats();

    void MarkGoals();
    void CheckEnd();
    void CheckLowMoves();
    static int Remaining(const LevelGoal& goal);

    static inline InstanceSlot<GameModeMatch3> _instance;

    // What the scene sets. All but the time may be missing.
    float _timeBeforeLeavingScene = 5; // from the last move or goal to the end game
    Ref<Camera> _inGameSettingsUICamera;
    Ref<Button> _settingsButton;
    Ref<SceneObject> uiRoot; // the settings menu goes here
    Ref<LevelDifficultyUISwapper> _levelDifficultyUISwapper;
    Ref<Common::BackgroundImage> _backgroundImage;
    Ref<LevelBackdrop> _backdrop;
    Ref<Text> _levelText;

    std::shared_ptr<LevelConfigFile> _config;
    std::vector<LevelGoal> _goals; // a copy for each attempt
    const BoosterAndPowerupGameModeLibrary* _boosterAndPowerupSettings = nullptr;
    std::string _variant;
    int _movesRemaining = 20, _movesInProgress = 0;
    int _levelIndex = 1, _reloadCount = 0;
    bool _inRandomMode = false, _hintSystemEnabled = false;
    float _timeToNextScene = 0;
    // Of this attempt:
    InitializationFlow _flow = InitializationFlow::NoTutorial;
    bool _isBoardShown = false, _isStarted = false, _isWon = false;
};

}
