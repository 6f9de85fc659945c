/*
 * Stops the music, plays the loss animation and, when that is done, chooses the next step. If the
 * state machine has a continue dialog, that comes next. Otherwise the loss is reported and the
 * try-again dialog follows.
 */
#include "match3/EndGame/OutOfMovesEndGameState.h"

#include "common/Sound/SoundManager.h"
#include "common/States/StateMachine.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "match3/EndGame/EndGameAnimation.h"
#include "match3/EndGame/ShowContinueDialogEndGameState.h"
#include "match3/EndGame/ShowTryAgainDialogEndGameState.h"
#include "match3/GameMode/Match3AnalyticsManager.h"

namespace Match3 {

void OutOfMovesEndGameState::OnEnter() {
    if (SoundManager::Exists()) SoundManager::Instance()->Stop(SoundType::Music);
    // The callback holds a Ref, so an animation that outlasts this state finds null and does
    // nothing.
    Instantiate(*_endGameAniamtions)->ShowLoss([self = Ref(this)] {
        if (self != nullptr) self->OnMoMoreMovesDone();
    });
}

void OutOfMovesEndGameState::OnMoMoreMovesDone() {
    if (_stateMachine->GetState<ShowContinueDialogEndGameState>() != nullptr)
        return _stateMachine->SetState<ShowContinueDialogEndGameState>();
    // Reported only on this path: with a continue dialog the level may still go on.
    if (Match3AnalyticsManager* analytics = Match3AnalyticsManager::Instance())
        analytics->SendLevelAttempt(Match3AnalyticsManager::AttemptOutcomeType::LOSS);
    GameModeBase::Instance()->SendLevelLostAnalytics();
    _stateMachine->SetState<ShowTryAgainDialogEndGameState>();
}

DESCRIBE(OutOfMovesEndGameState) {
    Field("_endGameAniamtions", &Self::_endGameAniamtions);
}
DESCRIBE(ShowContinueDialogEndGameState) {}

}
