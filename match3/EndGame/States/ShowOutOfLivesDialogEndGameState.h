#pragma once
#include "match3/EndGame/States/EndGameState.h"

namespace Common {
class InGameOutOfLivesDialogController;
}

namespace Match3 {

// Nobody may try again without a life. Then the player waits, refills, or goes back.
class ShowOutOfLivesDialogEndGameState : public EndGameState {
    DESCRIBED(ShowOutOfLivesDialogEndGameState, EndGameState)
public:
    void OnEnter() override;
    void OnStateUpdate() override {}

private:
    void OpenTryAgainDialog();
    void GoToShop();

    Ref<InGameOutOfLivesDialogController> _outOfLivesDialogTemplate, _instantiatedOutOfLivesDialog;
};

}
