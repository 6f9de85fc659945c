#pragma once
#include "player/Missions/DailyMissionData.h"

namespace Snorb {

// A whole rotation of missions, as the remote configuration words it.
struct DailyMissionRotationData {
    RECORD(DailyMissionRotationData)
    DailyMissionTasks TutorialDailyMissions, TutorialDailyMissions2;
    std::vector<DailyMissionTasks> TaskDataList; // from Monday on
};

class DailyMissionsRemoteConfig {
public:
    static constexpr const char* RemoteConfigKey = "DailyGoalsConfig";

    // None where it is missing, can't be read, or has no set for a weekday.
    static std::optional<DailyMissionRotationData> GetRemoteConfig();
};

}
