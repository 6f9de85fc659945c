#pragma once
#include "common/GameModes/GameModeInterface.h"
#include "common/Singletons/InstanceSlot.h"
#include "engine/Core/Event.h"
#include "match3/GameMode/Match3GameSettings.h"
#include "match3/Goals/LevelGoal.h"
#include "match3/Levels/LevelDifficulty.h"

namespace Match3 {

struct LevelGoalWithStatus {
    Match3::LevelGoal LevelGoal;
    bool Completed = false;
    int Remaining = 0;
};

// What the board, the obstacles and the displays ask of the running level.
class GameModeBase : public GameModeInterface {
    DESCRIBED(GameModeBase, GameModeInterface)
public:
    static GameModeBase* Instance() { return _instance.Get(); }

    virtual int GetMovesRemaining() = 0;
    virtual bool HasGoalRemaining(GoalType type, PieceType color) = 0;
    virtual std::vector<LevelGoal> GetRemainingGoals() = 0;
    virtual std::vector<LevelGoalWithStatus> GetGoalsWithStatus() = 0;
    virtual bool ContainsGoal(GoalType type, PieceType color) = 0;
    virtual void OnMove() = 0;
    virtual void ResumeGame(bool isCarousel) = 0;
    virtual LevelDifficulty GetLevelDifficulty() = 0;
    virtual bool LevelHasTutorial() = 0;
    virtual bool DidPlayerWin() = 0;

    // A goal that something else on the board still adds to is not done before that is: honey waits for honey
    // pots, grass for bushes and potted plants.
    static bool IsGoalHeldBack(GoalType type);

    // Called when the level starts. A retry forgets them.
    void AddOnStartAction(std::function<void()> action) { _onStartAction.Add(std::move(action)); }
    void ClearOnStartAction() { _onStartAction.Clear(); }

    const Match3GameSettings& GameSettings() const { return *_gameSettings; }
    void PlayMusic();
    bool IsLoaded() const { return _isLoaded; }
    int RetryCount = 0;    // continues in this attempt
    int IAPRetryCount = 0; // those of them that were bought from the offers

protected:
    void SetInstance() { _instance.Replace(*this); }

    Ref<Match3GameSettings> _gameSettings;
    bool _isLoaded = false;
    Event<> _onStartAction;

private:
    static inline InstanceSlot<GameModeBase> _instance;
};

}
