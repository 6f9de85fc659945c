#pragma once
#include "common/Services/OptionalService.h"

namespace Common {

// The main menu's counters, for whatever flies into them. There is none outside the main menu.
class IMainMenuMetaController : public OptionalService<IMainMenuMetaController> {
public:
    // Only what is shown grows; the player owns it already.
    virtual void AddToCoinText(int value, bool animate) = 0;
    virtual void AddToStarText(int value, bool animate) = 0;
};

}
