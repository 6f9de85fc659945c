#pragma once
#include "engine/App/Settings.h"
#include "engine/Platform/Notifications.h"

namespace Local {

using namespace Engine;

// "local.notifications": what the device answers when it is asked for its permission.
extern SettingsSection<DeviceNotifications::Permission> notificationPermission;

// Keeps reminders in the profile with their times. One that falls due while the game is open without the focus goes
// to the desktop's notification service, where there is one; a player who is playing or away gets none.
class DesktopNotifications : public DeviceNotifications {
    DESCRIBED(DesktopNotifications, DeviceNotifications)
public:
    bool HasPermission() const override { return _hasPermission; }
    Task<Permission> RequestPermission() override;

    void RegisterChannel(NotificationChannel channel) override { _channels.insert(std::move(channel.id)); }
    void Schedule(LocalNotification notification, const std::string& channelId) override;
    void CancelAll() override;

    const std::vector<LocalNotification>& Pending() const { return _pending; }
    Event<const LocalNotification&> Shown;

protected:
    void OnCreated() override;
    void OnLateFrame() override;
    void OnAppFocused(bool focused) override { _hasFocus = focused; }

private:
    void Show(const LocalNotification& notification) const;

    std::set<std::string> _channels;
    std::vector<LocalNotification> _pending;
    bool _hasPermission = false, _hasFocus = true, _isChanged = false;
};

}
