/*
 * Reads a rotation of missions from the remote configuration and strips it of what can't be earned
 * or paid. GetRemoteConfig parses the text and has SkipUseless go over both tutorial sets and each
 * weekday's set. A bad mission costs only itself, while unreadable JSON or a set whose own reward
 * can't be given costs the whole rotation, since both end in the one catch.
 */
#include "player/Missions/DailyMissionsRemoteConfig.h"

#include "common/RemoteConfig/RemoteConfigStrings.h"
#include "common/RemoteConfig/RemoteRecord.h"
#include "engine/Core/Describe.h"
#include "player/Rewards/PKXGiveReward.h"

namespace Snorb {

// Throws JsonError where nobody could be paid for the whole set.
static void SkipUseless(DailyMissionTasks& set) {
    if (!PKXGiveReward::CanGive(set.AllTasksReward))
        throw JsonError(Format("the game does not have the reward of '{0}'", set.TaskListIdentifier));
    std::erase_if(set.taskDataList, [&set](const DailyMissionTaskData& task) {
        // A mission may go without a reward, but one that names a reward must name one the game
        // can give.
        const bool isSound = task.CanBeReached() && (task.reward.RewardType == RewardType::None ||
                                                     PKXGiveReward::CanGive(task.reward));
        if (!isSound)
            Log::Error(Format("A daily mission is skipped: nobody can earn '{0}' of '{1}'", task.taskType,
                              set.TaskListIdentifier));
        return !isSound;
    });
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
        SkipUseless(rotation.TutorialDailyMissions);
        SkipUseless(rotation.TutorialDailyMissions2);
        std::ranges::for_each(rotation.TaskDataList, SkipUseless);
        // This counts sets, not missions: a weekday whose missions were all skipped still holds
        // its place, so the days after it don't move up.
        if (!rotation.TaskDataList.empty()) return rotation;
    } catch (const JsonError& error) {
        Log::Error(Format("Failed to get daily goals config: {0}", error.what()));
    }
    return std::nullopt;
}

static const RemoteRecord<DailyMissionRotationData> record{DailyMissionsRemoteConfig::RemoteConfigKey};

DESCRIBE(DailyMissionRotationData) {
    Field<&Self::TutorialDailyMissions>();
    Field<&Self::TutorialDailyMissions2>();
    Field<&Self::TaskDataList>();
}

}
