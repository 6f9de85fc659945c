/*
 * Spends the remaining moves one at a time, at fixed intervals, and starts a powerup spawn for
 * each move that has spawn data. When no move is left and each spawn has finished, the powerups
 * explode in the next state.
 */
#include "match3/EndGame/States/SpawnPowerupsEndGameState.h"

#include "common/Sound/SoundManager.h"
#include "common/States/StateMachine.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/Time/Clock.h"
#include "match3/EndGame/EndGamePowerupSpawn.h"
#include "match3/EndGame/States/ExplodePowerupsEndGameState.h"
#include "match3/GameMode/GameModeBase.h"

namespace Match3 {

void SpawnPowerupsEndGameState::OnStateUpdate() {
    if (Skips()) return;
    // Starts at 0, so the first counted update spawns at once. With 3 moves and an interval of 1
    // the spawns come after about 0, 1 and 2 seconds.
    _timeUntilSpawn -= float(Clock::StepSeconds());
    if (IsDone()) {
        _stateMachine->SetState<ExplodePowerupsEndGameState>();
    } else if (_timeUntilSpawn <= 0 && GameModeBase::Instance()->GetMovesRemaining() > 0) {
        Spawn();
    }
}

// A spawn whose object has gone counts as finished, as its reference is null.
bool SpawnPowerupsEndGameState::IsDone() const {
    return GameModeBase::Instance()->GetMovesRemaining() <= 0 &&
           std::none_of(_spawns.begin(), _spawns.end(), [](const Ref<EndGamePowerupSpawn>& spawn) {
               return spawn != nullptr && spawn->IsRunning();
           });
}

void SpawnPowerupsEndGameState::Spawn() {
    SoundManager::TryPlayRestart("end_game_spawn_powerup");
    _timeUntilSpawn = _timeBetweenSpawns;
    // Comes before the test for data: a move without a piece has to be spent too, or IsDone would
    // never become true.
    GameModeBase::Instance()->OnMove();
    const std::optional<EndGameManager::SpawnData> data = _endGameManager->GetSpawnData();
    if (!data) return;
    EndGamePowerupSpawn* spawn = Instantiate(*_template, _endGameManager->PendingSpawnParent());
    spawn->SpawnData = *data;
    _spawns.push_back(spawn);
}

DESCRIBE(SpawnPowerupsEndGameState) {
    Field<&Self::_template>();
    Field<&Self::_timeBetweenSpawns>();
}

}
