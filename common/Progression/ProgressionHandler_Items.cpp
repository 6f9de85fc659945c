#include "common/Analytics/AnalyticsManager.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Cloud/FollowsPlayer.h"
#include "common/Cloud/Receipt.h"
#include "common/Events/EventManager.h"
#include "common/GameModes/GameModeSettings.h"
#include "common/Progression/CurrencyChange.h"
#include "common/Progression/FreeTimeWaits.h"
#include "common/Progression/InGameStats.h"
#include "common/Progression/LevelTally.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "common/Progression/PaidMoves.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Time/Waits.h"
#include "common/Values/Kept.h"
#include "common/Values/Sums.h"
#include "engine/App/App.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"

namespace Common {

static const KeptEach<int> Boosts{"NUM_BOOST{0}"}, Powerups{"NUM_POWERUP{0}"};
// Their gifts come once.
static const KeptEach<bool> IsBoostUnlocked{"UNLOCKED_BOOST{0}", MergeRule::Higher};
static const KeptEach<bool> IsPowerupUnlocked{"UNLOCKED_POWERUP{0}", MergeRule::Higher};
static const FollowsPlayer freeForAWhile{MergeRule::Prolonged,
                                         {"INFINITE_LIVES_END_TIME*", "INFINITE_BOOST_END_TIME*",
                                          "INFINITE_POWERUP_END_TIME*", "X2_MULTIPLIER_END_TIME*"}};

using Text = std::string_view;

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

void ProgressionHandler::ChangeItems(const std::string& key, int change, CurrencyChange report) {
    const Kept<int> count(key);
    report.balance = std::max(0, SaturatedSum(count.Get(), change));
    count.Set(report.balance);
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

// The boosts that were taken into a level which is still untouched, by number.
struct TakenBoosts {
    RECORD(TakenBoosts)

    std::map<int, int> Counted, Endless;
};

DESCRIBE(TakenBoosts) {
    Field<&Self::Counted>();
    Field<&Self::Endless>();
}

static const Kept<TakenBoosts> UntouchedLevel{StatDescriptions::UNTOUCHED_LEVEL};

void ProgressionHandler::UseBoost(int boostNum, int numToUse) {
    const std::string key = StatDescriptions::Numbered(StatDescriptions::NUM_BOOST, boostNum);
    LevelStats().Set(key, numToUse);
    LevelTally::Add(key, numToUse);
    const bool isEndless = !HasInfiniteTimeExpired(
        StatDescriptions::Numbered(StatDescriptions::INFINITE_BOOST_END_TIME, boostNum));
    if (!isEndless) UpdateBoost(boostNum, -numToUse, "gameplay", "match3", "", "");
    TakenBoosts taken = UntouchedLevel.Get();
    (isEndless ? taken.Endless : taken.Counted)[boostNum] += numToUse;
    UntouchedLevel.Set(taken);
}

void ProgressionHandler::UsePowerup(int powerupNum, int numToUse) {
    LevelStats().Set(StatDescriptions::Numbered(StatDescriptions::NUM_POWERUP, powerupNum), numToUse);
    TouchLevel();
    UpdatePowerup(powerupNum, -numToUse, "gameplay", "match3", "", "");
    SaveStatsToCloud();
}

bool ProgressionHandler::IsLevelUntouched() const {
    return UntouchedLevel.Has();
}

void ProgressionHandler::BeginUntouchedLevel() {
    if (!IsLevelUntouched()) UntouchedLevel.Set({});
}

void ProgressionHandler::TouchLevel() {
    // It may have lain open since before an event began.
    if (IsLevelUntouched()) EventManager::Instance()->CountLevelForNewEvents();
    UntouchedLevel.Delete();
    PaidMoves::Use();
}

void ProgressionHandler::LeaveUntouchedLevel() {
    const TakenBoosts taken = UntouchedLevel.Get();
    for (const auto& [boostNum, count] : taken.Counted)
        UpdateBoost(boostNum, count, "gameplay", "level_left", "", "");
    for (const auto& boosts : {taken.Counted, taken.Endless}) {
        for (const auto& [boostNum, count] : boosts)
            LevelTally::Add(StatDescriptions::Numbered(StatDescriptions::NUM_BOOST, boostNum), -count);
    }
    PaidMoves::KeepUnused();
    UntouchedLevel.Delete();
}

// True the first time.
static bool Mark(const Kept<bool>& isUnlocked) {
    if (isUnlocked.Get()) return false;
    isUnlocked.Set(true);
    return true;
}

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

// Everything is in the device store already; whatever becomes of the copy, nobody waits for it.
void ProgressionHandler::SaveStatsToCloud() {
    if (ICloudIOService* cloud = CloudServiceHandler::CloudIO()) {
        cloud->SaveStats();
    }
}

// The name that the last game mode's library gives the item, else its key.
static std::string ItemIdOf(std::string_view keyPrefix, int number, std::string gameMode,
                            std::vector<BoosterOrPowerupInfo> BoosterAndPowerupGameModeLibrary::*items) {
    if (gameMode.empty()) gameMode = "Match3";
    const auto* library = GameModeSettings::GetBoosterAndPowerupGameModeSettings(gameMode);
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

using End = Kept<DateTime>;

// Of what was given before there was a beginning, nobody knows the length.
static constexpr TimeSpan Longest{7, 0, 0, 0};

static Kept<DateTime> BeginningOf(const End& item) {
    return Kept<DateTime>(FreeTime::BeginningOf(item.Key()));
}

static TimeSpan LengthOf(const End& item) {
    const DateTime begun = BeginningOf(item).Get(), end = item.Get();
    return begun > DateTime::MinValue() && begun < end ? end - begun : Longest;
}

// The end that it had before this run of the game gave more. What was over by then may only have been so by a clock that was
// ahead.
static End EarlierEndOf(const End& item) {
    return End(item.Key() + "_EARLIER");
}

// Of an end that a clock wrote which was ahead: what was given by it follows what goes on by the right one.
static std::optional<DateTime> EndAfterEarlier(const End& item, DateTime begun, DateTime end, DateTime now) {
    const DateTime earlier = EarlierEndOf(item).Get();
    // That one, too, unless it lies days ahead.
    const TimeSpan longest = std::min(LengthOf(EarlierEndOf(item)) + TimeSpan::FromDays(1), Longest);
    if (!Waits::GoesOnUntil(earlier, longest, now)) return std::nullopt;
    return earlier + (end - std::max(earlier, begun));
}

// What lay ahead when it was mended. It may have been the clock that was behind: then it holds again.
static End AheadOf(const End& item) {
    return End(item.Key() + "_AHEAD");
}

// When the game was started, by the clock that was last seen with each item it has given since.
static AppStatic<std::map<std::string, DateTime>> startsSeen;

static DateTime StartOfGame() {
    return Clock::UtcNow() - TimeSpan::FromSeconds(Clock::RealSeconds());
}

// The clock may be set while the game is open. What was given since its start has as much left as before. The ends of older
// ones stay: the clock may only have been wrong at the start.
static void FollowClock(const End& item, DateTime now) {
    const auto seen = startsSeen->find(item.Key());
    if (seen == startsSeen->end()) return;
    const TimeSpan change = StartOfGame() - seen->second;
    if (std::abs(change.TotalMinutes()) < 1) return;
    seen->second += change;
    if (item.Get() <= now - change) return;
    const Kept<DateTime> begun = BeginningOf(item);
    const auto mended =
        change < TimeSpan::Zero() ? EndAfterEarlier(item, begun.Get(), item.Get(), now) : std::nullopt;
    if (begun.Has()) begun.Set(begun.Get() + change);
    item.Set(mended.value_or(item.Get() + change));
}

// Or what a clock that was behind has given would be over if the game ends before anybody asks for it.
void ProgressionHandler::OnFrame() {
    for (const auto& [key, start] : *startsSeen) FollowClock(End(key), Clock::UtcNow());
}

// What waits for the player has not run out since.
static void TakeBackFromAhead(const End& item, DateTime now, DateTime since) {
    const End ahead = AheadOf(item);
    const DateTime begun = BeginningOf(ahead).Get(), end = ahead.Get();
    if (now < begun || end <= since || end <= item.Get()) return;
    BeginningOf(item).Set(begun);
    item.Set(end);
}

// It also mends an end that a wrong clock has written.
DateTime ProgressionHandler::GetInfiniteEndTime(Text itemKey) const {
    const End item(itemKey);
    const DateTime now = Clock::UtcNow();
    FollowClock(item, now);
    TakeBackFromAhead(item, now, now);
    const DateTime end = item.Get();
    if (end <= now) return end;
    const TimeSpan length = LengthOf(item);
    if (Waits::GoesOnUntil(end, length, now)) return end;
    const DateTime mended = EndAfterEarlier(item, end - length, end, now).value_or(now + length);
    BeginningOf(AheadOf(item)).Set(end - length);
    AheadOf(item).Set(end);
    BeginningOf(item).Set(now);
    item.Set(mended);
    return mended;
}

bool ProgressionHandler::HasInfiniteTimeExpired(Text itemKey) const {
    return Clock::UtcNow() >= GetInfiniteEndTime(itemKey);
}

static void Prolong(const End& item, DateTime end, TimeSpan length) {
    const DateTime now = Clock::UtcNow();
    const bool isOfEarlierRun = !startsSeen->contains(item.Key()) && end != AheadOf(item).Get();
    if (end <= now || isOfEarlierRun) {
        BeginningOf(EarlierEndOf(item)).Set(BeginningOf(item).Get());
        EarlierEndOf(item).Set(end);
    }
    if (end <= now) Kept<DateTime>(FreeTime::FirstOf(item.Key())).Set(now);
    BeginningOf(item).Set(now);
    item.Set(std::max(end, now) + length);
    (*startsSeen)[item.Key()] = StartOfGame();
}

static std::string InfiniteItemType(std::string_view itemKey) {
    const std::string_view kind = itemKey.substr(0, itemKey.find_last_not_of("0123456789") + 1);
    if (kind == StatDescriptions::INFINITE_LIVES_END_TIME) return "life";
    if (kind == StatDescriptions::INFINITE_BOOST_END_TIME) return "booster";
    if (kind == StatDescriptions::INFINITE_POWERUP_END_TIME) return "powerUp";
    return "";
}

void ProgressionHandler::SetInfiniteEndTime(Text itemKey, int infiniteDurationMinutes, Text source,
                                            Text subsource, Text transactionId, Text details) {
    FreeTimeWaits::GiveBackSoFar();
    if (itemKey == StatDescriptions::INFINITE_LIVES_END_TIME)
        AddLivesWithMaximum(GetMaxLives(), "infinite_lives_regen");
    const DateTime end = GetInfiniteEndTime(itemKey);
    const TimeSpan left = std::max(end - Clock::UtcNow(), TimeSpan::Zero());
    Prolong(End(itemKey), end, TimeSpan::FromMinutes(infiniteDurationMinutes));

    CurrencyChange report = Report(AnalyticsManager::Instance()->GetAnalyticNameFromType(itemKey),
                                   InfiniteItemType(itemKey), source, subsource, transactionId, details);
    report.itemSubtype = "infinite";
    report.amount = report.itemCount = infiniteDurationMinutes;
    report.balance =
        SaturatedSum(infiniteDurationMinutes, int(std::min(left.TotalMinutes(), double(INT32_MAX))));
    SendEarn(report);
}

void ProgressionHandler::GiveBackInfiniteTime(DateTime since, TimeSpan least) {
    const DateTime now = Clock::UtcNow();
    since = FreeTimeWaits::EarliestOf(since);
    if (now - since < least) return;
    const auto giveBack = [&](const std::string& key) {
        TakeBackFromAhead(End(key), now, since);
        const DateTime end = GetInfiniteEndTime(key);
        // The clock may have been set since.
        const DateTime from = std::max(since, BeginningOf(End(key)).Get());
        if (std::min(end, now) > from) Prolong(End(key), end, std::min(end, now) - from);
    };
    for (const auto key :
         {StatDescriptions::INFINITE_LIVES_END_TIME, StatDescriptions::X2_MULTIPLIER_END_TIME})
        giveBack(std::string(key));
    for (int number = 1; number <= 9; number++) {
        giveBack(StatDescriptions::Numbered(StatDescriptions::INFINITE_BOOST_END_TIME, number));
        giveBack(StatDescriptions::Numbered(StatDescriptions::INFINITE_POWERUP_END_TIME, number));
    }
    NewLivesTimerManager::Instance()->UpdateState();
}

}
