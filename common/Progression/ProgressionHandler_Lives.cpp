/*
 * Counts the player's lives and brings lost ones back over time. Gains and losses go through
 * UpdateLives, which reports gains, stores the count and stops, moves or starts the regeneration
 * clock. That clock is one stored start time, from which the remaining time, the end time and the
 * lives earned are computed whenever they are asked for. RegenerateLives has to be called for
 * earned lives to be credited, and PrepareToEnterLevel does so before it takes a life.
 */
#include "common/Analytics/AnalyticsManager.h"
#include "common/Events/EventManager.h"
#include "common/Progression/CurrencyChange.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Time/Waits.h"
#include "common/Values/Kept.h"
#include "common/Values/Sums.h"
#include "engine/Time/Clock.h"

namespace Common {

// More than a label for reports: UpdateLives recognises regenerated lives by it and moves the
// clock on by whole intervals.
static constexpr std::string_view REGENERATION = "regen_allowance";
static const Kept<int> Lives{StatDescriptions::NUM_LIVES};
static const Kept<std::string> LastGameMode{StatDescriptions::LAST_GAME_MODE};
static const Kept<DateTime> RegenerationStart{StatDescriptions::LIVES_REGEN_START_TIME};

// Until a count is stored, the player has the maximum.
int ProgressionHandler::GetNumLives() {
    return Lives.Get(GetMaxLives());
}

int ProgressionHandler::GetMaxLives() {
    return Settings().MaxLives + EventManager::Instance()->GetExtraMaxLives();
}

void ProgressionHandler::UpdateLives(int livesToAdd, Text subsource, Text source, Text transactionId,
                                     Text details) {
    const int balance = SaturatedSum(GetNumLives(), livesToAdd);
    if (livesToAdd > 0) {
        CurrencyChange change;
        change.currencyName = HEARTS_CURRENCY_NAME;
        change.source = source.empty() ? "gameplay" : source;
        change.subsource = subsource;
        change.amount = livesToAdd;
        change.balance = balance;
        change.itemType = "life";
        change.details = details;
        change.transactionId = transactionId;
        SendEarn(change);
    } else if (livesToAdd < 0 && !HasInfiniteTimeExpired(StatDescriptions::INFINITE_LIVES_END_TIME)) {
        // In a free period a loss changes neither the count nor the clock.
        return;
    }
    // A level that has cost no life gives none back.
    const bool isWon = livesToAdd > 0 && (subsource == "level" || subsource == "end_of_content");
    if (isWon && WasLevelFree()) return;

    // Losing a life with none left would give -1, which is not stored.
    if (balance >= 0) Lives.Set(balance);
    if (balance >= GetMaxLives()) {
        // With full lives no clock runs. The lowest date makes the old period count as over, so
        // StartLivesRegeneration accepts a new start at the next loss.
        RegenerationStart.Set(DateTime::MinValue());
    } else if (subsource == REGENERATION) {
        // Keeps the part of an interval already waited. With 30-minute intervals and 70 minutes
        // gone, two lives move the start by 60 minutes and 10 still count.
        StartLivesRegeneration(GetLivesRegenerationStartTime() + LifeInterval() * livesToAdd);
    } else if (livesToAdd < 0) {
        StartLivesRegeneration(Clock::UtcNow());
    }
}

// With 4 of 5 lives, adding 3 adds 1. A count already above the maximum is left alone.
void ProgressionHandler::AddLivesWithMaximum(int livesToAdd, Text subsource) {
    const int lives = GetNumLives();
    const int target = std::min(SaturatedSum(lives, livesToAdd), GetMaxLives());
    if (target > lives) UpdateLives(target - lives, subsource);
}

void ProgressionHandler::RefillLives() {
    const int missing = GetMaxLives() - GetNumLives();
    // Must be checked first, because the lives are given before the coins are taken and SpendCoins
    // refuses without telling.
    if (missing <= 0 || !CanAffordLivesRegen()) return;
    UpdateLives(missing, "heartRefill", "mainGame");
    SpendCoins(RefillLivesCost(), "mainGame", "heartRefill", "", 0, "", "");
}

// The flag counts as 1 in the subtraction: with 2 of 5 lives it makes the gift 2 instead of 3.
void ProgressionHandler::RefillLives_Free(Text source, bool isFromExtraMoves) {
    // Going on in a level does not bring its life back.
    UpdateLives(std::max(0, GetMaxLives() - GetNumLives() - isFromExtraMoves), source);
}

// ---- regeneration

TimeSpan ProgressionHandler::LifeInterval() const {
    // At least one minute, because RegenerateLives divides by this interval.
    return TimeSpan::FromMinutes(std::max(1, Settings().MinutesForLivesRegen));
}

DateTime ProgressionHandler::GetLivesRegenerationStartTime() {
    return Waits::BeginningOf(RegenerationStart);
}

// A period under way is not disturbed by lives that come or go.
void ProgressionHandler::StartLivesRegeneration(DateTime start) {
    if (HasLifeRegenerationTimeExpired()) RegenerationStart.Set(start);
}

TimeSpan ProgressionHandler::GetLivesRegenerationTimeRemaining() {
    return LifeInterval() - (Clock::UtcNow() - GetLivesRegenerationStartTime());
}

bool ProgressionHandler::HasLifeRegenerationTimeExpired() {
    return GetLivesRegenerationTimeRemaining() <= TimeSpan::Zero();
}

// With 3 of 5 lives and 30-minute intervals, this is 60 minutes after the start. With full lives
// it is the start itself.
DateTime ProgressionHandler::GetLivesRegenerationEndTime() {
    return GetLivesRegenerationStartTime() + LifeInterval() * std::max(0, GetMaxLives() - GetNumLives());
}

bool ProgressionHandler::RegenerateLives() {
    const int missing = GetMaxLives() - GetNumLives();
    if (missing <= 0) return false;
    const int64_t earned = (Clock::UtcNow() - GetLivesRegenerationStartTime()) / LifeInterval();
    if (earned < 1) return false;
    // A very old start can yield more intervals than an int holds, so the number is cut to the
    // missing lives before the cast.
    UpdateLives(int(std::min<int64_t>(missing, earned)), REGENERATION);
    return true;
}

// An older record says when all lives will be there: whoever has one gets them.
void ProgressionHandler::UpgradeLivesRecords() {
    const Kept<std::string> old{"LIVES_REGEN_END_TIME"};
    if (!old.Has()) return;
    // Deleted before lives are given, so a later call finds no record and gives nothing.
    old.Delete();
    const int missing = GetMaxLives() - GetNumLives();
    if (missing > 0) {
        UpdateLives(missing, REGENERATION);
        Log::Info(
            Format("[ProgressionHandler] Upgraded player to regen start time, awarded {0} lives", missing));
    } else {
        Log::Info("[ProgressionHandler] Upgraded player to regen start time, lives were full");
    }
}

// ---- entering a level

void ProgressionHandler::PrepareToEnterLevel(Text gameMode, Text source) {
    _hasPlayedLevelThisSession = true;
    _levelStartTime = Clock::UtcNow();
    RegenerateLives(); // one may have come back since the last frame
    SetLastGameMode(gameMode);
    UpdateLives(-1, source);
    // Runs after the life is taken, so the timer sees the new count and clock.
    NewLivesTimerManager::Instance()->UpdateState();
}

// The level's start time decides, so a level begun in a free period gives no life back even if the
// period ends before the win.
bool ProgressionHandler::WasLevelFree() const {
    return _levelStartTime < GetInfiniteEndTime(StatDescriptions::INFINITE_LIVES_END_TIME);
}

std::string ProgressionHandler::GetLastGameMode() const {
    return LastGameMode.Get();
}
void ProgressionHandler::SetLastGameMode(Text gameMode) {
    LastGameMode.Set(gameMode);
}

}
