#pragma once
#include "match3/GameMode/BoostManager.h"
#include "match3/Pieces/PieceType.h"

namespace Match3 {

class Tile;

// Turns ordinary pieces into the boosts that the player took along, one after another, while his input waits.
// Boosts that find no place when the level starts come after a later move; those for which a board has too
// few places are lost.
class Match3BoostManager : public BoostManager {
    DESCRIBED(Match3BoostManager, BoostManager)
public:
    enum class BoosterCode { ROCKET = 1, BOMB, DISCO };

    void StartBoosts(std::vector<std::string> allBoosts) override;
    void DoDelayedBoosts() override;
    void UseBoost(int boostNum, int numToUse) override;
    void Reset() override;

protected:
    void OnCompleteSpawn() override;

private:
    void Postpone();
    bool TryPlace(bool waitsFirst);
    Routine PlaceWhenAtRest();
    Routine Place(std::vector<Ref<Tile>> tiles, bool waitsFirst);

    float _delayBetweenSpawns = 0.25f;
    bool _waitForValidTile = false; // boosts are left that have no place yet
    RoutineHandle _waiting;
};

}
