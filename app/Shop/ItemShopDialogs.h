/*
 * Declares a dialog that sells one item, with a subclass for backgrounds and one for stickers. The
 * base class keeps the id, the item, the currency and the callback of the current sale, and each
 * SetupDialog replaces them all. Subclasses only answer what the item is, how it looks and how the
 * player receives it, using the protected id and analytics texts.
 */
#pragma once
#include "common/Dialogs/BasePopupDialogController.h"
#include "player/Collection/ItemData.h"

namespace Engine {
class Image;
class Text;
}

namespace Snorb {

class BackgroundDataService;
class BackgroundRegistryService;
class CashHUDView;
class InventoryService;
class OpenNewBackgroundDialogWithIdCommand;
class OpenNewStickerDialogWithIdCommand;
class StickerDataService;
class StickerRegistryService;

// Sells one thing for posts, for green cash or for the season's tokens. Template: Shop/ItemDialog.
class ItemShopDialogController : public BasePopupDialogController {
    DESCRIBED(ItemShopDialogController, BasePopupDialogController)
public:
    // Pairs a currency with the object that stands for it; SetupDialog shows those that match the
    // currency of the sale and hides the others.
    struct CurrencySprite {
        RECORD(CurrencySprite)
        CurrencyToUse Currency = CurrencyToUse::GreenCash;
        Ref<SceneObject> CurrencyContainer;
    };

    void SetupDialog(std::string id, Action onPurchaseCallback, CurrencyToUse currencyToUse,
                     std::string source, std::string subsource);
    // It does not open for an unknown item.
    void OpenDialog() override;
    // Nothing happens for a player who is short.
    void Purchase();

protected:
    // Returns null for an unknown id, which keeps the dialog shut.
    virtual const ItemData* FindItem() const = 0;
    virtual const Sprite* Picture() const = 0;
    // Called once the price is paid and the dialog is closed.
    virtual void HandOver() = 0;

    InventoryService* _inventoryService = nullptr;
    std::string _id, _analyticsSource, _analyticsSubsource;

private:
    bool CostsTokens() const { return _currencyToUse == CurrencyToUse::SeasonTokens; }
    // Reads _item without a check, so it may be called only after SetupDialog has found one. Any
    // currency other than SeasonTokens takes SnorbbuckCost, just as Balance then counts green
    // cash.
    int Cost() const { return CostsTokens() ? _item->SeasonTokenCost() : _item->SnorbbuckCost; }
    int Balance() const;

    Ref<Text> _nameText, _costText, _tokenText;
    Ref<Image> _itemImage;
    Ref<Button> _purchaseButton;
    Ref<CashHUDView> _cashHUDView;
    Ref<SceneObject> _tokenView;
    std::vector<CurrencySprite> _currencies;

    // Belongs to the data service, not to the dialog; null until a known item is set up.
    const ItemData* _item = nullptr;
    Action _onPurchaseCallback;
    CurrencyToUse _currencyToUse = CurrencyToUse::GreenCash;
};

class BackgroundShopDialogController : public ItemShopDialogController {
    DESCRIBED(BackgroundShopDialogController, ItemShopDialogController)
protected:
    const ItemData* FindItem() const override;
    const Sprite* Picture() const override;
    void HandOver() override;

private:
    BackgroundRegistryService* _backgroundRegistryService = nullptr;
    BackgroundDataService* _backgroundDataService = nullptr;
    std::shared_ptr<OpenNewBackgroundDialogWithIdCommand> _openNewBackgroundDialogWithIdCommand;
};

class StickerShopDialogController : public ItemShopDialogController {
    DESCRIBED(StickerShopDialogController, ItemShopDialogController)
protected:
    const ItemData* FindItem() const override;
    const Sprite* Picture() const override;
    void HandOver() override;

private:
    StickerRegistryService* _stickerRegistryService = nullptr;
    StickerDataService* _stickerDataService = nullptr;
    std::shared_ptr<OpenNewStickerDialogWithIdCommand> _openNewStickerDialogWithIdCommand;
};

}
