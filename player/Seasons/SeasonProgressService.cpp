/*
 * Finds the season run the player belongs to, keeps it in memory and in the save, and moves the
 * player to another run when asked. Initialize first follows the start time held by the inventory,
 * then LoadFromRemote picks a run from the schedule and passes it to SetCurrent, directly or by
 * way of TurnTo. SetCurrent refreshes the static caches, the inventory's season start and the pass
 * claims, so these agree with the current season. The run id lives both in a field and in the
 * save, and Enter writes the two together. A run that has ended stays current until a reset or a
 * newer season start in the player's record replaces it.
 */
#include "player/Seasons/SeasonProgressService.h"

#include "common/Cloud/Receipt.h"
#include "common/Time/Waits.h"
#include "common/Values/Kept.h"
#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Collection/ItemServices.h"
#include "player/Features/FeatureLockService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/SeasonPassProgressService.h"
#include "player/Seasons/SeasonPassService.h"

namespace Snorb {

namespace {

const Kept<std::string> RunId{SeasonProgressService::CurrentSeasonRunIdKey};
// As the schedule last listed it.
const Kept<SeasonRemoteConfig> LastRun{SeasonProgressService::CurrentSeasonRunKey, MergeRule::Latest};
// Each run has its own record, its key being the base followed by the run id: a run "a1" is kept
// under "SeasonProgress_a1". A new run therefore never reads the progress of an earlier one.
const KeptEach<SeasonProgress> ProgressOf{SeasonProgressService::SeasonProgressKeyBase + std::string("{0}"),
                                          MergeRule::Latest};

std::shared_ptr<Season> MakeSeason(const SeasonRemoteConfig& run, SeasonProgress progress = {}) {
    return std::make_shared<Season>(
        Season{run.GetSeasonType(), SeasonConfigs::GetSeasonData(run.GetSeasonType()), progress, run});
}

// One that is over may be listed no more.
std::optional<SeasonRemoteConfig> RunFrom(int seasonStart) {
    if (const auto run = SeasonConfigs::RunFrom(seasonStart)) return run;
    const SeasonRemoteConfig last = LastRun.Get();
    const bool isIt =
        last.GetSeasonType() != SeasonType::None && last.StartTime().UnixSeconds() == seasonStart;
    // Only a run whose end has passed is taken from the last listing. One that should still be
    // running but is not in the schedule gives no result here.
    return isIt && last.EndTime() <= Clock::UtcNow() ? std::optional(last) : std::nullopt;
}

}

SeasonProgressService::SeasonProgressService(SeasonPassService& seasonPass, InventoryService& inventory,
                                             ResourceService& resources, StickerDataService& stickers,
                                             BackgroundDataService& backgrounds)
    : _seasonPass(seasonPass), _inventory(inventory), _resources(resources), _stickers(stickers),
      _backgrounds(backgrounds) {
    PKXProgressionHandler::OnProgressionLoad().Add(this, &SeasonProgressService::OnRecordLoaded);
}

SeasonProgressService::~SeasonProgressService() {
    // The event is static and may outlive this object, so the handler has to be taken off again.
    PKXProgressionHandler::OnProgressionLoad().Remove(this, &SeasonProgressService::OnRecordLoaded);
}

std::shared_ptr<const Season> SeasonProgressService::Current() const {
    if (_current != nullptr && _current->Ended())
        Log::Info("Current season has ended, pending season change!");
    return _current;
}

std::shared_ptr<const Season> SeasonProgressService::Next() const {
    if (_next != nullptr) return _next;
    Log::Warning("Next season is not set, return current instead");
    return Current();
}

// Works without an instance, from the cached end time. While no season is known the cache holds
// the greatest date, so the answer is false.
bool SeasonProgressService::IsOver() {
    return Clock::UtcNow() > *_seasonEndCache;
}

bool SeasonProgressService::IsPassForSale() {
    return !IsOver() && !InventoryService::IsSeasonPassVipActiveCache();
}

bool SeasonProgressService::IsPassOffered() {
    return IsPassForSale() && FeatureLockService().IsFeatureUnlocked(Feature::SeasonPass);
}

int SeasonProgressService::GetCollectionTarget(int seasonId) const {
    return int(_stickers.GetSeasonStickers(seasonId).size() +
               _backgrounds.GetSeasonBackgrounds(seasonId).size() +
               _resources.GetSeasonPrizePool(seasonId, true, true).size());
}

// ---- finding the season

void SeasonProgressService::Initialize() {
    // A season that has not begun can be current when nothing else was running. It doesn't count
    // as settled, so a later call searches again and can find a run that has started since.
    const bool isToCome = _current != nullptr && Waits::IsAhead(_current->StartTime());
    if (_state == SeasonProgressServiceState::SeasonFound && !isToCome)
        return Log::Info("SeasonProgressService is already initialized");
    // Must come before the test for saved data: following a run saves its id, and its progress is
    // then loaded below.
    Follow(_inventory.SeasonStart());
    if (HasSavedData()) {
        Log::Info("SeasonProgressService load progress for run id '" + SavedSeasonRunId() + "'");
        return LoadFromRemote(false, false, true);
    }
    Log::Info("No save data found, full SeasonProgressService reset");
    return LoadFromRemote(true, false, false);
}

// To the season that the player has turned to on another computer.
bool SeasonProgressService::Follow(int seasonStart) {
    const auto run = RunFrom(seasonStart);
    // The run the player is already in is turned down too; otherwise every load of the record
    // would reload the season and announce a change.
    if (!run || run->id == SavedSeasonRunId() || SeasonConfigs::IsToCome(seasonStart)) return false;
    Enter(*run);
    return true;
}

void SeasonProgressService::OnRecordLoaded(const ProgressionLoadArgs&) {
    if (_current == nullptr || !Follow(_inventory.SeasonStart())) return;
    // Held here because LoadFromRemote replaces the current season, and the listeners get both.
    const std::shared_ptr<const Season> previous = _current;
    LoadFromRemote(false, false, true);
    OnSeasonChanged()({previous, _current});
}

void SeasonProgressService::LoadFromRemote(bool save, bool reset, bool load) {
    const bool loadsProgress = load && HasSavedData();
    // The saved id wins when progress is to be loaded; otherwise it only fills an empty field.
    if (loadsProgress || _currentSeasonRunId.empty()) _currentSeasonRunId = SavedSeasonRunId();
    const std::shared_ptr<const SeasonsRemoteConfig> schedule = SeasonConfigs::GetRemoteConfigs();
    const SeasonRemoteConfig* run = FindRun(*schedule);
    // A reset accepts nothing but the running season. If none runs, this becomes null, and the
    // season held so far stays in place while the state changes to NoOngoingSeason.
    if (run != nullptr && reset) run = schedule->Current();
    if (run == nullptr) return GoOnWithoutSeason();

    Log::Info("Loaded season remote configs!");
    _state = SeasonProgressServiceState::SeasonFound;
    // Takes the first listed run that starts at or after this one's end, so a run that begins at
    // the very moment this one ends counts as the next.
    const auto following = std::ranges::find_if(
        schedule->seasons, [end = run->EndTime()](const auto& other) { return other.StartTime() >= end; });
    _next = following != schedule->seasons.end() ? MakeSeason(*following) : nullptr;
    if (reset) {
        TurnTo(*run);
    } else {
        // Read under the id of the run that was chosen, since FindRun may have moved the player
        // away from the saved one.
        SetCurrent(*run, loadsProgress ? ProgressOf(run->id).Get() : SeasonProgress());
    }
    if (save) Save();
    AnalyticsEventService::SetAnalyticsCurrentSeasonId(_current.get());
    OnSeasonRemoteConfigRead()({_current->Index(), _state});
}

// The player's run, also one that is listed no more. Who has none, or one that has yet to begin, enters the running one.
const SeasonRemoteConfig* SeasonProgressService::FindRun(const SeasonsRemoteConfig& schedule) {
    // A run that has ended is kept even though another is running, which leaves time to hand out
    // its rewards. With no running season, the result may be a run still to come, or null.
    const SeasonRemoteConfig* running = schedule.Current();
    if (_currentSeasonRunId.empty() && running != nullptr) Enter(*running);
    const SeasonRemoteConfig* run = schedule.Find(_currentSeasonRunId);
    if (run == nullptr && FindUnlistedRun()) run = &_unlistedRun;
    if (running == nullptr || (run != nullptr && !Waits::IsAhead(run->StartTime()))) return run;
    // Nobody knows of the former one, or it has yet to begin.
    Enter(*running);
    return running;
}

// What has left the schedule has ended.
bool SeasonProgressService::FindUnlistedRun() {
    // Copied into a member because FindRun returns a pointer to it, which has to stay valid after
    // this call.
    _unlistedRun = LastRun.Get();
    if (_unlistedRun.id != _currentSeasonRunId || _unlistedRun.GetSeasonType() == SeasonType::None)
        return false;
    // One second back, so that the end lies before the present and IsOver, which compares
    // strictly, holds at once. A run whose listed end is already earlier keeps it.
    const DateTime lately = Clock::UtcNow().AddSeconds(-1);
    if (_unlistedRun.EndTime() > lately)
        _unlistedRun.endTime = ToText(lately, SeasonRemoteConfig::DateTimeFormat);
    return true;
}

void SeasonProgressService::Enter(const SeasonRemoteConfig& run) {
    _currentSeasonRunId = run.id;
    SaveCurrentSeasonRunId();
}

void SeasonProgressService::GoOnWithoutSeason() {
    // Repeated attempts without a season raise the event only once.
    if (_state == SeasonProgressServiceState::NoOngoingSeason) return;
    Log::Info("No season is there to go on with");
    _state = SeasonProgressServiceState::NoOngoingSeason;
    OnSeasonRemoteConfigRead()({-1, _state});
}

void SeasonProgressService::SetCurrent(const SeasonRemoteConfig& run, SeasonProgress progress) {
    _current = MakeSeason(run, progress);
    // Remembered so that the run can still be rebuilt by RunFrom and FindUnlistedRun once the
    // schedule has dropped it.
    LastRun.Set(run);
    *_seasonIndexCache = _current->Index();
    *_seasonEndCache = _current->EndTime();
    _current->SetTarget(GetCollectionTarget(_current->Index()));
    // This start time is what Follow later looks up to recognise the run.
    _inventory.SetSeasonStart(_current->StartTimestamp());
    SeasonPassProgressService::ForgetOtherSeasons(_current->Index());
    _seasonPass.OpenPaidSeason();
}

std::string SeasonProgressService::SavedSeasonRunId() {
    return RunId.Get();
}

// Resets the memory only. With the state invalidated, the next Initialize searches from the
// beginning.
void SeasonProgressService::Forget() {
    InvalidateState();
    _current = _next = nullptr;
    _currentSeasonRunId.clear();
    *_seasonIndexCache = -1;
    *_seasonEndCache = DateTime::MaxValue();
}

// ---- the end of a season

bool SeasonProgressService::CanTurn() const {
    // The state is tested first because the current season is used without a null check after it.
    return _state == SeasonProgressServiceState::SeasonFound && _current->Ended() &&
           SeasonConfigs::GetRemoteConfigs()->Current() != nullptr;
}

bool SeasonProgressService::HasEnded(const char* refusal) const {
    if (_current != nullptr && _current->Ended()) return true;
    Log::Error(refusal);
    return false;
}

void SeasonProgressService::ClaimAllUnclaimedSeasonPassRewards() {
    if (HasEnded("Cannot claim unclaimed season pass rewards before season has ended!"))
        _seasonPass.ClaimAllUnclaimedRewards(_current->Index());
}

// Half the tokens, rounded, then capped: 5 tokens give 2.5 and so 2, 7 give 3.5 and so 4, and 6000
// give 3000, which is cut to 2500.
int SeasonProgressService::GetTokenToCashConversionAmount(int tokenAmount) {
    // Halves go to the even neighbour.
    return std::min(int(std::nearbyint(tokenAmount * TokenToCashConversionMultiplier)),
                    TokenToCashConversionMaxAmount);
}

void SeasonProgressService::ClaimTokenToCashConversionReward() {
    if (!HasEnded("Cannot claim token to cash conversion reward before season has ended!")) return;
    if (!CanTurn()) return Log::Warning("The tokens are kept: the season can't be changed now");
    const Receipt receipt("TokenConversion_" + _currentSeasonRunId);
    // Read once, so that the amount paid for, reported and taken is the same.
    const int tokens = _inventory.GetSeasonCurrency();
    PKXProgressionHandler::Instance()->AddGreenCash(GetTokenToCashConversionAmount(tokens),
                                                    "collectionScreen", "tokenConversion", false, true);
    AnalyticsEventService::SendSpendCurrencyEvent(tokens, 0, "tokens", "collectionScreen", "tokenConversion",
                                                  "", 0,
                                                  AnalyticsEventService::GetAnalyticsCurrentSeasonId());
    // At once: they are paid for.
    _inventory.SpendSeasonCurrency(tokens, "", "", "", false);
}

void SeasonProgressService::ChangeSeason() {
    if (!HasEnded("Cannot change season before current season has ended!")) return;
    Log::Info("Current season has ended, reading next season from remote config");
    ResetSeason();
}

void SeasonProgressService::TurnTo(const SeasonRemoteConfig& run) {
    // The old pass and points go before SetCurrent, which opens a pass that was paid for. Expiring
    // afterwards would take the new season's pass away again.
    _seasonPass.ExpireSeasonPassVip();
    _inventory.SpendSeasonCurrency(_inventory.GetSeasonCurrency(), "", "", "", false);
    const std::shared_ptr<const Season> previous = _current;
    SetCurrent(run, {});
    Enter(run);
    OnSeasonChanged()({previous, _current});
    Log::Info(Format("Season changed to index: '{0}'", _current->SeasonType));
}

// ---- saving

bool SeasonProgressService::ClaimPrize() {
    // Saves only when the season accepts the claim, so a refused one leaves the record untouched.
    if (_current == nullptr || !_current->ClaimPrize()) return false;
    Save();
    return true;
}

void SeasonProgressService::Mark(bool SeasonProgress::* flag) {
    // The exchange yields the old value, so only the first marking of a flag writes a save.
    if (_current != nullptr && !std::exchange(_current->Progress.*flag, true)) Save();
}

void SeasonProgressService::Save() const {
    if (_currentSeasonRunId.empty() || _current == nullptr)
        return Log::Error("Failed to save season progress, current season run id is null or empty");
    SaveCurrentSeasonRunId();
    ProgressOf(_currentSeasonRunId).Set(_current->Progress);
}

void SeasonProgressService::SaveCurrentSeasonRunId() const {
    if (_currentSeasonRunId.empty())
        return Log::Error("Failed to save current season run id, it is null or empty");
    RunId.Set(_currentSeasonRunId);
}

// Deletes the progress of the run in memory, not that of other runs, and leaves the fields as they
// are.
void SeasonProgressService::ClearSave() const {
    RunId.Delete();
    LastRun.Delete();
    ProgressOf(_currentSeasonRunId).Delete();
}

}
