#include "player/Seasons/SeasonPassService.h"

#include "common/Cloud/Receipt.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "common/Purchases/IAPPurchaseRewardAnimationManager.h"
#include "common/RemoteConfig/RemoteConfigStrings.h"
#include "common/Rewards/MergedRewards.h"
#include "common/Values/Kept.h"
#include "engine/Core/Describe.h"
#include "engine/Store/Credentials.h"
#include "engine/Text/Numbers.h"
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

// Each payment for a pass: the start of the season that it has opened, and the computer, or what it was called in a season
// before. Both computers name it alike. One that came in a season and is for the next has the mark behind that start.
const Kept<std::set<std::string>> Payments{"SeasonPassPayments", MergeRule::Joined};
constexpr const char* Waits = "+";
// The start of the season in which an earlier game had one wait.
const Kept<int> WaitingPass{"SeasonPassForNext", MergeRule::Latest};

// The start of the earliest season that was left on one computer without the other's last points there, or its pass.
const Kept<int> Unheard{"SeasonPassUnheard"};

void AddPayment(int season, const std::string& payment = DeviceId::Alias(), const char* mark = "") {
    std::set<std::string> payments = Payments.Get();
    payments.insert(Format("{0}{1} {2}", season, mark, payment));
    Payments.Set(payments);
}

// One that waits. Two computers that had not heard of each other may also both have paid for an earlier season: then one
// pass is left.
bool TakeSparePass(int season) {
    const auto seasonOf = [](const std::string& payment) { return payment.substr(0, payment.find(' ')); };
    std::set<std::string> payments = Payments.Get();
    const std::string present = ToText(season);
    const auto first = std::ranges::find_if(payments, [&](const std::string& payment) {
        const std::string opened = seasonOf(payment);
        // It came when this season seemed to be over, by a clock that was ahead or a schedule that lacked it.
        if (opened == present + Waits) return std::ranges::count(payments, present, seasonOf) == 0;
        return opened < present &&
               (opened.ends_with(Waits) || std::ranges::count(payments, opened, seasonOf) > 1);
    });
    if (first == payments.end()) return false;
    const std::string payment = *first;
    payments.erase(first);
    Payments.Set(payments);
    AddPayment(season, payment);
    return true;
}

// What both computers had not yet heard of: points, or the premium pass.
bool HasNews(const std::string& season, const Json& before, const Json& record) {
    const auto passOf = [&season](const Json& save) -> const Json& {
        return save["SeasonPasses"]["Passes"][season];
    };
    return std::ranges::any_of(
        std::array{"SeasonPassVipActive", "SeasonPassCurrency"}, [&](const char* count) {
            const Json &known = passOf(before)[count], &reached = passOf(record)[count];
            return reached.IsNumber() && reached.AsNumber() > (known.IsNumber() ? known.AsNumber() : 0);
        });
}

std::string ReceiptOf(int seasonStart, int seasonId, SeasonPassRewardType track, int step) {
    // The same season comes again after a year.
    return Format("{0}-{1}", InventoryService::SeasonPassRewardKey(seasonId, track, step), seasonStart);
}

std::string PassId() {
    return AnalyticsEventService::GetAnalyticsCurrentSeasonId();
}

std::optional<SeasonPassABTestData> ReadABTest() {
    const auto skip = [](const char* why) {
        Log::Warning(why);
        return std::nullopt;
    };
    const std::optional<std::string> json =
        RemoteConfigStrings::Find(SeasonPassService::RemoteConfigABTestKey);
    if (!json) return skip("AB Test key not found in Remote Config, skipping event");
    if (json->empty()) return skip("AB Test json is null or empty, skipping event");
    try {
        SeasonPassABTestData test;
        FromJson(test, *json);
        return test;
    } catch (const JsonError& error) {
        Log::Error(std::string("Failed to parse AB Test json: ") + error.what());
        return std::nullopt;
    }
}

}

SeasonPassService::SeasonPassService(InventoryService& inventory, ResourceService& resources,
                                     SeasonPassProgressService& progress)
    : _inventory(inventory), _resources(resources), _progress(progress) {
    InventoryService::OnSeasonPassCurrencyChanged().Add(this, &SeasonPassService::OnPointsChanged);
    SeasonProgressService::OnSeasonRemoteConfigRead().Add(this, &SeasonPassService::ReportABTest);
    PKXIAPManager::OnSeasonPassVipIAPPurchased().Add(this, &SeasonPassService::PayPassOf);
    PKXProgressionHandler::OnMerge().Add(this, &SeasonPassService::OnMerge);
}

void SeasonPassService::Dispose() {
    PKXProgressionHandler::OnMerge().Remove(this, &SeasonPassService::OnMerge);
    PKXIAPManager::OnSeasonPassVipIAPPurchased().Remove(this, &SeasonPassService::PayPassOf);
    InventoryService::OnSeasonPassCurrencyChanged().Remove(this, &SeasonPassService::OnPointsChanged);
    SeasonProgressService::OnSeasonRemoteConfigRead().Remove(this, &SeasonPassService::ReportABTest);
}

std::string SeasonPassService::SeasonPassProductId() {
    if (!FeatureFlags::PromoABTesting) return SeasonPassProductIdDefault;
    std::string id = RemoteConfigStrings::GetString(RemoteConfigProductKey, SeasonPassProductIdDefault);
    // Who pays for the pass must not get the shop's coins in its place.
    const ProductDefinition* product = IAPManager::InCatalog(id);
    const bool paysPass =
        product != nullptr && std::ranges::count(product->payouts, PKXIAPManager::PayoutSubtypeSeasonPass,
                                                 &PayoutDefinition::subtype) > 0;
    return paysPass ? id : SeasonPassProductIdDefault;
}

int SeasonPassService::Currency() const {
    return _inventory.SeasonPassCurrency();
}

std::string SeasonPassService::GetSeasonChaseCharacterName(int seasonId) const {
    for (const std::string& name : _resources.GetSeasonPrizePool(seasonId, true, false)) {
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
    if (_progress.IsRewardClaimed(seasonId, rewardType, rewardId)) return Claimed;
    const SeasonRewardDescription* next = _progress.LatestAffordableSeasonPrize(seasonId, rewardType);
    if (next == nullptr || next->Id < rewardId) return Locked;
    return rewardId == 0 ||
                   CanAffordReward(seasonId, rewardType, rewardId, _inventory.IsSeasonPassVipActive())
               ? Claimable
               : Unlocked;
}

// ---- claims

const ChestRewardData* SeasonPassService::ChestOf(int seasonId, const SeasonRewardDescription& reward) const {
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
    const ChestRewardData* chest = ChestOf(seasonId, description);
    if (description.IsChestReward() && chest == nullptr) {
        Log::Error(Format("Failed to claim reward: {0} | Chest data not found for rewardId: {1}", step,
                          description.EventRewardParameter.CustomReward));
        return false;
    }
    if (!_progress.ClaimReward(seasonId, rewardType, rewardId)) {
        Log::Warning("Failed to claim reward: " + step);
        return false;
    }
    const Receipt receipt(ReceiptOf(_inventory.SeasonStart(), seasonId, rewardType, rewardId));
    OnRewardClaimed()({&description, chest});
    Pay(seasonId, rewardType, description, chest);
    return true;
}

void SeasonPassService::Pay(int seasonId, Track rewardType, const SeasonRewardDescription& description,
                            const ChestRewardData* chest) {
    const EventRewardParameter& reward = description.EventRewardParameter;
    const std::string step = Format("{0} at index {1}", rewardType, description.Id);
    if (chest != nullptr) return PayChest(*chest, step);
    Log::Info(Format("Claimed reward: {0} | {1} x {2}", step, reward.EventReward, reward.RewardQuantity));
    PKXGiveReward::Give(reward, Source, PassId(), false);
    if (!description.IsUnlockReward()) SendCurrencyEvent(seasonId, description, rewardType, description.Id);
}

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

std::vector<SeasonRewardDescription> SeasonPassService::ClaimAllUnclaimedRewards(int seasonId) {
    std::vector<SeasonRewardDescription> claimed;
    for (const Track track : {Track::Free, Track::Vip}) {
        for (const SeasonRewardDescription& step : _resources.GetSeasonPassRewards(seasonId, track)) {
            if (IsRewardClaimable(seasonId, track, step.Id) && ClaimReward(seasonId, track, step.Id))
                claimed.push_back(step);
        }
    }
    if (_inventory.IsSeasonPassVipActive()) {
        for (int chests = _progress.GetBonusChestCount(seasonId); chests > 0; chests--)
            ClaimBonusChest(seasonId);
    }
    Log::Info(Format("Claimed {0} unclaimed season pass rewards!", claimed.size()));
    AnalyticsEventService::SendSeasonContentSummaryEvent(
        PassId(), _progress.LatestAffordableSeasonPrizeIndex(seasonId) + 1);
    return claimed;
}

void SeasonPassService::ClaimBonusChest(
    int seasonId, const std::function<SceneObject*(const EventRewardParameter&)>& targetOf,
    std::optional<Vector3> position) {
    if (!_inventory.IsSeasonPassVipActive()) return;
    const Receipt receipt(
        Format("SeasonBonusChest-{0}-{1}", _inventory.SeasonStart(), _inventory.SeasonPassBonusIndex()));
    if (!_inventory.SpendSeasonPassCurrency(SeasonBonusChestRequirement))
        return Log::Info("Could not claim season bonus chest reward");
    for (const EventRewardParameter& reward : _resources.GetSeasonPassBonusChestRewards(seasonId)) {
        PKXGiveReward::Give(reward, Source, PassId());
        if (auto* flights = RewardFlights::Instance())
            flights->Fly(reward, position, targetOf ? targetOf(reward) : nullptr);
    }
    _inventory.IncreaseSeasonPassBonusIndex();
    OnRewardClaimed()({});
    AnalyticsEventService::SendSeasonLoopingMilestoneEvent(PassId(), true, _inventory.SeasonPassBonusIndex());
}

// ---- the premium pass

void SeasonPassService::PurchaseSeasonPassVip() {
    _inventory.PurchaseSeasonPassVip();
    const int fullLives = ProgressionHandler::Settings().MaxLives + SeasonPassExtraMaxLives;
    const int missing = fullLives - ProgressionHandler::Instance()->GetNumLives();
    if (missing > 0)
        PKXGiveReward::Give(EventRewardParameter::Of(EventRewardType::Lives, missing), Source, "", false);
    OnSeasonPassVipPurchased()();
    NewLivesTimerManager::Instance()->UpdateState();
}

SeasonRun SeasonPassService::CurrentRun() const {
    const int start = _inventory.SeasonStart(), id = SeasonProgressService::SeasonIndexCache();
    // The store may have news before the player's season has been read.
    const auto run = id < 0 ? SeasonConfigs::RunFrom(start) : std::nullopt;
    return {start, run ? run->LegacyType() : id};
}

void SeasonPassService::PayPassOf(const SeasonRun& season) {
    const SeasonRun current = CurrentRun();
    // The clock was ahead when it was bought. Who is still in that season gets it at once.
    if (season.SeasonStart != current.SeasonStart && SeasonConfigs::IsToCome(season.SeasonStart))
        return _inventory.MarkPassOf(season.SeasonStart);
    if (season.SeasonStart != 0 && season.SeasonStart != current.SeasonStart && PayVipRewards(season)) return;
    // It may be paid before the seasons have been read.
    const int seasonId = season.SeasonStart == current.SeasonStart ? season.SeasonId : current.SeasonId;
    const bool isInVain =
        SeasonConfigs::HasEnded(current.SeasonStart) && seasonId >= 0 && !BringsRewards(seasonId, Currency());
    if (!_inventory.IsSeasonPassVipActive() && !isInVain) {
        AddPayment(current.SeasonStart);
        return PurchaseSeasonPassVip();
    }
    Log::Info("The season pass is for the next season");
    AddPayment(current.SeasonStart, DeviceId::Alias(), Waits);
}

void SeasonPassService::OnMerge(const Json& before, const Json& here, const Json& there) {
    const auto startOf = [](const Json& save) {
        return save["SeasonStart"].IsNumber() ? int(save["SeasonStart"].AsNumber()) : 0;
    };
    const int mine = startOf(here), theirs = startOf(there);
    for (const Json* save : {&here, &there}) {
        const Json& passes = (*save)["SeasonPasses"]["Passes"];
        if (!passes.IsObject()) continue;
        for (const auto& [name, pass] : passes.Members()) {
            const int season = ParseNumber<int>(name).value_or(0);
            if (season == 0 || season >= std::max(mine, theirs)) continue;
            const bool isNewsHere = HasNews(name, before, here), isNewsThere = HasNews(name, before, there);
            // Whoever has left it has claimed what he knew of.
            const bool isLeftOnBoth = std::min(mine, theirs) > season;
            if (isLeftOnBoth ? isNewsHere && isNewsThere : mine > season ? isNewsThere : isNewsHere)
                Unheard.Set(std::min(season, Unheard.Get(season)));
        }
    }
}

void SeasonPassService::TakeWaitingPass() {
    const int season = _inventory.SeasonStart(), unheard = Unheard.Get();
    if (unheard != 0 && unheard < season) {
        Unheard.Delete();
        for (const auto& [start, pass] : std::map(_inventory.Passes())) {
            const auto run = SeasonConfigs::RunFrom(start);
            if (run && start >= unheard && start < season) ClaimWhatIsLeft({start, run->LegacyType()});
        }
        if (auto* flights = IAPPurchaseRewardAnimationManager::Instance()) flights->DistributeRewards();
    }
    if (_inventory.IsSeasonPassVipActive()) return;
    if (const int paidIn = WaitingPass.Get(); paidIn != 0) {
        WaitingPass.Set(0); // a value that is gone would come back from his other computer
        AddPayment(paidIn, "", Waits);
    }
    if (TakeSparePass(season)) PurchaseSeasonPassVip();
}

void SeasonPassService::GoOnWithPassOf(int seasonStart) {
    if (_inventory.PassOf(seasonStart) == nullptr) return;
    const bool hasBoughtAnother = _inventory.IsSeasonPassVipActive();
    const int pointsSince = Currency(), later = _inventory.SeasonStart();
    _inventory.EnterSeason(seasonStart);
    _inventory.AddSeasonPassCurrency(pointsSince);
    if (!hasBoughtAnother) return;
    if (_inventory.IsSeasonPassVipActive()) return AddPayment(seasonStart, ToText(later), Waits);
    _inventory.PurchaseSeasonPassVip();
}

// Tokens of a season that is over buy nothing there.
bool SeasonPassService::BringsRewards(int seasonId, int points) const {
    return std::ranges::any_of(_resources.GetSeasonPassRewards(seasonId, Track::Vip),
                               [points](const SeasonRewardDescription& step) {
                                   return step.Id > 0 && step.CurrencyRequired <= points &&
                                          step.EventRewardParameter.CustomReward != "SeasonToken";
                               });
}

// False when that brings nothing, or the season is too long ago to know.
bool SeasonPassService::PayVipRewards(const SeasonRun& season) {
    const SeasonPassSaveData* pass = _inventory.PassOf(season.SeasonStart);
    if (pass == nullptr || pass->SeasonPassVipActive != 0 ||
        !BringsRewards(season.SeasonId, pass->SeasonPassCurrency))
        return false;
    AddPayment(season.SeasonStart);
    _inventory.MarkPassOf(season.SeasonStart);
    ClaimWhatIsLeft(season);
    return true;
}

// What an earlier season still has for the player.
void SeasonPassService::ClaimWhatIsLeft(const SeasonRun& season) {
    const int current = _inventory.SeasonStart(), id = season.SeasonId;
    _inventory.EnterSeason(season.SeasonStart);
    std::vector<EventRewardParameter> paid;
    for (const Track track : {Track::Free, Track::Vip}) {
        for (const SeasonRewardDescription& step : _resources.GetSeasonPassRewards(id, track)) {
            const bool isLeft = IsRewardClaimable(id, track, step.Id) &&
                                !Receipt::IsKnown(ReceiptOf(season.SeasonStart, id, track, step.Id));
            if (!isLeft || !ClaimReward(id, track, step.Id)) continue;
            if (const ChestRewardData* chest = ChestOf(id, step)) {
                paid.insert(paid.end(), chest->EventRewardParameters.begin(),
                            chest->EventRewardParameters.end());
            } else {
                paid.push_back(step.EventRewardParameter);
            }
        }
    }
    for (int chests = _progress.GetBonusChestCount(id); chests > 0; chests--) ClaimBonusChest(id);
    _inventory.EnterSeason(current);
    OnRewardClaimed()({}); // whoever has followed the claims shows the present season's pass again
    if (auto* flights = IAPPurchaseRewardAnimationManager::Instance()) {
        for (const EventRewardParameter& reward : MergedRewards(paid)) flights->AddRewardParameter(reward);
    }
}

void SeasonPassService::ExpireSeasonPassVip() {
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
    if (args.SeasonId < 0) return;
    const bool isVip = _inventory.IsSeasonPassVipActive();
    const int step = _progress.LatestAffordableSeasonPrizeIndex(args.SeasonId);
    if (_progress.IsExactlyAtMilestoneRewardThreshold(args.SeasonId, step))
        AnalyticsEventService::SendSeasonMilestoneEvent(PassId(), step + 1, isVip);
    if (_progress.IsExactlyAtLastMilestoneRewardThreshold(args.SeasonId))
        AnalyticsEventService::SendSeasonPassCompleteEvent(PassId(), isVip);
}

void SeasonPassService::ReportABTest(const SeasonRemoteConfigReadArgs&) {
    const std::optional<SeasonPassABTestData> test =
        FeatureFlags::PromoABTesting ? ReadABTest() : std::nullopt;
    if (!test) return;
    Log::Info(Format("AB Test: {0} | {1} | {2} | {3} | {4}", test->IsActive, test->TestName,
                     test->VariantGroup, test->StartTimeText, test->EndTimeText));
    if (!test->IsActive) return Log::Info("AB Test is not active, skipping event");
    if (Clock::UtcNow() < test->StartTime() || Clock::UtcNow() > test->EndTime())
        return Log::Info("AB Test is not within the active date range, skipping event");
    if (std::exchange(_currentABTestName, test->TestName) == test->TestName)
        return Log::Info("AB Test name has not changed, skipping event");
    if (test->TestName.empty() || test->VariantGroup.empty())
        return Log::Info("AB Test name or group ID is null or empty, skipping event");
    AnalyticsEventService::SendABTestEvent(test->TestName, test->VariantGroup);
}

}
