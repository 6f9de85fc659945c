#include "player/Missions/DailyMissionsRemoteConfig.h"

#include "common/RemoteConfig/RemoteConfigStrings.h"
#include "engine/Core/Describe.h"

namespace Snorb {

std::optional<DailyMissionRotationData> DailyMissionsRemoteConfig::GetRemoteConfig() {
    const std::string json = RemoteConfigStrings::GetString(RemoteConfigKey);
    if (json.empty()) return std::nullopt;
    Log::Info("Daily goals config: " + json);
    try {
        DailyMissionRotationData rotation;
        FromJson(rotation, json, {.ignoreCase = true});
        if (!rotation.TaskDataList.empty()) return rotation;
    } catch (const JsonError& error) {
        Log::Error(Format("Failed to get daily goals config: {0}", error.what()));
    }
    return std::nullopt;
}

DESCRIBE(DailyMissionRotationData) {
    Field<&Self::TutorialDailyMissions>();
    Field<&Self::TutorialDailyMissions2>();
    Field<&Self::TaskDataList>();
}

}
