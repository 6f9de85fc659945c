/*
 * Reads the promotions from the remote configuration into one shared list, and keeps which of them
 * the player was shown, has started and has bought. InitializePromoConfigs fills the list after
 * consent and then has the store products made from it, an order that must stay. A store purchase
 * arrives through an event at PayOrder, other purchases at PurchasePromo, and both end in Pay,
 * which gives the rewards, marks the promotion and saves. A save that arrives from elsewhere
 * replaces the player's part and raises the same event as a fresh read.
 */
#include "player/Shop/PromoService.h"

#include "common/Adverts/AdsProviderBase.h"
#include "common/RemoteConfig/Mistakes.h"
#include "common/RemoteConfig/RemoteRecord.h"
#include "common/Time/Waits.h"
#include "common/Values/Kept.h"
#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"
#include "player/Consent/DataCollectionManager.h"
#include "player/Rewards/PKXGiveReward.h"
#include "player/Rewards/RewardFlights.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Shop/PKXIAPManager.h"

namespace Snorb {

namespace {

const Kept<std::set<std::string>> Purchased{"PurchasedPromos", MergeRule::Joined}, Shown{"ShownPromos"};
const Kept<std::map<std::string, DateTime>> Started{"StartedPromos", MergeRule::Joined};

// Belongs to no single PromoService, so the list can be read before one exists for the player.
struct Remote {
    PromoServiceState state = PromoServiceState::None;
    std::vector<PromoConfigScriptableData> promos;
    Event<> onRead;
};
AppStatic<Remote> remote;

const RemoteRecord<PromoConfigScriptableData> promotions{"*Promo*"};

// Who pays for a promotion gets all that it shows, and who buys the shop's coins gets those.
const RemoteCheck<PromoConfigScriptableData> promotion{
    [](const PromoConfigScriptableData& promo) -> std::string {
        if (promo.PromoID.empty()) return "_promoID: expected the promotion's id";
        // An empty text means no mistake. A promotion that is switched off needs only its id, so
        // the rest may still be unfinished.
        if (!promo.Enabled) return "";
        if (promo.PromoRewards.empty() || !PKXGiveReward::CanGiveAll(promo.PromoRewards))
            return "_promoRewards: expected rewards that the game has";
        // A text that can't be read becomes zero, so this refuses it together with a true zero. No
        // text at all is allowed and means no time limit.
        if (!promo.ExpireDurationText.empty() && promo.ExpireDuration() <= TimeSpan::Zero())
            return Format("_expireDuration: expected days:hours:minutes:seconds, found \"{0}\"",
                          promo.ExpireDurationText);
        if (promo.HardCurrencyPurchasable && promo.HardCurrencyPrice < 1)
            return "_hardCurrencyPrice: expected 1 or more";
        const ProductDefinition* product = IAPManager::InCatalog(promo.ProductID);
        // The product must pay out exactly this promotion's id, or the buyer would get something
        // else. Only a promotion sold for coins may do without a product, and then its product id
        // must be empty: a price of 50 and no product passes.
        const bool isItsOwn = product != nullptr && std::ranges::count(product->payouts, promo.PromoID,
                                                                       &PayoutDefinition::subtype) > 0;
        if (!isItsOwn && !(promo.HardCurrencyPurchasable && promo.ProductID.empty()))
            return Format("_productID: expected a product that is sold as {0}, found \"{1}\"", promo.PromoID,
                          promo.ProductID);
        return Mistakes::InText("_promoTitleText", promo.TitleText);
    }};

}

// ---- a promotion

PromoConfigScriptableData::PromoConfigScriptableData()
    : CampaignWindow{ToText(Clock::UtcNow(), DateTimeFormat),
                     ToText(Clock::UtcNow().AddDays(1), DateTimeFormat)} {}

TimeSpan PromoConfigScriptableData::ExpireDuration() const {
    // The parts are days, hours, minutes and seconds: \"01:12:00:00\" lasts 36 hours. Zero stands
    // for empty or unreadable text.
    return TimeSpan::Parse(ExpireDurationText, R"(dd\:hh\:mm\:ss)").value_or(TimeSpan::Zero());
}

bool PromoConfigScriptableData::CanBeShown() const {
    if (!Enabled || (DisabledOffline && !DataCollectionManager::IsDataCollectionEnabled())) return false;
    // Any purchase ends the advert breaks: nobody pays for that again.
    if (PromoID == PromoService::NoAdsOfferId && !AdsProviderBase::AdbreaksAreEnabled()) return false;
    // A timed promotion goes by its window alone and ignores the level; any other goes by the
    // level alone and ignores the window.
    return Timed ? IsOpen() : PKXProgressionHandler::Instance()->Match3LevelsCompleted() >= LevelUnlock;
}

// ---- those of the remote configuration

void PromoService::Initialize() {
    Log::Info("[PromoConfigs]: Try to get promo configs from remote...");
    // Replaces the whole list, so pointers that GetPromoConfig gave into the old one must not be
    // used afterwards.
    remote->promos = promotions.All();
    remote->state =
        remote->promos.empty() ? PromoServiceState::UnInitialized : PromoServiceState::Initialized;
    // Listeners hear nothing of an empty list, and the state set above keeps the store from adding
    // products.
    if (remote->promos.empty()) return Log::Error("No promos in remote config!");

    for (const PromoConfigScriptableData& promo : remote->promos) {
        Log::Info("Promo found on remote: " + promo.PromoID);
        for (const EventRewardParameter& reward : promo.PromoRewards)
            Log::Info(Format("Promo ({0}) reward: {1} {2}", promo.PromoID, reward.EventReward,
                             reward.RewardQuantity));
    }
    // Raised last, so that listeners find both the state and the list up to date.
    remote->onRead();
}

PromoServiceState PromoService::State() {
    return remote->state;
}

const std::vector<PromoConfigScriptableData>& PromoService::RemotePromoRegistry() {
    return remote->promos;
}

Event<>& PromoService::OnPromoRemoteConfigRead() {
    return remote->onRead;
}

Task<InitializationModule::Result> InitializePromoConfigs::InitializeInternal() {
    // Without consent the module still reports itself as initialized, but the promotions are left
    // unread.
    if (!co_await DataCollectionManager::WaitForConsent("InitializePromoConfigs", "promo configs"))
        co_return Result::Initialized;
    PromoService::Initialize();
    if (PKXIAPManager* purchases = As<PKXIAPManager>(IAPManager::Instance()))
        purchases->InitializeProductsFromRemote();
    co_return Result::Initialized;
}

// ---- the player's

PromoService::PromoService(const PromoRegistry& localPromoRegistry)
    : _localPromoRegistry(localPromoRegistry),
      _purchaseListener(PKXIAPManager::OnPromoPurchased().Add([this](std::string id) { PayOrder(id); })) {
    LoadSave();
    FollowsPlayer::Arrived().Add(this, &PromoService::OnSaveArrived);
}

void PromoService::LoadSave() {
    _startedPromos = Started.Get();
    _purchasedPromos = Purchased.Get();
    _shownPromos = Shown.Get();
}

// What was bought or has ended on another computer is no longer offered here.
void PromoService::OnSaveArrived() {
    // Nothing in memory is lost by this, because each change to the three collections is saved at
    // once.
    LoadSave();
    remote->onRead();
}

// Both listeners refer to this object, so they must be removed before it is destroyed.
void PromoService::Dispose() {
    PKXIAPManager::OnPromoPurchased().Remove(_purchaseListener);
    FollowsPlayer::Arrived().Remove(this, &PromoService::OnSaveArrived);
}

const PromoConfigScriptableData* PromoService::GetPromoConfig(Text id) const {
    if (id.empty()) return nullptr;
    // The remote list is searched first, so its promotion wins over a local one with the same id.
    for (const auto* promos : {&RemotePromoRegistry(), &_localPromoRegistry.Promos}) {
        const auto found = std::ranges::find(*promos, id, &PromoConfigScriptableData::PromoID);
        if (found != promos->end()) return &*found;
    }
    return nullptr;
}

void PromoService::PromoShown(std::string id) {
    _shownPromos.insert(std::move(id));
    Save();
}

DateTime PromoService::GetPromoStartTime(const std::string& id) {
    if (!_startedPromos.contains(id)) Log::Info("No promo start time");
    // Asking for the time also starts a promotion that has not begun, so the entry read next is
    // sure to exist.
    PromoStarted(id);
    return _startedPromos[id];
}

bool PromoService::IsOver(const PromoConfigScriptableData& promo) {
    const TimeSpan length = promo.ExpireDuration();
    // Without a length a promotion is never over, and the start time is not even asked for. With
    // one, the first question starts the clock: 36 hours from Monday 00:00 end on Tuesday at
    // 12:00.
    return length > TimeSpan::Zero() && !Waits::GoesOnSince(GetPromoStartTime(promo.PromoID), length);
}

void PromoService::PromoStarted(const std::string& id) {
    const auto start = _startedPromos.find(id);
    // A start that has passed is kept, so showing a promotion again does not prolong it. One that
    // lies ahead, as after the clock was set back, is replaced by the present time.
    if (start != _startedPromos.end() && !Waits::IsAhead(start->second)) return;
    _startedPromos[id] = Clock::UtcNow();
    Save();
}

void PromoService::PayOrder(const std::string& id) {
    // An order's own rewards are paid even if the promotion has since changed or gone. No currency
    // event is asked for, as PKXIAPManager reports the payouts of store purchases.
    if (const auto order = IAPManager::TakeOrder(id)) return Pay(id, *order, {}, {}, false);
    PurchasePromo(id);
}

void PromoService::PurchasePromo(const std::string& id, Text source, Text subsource,
                                 bool sendCurrencyAnalytics, std::optional<Vector3> from) {
    const PromoConfigScriptableData* promo = GetPromoConfig(id);
    // An unknown id pays nothing and is not marked as bought.
    if (promo == nullptr)
        return Log::Error("Could not process promo payouts because no promo with " + id + " was found.");
    Pay(id, promo->PromoRewards, source, subsource, sendCurrencyAnalytics, from);
}

void PromoService::Pay(const std::string& id, const Rewards& rewards, Text source, Text subsource,
                       bool sendCurrencyAnalytics, std::optional<Vector3> from) {
    for (const EventRewardParameter& reward : rewards) {
        PKXGiveReward::Give(reward, source, subsource, sendCurrencyAnalytics);
        // The flight is only for show: the reward has been given by then, whether or not there is
        // anything to fly it.
        if (auto* flights = RewardFlights::Instance()) flights->Fly(reward, from);
    }
    // A promotion bought twice pays twice but stands in the set once. The save follows before
    // returning, as OnPromoPurchased expects of its listeners.
    _purchasedPromos.insert(id);
    Save();
}

void PromoService::Save() const {
    Purchased.Set(_purchasedPromos);
    // An empty collection is not written, so emptying one in memory would leave the stored one as
    // it was.
    if (!_startedPromos.empty()) Started.Set(_startedPromos);
    if (!_shownPromos.empty()) Shown.Set(_shownPromos);
}

// The check above repeats some of these keys in its messages, so a key renamed here must be
// renamed there too.
DESCRIBE(PromoConfigScriptableData) {
    Field<&Self::PromoID>("_promoID");
    Field<&Self::Enabled>("_enabled");
    Field<&Self::ProductID>("_productID");
    Field<&Self::StoreProductType>("_storeProductType");
    Field<&Self::TitleText>("_promoTitleText");
    Field<&Self::Timed>("_timed");
    Field<&Self::ExpireDurationText>("_expireDuration");
    Field<&Self::PromoRewards>("_promoRewards");
    Field<&Self::DisabledOffline>("_disabledOffline");
    Field<&Self::CtaButtonName>("_ctaButtonName");
    Field<&Self::LevelUnlock>("_levelUnlock");
    Field<&Self::ForceShowAmount>("_forceShowAmount");
    Field<&Self::AnalyticsItemType>("_analyticsItemType");
    Field<&Self::AnalyticsItemName>("_analyticsItemName");
    Field<&Self::AnalyticsSubsource>("_analyticsSubsource");
    Field<&Self::HardCurrencyPurchasable>("_hardCurrencyPurchasable");
    Field<&Self::HardCurrencyPrice>("_hardCurrencyPrice");
}

DESCRIBE(PromoRegistry) {
    Field<&Self::Promos>("_promos");
}

DESCRIBE(InitializePromoConfigs) {}

}
