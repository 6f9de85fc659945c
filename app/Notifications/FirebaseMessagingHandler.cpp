/*
 * Brings up push messaging in one routine: it checks the dependencies, listens for messages, swaps
 * the token for a new one, subscribes to the topics in turn and asks for permission. A failed
 * dependency check ends the routine early, whereas a failed token, topic or permission is logged
 * and the next step still runs. Each token that differs from the last one is handed on to
 * NakamaFirebaseData.
 */
#include "app/Notifications/FirebaseMessagingHandler.h"

#include "engine/Core/Describe.h"
#include "player/Consent/DataCollectionManager.h"
#include "server_client/Calls/NakamaFirebaseData.h"

namespace Snorb {

namespace {

// Awaits the task and turns its outcome into log lines. Because standard exceptions end here, one
// topic that fails doesn't keep the caller from going on to the next.
Routine LogTaskCompletion(Task<void> task, std::string operation) {
    try {
        co_await task;
        Log::Info(operation + " completed");
    } catch (const TaskCancelled&) {
        Log::Warning("'" + operation + "' canceled");
    } catch (const std::exception& error) {
        // The cast gives null for an exception of another type, so the "Error.<code>: " prefix is
        // printed for a PushError alone.
        const auto* own = dynamic_cast<const PushError*>(&error);
        Log::Info("'" + operation + "' encountered an error");
        Log::Error(Format("'{0}': {1} {2}", operation, own != nullptr ? "Error." + own->code + ": " : "",
                          error.what()));
    }
}

std::string Print(const PushMessage::Notification& notification) {
    std::string text = Format("title='{0}' body='{1}'", notification.title, notification.body);
    return notification.channelId ? text + "\nandroid channel_id='" + *notification.channelId + "'" : text;
}

std::string Print(const PushMessage& message) {
    std::string text;
    if (!message.from.empty()) text += "From='" + message.from + "'";
    if (!message.link.empty()) text += " Link='" + message.link + "'";
    for (const auto& [key, value] : message.data) text += " '" + key + "'='" + value + "'";
    return text + " notification: " + (message.notification ? Print(*message.notification) : "");
}

}

// May be called repeatedly. A call during a running start does nothing, and after a failed
// dependency check a later call starts afresh, since _initialized is still false.
void FirebaseMessagingHandler::TryInitialize() {
    if (_initialized) return Log::Warning("FirebaseMessagingHandler already initialized");
    if (DataCollectionManager::IsDataCollectionDisabled())
        return Log::Warning("FirebaseMessagingHandler not initialized, DataCollection is disabled");
    if (!_initializing.IsRunning()) _initializing = StartRoutine(InitializeFirebase());
}

Routine FirebaseMessagingHandler::InitializeFirebase() {
    Log::Info("FirebaseMessagingHandler dependency check started");
    const PushMessaging::DependencyStatus status = co_await _service->CheckAndFixDependencies();
    if (status != PushMessaging::DependencyStatus::Available)
        co_return Log::Error(Format("Could not resolve all Firebase dependencies, status='{0}'", status));
    Log::Info("FirebaseMessagingHandler dependency check completed");

    // Comes after the dependency check, so a start that fails there leaves no handler behind and a
    // retry doesn't add a second one.
    _service->MessageReceived.Add(this, &Self::OnMessageReceived);
    co_await RegenerateFcmToken();
    Log::Info("FirebaseMessagingHandler initialized, async topic subscription started");
    for (const char* topic : Topics)
        co_await LogTaskCompletion(_service->Subscribe(topic),
                                   Format("Firebase topic'{0}' subscription", topic));
    co_await LogTaskCompletion(_service->RequestPermission(), "RequestPermissionAsync");
    // Set last, so IsInitialized stays false while topics or the permission are still pending. It
    // says that the steps were gone through, not that each succeeded.
    _initialized = true;
}

Routine FirebaseMessagingHandler::RegenerateFcmToken() {
    Log::Info("Requesting new FCM Registration Token ...");
    try {
        // Without the deletion, GetToken would hand back the token the device already holds.
        co_await _service->DeleteToken();
        std::string token = co_await _service->GetToken();
        _service->TokenReceived.Add(this, &Self::UpdateToken);
        UpdateToken(std::move(token));
    } catch (const std::exception& error) {
        Log::Error(Format("Failed to regenerate FCM token: {0}", error.what()));
    }
}

void FirebaseMessagingHandler::UpdateToken(std::string newToken) {
    // A token may come both from GetToken and through the event; the repeat is dropped here so
    // that it isn't passed on twice.
    if (!_registrationToken.empty() && _registrationToken == newToken) return;
    _registrationToken = std::move(newToken);
    Log::Info("Received a new FCM registration token");
    QuorNakama::NakamaFirebaseData::SetFirebaseCloudMessagingData(
        QuorNakama::CloudMessagingData(_registrationToken));
}

void FirebaseMessagingHandler::OnMessageReceived(const PushMessage& message) {
    Log::Info("Received a push message: " + Print(message));
}

DESCRIBE(FirebaseMessagingHandler) {
    Field<&Self::_service>();
}

}
