#pragma once
#include "common/Services/OptionalService.h"

namespace Match3 {

// What the group that a player was put in changes in a level. Without one, levels are as their files say.
class ILevelTests : public OptionalService<ILevelTests> {
public:
    virtual bool UseAlternateWinStreak() = 0;
};

}
