/*
 * Describes the fields of the daily coins' assets and of the rows they hold, and has no logic of
 * its own. The two containers each describe just their list, and the row types describe what is in
 * it. A member added to one of these types needs its own line here.
 */
#include "app/Missions/DailyCoinsData.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"

namespace Snorb {

DESCRIBE(TaskData) {
    Field<&Self::taskType>();
    Field<&Self::coinsReward>();
}

DESCRIBE(TasksContainer) {
    Field<&Self::taskDataList>();
}

DESCRIBE(SharePostTaskData) {
    Field<&Self::slots>();
    Field<&Self::enabledIcon>();
    Field<&Self::disabledIcon>();
    Field<&Self::textColor>();
}

DESCRIBE(SharePostTaskContainer) {
    Field<&Self::sharePostTaskDataList>();
}

DESCRIBE(TaskUIValues) {
    Field<&Self::enabledTextColor>();
    Field<&Self::disabledTextColor>();
    Field<&Self::disabledPanelColor>();
    Field<&Self::enabledPanelColor>();
    Field<&Self::disabledBackground>();
    Field<&Self::enabledBackground>();
    Field<&Self::disabledCoinsBackground>();
    Field<&Self::enabledCoinsBackground>();
    Field<&Self::coinsTextOutlineColor>();
}

}
