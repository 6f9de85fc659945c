/*
 * Records product, attribution, social and crash events as lines of JSON in analytics.log, in the
 * profile folder. The public methods first check a flag kept in this file and then go through
 * Write, which does nothing when writeFile is off or there is no profile folder. Product events
 * and crashes share the collection flag, while attribution and purchases wait for Initialize and
 * ActivateApp.
 */
#include "common/Analytics/AnalyticsServices.h"

#include "engine/Core/Describe.h"
#include "engine/Store/PrivateFile.h"
#include "engine/Store/Profile.h"
#include "engine/Time/Clock.h"

namespace Common {

DESCRIBE(AnalyticsSettings) {
    Field<&Self::ingestionEndpoint>();
    Field<&Self::batchIngestionEndpoint>();
    Field<&Self::appId>();
    Field<&Self::appSecret>();
    Field<&Self::deletionEndpoint>();
    Field<&Self::writeFile>();
}
SETTINGS_SECTION(AnalyticsSettings, analyticsSettings, "analytics");

namespace {

AppStatic<bool> isCollecting, isAttributing, isActivated;
AppStatic<std::string> attributedUser;

void Write(const char* service, std::string_view event, const std::vector<Json::Member>& parameters) {
    if (!analyticsSettings->writeFile || Profile::Folder().empty()) return;
    Json line, values = Json::Object();
    for (const auto& [name, value] : parameters) values.Set(name, value);
    line.Set("time", ToIsoText(Clock::UtcNow()));
    line.Set("service", service);
    line.Set("event", event);
    line.Set("parameters", std::move(values));
    PrivateFile::Append(Profile::Folder() + "/analytics.log", line.ToText() + '\n');
}

}

void ProductAnalytics::SetCollectionEnabled(bool isEnabled) {
    *isCollecting = isEnabled;
}

bool ProductAnalytics::IsCollectionEnabled() {
    return *isCollecting;
}

void ProductAnalytics::LogEvent(std::string_view name, const std::vector<Json::Member>& parameters) {
    if (*isCollecting) Write("product", name, parameters);
}

void Attribution::SetCustomUserId(std::string userId) {
    *attributedUser = std::move(userId);
}

void Attribution::Initialize() {
    // The exchange sets the flag before Event tests it, so the session line gets through, and a
    // second call writes nothing. The user id is read at this moment, so SetCustomUserId has to
    // come first.
    if (!std::exchange(*isAttributing, true)) Event("session", {{"userId", *attributedUser}});
}

bool Attribution::Initialized() {
    return *isAttributing;
}

void Attribution::Event(std::string_view name, const std::vector<Json::Member>& parameters) {
    if (*isAttributing) Write("attribution", name, parameters);
}

void SocialAppEvents::ActivateApp() {
    *isActivated = true;
    Write("social", "activate_app", {});
}

void SocialAppEvents::LogPurchase(float price, std::string_view currency,
                                  std::vector<Json::Member> parameters) {
    parameters.insert(parameters.begin(), {{"price", price}, {"currency", currency}});
    if (*isActivated) Write("social", "purchase", parameters);
}

void CrashReporter::OnLateFrame() {
    for (const std::string& message : _errors->Take()) {
        // A run of equal messages gives one line, even across frames: A, A, B, A is written as A,
        // B, A.
        if (!*isCollecting || message == _lastWritten) continue;
        Write("crash", "exception", {{"message", message}});
        _lastWritten = message;
    }
}

DESCRIBE(CrashReporter) {}

}
