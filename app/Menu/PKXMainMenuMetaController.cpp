/*
 * Drives the main menu from the moment its scene loads until it is ready for popups.
 * OnSceneLoadUpdateUI first settles what the last level left behind, then hands over to the kit's
 * routine, whose steps are overridden here for stars, cash, events and cleanup. The level's coins
 * are held in _levelReward from UpdateHUDValuesToPreRewards until Update3b_GiveCoins lands them,
 * so these two belong together. The claw machine's event score flag is lowered on load and raised
 * at the end of Update6_Events. Meanwhile OnFrame hurries the app along if the player taps during
 * the show.
 */
#include "app/Menu/PKXMainMenuMetaController.h"

#include "app/Claw/BonusLevelService.h"
#include "app/Menu/Popups/ForcedPopups.h"
#include "app/Notifications/LocalNotificationService.h"
#include "app/Rewards/Flights/PKXRewardSpawnManager.h"
#include "app/Widgets/CashHUDView.h"
#include "common/Events/Collection/EventProgressAdReward.h"
#include "common/Events/EventManager.h"
#include "common/Hud/CurrencyHUDViews.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Popups/PopupManager.h"
#include "common/Progression/PaidMoves.h"
#include "common/Rewards/Views/RewardUIManager.h"
#include "engine/App/App.h"
#include "engine/Core/Describe.h"
#include "engine/Input/Input.h"
#include "engine/Time/Clock.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Claw/ClawMachineService.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/Events/EventBonusHelper.h"
#include "player/Features/FeatureLockService.h"
#include "player/Missions/DailyMissionsService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Signals/Signals.h"

namespace Snorb {

namespace {

using Stats = Common::StatDescriptions;

PKXProgressionHandler& Player() {
    return *PKXProgressionHandler::Instance();
}

}

PKXMainMenuMetaController* PKXMainMenuMetaController::Instance() {
    return As<PKXMainMenuMetaController>(MainMenuMetaController::Instance());
}

bool PKXMainMenuMetaController::MainMenuLoaded() const {
    return _forcedPopups->MainMenuLoaded();
}

void PKXMainMenuMetaController::OnStarted() {
    // Comes before the kit's start, and pairs with ApplyForLastLevel in Update6_Events.
    EventBonusHelper::PromiseForLastLevel();
    MainMenuMetaController::OnStarted();
}

void PKXMainMenuMetaController::OnDestroyed() {
    MainMenuMetaController::OnDestroyed();
    // The flag is static and would outlast this menu. Left raised, it would tell the next visit
    // that the event score is up to date before Update6_Events has run.
    ClawMachineService::SetEventScoreUpdated(false);
}

void PKXMainMenuMetaController::OnFrame() {
    _dailyMissionsService->KeepUpWithDay();
    // A press opens a window of two real seconds, and a further press moves its end: pressed at
    // 10.0 it lasts until 12.0, pressed again at 11.5 until 13.5. Without a press _hurriedUntil
    // stays 0 and nothing is hurried.
    if (Input::PointerWentDown()) _hurriedUntil = Clock::RealSeconds() + 2;
    if (Clock::RealSeconds() < _hurriedUntil && KeepsPlayerWaiting()) App::Hurry();
}

// Whether the menu is in sight, and cannot take every tap before it has shown what is new. What a win has brought flies
// over dialogs, too.
bool PKXMainMenuMetaController::KeepsPlayerWaiting() const {
    const MainMenuInputController& menu = *MainMenuInputController::Instance();
    return (!menu.IsInputEnabled() || IsLastLevelPending() || _clawMachineService->IsPullComing()) &&
           (menu.IsMainMenuOnTop() || UpdateState() == UIUpdateState::COINS);
}

Routine PKXMainMenuMetaController::OnSceneLoadUpdateUI() {
    // Lives in the routine's frame until the routine ends, so the presentation spans the kit's
    // steps awaited below and not only the lines before them.
    const PopupManager::Presentation presentation;
    ClawMachineService::SetEventScoreUpdated(false);
    PaidMoves::KeepUnused();
    Player().CacheWinStreaks(); // none is at stake any more
    _dailyMissionsService->CountLastLevel();
    _dailyMissionsService->KeepWinsInRow(Player().GetTotalWinStreak());
    CollectionScoreService::Validate();
    // Stands before the kit's steps, so the attempt is closed and sent even if the player leaves
    // the menu while they are still playing.
    EndLevelAttempt();
    // A bonus level brings its HUD straight to the totals. Listeners of OnBonusLevelCleared are
    // called last, when the service has already updated its status and handled the return.
    if (_bonusLevelService->ReturningFromBonusLevel()) {
        UpdateHUDValuesToTotal();
        _bonusLevelService->UpdateBonusLevelStatus();
        _bonusLevelService->OnReturnFromBonusLevel();
        OnBonusLevelCleared()();
    }
    co_await MainMenuMetaController::OnSceneLoadUpdateUI();
    LocalNotificationService::RefreshNotifications();
}

void PKXMainMenuMetaController::EndLevelAttempt() {
    const LevelAttemptEventData& attempt = AnalyticsEventService::LevelAttemptEventData();
    // An attempt that was begun but not ended is closed here, as "win" or "abort" depending on the
    // last game. One that has already ended keeps its result, and sending follows in either case.
    if (attempt.LevelAttemptStarted && !attempt.LevelAttemptEnded)
        AnalyticsEventService::FinalizeLevelAttempt(Player().WasGameWon() ? "win" : "abort",
                                                    Player().GetNumCoins());
    AnalyticsEventService::SendLevelAttemptsEvent();
}

// ---- stars and cash

void PKXMainMenuMetaController::UpdateHUDValuesToTotal() {
    MainMenuMetaController::UpdateHUDValuesToTotal();
    _cashHUDView->SetCashText();
}

void PKXMainMenuMetaController::UpdateHUDValuesToPreRewards() {
    // The coins become cargo before the text is set, so the text is written while they are still
    // under way. Update3b_GiveCoins lands them.
    _levelReward = Cargo(EventRewardType::GreenCash, LevelStat(Stats::NUM_COINS));
    _cashHUDView->SetCashText();
    if (_starsHUDView != nullptr)
        _starsHUDView->SetStarsText(StarsBeforeLevel(Player().GetNumStars()), false);
}

Routine PKXMainMenuMetaController::Update3a_GiveStars() {
    // Outside the random mode the kit gives the stars. In it they fly under their own key and are
    // counted from the blue stars of the level.
    if (!Player().IsInRandomMode(PKXProgressionHandler::GameMode))
        return MainMenuMetaController::Update3a_GiveStars();
    return FlyStars("RandomMode", LevelStat("NUM_BLUE_STARS"));
}

Routine PKXMainMenuMetaController::Update3b_GiveCoins() {
    constexpr auto Cash = RewardUIManager::RewardType::CURRENCY_2;
    RewardUIManager& flights = *RewardUIManager::Instance();
    // Starts out true when no such reward is registered, since the wait below could otherwise hang
    // on a flight that does not come. The flag is shared because the flight's callback may outlive
    // this routine.
    const auto hasArrived = std::make_shared<bool>(!flights.HasReward(Stats::DEFAULT_REWARDS_KEY, Cash));
    ToggleCoinsHudViewCanvas(true);
    flights.SpawnReward(Stats::DEFAULT_REWARDS_KEY, Cash, LevelStat(Stats::NUM_COINS),
                        {.onComplete = [hasArrived] { *hasArrived = true; }});
    _levelReward.Land();
    co_await Until([hasArrived] { return *hasArrived; });
    ToggleCoinsHudViewCanvas(false);
    // Written again only after the arrival, so the count changes when the cash has reached it.
    // CoinsCompleted comes last, with the canvas already switched back.
    _cashHUDView->SetCashText(true);
    CoinsCompleted();
}

// ---- events and what comes after them

// One icon, whatever the amount.
void PKXMainMenuMetaController::FlySeasonCurrency() {
    if (LevelStat("SeasonCurrency") < 1) return;
    // Nobody waits for this flight, so the callback holds what it needs: a copy of the signal bus
    // pointer instead of this controller, and a presentation that lasts as long as the callback
    // does.
    PKXRewardSpawnManager::Instance()->SpawnReward(
        EventRewardType::Custom, 1, "SeasonCurrency", true,
        [signals = _signalBus, presentation = std::make_shared<PopupManager::Presentation>()] {
            signals->Fire(FlourishSignal{FlourishTargetType::SeasonPassEnterButton});
        });
}

Routine PKXMainMenuMetaController::Update6_Events() {
    FlySeasonCurrency();
    if (ReportMissingManagers()) {
        co_await NextFrame();
    } else {
        // The bonus is applied before the event updates run, so that they can show it. The pause
        // of 2.5 seconds is spent only if the last level has something to show.
        const bool hasLevelToShow = EventBonusHelper::ApplyForLastLevel();
        EventManager::Instance()->RunEventUpdates();
        if (hasLevelToShow) co_await Seconds(EventProgressAnimationDuration);
    }
    EventProgressAdReward::reset();
    // Reached with or without the event managers, as the claw machine would otherwise be left
    // waiting. The flag is raised before the service hears that the animations are complete.
    ClawMachineService::SetEventScoreUpdated(true);
    _clawMachineService->AnimationsComplete();
}

Routine PKXMainMenuMetaController::Update7_Events2() {
    co_await MainMenuMetaController::Update7_Events2();
    // The popups come after the kit's own event step, so they do not cut into it.
    _forcedPopups->OpenForcedPopups();
}

Routine PKXMainMenuMetaController::Update10_Cleanup() {
    co_await MainMenuMetaController::Update10_Cleanup();
    // OnSceneLoadUpdateUI asks the same question at the start of the update, so the service may be
    // reset only here, at its end.
    if (_bonusLevelService->ReturningFromBonusLevel()) _bonusLevelService->ResetBonusLevel();
    if (!FeatureLockService().IsFeatureUnlocked(Feature::Events)) {
        Log::Warning("Failed to get collection event ID, feature 'EVENTS' is locked");
        Log::Warning("Skipped analytics event FinalizeEventMilestone");
    } else if (AnalyticsEventService::CollectionEventData().IsPendingSendEvent) {
        AnalyticsEventService::FinalizeEventMilestone();
    }
}

DESCRIBE(PKXMainMenuMetaController) {
    Field<&Self::_forcedPopups>();
    Field<&Self::_cashHUDView>();
    Inject(&Self::_signalBus, &Self::_dailyMissionsService, &Self::_bonusLevelService,
           &Self::_clawMachineService);
}

}
