/*
 * Shows the out-of-lives dialog and leads from it to the try-again dialog or to the shop. The
 * dialog is made on the first visit and merely opened again on later ones, such as a return from
 * the shop.
 */
#include "match3/EndGame/ShowOutOfLivesDialogEndGameState.h"

#include "common/Lives/OutOfLivesDialogController.h"
#include "common/States/StateMachine.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "match3/EndGame/ShowShopEndGameState.h"
#include "match3/EndGame/ShowTryAgainDialogEndGameState.h"

namespace Match3 {

void ShowOutOfLivesDialogEndGameState::OnEnter() {
    // The callbacks are attached together with the creation. Adding GoToShop on each visit would
    // pile up handlers on the same dialog.
    if (_instantiatedOutOfLivesDialog == nullptr) {
        _instantiatedOutOfLivesDialog = Instantiate(*_outOfLivesDialogTemplate);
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
    // Set before the change of state, so that the shop knows where to return.
    if (auto* shop = _stateMachine->GetState<ShowShopEndGameState>()) shop->PreviousState = this;
    _stateMachine->SetState<ShowShopEndGameState>();
}

DESCRIBE(ShowOutOfLivesDialogEndGameState) {
    Field("_outOfLivesDialogTemplate", &Self::_outOfLivesDialogTemplate);
}

}
