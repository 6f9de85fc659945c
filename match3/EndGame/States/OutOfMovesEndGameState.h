/*
 * Shows the loss animation and then passes on; its empty update leaves taps unheeded meanwhile.
 */
#pragma once
#include "match3/EndGame/States/EndGameState.h"

namespace Match3 {

class EndGameAnimation;

// The banner of a lost level.
class OutOfMovesEndGameState : public EndGameState {
    DESCRIBED(OutOfMovesEndGameState, EndGameState)
public:
    void OnEnter() override;
    void OnStateUpdate() override {}

private:
    void OnMoMoreMovesDone();

    Ref<EndGameAnimation> _endGameAniamtions;
};

}
