#include "player/Missions/DailyMissionsRemoteConfig.h"

#include "common/RemoteConfig/RemoteConfigStrings.h"
#include "engine/Core/Describe.h"

namespace Snorb {

static void SkipRepeated(DailyMissionTasks& set) {
    for (const DailyMissionTaskData& task : set.TakeRepeated())
        Log::Error(Format("A daily mission is skipped: '{0}' has another one of the kind {1}",
                          set.TaskListIdentifier, task.taskType));
}

std::optional<DailyMissionRotationData> DailyMissionsRemoteConfig::GetRemoteConfig() {
    const std::string json = RemoteConfigStrings::GetString(RemoteConfigKey);
    if (json.empty()) return std::nullopt;
    Log::Info("Daily goals config: " + json);
    try {
        DailyMissionRotationData rotation;
        FromJson(rotation, json, {.ignoreCase = true});
        SkipRepeated(rotation.TutorialDailyMissions);
        SkipRepeated(rotation.TutorialDailyMissions2);
        std::ranges::for_each(rotation.TaskDataList, SkipRepeated);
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
