/*
 * Turns the offers of one step into carousel pages and carries a purchase from the button press to
 * the moves. Initialize picks a template for each offer, drops those that can't be had, and lets
 * the new page fill itself in through Init. Each kind of page takes its payment its own way: an
 * advert, a currency or boosts, the store, or the season pass dialog. They all end in the action
 * from WhenPaid, which finds out only when it runs where the moves belong. Init has to come before
 * the other calls on a page, because price, balance and payment are read from the offer it stores.
 */
#include "match3/Continue/OfferItems.h"

#include "common/Adverts/AdsProviderBase.h"
#include "common/Analytics/AnalyticsManager.h"
#include "common/Events/Offers/EventPurchases.h"
#include "common/Events/Screens/EventDingDongs.h"
#include "common/Events/SeasonPass/SeasonPassEventOrganizer.h"
#include "common/Events/SeasonPass/SeasonPassSideDialogs.h"
#include "common/Progression/PaidMoves.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Purchases/IAPManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/UI/Image.h"
#include "engine/UI/Layout/GridLayout.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "match3/Continue/ContinueDialog_ConfigurableOffers.h"
#include "match3/EndGame/EndGameManager.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/GameMode/StatDescriptions.h"

namespace Match3 {

using Paid = OutOfMoves_ConfigurableOffer::CurrencyType;
using Dialog = ContinueDialog_ConfigurableOffers;

void OutOfMoves_ConfigurableOfferItem::OnCreated() {
    purchaseButton->click.Add(this, &OutOfMoves_ConfigurableOfferItem::OnPurchaseButton);
}

// Keeps its own copy of the offer, so the page does not depend on the queue it was built from. An
// empty discount text hides its tag. The price label may be missing here, and the price is cut to
// whole units by PriceOf, so 9.9 shows as 9.
void OutOfMoves_ConfigurableOfferItem::Init(const Offer& offer, Dialog& parentDialog, bool) {
    _offer = offer;
    parentDialog.PopulateAdditionalOffers(offer, *additional_offers_grid, *additional_offers_plus,
                                          {230, 160, 135});
    corner_discount_tag->SetActive(!offer.DiscountText_Corner.empty());
    corner_discount_text->SetText(offer.DiscountText_Corner);
    button_discount_tag->SetActive(!offer.DiscountText_Button.empty());
    button_discount_text->SetText(offer.DiscountText_Button);
    if (cost_text != nullptr) cost_text->SetText(Format("{0:N0}", PriceOf(offer)));
    moves_text->SetText("+" + std::to_string(offer.MovesOffered));
}

void OutOfMoves_ConfigurableOfferItem::SendViewPromoAnalytic() const {
    AnalyticsManager::Instance()->SendPromoEventSeen("mainGame", _offer.OfferId, "");
}

// However late the answer comes, the moves go to the open dialog, else to the level, else to the next one.
OutOfMoves_ConfigurableOfferItem::Action OutOfMoves_ConfigurableOfferItem::WhenPaid() const {
    // The offer is captured by value and the level as a Ref that is tested for null, so the action
    // can run after the page is gone. It must not capture the page itself.
    return [offer = _offer, level = Ref(GameModeMatch3::Instance())] {
        Dialog* dialog = level != nullptr ? World::Find<Dialog>() : nullptr;
        if (dialog != nullptr) return dialog->OfferPurchased(offer, true);
        // Moves go straight to a level only while it can still use them. Once it is won, has its
        // end game running or is gone, they are kept by PaidMoves instead.
        const bool isPlaying =
            level != nullptr && !level->DidPlayerWin() && EndGameManager::Instance() == nullptr;
        isPlaying ? level->AddMovesRemaining(offer.MovesOffered) : PaidMoves::Keep(offer.MovesOffered);
    };
}

// The page must sit below a carousel, as the result is dereferenced unchecked. Initialize sees to
// that by creating pages under the carousel's content.
CarouselScrollRect& OutOfMoves_ConfigurableOfferItem::Carousel() const {
    return *GetComponentInParent<CarouselScrollRect>();
}

// ---- an advert

void OutOfMoves_ConfigurableAdItem::OnFrame() {
    // Asked again each frame, because an advert can finish loading or be used up while the page is
    // open.
    purchaseButton->SetInteractable(AdsProviderBase::HasAdLoaded({}, false));
}

void OutOfMoves_ConfigurableAdItem::OnPurchaseButton() {
    // Both outcomes are prepared before the advert starts, so the callback holds no pointer to
    // this page. Only an advert reported as watched grants the moves; otherwise the notice is
    // shown.
    const Action grant = WhenPaid(),
                 tellOfNone = EventDingDongFactory::NoAdvertNotice(purchaseButton->Owner());
    const auto onClosed = [grant, tellOfNone](const std::string&, bool wasWatched) {
        wasWatched ? grant() : tellOfNone();
    };
    const AnalyticsManager& analytics = *AnalyticsManager::Instance();
    AdsProviderBase::ShowRewardedAd(onClosed, "gameplay", {}, analytics.GetAnalyticSceneName(),
                                    analytics.GetAnalyticNameFromType("continueAd"));
}

// ---- what the player owns

void OutOfMoves_ConfigurableCurrencyItem::Init(const Offer& offer, Dialog& parentDialog, bool showNonPayer) {
    // The base comes first, since it stores the offer that Balance and Pay read later.
    OutOfMoves_ConfigurableOfferItem::Init(offer, parentDialog, showNonPayer);
    const Sprite* tokens = ProgressionHandler::Instance()->GetTokensSprite();
    const Paid paid = offer.PurchaseType;
    // Whatever is not coins, cash or boosts counts as tokens here. The sprite the game supplies
    // for them wins, and the page's own one is the fallback.
    currency_icon->SetSprite(paid == Paid::COINS    ? coins_currency_sprite.Get()
                             : paid == Paid::CASH   ? cash_currency_sprite.Get()
                             : paid == Paid::BOOSTS ? boosts_currency_sprite.Get()
                             : tokens != nullptr    ? tokens
                                                    : tokens_currency_sprite.Get());
}

void OutOfMoves_ConfigurableCurrencyItem::OnFrame() {
    // Having exactly the price is enough: with a price of 900, a balance of 900 enables the button
    // and 899 does not.
    purchaseButton->SetInteractable(Balance() >= PriceOf(_offer));
}

// Anything but coins and cash ends up as CURRENCY_3, so boosts must be sorted out beforehand, as
// Balance and Pay both do.
static Common::CurrencyType CurrencyOf(Paid paid) {
    using enum Common::CurrencyType;
    return paid == Paid::COINS ? CURRENCY_1 : paid == Paid::CASH ? CURRENCY_2 : CURRENCY_3;
}

// Boosts are numbered from 1 but stored from 0, so the count of boost 1 is at index 0.
static std::vector<int> BoostCounts() {
    std::vector<int> counts;
    for (int number = 1; number <= StatDescriptions::NUM_TYPES_OF_BOOSTS; number++)
        counts.push_back(ProgressionHandler::Instance()->GetBoostCount(number));
    return counts;
}

int OutOfMoves_ConfigurableCurrencyItem::Balance() const {
    if (_offer.PurchaseType != Paid::BOOSTS)
        return ProgressionHandler::Instance()->GetCurrencyCount(CurrencyOf(_offer.PurchaseType));
    // The largest single count and not the sum, because Pay takes the whole price from one kind.
    // Counts of 2, 5 and 3 give a balance of 5, not 10.
    return std::ranges::max(BoostCounts());
}

void OutOfMoves_ConfigurableCurrencyItem::Pay(int price) {
    ProgressionHandler& player = *ProgressionHandler::Instance();
    if (_offer.PurchaseType != Paid::BOOSTS)
        return player.SpendCurrency(CurrencyOf(_offer.PurchaseType), price, "gameplay", "level_continue", "",
                                    0, "", "");
    // Of the kind of which he has most.
    const std::vector<int> counts = BoostCounts();
    // The first of equal counts is taken, and the 1 turns the index back into a boost number:
    // counts of 2, 5 and 5 give index 1 and so boost 2. This has to match Balance, which promises
    // that the largest kind covers the price.
    const int number = int(std::max_element(counts.begin(), counts.end()) - counts.begin()) + 1;
    player.UpdateBoost(number, -price, "gameplay", "level_continue", "", "");
}

void OutOfMoves_ConfigurableCurrencyItem::OnPurchaseButton() {
    // Checked again at the press, since the button's state is only as fresh as the last frame. The
    // price is taken before the moves are given.
    if (Balance() < PriceOf(_offer)) return;
    Pay(PriceOf(_offer));
    WhenPaid()();
}

// ---- the store

bool OutOfMoves_ConfigurableIAPItem::IsSeasonPassUpsell() const {
    return _offer.OfferId == CarouselScrollRect_ContinueOffers::SEASON_PASS_PROMO_OFFER_ID;
}

// The season pass page returns before the price is filled in, so it can do without a price label.
// A page for a store product needs one, because it is dereferenced here.
void OutOfMoves_ConfigurableIAPItem::Init(const Offer& offer, Dialog& parentDialog, bool showNonPayer) {
    OutOfMoves_ConfigurableOfferItem::Init(offer, parentDialog, showNonPayer);
    if (IsSeasonPassUpsell()) { // its own dialog names the price
        // Must follow the base Init, which has just filled the grid and may have shown it and the
        // plus.
        additional_offers_grid->Owner().SetActive(false);
        additional_offers_plus->SetActive(false);
        NonSpenderParent->SetActive(showNonPayer);
        SpenderParent->SetActive(!showNonPayer);
        return;
    }
    const IAPManager& store = *IAPManager::Instance();
    // A store that has not started knows no product at all.
    if (store.IsInitialized() && store.GetProduct(offer.OfferId) == nullptr)
        Log::Error("cant find configurable offer product");
    // Replaces the number that the base Init wrote from the offer's cost. A product that wasn't
    // found is only logged and still gets here.
    EventPurchases::ShowPrice(*cost_text, offer.OfferId);
}

void OutOfMoves_ConfigurableIAPItem::OnPurchaseButton() {
    if (IsSeasonPassUpsell()) return ShowPremiumPassDialog();
    IAPManager& store = *IAPManager::Instance();
    Carousel().PauseAutoScroll();
    // The store may answer after the dialog has closed, hence the Ref and its test before the
    // carousel is touched.
    const auto goOn = [self = Ref(this)] {
        if (self != nullptr) self->Carousel().ResumeAutoScroll();
    };
    store.SetIAPAnalytics("outOfMovesOffer", _offer.OfferId, "gameplay", "level_continue");
    store.PurchaseProduct(_offer.OfferId, WhenPaid(), goOn, goOn, nullptr, _offer.MovesOffered);
}

void OutOfMoves_ConfigurableIAPItem::ShowPremiumPassDialog() {
    const SeasonPassEventOrganizer* pass = SeasonPassEventOrganizer::First();
    PremiumPassUnlockDialog* dialog = PremiumPassUnlockDialog::Instance();
    // Without a running season pass or its dialog the press does nothing, and nothing is charged.
    if (pass == nullptr || dialog == nullptr) return;
    // The purchase is left to the pass's dialog. The moves are given by the same action as for
    // other pages, once the premium pass is activated.
    dialog->Offer(pass->EventID(), {.analyticsItemType = "seasonPass",
                                    .analyticsItemName = pass->EventData().VipPassProductID(),
                                    .analyticsSubsource = "outOfMoves",
                                    .showExtraMovesRibbon = true,
                                    .numExtraMoves = _offer.MovesOffered,
                                    .onActivatePremium = WhenPaid()});
}

// ---- the carousel

const OutOfMoves_ConfigurableOfferItem*
CarouselScrollRect_ContinueOffers::TemplateFor(const Offer& offer) const {
    // Null tells Initialize to leave the offer out: adverts that are switched off, or a season
    // pass that is not running or already premium. The season pass is itself an IAP offer told
    // apart by its id, so its test must come after the one for the purchase type.
    if (offer.PurchaseType == Paid::ADS)
        return AdsProviderBase::AdsAreEnabled() ? _adOfferTemplate.Get() : nullptr;
    if (offer.PurchaseType != Paid::IAP) return _currencyOfferTemplate;
    if (offer.OfferId != SEASON_PASS_PROMO_OFFER_ID) return _IAPOfferTemplate;
    const SeasonPassEventOrganizer* pass = SeasonPassEventOrganizer::First();
    if (pass == nullptr || pass->Progress().IsVipActive) return nullptr;
    return _SeasonPassPromoOfferTemplate;
}

void CarouselScrollRect_ContinueOffers::Initialize(const std::vector<Offer>& offerQueue, Dialog& parentDialog,
                                                   bool showNonPayer) {
    // The flag is set before the work, so a later call returns at once, even with other offers.
    if (std::exchange(_initialized, true)) return;
    for (const Offer& offer : offerQueue) {
        const OutOfMoves_ConfigurableOfferItem* blueprint = TemplateFor(offer);
        if (blueprint == nullptr) continue;
        // Skipped offers leave no gap, so a page number is an index into _offers and not into the
        // queue. If the second of three offers is dropped, page 1 shows the third.
        _offers.push_back(Instantiate(*blueprint, content.Get()));
        _offers.back()->Init(offer, parentDialog, showNonPayer);
    }
    // Only after the loop, as the carousel learns its pages from PageCount and PageObject, which
    // read _offers.
    ResetCarousel();
    parentDialog.SetOffersPurchaseCallbacks();
}

// The page must be a valid index into _offers. Whether it was seen before is asked by offer id,
// not by page number.
void CarouselScrollRect_ContinueOffers::SendViewPromoAnalytic(int page) {
    const OutOfMoves_ConfigurableOfferItem& item = *_offers[size_t(page)];
    if (IsFirstView(item.OfferId())) item.SendViewPromoAnalytic();
}

// The offer is not listed, because Init supplies it at run time.
DESCRIBE(OutOfMoves_ConfigurableOfferItem) {
    Field<&Self::purchaseButton>();
    Field<&Self::cost_text>();
    Field<&Self::moves_text>();
    Field<&Self::additional_offers_grid>();
    Field<&Self::additional_offers_plus>();
    Field<&Self::corner_discount_tag>();
    Field<&Self::corner_discount_text>();
    Field<&Self::button_discount_tag>();
    Field<&Self::button_discount_text>();
}

DESCRIBE(OutOfMoves_ConfigurableAdItem) {}

DESCRIBE(OutOfMoves_ConfigurableCurrencyItem) {
    Field<&Self::coins_currency_sprite>();
    Field<&Self::cash_currency_sprite>();
    Field<&Self::tokens_currency_sprite>();
    Field<&Self::boosts_currency_sprite>();
    Field<&Self::currency_icon>();
}

DESCRIBE(OutOfMoves_ConfigurableIAPItem) {
    Field<&Self::SpenderParent>();
    Field<&Self::NonSpenderParent>();
}

// Only the templates are described; the pages and the flag come from Initialize.
DESCRIBE(CarouselScrollRect_ContinueOffers) {
    Field<&Self::_currencyOfferTemplate>();
    Field<&Self::_IAPOfferTemplate>();
    Field<&Self::_adOfferTemplate>();
    Field<&Self::_SeasonPassPromoOfferTemplate>();
}

}
