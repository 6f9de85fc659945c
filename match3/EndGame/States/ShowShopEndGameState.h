#pragma once
#include "match3/EndGame/States/EndGameState.h"

namespace Common {
class PromoShopDialogController;
class ShopDialogController;
}

namespace Match3 {

// The shop, opened from a dialog of the end game. Who can't pay for more moves sees a few offers first. When the
// player leaves, that dialog comes back.
class ShowShopEndGameState : public EndGameState {
    DESCRIBED(ShowShopEndGameState, EndGameState)
public:
    void OnEnter() override;
    void OnExit() override;
    void OnStateUpdate() override {}

    void OpenShop();
    void OpenPreviousDialog();
    void DoFreeContinue();
    void CloseShop(); // when the level goes on; nobody hears of it

    Ref<State> PreviousState; // who opened it
    int CurrentContinueCost = 0;
    std::function<void()> AddMovesCallback; // moves were bought there

private:
    Ref<PromoShopDialogController> _promoShopTemplate, _promoShop;
    Ref<ShopDialogController> _shop;
};

}
