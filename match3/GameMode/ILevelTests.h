#pragma once
#include "common/Services/OptionalService.h"

namespace Match3 {

// What the group that a player was put in changes in a level. Without one, levels are as their files say.
class ILevelTests : public OptionalService<ILevelTests> {
public:
    virtual int AdjustMoveCount(int levelIndex, std::string_view variant, int moves) = 0;
    virtual std::string AdjustCoinColor(int levelIndex, std::string_view variant, std::string color) = 0;
    virtual bool UseAlternateWinStreak() = 0;
};

}
