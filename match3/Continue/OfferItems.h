#pragma once
#include "common/Carousels/CarouselScrollRect.h"
#include "common/RemoteConfig/ContinueOffersRemoteConfig.h"

namespace Engine {
class Button;
class GridLayout;
struct Sprite;
class Text;
}

namespace Match3 {

class ContinueDialog_ConfigurableOffers;

// In whole units; nothing is paid out for a negative one.
inline int PriceOf(const OutOfMoves_ConfigurableOffer& offer) {
    return int(std::clamp(offer.PurchaseCost, 0.0f, 1e9f));
}

// One page of the continue dialog's carousel. Its kinds take the payment, and then hand the offer to the dialog.
class OutOfMoves_ConfigurableOfferItem : public Component {
    DESCRIBED(OutOfMoves_ConfigurableOfferItem, Component)
public:
    using Offer = OutOfMoves_ConfigurableOffer;
    virtual void Init(const Offer& offer, ContinueDialog_ConfigurableOffers& parentDialog, bool showNonPayer);
    virtual void OnPurchaseButton() = 0;
    void SendViewPromoAnalytic() const;
    const std::string& OfferId() const { return _offer.OfferId; }

protected:
    using Action = std::function<void()>;
    void OnCreated() override;
    // Gives the moves of the offer, however late.
    Action WhenPaid() const;
    CarouselScrollRect& Carousel() const;

    Offer _offer;
    Ref<Button> purchaseButton;
    Ref<Text> cost_text;
    Ref<GridLayout> additional_offers_grid;
    Ref<SceneObject> additional_offers_plus;

private:
    Ref<SceneObject> corner_discount_tag, button_discount_tag;
    Ref<Text> corner_discount_text, button_discount_text, moves_text;
};

// For an advert that is watched to its end. The dialog waits beneath it, so nobody is stuck when there is none.
class OutOfMoves_ConfigurableAdItem : public OutOfMoves_ConfigurableOfferItem {
    DESCRIBED(OutOfMoves_ConfigurableAdItem, OutOfMoves_ConfigurableOfferItem)
public:
    void OnPurchaseButton() override;

protected:
    void OnFrame() override;
};

// For coins, cash, tokens or boosts. The game says what its cash and its tokens are.
class OutOfMoves_ConfigurableCurrencyItem : public OutOfMoves_ConfigurableOfferItem {
    DESCRIBED(OutOfMoves_ConfigurableCurrencyItem, OutOfMoves_ConfigurableOfferItem)
public:
    void Init(const Offer& offer, ContinueDialog_ConfigurableOffers& parentDialog,
              bool showNonPayer) override;
    void OnPurchaseButton() override;

protected:
    void OnFrame() override;
    virtual int Balance() const;
    virtual void Pay(int price);

private:
    Ref<Sprite> coins_currency_sprite, cash_currency_sprite, tokens_currency_sprite, boosts_currency_sprite;
    Ref<Image> currency_icon;
};

// For a product of the store, which pays the extra rewards itself, or with the premium season pass.
class OutOfMoves_ConfigurableIAPItem : public OutOfMoves_ConfigurableOfferItem {
    DESCRIBED(OutOfMoves_ConfigurableIAPItem, OutOfMoves_ConfigurableOfferItem)
public:
    void Init(const Offer& offer, ContinueDialog_ConfigurableOffers& parentDialog,
              bool showNonPayer) override;
    void OnPurchaseButton() override;

private:
    bool IsSeasonPassUpsell() const;
    void ShowPremiumPassDialog();
    Ref<SceneObject> SpenderParent, NonSpenderParent; // what the pass says to either
};

// A page for each offer of one step.
class CarouselScrollRect_ContinueOffers : public CarouselScrollRect {
    DESCRIBED(CarouselScrollRect_ContinueOffers, CarouselScrollRect)
public:
    using Offer = OutOfMoves_ConfigurableOffer;
    static constexpr std::string_view SEASON_PASS_PROMO_OFFER_ID = "seasonpass";

    // Once.
    void Initialize(const std::vector<Offer>& offerQueue, ContinueDialog_ConfigurableOffers& parentDialog,
                    bool showNonPayer);
    bool HasOffers() const { return !_offers.empty(); }

protected:
    void OnStarted() override {}
    int RecalculateLayout() override { return 0; }
    int PageCount() const override { return int(_offers.size()); }
    SceneObject& PageObject(int page) const override { return _offers[size_t(page)]->Owner(); }
    void SendViewPromoAnalytic(int page) override;

private:
    const OutOfMoves_ConfigurableOfferItem* TemplateFor(const Offer& offer) const; // none: it can't be had

    Ref<OutOfMoves_ConfigurableOfferItem> _currencyOfferTemplate, _IAPOfferTemplate, _adOfferTemplate,
        _SeasonPassPromoOfferTemplate;
    std::vector<Ref<OutOfMoves_ConfigurableOfferItem>> _offers;
    bool _initialized = false;
};

}
