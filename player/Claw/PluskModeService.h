#pragma once
#include "common/Namespaces.h"

#include <string_view>

namespace Snorb {

// The endless mode after the last level: each random level that is won brings a blue star, and ten of them pay for one
// more pull of the area claw. All it knows stands in the device store.
class PluskModeService {
public:
    static constexpr int PluskModeRewardStarRequirement = 10;
    static constexpr const char* PluskModeSpentStarsKey = "PluskModeSpentStars";
    static constexpr const char* BLUE_STARS_CURRENCY_NAME = "blue stars";

    static bool IsPluskModeActive();
    static bool HasSavedData();

    static int GetNumBlueStars(); // ever earned
    static void AddBlueStars(int starsToAdd, std::string_view subsource);
    static int SpentStars();
    void SetSpentStars(int stars);
    int UnusedStars() const { return GetNumBlueStars() - SpentStars(); }
    bool PullAvailable() const { return UnusedStars() >= PluskModeRewardStarRequirement; }
    void PullPluskModePrize();
};

}
