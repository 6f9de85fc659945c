#pragma once
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/Menu/BasePageController.h"
#include "common/RemoteConfig/PromoRemoteConfigs.h"

namespace Engine {
class Image;
class ScrollView;
}

// The three screens that sell the store's products.
namespace Common {

class CoinsHUDView;
class IAPShopItem;

// The offers below its object, as the shop's page and its dialog share them: it hides those that are over.
class ShopOffers : public Component {
    DESCRIBED(ShopOffers, Component)
public:
    using Action = std::function<void()>;

    void HideInactivePurchases();
    // The pass is offered plain, or with more moves for a lost level.
    void SetActiveSeasonPassPanel(bool useMovesPanel, const Action& addMovesCallback);

protected:
    void OnStarted() override;

private:
    std::vector<IAPShopItem*> ShopItems() const;
    void OnPurchaseComplete(std::string productId);

    std::vector<Ref<IAPShopItem>> _premiumPassShopItems, _extraMovesPassShopItems;
};

class ShopPageController : public BasePageController {
    DESCRIBED(ShopPageController, BasePageController)
public:
    static ShopPageController* Instance() { return _instance.Get(); }

    void OnPageFocus() override;
    void OnPassStart_SetActiveSeasonPassPanel() { _offers->SetActiveSeasonPassPanel(false, {}); }

protected:
    void OnCreated() override;
    void OnStarted() override;

private:
    static inline InstanceSlot<ShopPageController> _instance;

    Ref<ShopOffers> _offers;
};

// The shop over a level or another dialog. It closes with the word that a purchase went through.
class ShopDialogController : public BasePopupDialogController {
    DESCRIBED(ShopDialogController, BasePopupDialogController)
public:
    void TransitionInShop(bool showShopBackgroundOverlay, bool useMovesPanel, const Action& addMovesCallback);

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    Ref<ShopOffers> _offers;
    Ref<CoinsHUDView> _storeCoinsView;
    Ref<Image> _backgroundOverlayImage; // may be missing
    Ref<ScrollView> _shopContent;
};

// Three offers for who can't pay for more moves, and the way to all of them. It is used once.
class PromoShopDialogController : public BasePopupDialogController {
    DESCRIBED(PromoShopDialogController, BasePopupDialogController)
public:
    void CloseDialog() override { Leave(OnCloseDialogCallback); }
    void OpenMainShop() { Leave(OpenMainShopCallback); }

    Action OnCloseDialogCallback, OpenMainShopCallback;

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    void InstantiateShopItems(const PromoShopConfig& config);
    void Leave(Action next);

    Ref<SceneObject> _coinPackSpot, _bundleSpot0, _bundleSpot1;
    PromoShopConfig _defaultConfig;
    std::vector<Ref<IAPShopItem>> _shopItemTemplates;
    Ref<CoinsHUDView> _storeCoinsView;
};

}
