#pragma once
#include "match3/EndGame/EndGameState.h"

namespace Match3 {

// Offers more moves to a player who has run out of them. An end game without such a state goes straight on to
// the next try.
class ShowContinueDialogEndGameState : public EndGameState {
    DESCRIBED(ShowContinueDialogEndGameState, EndGameState)
};

}
