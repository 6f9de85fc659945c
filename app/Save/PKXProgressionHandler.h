#pragma once
#include "common/Progression/PropertyBasedProgressionHandler.h"

namespace Snorb {

// The game's own store: what a finished level of the one game mode means for the player.
class PKXProgressionHandler : public PropertyBasedProgressionHandler {
    DESCRIBED(PKXProgressionHandler, PropertyBasedProgressionHandler)
public:
    static constexpr Text GameMode = "Match3";

    bool LoadDebugLevel = false; // the debug tools ask for one

    void HandleProgression() override;
    bool WasGameWon() override { return LevelsWon() > 0; }
    // Until the player has completed enough levels; the one that he has just won may not count yet.
    bool IsBonusWinStreakLocked(bool decrementLevelCheck) override;

    // Whether there is a life for it.
    bool CanEnterLevel();
    // Takes the life that the next level costs, and puts the win streak at stake.
    void PrepareToEnterNextLevel();

private:
    static int LevelsWon(); // by the level that has just ended: 1 or 0
};

}
