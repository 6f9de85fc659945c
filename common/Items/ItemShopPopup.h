#pragma once
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/GameModes/BoosterAndPowerupSettings.h"

namespace Engine {
class Animator;
class Camera;
class CanvasGroup;
class Image;
class Text;
}

namespace Common {

class BoosterToggle;

// Sells a few of one boost or powerup for coins, and hands over to the coin shop when the player has too few.
class ItemShopPopup : public BasePopupDialogController {
    DESCRIBED(ItemShopPopup, BasePopupDialogController)
public:
    static constexpr const char *SHOW_COINS_TRIGGER = "SHOW", *HIDE_COINS_TRIGGER = "HIDE";

    virtual void Init(std::vector<BoosterOrPowerupInfo> library, Action onOpenEvent = {},
                      Action onCloseEvent = {});
    virtual void OnClose() = 0;
    virtual void OnPurchase() = 0;
    virtual void CloseCoinShop();
    void CloseDialog() override;

    const BoosterOrPowerupInfo* GetItemInfo(int numKey) const;
    void ShowCoinCount();
    void HideCoinCount();
    void UpdateCoinCount();
    void OpenCoinShop(bool showShopBackgroundOverlay);

protected:
    void OnCreated() override;
    void OnFrame() override;
    bool Choose(int numKey); // false for an item that it does not know
    void ShowItem();
    bool CanAfford() const;
    void Pay(std::string_view subsource) const;
    static void SaveToCloud();

    std::optional<BoosterOrPowerupInfo> _currItemInfo;
    Action _onOpenEvent, _onCloseEvent;

private:
    Ref<Image> _itemImage;
    Ref<Button> _buyButton;
    Ref<Animator> _animator; // of the coin counter
    Ref<Text> _titleText, _descriptionText, _buyCostText, _earnedAmountText, _coinCountText;
    bool _showCoinCount = false;
    std::vector<BoosterOrPowerupInfo> _itemInfos;
};

// Opens in place of the dialog whose empty toggle was touched. What was bought comes along into the level.
class BoosterShopPopup : public ItemShopPopup {
    DESCRIBED(BoosterShopPopup, ItemShopPopup)
public:
    void OnOpen(int numKey, CanvasGroup* priorDialogCanvasGroup,
                std::vector<Ref<BoosterToggle>> boosterToggles);
    void OnClose() override;
    void OnPurchase() override;
    void CloseCoinShop() override;

private:
    void ShowPriorDialog(bool isShown);
    Ref<CanvasGroup> _priorDialogCanvasGroup;
    std::vector<Ref<BoosterToggle>> _boosterToggles;
};

// Opens over a level, which waits meanwhile. A sale does not run the close action: what was sold is aimed at once.
class PowerupShopPopup : public ItemShopPopup {
    DESCRIBED(PowerupShopPopup, ItemShopPopup)
public:
    void OnOpen(int numKey, Action onPurchaseEvent);
    void OnClose() override;
    void OnPurchase() override;
    void SetCamera(Camera* camera, std::optional<int> sortOrder);

private:
    Action _onPurchaseEvent;
};

}
