#pragma once
#include "common/Namespaces.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Event.h"
#include "engine/Scene/Component.h"

namespace Common {

// A level's way to the win streaks: tells the store how the level ended, and gives the bonus that the streak
// has earned. The level's own class decides what that is.
class WinStreakManager : public Component {
    DESCRIBED(WinStreakManager, Component)
public:
    // That of the running level, or none.
    static WinStreakManager* Instance() { return *_instance; }

    // The bonus streak before the result was applied.
    int PreviousStreak() const { return _previousStreak; }

    // The player has moved before his boosts found a place on the board.
    bool DidWaitForBoosters = false;

    // Whether the streak is shown as steps.
    virtual bool UseAlternateSystem() = 0;
    // Whether it multiplies what the level counts for live events.
    virtual bool MultiplierActive() { return false; }
    virtual void GiveStreakBonus() = 0;
    virtual void DoDelayedStreakBonus() = 0;
    virtual void NotifyGameContinued() {}
    virtual void CelebrateInGameStreakMax(SceneObject* flyingUIOrigin, float delaySeconds) {}

    // The bonus stands on the board.
    virtual void OnComplete() { _onCompleteSpawnAction(); }
    void OnCompleteAddListener(std::function<void()> callback) {
        _onCompleteSpawnAction.Add(std::move(callback));
    }

    virtual void SetWinStreak(bool didWin);
    virtual void SetLossStreak(bool didWin);
    // Both. Nothing happens without a running level.
    static void SetStreaks(bool didWin);

protected:
    void SetInstance() { *_instance = this; }

private:
    static inline AppStatic<Ref<WinStreakManager>> _instance;
    int _previousStreak = 0;
    Event<> _onCompleteSpawnAction;
};

}
