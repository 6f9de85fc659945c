#include "app/Missions/DailyCoinsData.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"

namespace Snorb {

DESCRIBE(TaskData) {
    Field("taskType", &Self::taskType);
    Field("coinsReward", &Self::coinsReward);
}

DESCRIBE(TasksContainer) {
    Field("taskDataList", &Self::taskDataList);
}

DESCRIBE(SharePostTaskData) {
    Field("slots", &Self::slots);
    Field("enabledIcon", &Self::enabledIcon);
    Field("disabledIcon", &Self::disabledIcon);
    Field("textColor", &Self::textColor);
}

DESCRIBE(SharePostTaskContainer) {
    Field("sharePostTaskDataList", &Self::sharePostTaskDataList);
}

DESCRIBE(TaskUIValues) {
    Field("enabledTextColor", &Self::enabledTextColor);
    Field("disabledTextColor", &Self::disabledTextColor);
    Field("disabledPanelColor", &Self::disabledPanelColor);
    Field("enabledPanelColor", &Self::enabledPanelColor);
    Field("disabledBackground", &Self::disabledBackground);
    Field("enabledBackground", &Self::enabledBackground);
    Field("disabledCoinsBackground", &Self::disabledCoinsBackground);
    Field("enabledCoinsBackground", &Self::enabledCoinsBackground);
    Field("coinsTextOutlineColor", &Self::coinsTextOutlineColor);
}

}
