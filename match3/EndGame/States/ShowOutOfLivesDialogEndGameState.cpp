/*
 * Decides on entry where a player who wants another try goes. With a life he gets the try-again
 * dialog, without one a dialog from which he reaches the shop. The shop is told to return to this
 * state, so the lives are counted anew when he comes back.
 */
#include "match3/EndGame/States/ShowOutOfLivesDialogEndGameState.h"

#include "common/Lives/OutOfLivesDialogController.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/States/StateMachine.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "match3/EndGame/States/ShowShopEndGameState.h"
#include "match3/EndGame/States/ShowTryAgainDialogEndGameState.h"

namespace Match3 {

void ShowOutOfLivesDialogEndGameState::OnEnter() {
    // He may be back from the shop with lives.
    if (ProgressionHandler::Instance()->GetNumLives() > 0) return OpenTryAgainDialog();
    // Made and wired on the first entry alone. Wiring it again on a return from the shop would add
    // GoToShop to the callback a second time.
    if (_instantiatedOutOfLivesDialog == nullptr) {
        _instantiatedOutOfLivesDialog = Instantiate(*_outOfLivesDialogTemplate, &_endGameManager->Owner());
        _instantiatedOutOfLivesDialog->SetOnOpenDialog([self = Ref(this)] {
            if (self != nullptr) self->OpenTryAgainDialog();
        });
        _instantiatedOutOfLivesDialog->OpenShopCallback.Add(this,
                                                            &ShowOutOfLivesDialogEndGameState::GoToShop);
    }
    _instantiatedOutOfLivesDialog->OpenDialog();
}

void ShowOutOfLivesDialogEndGameState::OpenTryAgainDialog() {
    _stateMachine->SetState<ShowTryAgainDialogEndGameState>();
}

void ShowOutOfLivesDialogEndGameState::GoToShop() {
    if (auto* shop = _stateMachine->GetState<ShowShopEndGameState>()) {
        // Set before the change of state, so that the shop knows its way back from the start.
        shop->PreviousState = this;
        shop->AddMovesCallback = nullptr; // the level was given up
    }
    _stateMachine->SetState<ShowShopEndGameState>();
}

DESCRIBE(ShowOutOfLivesDialogEndGameState) {
    Field<&Self::_outOfLivesDialogTemplate>();
}

}
