/*
 * Changes the player's coins, stars and two further currencies, and reports the changes. For
 * coins, stars and the second currency, an add or spend builds a CurrencyChange, works out the
 * balance after the change, hands the report to SendEarn or SendSpend and then stores that
 * balance. Coins and stars refuse a spend that the balance cannot cover, while the second currency
 * stops at zero. The third has a plain add here and no spending. AddCurrency, SpendCurrency and
 * GetCurrencyCount choose among these methods by CurrencyType.
 */
#include "common/Analytics/AnalyticsManager.h"
#include "common/Progression/CurrencyChange.h"
#include "common/Progression/InGameStats.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Values/Kept.h"

namespace Common {

using Text = std::string_view;

// The methods below keep no copy of a balance: they read and write through these handles on every
// call.
static const Kept<int> Coins{StatDescriptions::NUM_COINS}, Stars{StatDescriptions::NUM_STARS},
    Cash{StatDescriptions::NUM_CURRENCY_2}, ThirdCurrency{ProgressionHandler::CURRENCY_3};

// Leaves the balance unset, because the caller has to work it out from the stored count before the
// report is sent.
static CurrencyChange Report(Text currencyName, Text source, Text subsource, int amount, Text itemType = {},
                             Text itemName = {}, int itemCount = 0, std::string details = {},
                             Text transactionId = {}) {
    CurrencyChange report;
    report.currencyName = currencyName;
    report.source = source;
    report.subsource = subsource;
    report.amount = amount;
    report.itemType = itemType;
    report.itemName = itemName;
    report.itemCount = itemCount;
    report.details = std::move(details);
    report.transactionId = transactionId;
    return report;
}

// ---- coins

// The analysis knows the long forms by this mark.
static std::string CoinDetails(Text details) {
    return std::string("TESTING,").append(details);
}

// The starting coins from the settings stand in until a count is stored. A new player with 1000
// starting coins who earns 50 gets 1050 written by EarnCoins.
int ProgressionHandler::GetNumCoins() const {
    return Coins.Get(Settings().StartingCoins);
}

void ProgressionHandler::AddCoins(int coinsToAdd, Text source, Text subsource, int itemCount, Text details,
                                  Text transactionId) {
    EarnCoins(Report(COINS_CURRENCY_NAME, source, subsource, coinsToAdd, "hardCurrency", {}, itemCount,
                     CoinDetails(details), transactionId));
}

// Here subsource comes first and source last, unlike in the long form. The details stay empty,
// without the mark that CoinDetails puts in front.
void ProgressionHandler::AddCoins(Text subsource, int coinsToAdd, Text source) {
    EarnCoins(Report(COINS_CURRENCY_NAME, source, subsource, coinsToAdd, "hardCurrency"));
}

// Both forms of AddCoins end here. The report goes out before the count is stored, so code that
// SendEarn reaches still reads the old count and finds the new one in change.balance.
void ProgressionHandler::EarnCoins(CurrencyChange change) {
    if (change.amount == 0) return;
    change.balance = SaturatedSum(GetNumCoins(), change.amount);
    SendEarn(change);
    Coins.Set(change.balance);
}

void ProgressionHandler::SpendCoins(int coinsToSpend, Text source, Text subsource, Text itemName,
                                    int itemCount, Text details, Text transactionId) {
    PayCoins(Report(COINS_CURRENCY_NAME, source, subsource, coinsToSpend, "hardCurrency", itemName, itemCount,
                    CoinDetails(details), transactionId));
}

void ProgressionHandler::SpendCoins(Text subsource, int coinsToSpend, Text source) {
    PayCoins(Report(COINS_CURRENCY_NAME, source, subsource, coinsToSpend, "hardCurrency"));
}

// Nothing tells the caller that a payment was refused, so the balance must be checked before
// something is given in return. With 100 coins, a price of 150 makes the balance -50 and the
// method returns with no report, no change and no entry in the level stats. A price of 100 leaves
// 0 and goes through.
void ProgressionHandler::PayCoins(CurrencyChange change) {
    change.balance = SaturatedDifference(GetNumCoins(), change.amount);
    if (change.amount == 0 || change.balance < 0) return;
    SendSpend(change);
    Coins.Set(change.balance);
    LevelStats().Increment(StatDescriptions::NUM_COINS_SPENT, change.amount);
}

// The coin cache is a number in the level stats, apart from the player's balance. Filling,
// reducing or clearing it does not touch the stored coins.
void ProgressionHandler::AddToCoinCache(int amount) {
    LevelStats().Increment(COIN_CACHE, amount);
}

// Stops at zero: taking 50 from a cache of 30 leaves 0, not -20.
void ProgressionHandler::RemoveFromCoinCache(int amount) {
    LevelStats().Set(COIN_CACHE, std::max(0, SaturatedDifference(GetCoinsCacheValue(), amount)));
}

void ProgressionHandler::ClearCoinCache() {
    LevelStats().Set(COIN_CACHE, 0);
}

int ProgressionHandler::GetCoinsCacheValue() const {
    return LevelStat(COIN_CACHE);
}

// ---- stars

int ProgressionHandler::GetNumStars() {
    return Stars.Get(Settings().StartingStars);
}

void ProgressionHandler::AddStars(int starsToAdd, Text subsource) {
    if (starsToAdd == 0) return;
    CurrencyChange change = Report(STARS_CURRENCY_NAME, "gameplay", subsource, starsToAdd);
    change.balance = SaturatedSum(GetNumStars(), starsToAdd);
    SendEarn(change);
    Stars.Set(change.balance);
}

// A price above the balance is dropped silently, as in PayCoins, but star spending is not counted
// in the level stats.
void ProgressionHandler::SpendStars(int starsToSpend, Text subsource) {
    CurrencyChange change = Report(STARS_CURRENCY_NAME, "gameplay", subsource, starsToSpend);
    change.balance = SaturatedDifference(GetNumStars(), starsToSpend);
    if (starsToSpend == 0 || change.balance < 0) return;
    SendSpend(change);
    Stars.Set(change.balance);
}

// ---- the second and third currency

static CurrencyChange CashReport(int amount, int balance, Text source, Text subsource, Text itemName,
                                 int itemCount, Text details, Text transactionId) {
    CurrencyChange change =
        Report("cash", source, subsource, amount,
               AnalyticsManager::Instance()->GetAnalyticNameFromType("CURRENCY_2_ITEM_TYPE"), itemName,
               itemCount, std::string(details), transactionId);
    // Report has no parameter for the balance, so the number that the caller has already held at
    // zero or above goes in here.
    change.balance = balance;
    return change;
}

int ProgressionHandler::GetCurrency2() {
    return Cash.Get();
}

// Stores the number as it comes. The add and spend methods below clamp it at zero before they call
// this.
void ProgressionHandler::SetCurrency2(int balance) {
    Cash.Set(balance);
}

// There is no early return for zero, so such a call is still reported. A negative amount can bring
// the balance down to 0 but not below.
void ProgressionHandler::AddCurrency2(int amount, Text source, Text subsource, Text itemName, int itemCount,
                                      Text details, Text transactionId) {
    const int balance = std::max(0, SaturatedSum(GetCurrency2(), amount));
    SendEarn(CashReport(amount, balance, source, subsource, itemName, itemCount, details, transactionId));
    SetCurrency2(balance);
}

// Does not refuse as PayCoins does: with 3 held, spending 5 stores 0. A caller that must prevent
// this has to compare GetCurrency2 with the price first.
void ProgressionHandler::SpendCurrency2(int amount, Text source, Text subsource, Text itemName, int itemCount,
                                        Text details, Text transactionId) {
    const int balance = std::max(0, SaturatedDifference(GetCurrency2(), amount));
    SendSpend(CashReport(amount, balance, source, subsource, itemName, itemCount, details, transactionId));
    SetCurrency2(balance);
}

int ProgressionHandler::GetCurrency3() {
    return ThirdCurrency.Get();
}

// This basic version changes the stored count and uses nothing but the amount.
void ProgressionHandler::AddCurrency3(int amount, Text source, Text subsource, Text itemName, int itemCount,
                                      Text details, Text transactionId) {
    ThirdCurrency.Add(amount);
}

// Takes nothing from the balance, so a game in which this currency can be spent has to bring its
// own version.
void ProgressionHandler::SpendCurrency3(int amount, Text source, Text subsource, Text itemName, int itemCount,
                                        Text details, Text transactionId) {
    Log::Error("[Progression] SpendCurrency3 requires a game specific implementation");
}

// ---- any of them

int ProgressionHandler::GetCurrencyCount(CurrencyType currencyType) {
    switch (currencyType) {
    case CurrencyType::CURRENCY_1:
        return GetNumCoins();
    case CurrencyType::CURRENCY_2:
        return GetCurrency2();
    case CurrencyType::CURRENCY_3:
        return GetCurrency3();
    default:
        // NONE and unknown numbers read as an empty balance.
        return 0;
    }
}

// Earned coins carry no item name, so itemName is dropped for CURRENCY_1. A type outside the three
// cases changes nothing and logs nothing.
void ProgressionHandler::AddCurrency(CurrencyType currencyType, int amount, Text source, Text subsource,
                                     Text itemName, int itemCount, Text details, Text transactionId) {
    switch (currencyType) {
    case CurrencyType::CURRENCY_1:
        AddCoins(amount, source, subsource, itemCount, details, transactionId);
        break;
    case CurrencyType::CURRENCY_2:
        AddCurrency2(amount, source, subsource, itemName, itemCount, details, transactionId);
        break;
    case CurrencyType::CURRENCY_3:
        AddCurrency3(amount, source, subsource, itemName, itemCount, details, transactionId);
        break;
    default:
        break;
    }
}

// What happens when the price is too high depends on the type: coins stay untouched, the second
// currency falls to 0 and the third logs an error.
void ProgressionHandler::SpendCurrency(CurrencyType currencyType, int amount, Text source, Text subsource,
                                       Text itemName, int itemCount, Text details, Text transactionId) {
    switch (currencyType) {
    case CurrencyType::CURRENCY_1:
        SpendCoins(amount, source, subsource, itemName, itemCount, details, transactionId);
        break;
    case CurrencyType::CURRENCY_2:
        SpendCurrency2(amount, source, subsource, itemName, itemCount, details, transactionId);
        break;
    case CurrencyType::CURRENCY_3:
        SpendCurrency3(amount, source, subsource, itemName, itemCount, details, transactionId);
        break;
    default:
        break;
    }
}

}
