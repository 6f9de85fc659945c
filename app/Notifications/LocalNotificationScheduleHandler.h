#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Snorb {

class DailyMissionsService;
class FeatureLockService;
class FirebaseMessagingHandler;
class LimitedTimeStoreService;
class SeasonProgressService;

// Owns the plan of reminders: whenever a new one is asked for, it takes back all that wait and sets them anew from how
// the game stands. When reminders are switched on it asks the device's permission, and with that starts push messages.
class LocalNotificationScheduleHandler : public Component {
    DESCRIBED(LocalNotificationScheduleHandler, Component)
public:
    void ScheduleAllNotifications() const;

protected:
    void OnCreated() override;

private:
    void HandleLocalNotificationsEnabledChanged(bool enabled);
    void HandleLocalNotificationsRefreshRequested(bool enabled);
    Routine Authorize();

    void ScheduleDailyRetentionNotification() const;
    void ScheduleLivesFullNotification() const;
    void ScheduleDailyMissionNotification() const;
    void ScheduleEventNotifications() const;
    void ScheduleSeasonNotifications() const;
    void ScheduleDailyMagnetNotification() const;
    void ScheduleLimitedTimeStoreNewSnorbNotification() const;

    Ref<FirebaseMessagingHandler> _firebaseMessagingHandler;
    DailyMissionsService* _dailyMissionsService = nullptr;
    FeatureLockService* _featureLockService = nullptr;
    SeasonProgressService* _seasonProgressService = nullptr;
    LimitedTimeStoreService* _limitedTimeStoreService = nullptr;
};

}
