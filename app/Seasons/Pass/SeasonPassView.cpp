/*
 * Runs the pass page: its track, the bonus chest, the balances and the window that sells the
 * premium pass. The page is shown and hidden through its canvas, and opening it refreshes the
 * content. Claims, changes of the premium pass and new points cause a refresh too, which fills the
 * track again and picks the step to scroll to. What depends on the sale is checked in each frame
 * instead. Reward views and the chest ask this page where a claimed reward should fly.
 */
#include "app/Seasons/Pass/SeasonPassView.h"

#include "app/Seasons/Pass/SeasonPassPictures.h"
#include "app/Seasons/Pass/SeasonPassPurchase.h"
#include "app/Seasons/Pass/SeasonPassTrack.h"
#include "app/Widgets/CashHUDView.h"
#include "common/Hud/CurrencyHUDViews.h"
#include "common/Widgets/ScrollTargets.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/UI/Widgets/ScrollView.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Seasons/SeasonPassProgressService.h"
#include "player/Seasons/SeasonProgressService.h"

namespace Snorb {

void SeasonPassView::OnFrame() {
    const bool isForSale = SeasonProgressService::IsPassForSale();
    const bool isVip = _inventoryService->IsSeasonPassVipActive();
    // This part runs for a hidden page as well, so the button, the indicator and the purchase
    // window are right when it opens.
    _purchaseVipButton->SetActive(isForSale);
    _activeVipIndicator->SetActive(isVip);
    if (!isForSale && !isVip) CloseSeasonPassPurchaseModal(); // else it says thank you
    // The balances matter only while they can be seen.
    if (!IsVisible()) return;
    _coins->SetCoinsText();
    _cash->SetCashText();
}

void SeasonPassView::OnStarted() {
    // Each of these can change a step's status, a lock or the points, and the views keep showing
    // the old state until they are set again.
    RefreshOn(SeasonPassService::OnRewardClaimed());
    RefreshOn(SeasonPassService::OnSeasonPassVipPurchased());
    RefreshOn(SeasonPassService::OnSeasonPassVipExpired());
    RefreshOn(InventoryService::OnSeasonPassCurrencyChanged());
    SeasonView::OnStarted();
}

// Empty when there is no current season.
std::string SeasonPassView::SeasonPassId() const {
    const auto season = _seasonProgressService->Current();
    return season != nullptr ? ToText(season->Index()) : "";
}

// ---- coming and going

Canvas& SeasonPassView::SeasonPassCanvas() const {
    return *GetComponentInParent<Canvas>();
}

bool SeasonPassView::IsVisible() const {
    return SeasonPassCanvas().IsEnabled();
}

void SeasonPassView::ShowSeasonPass() {
    OpenSeasonPass();
    // Comes after OpenSeasonPass because the refresh chooses the target. It is null when the track
    // has no steps, and the scroll position then stays as it was.
    if (_scrollTarget != nullptr) ScrollTargets::JumpTo(*_scrollView, *_scrollTarget);
}

void SeasonPassView::OpenSeasonPass() {
    SeasonPassCanvas().SetEnabled(true);
    Refresh();
}

void SeasonPassView::CloseSeasonPass() {
    // The purchase window is closed along with the page, so it doesn't stand open at the next
    // visit.
    CloseSeasonPassPurchaseModal();
    SeasonPassCanvas().SetEnabled(false);
}

// ---- the track

void SeasonPassView::ShowSeason(const Season& season) {
    // The steps go first: the chest shares their container and is then moved below them.
    PopulateSeasonPassRewards(season.Index());
    if (_showBonusChest) ShowBonusChest(season.Index());
    _pictures->ShowCharacters(season.Index(), _headerCharacterImages);
    _pointsText->SetText(ToText(_inventoryService->SeasonPassCurrency(), "N0"));
}

void SeasonPassView::PopulateSeasonPassRewards(int seasonId) {
    const auto& steps = _resourceService->GetSeasonPassRewards(seasonId, SeasonPassRewardType::Free);
    Log::Info(
        Format("Populate season pass rewards for season {0} with {1} rewards", seasonId, int(steps.size())));
    // The filling below takes a step only while this is null, so the choice of an earlier refresh
    // has to go.
    _scrollTarget = nullptr;
    _steps.Fill(*_rewardGroupTemplate, *_rewardContainer, steps,
                [&](SeasonRewardGroup& group, const SeasonRewardDescription& step) {
                    // Compares addresses, not contents. This works as long as Fill passes the
                    // elements of this very list and not copies.
                    const bool isLast = &step == &steps.back();
                    const SeasonPassRewardStatus status =
                        group.SetProgress(*_seasonPassService, seasonId, step.Id, isLast,
                                          _inventoryService->IsSeasonPassVipActive(), _showBonusChest);
                    const bool isOpen = status == SeasonPassRewardStatus::Unlocked ||
                                        status == SeasonPassRewardStatus::Claimable;
                    // The first step that is unlocked or has a reward waiting wins. If steps 0 and
                    // 1 are claimed and step 2 is claimable, it is step 2; if all are claimed, it
                    // is the last.
                    if (_scrollTarget == nullptr && (isLast || isOpen)) _scrollTarget = &group.Owner();
                });
}

void SeasonPassView::ShowBonusChest(int seasonId) {
    // Created once and used again by later refreshes.
    if (_bonusChest == nullptr) _bonusChest = Instantiate(*_bonusChestTemplate, _rewardContainer);
    // Steps added by this refresh could otherwise end up below the chest.
    _bonusChest->Owner().SetAsLastSibling();
    // Only points past the whole track count for the chest. With 1250 points and a track of 1000
    // it gets 250; with 900 the difference is -100 and becomes 0.
    const int beyond = _inventoryService->SeasonPassCurrency() -
                       _seasonPassProgressService->GetTotalSeasonPassCurrencyRequired(seasonId);
    // Initialized at each refresh, so status, points and the season in the callback stay current.
    _bonusChest->Initialize(
        _seasonPassProgressService->HasCompletedLastMilestone(seasonId),
        _inventoryService->IsSeasonPassVipActive(), std::max(beyond, 0), [this, seasonId] {
            // The targets and the chest's position are read at the time of the claim, not when the
            // callback is made.
            _seasonPassService->ClaimBonusChest(
                seasonId, [this](const EventRewardParameter& reward) { return TargetOf(reward); },
                _bonusChest->Owner().Position());
        });
}

// Coins and cash fly to the icons of their displays, season tokens to a place of their own, and
// the rest to the common target.
SceneObject* SeasonPassView::TargetOf(const EventRewardParameter& reward) const {
    if (reward.EventReward == EventRewardType::Coins) return _coins->Owner().FindChild("Icon");
    if (reward.EventReward == EventRewardType::GreenCash) return _cash->Owner().FindChild("Icon");
    return reward.CustomReward == "SeasonToken" ? _tokenTarget : _rewardTarget;
}

// ---- the premium pass

void SeasonPassView::OpenSeasonPassPurchaseModal() {
    if (!SeasonProgressService::IsPassForSale())
        return Log::Info("Skipped opening season pass purchase modal, it is not for sale");
    // An early return here keeps a second click from reporting another view of the offer.
    if (_purchaseModal->ActiveSelf())
        return Log::Info("Skipped opening season pass purchase modal, already open");
    _purchaseModal->SetActive(true);
    AnalyticsEventService::SendViewPromoEvent("mainGame", SeasonPassService::SeasonPassProductId());
}

void SeasonPassView::PurchaseSeasonPassVip() {
    // The last argument tells the store's analytics that the purchase began on this page; the
    // promo view passes "feed".
    SeasonPassPurchase::Start(*_purchaseButton, "seasonPass");
}

// What the page works out while running, such as _scrollTarget and _bonusChest, is not described
// here.
DESCRIBE(SeasonPassView) {
    Inject(&Self::_inventoryService, &Self::_resourceService, &Self::_seasonPassService,
           &Self::_seasonPassProgressService, &Self::_pictures);
    Field<&Self::_rewardContainer>("rewardContainer");
    Field<&Self::_rewardTarget>("rewardTarget");
    Field<&Self::_tokenTarget>("tokenTarget");
    Field<&Self::_coins>("coins");
    Field<&Self::_cash>("cash");
    Field<&Self::_purchaseVipButton>("purchaseVipButton");
    Field<&Self::_activeVipIndicator>("activeVipIndicator");
    Field<&Self::_purchaseModal>("purchaseModal");
    Field<&Self::_purchaseButton>("purchaseButton");
    Field<&Self::_pointsText>("pointsText");
    Field<&Self::_headerCharacterImages>("headerCharacterImages");
    Field<&Self::_scrollView>("scrollView");
    Field<&Self::_rewardGroupTemplate>("rewardGroupTemplate");
    Field<&Self::_bonusChestTemplate>("bonusChestTemplate");
    Field<&Self::_showBonusChest>("showBonusChest");
    Operation<&Self::CloseSeasonPass>();
    Operation<&Self::OpenSeasonPassPurchaseModal>();
    Operation<&Self::CloseSeasonPassPurchaseModal>();
    Operation<&Self::PurchaseSeasonPassVip>();
}

}
