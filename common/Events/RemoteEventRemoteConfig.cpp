#include "common/Events/RemoteEventRemoteConfig.h"

#include "common/Events/EventManager.h"
#include "common/RemoteConfig/RemoteConfigStrings.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Compare.h"

namespace Common {

void RemoteEventRemoteConfig::MarkForRefresh() {
    if (Instance() != nullptr) Instance()->_refreshConfigData = true;
}

std::string RemoteEventRemoteConfig::CurrentHash() {
    IEventCalendar* calendar = IEventCalendar::Instance();
    return RemoteConfigStrings::AssignmentHash() + "/" + (calendar != nullptr ? calendar->Hash() : "");
}

void RemoteEventRemoteConfig::UpdateTest() {
    if (!_refreshConfigData) return;
    _refreshConfigData = false;
    RefreshConfig();
}

void RemoteEventRemoteConfig::RefreshConfig() {
    Collect();
    EventManager::Instance()->Initialize(false);
}

void RemoteEventRemoteConfig::Collect() {
    const std::string hash = CurrentHash();
    if (hash == _lastConfigHash) return;
    _lastConfigHash = hash;
    _eventConfigs.clear();
    _leaderboardConfigs.clear();
    if (IEventCalendar* calendar = IEventCalendar::Instance()) {
        for (auto& [key, text] : calendar->TextsByKey()) Add(key, std::move(text));
    }
    for (const std::string& key : RemoteConfiguration::Keys())
        Add(key, RemoteConfigStrings::GetString(key, "{}"));
}

void RemoteEventRemoteConfig::Add(std::string_view key, std::string text) {
    if (ContainsIgnoreCase(key, LEADERBOARD_KEY)) {
        _leaderboardConfigs.push_back(std::move(text));
    } else if (ContainsIgnoreCase(key, EVENT_KEY)) {
        _eventConfigs.push_back(std::move(text));
    }
}

DESCRIBE(RemoteEventHeader) {
    Field<&Self::_eventID>();
    Field<&Self::_eventDataType>();
}

DESCRIBE(RemoteEventRemoteConfig) {}

}
