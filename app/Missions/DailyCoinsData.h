#pragma once
#include "engine/Assets/Asset.h"
#include "engine/Core/Math.h"
#include "player/Missions/MissionTypes.h"

namespace Engine {
struct Sprite;
}

namespace Snorb {

struct TaskData {
    RECORD(TaskData)
    DailyTaskType taskType = DailyTaskType::None;
    int coinsReward = 0;
};

// What each goal of the daily coins pays.
class TasksContainer : public DataAsset {
    DESCRIBED(TasksContainer, DataAsset)
public:
    std::vector<TaskData> taskDataList;
};

struct SharePostTaskData {
    RECORD(SharePostTaskData)
    int slots = 0;
    Ref<Sprite> enabledIcon, disabledIcon;
    Color textColor;
};

// One row for each share button, in their order.
class SharePostTaskContainer : public DataAsset {
    DESCRIBED(SharePostTaskContainer, DataAsset)
public:
    std::vector<SharePostTaskData> sharePostTaskDataList;
};

// How a goal looks while it is open and when it is done.
class TaskUIValues : public DataAsset {
    DESCRIBED(TaskUIValues, DataAsset)
public:
    Color enabledTextColor, disabledTextColor, disabledPanelColor, enabledPanelColor;
    Ref<Sprite> disabledBackground, enabledBackground, disabledCoinsBackground, enabledCoinsBackground;
    Color coinsTextOutlineColor;
};

}
