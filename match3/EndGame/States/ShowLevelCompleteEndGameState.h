#pragma once
#include "match3/EndGame/States/EndGameState.h"

namespace Match3 {

// Pays the level's coins and shows the result.
class ShowLevelCompleteEndGameState : public EndGameState {
    DESCRIBED(ShowLevelCompleteEndGameState, EndGameState)
public:
    void OnEnter() override;
    void OnStateUpdate() override {}
};

}
