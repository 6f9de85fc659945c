/*
 * Keeps the player's levels, green cash, claimed rewards and profile figures in the device store,
 * and answers the rules that depend on them. Single values go through the Kept constants, and
 * claimed rewards are comma-separated lists under a key. Changes of green cash meet in one method,
 * which stores the balance and then raises the events. The profile is one record, so its setters
 * read it whole, change a member and write it back. Copies held in memory have to be dropped when
 * the store is cleared.
 */
#include "player/Save/PKXProgressionHandler.h"

#include "common/Cloud/CloudServiceHandler.h"
#include "common/GameModes/GameModeSettings.h"
#include "common/Values/Kept.h"
#include "common/Values/Sums.h"
#include "common/Values/TextUtility.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Compare.h"
#include "match3/GameMode/Match3GameSettings.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Claw/PluskModeService.h"
#include "player/Claw/ProgressService.h"
#include "player/Features/FeatureFlags.h"
#include "player/Inventory/InventoryService.h"
#include "player/Save/StatDescriptions.h"
#include "player/Seasons/SeasonPassService.h"

namespace Snorb {

namespace {

using Stats = Snorb::StatDescriptions;

const Kept<int> Match3Levels{"Match3LevelsCompleted"};
const Kept<int> RandomModeLevels{"RandomModeLevelsCompleted", MergeRule::Higher};
const Kept<int> WishlistSlots{Stats::NUM_WISHLIST_SLOTS, MergeRule::Higher};
const Kept<int> GreenCash{Stats::NUM_GREEN_CASH};
const Kept<bool> AreInterstitialsOff{Stats::INTERSTITIAL_DISABLED_BECAUSE_IAP};
const Kept<ProfileStatData> ProfileStats{Stats::PROFILE_STAT_DATA};

bool IsOurMode(std::string_view gameMode) {
    return EqualsIgnoreCase(gameMode, PKXProgressionHandler::GameMode);
}

std::vector<std::string> ClaimList(std::string_view key) {
    return TextUtility::Split(DeviceStore::GetText(key), ',');
}

void SetClaimList(std::string_view key, const std::vector<std::string>& rewards) {
    DeviceStore::SetText(key, TextUtility::Join(rewards, ","));
}

// For callers that await a task although nothing has changed; no cloud save is started.
Task<void> NothingToSave() {
    co_return;
}

// The getter and the setter of the figures share this one mapping. A type without a figure gives
// null, which must be checked before the pointer is applied to a record.
int ProfileStatData::* MemberOf(ProfileStatType statType) {
    switch (statType) {
    case ProfileStatType::FIRST_TRY_WINS:
        return &ProfileStatData::FirstTryWins;
    case ProfileStatType::LEVELS_WON:
        return &ProfileStatData::LevelsWon;
    case ProfileStatType::BEST_WIN_STREAK:
        return &ProfileStatData::BestWinStreak;
    case ProfileStatType::ITEMS_1_COLLECTED:
        return &ProfileStatData::DecorCollected;
    case ProfileStatType::CURRENCY_2_SPENT:
        return &ProfileStatData::CashSpent;
    case ProfileStatType::EVENTS_COMPLETED:
        return &ProfileStatData::EventsCompleted;
    default:
        return nullptr;
    }
}

}

PKXProgressionHandler* PKXProgressionHandler::Instance() {
    return As<PKXProgressionHandler>(ProgressionHandler::Instance());
}

// Brings stored counts in line with the levels of this build. Stars are only ever added here: with
// 50 levels completed and 49 stars the difference is 1, while 50 levels and 52 stars give -2,
// which is raised to 0.
void PKXProgressionHandler::OnCreated() {
    PropertyBasedProgressionHandler::OnCreated();
    // An object that is not the current instance must not touch the shared store.
    if (Instance() != this) return;
    if (Match3LevelsCompleted() > ProgressionSaveData::MostLevels)
        SetMatch3LevelsCompleted(ProgressionSaveData::MostLevels);
    // The last level gives a blue star only. Once an update adds levels, the areas need its own, too.
    if (PluskModeService::GetNumBlueStars() > 0 && !InRandomMode())
        AddStars(std::max(Match3LevelsCompleted() - GetNumStars(), 0), "update");
}

void PKXProgressionHandler::OnStoreCleared() {
    PropertyBasedProgressionHandler::OnStoreCleared();
    // These copies live in memory and would outlast the cleared store. The save container matters
    // most, since its records of the old player would go out with the next save.
    _currentArea.reset();
    _claims.clear();
    _saveContainer = {};
    ProgressService::ForgetTotalStars();
}

// ---- levels

int PKXProgressionHandler::Match3LevelsCompleted() const {
    return Match3Levels.Get();
}
void PKXProgressionHandler::SetMatch3LevelsCompleted(int levels) {
    Match3Levels.Set(levels);
}
int PKXProgressionHandler::RandomModeLevelsCompleted() const {
    return RandomModeLevels.Get();
}
void PKXProgressionHandler::SetRandomModeLevelsCompleted(int levels) {
    RandomModeLevels.Set(levels);
}

bool PKXProgressionHandler::IsInRandomMode(Text gameMode) {
    return IsOurMode(gameMode) && InRandomMode();
}

// Other game modes read as 0 levels, and the setter below ignores them.
int PKXProgressionHandler::GetLevelsCompleted(Text gameMode) {
    return IsOurMode(gameMode) ? Match3LevelsCompleted() : 0;
}

void PKXProgressionHandler::SetLevelsCompleted(Text gameMode, int levels) {
    if (IsOurMode(gameMode)) SetMatch3LevelsCompleted(levels);
}

// The flag adds 1 for a level that was won but not yet counted. With a MinWinStreakLevel of 10 and
// 9 levels completed, the streak is locked without the flag (9 < 10) and open with it (10 < 10
// fails). Streaks switched off in the settings stay locked even when all features are unlocked;
// missing mode settings leave them open.
bool PKXProgressionHandler::IsBonusWinStreakLocked(bool decrementLevelCheck) {
    if (!Settings().UseWinStreaks) return true;
    if (FeatureFlags::AllFeaturesUnlockedAtStart) return false;
    const auto* settings = GameModeSettings::GetSettings<Match3GameSettings>(std::string(GameMode));
    return settings != nullptr &&
           Match3LevelsCompleted() + int(decrementLevelCheck) < settings->MinWinStreakLevel;
}

// The pass is read from a cached answer, and its extra lives come on top of the kit's maximum.
int PKXProgressionHandler::GetMaxLives() {
    const bool isVip = InventoryService::IsSeasonPassVipActiveCache();
    return ProgressionHandler::GetMaxLives() + (isVip ? SeasonPassService::SeasonPassExtraMaxLives : 0);
}

bool PKXProgressionHandler::CanEnterLevel() {
    // With no lives left, infinite lives that are still running let the player in.
    return GetNumLives() > 0 || !HasInfiniteTimeExpired(Stats::INFINITE_LIVES_END_TIME);
}

void PKXProgressionHandler::PrepareToEnterNextLevel() {
    PrepareToEnterLevel(GameMode, InRandomMode() ? "end_of_content" : "level");
    SetAndCacheWinStreaks();
}

// ---- green cash and smaller things

int PKXProgressionHandler::GetNumGreenCash() const {
    return GreenCash.Get(_startingCash);
}

// Does not check whether the player can afford a negative change; SpendGreenCash does that before
// it calls. The sum stops at the limits of int instead of wrapping.
void PKXProgressionHandler::ChangeGreenCash(int change) {
    const int balance = SaturatedSum(GetNumGreenCash(), change);
    // Stored before the events, so that a listener who asks for the balance gets the new one.
    GreenCash.Set(balance);
    OnGreenCashAmountChanged()({balance});
    OnGreenCashChanged()(change);
}

void PKXProgressionHandler::AddGreenCash(int amount, Text, Text, bool) {
    // Negative amounts are let through on purpose: SetCurrency2 and the main record from the cloud
    // lower the balance this way.
    if (amount != 0) ChangeGreenCash(amount);
}

void PKXProgressionHandler::AddGreenCash(int amount, Text source, Text subsource, bool delayForUI,
                                         bool sendCurrencyAnalytics) {
    AddGreenCash(amount, source, subsource, delayForUI);
    // A lowered balance is not reported as currency gained.
    if (amount > 0 && sendCurrencyAnalytics)
        AnalyticsEventService::SendCurrencyEvent(amount, 0, RewardType::GreenCash, source, subsource);
}

void PKXProgressionHandler::SpendGreenCash(int cashToSpend, Text source, Text subsource, Text details,
                                           bool sendAnalytics) {
    // A price above the balance is refused whole, without event or analytics. With 30 cash, a
    // price of 30 leaves 0 and a price of 40 leaves 30.
    if (cashToSpend == 0 || cashToSpend > GetNumGreenCash()) return;
    ChangeGreenCash(-cashToSpend);
    if (sendAnalytics)
        AnalyticsEventService::SendSpendCurrencyEvent(cashToSpend, 0, EventRewardType::GreenCash, source,
                                                      subsource, "", 0, details);
}

// Set as a difference, so that the events are raised: going from 80 to 50 adds -30.
void PKXProgressionHandler::SetCurrency2(int balance) {
    AddGreenCash(SaturatedDifference(balance, GetNumGreenCash()), "", "", false);
}

void PKXProgressionHandler::CapPowerups() {
    constexpr int Most = 99;
    // Powerups are numbered from 1. A count of 120 is written back as 99; counts up to 99 are not
    // written at all.
    for (int number = 1; number <= Stats::NUM_TYPES_OF_POWERUPS; number++) {
        if (GetPowerupCount(number) > Most) Kept<int>(Stats::Numbered(Stats::NUM_POWERUP, number)).Set(Most);
    }
}

int PKXProgressionHandler::GetNumWishlistSlots() const {
    return WishlistSlots.Get(_startingWishlistSlots);
}

void PKXProgressionHandler::AddWishlistSlots(int wishlistSlotsToAdd) {
    const int slots = SaturatedSum(GetNumWishlistSlots(), wishlistSlotsToAdd);
    if (wishlistSlotsToAdd != 0 && slots < _maxWishlistSlots) WishlistSlots.Set(slots);
}

bool PKXProgressionHandler::GetInterstitialDisabledBecauseIAP() const {
    return AreInterstitialsOff.Get();
}

void PKXProgressionHandler::SetInterstitialDisabledBecauseIAP(bool disabled) {
    AreInterstitialsOff.Set(disabled);
}

// ---- claimed rewards

bool PKXProgressionHandler::HasRewardBeenClaimed(Text key, Text reward) const {
    if (reward.empty()) return false;
    Claims& claims = _claims[std::string(key)];
    // The store's change counter tells whether the text can have changed since the last question.
    // While it stands still, the answer comes from the set without reading the store. It starts at
    // -1, so that the first question reads.
    if (std::exchange(claims.asOf, DeviceStore::Changes()) != DeviceStore::Changes()) {
        std::string text = DeviceStore::GetText(key);
        // The counter also moves for other keys, so the text is compared before the costly split.
        if (text != claims.text) {
            const std::vector<std::string> rewards = TextUtility::Split(text, ',');
            claims.rewards = {rewards.begin(), rewards.end()};
            claims.text = std::move(text);
        }
    }
    return claims.rewards.contains(reward);
}

Task<void> PKXProgressionHandler::SetRewardClaimed(Text key, Text reward) {
    // A reward claimed before causes neither a write nor a save. The id must hold no comma,
    // because UpdateRewards would split it into several.
    if (reward.empty() || HasRewardBeenClaimed(key, reward)) return NothingToSave();
    UpdateRewards(key, reward);
    return SaveProgression();
}

Task<void> PKXProgressionHandler::SetRewardUnclaimed(Text key, Text reward) {
    std::vector<std::string> rewards = ClaimList(key);
    // std::erase removes every copy of the reward and returns how many there were; at 0 the list
    // stays unwritten.
    if (reward.empty() || std::erase(rewards, reward) == 0) return NothingToSave();
    SetClaimList(key, rewards);
    return SaveProgression();
}

// Forms the union and keeps the order: a stored "a,b" with "b,c,c" becomes "a,b,c". Claims known
// here are never removed, even when the other list lacks them.
void PKXProgressionHandler::UpdateRewards(Text key, Text raw) {
    if (raw.empty()) return;
    std::vector<std::string> rewards = ClaimList(key);
    std::set<std::string> known(rewards.begin(), rewards.end());
    for (std::string& reward : TextUtility::Split(raw, ',')) {
        // The set takes a copy, so the string can still be moved into the list afterwards.
        if (known.insert(reward).second) rewards.push_back(std::move(reward));
    }
    SetClaimList(key, rewards);
}

// ---- the profile's figures

ProfileStatData PKXProgressionHandler::GetProfileStatData() {
    // With no usable record, this read also writes one, through CreateProfileStatData.
    const std::optional<ProfileStatData> stored = ProfileStats.Find();
    return stored ? *stored : CreateProfileStatData();
}

void PKXProgressionHandler::SetProfileStatData(const ProfileStatData& statData) {
    ProfileStats.Set(statData);
}

// Starts the profile from what the store already knows, so that a player with progress does not
// begin at 0 levels won. The figures not set here keep their defaults.
ProfileStatData PKXProgressionHandler::CreateProfileStatData() {
    CloudServiceHandler* cloud = CloudServiceHandler::Instance();
    const std::string name = cloud != nullptr ? cloud->GetUsername() : "";
    ProfileStatData stats;
    // A name that is too short or begins with "User" counts as not set, as "User123" would.
    // Without a cloud handler the name is empty.
    stats.NameSet = int(name.size()) >= Stats::MIN_USERNAME_LENGTH && !name.starts_with("User");
    stats.AvatarName = "-1"; // none chosen
    stats.LevelsWon = Match3LevelsCompleted();
    stats.BestWinStreak = GetTotalWinStreak();
    SetProfileStatData(stats);
    return stats;
}

void PKXProgressionHandler::AddProfileStatValue(ProfileStatType statType, int value) {
    // A type without a figure reads as 0, and the setter then ignores it.
    SetProfileStatValue(statType, SaturatedSum(GetProfileStatValue(statType), value));
}

void PKXProgressionHandler::SetProfileStatValue(ProfileStatType statType, int value) {
    const auto member = MemberOf(statType);
    if (member == nullptr) return;
    ProfileStatData stats = GetProfileStatData();
    // A best streak of 7 stays 7 when 4 is set; the other figures are simply replaced, even by a
    // lower value.
    stats.*member = statType == ProfileStatType::BEST_WIN_STREAK ? std::max(value, stats.*member) : value;
    SetProfileStatData(stats);
}

int PKXProgressionHandler::GetProfileStatValue(ProfileStatType statType) {
    const auto member = MemberOf(statType);
    return member != nullptr ? GetProfileStatData().*member : 0;
}

void PKXProgressionHandler::SetProfileAvatar(Text avatarName) {
    ProfileStatData stats = GetProfileStatData();
    stats.AvatarName = avatarName;
    SetProfileStatData(stats);
}

void PKXProgressionHandler::SetProfileNameSet(bool nameSet) {
    ProfileStatData stats = GetProfileStatData();
    stats.NameSet = nameSet;
    SetProfileStatData(stats);
}

DESCRIBE(PKXProgressionHandler) {
    Field<&Self::_maxMagnets>();
    Field<&Self::_startingMagnets>();
    Field<&Self::_minutesForMagnetRegen>();
    Field<&Self::_maxMagnetPulls>();
    Field<&Self::_startingWishlistSlots>("startingWishlistSlots");
    Field<&Self::_maxWishlistSlots>("maxWishlistSlots");
    Field<&Self::_startingCash>();
}

}
