/*
 * Logs an error for each call defined here and answers with an empty player id or with
 * notifications off. A new notification state is not kept.
 */
#include "app/Boot/ApplicationRuntime.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"

namespace Snorb {

std::string ApplicationRuntime::GetPlayerID() {
    Log::Error("[ApplicationRuntime] GetPlayerID called");
    return {};
}

bool ApplicationRuntime::NotificationsEnabled() {
    Log::Error("[ApplicationRuntime] NotificationsEnabled called");
    return false;
}

void ApplicationRuntime::SetNotificationsEnabledState(bool) {
    Log::Error("[ApplicationRuntime] SetNotificationsEnabledState called");
}

DESCRIBE(ApplicationRuntime) {}

}
