/*
 * Gives other match-3 code one abstract view of the level in play, reached through a static slot.
 * A subclass has to fill _gameSettings before GameSettings is called, since that dereferences it
 * unchecked. It also decides when to call SetInstance and when to raise _isLoaded, so a mode can
 * be found before its level is ready.
 */
#pragma once
#include "common/GameModes/GameModeInterface.h"
#include "common/Singletons/InstanceSlot.h"
#include "match3/Goals/LevelGoal.h"
#include "match3/Levels/LevelDifficulty.h"
#include "match3/Levels/Match3GameSettings.h"

namespace Match3 {

class Piece;

struct LevelGoalWithStatus {
    Match3::LevelGoal LevelGoal;
    bool Completed = false;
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

    const Match3GameSettings& GameSettings() const { return *_gameSettings; }
    bool IsLoaded() const { return _isLoaded; }
    // GameModeMatch3 raises the first at each resume, the second only at one from the carousel,
    // and clears both on reload.
    int RetryCount = 0, IAPRetryCount = 0;

protected:
    void SetInstance() { _instance.Replace(*this); }

    Ref<Match3GameSettings> _gameSettings;
    bool _isLoaded = false;

private:
    static inline InstanceSlot<GameModeBase> _instance;
};

}
