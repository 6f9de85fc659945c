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
    Field("title", &Self::title);
    Field("text", &Self::text);
    Field("smallIcon", &Self::smallIcon);
    Field("largeIcon", &Self::largeIcon);
    Field("fireTime", &Self::fireTime);
}

DESCRIBE(DeviceNotifications) {}
DESCRIBE(PushMessaging) {}

}
