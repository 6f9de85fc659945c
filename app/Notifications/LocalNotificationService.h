#pragma once
#include "common/Loading/InitializationModule.h"
#include "engine/Core/Event.h"

namespace Snorb {

// Whether the player wants reminders, and the way to set one. Which ones there are is up to the
// LocalNotificationScheduleHandler.
class LocalNotificationService {
public:
    static constexpr std::string_view LocalNotificationToggleKey = "LocalNotificationsEnabled";

    static bool NotificationsEnabled();
    // At the start; it stores nothing.
    static void Initialize(bool notificationsEnabled);
    // The player's choice.
    static void SetNotificationsEnabled(bool enabled);
    // Asks for a new plan.
    static void RefreshNotifications();

    // Both with whether they are wanted.
    static Event<bool>& OnLocalNotificationsEnabledChanged();
    static Event<bool>& OnLocalNotificationsRefreshRequested();

    static void ScheduleNotification(std::string title, std::string message, int delaySeconds);
    static void ScheduleIOSNotification(const std::string&, const std::string&, int) {
    } // there are none on iOS
    static void CancelAllNotifications();
};

// Switches reminders on as the player has left them, unless the player is under age.
class InitializeNotifications : public InitializationModule {
    DESCRIBED(InitializeNotifications, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;
};

}
