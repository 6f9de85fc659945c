#pragma once
#include "match3/EndGame/States/EndGameState.h"

namespace Common {
class BoosterToggle;
}

namespace Match3 {

class TryAgainDialog;

// The level is lost: once more, or back to the menu. A new try costs a life.
class ShowTryAgainDialogEndGameState : public EndGameState {
    DESCRIBED(ShowTryAgainDialogEndGameState, EndGameState)
public:
    void OnEnter() override;
    void OnStateUpdate() override {}

private:
    void OnTryAgain();
    void OnEndGame();

    Ref<TryAgainDialog> _dialogTemplate, _dialog;
    std::vector<Ref<BoosterToggle>> _boosterToggles;
    std::string _sfx;
};

}
