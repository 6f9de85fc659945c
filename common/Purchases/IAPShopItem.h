#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"
#include "engine/UI/Widgets/Button.h"

namespace Engine {
class Text;
}

namespace Common {

class IAPShopItem;

// The widget of an offer of the store, as the screens that show it know it: they say what is to happen when it is
// bought, and hide it when it is not active or was bought once and for all.
class IAPShopItemBase : public Component {
    DESCRIBED(IAPShopItemBase, Component)
public:
    using Action = std::function<void()>;
    using ProductAction = std::function<void(const std::string& productId)>;
    using Text = std::string_view;

    std::string ProductID;

    virtual bool OneTimePurchase() const = 0;
    virtual void SetOneTimePurchase(bool isOneTime) = 0;
    virtual bool IsProductActive() const { return _isProductActive; }
    virtual void SetProductActive(bool isActive) { _isProductActive = isActive; }
    // Of a group; a single item has none.
    virtual std::vector<IAPShopItem*> ShopItems() const { return {}; }

    // All that follows is also done to the items of a group. What is empty stays as it was; no source is kept.
    void SetIAPAnalytics(Text itemType, Text itemName, Text source, Text subsource);
    void CopyInternalsFrom(const IAPShopItemBase* other);
    // In place of writing the product down as bought.
    void OverrideOneTimePurchaseCallback(ProductAction callback);
    void ResetOneTimePurchaseCallback();
    void SetPurchaseAttemptCallback(Action callback) { Set(&Self::_onAttempt, callback); }
    void SetPurchaseSuccessCallback(Action callback) { Set(&Self::_onSuccess, callback); }
    void SetPurchaseFailedCallback(Action callback) { Set(&Self::_onFailed, callback); }
    void SetPurchaseDeferredCallback(Action callback) { Set(&Self::_onDeferred, callback); }
    virtual void SendViewPromoAnalytic(Text source) const;

protected:
    static void RecordOneTimePurchase(const std::string& productId);

    std::string _analyticsItemType, _analyticsItemName, _analyticsSubsource;
    Action _onAttempt, _onSuccess, _onFailed, _onDeferred;
    ProductAction _onOneTimePurchase = RecordOneTimePurchase;

private:
    void Set(Action IAPShopItemBase::* member, const Action& callback);
    bool _isProductActive = true;
};

// One product, with the store's own title, description and price. Its button waits for the store's answer.
class IAPShopItem : public IAPShopItemBase {
    DESCRIBED(IAPShopItem, IAPShopItemBase)
public:
    int Moves = 0; // that come with it, for a level that has run out of them

    bool IsProductActive() const override;
    bool OneTimePurchase() const override { return _oneTimePurchase; }
    void SetOneTimePurchase(bool isOneTime) override { _oneTimePurchase = isOneTime; }
    void UpdateText();
    void PurchaseProduct();
    // For who hears of the success: those that came with it.
    int TakePaidMoves() { return std::exchange(_paidMoves, 0); }

protected:
    void OnCreated() override;
    void OnFrame() override; // one that is over goes

    Ref<Button> _purchaseButton;
    Ref<Engine::Text> _titleText, _descriptionText, _priceText; // each may be missing

private:
    void OnPurchaseSuccess();
    void Answer(Action callback);
    bool _oneTimePurchase = false;
    int _paidMoves = 0;
};

// Several items that a screen treats as one.
class MultiIAPShopItem : public IAPShopItemBase {
    DESCRIBED(MultiIAPShopItem, IAPShopItemBase)
public:
    bool OneTimePurchase() const override;
    void SetOneTimePurchase(bool isOneTime) override;
    bool IsProductActive() const override;
    std::vector<IAPShopItem*> ShopItems() const override { return {_shopItems.begin(), _shopItems.end()}; }
    void SendViewPromoAnalytic(Text source) const override;

private:
    std::vector<Ref<IAPShopItem>> _shopItems;
};

// For stores that want one. Nothing that the game sells can be restored, so it goes as it comes.
class IAPRestorePurchasesButton : public Button {
    DESCRIBED(IAPRestorePurchasesButton, Button)
protected:
    void OnCreated() override { Owner().Destroy(); }
};

}
