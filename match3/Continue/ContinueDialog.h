#pragma once
#include "common/Carousels/CarouselScrollRect.h"
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/RemoteConfig/ContinueOffersRemoteConfig.h"
#include "common/RemoteConfig/PromoRemoteConfigs.h"

namespace Common {
class QuitPanelController;
}
namespace Engine {
class Camera;
class Text;
}

namespace Match3 {

class TryAgainGoal;

// Asks the player whose moves have run out whether he will pay for more, with offers of the store below. Who
// declines is first shown, page by page, what that costs him. It grants nothing: who opens it does.
class ContinueDialog : public BasePopupDialogController {
    DESCRIBED(ContinueDialog, BasePopupDialogController)
public:
    using Offer = OutOfMoves_ConfigurableOffer;
    struct Request {
        Action onContinue, onCancel, onOpenShop;
        std::function<void(bool isCarousel)> onIAPAddMoves;
        std::function<void(const Offer&, bool isCarouselOffer)> onPurchaseOffer;
        int attemptTrackA = 0, attemptTrackB = 0; // how often he has gone on for coins, and by an offer
    };

    virtual void Init(Camera* camera, int sortingId);
    using BasePopupDialogController::OpenDialog;
    virtual void OpenDialog(Request request);
    virtual void SetContinueCost(int amount);
    void SetMovesToAddText(int numMovesToAdd);
    void UpdateCoinCount();
    // Shows that this time it is free.
    virtual void RunTutorial(const std::string& tutorialName, Action onBeginAction, Action onCompleteAction,
                             bool hideCoinsArea) {}

    virtual void OnContinue();
    virtual void OnCancel();
    void OpenShop();

protected:
    void OnCreated() override;
    void OnFrame() override;
    // Whose levels say how far the player is.
    virtual std::string NonPayerLevelGameModeString() const { return {}; }
    // What lies below the body. The player's lives and the layout are there.
    virtual void SetUpOffers();
    void ShowGoals();

    Request _request;
    PromoLayout _promo;
    PromoCarouselConfig _currentConfig;
    bool _useAlternateQuitPanels = false;

private:
    QuitPanelController* QuitPanel() const;
    std::set<std::string> ChooseProducts() const;
    void ShowWhetherAffordable();

    Ref<Text> _coinCount, _continueCost;
    Ref<SceneObject> _tooFewCoins; // the button then leads to the shop
    int _cost = 0;
    Ref<QuitPanelController> _quitPanelController, _quitPanelAlternateController;
    std::vector<Ref<Text>> _addMovesTexts; // their texts have a place for the number
    Ref<TryAgainGoal> _goalTemplate;
    Ref<SceneObject> _goalsParent;
    PromoCarouselConfig _defaultConfig;
    std::string _nonPayerProductID;
};

}
