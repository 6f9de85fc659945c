/*
 * Runs the dialogs that sell a single background or sticker. A ShopDialogs method fetches the
 * dialog, SetupDialog looks the item up and fills the widgets, and OpenDialog shows it if the item
 * was found. Purchase then checks, takes the payment, closes the dialog and hands the item over.
 * The base class does all of this, while the two subclasses supply the lookup, the picture and the
 * handing over through virtual methods that work on the shared _id.
 */
#include "app/Shop/ItemShopDialogs.h"

#include "app/Navigation/DialogCommands.h"
#include "app/Navigation/ShopDialogs.h"
#include "app/Widgets/CashHUDView.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Collection/ItemServices.h"
#include "player/Inventory/InventoryService.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

void ItemShopDialogController::SetupDialog(std::string id, Action onPurchaseCallback,
                                           CurrencyToUse currencyToUse, std::string source,
                                           std::string subsource) {
    _id = std::move(id);
    _onPurchaseCallback = std::move(onPurchaseCallback);
    _currencyToUse = currencyToUse;
    _analyticsSource = std::move(source);
    _analyticsSubsource = std::move(subsource);
    // FindItem reads _id, so the id has to be stored before this call.
    _item = FindItem();
    // For an unknown id the widgets keep their former content, and the null _item is what stops
    // OpenDialog from showing them.
    if (_item == nullptr) return;

    _nameText->SetText(_item->DisplayName.Text());
    _itemImage->SetSprite(Picture());
    _costText->SetText(ToText(Cost(), "N0"));
    // This is worked out once, when the dialog is set up. Purchase compares the balance again, as
    // it may have changed by then.
    _purchaseButton->SetInteractable(Balance() >= Cost());
    for (const CurrencySprite& sprite : _currencies)
        sprite.CurrencyContainer->SetActive(sprite.Currency == currencyToUse);
    // The token view and the cash view exclude each other: the player sees just the balance that
    // this purchase would draw on.
    _tokenView->SetActive(CostsTokens());
    _tokenText->SetText(ToText(_inventoryService->CurrentSeasonCurrency(), "N0"));
    _cashHUDView->Owner().SetActive(!CostsTokens());
    _cashHUDView->SetCashText();
}

void ItemShopDialogController::OpenDialog() {
    if (_item != nullptr) BasePopupDialogController::OpenDialog();
}

int ItemShopDialogController::Balance() const {
    return CostsTokens() ? _inventoryService->CurrentSeasonCurrency()
                         : PKXProgressionHandler::Instance()->GetNumGreenCash();
}

void ItemShopDialogController::Purchase() {
    // The comparison lets an exact balance through: with a cost of 300, a player who has 300 can
    // buy and one who has 299 gets no further.
    if (!IsDialogShowing() || Balance() < Cost()) return;
    // This comes before any payment, so an item that is already owned costs nothing, and neither
    // HandOver nor the callback runs. The base class does not know which kind it sells and looks
    // in both collections.
    if (_inventoryService->OwnedBackgrounds().contains(_id) ||
        _inventoryService->OwnedStickers().contains(_id))
        return CloseDialog(); // it was bought on another computer
    if (CostsTokens())
        _inventoryService->SpendSeasonCurrency(Cost(), _analyticsSource, _analyticsSubsource,
                                               _item->AnalyticsName(), true);
    else
        PKXProgressionHandler::Instance()->SpendGreenCash(Cost(), _analyticsSource, _analyticsSubsource,
                                                          _item->AnalyticsName(), true);
    _cashHUDView->SetCashText();
    CloseDialog(); // first, so that the menu stays locked under the dialog that presents the item
    HandOver();
    // The callback runs from a copy, because one that sets this dialog up again would replace the
    // member while it is still running.
    if (const Action callback = _onPurchaseCallback) callback();
}

const ItemData* BackgroundShopDialogController::FindItem() const {
    return _backgroundDataService->GetBackgroundData(_id);
}

const Sprite* BackgroundShopDialogController::Picture() const {
    return _backgroundRegistryService->GetSprite(_id);
}

void BackgroundShopDialogController::HandOver() {
    // The item is in the inventory before the dialog that presents it is asked for.
    _inventoryService->AddBackground(_id, _analyticsSource, _analyticsSubsource, "");
    _openNewBackgroundDialogWithIdCommand->Execute(_id);
}

const ItemData* StickerShopDialogController::FindItem() const {
    return _stickerDataService->GetStickerData(_id);
}

const Sprite* StickerShopDialogController::Picture() const {
    return _stickerRegistryService->GetSprite(_id);
}

void StickerShopDialogController::HandOver() {
    _inventoryService->AddSticker(_id, _analyticsSource, _analyticsSubsource, "");
    _openNewStickerDialogWithIdCommand->Execute(_id);
}

void ShopDialogs::InstantiateBackgroundShopDialog(const std::string& backgroundId, Action onPurchaseCallback,
                                                  CurrencyToUse currencyToUse, const std::string& source,
                                                  const std::string& subsource) {
    // The dialog is asked for by its base type, and the template decides which subclass answers.
    // SetupDialog must come before OpenDialog, which depends on the item it has found.
    auto& dialog = Dialog<ItemShopDialogController>("Shop/BackgroundDialog");
    dialog.SetupDialog(backgroundId, std::move(onPurchaseCallback), currencyToUse, source, subsource);
    dialog.OpenDialog();
}

void ShopDialogs::InstantiateStickerShopDialog(const std::string& stickerId, Action onPurchaseCallback,
                                               CurrencyToUse currencyToUse, const std::string& source,
                                               const std::string& subsource) {
    auto& dialog = Dialog<ItemShopDialogController>("Shop/StickerDialog");
    dialog.SetupDialog(stickerId, std::move(onPurchaseCallback), currencyToUse, source, subsource);
    dialog.OpenDialog();
}

DESCRIBE(ItemShopDialogController::CurrencySprite) {
    Field<&Self::Currency>();
    Field<&Self::CurrencyContainer>();
}
// The operation at the end makes Purchase reachable by name from outside the code, so no click
// handler is added in this class.
DESCRIBE(ItemShopDialogController) {
    Field<&Self::_nameText>("nameText");
    Field<&Self::_costText>("costText");
    Field<&Self::_itemImage>("itemImage");
    Field<&Self::_purchaseButton>("purchaseButton");
    Field<&Self::_cashHUDView>("cashHUDView");
    Field<&Self::_tokenView>("tokenView");
    Field<&Self::_tokenText>("tokenText");
    Field<&Self::_currencies>("currencies");
    Inject(&Self::_inventoryService);
    Operation<&Self::Purchase>();
}
DESCRIBE(BackgroundShopDialogController) {
    Inject(&Self::_backgroundRegistryService, &Self::_backgroundDataService,
           &Self::_openNewBackgroundDialogWithIdCommand);
}
DESCRIBE(StickerShopDialogController) {
    Inject(&Self::_stickerRegistryService, &Self::_stickerDataService,
           &Self::_openNewStickerDialogWithIdCommand);
}

}
