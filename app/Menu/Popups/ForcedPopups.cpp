/*
 * Picks the popups that greet a player once the main menu has come to rest. Run waits for quiet
 * and then goes by rank: gift and survey, the end of a season, season news, event news, and a
 * trickle only if nothing else was shown. The first two may each be followed by more, with a wait
 * for quiet between them, while among the news the first that returns true ends the search.
 * PopupProgress keeps what must outlast the run and is loaded and saved around each change,
 * whereas _trickles is static and counts across menu visits.
 */
#include "app/Menu/Popups/ForcedPopups.h"

#include "app/Adverts/TimeOfDayAdsService.h"
#include "app/Events/Leaderboard/PKXLeaderboardEventIcon.h"
#include "app/Events/PKXEventProgressBar.h"
#include "app/Menu/Popups/ForcedPopupConfig.h"
#include "app/Navigation/MenuDialogs.h"
#include "app/Navigation/MissionDialogs.h"
#include "app/Navigation/NavigationCommands.h"
#include "app/Navigation/SeasonDialogs.h"
#include "app/Navigation/ShopDialogs.h"
#include "app/Seasons/Pass/SeasonPassDialogs.h"
#include "app/Seasons/Pass/SeasonPassView.h"
#include "app/Shop/PreRegService.h"
#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Popups/PopupManager.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "common/Time/TimeUtility.h"
#include "common/Time/Waits.h"
#include "common/Values/Kept.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Compare.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Claw/ClawMachineService.h"
#include "player/Events/EventHelper.h"
#include "player/Features/FeatureFlags.h"
#include "player/Features/FeatureLockService.h"
#include "player/Features/RemoteFeatureToggles.h"
#include "player/Inventory/InventoryService.h"
#include "player/Missions/DailyMissionsService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/SeasonPassProgressService.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "player/Shop/PlayerSurveyService.h"
#include "player/Shop/PromoService.h"
#include "player/Signals/Signals.h"
#include "player/Tutorials/ITutorials.h"

namespace Snorb {

namespace {

constexpr int Hour = 3600;
constexpr TimeSpan BetweenTimeOfDayAds{8, 0, 0};

const ForcedPopupConfig::RemoteForcedPopupConfig& Config() {
    return ForcedPopupConfig::GetRemoteConfig();
}

const ForcedPopupConfig::ForcedPopupToggles& Toggles() {
    return Config()._popupToggles;
}

int LevelsWon() {
    return PKXProgressionHandler::Instance()->GetLevelsCompleted(PKXProgressionHandler::GameMode);
}

// The default of 24 hours makes 86400 seconds: an end 80000 seconds away is soon, one 90000 away
// is not. An end already past gives a negative difference and counts as soon, so callers that care
// must check for it themselves.
bool EndsSoon(int64_t timestamp) {
    return timestamp - TimeUtility::TimestampNow() <
           int64_t(Config()._seasonPassEndReminderHoursBefore) * Hour;
}

// The waits in Run pass this as their condition. They rely on it being false while a dialog is up,
// or the next popup would open on top of the last.
bool IsQuiet() {
    return PopupManager::Instance()->IsTurnOfNews();
}

template <class Icon>
void PressEventIcon() {
    // The icon is pressed as if by the player, so its own code chooses the dialog. Without the
    // parent object or the icon nothing happens.
    const SceneObject* parent = World::FindObject("EventProgressBarParent");
    if (Icon* icon = parent != nullptr ? parent->GetComponentInChildren<Icon>() : nullptr)
        icon->OpenEventDialogOnButtonPress();
}

}

static const Kept<PopupProgress> Progress{PopupProgress::PopupProgressKey};

PopupProgress PopupProgress::Load() {
    if (std::optional<PopupProgress> progress = Progress.Find()) return *progress;
    Log::Info("[MainMenuMeta] No popup progress found, creating and saving a new one");
    PopupProgress progress;
    // A new record starts its clock now. With 0 the last mission would seem to lie decades back,
    // and a newcomer would get the missions popup at once.
    progress._lastDailyGoalCompletedTimestamp = TimeUtility::TimestampNow();
    progress.Save();
    return progress;
}

void PopupProgress::Save() const {
    Progress.Set(*this);
}

AppStatic<ForcedPopups::Trickles> ForcedPopups::_trickles;

void ForcedPopups::OnStarted() {
    _signalBus->On<DailyMissionUpdatedSignal>().Add(this, &Self::UpdateDailyGoalTimestamp);
}

void ForcedPopups::UpdateDailyGoalTimestamp(const DailyMissionUpdatedSignal&) {
    // An update with no completed task must not move the timestamp, as OpenDailyMissions measures
    // the player's absence from it.
    if (_dailyMissionsService->TotalCompletedTasks() == 0) return;
    // Loaded afresh and saved whole, so that the other marks in the record are kept.
    PopupProgress progress = PopupProgress::Load();
    progress._lastDailyGoalCompletedTimestamp = TimeUtility::TimestampNow();
    progress.Save();
}

Routine ForcedPopups::Run() {
    PopupProgress::Load(); // the days without a mission count from its making
    // A complete area first has its bonus level and its chests.
    co_await Until(
        [this] { return _clawMachineService->State() != ClawMachineState::AreaComplete && IsQuiet(); });
    co_await Seconds(ForcedPopupDelay);
    // Quiet is asked for again, since something may have opened during the delay.
    co_await Until(IsQuiet);
    // Set before the checks below, so the menu counts as loaded even when a tutorial or the switch
    // keeps the popups away.
    _mainMenuLoaded = true;
    co_await NextFrame();
    if (_tutorials->IsPlayingTutorial() || _tutorials->IsTutorialQueued())
        co_return Log::Info(
            "[MainMenuMeta] OpenPopups, tutorial is playing or queued, skipping forced popups");
    if (!IsEnabled()) co_return;

    co_await OpenCampaigns();
    co_await OpenSeasonEnd();
    co_await Until(IsQuiet);
    // The order is the rank, and the short circuit keeps it: season news that opens leaves the
    // event unasked and unmarked for a later visit. A trickle also needs _popupsShown to be 0, so
    // a gift or survey earlier in this run rules it out.
    if (!OpenSeasonNews() && !OpenEventNews() && _popupsShown == 0) OpenTrickle();
}

// ---- news

Routine ForcedPopups::OpenCampaigns() {
    // The gift does not end the routine. When its dialog is gone, the survey may still follow.
    if (const auto gift = _preRegService->GetPreRegConfig(); gift && gift->Enabled && gift->CanBeShown()) {
        ShopDialogs::Instance()->InstantiatePreRegRewardDialog();
        _popupsShown++;
        co_await Until(IsQuiet);
    }
    const auto survey = _playerSurveyService->GetPlayerSurveyConfig();
    if (!survey || !survey->Enabled) co_return;
    // Teaser and survey have separate seen marks, told apart by the argument, so a player who has
    // seen the teaser is still shown the survey later.
    if ((survey->CanTeaserBeShown() && !_playerSurveyService->IsPlayerSurveySeen(true)) ||
        (survey->CanBeShown() && !_playerSurveyService->IsPlayerSurveySeen(false))) {
        ShopDialogs::Instance()->InstantiatePlayerSurveyDialog();
        _popupsShown++;
        co_await Until(IsQuiet);
    }
}

bool ForcedPopups::HasSeason() const {
    return _featureLockService->IsFeatureUnlocked(Feature::SeasonPass) &&
           _seasonProgressService->State() == SeasonProgressServiceState::SeasonFound;
}

Routine ForcedPopups::OpenSeasonEnd() {
    // The season service may still be loading, and HasSeason would then wrongly say no. Quiet is
    // awaited after it, because that may take a while.
    co_await Until(
        [this] { return _seasonProgressService->State() != SeasonProgressServiceState::UnInitialized; });
    co_await Until(IsQuiet);
    // This one toggle governs both dialogs below, the reward claim as well as the token
    // conversion.
    if (!Toggles()._seasonCollectionTokenConversion || !HasSeason() || !_seasonProgressService->CanTurn())
        co_return;
    _popupsShown++;
    // Rewards that can still be claimed come first. Only with none left does the conversion dialog
    // open directly.
    if (_seasonPassProgressService->GetClaimableRewardCount(_seasonProgressService->Current()->Index()) > 0) {
        SeasonDialogs::Instance()->InstantiateSeasonPassRewardDialog();
    } else {
        SeasonDialogs::Instance()->InstantiateSeasonPassTokenConversionDialog();
    }
}

// True tells Run that the season has taken the turn, which holds back event news and trickles.
// False lets them be tried.
bool ForcedPopups::OpenSeasonNews() {
    if (!HasSeason()) return false;
    const std::shared_ptr<const Season> season = _seasonProgressService->Current();
    if (season->Ended()) return false;
    // Stands before the toggles are read, so a paid season opens even with both of them off.
    _seasonPassService->OpenPaidSeason(); // one that was paid at another computer opens here, too
    if (Toggles()._seasonPassReminder && EndsSoon(season->EndTimestamp()) &&
        !season->Progress._endReminderShown) {
        _seasonProgressService->MarkEndReminderShown();
        Log::Info("[MainMenuMeta] OpenPopups season end reminder should open but is not implemented yet");
        return true;
    }
    if (!Toggles()._seasonPassStarting) return false;
    const bool isFirstRewardClaimed =
        SeasonPassProgressService::IsRewardClaimed(season->Index(), SeasonPassRewardType::Free, 0);
    if (season->Progress._introShown) {
        // The lesson leads from the introduction to that reward.
        if (!isFirstRewardClaimed) _tutorials->PlayTutorial(SeasonPassIntroDialog::SeasonPassTutorial);
        // True only while a lesson is really playing. If the reward is claimed already and no
        // other lesson runs, the event news gets its turn.
        return _tutorials->IsPlayingTutorial();
    }
    _popupsShown++;
    _seasonProgressService->MarkIntroShown();
    // With the first reward claimed, the introduction has nothing left to lead to. It is marked as
    // shown all the same, so it will not be tried on the next visit.
    if (isFirstRewardClaimed) return false;
    SeasonDialogs::Instance()->InstantiateSeasonPassIntroDialog();
    return true;
}

bool ForcedPopups::OpenEventNews() {
    if (_featureLockService->IsFeatureLocked(Feature::Events)) return false;
    const std::string id = EventHelper::CurrentEventId();
    const CollectionEventOrganizer* event = As<CollectionEventOrganizer>(EventManager::FindOrganizer(id));
    if (event == nullptr) return false;

    PopupProgress progress = PopupProgress::Load();
    // Puts the current id in place of the last and tells whether they differed, ignoring case.
    // From "Spring" to "spring" it returns false and saves nothing; from "Spring" to "Summer" it
    // saves and returns true. The first argument must be a member of progress, since that is the
    // record being saved.
    const auto isFirstTime = [&progress](std::string& last, const std::string& current) {
        if (EqualsIgnoreCase(std::exchange(last, current), current)) return false;
        progress.Save();
        return true;
    };
    const int step = event->GetCurrentEventStepIndex();
    // Both must hold: the end is near and the event is at its final step.
    const bool isAlmostOver =
        EndsSoon(event->EndTime().UnixSeconds()) && step == event->GetFinalEventStepIndex();
    // The toggles stand before isFirstTime because asking also marks. An event whose toggle is off
    // stays unmarked and can be announced once it is on. If an event is first met in its last
    // hours, the start wins and the teaser is left for a later visit.
    if ((Toggles()._newEventStarting && isFirstTime(progress._lastStartedEventId, id)) ||
        (Toggles()._leaderboardTeaser && isAlmostOver &&
         isFirstTime(progress._eventLeaderboardTeaserShownId, id))) {
        PressEventIcon<PKXEventProgressBar>();
        return true;
    }
    // Compared by the id of the leaderboard mode and not of the event, and only once the current
    // step is completed.
    if (Toggles()._leaderboardStarting && event->HasLeaderboardMode() && event->IsStepCompleted(step) &&
        isFirstTime(progress._eventLeaderboardEnteredId,
                    event->CollectionEventData().LeaderboardModeEventId())) {
        PressEventIcon<PKXLeaderboardEventIcon>();
        return true;
    }
    return false;
}

// ---- trickles

void ForcedPopups::OpenTrickle() {
    const LevelAttemptEventData& attempt = AnalyticsEventService::LevelAttemptEventData();
    // A trickle follows a level. With neither flag set there has been no attempt to follow, as
    // when the game has just been started.
    if (!attempt.LevelAttemptStarted && !attempt.LevelAttemptEnded) return;
    // With the default spacing of 1, a trickle at 40 won levels bars the next while the count is
    // still 40, and 41 allows it again.
    if (LevelsWon() - _trickles->lastLevel < Config()._levelsBetweenTrickles ||
        _trickles->shownInSession >= Config()._tricklesLimitPerSession ||
        Config()._numberOfTricklesToShow < 0)
        return;
    // The order is the rank. An opener returns true only after it has opened its dialog, so one
    // call shows at most one offer, and those that decline cost no turn.
    for (const auto open : {&Self::OpenEndlessDeals, &Self::OpenInitialOffer, &Self::OpenTimeOfDayAd,
                            &Self::OpenDailyMissions, &Self::OpenOutOfLivesUpsell}) {
        if ((this->*open)()) return;
    }
}

// Called by an opener once all its conditions hold, just before the dialog. Called earlier, it
// would use up an offer that was then not shown.
void ForcedPopups::Record(Trickle trickle) {
    _trickles->shown.insert(trickle);
    _trickles->shownInSession++;
    _trickles->lastLevel = LevelsWon();
}

bool ForcedPopups::OpenEndlessDeals() {
    const auto* remote = RemoteFeatureToggles::GetRemoteConfig();
    if (!Toggles()._endlessDeals || !FeatureFlags::EndlessDeals || remote == nullptr ||
        !remote->EndlessDeals || !IsNew(Trickle::EndlessDeals))
        return false;
    const EventManager::Organizers& running = EventManager::Instance()->RunningEventOrganizers();
    // Takes the first running event whose id contains the text in any case. Without one, nothing
    // is recorded and the next offer is tried.
    const auto deals = std::ranges::find_if(
        running, [](const auto& event) { return ContainsIgnoreCase(event->EventID(), "TreasureEvent"); });
    if (deals == running.end()) return false;
    Record(Trickle::EndlessDeals);
    EventDialogFactory::Instance()->CreateEventDialog((*deals)->BaseEventData().EventDialogKey(),
                                                      (*deals)->EventID(), nullptr, false);
    return true;
}

bool ForcedPopups::OpenInitialOffer() {
    // These checks come before IsOver because of its clock: a player with 9 won levels and an
    // offer for level 10 is turned away here, and the offer's time has not begun to run.
    const PromoConfigScriptableData* promo = _promoService->GetPromoConfig(PromoService::InitialOfferId);
    if (promo == nullptr || !promo->CanBeShown() || promo->LevelUnlock > LevelsWon() ||
        promo->ExpireDuration() <= TimeSpan::Zero())
        return false;
    const bool isOver = _promoService->IsOver(*promo); // asking starts its clock
    if (isOver || !Toggles()._initialOffer || !IsNew(Trickle::InitialOffer) ||
        _promoService->IsPromoPurchased(promo->PromoID) || _promoService->IsPromoShown(promo->PromoID))
        return false;
    Record(Trickle::InitialOffer);
    ShopDialogs::Instance()->InstantiateInitialOfferDialog();
    return true;
}

bool ForcedPopups::OpenTimeOfDayAd() {
    if (!Toggles()._timeOfDayAd || _featureLockService->IsFeatureLocked(Feature::TimeOfDayPromo) ||
        !_timeOfDayAdsService->CanShowAd())
        return false;
    const TimeOfDayConfig* window = _timeOfDayAdsService->GetRemoteConfigForCurrentTime();
    if (window == nullptr || !window->Enabled) return false;
    PopupProgress progress = PopupProgress::Load();
    PopupProgress::TimeOfDayPopupProgress& last = progress._timeOfDayAdProgress;
    // The wait binds only the same window. After a morning ad another window may show its own an
    // hour later, while the same one must wait eight hours. With no id kept yet there is no wait.
    if (last._lastId && EqualsIgnoreCase(*last._lastId, window->Id) &&
        Waits::GoesOnSince(DateTime::FromUnixSeconds(last._lastTimestamp), BetweenTimeOfDayAds))
        return false;
    last._lastId = window->Id;
    last._lastTimestamp = TimeUtility::TimestampNow();
    progress.Save();
    // Counts toward the session limit but does not go through Record. The spacing in levels is
    // therefore not restarted, and the kept id and time decide when this ad may return.
    _trickles->shownInSession++;
    ShopDialogs::Instance()->InstantiateTimeOfDayAdsDialog();
    return true;
}

bool ForcedPopups::OpenDailyMissions() {
    const DateTime last = DateTime::FromUnixSeconds(PopupProgress::Load()._lastDailyGoalCompletedTimestamp);
    // A reminder for those who have been away from the missions: by default a day must have passed
    // since the last completed one, and a player with a completed task is not reminded.
    if (!Toggles()._dailySnorbGoals || _featureLockService->IsFeatureLocked(Feature::Missions) ||
        !IsNew(Trickle::DailyMissions) ||
        Waits::GoesOnSince(last, TimeSpan(Config()._dailyGoalsMinDaysFromLastCompletion, 0, 0, 0)) ||
        _dailyMissionsService->TotalCompletedTasks() > 0)
        return false;
    Record(Trickle::DailyMissions);
    MissionDialogs::Instance()->InstantiateDailyMissionsDialog();
    return true;
}

bool ForcedPopups::OpenOutOfLivesUpsell() {
    // HasSeason has to come before Current is used, as it makes sure that a season was found. A
    // player with a life left, or with the VIP pass already active, is not asked.
    if (!Toggles()._outOfLivesVipUpsell || !HasSeason() || _seasonProgressService->Current()->Ended() ||
        !IsNew(Trickle::OutOfLivesUpsell) || NewLivesTimerManager::Instance()->LivesState().NumLives > 0 ||
        _inventoryService->IsSeasonPassVipActive())
        return false;
    Record(Trickle::OutOfLivesUpsell);
    // The command goes first, because the purchase window belongs to the season pass view that is
    // looked up in the world right after it.
    GoToSeasonPassCommand().Execute();
    World::Find<SeasonPassView>()->OpenSeasonPassPurchaseModal();
    return true;
}

DESCRIBE(PopupProgress::TimeOfDayPopupProgress) {
    Field<&Self::_lastId>();
    Field<&Self::_lastTimestamp>();
}
DESCRIBE(PopupProgress) {
    Field<&Self::_lastStartedEventId>();
    Field<&Self::_eventLeaderboardTeaserShownId>();
    Field<&Self::_eventLeaderboardEnteredId>();
    Field<&Self::_lastDailyGoalCompletedTimestamp>();
    Field<&Self::_timeOfDayAdProgress>();
}
DESCRIBE(ForcedPopups) {
    Inject(&Self::_tutorials, &Self::_signalBus, &Self::_clawMachineService, &Self::_featureLockService,
           &Self::_inventoryService, &Self::_seasonProgressService, &Self::_seasonPassProgressService,
           &Self::_seasonPassService, &Self::_dailyMissionsService, &Self::_promoService,
           &Self::_preRegService, &Self::_playerSurveyService, &Self::_timeOfDayAdsService);
}

}
