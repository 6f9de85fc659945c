/*
 * Implements the parts of the handler that deal with levels, level payouts, purchases and hints.
 * Lasting values go through Kept entries, while a level's results are read from the stats cache. A
 * payout reads these results, changes the balances and marks coins and lives as paid in the same
 * cache, so the cache must not be cleared before the payout.
 */
#include "common/Progression/ProgressionHandler.h"

#include "common/Analytics/AnalyticsManager.h"
#include "common/Progression/CurrencyChange.h"
#include "common/Progression/GameLevelsConfigDataAsset.h"
#include "common/Progression/InGameStats.h"
#include "common/Progression/PaidMoves.h"
#include "common/Values/Kept.h"
#include "engine/App/App.h"
#include "engine/Core/Describe.h"
#include "engine/Store/DeviceStore.h"

namespace Common {

static const Kept<std::string> OneTimePurchases{StatDescriptions::ONE_TIME_PURCHASES, MergeRule::Joined};
static const Kept<int> RandomLevel{StatDescriptions::RANDOM_LEVEL, 1};
static const Kept<bool> AreHintsEnabled{StatDescriptions::HINTS_ENABLED, true};

void ProgressionHandler::OnCreated() {
    // An instance that doesn't get the slot registers no actions and upgrades no records.
    if (!_instance.Take(*this)) return;
    // The store keeps this action, so it holds a Ref and checks it in case the component is gone
    // by then.
    DeviceStore::AddClearAction([self = Ref<ProgressionHandler>(this)] {
        if (self != nullptr) self->OnStoreCleared();
    });
    // Moves lent to a level that is still untouched when the app ends go back to the waiting ones.
    App::AtEnd(&PaidMoves::KeepUnused);
    UpgradeLivesRecords();
}

void ProgressionHandler::OnStoreCleared() {
    _tempCachedBonusWinStreak = _tempCachedTotalWinStreak = _tempCachedBonusLossStreak = 0;
    _isSuperDiscoBallActive = _isSuperDiscoBallUnlocked = false;
}

void ProgressionHandler::SendEarn(const CurrencyChange& change) {
    AnalyticsManager::Instance()->SendEarnVirtualCurrency(
        change.currencyName, change.source, change.subsource, change.amount, change.balance, change.itemType,
        change.itemSubtype, change.itemName, change.itemCount, change.details, change.transactionId);
}

void ProgressionHandler::SendSpend(const CurrencyChange& change) {
    AnalyticsManager::Instance()->SendSpendVirtualCurrency(
        change.currencyName, change.source, change.subsource, change.amount, change.balance, change.itemType,
        change.itemSubtype, change.itemName, change.itemCount, change.details, change.transactionId);
}

StatsCache& ProgressionHandler::LevelStats() {
    return InGameStats::Instance()->StatsCache();
}

int ProgressionHandler::LevelStat(Text key) {
    return LevelStats().Get<int>(key);
}

// ---- levels

std::string ProgressionHandler::GetProgressKey(Text gameMode) {
    std::string key(gameMode);
    // std::toupper is undefined for negative values, which a plain char may have, hence the cast.
    // The mode "classic" gives "CLASSIC" before the suffix.
    for (char& c : key) c = char(std::toupper(static_cast<unsigned char>(c)));
    return key.append(StatDescriptions::LEVELS_COMPLETED_SUFFIX);
}

int ProgressionHandler::GetLevelsCompleted(Text gameMode) {
    return Kept<int>(GetProgressKey(gameMode)).Get();
}

void ProgressionHandler::SetLevelsCompleted(Text gameMode, int levels) {
    Kept<int>(GetProgressKey(gameMode)).Set(levels);
}

int ProgressionHandler::GetMaxLevel(Text gameMode) {
    // The mode makes no difference here: all share the limit from content.
    return GameLevelsConfigDataAsset::Instance().MaxLevel();
}
int ProgressionHandler::Debug_GetMaxLevel() {
    return GameLevelsConfigDataAsset::Instance().DebugMaxLevel();
}

// Asking can also write: while levels remain, the started flag is cleared. If content grows from
// 100 to 120 levels, a player with 100 completed leaves random mode, and it counts as not started
// when he reaches 120.
bool ProgressionHandler::IsInRandomMode(Text gameMode) {
    if (!Settings().DoRandomMode) return false;
    if (GetLevelsCompleted(gameMode) >= GetMaxLevel(gameMode)) return true;
    SetStartedRandomMode(gameMode, false);
    return false;
}

// Unlike the completed levels, the flag's key has the game mode as it is written.
static Kept<bool> HasStartedRandomMode(std::string_view gameMode) {
    return {std::string(gameMode).append("_").append(StatDescriptions::STARTED_RANDOM_MODE)};
}

void ProgressionHandler::SetStartedRandomMode(Text gameMode, bool started) {
    HasStartedRandomMode(gameMode).Set(started);
}

bool ProgressionHandler::GetStartedRandomMode(Text gameMode) const {
    return HasStartedRandomMode(gameMode).Get();
}

void ProgressionHandler::SetRandomLevel(Text gameMode) {
    // One drawn level is stored for all modes, so a draw for one replaces that of another.
    RandomLevel.Set(GameLevelsConfigDataAsset::Instance().DrawRandomLevel());
}

int ProgressionHandler::GetRandomLevel() {
    return RandomLevel.Get();
}

// ---- paying out a level

std::pair<CurrencyType, int> ProgressionHandler::GetLevelReward() {
    return Exchange(LevelStat(StatDescriptions::NUM_COINS));
}

// The first entry for the level's coin variant decides currency and ratio; without a match, the
// defaults of LevelRewardCurrency hold. It only calculates and pays nothing.
std::pair<CurrencyType, int> ProgressionHandler::Exchange(int coins) {
    const int variant = LevelStat(StatDescriptions::COIN_CURRENCY_VARIANT);
    LevelRewardCurrency currency;
    for (const LevelRewardCurrency& candidate : Settings().LevelRewardCurrencies) {
        if (candidate.coinVariant != variant) continue;
        currency = candidate;
        break;
    }
    const float amount = std::nearbyint(currency.amountRatio * float(coins)); // halves to the even neighbour
    // The clamp works in double because INT32_MAX has no exact float: it would round up to a value
    // that int can't hold.
    return {currency.currencyType, int(std::clamp(double(amount), double(INT32_MIN), double(INT32_MAX)))};
}

// Pays the difference between two rounded totals, so that shares add up to what a single payment
// would give. At a ratio of 0.5, 1 coin pays 0 and a later total of 3 pays 2, where the 2 new
// coins rounded alone would give 1.
void ProgressionHandler::UpdateCoinMeta() {
    const int paid = LevelStat(StatDescriptions::NUM_COINS_PAID);
    const int coins = LevelStat(StatDescriptions::NUM_COINS);
    if (coins <= paid) return;
    // Marked before anything is paid, so that a call from within the payment finds nothing left to
    // pay.
    LevelStats().Set(StatDescriptions::NUM_COINS_PAID, coins);
    OnLevelCoinsPaid(coins - paid);
    const auto [currencyType, amount] = Exchange(coins);
    AddCurrency(currencyType, amount - Exchange(paid).second, "gameplay", "levelCompleted", "", 0, "", "");
}

void ProgressionHandler::PayLevelLives(Text subsource, Text source) {
    // The level's lives count only when lives are neither endless nor full. Otherwise they lapse,
    // as the count is cleared below either way.
    if (HasInfiniteTimeExpired(StatDescriptions::INFINITE_LIVES_END_TIME) && GetNumLives() < GetMaxLives())
        UpdateLives(LevelStat(StatDescriptions::NUM_LIVES), subsource, source);
    LevelStats().Set(StatDescriptions::NUM_LIVES, 0); // the last level is paid as both
}

void ProgressionHandler::UpdateMetaProgression() {
    PayLevelLives("level", "gameplay");
    UpdateCoinMeta();
    // Stars leave no mark of payment, unlike coins and lives, so a second call for the same level
    // would add them again.
    AddStars(LevelStat(StatDescriptions::NUM_STARS), "level");
}

void ProgressionHandler::UpdateEndOfContentMetaProgression() {
    PayLevelLives("end_of_content", "");
    UpdateCoinMeta();
}

// ---- smaller things

void ProgressionHandler::AddOneTimePurchase(Text productId) {
    // Ids are joined as "a,b", so an id must not contain a comma. One bought twice stands in the
    // text twice, but once in the set.
    std::string all = GetOneTimePurchases();
    if (!all.empty()) all += ',';
    OneTimePurchases.Set(all.append(productId));
}

std::string ProgressionHandler::GetOneTimePurchases() const {
    return OneTimePurchases.Get();
}

std::set<std::string> ProgressionHandler::GetOneTimePurchasesHashSet() const {
    std::set<std::string> products;
    std::string all = GetOneTimePurchases();
    // Without this return, the comma added below would yield one empty product.
    if (all.empty()) return products;
    // The closing comma lets the loop find the last id like the others: "a,b," gives "a" from 0 to
    // 1 and "b" from 2 to 3.
    all += ',';
    for (size_t begin = 0, end; (end = all.find(',', begin)) != all.npos; begin = end + 1) {
        products.insert(all.substr(begin, end - begin));
    }
    return products;
}

static const Kept<DateTime> ReferAFriendTime{StatDescriptions::REFER_A_FRIEND_TIME};

void ProgressionHandler::SetReferAFriendTime(DateTime date) {
    ReferAFriendTime.Set(date);
}

DateTime ProgressionHandler::GetReferAFriendTime() const {
    return ReferAFriendTime.Get();
}

void ProgressionHandler::SetHintsEnabled(bool enabled) {
    AreHintsEnabled.Set(enabled);
}
bool ProgressionHandler::GetHintsEnabled() const {
    return AreHintsEnabled.Get();
}

DESCRIBE(ProgressionHandler) {}

}
