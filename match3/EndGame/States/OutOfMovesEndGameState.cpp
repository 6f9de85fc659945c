/*
 * Stops the music, plays the loss animation and then offers to continue. The loss is not reported
 * here, since the player may still go on; the continue dialog's state does that when he declines.
 */
#include "match3/EndGame/States/OutOfMovesEndGameState.h"

#include "common/Sound/SoundManager.h"
#include "common/States/StateMachine.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "match3/EndGame/EndGameAnimation.h"
#include "match3/EndGame/States/ShowContinueDialogEndGameState.h"

namespace Match3 {

void OutOfMovesEndGameState::OnEnter() {
    SoundManager::Instance()->Stop(SoundType::Music);
    Instantiate(*_endGameAniamtions)->ShowLoss([self = Ref(this)] {
        if (self != nullptr) self->OnMoMoreMovesDone();
    });
}

void OutOfMovesEndGameState::OnMoMoreMovesDone() {
    _stateMachine->SetState<ShowContinueDialogEndGameState>();
}

DESCRIBE(OutOfMovesEndGameState) {
    Field<&Self::_endGameAniamtions>();
}

}
