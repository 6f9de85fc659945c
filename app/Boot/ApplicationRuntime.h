#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Snorb {

// The place for a publisher's runtime. This build has none: each operation only says that it was called.
class ApplicationRuntime : public Component {
    DESCRIBED(ApplicationRuntime, Component)
public:
    static std::string GetPlayerID();
    static bool NotificationsEnabled();
    static void SetNotificationsEnabledState(bool enabled);
    static void CancelAllNotifications() {}
};

}
