/*
 * Collects what the player brings to and uses in one attempt at a level, and sends it as a single
 * record. CreateNewPayload opens the record with the starting state, the Add methods fill it
 * during play, and SendLevelAttempt adds the final state and hands it to AnalyticsManager. Without
 * an open record, the calls made during play and the sending do nothing. Sending does not close
 * the record; the next CreateNewPayload replaces it.
 */
#include "match3/GameMode/Match3AnalyticsManager.h"

#include "common/Analytics/AnalyticsManager.h"
#include "common/Progression/InGameStats.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Compare.h"
#include "engine/Time/Clock.h"
#include "match3/GameMode/StatDescriptions.h"

namespace Match3 {

using Keys = Common::StatDescriptions;

// Call it after the level has taken its life and before the boosts are placed, because both the
// lives and the boost stats are read here as they stand. Whatever an earlier attempt collected is
// dropped.
void Match3AnalyticsManager::CreateNewPayload() {
    _payload.emplace();
    _payload->StartTimestamp = Clock::UtcNow().UnixSeconds();
    ProgressionHandler& progression = *ProgressionHandler::Instance();
    _payload->Content = progression.IsInRandomMode(GameModeMatch3::GAME_MODE) ? "endOfContentMode" : "normal";
    _payload->StartCoinBalance = progression.GetNumCoins();
    _payload->StartingLives = int16_t(progression.GetNumLives() + 1); // this level has taken one
    const StatsCache& stats = InGameStats::Instance()->StatsCache();
    // The level sets them to 0 once they are placed.
    for (int number = 1; number <= StatDescriptions::NUM_TYPES_OF_BOOSTS; number++) {
        if (stats.Get<int>(Keys::Numbered(Keys::NUM_BOOST, number)) != 0) AddBoost(number);
    }
}

// Needs an open payload and does not test for one; CreateNewPayload has just made it.
void Match3AnalyticsManager::AddBoost(int number) {
    const ProgressionHandler& progression = *ProgressionHandler::Instance();
    // While the infinite time runs, the boost is marked as infinite and not as used, so one boost
    // sets only one of the two fields.
    const bool isInfinite =
        !progression.HasInfiniteTimeExpired(Keys::Numbered(Keys::INFINITE_BOOST_END_TIME, number));
    // Matters for number 3 alone, which goes to the super fields or to the plain ones.
    const bool isSuper = progression.IsSuperDiscoBallActive();
    LevelsAttemptAnalyticBoosterInfo& info = _payload->BoosterInfo;
    // Sets a flag of 1, unlike the powerups below, which are counted.
    const auto mark = [isInfinite](int16_t& used, int16_t& infinite) { (isInfinite ? infinite : used) = 1; };
    if (number == 1) mark(info.BoosterRocketUsed, info.InfiniteBoosterRocketActive);
    if (number == 2) mark(info.BoosterTNTUsed, info.InfiniteBoosterTNTActive);
    if (number != 3) return;
    isSuper ? mark(info.BoosterSuperRainbowUsed, info.InfiniteBoosterSuperRainbowActive)
            : mark(info.BoosterRainbowUsed, info.InfiniteBoosterRainbowActive);
}

// Counts each use, so three hammers in one attempt give 3.
void Match3AnalyticsManager::AddPowerupUsed(GameModeMatch3::PowerupCode code) {
    if (!_payload) return;
    LevelsAttemptAnalyticPowerupInfo& info = _payload->PowerupInfo;
    switch (code) {
    case GameModeMatch3::PowerupCode::HAMMER:
        info.PowerupHammerUsed++;
        break;
    case GameModeMatch3::PowerupCode::HORIZONTAL_SWEEP:
        info.PowerupRowSweepUsed++;
        break;
    case GameModeMatch3::PowerupCode::VERTICAL_SWEEP:
        info.PowerupColumnSweepUsed++;
        break;
    case GameModeMatch3::PowerupCode::SHUFFLE:
        info.PowerupShuffleUsed++;
        break;
    }
}

void Match3AnalyticsManager::AddContinueUsed() {
    if (_payload) _payload->ContinueUsed++;
}

// Adds to the counters, so a second call for the same payload would count its rewards on top of
// the first.
void Match3AnalyticsManager::AddInitialWinstreakInfo(const std::vector<PieceType>& rewards,
                                                     bool isFullBoost) {
    if (!_payload) return;
    LevelsAttemptAnalyticWinstreakInfo& info = _payload->WinstreakInfo;
    info.Winstreak = ProgressionHandler::Instance()->GetTempCachedTotalWinstreak();
    // Tells of the player's state, whether or not a DISCO is among the rewards.
    info.WinstreakSuperRainbowActive = ProgressionHandler::Instance()->IsSuperDiscoBallActive();
    info.FullBoost = isFullBoost;
    for (const PieceType type : rewards) {
        // Each comparison adds 0 or 1. A vertical rocket, a horizontal rocket and a bomb give 2
        // rockets and 1 TNT.
        info.WinstreakRocketActive +=
            type == PieceType::ROCKET_VERTICAL || type == PieceType::ROCKET_HORIZONTAL;
        info.WinstreakTNTActive += type == PieceType::BOMB;
        info.WinstreakPropellerActive += type == PieceType::HELICOPTER;
        info.WinstreakRainbowActive += type == PieceType::DISCO;
    }
}

// The first match wins: a special mode hides a tutorial, and a tutorial hides the difficulty.
std::string Match3AnalyticsManager::Difficulty() const {
    GameModeMatch3& mode = *GameModeMatch3::Instance();
    if (ProgressionHandler::Instance()->IsInSpecialMode(GameModeMatch3::GAME_MODE)) return "special";
    if (mode.LevelHasTutorial()) return "tutorial";
    switch (mode.GetLevelDifficulty()) {
    // The names sent are not those of the enum: EASY goes out as normal and MEDIUM as hard.
    case LevelDifficulty::EASY:
        return "normal";
    case LevelDifficulty::MEDIUM:
        return "hard";
    case LevelDifficulty::DIFFICULT:
        return "superHard";
    case LevelDifficulty::BONUS:
        return "bonus";
    default:
        return {};
    }
}

// May be called with no payload or no level standing, and then sends nothing.
void Match3AnalyticsManager::SendLevelAttempt(AttemptOutcomeType outcome) {
    GameModeMatch3* mode = GameModeMatch3::Instance();
    if (!_payload || mode == nullptr) return;
    _payload->EndTimestamp = Clock::UtcNow().UnixSeconds();
    const ProgressionHandler& progression = *ProgressionHandler::Instance();
    LevelsAttemptAnalyticBoosterInfo& boosts = _payload->BoosterInfo;
    // Inventories are read now, so they show what is left after the attempt, while coins and lives
    // were taken at its start.
    boosts.BoosterRocketInventory = progression.GetBoostCount(1);
    boosts.BoosterTNTInventory = progression.GetBoostCount(2);
    boosts.BoosterRainbowInventory = progression.GetBoostCount(3);
    LevelsAttemptAnalyticPowerupInfo& powerups = _payload->PowerupInfo;
    // The numbers are those of PowerupCode: 1 hammer, 2 horizontal sweep, 3 vertical sweep, 4
    // shuffle.
    powerups.PowerupHammerInventory = progression.GetPowerupCount(1);
    powerups.PowerupRowSweepInventory = progression.GetPowerupCount(2);
    powerups.PowerupColumnSweepInventory = progression.GetPowerupCount(3);
    powerups.PowerupShuffleInventory = progression.GetPowerupCount(4);
    _payload->Difficulty = Difficulty();
    _payload->Outcome = ToLower(NameOf(outcome));
    // The total is what the level gives; moves added later show only in MovesLeft.
    _payload->StartingMoves = int16_t(mode->GetTotalMoves());
    _payload->MovesLeft = int16_t(mode->GetMovesRemaining());
    _payload->CoinsUsed = InGameStats::Instance()->StatsCache().Get<int>(Keys::NUM_COINS_SPENT);
    AnalyticsManager::Instance()->SendLevelsAttempt(*_payload);
}

DESCRIBE(Match3AnalyticsManager) {}

}
