#pragma once
#include "match3/EndGame/States/EndGameState.h"

namespace Match3 {

// Waits until the last move has come to rest on the board and everything that flies to the goals has landed.
// Only then it is known whether the level is lost, and what a won one brings besides.
class WaitForRestEndGameState : public EndGameState {
    DESCRIBED(WaitForRestEndGameState, EndGameState)
public:
    void OnEnter() override;
    void OnStateUpdate() override;

protected:
    virtual void OnGameWon();

private:
    static bool IsAtRest();
    void GoOn();
    void OnGameLost();

    float _timeToStateProgression = 0.5f; // at rest
    float _timeUntilStateProgression = 0;
};

}
