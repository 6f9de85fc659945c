#include "match3/EndGame/ShowShopEndGameState.h"

#include "common/Services/IInGameShop.h"
#include "common/States/StateMachine.h"
#include "engine/Core/Describe.h"

namespace Match3 {

void ShowShopEndGameState::OnEnter() {
    IInGameShop* shop = IInGameShop::Instance();
    if (shop == nullptr) return OpenPreviousDialog();
    shop->Open({.coinsNeeded = CurrentContinueCost,
                .onMovesBought = AddMovesCallback,
                .onClosed = [self = Ref(this)] {
                    if (self != nullptr) self->OpenPreviousDialog();
                }});
}

void ShowShopEndGameState::OnExit() {
    if (IInGameShop* shop = IInGameShop::Instance()) shop->ForgetClient();
}

void ShowShopEndGameState::OpenPreviousDialog() {
    if (PreviousState != nullptr && _stateMachine->CurrentState() == this)
        _stateMachine->SetState(PreviousState);
}

DESCRIBE(ShowShopEndGameState) {}

}
