#pragma once
#include "common/Posts/PlacementType.h"
#include "match3/Pieces/PieceType.h"
#include "player/Inventory/BaseSheetDataContainer.h"
#include "player/Inventory/CharacterSource.h"
#include "player/Missions/MissionTypes.h"
#include "player/Rewards/PKXReward.h"

namespace Engine {
struct Sprite;
}

namespace Snorb {

// One mission that a day may bring.
struct DailyMissionTaskData {
    RECORD(DailyMissionTaskData)

    DailyMissionTaskType taskType = DailyMissionTaskType::None;
    std::string description;
    Ref<Sprite> badge;   // given at run time, never written
    int badgeNumber = 0; // shown on the badge from 1 on
    int targetCount = 0; // how large the one counted action is: a post with 3 Snorbels
    int stepCount = 0;   // that complete it
    int levelRequirement = 0;
    PlacementType snorbSize = PlacementType::None;
    std::string snorbName;
    CharacterSource characterSource = CharacterSource::All; // from which a random Snorbel is chosen
    DailyMissionPowerupType powerupType = DailyMissionPowerupType::None;
    std::vector<PieceType> PieceTypes;
    PKXReward reward;

    // Nothing counts some kinds, nor those that leave out what they ask for.
    bool CanBeReached() const;
    int LevelRequirementDisplayNumber() const { return levelRequirement + 1; }
    // Where alone it can be done: the player posts, or looks at the posts of others.
    bool NeedsPosting() const;
    bool NeedsPostsOfOthers() const;
};

// The pool from which the missions of a day are picked.
struct DailyMissionTasks {
    RECORD(DailyMissionTasks)

    std::string TaskListIdentifier;
    EventRewardParameter AllTasksReward;
    std::vector<DailyMissionTaskData> taskDataList;

    // Why it is of no use, or an empty text. How far a mission has come is kept by its kind and size, so a set can hold
    // one of each.
    std::string WhyUnusable() const;
};

// A whole rotation of missions, as the remote configuration words it.
struct DailyMissionRotationData {
    RECORD(DailyMissionRotationData)
    DailyMissionTasks TutorialDailyMissions, TutorialDailyMissions2;
    std::vector<DailyMissionTasks> TaskDataList; // from Monday on
};

// A pool for each day of the week, and two for players who are new to missions.
class DailyMissionRotation : public BaseSheetDataContainer {
    DESCRIBED(DailyMissionRotation, BaseSheetDataContainer)
public:
    DailyMissionTasks tutorialDailyMissions, tutorialDailyMissions2;
    std::vector<DailyMissionTasks> taskDataList;

    std::string ExportRotationToJson() const { return {}; } // its file is that already

protected:
    void OnLoaded() override;
};

// The pictures on missions, by what they ask for.
class DailyMissionBadgeData : public DataAsset {
    DESCRIBED(DailyMissionBadgeData, DataAsset)
public:
    std::map<DailyMissionTaskType, Ref<Sprite>> BadgeAssets;
    std::map<PlacementType, Ref<Sprite>> SnorbSizeBadgeAssets;
    std::map<DailyMissionPowerupType, Ref<Sprite>> PowerupBadgeAssets;
    std::map<PieceType, Ref<Sprite>> PieceTypeBadgeAssets;
};

}
