/*
 * Plays the win animation in place of the music and goes on to the reward when it reports its end.
 * A tap forces the animation to end and has the manager skip the rest of the celebration.
 */
#include "match3/EndGame/States/FanfareEndGameState.h"

#include "common/Sound/SoundManager.h"
#include "common/States/StateMachine.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "match3/EndGame/EndGameAnimation.h"
#include "match3/EndGame/States/ShowRewardEndGameState.h"

namespace Match3 {

void FanfareEndGameState::OnEnter() {
    SoundManager::Instance()->Stop(SoundType::Music);
    _endGameAnimations = Instantiate(*_endGameAnimationsTemplate);
    // The Ref is null if the state has gone before the animation ends.
    _endGameAnimations->ShowWin([self = Ref(this)] {
        if (self != nullptr) self->OnFanfareDone();
    });
}

void FanfareEndGameState::OnMouseClick() {
    if (_endGameAnimations != nullptr) _endGameAnimations->ForceEnd();
    _endGameManager->SkipFanfare();
}

void FanfareEndGameState::OnFanfareDone() {
    _stateMachine->SetState<ShowRewardEndGameState>();
}

DESCRIBE(FanfareEndGameState) {
    Field<&Self::_endGameAnimationsTemplate>();
}

}
