#pragma once
#include "match3/EndGame/EndGameState.h"

namespace Match3 {

// The shop, opened from a dialog of the end game. When the player leaves it, that dialog comes back.
class ShowShopEndGameState : public EndGameState {
    DESCRIBED(ShowShopEndGameState, EndGameState)
public:
    void OnEnter() override;
    void OnExit() override;
    void OnStateUpdate() override {}

    Ref<State> PreviousState; // who opened it
    int CurrentContinueCost = 0;
    std::function<void()> AddMovesCallback; // moves were bought there

private:
    void OpenPreviousDialog();
};

}
