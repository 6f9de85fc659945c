/*
 * Pays out the season pass and opens its premium track. A claim is first recorded by
 * SeasonPassProgressService, then announced, then paid through PKXGiveReward. Payments for premium
 * are kept apart from the seasons they have opened, so a payment that cannot be used now waits
 * until OpenPaidSeason finds a season for it. Changes of the points and reads of the remote
 * configuration arrive as events and lead to analytics. The events outlive the service, so Dispose
 * must run before it goes away.
 */
#include "player/Seasons/SeasonPassService.h"

#include "common/Cloud/Receipt.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "common/RemoteConfig/RemoteRecord.h"
#include "common/Values/Kept.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Digest.h"
#include "engine/Time/Clock.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Features/FeatureFlags.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Rewards/PKXGiveReward.h"
#include "player/Rewards/RewardFlights.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/SeasonPassABTestData.h"
#include "player/Seasons/SeasonPassProgressService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "player/Shop/PKXIAPManager.h"

namespace Snorb {

namespace {

constexpr const char* Source = "seasonPassReward";

// All payments for a pass, and the starts of the seasons that they have opened.
const Kept<std::set<std::string>> Payments{"SeasonPassPayments", MergeRule::Joined};
// Neither set shrinks here. The payments left to use are the size of the first less the size of
// this one.
const Kept<std::set<std::string>> SeasonsOpened{"SeasonPassesOpened", MergeRule::Joined};

// An earlier game writes the season that it has opened before each payment, with a "+" where the pass waits.
std::set<std::string> SeasonsOpenedBefore() {
    std::set<std::string> seasons;
    for (const std::string& payment : Payments.Get()) {
        const size_t end = payment.find(' ');
        // "500 abc" gives season "500". "500+ abc" is passed over because its pass still waits,
        // and so is a payment without a space, which names no season.
        if (end != payment.npos && payment[end - 1] != '+') seasons.insert(payment.substr(0, end));
    }
    return seasons;
}

void AddPayment(const std::string& payment) {
    // The set is read, extended and written back whole. A text that is already there adds nothing,
    // so each real payment needs a text of its own.
    std::set<std::string> payments = Payments.Get();
    payments.insert(payment);
    Payments.Set(payments);
}

std::string PassId() {
    return AnalyticsEventService::GetAnalyticsCurrentSeasonId();
}

// Only a product that pays out the pass.
std::string ReadProduct(const Json& json, const RemoteRecordBase::Unknown&) {
    const ProductDefinition* product = IAPManager::InCatalog(json.AsText());
    // An unknown product, or one that pays out something else, is refused: selling it as the pass
    // would take money without opening the premium track.
    if (product == nullptr || std::ranges::count(product->payouts, PKXIAPManager::PayoutSubtypeSeasonPass,
                                                 &PayoutDefinition::subtype) == 0)
        throw JsonError(Format("\"{0}\" is no product that is sold as the season's pass", json.AsText()));
    return product->id;
}

const RemoteRecord<std::string> passProduct{SeasonPassService::RemoteConfigProductKey, &ReadProduct};
const RemoteRecord<SeasonPassABTestData> passTest{SeasonPassService::RemoteConfigABTestKey};

}

SeasonPassService::SeasonPassService(InventoryService& inventory, ResourceService& resources,
                                     SeasonPassProgressService& progress)
    : _inventory(inventory), _resources(resources), _progress(progress) {
    // These events hold a pointer to this service. Each handler added here has its counterpart in
    // Dispose, and a new one needs one too.
    InventoryService::OnSeasonPassCurrencyChanged().Add(this, &SeasonPassService::OnPointsChanged);
    SeasonProgressService::OnSeasonRemoteConfigRead().Add(this, &SeasonPassService::ReportABTest);
    PKXIAPManager::OnSeasonPassVipIAPPurchased().Add(this, &SeasonPassService::TakePayment);
}

void SeasonPassService::Dispose() {
    PKXIAPManager::OnSeasonPassVipIAPPurchased().Remove(this, &SeasonPassService::TakePayment);
    InventoryService::OnSeasonPassCurrencyChanged().Remove(this, &SeasonPassService::OnPointsChanged);
    SeasonProgressService::OnSeasonRemoteConfigRead().Remove(this, &SeasonPassService::ReportABTest);
}

std::string SeasonPassService::SeasonPassProductId() {
    // With the flag off, the remote configuration is not asked at all.
    if (!FeatureFlags::PromoABTesting) return SeasonPassProductIdDefault;
    return passProduct.Find().value_or(SeasonPassProductIdDefault);
}

int SeasonPassService::Currency() const {
    return _inventory.SeasonPassCurrency();
}

std::string SeasonPassService::GetSeasonChaseCharacterName(int seasonId) const {
    for (const std::string& name : _resources.GetSeasonPrizePool(seasonId, true, false)) {
        // The first premium prize in the pool's order wins; without one the name is empty. Every
        // name in the pool must belong to a character, since the result is used at once.
        if (_resources.GetCharacter(name)->IsVipPrize()) return name;
    }
    return {};
}

const SeasonRewardDescription* SeasonPassService::GetReward(int seasonId, Track rewardType,
                                                            int rewardId) const {
    return _resources.GetSeasonPassReward(seasonId, rewardType, rewardId);
}

bool SeasonPassService::CanAffordReward(int seasonId, Track rewardType, int rewardId,
                                        bool isVipActive) const {
    return _progress.CanAffordReward(seasonId, rewardType, rewardId, isVipActive);
}

SeasonPassRewardStatus SeasonPassService::GetStatus(int seasonId, Track rewardType, int rewardId) const {
    using enum SeasonPassRewardStatus;
    // Asked first, because a claimed step would otherwise pass the tests below as claimable.
    if (_progress.IsRewardClaimed(seasonId, rewardType, rewardId)) return Claimed;
    const SeasonRewardDescription* next = _progress.LatestAffordableSeasonPrize(seasonId, rewardType);
    // With steps at 0, 10, 30 and 60 and 15 points, step 2 is being worked toward: step 1 is
    // Claimable, step 2 Unlocked and step 3 Locked. On the premium track without premium the walk
    // ends at step 1, so the later steps are Locked however many points there are.
    if (next == nullptr || next->Id < rewardId) return Locked;
    return rewardId == 0 ||
                   CanAffordReward(seasonId, rewardType, rewardId, _inventory.IsSeasonPassVipActive())
               ? Claimable
               : Unlocked;
}

// ---- claims

const ChestRewardData* SeasonPassService::ChestOf(int seasonId, const SeasonRewardDescription& reward) const {
    // Null means either no chest reward or a chest that was not found. ClaimReward tells the two
    // apart by asking IsChestReward again.
    if (!reward.IsChestReward()) return nullptr;
    return _resources.GetSeasonPassChestRewards(
        seasonId, EventRewardParameterExtensions::CleanCustomId(reward.EventRewardParameter));
}

bool SeasonPassService::ClaimReward(int seasonId, Track rewardType, int rewardId) {
    if (!IsRewardClaimable(seasonId, rewardType, rewardId)) {
        Log::Warning(Format("Failed to claim reward: {0} {1}", rewardType, rewardId));
        return false;
    }
    const std::string step = Format("{0} at index {1}", rewardType, rewardId);
    const SeasonRewardDescription& description = *GetReward(seasonId, rewardType, rewardId);
    // The chest is looked up before the claim is recorded. The other way round, a missing chest
    // would leave the step claimed and unpaid.
    const ChestRewardData* chest = ChestOf(seasonId, description);
    if (description.IsChestReward() && chest == nullptr) {
        Log::Error(Format("Failed to claim reward: {0} | Chest data not found for rewardId: {1}", step,
                          description.EventRewardParameter.CustomReward));
        return false;
    }
    // From here on the step counts as claimed, so a second call is turned away before it can pay
    // again.
    if (!_progress.ClaimReward(seasonId, rewardType, rewardId)) {
        Log::Warning("Failed to claim reward: " + step);
        return false;
    }
    // The same theme comes again.
    const Receipt receipt(Format("{0}-{1}",
                                 InventoryService::SeasonPassRewardKey(seasonId, rewardType, rewardId),
                                 _inventory.SeasonStart()));
    // Listeners hear of the claim before it is paid. The receipt above stays in scope until the
    // method returns, so it spans both; its key holds the season's start, which tells two runs of
    // one theme apart.
    OnRewardClaimed()({&description, chest});
    Pay(seasonId, rewardType, description, chest);
    return true;
}

void SeasonPassService::Pay(int seasonId, Track rewardType, const SeasonRewardDescription& description,
                            const ChestRewardData* chest) {
    const EventRewardParameter& reward = description.EventRewardParameter;
    const std::string step = Format("{0} at index {1}", rewardType, description.Id);
    // A chest is paid item by item, and the currency event below is not sent for it.
    if (chest != nullptr) return PayChest(*chest, step);
    Log::Info(Format("Claimed reward: {0} | {1} x {2}", step, reward.EventReward, reward.RewardQuantity));
    PKXGiveReward::Give(reward, Source, PassId(), false);
    // Backgrounds, stickers and characters are unlocked, not added to a balance, so they are left
    // out of the currency event.
    if (!description.IsUnlockReward()) SendCurrencyEvent(seasonId, description, rewardType, description.Id);
}

// A chest has two lists of rewards of different types, and both are paid in full.
void SeasonPassService::PayChest(const ChestRewardData& chest, const std::string& step) {
    for (const PKXReward& reward : chest.Rewards) {
        Log::Info(
            Format("Claimed reward from chest: {0} | {1} x {2}", step, reward.RewardType, reward.Amount));
        PKXGiveReward::Give(reward.RewardType, reward.Amount, Source, PassId(), false, reward.CustomReward);
    }
    for (const EventRewardParameter& reward : chest.EventRewardParameters) {
        Log::Info(Format("Claimed reward from chest: {0} | {1} {2} x {3}", step, reward.EventReward,
                         reward.CustomReward, reward.RewardQuantity));
        PKXGiveReward::Give(reward, Source, PassId(), false);
    }
}

void SeasonPassService::ClaimAllUnclaimedRewards(int seasonId) {
    int claimed = 0;
    // Walks the free track but claims on both, which works because the tracks have the same ids.
    // IsRewardClaimable is asked first so that steps out of reach do not fill the log with
    // warnings.
    for (const SeasonRewardDescription& step : _resources.GetSeasonPassRewards(seasonId, Track::Free)) {
        for (const Track track : {Track::Free, Track::Vip})
            claimed += IsRewardClaimable(seasonId, track, step.Id) && ClaimReward(seasonId, track, step.Id);
    }
    if (_inventory.IsSeasonPassVipActive()) {
        // The number of chests is taken once, before the loop: each claim spends points, so asking
        // again on each round would count the spending twice and stop early.
        for (int chests = _progress.GetBonusChestCount(seasonId); chests > 0; chests--)
            ClaimBonusChest(seasonId);
    }
    Log::Info(Format("Claimed {0} unclaimed season pass rewards!", claimed));
    // The chests have spent only points beyond the last step, so the step reached is still the
    // same. Steps count from 0 inside and from 1 in analytics.
    AnalyticsEventService::SendSeasonContentSummaryEvent(
        PassId(), _progress.LatestAffordableSeasonPrizeIndex(seasonId) + 1);
}

void SeasonPassService::ClaimBonusChest(
    int seasonId, const std::function<SceneObject*(const EventRewardParameter&)>& targetOf,
    std::optional<Vector3> position) {
    if (!_inventory.IsSeasonPassVipActive()) return;
    // The key holds the bonus index, which rises only after the payment below, so each chest of a
    // season gets a receipt of its own.
    const Receipt receipt(
        Format("SeasonBonusChest-{0}-{1}", _inventory.SeasonStart(), _inventory.SeasonPassBonusIndex()));
    // The points go first. If they do not suffice, nothing is paid and the index stays.
    if (!_inventory.SpendSeasonPassCurrency(SeasonBonusChestRequirement))
        return Log::Info("Could not claim season bonus chest reward");
    for (const EventRewardParameter& reward : _resources.GetSeasonPassBonusChestRewards(seasonId)) {
        PKXGiveReward::Give(reward, Source, PassId());
        // The flight is for show: the reward has already been given, and without a target or a
        // RewardFlights instance it is simply left out.
        if (auto* flights = RewardFlights::Instance(); flights != nullptr && targetOf)
            flights->Fly(reward, position, targetOf(reward));
    }
    _inventory.IncreaseSeasonPassBonusIndex();
    OnRewardClaimed()({});
    // Sent after the increase, so it carries the new index.
    AnalyticsEventService::SendSeasonLoopingMilestoneEvent(PassId(), true, _inventory.SeasonPassBonusIndex());
}

// ---- the premium pass

void SeasonPassService::PurchaseSeasonPassVip() {
    // Premium is switched on before lives are given and before listeners are told, so that both
    // find it active.
    _inventory.PurchaseSeasonPassVip();
    const int fullLives = ProgressionHandler::Settings().MaxLives + SeasonPassExtraMaxLives;
    const int missing = fullLives - ProgressionHandler::Instance()->GetNumLives();
    // Fills the lives up to the raised maximum and gives no more than that. With a maximum of 5, 3
    // extra and 6 in hand, 2 are given; a player with 8 or more gets none.
    if (missing > 0)
        PKXGiveReward::Give(EventRewardParameter::Of(EventRewardType::Lives, missing), Source, "", false);
    OnSeasonPassVipPurchased()();
    NewLivesTimerManager::Instance()->UpdateState();
}

void SeasonPassService::TakePayment() {
    // Recorded before any season is opened, so the payment is kept even if OpenPaidSeason returns
    // early. A new id each time makes two purchases count as two.
    AddPayment(NewGuid());
    OpenPaidSeason();
}

// A season that is over is opened for what was reached there.
void SeasonPassService::OpenPaidSeason() {
    // Where an earlier game had one wait.
    if (const Kept<int> waiting{"SeasonPassForNext"}; waiting.Take() != 0) AddPayment(waiting.Key());
    // Nothing is used up when premium is already active, or when the season is over and its
    // premium track would bring nothing. The payment then waits for a later call.
    if (_inventory.IsSeasonPassVipActive() ||
        (SeasonConfigs::HasEnded(_inventory.SeasonStart()) && !BringsRewards()))
        return;
    const std::string season = ToText(_inventory.SeasonStart());
    std::set<std::string> opened = SeasonsOpened.Get(SeasonsOpenedBefore());
    // A season already in the set is opened again without a further payment. Any other needs one
    // to spare: with 3 payments and 2 seasons opened it goes through, and the next season must
    // wait for a fourth.
    if (!opened.contains(season) && Payments.Get().size() <= opened.size()) return;
    // Written down before premium is switched on. For a season opened again the insertion changes
    // nothing, so no payment is lost.
    opened.insert(season);
    SeasonsOpened.Set(opened);
    PurchaseSeasonPassVip();
}

// Tokens of a season that is over buy nothing there.
bool SeasonPassService::BringsRewards() const {
    const int seasonId = SeasonProgressService::SeasonIndexCache(); // may not be known yet
    return seasonId >= 0 &&
           std::ranges::any_of(_resources.GetSeasonPassRewards(seasonId, Track::Vip),
                               [this](const SeasonRewardDescription& step) {
                                   // Compares the points directly, since CanAffordReward with the
                                   // player's own state would refuse every premium step while
                                   // premium is not active. Step 0 is no reason to open a pass, as
                                   // it asks for no points.
                                   return step.Id > 0 && step.CurrencyRequired <= Currency() &&
                                          step.EventRewardParameter.CustomReward != "SeasonToken";
                               });
}

void SeasonPassService::ExpireSeasonPassVip() {
    // Premium rewards and bonus chests must be claimed before this, for they need active premium.
    // The reset then forgets the claims of all seasons and the bonus index, and listeners are told
    // once both are done.
    _inventory.ExpireSeasonPassVip();
    _progress.ResetSeasonPassProgress();
    OnSeasonPassVipExpired()();
    NewLivesTimerManager::Instance()->UpdateState();
}

// ---- analytics

void SeasonPassService::SendCurrencyEvent(int seasonId, const SeasonRewardDescription& reward,
                                          Track rewardType, int rewardId) const {
    PKXGiveReward::Report(reward.EventRewardParameter, Source, PassId(), rewardId,
                          rewardType == Track::Vip ? "premium" : "free");
}

void SeasonPassService::OnPointsChanged(const SeasonPassCurrencyChangedArgs& args) {
    // A negative id means that the season is not known, so there are no steps to compare with.
    if (args.SeasonId < 0) return;
    const bool isVip = _inventory.IsSeasonPassVipActive();
    const int step = _progress.LatestAffordableSeasonPrizeIndex(args.SeasonId);
    // Sent when the points stand exactly on a threshold: at 30 for a step that asks for 30, but
    // not again at 31. On the last step both events go out.
    if (_progress.IsExactlyAtMilestoneRewardThreshold(args.SeasonId, step))
        AnalyticsEventService::SendSeasonMilestoneEvent(PassId(), step + 1, isVip);
    if (_progress.IsExactlyAtLastMilestoneRewardThreshold(args.SeasonId))
        AnalyticsEventService::SendSeasonPassCompleteEvent(PassId(), isVip);
}

void SeasonPassService::ReportABTest(const SeasonRemoteConfigReadArgs&) {
    const std::optional<SeasonPassABTestData> test =
        FeatureFlags::PromoABTesting ? passTest.Find() : std::nullopt;
    if (!test) return;
    Log::Info(Format("AB Test: {0} | {1} | {2} | {3} | {4}", test->IsActive, test->TestName,
                     test->VariantGroup, test->StartTimeText, test->EndTimeText));
    if (!test->IsActive) return Log::Info("AB Test is not active, skipping event");
    // A test whose times cannot be read stops here: its start falls back on the latest date there
    // is and its end on the earliest.
    if (Clock::UtcNow() < test->StartTime() || Clock::UtcNow() > test->EndTime())
        return Log::Info("AB Test is not within the active date range, skipping event");
    // Stores the new name and compares the old one in a single step, so reading the same
    // configuration again does not report the test twice. Tests that are inactive or out of their
    // dates return earlier and leave the name alone, so they can still be reported once they run.
    if (std::exchange(_currentABTestName, test->TestName) == test->TestName)
        return Log::Info("AB Test name has not changed, skipping event");
    if (test->TestName.empty() || test->VariantGroup.empty())
        return Log::Info("AB Test name or group ID is null or empty, skipping event");
    AnalyticsEventService::SendABTestEvent(test->TestName, test->VariantGroup);
}

}
