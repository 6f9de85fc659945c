#pragma once
#include "common/Namespaces.h"
#include "engine/App/Settings.h"
#include "engine/Core/ErrorWatch.h"
#include "engine/Core/Json.h"
#include "engine/Scene/Component.h"

namespace Common {

// "analytics". With none of these, nothing leaves the machine and nothing is kept.
struct AnalyticsSettings {
    RECORD(AnalyticsSettings)
    // The in-house service. Without an endpoint of their own, batches go to that of single events.
    std::string ingestionEndpoint, batchIngestionEndpoint, appId, appSecret;
    // Where a player who deletes the account is to be forgotten.
    std::string deletionEndpoint;
    // The services below write what they are told to analytics.log in the profile, one JSON object a line.
    bool writeFile = false;
};
extern SettingsSection<AnalyticsSettings> analyticsSettings;

// How the game is used. It takes nothing until collection is switched on, which needs the player's consent.
class ProductAnalytics {
public:
    static void SetCollectionEnabled(bool isEnabled);
    static bool IsCollectionEnabled();
    static void LogEvent(std::string_view name, const std::vector<Json::Member>& parameters = {});
};

// Which campaign brought a player, and how far the player came. It takes nothing until it is started.
class Attribution {
public:
    static void SetCustomUserId(std::string userId);
    static void Initialize();
    static bool Initialized();
    static void Event(std::string_view name, const std::vector<Json::Member>& parameters = {});
};

// The social network's count of the app's starts and purchases. It takes nothing until the app is activated.
class SocialAppEvents {
public:
    static void ActivateApp();
    static void LogPurchase(float price, std::string_view currency, std::vector<Json::Member> parameters);
};

// Records the errors and exceptions that are logged, while ProductAnalytics collects. One that comes again and again is
// written once.
class CrashReporter : public Component {
    DESCRIBED(CrashReporter, Component)
protected:
    void OnCreated() override { _errors.emplace(); }
    void OnLateFrame() override;

private:
    std::optional<ErrorWatch> _errors; // not in the sleeping template
    std::string _lastWritten;
};

}
