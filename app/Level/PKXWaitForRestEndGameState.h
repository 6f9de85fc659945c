#pragma once
#include "match3/EndGame/States/WaitForRestEndGameState.h"

namespace Snorb {

// Also tells analytics of the win.
class PKXWaitForRestEndGameState : public WaitForRestEndGameState {
    DESCRIBED(PKXWaitForRestEndGameState, WaitForRestEndGameState)
protected:
    void OnGameWon() override;
};

}
