/*
 * Tracks win and loss streaks across levels and the progress towards the super disco ball. The
 * streaks are copied into temporary members and may be zeroed in the store, and SetWinStreaks and
 * SetLossStreaks later compute the result from those copies, so caching has to come first. The
 * ball counts wins in the store, while its active and unlocked flags are members that must be kept
 * in step with that count and the remote config.
 */
#include "common/Progression/ProgressionHandler.h"
#include "common/RemoteConfig/SuperDiscoBallRemoteConfig.h"
#include "common/Values/Kept.h"
#include "common/Values/Sums.h"

namespace Common {

static const Kept<int> BonusWinStreak{StatDescriptions::BONUS_WIN_STREAK};
static const Kept<int> TotalWinStreak{StatDescriptions::TOTAL_WIN_STREAK, MergeRule::Streak};
static const Kept<int> LossStreak{StatDescriptions::BONUS_LOSS_STREAK, MergeRule::Latest};
static const Kept<int> BallWins{StatDescriptions::SUPER_DISCO_BALL_NUM_WINS_TOWARD_ACTIVE_KEY,
                                MergeRule::Streak};
static const Kept<bool> IsBallWinDue{"SUPER_DISCO_BALL_WIN_DUE"}; // from a won level to the next menu
static const Kept<bool> IsBallTutorialShown{StatDescriptions::SUPER_DISCO_BALL_IS_TUTORIAL_SHOWN_KEY};

int ProgressionHandler::GetBonusWinStreak() const {
    return BonusWinStreak.Get();
}
int ProgressionHandler::GetBonusLossStreak() const {
    return LossStreak.Get();
}

// This getter may write: a missing total is filled from the bonus streak and stored.
int ProgressionHandler::GetTotalWinStreak() {
    // Where it is missing, it begins with the bonus streak.
    if (!TotalWinStreak.Has() && GetBonusWinStreak() > 0) TotalWinStreak.Set(GetBonusWinStreak());
    return TotalWinStreak.Get();
}

static void StoreWinStreaks(int bonus, int total) {
    BonusWinStreak.Set(bonus);
    TotalWinStreak.Set(total);
}

void ProgressionHandler::CacheWinStreaks() {
    _tempCachedBonusWinStreak = GetBonusWinStreak();
    _tempCachedTotalWinStreak = GetTotalWinStreak();
}

// Caches first, since zeroing would destroy the values. If no result ever follows, the zeros stay
// and the streaks are lost.
void ProgressionHandler::SetAndCacheWinStreaks() {
    CacheWinStreaks();
    StoreWinStreaks(0, 0);
}

void ProgressionHandler::SetAndCacheLossStreaks() {
    ResetCachedLossStreaks();
    LossStreak.Set(0);
}

// Takes the stored streaks into the cache again rather than clearing it, and then treats the ball
// as after a loss.
void ProgressionHandler::ResetCachedWinStreaks() {
    CacheWinStreaks();
    HandleLossSuperDiscoBall();
}

void ProgressionHandler::ResetCachedLossStreaks() {
    _tempCachedBonusLossStreak = GetBonusLossStreak();
}

void ProgressionHandler::SetWinStreaks(bool didWin) {
    // What is stored by now was won on another computer meanwhile.
    const auto next = [didWin](int atStart, int now) {
        // With 4 at the start and 0 stored, a win gives 5. If 6 has been stored meanwhile, it
        // gives 7. A loss gives 0.
        return didWin ? SaturatedSum(std::max(atStart, now), 1) : 0;
    };
    const int total = next(_tempCachedTotalWinStreak, GetTotalWinStreak());
    // A locked bonus streak is stored as 1, whatever the result.
    StoreWinStreaks(IsBonusWinStreakLocked(false) ? 1 : next(_tempCachedBonusWinStreak, GetBonusWinStreak()),
                    total);
}

void ProgressionHandler::SetLossStreaks(bool didWin) {
    if (didWin) _tempCachedBonusLossStreak = 0; // the next loss is the first again
    // Counts on from the cached value, because the stored one may have been zeroed: a cached 2
    // becomes 3 after a loss.
    LossStreak.Set(didWin ? 0 : SaturatedSum(_tempCachedBonusLossStreak, 1));
}

// ---- the super disco ball

static const SuperDiscoBallConfig* BallConfig() {
    const SuperDiscoBallRemoteConfig* remote = SuperDiscoBallRemoteConfig::Instance();
    return remote != nullptr ? remote->Config() : nullptr;
}

// True only if there is a config, which is why the methods that ask this first may use
// BallConfig() without a null test.
bool ProgressionHandler::IsSuperDiscoBallFeatureUnlocked() {
    const SuperDiscoBallConfig* config = BallConfig();
    return config != nullptr && config->featureAvailable &&
           GetLevelsCompleted(StatDescriptions::DEFAULT_GAME_MODE) >= config->levelFeatureUnlocked;
}

// Answers true once and remembers it, until CheckResetSuperDisco clears the flag. Asking is
// therefore not free of effects.
bool ProgressionHandler::IsSuperDiscoBallNewlyUnlocked() {
    if (_isSuperDiscoBallUnlocked || !IsSuperDiscoBallFeatureUnlocked()) return false;
    _isSuperDiscoBallUnlocked = true;
    return true;
}

int ProgressionHandler::GetSuperDiscoBallNumWinsTowardActive() const {
    return BallWins.Get();
}

void ProgressionHandler::SetSuperDiscoBallNumWinsTowardActive(int numWins) {
    BallWins.Set(numWins);
}

// Without a config the flag keeps its last value.
void ProgressionHandler::UpdateSuperDiscoBallActiveStatus() {
    if (const SuperDiscoBallConfig* config = BallConfig()) {
        _isSuperDiscoBallActive = GetSuperDiscoBallNumWinsTowardActive() >= config->numWinsNeededToActivate;
    }
}

void ProgressionHandler::PromiseSuperDiscoBallWin() {
    if (IsSuperDiscoBallFeatureUnlocked()) IsBallWinDue.Set(true);
}

bool ProgressionHandler::TakeSuperDiscoBallWin() {
    return IsBallWinDue.Take();
}

void ProgressionHandler::IncrementSuperDiscoBallWinStreak() {
    // The first win after the feature has come only marks it as seen.
    if (!IsSuperDiscoBallFeatureUnlocked() || IsSuperDiscoBallNewlyUnlocked()) return;
    const int wins = SaturatedSum(GetSuperDiscoBallNumWinsTowardActive(), 1);
    SetSuperDiscoBallNumWinsTowardActive(wins);
    // If three wins are needed, the third counted one makes the ball active.
    if (wins >= BallConfig()->numWinsNeededToActivate) _isSuperDiscoBallActive = true;
}

void ProgressionHandler::HandleLossSuperDiscoBall() {
    if (!IsSuperDiscoBallFeatureUnlocked()) return;
    // Where wins need not be consecutive, a loss at 2 of 3 keeps the 2. Once the ball is active, a
    // loss takes it and the count starts again at 0.
    if (!BallConfig()->winsMustBeConsecutive && !_isSuperDiscoBallActive) return;
    SetSuperDiscoBallNumWinsTowardActive(0);
    _isSuperDiscoBallActive = false;
}

// While the feature is locked or switched off its progress is wiped, so it begins afresh, tutorial
// included, when it comes back.
void ProgressionHandler::CheckResetSuperDisco() {
    if (IsSuperDiscoBallFeatureUnlocked()) return;
    SetSuperDiscoBallIsTutorialShown(false);
    SetSuperDiscoBallNumWinsTowardActive(0);
    _isSuperDiscoBallUnlocked = _isSuperDiscoBallActive = false;
}

void ProgressionHandler::SetSuperDiscoBallIsTutorialShown(bool isShown) {
    IsBallTutorialShown.Set(isShown);
}

bool ProgressionHandler::GetSuperDiscoBallIsTutorialShown() const {
    return IsBallTutorialShown.Get();
}

}
