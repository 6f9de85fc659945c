/*
 * Turns the state of the game into timed reminders on the device. LocalNotificationService raises
 * two events that drive this: a change of the setting leads to the permission request and then to
 * push messaging, and a refresh request leads to a new plan. A plan is made by cancelling what
 * waits and then running one method for each kind of reminder whose feature is unlocked. These
 * work out a delay and pass it to Remind, which finds the words and hands both back to the
 * service. Nothing is remembered between plans, so a changed time takes effect with the next
 * refresh.
 */
#include "app/Notifications/LocalNotificationScheduleHandler.h"

#include "app/Notifications/FirebaseMessagingHandler.h"
#include "app/Notifications/LocalNotificationService.h"
#include "common/Events/Collection/CollectionEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/Time/Clock.h"
#include "player/Events/EventHelper.h"
#include "player/Features/FeatureLockService.h"
#include "player/Missions/DailyMissionsService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/SeasonDescriptionService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "player/Shop/LimitedTimeStoreService.h"

namespace Snorb {

namespace {

constexpr const char* NotificationPermission = "android.permission.POST_NOTIFICATIONS";
// The comparison is strict: with 28 levels won there are no event reminders yet, with 29 there
// are.
constexpr int LastLevelWithoutEventReminders = 28;

const TimeSpan DailyRetentionNotificationOffset = TimeSpan::FromHours(24);
// So long before the end.
const TimeSpan EventEndNotificationOffset = TimeSpan::FromHours(4);
const TimeSpan SeasonEndsInDayNotificationOffset = TimeSpan::FromHours(24);
const TimeSpan SeasonEndsInHoursNotificationOffset = TimeSpan::FromHours(4);

// Its words stand in the table Reminders. A time that is over sets none.
void Remind(const std::string& reminder, TimeSpan delay, const std::string& name = {}) {
    // A negative delay becomes 0 and a huge one is capped, so the cast to int can't overflow.
    // Fractions are cut off: 90.7 seconds become 90, and 0.7 become 0, which sets no reminder.
    const int seconds = int(std::clamp<double>(delay.TotalSeconds(), 0, INT32_MAX));
    if (seconds == 0) return;
    // Builds the key from the reminder and the part, so "event_ends" is looked up as
    // "event_ends_title" and "event_ends_text". A new reminder needs both entries in the table.
    const auto words = [&](const char* part) {
        LocalisedText text("Reminders", reminder + part);
        text.SetArguments({name});
        // Lets the wording do without the name, which is empty when the caller gives none or when
        // TitleOf finds no description.
        text.SetVariable("isNamed", !name.empty());
        return text.Text();
    };
    LocalNotificationService::ScheduleNotification(words("_title"), words("_text"), seconds);
}

TimeSpan TimeUntil(DateTime time) {
    return time - Clock::UtcNow();
}

// An event that ends in 10 hours is announced in 6. With 3 hours left the delay is negative, and
// Remind sets nothing.
void ScheduleEventEndNotification(const BaseEventOrganizer& event) {
    Remind("event_ends", TimeUntil(event.EndTime()) - EventEndNotificationOffset,
           event.BaseEventData().EventTitleText().Text());
}

// Of the collection event that follows this one, perhaps after a pause.
void ScheduleEventStartNotification(const BaseEventOrganizer& event) {
    const auto& pending = EventManager::Instance()->PendingEventOrganizers(); // the earliest first
    // Takes the first match in the list, so the nearest event depends on its order. An event that
    // starts exactly when this one ends counts as following; one that starts earlier overlaps and
    // is passed over.
    const auto next = std::ranges::find_if(pending, [&event](const auto& other) {
        return IsA<CollectionEventOrganizer>(*other) && other->StartTime() >= event.EndTime();
    });
    if (next != pending.end()) Remind("event_starts", TimeUntil((*next)->StartTime()));
}

// As the player knows it.
std::string TitleOf(const Season& season) {
    const SeasonInfoDescriptions& all =
        Container::App().Get<SeasonDescriptionService>().GetSeasonInfoDescriptions();
    // A season may have no description; the empty title then makes Remind use the wording without
    // a name.
    const SeasonDescription* description = all.GetSeasonDescription(season.Index());
    return description != nullptr ? description->Name.Text() : "";
}

// For a season that ends in 30 hours this one is due in 6 hours and the one for the last hours in
// 26. With less than a day left, only the latter can still be set.
void ScheduleSeasonEndsInDayNotification(const Season& season) {
    Remind("season_last_day", TimeUntil(season.EndTime()) - SeasonEndsInDayNotificationOffset,
           TitleOf(season));
}

void ScheduleSeasonEndsInHoursNotification(const Season& season) {
    Remind("season_last_hours", TimeUntil(season.EndTime()) - SeasonEndsInHoursNotificationOffset,
           TitleOf(season));
}

void ScheduleSeasonStartNotification(const Season& next) {
    Remind("season_starts", TimeUntil(next.StartTime()), TitleOf(next));
}

}

// Subscribes to events that are static and so outlast a scene. This object is kept across scenes
// too, so that later refreshes still find it listening.
void LocalNotificationScheduleHandler::OnCreated() {
    Owner().KeepAcrossScenes();
    _firebaseMessagingHandler = GetComponent<FirebaseMessagingHandler>();
    LocalNotificationService::OnLocalNotificationsEnabledChanged().Add(
        this, &Self::HandleLocalNotificationsEnabledChanged);
    LocalNotificationService::OnLocalNotificationsRefreshRequested().Add(
        this, &Self::HandleLocalNotificationsRefreshRequested);
    // The season is known only some time after the first menu has asked for its plan.
    SeasonProgressService::OnSeasonRemoteConfigRead().Add(
        *this, [](const auto&) { LocalNotificationService::RefreshNotifications(); });
}

// ---- the device's permission

void LocalNotificationScheduleHandler::HandleLocalNotificationsEnabledChanged(bool enabled) {
    // Switching off needs nothing here, because SetNotificationsEnabled has already cancelled what
    // was waiting.
    if (enabled) StartRoutine(Authorize());
}

// Asks the device only when the permission isn't there yet. Push messaging is started in both
// cases, but not after a refusal, whether for now or for good.
Routine LocalNotificationScheduleHandler::Authorize() {
    using enum DeviceNotifications::Permission;
    // Starts as Granted so that the branch with an existing permission needs no answer of its own;
    // the other branch overwrites it.
    DeviceNotifications::Permission answer = Granted;
    if (DeviceNotifications::Instance()->HasPermission()) {
        Log::Info(Format("Permission '{0}' already granted.", NotificationPermission));
    } else {
        Log::Info(Format("Requesting permission: {0}", NotificationPermission));
        answer = co_await DeviceNotifications::Instance()->RequestPermission();
        if (answer == Granted) Log::Info(Format("Permission granted: {0}", NotificationPermission));
        if (answer == Denied) Log::Warning(Format("Permission denied: {0}", NotificationPermission));
        if (answer == DeniedForGood)
            Log::Warning(Format("Permission denied and don't ask again: {0}", NotificationPermission));
    }
    Log::Info(Format("LocalNotificationScheduleHandler: Notifications authorized: {0}", answer == Granted));
    // May be reached again each time the setting is switched on; TryInitialize itself turns away a
    // repeated start.
    if (answer == Granted) _firebaseMessagingHandler->TryInitialize();
}

// ---- the plan

void LocalNotificationScheduleHandler::HandleLocalNotificationsRefreshRequested(bool enabled) {
    if (!enabled) return;
    // The plan is made at the end of the frame, from the state as it is then. If reminders are
    // switched off in the meantime, ScheduleNotification turns each one away.
    StartRoutine([this]() -> Routine {
        co_await EndOfFrame();
        // Must come before the scheduling, or the old reminders would stay beside the new ones.
        // There is no wait between the two steps, so of two requests in one frame the second
        // replaces the plan of the first rather than doubling it.
        LocalNotificationService::CancelAllNotifications();
        ScheduleAllNotifications();
    });
}

// Makes one whole plan but cancels nothing itself, so a caller must clear the old one first. The
// first two reminders don't depend on an unlocked feature.
void LocalNotificationScheduleHandler::ScheduleAllNotifications() const {
    const auto isUnlocked = [this](const char* feature) {
        return _featureLockService->IsFeatureUnlocked(feature);
    };
    const int levelsWon = PKXProgressionHandler::Instance()->Match3LevelsCompleted();
    ScheduleDailyRetentionNotification();
    ScheduleLivesFullNotification();
    if (isUnlocked(Feature::Missions)) ScheduleDailyMissionNotification();
    if (isUnlocked(Feature::Events) && levelsWon > LastLevelWithoutEventReminders)
        ScheduleEventNotifications();
    if (isUnlocked(Feature::SeasonPass)) ScheduleSeasonNotifications();
    if (isUnlocked(Feature::PlayerFeed)) ScheduleDailyMagnetNotification();
    if (isUnlocked(Feature::LimitedTimeStore)) ScheduleLimitedTimeStoreNewSnorbNotification();
}

void LocalNotificationScheduleHandler::ScheduleDailyRetentionNotification() const {
    // Counted from the moment of planning, so each new plan moves it to 24 hours from then.
    Remind("come_back", DailyRetentionNotificationOffset);
}

void LocalNotificationScheduleHandler::ScheduleLivesFullNotification() const {
    const NewLivesTimerManager& lives = *NewLivesTimerManager::Instance();
    // The time is asked for only while lives are growing back; otherwise there is no moment to
    // announce.
    if (lives.LivesState().LivesRegenRunning()) Remind("life", lives.GetLivesRegenTimeRemaining());
}

void LocalNotificationScheduleHandler::ScheduleDailyMissionNotification() const {
    // The service gives the reset as a point in time in Unix seconds, not as a delay, so the
    // current time has to be taken off. A reset that has passed sets nothing.
    Remind("missions", TimeUntil(DateTime::FromUnixSeconds(_dailyMissionsService->AllTasksResetTimestamp())));
}

void LocalNotificationScheduleHandler::ScheduleEventNotifications() const {
    const BaseEventOrganizer* event = EventManager::FindOrganizer(EventHelper::CurrentEventId());
    // Without a current event there is no start reminder either, because the next event is looked
    // for from the end of this one.
    if (event == nullptr) return;
    ScheduleEventEndNotification(*event);
    ScheduleEventStartNotification(*event);
}

void LocalNotificationScheduleHandler::ScheduleSeasonNotifications() const {
    const std::shared_ptr<const Season> season = _seasonProgressService->Current();
    // Before the season is known, the plan simply goes without its reminders; the refresh in
    // OnCreated adds them once the config has been read.
    if (season == nullptr) return;
    ScheduleSeasonEndsInDayNotification(*season);
    ScheduleSeasonEndsInHoursNotification(*season);
    const std::shared_ptr<const Season> next = _seasonProgressService->Next();
    // A next season with the same start as the current one is taken for the same season and not
    // announced as new.
    if (next != nullptr && next->StartTime() != season->StartTime()) ScheduleSeasonStartNotification(*next);
}

void LocalNotificationScheduleHandler::ScheduleDailyMagnetNotification() const {
    // This is already a remaining time, so it goes to Remind as it is; zero sets no reminder.
    Remind("magnet", PKXProgressionHandler::Instance()->GetMagnetRegenerationTimeRemaining());
}

void LocalNotificationScheduleHandler::ScheduleLimitedTimeStoreNewSnorbNotification() const {
    Remind("store", _limitedTimeStoreService->GetRefreshTimeRemaining());
}

DESCRIBE(LocalNotificationScheduleHandler) {
    // These pointers start as null and must be filled before the first plan is made.
    Inject(&Self::_dailyMissionsService, &Self::_featureLockService, &Self::_seasonProgressService,
           &Self::_limitedTimeStoreService);
}

}
