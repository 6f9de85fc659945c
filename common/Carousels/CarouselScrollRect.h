#pragma once
#include "common/Transitions/PageSlide.h"
#include "engine/UI/Widgets/ScrollView.h"

namespace Engine {
class Image;
}

namespace Common {

class IAPShopItemBase;

// An endless row of offers with a dot for each. It turns a page every few seconds, and when the player swipes. The
// content slides on for ever, and each page stands in whichever of its places is nearest to the view.
class CarouselScrollRect : public ScrollView {
    DESCRIBED(CarouselScrollRect, ScrollView)
public:
    std::string StartingProductID; // without its page, the middle one is shown first

    const std::vector<Ref<IAPShopItemBase>>& Pages() const { return _pages; }
    int CurrentPage() const;
    // Drops the pages whose product is not active, and begins anew. Without any it hides itself.
    void ResetCarousel();
    void PauseAutoScroll() { _doAutoSwipe = false; }
    void ResumeAutoScroll();
    // It stands still while one of its offers is being bought; the action follows a sale.
    void PauseDuringPurchases(const std::function<void()>& onSuccess = {});
    // Products that count as bought besides those that the player's progress names.
    void SetOneTimePurchaseSource(std::vector<std::string> productIds) {
        _oneTimePurchases = std::move(productIds);
    }
    bool WasOneTimeItemPurchased(const IAPShopItemBase& shopItem) const;
    void ValidateCarouselItems() const; // warns of a row that can't turn

    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override {}

protected:
    void OnStarted() override { ResetCarousel(); }
    void OnFrame() override;
    void OnLateFrame() override {}

    // Answers the page to begin with.
    virtual int RecalculateLayout();
    virtual int PageCount() const { return int(_pages.size()); }
    virtual SceneObject& PageObject(int page) const;
    virtual void SendViewPromoAnalytic(int page);
    bool IsFirstView(const std::string& id) { return _viewedProducts.insert(id).second; }

    std::vector<Ref<IAPShopItemBase>> _pages;

private:
    bool CanTurn() const { return PageCount() >= (_turnsWithTwoPages ? 2 : 3); }
    float PageWidth() const;
    float Offset() const;
    void SlideTo(int slot);
    void PlacePages(float offset);
    void ShowPageIndicators();

    PageSlide _slide;
    float _timeToAutoScroll = 5, _autoScrollTimer = 0, _timeToSee = 0;
    Ref<Image> _pageIndicatorTemplate;
    Ref<SceneObject> _pageIndicatorsLayoutGroup;
    bool _turnsWithTwoPages = false, _carouselIsOneTimePurchase = false,
         _useSeasonPassViewPromoSource = false;
    std::string _defaultViewPromoSource = "mainGame";
    int _slot = 0; // counts all turns, forwards and back
    bool _doAutoSwipe = false, _swipeWasHorizontal = false;
    std::vector<std::string> _oneTimePurchases;
    std::set<std::string> _viewedProducts;
};

// Takes its pages from a queue of templates: the first few that can still be bought.
class CarouselScrollRect_Instantiated : public CarouselScrollRect {
    DESCRIBED(CarouselScrollRect_Instantiated, CarouselScrollRect)
public:
    void Initialize(const std::function<void()>& setPagePurchaseCallbacks = {}); // once

protected:
    void OnStarted() override {}

private:
    bool IsSoldOut(const IAPShopItemBase& item) const;

    std::vector<Ref<IAPShopItemBase>> _pageQueue;
    int _maxCarouselPages = 3;
    std::string _analyticsItemType, _analyticsItemName, _analyticsSubsource;
    bool _initialized = false;
};

// Makes room below a dialog's body for its carousel.
struct PromoLayout {
    RECORD(PromoLayout)
    Ref<SceneObject> body;
    Ref<CarouselScrollRect> carousel;
    float defaultHeight = 1376, promoHeight = 1300;
    float yOffset = 125; // by which the body stands higher with it

    bool IsWhole() const { return body != nullptr && carousel != nullptr; }
    void Show(bool withPromo) const;
};

}
