/*
 * Turns the pages of a purchase into dialogs. QueueDialog only hands a page to the PopupManager
 * and notes that one is waiting; ShowDialog later opens the dialog that fits the page, or answers
 * false and leaves the note standing. The title last shown decides whether a new page may come
 * over a dialog that is still open. The dialogs themselves add little: a spinner, a choice of
 * wording, and rewards that set off when the thanks are closed. The shop dialog is made from its
 * template on demand and kept apart from the others.
 */
#include "common/Purchases/IAPDialogsController.h"

#include "common/Loading/LoadingManager.h"
#include "common/Popups/PopupManager.h"
#include "common/Purchases/IAPManager.h"
#include "common/Purchases/IAPPurchaseRewardAnimationManager.h"
#include "common/Purchases/Shops.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"

namespace Common {

// ---- the dialogs

void IAPConnectingDialogController::OnCreated() {
    BasePopupDialogController::OnCreated();
    // The spinner is enabled only between OpenDialog and CloseDialog.
    _spinner->SetEnabled(false);
}

void IAPConnectingDialogController::OpenDialog() {
    BasePopupDialogController::OpenDialog();
    _spinner->SetEnabled(true);
}

void IAPConnectingDialogController::CloseDialog() {
    BasePopupDialogController::CloseDialog();
    _spinner->SetEnabled(false);
}

void IAPCancelledFailedDialogController::Show(bool isCancelled) {
    _cancelledTitle->SetActive(isCancelled);
    _cancelledContent->SetActive(isCancelled);
    _failedTitle->SetActive(!isCancelled);
    _failedContent->SetActive(!isCancelled);
    OpenDialog();
}

void IAPPurchaseCompleteDialogController::CloseDialog() {
    auto* flights = IAPPurchaseRewardAnimationManager::Instance();
    // Rewards are sent only if the dialog shows, since CloseAllDialogs also closes dialogs that
    // were not open.
    if (flights != nullptr && IsDialogShowing()) {
        flights->DistributeRewards();
        // While rewards are in flight the dialog is hidden and the base class's closing is left
        // out.
        if (flights->IsAnimatingReward()) return HideDialog();
    }
    BasePopupDialogController::CloseDialog();
}

// ---- their owner

void IAPDialogsController::OnCreated() {
    if (!_instance.Take(*this)) return;
    if (_validDialogTargetScenes.empty())
        Log::Error("[IAPDialogsController] There are no valid IAP dialog target scenes!");
    _purchaseCompleteDialog->SetOnHideDialog([this] { OnPurchaseCompleteDialogClosed(); });
}

void IAPDialogsController::QueueDialog(IAPPageType pageType, const std::string& productTitle) {
    // A page type without a name is dropped before the flag is set, so nobody waits for it.
    if (NameOf(pageType).empty()) return;
    _attemptingToShowDialog = true;
    PopupManager::Instance()->AddIAPPopupToQueue(pageType, productTitle);
}

static void NameProduct(BasePopupDialogController& dialog, const std::string& productTitle) {
    // Without a title the texts speak of this purchase in the player's language.
    const TextArgument title =
        productTitle.empty() ? TextArgument(LocalisedText("Purchases/this_purchase")) : productTitle;
    for (Text* text : dialog.GetComponentsInChildren<Text>(true)) text->SetArguments({title});
}

bool IAPDialogsController::ShowDialog(IAPPageType pageType, const std::string& productTitle) {
    using enum IAPPageType;
    if (!IsOnValidDialogTargetScene()) return false;
    // An open dialog gives way only to pages of the same product; the connecting dialog does not
    // hold one up. While the thanks for "Coins" show, a page for "Lives" or one without a title is
    // refused, but another for "Coins" goes through.
    const bool isReading = std::ranges::any_of(Dialogs(), [this](const auto* dialog) {
        return dialog != _connectingDialog.Get() && dialog->IsDialogShowing();
    });
    if (isReading && productTitle != _productTitle) return false;
    _productTitle = productTitle;
    // Reached only when the page is not refused, so the flag stays true for as long as a page is
    // turned away.
    _attemptingToShowDialog = false;

    // With several purchases under way, the connecting dialog stays until none of them is
    // connecting.
    if (!IAPManager::Instance()->IsConnecting()) _connectingDialog->CloseDialog();
    // These pages settle a purchase, so the notice that it is still waiting goes; Connecting,
    // NoInternet and the rest leave it open.
    if (pageType == Cancelled || pageType == Failed || pageType == NotAllowed || pageType == Success)
        _deferredPaymentDialog->CloseDialog();
    switch (pageType) {
    case Connecting:
        _connectingDialog->OpenDialog();
        break;
    case NoInternet:
        _noInternetDialog->OpenDialog();
        break;
    case Cancelled:
        _cancelledFailedDialog->ShowCancelled();
        break;
    case NotInitialized:
    case Failed:
        NameProduct(*_cancelledFailedDialog, productTitle);
        _cancelledFailedDialog->ShowFailed();
        break;
    case NotAllowed:
        _notAllowedDialog->OpenDialog();
        break;
    case Deferred:
        NameProduct(*_deferredPaymentDialog, productTitle);
        _deferredPaymentDialog->OpenDialog();
        break;
    case Success:
        NameProduct(*_purchaseCompleteDialog, productTitle);
        _purchaseCompleteDialog->OpenDialog();
        break;
    case SignedOutGame:
        NameProduct(*_signedOutGameDialog, productTitle);
        _signedOutGameDialog->OpenDialog();
        break;
    }
    return true;
}

std::array<BasePopupDialogController*, 7> IAPDialogsController::Dialogs() const {
    // The shop dialog is not in this list, so CloseAllDialogs leaves it open and
    // IsShowingIAPDialog does not count it.
    return {_connectingDialog.Get(),   _noInternetDialog.Get(),      _cancelledFailedDialog.Get(),
            _notAllowedDialog.Get(),   _deferredPaymentDialog.Get(), _purchaseCompleteDialog.Get(),
            _signedOutGameDialog.Get()};
}

void IAPDialogsController::CloseAllDialogs() {
    for (BasePopupDialogController* dialog : Dialogs()) dialog->CloseDialog();
}

bool IAPDialogsController::IsOnValidDialogTargetScene() const {
    const LoadingManager* scenes = LoadingManager::Instance();
    // While a scene loads, none counts as valid, and pages are refused until it is there.
    return scenes != nullptr && !scenes->IsLoading() &&
           std::ranges::count(_validDialogTargetScenes, scenes->CurrentActiveScene()) > 0;
}

bool IAPDialogsController::IsShowingIAPDialog() const {
    return std::ranges::any_of(Dialogs(), &BasePopupDialogController::IsDialogShowing);
}

bool IAPDialogsController::IsShowingReplaceableDialog() const {
    return _connectingDialog->IsDialogShowing() || _deferredPaymentDialog->IsDialogShowing();
}

void IAPDialogsController::CloseShopDialog() {
    if (_shopDialog != nullptr) _shopDialog->CloseDialog();
}

void IAPDialogsController::DestroyShopDialog() {
    if (_shopDialog != nullptr) _shopDialog->DestroyDialog(false);
}

ShopDialogController* IAPDialogsController::GetShopDialog() {
    if (_shopDialogTemplate == nullptr) {
        Log::Error("[IAPDialogsController] The shop dialog template is missing, and is not allowed to be.");
        return nullptr;
    }
    if (_shopDialog == nullptr) _shopDialog = Instantiate(*_shopDialogTemplate);
    return _shopDialog;
}

DESCRIBE(IAPConnectingDialogController) {
    Field<&Self::_spinner>();
}

DESCRIBE(IAPNoInternetDialogController) {}
DESCRIBE(IAPNotAllowedDialogController) {}
DESCRIBE(IAPDeferredPaymentController) {}
DESCRIBE(IAPPurchaseCompleteDialogController) {}

DESCRIBE(IAPCancelledFailedDialogController) {
    Field<&Self::_cancelledTitle>();
    Field<&Self::_failedTitle>();
    Field<&Self::_cancelledContent>();
    Field<&Self::_failedContent>();
}

DESCRIBE(IAPDialogsController) {
    Field<&Self::_validDialogTargetScenes>();
    Field<&Self::_connectingDialog>();
    Field<&Self::_noInternetDialog>();
    Field<&Self::_cancelledFailedDialog>();
    Field<&Self::_notAllowedDialog>();
    Field<&Self::_deferredPaymentDialog>();
    Field<&Self::_purchaseCompleteDialog>();
    Field<&Self::_signedOutGameDialog>();
    Field<&Self::_shopDialogTemplate>();
}

}
