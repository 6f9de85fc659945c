#pragma once
#include "match3/Continue/ContinueDialog_ConfigurableOffers.h"
#include "match3/Continue/OfferItems.h"

namespace Engine {
class Animator;
class AnimatorStateHandler;
}

namespace Common {
class TutorialHook;
}

namespace Snorb {

class InventoryService;

// The game's own continue dialog. It tells analytics, offers no season pass to who can't use one, and presents the
// free continue in two stages in place of its button: Pim's word, then the gift.
class PKXContinueDialog : public ContinueDialog {
    DESCRIBED(PKXContinueDialog, ContinueDialog)
public:
    static constexpr const char* TAP_TO_CLAIM_TRIGGER = "CLAIM";
    static constexpr int DONE_STATE = 0;
    static constexpr const char* OutOfMovesProductId = "out_of_moves";

    void Init(Camera* camera, int sortingId) override;
    void OpenDialog(Request request) override;
    void SetContinueCost(int amount) override;
    void OnContinue() override;
    void RunTutorial(const std::string& tutorialName, Action onBeginAction, Action onCompleteAction,
                     bool hideCoinsArea) override;

private:
    std::string NonPayerLevelGameModeString() const override { return "Match3"; }
    void DisableProduct(const std::string& productId);
    void ToggleCoinCounter(bool show) { _coinButtonArea->SetActive(show); }
    void ShowFreeOfferStage(int stage);
    void OnFreeOfferStageZeroClick() { ShowFreeOfferStage(1); }
    void OnFreeOfferTapToClaim();
    void OnFreeOfferTapToClaimComplete();

    Ref<SceneObject> _coinButtonArea, _freeOfferPanel, _freeOfferSpeech;
    Ref<SceneObject> _tutorialStageZeroObject, _tutorialStageOneObject;
    Ref<TutorialHook> _tutorialHook;
    Ref<Text> _freeOfferCoinText;
    Ref<Animator> _freeOfferAnimator;
    Ref<AnimatorStateHandler> _freeOfferAnimatorStateHandler;
    Action _onFreeOfferComplete;
    bool _hasTaught = false;
};

// The dialog of the remote offers. It tells analytics of a continue for coins, as the game's own does.
class PKXConfigurableContinueDialog : public ContinueDialog_ConfigurableOffers {
    DESCRIBED(PKXConfigurableContinueDialog, ContinueDialog_ConfigurableOffers)
public:
    void OpenDialog(Request request) override;
    void TrackAContinueOnClick() override;
};

// Its cash is the green cash, its tokens are the season's.
class PKXConfigurableCurrencyItem : public OutOfMoves_ConfigurableCurrencyItem {
    DESCRIBED(PKXConfigurableCurrencyItem, OutOfMoves_ConfigurableCurrencyItem)
public:
    void OnPurchaseButton() override;

private:
    int Balance() const override;
    void Pay(int price) override;
    InventoryService* _inventory = nullptr;
};

}
