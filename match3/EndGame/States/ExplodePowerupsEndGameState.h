#pragma once
#include "match3/EndGame/States/EndGameState.h"

namespace Match3 {

// Fires every powerup on the board, one after another from above, also those that arise meanwhile. Each sends
// coins to the display.
class ExplodePowerupsEndGameState : public EndGameState {
    DESCRIBED(ExplodePowerupsEndGameState, EndGameState)
public:
    void OnEnter() override;
    void OnStateUpdate() override;
    void OnTileExploded(Tile& tile);

    bool HasPaidFor(const Piece& powerup) const;
    // Coins that have been earned but have not set off yet; they won't.
    int TakePendingCoins();

private:
    Piece* FindNextPowerup() const;
    Routine SpawnCoins(Vector3 place, int count);
    static void SpawnCoin(Vector3 place);

    float _timeBetweenExplosions = 1;
    float _timeBeforeProgress = 1;      // at rest
    float _timeBeforeExploding = 0.25f; // the player sees first what a piece has become
    float _timeBetweenCoins = 0.1f;

    float _secondsLeft = 20; // with four colours, powerups may bring forth powerups for minutes
    float _timeUntilExplosion = 0, _timeToProgress = 0;
    int _pendingCoins = 0;
    std::vector<Ref<Piece>> _paidPowerups;
};

}
