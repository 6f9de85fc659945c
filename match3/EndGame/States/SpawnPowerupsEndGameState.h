#pragma once
#include "match3/EndGame/States/EndGameState.h"

namespace Match3 {

class EndGamePowerupSpawn;

// Turns the moves that are left into powerups, one after another. Moves for which the board has no piece left
// are spent for nothing.
class SpawnPowerupsEndGameState : public EndGameState {
    DESCRIBED(SpawnPowerupsEndGameState, EndGameState)
public:
    void OnEnter() override {}
    void OnStateUpdate() override;

private:
    bool IsDone() const;
    void Spawn();

    Ref<EndGamePowerupSpawn> _template;
    float _timeBetweenSpawns = 1;

    float _timeUntilSpawn = 0;
    std::vector<Ref<EndGamePowerupSpawn>> _spawns;
};

}
