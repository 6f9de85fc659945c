/*
 * Keeps the counts of boosts and powerups, hands out their one-time unlock gifts and manages the
 * periods in which things are free. Uses and gifts both pass through UpdateBoost or UpdatePowerup
 * into ChangeItems, which stores the new count and then reports it as earned or spent. Free
 * periods are stored as an end time for each item key, and UseBoost looks at it before it takes
 * from the stock. Powerup uses and unlock gifts end with a save to the cloud.
 */
#include "common/Analytics/AnalyticsManager.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Cloud/FollowsPlayer.h"
#include "common/Cloud/Receipt.h"
#include "common/GameModes/GameModeSettings.h"
#include "common/Progression/CurrencyChange.h"
#include "common/Progression/InGameStats.h"
#include "common/Progression/PaidMoves.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Time/Waits.h"
#include "common/Values/Kept.h"
#include "common/Values/Sums.h"
#include "engine/Time/Clock.h"

namespace Common {

// GetBoostCount and GetPowerupCount read through these patterns, while ChangeItems writes to keys
// made by StatDescriptions::Numbered. Both must yield the same key for a number, or the counts
// read would not be the counts written.
static const KeptEach<int> Boosts{"NUM_BOOST{0}"}, Powerups{"NUM_POWERUP{0}"};
// Their gifts come once.
static const KeptEach<bool> IsBoostUnlocked{"UNLOCKED_BOOST{0}", MergeRule::Higher};
static const KeptEach<bool> IsPowerupUnlocked{"UNLOCKED_POWERUP{0}", MergeRule::Higher};
// Nothing below refers to this object: its effect comes from being constructed with these keys.
// With MergeRule::Higher the later of two end times is the one to keep.
static const FollowsPlayer freeForAWhile{MergeRule::Higher,
                                         {StatDescriptions::INFINITE_LIVES_END_TIME,
                                          "INFINITE_BOOST_END_TIME*", "INFINITE_POWERUP_END_TIME*",
                                          StatDescriptions::X2_MULTIPLIER_END_TIME}};

using Text = std::string_view;

// The item's id takes the place of a currency name, so a boost is reported like a currency of its
// own. Amount and balance are left for the caller to fill in.
static CurrencyChange Report(std::string itemId, Text itemType, Text source, Text subsource,
                             Text transactionId, Text details) {
    CurrencyChange report{.currencyName = std::move(itemId)};
    report.itemType = itemType;
    report.source = source;
    report.subsource = subsource;
    report.transactionId = transactionId;
    report.details = details;
    return report;
}

// ---- boosts and powerups

int ProgressionHandler::GetBoostCount(int boostNum) const {
    return Boosts(boostNum).Get();
}

int ProgressionHandler::GetPowerupCount(int powerupNum) const {
    return Powerups(powerupNum).Get();
}

// The sign of the change decides the report, whose amount is positive either way. With 5 held, a
// change of -2 stores 3 and sends a spend of 2. A change of 0 sends nothing. Unlike the coin
// methods, this stores the count before it reports.
void ProgressionHandler::ChangeItems(const std::string& key, int change, CurrencyChange report) {
    const Kept<int> count(key);
    report.balance = std::max(0, SaturatedSum(count.Get(), change));
    count.Set(report.balance);
    // A plain minus would overflow for the lowest int, whose positive counterpart does not fit,
    // hence the saturated difference.
    report.amount = change < 0 ? SaturatedDifference(0, change) : change;
    if (change > 0) SendEarn(report);
    if (change < 0) SendSpend(report);
}

void ProgressionHandler::UpdateBoost(int boostNum, int boostsToAdd, Text source, Text subsource,
                                     Text transactionId, Text details) {
    ChangeItems(StatDescriptions::Numbered(StatDescriptions::NUM_BOOST, boostNum), boostsToAdd,
                Report(BoostNumberToItemID(boostNum), "booster", source, subsource, transactionId, details));
}

void ProgressionHandler::UpdatePowerup(int powerupNum, int powerupsToAdd, Text source, Text subsource,
                                       Text transactionId, Text details) {
    ChangeItems(
        StatDescriptions::Numbered(StatDescriptions::NUM_POWERUP, powerupNum), powerupsToAdd,
        Report(PowerupNumberToItemID(powerupNum), "powerUp", source, subsource, transactionId, details));
}

// During a free period the stock stays as it is, but the level stat is still written and
// OnBoostUsed still fires. It fires last, so listeners find the count already reduced.
void ProgressionHandler::UseBoost(int boostNum, int numToUse) {
    LevelStats().Set(StatDescriptions::Numbered(StatDescriptions::NUM_BOOST, boostNum), numToUse);
    if (HasInfiniteTimeExpired(
            StatDescriptions::Numbered(StatDescriptions::INFINITE_BOOST_END_TIME, boostNum)))
        UpdateBoost(boostNum, -numToUse, "gameplay", "match3", "", "");
    OnBoostUsed()(boostNum);
}

void ProgressionHandler::UsePowerup(int powerupNum, int numToUse) {
    LevelStats().Set(StatDescriptions::Numbered(StatDescriptions::NUM_POWERUP, powerupNum), numToUse);
    PaidMoves::Use();
    UpdatePowerup(powerupNum, -numToUse, "gameplay", "match3", "", "");
    // Comes after the count has changed, so that the save can include the new number.
    SaveStatsToCloud();
}

// True the first time.
static bool Mark(const Kept<bool>& isUnlocked) {
    if (isUnlocked.Get()) return false;
    isUnlocked.Set(true);
    return true;
}

// The mark is set before the gift, so a second call returns at once and gives nothing. The receipt
// carries the mark's key and lives until the method returns, which spans both the gift and the
// save.
void ProgressionHandler::UnlockBoost(int boostNum, int boostsToAward) {
    if (!Mark(IsBoostUnlocked(boostNum))) return;
    const Receipt receipt(IsBoostUnlocked(boostNum).Key());
    UpdateBoost(boostNum, boostsToAward, "tutorial", "match3", "", "");
    SaveStatsToCloud();
}

void ProgressionHandler::UnlockPowerup(int powerupNum, int powerupsToAward) {
    if (!Mark(IsPowerupUnlocked(powerupNum))) return;
    const Receipt receipt(IsPowerupUnlocked(powerupNum).Key());
    UpdatePowerup(powerupNum, powerupsToAward, "tutorial", "unlockPowerupTutorial", "", "");
    SaveStatsToCloud();
}

// Nobody waits for it: the device store has it all.
void ProgressionHandler::SaveStatsToCloud() {
    // Without a cloud service the pointer is null and the call does nothing.
    if (ICloudIOService* cloud = CloudServiceHandler::CloudIO()) {
        cloud->SaveStats();
    }
}

// The name that the last game mode's library gives the item, else its key.
static std::string ItemIdOf(std::string_view keyPrefix, int number, std::string gameMode,
                            std::vector<BoosterOrPowerupInfo> BoosterAndPowerupGameModeLibrary::* items) {
    // Before a first game mode has been stored the name is empty, and the Match3 library is used.
    if (gameMode.empty()) gameMode = "Match3";
    const auto* library = GameModeSettings::GetBoosterAndPowerupGameModeSettings(gameMode);
    // Item numbers begin at 1 and the list at 0, so number 1 is the first entry. In a list of
    // three, numbers 0 and 4 both fall back to the key. The null test has to stay first, since the
    // size is read through the pointer.
    const bool isListed = library != nullptr && number >= 1 && number <= int((library->*items).size());
    return isListed ? (library->*items)[size_t(number) - 1].ItemID
                    : StatDescriptions::Numbered(keyPrefix, number);
}

std::string ProgressionHandler::BoostNumberToItemID(int boostNum) {
    return ItemIdOf(StatDescriptions::NUM_BOOST, boostNum, GetLastGameMode(),
                    &BoosterAndPowerupGameModeLibrary::BoosterLibrary);
}

std::string ProgressionHandler::PowerupNumberToItemID(int powerupNum) {
    return ItemIdOf(StatDescriptions::NUM_POWERUP, powerupNum, GetLastGameMode(),
                    &BoosterAndPowerupGameModeLibrary::PowerupLibrary);
}

// ---- things that are free for a while

static constexpr int MostFreeDays = 31;

DateTime ProgressionHandler::GetInfiniteEndTime(Text itemKey) const {
    // A clock that was years ahead makes nothing free for good. One that is set back by some hours takes nothing.
    const DateTime end = Kept<DateTime>(itemKey).Get();
    // SetInfiniteEndTime goes no further than 31 days ahead, and the extra day here leaves room
    // for a clock set back. An end 31 days and 5 hours away still counts, one 33 days away is
    // treated as long past.
    return Waits::IsAhead(end, Clock::UtcNow().AddDays(MostFreeDays + 1)) ? DateTime::MinValue() : end;
}

bool ProgressionHandler::HasInfiniteTimeExpired(Text itemKey) const {
    return Clock::UtcNow() >= GetInfiniteEndTime(itemKey);
}

// Cuts the item number off the end of the key, so a key ending in 12 loses both digits before it
// is compared. A key of nothing but digits becomes empty, because npos + 1 wraps to 0, and no type
// matches.
static std::string InfiniteItemType(std::string_view itemKey) {
    const std::string_view kind = itemKey.substr(0, itemKey.find_last_not_of("0123456789") + 1);
    if (kind == StatDescriptions::INFINITE_LIVES_END_TIME) return "life";
    if (kind == StatDescriptions::INFINITE_BOOST_END_TIME) return "booster";
    if (kind == StatDescriptions::INFINITE_POWERUP_END_TIME) return "powerUp";
    return "";
}

// New minutes are added to what is left: with 20 minutes left, 60 more end the period in 80
// minutes, and 80 is the reported balance. The lives key also fills the lives up, and UpdateLives
// takes none while the period runs.
void ProgressionHandler::SetInfiniteEndTime(Text itemKey, int infiniteDurationMinutes, Text source,
                                            Text subsource, Text transactionId, Text details) {
    if (itemKey == StatDescriptions::INFINITE_LIVES_END_TIME)
        AddLivesWithMaximum(GetMaxLives(), "infinite_lives_regen");
    const DateTime now = Clock::UtcNow();
    // A period that is over would give a negative rest and eat into the new minutes, so it counts
    // as zero.
    const TimeSpan left = std::max(GetInfiniteEndTime(itemKey) - now, TimeSpan::Zero());
    Kept<DateTime>(itemKey).Set(
        std::min(now + left + TimeSpan::FromMinutes(infiniteDurationMinutes), now.AddDays(MostFreeDays)));

    CurrencyChange report = Report(AnalyticsManager::Instance()->GetAnalyticNameFromType(itemKey),
                                   InfiniteItemType(itemKey), source, subsource, transactionId, details);
    report.itemSubtype = "infinite";
    report.amount = report.itemCount = infiniteDurationMinutes;
    // The minutes are cut to the int range while still a double, since casting a larger double to
    // int is undefined.
    report.balance =
        SaturatedSum(infiniteDurationMinutes, int(std::min(left.TotalMinutes(), double(INT32_MAX))));
    SendEarn(report);
}

}
