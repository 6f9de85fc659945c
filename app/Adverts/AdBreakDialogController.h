#pragma once
#include "app/Adverts/AdBreakConfig.h"
#include "common/Dialogs/BasePopupDialogController.h"

namespace Engine {
class Image;
class Text;
}

namespace Snorb {

class InventoryService;
class PromoService;

// An advert break: it shows the reward, counts down, plays an interstitial and pays. Meanwhile the player may buy
// one of two offers; any purchase for money ends breaks for good.
class AdBreakDialogController : public BasePopupDialogController {
    DESCRIBED(AdBreakDialogController, BasePopupDialogController)
public:
    using BasePopupDialogController::OpenDialog;
    // The callback runs once: after the film, or as soon as it is sure that there is none.
    void OpenDialog(const AdBreak& adBreak, Action onCloseCallback);
    // With the reward.
    void CloseDialog() override;
    void CloseDialogWithoutAd();

    void ShowAdNow();
    void StopAdCountdown();
    void OnPurchaseSeasonPassButtonClick();
    void OpenPromoDialog();

protected:
    void OnFrame() override; // an offer that is over goes

private:
    bool IsMeantForPlayer() const;
    void ShowOffers();
    void StartAdCountdown();
    Routine WaitAndPlayAd();
    void ShowAd();
    void PayReward();
    std::string NoAdsProductId() const; // empty while it is not on offer
    void SetWaitingForStore(bool isWaiting);

    Ref<AdBreakConfig> _adBreakConfig;
    Ref<Text> _rewardAmountText, _countdownText;
    Ref<Image> _countdownBar;
    Ref<Button> _watchButton, _seasonPassPurchaseButton, _noAdsButton;
    Ref<SceneObject> _offers;
    InventoryService* _inventoryService = nullptr;
    PromoService* _promoService = nullptr;

    AdBreak _adBreak;
    RoutineHandle _countdown;
    Action _onCloseCallback;
};

}
