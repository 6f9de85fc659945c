/*
 * Holds the switch for reminders and passes them to the device. The stored choice and the live
 * switch are separate: SetNotificationsEnabled writes both, while the start reads the first to set
 * the second. Changes go out through two events, one for the switch and one that asks for a new
 * plan, and whoever listens to the second calls back into ScheduleNotification.
 */
#include "app/Notifications/LocalNotificationService.h"

#include "common/Values/Kept.h"
#include "engine/Core/Describe.h"
#include "engine/Platform/Notifications.h"
#include "engine/Time/Clock.h"
#include "player/Consent/DataCollectionManager.h"

namespace Snorb {

static const Kept<bool> IsWanted{LocalNotificationService::LocalNotificationToggleKey, OfThisComputer, true};
static AppStatic<bool> isEnabled;
static AppStatic<Event<bool>> enabledChanged, refreshRequested;

bool LocalNotificationService::NotificationsEnabled() {
    return *isEnabled;
}

Event<bool>& LocalNotificationService::OnLocalNotificationsEnabledChanged() {
    return *enabledChanged;
}

Event<bool>& LocalNotificationService::OnLocalNotificationsRefreshRequested() {
    return *refreshRequested;
}

// The switch is set before the event is raised, so a listener that asks NotificationsEnabled gets
// the new value. No plan is requested here.
void LocalNotificationService::Initialize(bool notificationsEnabled) {
    *isEnabled = notificationsEnabled;
    (*enabledChanged)(notificationsEnabled);
}

void LocalNotificationService::SetNotificationsEnabled(bool enabled) {
    IsWanted.Set(enabled);
    // The cancelling has to happen here, since the plan's handler ignores a refresh that comes
    // with false.
    if (!enabled) CancelAllNotifications();
    Initialize(enabled);
    RefreshNotifications();
}

void LocalNotificationService::RefreshNotifications() {
    (*refreshRequested)(*isEnabled);
}

void LocalNotificationService::ScheduleNotification(std::string title, std::string message,
                                                    int delaySeconds) {
    if (!*isEnabled)
        return Log::Info(
            "LocalNotificationService: Cannot schedule notification, notifications not enabled!");
    DeviceNotifications* device = DeviceNotifications::Instance();
    if (device == nullptr) return;
    // Android 8 and later show no notification without a channel, so it is registered before the
    // first use; registering the same one again is harmless there.
    device->RegisterChannel({"default_channel", "Default Channel", "Generic notifications", 4});
    device->Schedule({title, message, "icon_small", "icon_large", Clock::UtcNow().AddSeconds(delaySeconds)},
                     "default_channel");
    Log::Info(Format("LocalNotificationService: Scheduled notification with title: '{0}', message: '{1}', "
                     "delay: {2} seconds",
                     title, message, delaySeconds));
}

void LocalNotificationService::CancelAllNotifications() {
    if (DeviceNotifications* device = DeviceNotifications::Instance()) device->CancelAll();
}

Task<InitializationModule::Result> InitializeNotifications::InitializeInternal() {
    // Without consent Initialize isn't called, so no event is raised, yet the module still reports
    // itself as initialized and loading goes on.
    if (co_await DataCollectionManager::WaitForConsent("InitializeNotifications", "notifications"))
        LocalNotificationService::Initialize(IsWanted.Get());
    co_return Result::Initialized;
}

DESCRIBE(InitializeNotifications) {}

}
