/*
 * Makes the device's notification service reachable through Instance, where the latest one created
 * stands, and describes the fields of a local notification to the engine.
 */
#include "engine/Platform/Notifications.h"

#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"

namespace Engine {

static AppStatic<Ref<DeviceNotifications>> instance;

DeviceNotifications* DeviceNotifications::Instance() {
    return *instance;
}

void DeviceNotifications::OnCreated() {
    *instance = this;
}

DESCRIBE(LocalNotification) {
    Field<&Self::title>();
    Field<&Self::text>();
    Field<&Self::smallIcon>();
    Field<&Self::largeIcon>();
    Field<&Self::fireTime>();
}

DESCRIBE(DeviceNotifications) {}
DESCRIBE(PushMessaging) {}

}
