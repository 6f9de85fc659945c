/*
 * Decides whether an advert break is due after a streak or a pause, shows its popup and runs the
 * advert. Each trigger asks its own check, which joins the general conditions with the switch, cap
 * and threshold of that placement. A due break opens the popup; the button or a timer then leads
 * to Watch, which hides it and asks for the advert, and Complete informs the subclass before it
 * runs the caller's action. The placement and that action are held in the object between these
 * steps.
 */
#include "common/Spare/Parts/AdbreakHandler.h"

#include "common/Adverts/AdsProviderBase.h"
#include "common/Analytics/AnalyticsManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/RemoteConfig/AdbreakRemoteConfig.h"
#include "common/Time/Waits.h"
#include "common/Values/Kept.h"
#include "common/Values/Sums.h"
#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

namespace {

using Placement = AdbreakHandler::PlacementType;

const Kept<DateTime> LastBreak{"AD_BREAK"}, PeriodStart{"FIRST_ADBREAK_TIMESTAMP"};
constexpr std::string_view AdSource = "interstitialRewardedAd";

// By placement.
constexpr struct {
    std::string_view details;
    // Pointers to members, so that one lookup reads the right field of whichever config is
    // current. The rows must keep the order of PlacementType, whose value is the index: Losestreak
    // is 1 and reads the "levelFail" row.
    std::optional<EventRewardParameter> AdbreakConfig::* reward;
    int AdbreakConfig::* cap;
} Placements[] = {
    {"levelWin", &AdbreakConfig::winstreak_watch_ad_reward, &AdbreakConfig::winstreak_reward_cap},
    {"levelFail", &AdbreakConfig::losestreak_watch_ad_reward, &AdbreakConfig::losestreak_reward_cap},
    {"sessionResume", &AdbreakConfig::session_resume_watch_ad_reward,
     &AdbreakConfig::session_resume_reward_cap},
};

const AdbreakConfig* Config() {
    return AdbreakRemoteConfig::Instance() != nullptr ? AdbreakRemoteConfig::Instance()->Config() : nullptr;
}

// The key contains the test name from the config, so amounts earned under one name do not count
// towards the caps under another.
Kept<int> Earned(Placement placement) {
    return Kept<int>(
        Format("ADBREAK_REWARD_EARNED{0}{1}", Config() != nullptr ? Config()->test_name : "", placement));
}

bool HasPassed(int seconds, DateTime since) {
    return !Waits::GoesOnSince(since, TimeSpan(0, 0, seconds), Clock::LocalNow());
}

bool IsMultiple(int streak, int cutoff) {
    // A streak of 0 would divide evenly by any cutoff, so it is ruled out first, and a cutoff of 0
    // turns the break off instead of dividing by zero. With a cutoff of 3, streaks of 3 and 6 pass
    // and 4 does not.
    return streak > 0 && cutoff > 0 && streak % cutoff == 0;
}

int LevelsCompleted() {
    return ProgressionHandler::Instance()->GetLevelsCompleted("Match3");
}

std::string SceneName() {
    return AnalyticsManager::Instance()->GetAnalyticSceneName();
}

}

void AdbreakHandler::OnStarted() {
    _watchButton->click.Add(this, &AdbreakHandler::Watch);
    _seasonPassButton->click.Add(this, &AdbreakHandler::ShowSeasonPassPopup);
    // A break may have been opened before this runs. Its timer is then going, and the popup must
    // stay visible.
    if (!_autoWatch.IsRunning()) SetShown(false);
}

// ---- whether one is due

void AdbreakHandler::OnWin(int winStreak, Action onComplete) {
    if (ShouldShowWinstreakAdBreak(winStreak))
        return ShowAdBreakPopup(Placement::Winstreak, std::move(onComplete));
    if (onComplete) onComplete();
}

void AdbreakHandler::OnLose(int loseStreak, Action onComplete) {
    if (ShouldShowLoseStreakAdBreak(loseStreak))
        return ShowAdBreakPopup(Placement::Losestreak, std::move(onComplete));
    if (onComplete) onComplete();
}

void AdbreakHandler::SessionResumed(DateTime minimizedAt) {
    if (ShouldShowSessionResumeAdBreak(Clock::LocalNow() - minimizedAt))
        ShowAdBreakPopup(Placement::SessionResume, {});
}

bool AdbreakHandler::ShouldShowWinstreakAdBreak(int winStreak) {
    // The general checks stand first because they also make sure that there is a config, which the
    // terms after them dereference. An override of GlobalAdbreakChecks must keep that promise.
    return GlobalAdbreakChecks() && Config()->win_streak_break_enabled &&
           !HasHitRewardLimit(Placement::Winstreak) && IsMultiple(winStreak, Config()->win_count_cutoff);
}

bool AdbreakHandler::ShouldShowLoseStreakAdBreak(int loseStreak) {
    return GlobalAdbreakChecks() && Config()->lose_streak_break_enabled &&
           !HasHitRewardLimit(Placement::Losestreak) && IsMultiple(loseStreak, Config()->lose_count_cutoff);
}

bool AdbreakHandler::ShouldShowSessionResumeAdBreak(TimeSpan away) {
    // A resume time of 0 turns this break off; without that test, any return to the game would be
    // long enough.
    return GlobalAdbreakChecks() && Config()->session_resume_break_enabled &&
           !HasHitRewardLimit(Placement::SessionResume) && Config()->session_resume_time_seconds > 0 &&
           away.TotalSeconds() >= Config()->session_resume_time_seconds;
}

bool AdbreakHandler::GlobalAdbreakChecks() {
    // Evaluation stops at the first failure, so the config test must come before the time and
    // level checks that read it. HasHitOverallLimit is last because it can start a new period,
    // which should happen only when the other conditions hold.
    return AdsProviderBase::AdbreaksAreEnabled() && AdsProviderBase::HasAdLoaded("", true) &&
           Config() != nullptr && ShouldShowAdBreakTimeCheck() &&
           LevelsCompleted() >= Config()->nonpayer_level_min && !HasHitOverallLimit();
}

bool AdbreakHandler::ShouldShowAdBreakTimeCheck() {
    return HasPassed(Config()->occurrence_cap_seconds, LastBreak.Get());
}

bool AdbreakHandler::HasHitRewardLimit(PlacementType placement) {
    // Reaching the cap is enough: 50 earned against a cap of 50 blocks the placement, and a cap of
    // 0 blocks it from the beginning.
    return Earned(placement).Get() >= Config()->*Placements[size_t(placement)].cap;
}

bool AdbreakHandler::HasHitOverallLimit() {
    // When the refresh time is over, a new period starts now and each placement's sum is cleared
    // before it is added. Sums of 20, 30 and 0 reach an overall cap of 50, but in a new period the
    // total is 0. The placement checks run after this one and so read the cleared sums.
    const bool isNewPeriod = HasPassed(Config()->reward_cap_refresh_rate, PeriodStart.Get());
    if (isNewPeriod) PeriodStart.Set(Clock::LocalNow());
    int earned = 0;
    for (const Placement placement : ValuesOf<Placement>()) {
        if (isNewPeriod) Earned(placement).Set(0);
        earned = SaturatedSum(earned, Earned(placement).Get());
    }
    return earned >= Config()->overall_reward_cap;
}

void AdbreakHandler::SaveEarnedRewardForCurrentTest(PlacementType placement, int amount) {
    // The handler does not call this itself. Whoever pays a reward must report it here, or the
    // caps do not fill.
    Earned(placement).Add(amount);
}

// ---- the break

const EventRewardParameter* AdbreakHandler::CurrentReward() const {
    if (Config() == nullptr) return nullptr;
    const std::optional<EventRewardParameter>& reward = Config()->*Placements[size_t(_placement)].reward;
    // Points into the config, not to a copy, so it should be fetched anew rather than stored. Null
    // means that the placement has no reward.
    return reward ? &*reward : nullptr;
}

void AdbreakHandler::ShowAdBreakPopup(PlacementType placement, Action onComplete) {
    _placement = placement;
    _onComplete = std::move(onComplete);
    SetShown(true);
    for (SceneObject* icon : _rewardIconParent->Children()) icon->Destroy();
    if (const EventRewardParameter* reward = CurrentReward()) ShowRewardIcon(*reward, *_rewardIconParent);

    // The waiting time between breaks counts from the moment the popup opens, whether or not the
    // advert is watched.
    LastBreak.Set(Clock::LocalNow());
    AnalyticsManager::Instance()->SendPromoEventSeen(AdSource, SceneName(),
                                                     Placements[size_t(placement)].details);
    // Stops the timer of an earlier popup, so that only one automatic Watch is pending.
    _autoWatch.Stop();
    _autoWatch = StartRoutine([this]() -> Routine {
        co_await Seconds(float(Config()->autowatch_time_seconds));
        Watch();
    });
}

void AdbreakHandler::Watch() {
    // After a press on the button the timer must not start a second advert.
    _autoWatch.Stop();
    SetShown(false);
    // The advert may outlast this handler, so the callback holds a Ref and does nothing once the
    // handler is gone.
    const auto complete = [self = Ref(this)](const std::string& adUnitId, bool wasWatched) {
        if (self != nullptr) self->Complete(adUnitId, wasWatched);
    };
    // A false result is treated as a break that was not watched, so the caller's action still
    // runs.
    if (!AdsProviderBase::ShowAdbreakInterstitial(LevelsCompleted(), complete, false, AdSource, "",
                                                  SceneName(), Placements[size_t(_placement)].details))
        Complete("", false);
}

void AdbreakHandler::Complete(const std::string& adUnitId, bool wasWatched) {
    // Taken out before anything is called, so it runs at most once, and a new break opened from
    // the calls below can store its own action.
    const Action onComplete = std::exchange(_onComplete, {});
    OnAdBreakComplete(adUnitId, wasWatched);
    if (onComplete) onComplete();
}

void AdbreakHandler::SetShown(bool isShown) {
    _background->SetActive(isShown);
    _panel->SetActive(isShown);
}

DESCRIBE(AdbreakHandler) {
    Field<&Self::_background>();
    Field<&Self::_panel>();
    Field<&Self::_rewardIconParent>();
    Field<&Self::_watchButton>();
    Field<&Self::_seasonPassButton>();
}

}
