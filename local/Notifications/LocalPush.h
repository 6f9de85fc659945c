#pragma once
#include "engine/App/Settings.h"
#include "engine/Platform/Notifications.h"

namespace Local {

using namespace Engine;

// "local.push"
struct LocalPushSettings {
    RECORD(LocalPushSettings)
    bool isAvailable = true;
    // What fails: "token", "permission", or the name of a topic.
    std::set<std::string> fails;
};
extern SettingsSection<LocalPushSettings> localPushSettings;

// Stands in for a push service: it hands out tokens and keeps topics, and its messages come from whoever calls
// Deliver. Nothing outside can reach it.
class LocalPush : public PushMessaging {
    DESCRIBED(LocalPush, PushMessaging)
public:
    Task<DependencyStatus> CheckAndFixDependencies() override;
    Task<void> DeleteToken() override;
    Task<std::string> GetToken() override;
    Task<void> Subscribe(std::string topic) override;
    Task<void> RequestPermission() override;

    const std::string& Token() const { return _token; }
    const std::set<std::string>& Topics() const { return _topics; }
    // To a topic or a token. False if that does not reach this device.
    bool Deliver(const std::string& to, const PushMessage& message);

private:
    // Waits as long as an answer takes, and fails where the settings say so or the service has gone.
    static Task<void> Answer(Ref<LocalPush> self, std::string step);

    std::string _token;
    std::set<std::string> _topics;
};

}
