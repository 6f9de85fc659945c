#pragma once
#include "common/Services/OptionalService.h"

namespace Snorb {

// The record of the level that is being played, for analytics.
class ILevelAttempts : public OptionalService<ILevelAttempts> {
public:
    // Ends the record with "win" or "loss" and sends it. Nothing happens when none is open.
    virtual void Finalize(std::string_view levelOutcome, int endCoins) = 0;
    // Begins the next one.
    virtual void TryAgain(int winStreak, int bonusWinStreak, int startCoins, int startLives) = 0;
    virtual void Update(bool continueUsed, int movesLeft) = 0;
};

}
