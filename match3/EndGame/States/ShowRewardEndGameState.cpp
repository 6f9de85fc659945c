/*
 * Sets up the coins goal on entry, then counts down in game steps until the powerups may spawn.
 */
#include "match3/EndGame/States/ShowRewardEndGameState.h"

#include "common/States/StateMachine.h"
#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"
#include "match3/EndGame/States/SpawnPowerupsEndGameState.h"

namespace Match3 {

void ShowRewardEndGameState::OnEnter() {
    _timeUntilNextState = _timeToProgress;
    _endGameManager->SetUpCoinsGoal();
    // A time of zero or less goes on within the entry itself and waits for no update.
    if (_timeUntilNextState <= 0) _stateMachine->SetState<SpawnPowerupsEndGameState>();
}

void ShowRewardEndGameState::OnStateUpdate() {
    if (Skips()) return;
    _timeUntilNextState -= float(Clock::StepSeconds());
    if (_timeUntilNextState <= 0) _stateMachine->SetState<SpawnPowerupsEndGameState>();
}

DESCRIBE(ShowRewardEndGameState) {
    Field<&Self::_timeToProgress>();
}

}
