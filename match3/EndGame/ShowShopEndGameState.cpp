/*
 * Opens the shop dialog as a step of the end game and returns to PreviousState when it is hidden.
 * Whoever enters this state sets PreviousState first; without it, hiding the shop leads nowhere.
 */
#include "match3/EndGame/ShowShopEndGameState.h"

#include "common/Purchases/IAPDialogsController.h"
#include "common/States/StateMachine.h"
#include "engine/Core/Describe.h"
#include "match3/EndGame/ShowContinueDialogEndGameState.h"

namespace Match3 {

void ShowShopEndGameState::OnEnter() {
    // TODO(PromoShopDialogController): field _promoShopTemplate; with fewer coins than CurrentContinueCost, make it once with OnCloseDialogCallback = OpenPreviousDialog and OpenMainShopCallback = OpenShop, and open it instead
    OpenShop();
}

void ShowShopEndGameState::OpenShop() {
    IAPDialogsController* store = IAPDialogsController::Instance();
    _shop = store != nullptr ? store->GetShopDialog() : nullptr;
    // Without a store or its dialog nothing could ever be hidden, so the way back is taken at
    // once.
    if (_shop == nullptr) return OpenPreviousDialog();
    if (!_shop->OnHideDialog()) {
        _shop->SetOnHideDialog([self = Ref(this)] {
            if (self != nullptr) self->OpenPreviousDialog();
        });
    }
    _shop
        ->OpenDialog(); // TODO(ShopDialogController): TransitionInShop(false, bool(AddMovesCallback), AddMovesCallback) instead
}

void ShowShopEndGameState::OnExit() {
    // The shop dialog belongs to the store and may be opened elsewhere, so it must not keep this
    // state's handler.
    if (_shop != nullptr) _shop->SetOnHideDialog({});
}

void ShowShopEndGameState::OpenPreviousDialog() {
    // A hide that comes after the state has changed must not pull the end game back.
    if (PreviousState != nullptr && _stateMachine->CurrentState() == this)
        _stateMachine->SetState(PreviousState);
}

void ShowShopEndGameState::DoFreeContinue() {
    // Raised before the change of state, so that it already stands when that state is entered.
    _stateMachine->GetState<ShowContinueDialogEndGameState>()->RedeemFreeContinue = true;
    _stateMachine->SetState<ShowContinueDialogEndGameState>();
}

DESCRIBE(ShowShopEndGameState) {}

}
