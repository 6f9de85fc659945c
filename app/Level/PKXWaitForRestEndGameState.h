#pragma once
#include "match3/EndGame/WaitForRestEndGameState.h"

namespace Snorb {

// Also tells analytics of the win.
class PKXWaitForRestEndGameState : public WaitForRestEndGameState {
    DESCRIBED(PKXWaitForRestEndGameState, WaitForRestEndGameState)
protected:
    void OnGameWon() override;
};

}
