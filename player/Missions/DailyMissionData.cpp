#include "player/Missions/DailyMissionData.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"

namespace Snorb {

void DailyMissionRotation::OnLoaded() {
    const auto check = [this](const DailyMissionTasks& pool) {
        for (const DailyMissionTaskData& task : pool.taskDataList)
            Require(task.stepCount >= 1, pool.TaskListIdentifier, "a mission has nothing to reach");
    };
    check(tutorialDailyMissions);
    check(tutorialDailyMissions2);
    std::ranges::for_each(taskDataList, check);
}

DESCRIBE(DailyMissionTaskData) {
    Field("taskType", &Self::taskType);
    Field("description", &Self::description);
    Field("badgeNumber", &Self::badgeNumber);
    Field("targetCount", &Self::targetCount);
    Field("stepCount", &Self::stepCount);
    Field("levelRequirement", &Self::levelRequirement);
    Field("snorbSize", &Self::snorbSize);
    Field("snorbName", &Self::snorbName);
    Field("characterSource", &Self::characterSource);
    Field("powerupType", &Self::powerupType);
    Field("pieceTypes", &Self::PieceTypes);
    Field("reward", &Self::reward);
}

DESCRIBE(DailyMissionTasks) {
    Field("TaskListIdentifier", &Self::TaskListIdentifier);
    Field("AllTasksReward", &Self::AllTasksReward);
    Field("TaskDataList", &Self::taskDataList);
}

DESCRIBE(DailyMissionRotation) {
    Field("tutorialDailyMissions", &Self::tutorialDailyMissions);
    Field("tutorialDailyMissions2", &Self::tutorialDailyMissions2);
    Field("taskDataList", &Self::taskDataList);
}

DESCRIBE(DailyMissionBadgeData) {
    Field("_badgeAssets", &Self::BadgeAssets);
    Field("_snorbSizeBadgeAssets", &Self::SnorbSizeBadgeAssets);
    Field("_powerupBadgeAssets", &Self::PowerupBadgeAssets);
    Field("_pieceTypeBadgeAsset", &Self::PieceTypeBadgeAssets);
}

}
