/*
 * Keeps a row of offers turning without end, by a timer or by swipes. `_slot` counts the turns and
 * is not wrapped at the row's end; at rest the content's x is the slot times the page width,
 * negated, and CurrentPage folds the slot back into an index. ResetCarousel has to run first: it
 * drops the pages that are over, makes the dots and sets the row at rest. From then on OnFrame
 * moves the slide or the timer, and the drag methods take over during a swipe. The instantiated
 * kind fills `_pages` from its templates before that reset.
 */
#include "common/Carousels/CarouselScrollRect.h"

#include "common/Events/BaseEventDataAsset.h"
#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Purchases/IAPShopItem.h"
#include "common/Values/Lists.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Input/Input.h"
#include "engine/Scene/World.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Image.h"
#include "engine/UI/MousePointer.h"

namespace Common {

// ---- its pages

int CarouselScrollRect::RecalculateLayout() {
    for (IAPShopItemBase* page : _pages) {
        if (_carouselIsOneTimePurchase) page->SetOneTimePurchase(true);
        if (!page->IsProductActive()) page->Owner().Destroy();
    }
    // A reference to a destroyed object equals null, so this takes out the pages destroyed above.
    std::erase_if(_pages, [](const auto& page) { return page == nullptr; });
    // Searched from the back: of two pages with that product the later one wins.
    for (int page = PageCount(); page-- > 0;) {
        if (!StartingProductID.empty() && _pages[size_t(page)]->ProductID == StartingProductID) return page;
    }
    // Four pages give page 1, the left one of the middle pair; an empty row gives -1 / 2, which is
    // cut to 0.
    return (PageCount() - 1) / 2;
}

SceneObject& CarouselScrollRect::PageObject(int page) const {
    return _pages[size_t(page)]->Owner();
}

int CarouselScrollRect::CurrentPage() const {
    const int count = std::max(PageCount(), 1);
    // Swipes back can make the slot negative, and with it the remainder: slot -1 of 3 pages gives
    // -1, then 2. The lower bound of 1 keeps an empty row from dividing by zero.
    return (_slot % count + count) % count;
}

void CarouselScrollRect::ResetCarousel() {
    _slot = RecalculateLayout();
    if (PageCount() == 0) return Owner().SetActive(false);
    _pageIndicatorsLayoutGroup->DestroyChildren();
    for (int page = 0; CanTurn() && page < PageCount(); page++)
        Instantiate(*_pageIndicatorTemplate, _pageIndicatorsLayoutGroup.Get());
    // A slide still under way aims at a slot of the old row, and OnFrame would carry the pages off
    // to it.
    _slide.Stop();
    PlacePages(-float(_slot) * PageWidth());
    ShowPageIndicators();
    ResumeAutoScroll();
    _viewedProducts.clear();
}

void CarouselScrollRect::ShowPageIndicators() {
    for (int page = 0; const SceneObject* dot : _pageIndicatorsLayoutGroup->Children())
        dot->GetComponent<Image>()->SetColor({1, 1, 1, page++ == CurrentPage() ? 1 : 0.5f});
}

bool CarouselScrollRect::WasOneTimeItemPurchased(const IAPShopItemBase& shopItem) const {
    // The carousel's own flag counts too, since templates in a queue have not been marked by
    // RecalculateLayout.
    if (!shopItem.OneTimePurchase() && !_carouselIsOneTimePurchase) return false;
    return Contains(_oneTimePurchases, shopItem.ProductID) ||
           ProgressionHandler::Instance()->GetOneTimePurchasesHashSet().contains(shopItem.ProductID);
}

// OnFrame calls this again and again for the page in front; IsFirstView lets one report per
// product through until the next reset.
void CarouselScrollRect::SendViewPromoAnalytic(int page) {
    const IAPShopItemBase& item = *_pages[size_t(page)];
    if (!IsFirstView(item.ProductID)) return;
    std::string source = _defaultViewPromoSource;
    if (_useSeasonPassViewPromoSource) {
        const auto passes = EventManager::Instance()->GetSeasonPassOrganizers(false, false);
        if (!passes.empty()) source = passes.front()->BaseEventData().AnalyticsID();
    }
    item.SendViewPromoAnalytic(source);
}

void CarouselScrollRect::ValidateCarouselItems() const {
    if (PageCount() < 2) {
        Log::Warning("[CarouselScrollRect] There are not enough pages for a carousel on " + Name() +
                     ", it should be disabled.");
    } else if (!CanTurn()) {
        Log::Warning("[CarouselScrollRect] There are 2 pages on the carousel " + Name() +
                     ", there must be at least 3 pages for it to function properly. Consider using "
                     "Create Duplicates For Two Page Layout");
    }
}

// ---- turning

float CarouselScrollRect::PageWidth() const {
    return Viewport()->GetRect()->Size().x;
}

float CarouselScrollRect::Offset() const {
    return content->GetRect()->AnchoredPosition().x;
}

// Moves each page by whole rounds until it is at most half a round from the view. With 3 pages of
// width 100 and offset -300, page 0 goes to 300 and so into view, page 1 to 400 on its right, and
// page 2 stays at 200 on its left.
void CarouselScrollRect::PlacePages(float offset) {
    PageSlide::SetX(*content, offset);
    const float width = PageWidth(), round = width * float(PageCount());
    for (int page = 0; page < PageCount(); page++) {
        const float first = width * float(page);
        PageSlide::SetX(PageObject(page), first - std::round((first + offset) / round) * round);
    }
}

// The slot may lie beyond the last page: from slot 2 to 3 of three pages the row slides one width
// onward to page 0, not back across page 1.
void CarouselScrollRect::SlideTo(int slot) {
    _slot = slot;
    _autoScrollTimer = 0;
    _slide.Begin(Offset(), -float(slot) * PageWidth());
    ShowPageIndicators();
}

void CarouselScrollRect::OnFrame() {
    if (!GetComponentInParent<Canvas>()->IsEnabled()) return;
    // An offer that has come by itself takes no taps until it was seen.
    constexpr float TimeToSee = 1;
    if (std::ranges::any_of(_pages, [](const auto& page) { return !page->IsProductActive(); })) {
        ResetCarousel(); // an offer is over
        // Set after the reset, which puts it back to 0 through ResumeAutoScroll.
        _timeToSee = TimeToSee;
        return;
    }
    SendViewPromoAnalytic(CurrentPage());
    // Taps wait until the row is at rest and the timer, which starts again with each turn, has
    // reached `_timeToSee`. After a swipe that is 0, so they count as soon as the slide ends.
    content->GetComponent<CanvasGroup>()->SetBlocksTouches(!_slide.IsMoving() &&
                                                           _autoScrollTimer >= _timeToSee);
    if (_slide.IsMoving()) return PlacePages(_slide.Advance());
    if (MousePointer::IsWithin(Owner())) return; // he is about to press it
    _autoScrollTimer += float(Clock::StepSeconds());
    if (!_doAutoSwipe || !CanTurn() || _autoScrollTimer < _timeToAutoScroll || !Input::Touches().empty())
        return;
    SlideTo(_slot + 1);
    _timeToSee = TimeToSee;
}

void CarouselScrollRect::ResumeAutoScroll() {
    _autoScrollTimer = _timeToSee = 0;
    _doAutoSwipe = true;
}

// Reaches only the pages that exist now, so call it once they are made; Initialize has its
// callback for this.
void CarouselScrollRect::PauseDuringPurchases(const std::function<void()>& onSuccess) {
    // The pages go with the carousel.
    for (IAPShopItemBase* page : _pages) {
        page->SetPurchaseAttemptCallback([this] { PauseAutoScroll(); });
        page->SetPurchaseFailedCallback([this] { ResumeAutoScroll(); });
        page->SetPurchaseDeferredCallback([this] { ResumeAutoScroll(); });
        page->SetPurchaseSuccessCallback([this, page, onSuccess] {
            ResumeAutoScroll();
            if (!page->Owner().ActiveSelf()) { // sold out: it leaves no gap
                // RecalculateLayout drops only pages whose product is not active, so the mark must
                // come before the reset.
                page->SetProductActive(false);
                ResetCarousel();
            }
            if (onSuccess) onSuccess();
        });
    }
}

void CarouselScrollRect::OnBeginDrag(PointerEvent& event) {
    if (event.pointer != PageSlide::SINGLE_TOUCH_POINTER_ID) return;
    _swipeWasHorizontal = CanTurn() && std::abs(event.delta.x) >= std::abs(event.delta.y);
    if (!_swipeWasHorizontal) return;
    // Otherwise OnFrame would go on placing the pages by the slide, against the finger.
    _slide.Stop();
    PauseAutoScroll();
}

void CarouselScrollRect::OnDrag(PointerEvent& event) {
    if (event.pointer != PageSlide::SINGLE_TOUCH_POINTER_ID || !_swipeWasHorizontal) return;
    _slide.NoteDrag(event.delta.x);
    PlacePages(Offset() + event.delta.x);
}

void CarouselScrollRect::OnEndDrag(PointerEvent& event) {
    if (event.pointer != PageSlide::SINGLE_TOUCH_POINTER_ID || !std::exchange(_swipeWasHorizontal, false))
        return;
    // The first argument is how far the row was pulled from its resting place: at slot 2, width
    // 100 and offset -230 it is -30.
    SlideTo(_slot + _slide.TurnAfter(Offset() + float(_slot) * PageWidth(), PageWidth()));
    ResumeAutoScroll();
}

// ---- from a queue

bool CarouselScrollRect_Instantiated::IsSoldOut(const IAPShopItemBase& item) const {
    const std::vector<IAPShopItem*> parts = item.ShopItems();
    // An item without parts is judged by itself, as all_of would call an empty list sold out.
    if (parts.empty()) return WasOneTimeItemPurchased(item);
    return std::all_of(parts.begin(), parts.end(),
                       [this](const auto* part) { return WasOneTimeItemPurchased(*part); });
}

// Products from SetOneTimePurchaseSource must be set before this, since they decide which
// templates become pages. A later call does nothing, and its callback is not called either.
void CarouselScrollRect_Instantiated::Initialize(const std::function<void()>& setPagePurchaseCallbacks) {
    if (std::exchange(_initialized, true)) return;
    for (const IAPShopItemBase* item : _pageQueue) {
        if (PageCount() >= _maxCarouselPages) break;
        // Skipped templates take no place: with a limit of 3 and the first of five sold out, the
        // second to fourth are shown.
        if (IsSoldOut(*item) || !item->IsProductActive()) continue;
        IAPShopItemBase* page = Instantiate(*item, content.Get());
        // A bundle bought in part still gets its page, with the bought parts hidden.
        for (IAPShopItem* part : page->ShopItems()) part->Owner().SetActive(!WasOneTimeItemPurchased(*part));
        page->SetIAPAnalytics(_analyticsItemType, _analyticsItemName, "", _analyticsSubsource);
        _pages.push_back(page);
    }
    if (setPagePurchaseCallbacks) setPagePurchaseCallbacks();
    ResetCarousel();
}

// Needs both references; ask IsWhole first.
void PromoLayout::Show(bool withPromo) const {
    UIRect& rect = *body->GetRect();
    rect.SetHeight(withPromo ? promoHeight : defaultHeight);
    rect.SetAnchoredPosition({rect.AnchoredPosition().x, withPromo ? yOffset : 0});
    carousel->Owner().SetActive(withPromo);
}

DESCRIBE(CarouselScrollRect) {
    Field<&Self::_pages>();
    Field<&Self::_slide>();
    Field<&Self::_timeToAutoScroll>();
    Field<&Self::_pageIndicatorTemplate>();
    Field<&Self::_pageIndicatorsLayoutGroup>();
    // Described under another name than the member's. No page is duplicated: it only lets CanTurn
    // accept two pages.
    Field<&Self::_turnsWithTwoPages>("_createDuplicatesForTwoPageLayout");
    Field<&Self::_carouselIsOneTimePurchase>();
    Field<&Self::_defaultViewPromoSource>();
    Field<&Self::_useSeasonPassViewPromoSource>();
    Field<&Self::StartingProductID>();
}

DESCRIBE(CarouselScrollRect_Instantiated) {
    Field<&Self::_pageQueue>();
    Field<&Self::_maxCarouselPages>();
    Field<&Self::_analyticsItemType>();
    Field<&Self::_analyticsItemName>();
    Field<&Self::_analyticsSubsource>();
}

DESCRIBE(PromoLayout) {
    Field<&Self::body>();
    Field<&Self::carousel>();
    Field<&Self::defaultHeight>();
    Field<&Self::promoHeight>();
    Field<&Self::yOffset>();
}

}
