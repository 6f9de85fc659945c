/*
 * Brings up the purchase screens for the showcases. PurchaseSheet asks the store for a product and
 * waits for the confirm button; the others queue a page of IAPDialogsController directly, so they
 * need no purchase that really fails or succeeds.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "common/Purchases/IAPDialogsController.h"
#include "common/Purchases/IAPManager.h"

namespace Snorb {

static void BeginPurchase(Driver& driver, const std::string& productId) {
    // The product may become known only after the menu is open, so the purchase waits for it.
    driver.Until("the store", [&] { return IAPManager::Instance()->GetProduct(productId) != nullptr; });
    IAPManager::Instance()->PurchaseProduct(productId, {}, {}, {});
}

static void ShowPage(Driver& driver, IAPPageType page) {
    EnterMenu(driver);
    IAPDialogsController::Instance()->QueueDialog(page);
    // A queued page need not be open yet. This waits for any purchase dialog and does not check
    // which.
    driver.Until("the page", [] { return IAPDialogsController::Instance()->IsShowingIAPDialog(); });
}

SHOWCASE(PurchaseSheet) {
    EnterMenu(driver);
    BeginPurchase(driver, "bundle_picnic");
    driver.Wait("PurchaseSheet/Confirm");
}

SHOWCASE(PurchaseConnecting) {
    ShowPage(driver, IAPPageType::Connecting);
}

SHOWCASE(PurchaseNoInternet) {
    ShowPage(driver, IAPPageType::NoInternet);
}

SHOWCASE(PurchaseCancelled) {
    ShowPage(driver, IAPPageType::Cancelled);
}

SHOWCASE(PurchaseFailed) {
    ShowPage(driver, IAPPageType::Failed);
}

SHOWCASE(PurchaseNotAllowed) {
    ShowPage(driver, IAPPageType::NotAllowed);
}

SHOWCASE(PurchaseDeferred) {
    ShowPage(driver, IAPPageType::Deferred);
}

SHOWCASE(PurchaseComplete) {
    ShowPage(driver, IAPPageType::Success);
}

SHOWCASE(PurchaseSignedOutGame) {
    ShowPage(driver, IAPPageType::SignedOutGame);
}

}
