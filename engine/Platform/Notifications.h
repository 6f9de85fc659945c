#pragma once
#include "engine/Core/Event.h"
#include "engine/Scene/Component.h"
#include "engine/Tasks/Task.h"
#include "engine/Time/DateTime.h"

namespace Engine {

struct NotificationChannel {
    std::string id, name, description;
    int importance = 3; // 4 is high
};

struct LocalNotification {
    RECORD(LocalNotification)
    std::string title, text, smallIcon, largeIcon;
    DateTime fireTime; // UTC
};

// The device's service that shows a message at a set time.
class DeviceNotifications : public Component {
    DESCRIBED(DeviceNotifications, Component)
public:
    enum class Permission { Granted, Denied, DeniedForGood };

    static DeviceNotifications* Instance();

    virtual bool HasPermission() const = 0;
    virtual Task<Permission> RequestPermission() = 0;

    virtual void RegisterChannel(NotificationChannel channel) = 0;
    // One for a channel that is not registered is dropped.
    virtual void Schedule(LocalNotification notification, const std::string& channelId) = 0;
    virtual void CancelAll() = 0;

protected:
    void OnCreated() override;
};

struct PushMessage {
    struct Notification {
        std::string title, body;
        std::optional<std::string> channelId;
    };
    std::string from, link;
    std::vector<std::pair<std::string, std::string>> data;
    std::optional<Notification> notification;
};

// What the push service's tasks fail with.
class PushError : public std::runtime_error {
public:
    PushError(std::string code, const std::string& message)
        : std::runtime_error(message), code(std::move(code)) {}
    std::string code;
};

// The service through which a server reaches this device, by its token or by a topic. A token is never logged.
class PushMessaging : public Component {
    DESCRIBED(PushMessaging, Component)
public:
    enum class DependencyStatus { Available, UnavailableDisabled, UnavailableOther };

    virtual Task<DependencyStatus> CheckAndFixDependencies() = 0;
    virtual Task<void> DeleteToken() = 0;
    virtual Task<std::string> GetToken() = 0;
    virtual Task<void> Subscribe(std::string topic) = 0;
    virtual Task<void> RequestPermission() = 0;

    Event<std::string> TokenReceived; // the service has replaced it
    Event<const PushMessage&> MessageReceived;
};

}
