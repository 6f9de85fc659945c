#pragma once
#include "common/Rewards/EventRewardParameter.h"

#include <functional>
#include <vector>

namespace Common {

// Where an event's icon stands in the main menu: in the slot across the top, or in a column.
enum class IconLocation { PROGRESSBAR = 0, LEFT = 1, RIGHT = 2 };

// How rewards that have been paid are shown.
enum class EventRewardPresentationType {
    NONE = 0,
    IMMEDIATE = 1, // only the counters change
    DIALOG_AUTO = 2,
    DIALOG_INTERACTIVE = 3,
    DIALOG_CHEST = 4,
    SLOTTED = 5, // as purchases are
};

// What is to follow a reward dialog.
enum class EventRewardDialogDoneStatus { NONE = 0, REMAKE = 1, NEW_POPUP = 2 };

using EventRewardList = std::vector<EventRewardParameter>;
using EventRewardDialogDone =
    std::function<void(EventRewardPresentationType, const EventRewardList&, EventRewardDialogDoneStatus)>;

}
