#pragma once
#include "match3/EndGame/States/EndGameState.h"

namespace Match3 {

// Puts the coins that the level has earned in the place of its goals.
class ShowRewardEndGameState : public EndGameState {
    DESCRIBED(ShowRewardEndGameState, EndGameState)
public:
    void OnEnter() override;
    void OnStateUpdate() override;

private:
    float _timeToProgress = 0.5f;
    float _timeUntilNextState = 0;
};

}
