/*
 * Opens either the small promo shop or the full shop over the end game, and leads back to
 * PreviousState when the player closes it. The caller fills in PreviousState, CurrentContinueCost
 * and AddMovesCallback before it enters this state.
 */
#include "match3/EndGame/States/ShowShopEndGameState.h"

#include "common/Progression/ProgressionHandler.h"
#include "common/Purchases/IAPDialogsController.h"
#include "common/Purchases/Shops.h"
#include "common/States/StateMachine.h"
#include "engine/Core/Describe.h"
#include "match3/EndGame/States/ShowContinueDialogEndGameState.h"

namespace Match3 {

void ShowShopEndGameState::OnEnter() {
    // With a continue at 900, a player with 500 coins sees the promo shop, one with 900 the full
    // shop.
    if (_promoShopTemplate == nullptr || ProgressionHandler::Instance()->GetNumCoins() >= CurrentContinueCost)
        return OpenShop();
    if (_promoShop == nullptr) _promoShop = Instantiate(*_promoShopTemplate);
    _promoShop->OnCloseDialogCallback = [self = Ref(this)] {
        if (self != nullptr) self->OpenPreviousDialog();
    };
    _promoShop->OpenMainShopCallback = [self = Ref(this)] {
        if (self != nullptr) self->OpenShop();
    };
    _promoShop->OpenDialog();
}

void ShowShopEndGameState::OpenShop() {
    _shop = IAPDialogsController::Instance()->GetShopDialog();
    if (_shop == nullptr) return OpenPreviousDialog();
    // A handler that is already there is kept, so opening the shop again from within this state
    // doesn't replace it.
    if (!_shop->OnHideDialog()) {
        _shop->SetOnHideDialog([self = Ref(this)] {
            if (self != nullptr) self->OpenPreviousDialog();
        });
    }
    _shop->TransitionInShop(false, bool(AddMovesCallback), AddMovesCallback);
}

void ShowShopEndGameState::OnExit() {
    // The shop dialog can outlast this state. Without its handler, hiding it later doesn't ask
    // this state to go back.
    if (_shop != nullptr) _shop->SetOnHideDialog({});
}

void ShowShopEndGameState::CloseShop() {
    if (_promoShop != nullptr) _promoShop->DestroyDialog(false);
    IAPDialogsController::Instance()->DestroyShopDialog();
}

void ShowShopEndGameState::OpenPreviousDialog() {
    // Closing can be reported after the state machine has moved on. Then the newer state must not
    // be replaced by the old one.
    if (PreviousState != nullptr && _stateMachine->CurrentState() == this)
        _stateMachine->SetState(PreviousState);
}

void ShowShopEndGameState::DoFreeContinue() {
    // The flag counts for the next entry, so it has to be set before the change of state.
    _stateMachine->GetState<ShowContinueDialogEndGameState>()->RedeemFreeContinue = true;
    _stateMachine->SetState<ShowContinueDialogEndGameState>();
}

DESCRIBE(ShowShopEndGameState) {
    Field<&Self::_promoShopTemplate>();
}

}
