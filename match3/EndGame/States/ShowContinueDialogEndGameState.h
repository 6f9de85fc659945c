#pragma once
#include "match3/EndGame/ContinueData.h"
#include "match3/EndGame/States/EndGameState.h"

namespace Common {
struct OutOfMoves_ConfigurableOffer;
}

namespace Match3 {

class ContinueDialog;

// Offers more moves to a player who has run out of them, and grants what he buys: then the level goes on and the
// end game is gone. The price rises with each time in one attempt; his very first times are free.
class ShowContinueDialogEndGameState : public EndGameState {
    DESCRIBED(ShowContinueDialogEndGameState, EndGameState)
public:
    static constexpr int MOVES_TO_RESTORE = 5;
    static constexpr const char* FreeContinuesKey = "FREE_COINS_FOR_EXTRA_MOVES_VIEW_COUNT";

    bool RedeemFreeContinue = false; // the next entry goes on at once

    void OnEnter() override;
    void OnStateUpdate() override { GoOnWithPaidMoves(); } // the store may bring some

private:
    using Offer = OutOfMoves_ConfigurableOffer;

    static bool IsFreeContinueDue();
    void OpenDialog(const ContinueDialog& blueprint, int coinStep, int carouselStep);
    bool GoOnWithPaidMoves(); // false where there are none
    void OnContinue();
    void OnEndGame();
    void GoToShop();
    void DoContinue(bool isCarousel);
    void OnPurchaseOffer(const Offer& offer, bool isCarouselOffer);
    void PrepareBoostersToSpawn() const;
    static void DistributeAdditionalRewards(const Offer& offer);

    Ref<ContinueDialog> _dialogTemplate;       // for the remote offers
    Ref<ContinueDialog> _backupDialogTemplate; // the game's own
    std::string _dialogSFX = "show_continue_dialog", _continueSFX = "level_continue";
    std::vector<ContinueData> _continueDatas;

    Ref<ContinueDialog> _dialog;
    ContinueData _continueData;
    bool _isFreeContinueFromOffer = false;
    int _continueCost = 0, _numMovesToAdd = MOVES_TO_RESTORE;
    std::string purchasedOfferId;
};

}
