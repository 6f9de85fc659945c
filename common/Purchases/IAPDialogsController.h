#pragma once
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/Purchases/IAPPageType.h"
#include "common/Singletons/LastingSlot.h"
#include "engine/Core/Event.h"

namespace Engine {
class Animator;
}

namespace Common {

class ShopDialogController;

class IAPConnectingDialogController : public BasePopupDialogController {
    DESCRIBED(IAPConnectingDialogController, BasePopupDialogController)
public:
    void OpenDialog() override;
    void CloseDialog() override;

protected:
    void OnCreated() override;

private:
    Ref<Animator> _spinner;
};

class IAPNoInternetDialogController : public BasePopupDialogController {
    DESCRIBED(IAPNoInternetDialogController, BasePopupDialogController)
};

class IAPNotAllowedDialogController : public BasePopupDialogController {
    DESCRIBED(IAPNotAllowedDialogController, BasePopupDialogController)
};

class IAPDeferredPaymentController : public BasePopupDialogController {
    DESCRIBED(IAPDeferredPaymentController, BasePopupDialogController)
};

// Nothing was bought: one dialog in two wordings.
class IAPCancelledFailedDialogController : public BasePopupDialogController {
    DESCRIBED(IAPCancelledFailedDialogController, BasePopupDialogController)
public:
    void ShowCancelled() { Show(true); }
    void ShowFailed() { Show(false); }

private:
    void Show(bool isCancelled);

    Ref<SceneObject> _cancelledTitle, _failedTitle, _cancelledContent, _failedContent;
};

// In the main menu, closing it sends what was bought on its way.
class IAPPurchaseCompleteDialogController : public BasePopupDialogController {
    DESCRIBED(IAPPurchaseCompleteDialogController, BasePopupDialogController)
public:
    void CloseDialog() override;
};

// Owns the dialogs that tell how a purchase goes, for the whole run. Pages wait in the PopupManager, which has them
// shown here. It also hands out the shop dialog.
class IAPDialogsController : public Component {
    DESCRIBED(IAPDialogsController, Component)
public:
    static IAPDialogsController* Instance() { return _instance.Get(); }

    // The page names the product, where there is one.
    void QueueDialog(IAPPageType pageType, const std::string& productTitle = {});
    bool AttemptingToShowDialog() const { return _attemptingToShowDialog; }
    // False when it can't be shown in this scene, or he still reads of another product.
    bool ShowDialog(IAPPageType pageType, const std::string& productTitle = {});
    void CloseAllDialogs();

    bool IsOnValidDialogTargetScene() const;
    bool IsShowingIAPDialog() const;
    bool IsShowingThanks() const { return _purchaseCompleteDialog->IsDialogShowing(); }
    // One shows that gives way to the next.
    bool IsShowingReplaceableDialog() const;
    static bool CanDialogOverlap(IAPPageType pageType) { return pageType != IAPPageType::Success; }

    // Made when it is first asked for, and anew once it was destroyed. None without a template.
    ShopDialogController* GetShopDialog();
    void CloseShopDialog();
    // If it was made; nobody hears of it.
    void DestroyShopDialog();

    // With the product's id, after each purchase: for shops to hide what is sold. The goods may come later
    // (IAPManager::OnPayoutsProcessed).
    Event<std::string> UpdateStoreHUD;
    Event<> OnPurchaseCompleteDialogClosed;

protected:
    void OnCreated() override;

private:
    std::array<BasePopupDialogController*, 7> Dialogs() const;

    std::vector<std::string> _validDialogTargetScenes;
    std::string _productTitle; // of which the last page spoke
    Ref<IAPConnectingDialogController> _connectingDialog;
    Ref<IAPNoInternetDialogController> _noInternetDialog;
    Ref<IAPCancelledFailedDialogController> _cancelledFailedDialog;
    Ref<IAPNotAllowedDialogController> _notAllowedDialog;
    Ref<IAPDeferredPaymentController> _deferredPaymentDialog;
    Ref<IAPPurchaseCompleteDialogController> _purchaseCompleteDialog;
    Ref<BasePopupDialogController> _signedOutGameDialog;
    Ref<ShopDialogController> _shopDialogTemplate, _shopDialog;
    bool _attemptingToShowDialog = false;

    static inline LastingSlot<IAPDialogsController> _instance{"Boot/Purchases"};
};

}
