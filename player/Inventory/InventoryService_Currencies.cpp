/*
 * Changes the player's balances, the season pass state and the owned stickers and backgrounds.
 * Additions use SaturatedSum, so a balance stops at the limit instead of wrapping; spending goes
 * through Take, which refuses an amount above the balance before anything else happens. Take only
 * changes the value in memory, so its callers must then save, directly or through
 * ReportSeasonPassCurrency or ReportSeasonPass. Listeners are told once the new balance is in
 * place.
 */
#include "common/Progression/InGameStats.h"
#include "common/Values/Kept.h"
#include "common/Values/Sums.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/Features/FeatureLockService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Save/StatDescriptions.h"
#include "player/Seasons/SeasonProgressService.h"
#include "player/Signals/Signals.h"

namespace Snorb {

namespace {

const Kept<int> CachedBonus{"EventBonusCache", -1};

// The refusal has places for the amount and the balance.
bool Take(int& balance, int amount, const char* refusal) {
    // An amount equal to the balance passes: 5 of 5 leaves 0, while 6 of 5 returns false and
    // leaves 5. Callers stop on false, so no save or event follows.
    if (balance < amount) {
        Log::Warning(Format(refusal, amount, balance));
        return false;
    }
    balance = SaturatedDifference(balance, amount);
    return true;
}

}

// ---- the season pass

void InventoryService::OnLevelCleared() {
    if (_featureLocks.IsFeatureLocked(Feature::SeasonPass))
        return Log::Info("Season pass currency not added on level completion: feature still locked!");
    // The locked case has returned already, so neither the balance nor the stat moves then. Both
    // go up by the same 1 and should be changed together.
    AddSeasonPassCurrency(1);
    // For the menu to fly it in.
    InGameStats::Instance()->StatsCache().Increment(StatDescriptions::CUSTOM_REWARD_SEASON_CURRENCY, 1);
}

void InventoryService::AddSeasonPassCurrency(int amount) {
    _counters.SeasonPassCurrency = SaturatedSum(SeasonPassCurrency(), amount);
    ReportSeasonPassCurrency();
}

bool InventoryService::SpendSeasonPassCurrency(int amount) {
    if (!Take(_counters.SeasonPassCurrency, amount,
              "Not enough season pass currency for spending ({0} > {1})"))
        return false;
    ReportSeasonPassCurrency();
    return true;
}

// Expects the new balance in the counter already, since the event reads it from there.
void InventoryService::ReportSeasonPassCurrency() {
    Save();
    // A level may be won before the seasons have been read, or where there are none.
    OnSeasonPassCurrencyChanged()({SeasonPassCurrency(), SeasonProgressService::SeasonIndexCache()});
}

int InventoryService::IncreaseSeasonPassBonusIndex() {
    Change(_counters.SeasonPassBonusIndex, SaturatedSum(SeasonPassBonusIndex(), 1));
    Log::Info("Increased season pass bonus index to: " + ToText(SeasonPassBonusIndex()));
    return SeasonPassBonusIndex();
}

void InventoryService::ResetSeasonPassBonusIndex() {
    Change(_counters.SeasonPassBonusIndex, 0);
    Log::Info("Reset season pass bonus index to: " + ToText(SeasonPassBonusIndex()));
}

void InventoryService::SetSeasonStart(int start) {
    // Compared before Change overwrites the old start. Passing the same start again leaves
    // _tokensSeason alone.
    if (start != SeasonStart()) _tokensSeason = 0;
    Change(_counters.SeasonStart, start);
}

void InventoryService::PurchaseSeasonPassVip() {
    _counters.SeasonPassVipActive = 1;
    ReportSeasonPass();
    Log::Info("Purchased season pass VIP");
}

void InventoryService::ExpireSeasonPassVip() {
    _counters.SeasonPassVipActive = _counters.SeasonPassCurrency = 0;
    ReportSeasonPass();
    Log::Info("Expired season pass VIP");
}

// Token changes come through here too, so the signal also fires when the VIP state is the same as
// before.
void InventoryService::ReportSeasonPass() {
    Save();
    _signals.Fire(SeasonPassUpdatedSignal{IsSeasonPassVipActive()});
}

int InventoryService::GetCurrentSeasonIndex() {
    // Without a valid cached index the answer is 1, with an error in the log as the only sign of
    // it.
    if (SeasonProgressService::ValidSeasonIndexCache()) return SeasonProgressService::SeasonIndexCache();
    Log::Error("No season index available in cache!");
    return 1;
}

std::string InventoryService::SeasonPassRewardKey(int seasonId, SeasonPassRewardType rewardType,
                                                  int rewardId) {
    // For season 3 and reward 7 the base is followed by 3, the type and 7, joined by dashes. These
    // three values alone decide the key.
    return Format("{0}{1}-{2}-{3}", SeasonPassRewardKeyBase, seasonId, rewardType, rewardId);
}

// ---- tokens, tickets, keys

bool InventoryService::AddSeasonCurrency(SeasonCurrencyType type, int amount) {
    // Checked before anything is changed, so a refused type returns false with the tokens
    // untouched and no event raised.
    if (type != SeasonCurrencyType::SeasonToken) {
        Log::Error(Format("Currency type '{0}' not found in season currencies", type));
        return false;
    }
    _seasonTokens = SaturatedSum(_seasonTokens, amount);
    OnCurrencyChanged()("SeasonToken", amount, "");
    ReportSeasonPass();
    return true;
}

bool InventoryService::SpendSeasonCurrency(int amount, Text source, Text subsource, Text details,
                                           bool sendAnalytics) {
    if (!Take(_seasonTokens, amount, "Not enough currency 'SeasonToken' for spending")) return false;
    // Spending is reported as a negative amount. sendAnalytics switches off the analytics event
    // alone, not this one or the signal.
    OnCurrencyChanged()("SeasonToken", -amount, source);
    ReportSeasonPass();
    if (sendAnalytics)
        AnalyticsEventService::SendSpendCurrencyEvent(amount, 0, "tokens", source, subsource, "", 0, details);
    return true;
}

void InventoryService::AddLastChanceCurrency(int amount) {
    SetLastChanceCurrency(SaturatedSum(LastChanceCurrency(), amount));
    OnCurrencyChanged()("Ticket", amount, "");
    _signals.Fire(LastChanceCurrencyUpdatedSignal{LastChanceCurrency()});
}

bool InventoryService::SpendLastChanceCurrency(int amount) {
    if (!Take(_counters.LastChanceCurrency, amount,
              "Not enough last chance currency for spending ({0} > {1})"))
        return false;
    OnCurrencyChanged()("Ticket", -amount, "lastChanceClaw");
    // Take wrote the counter directly, so it has to be saved here; AddLastChanceCurrency goes
    // through SetLastChanceCurrency instead.
    Save();
    _signals.Fire(LastChanceCurrencyUpdatedSignal{LastChanceCurrency()});
    return true;
}

void InventoryService::AddKeys(int amount) {
    Change(_counters.KeyCurrency, SaturatedSum(KeyCurrency(), amount));
    OnCurrencyChanged()("Key", amount, "");
}

bool InventoryService::SpendKeys(int amount) {
    if (!Take(_counters.KeyCurrency, amount, "Not enough keys for spending ({0} > {1})")) return false;
    OnCurrencyChanged()("Key", -amount, "wishlist");
    Save();
    return true;
}

void InventoryService::AddEventBonus(int amount) {
    SetEventBonus(SaturatedSum(EventBonus(), amount));
}

// Copies the bonus into a separately kept value. ReadEventBonusCache returns that copy, not the
// live EventBonus.
void InventoryService::WriteEventBonusCache() const {
    CachedBonus.Set(EventBonus());
}

int InventoryService::ReadEventBonusCache() {
    return CachedBonus.Get();
}

void InventoryService::AddCollectionScore(int amount) {
    _collectionScore.AddCollectionScore(amount);
}

// ---- stickers and backgrounds

void InventoryService::AddBackground(const std::string& backgroundId, Text source, Text subsource,
                                     Text details) {
    // Scored before the id enters _ownedBackgrounds, so the collection does not yet hold it at
    // that moment; AddSticker keeps the same order.
    _collectionScore.AddCollectionScoreForBackground(backgroundId);
    _ownedBackgrounds.insert(backgroundId);
    Save();
    AnalyticsEventService::SendUnlockEvent(source, "background",
                                           AnalyticsEventService::GetAnalyticsBackgroundName(backgroundId),
                                           subsource, details, 0);
    OnStickerBackgroundCollectionChanged()();
}

void InventoryService::AddSticker(const std::string& stickerId, Text source, Text subsource, Text details) {
    _collectionScore.AddCollectionScoreForSticker(stickerId);
    _ownedStickers.insert(stickerId);
    Save();
    AnalyticsEventService::SendUnlockEvent(
        source, "sticker", AnalyticsEventService::GetAnalyticsStickerName(stickerId), subsource, details, 0);
    OnStickerBackgroundCollectionChanged()();
}

}
