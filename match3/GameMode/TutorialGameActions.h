#pragma once
#include "common/Namespaces.h"

namespace Match3 {

// What happens on the board and a tutorial may wait for, by the numbers of its stages.
enum class TutorialGameActionKeys {
    MATCHED = 1,
    SWAPPED,
    POWERUP_FORMED,
    POWERUP_ENDED,
    CONSUMABLE_USED,
    POWERUP_FIRED, // by a tap, and still at work
};

// Tells the tutorial, if there is one. It goes on when the board rests and nothing flies to the goals.
void TellTutorial(TutorialGameActionKeys action);

}
