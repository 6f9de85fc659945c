#pragma once
#include "common/Time/TimeUtility.h"
#include "engine/Time/DateTime.h"

#include <functional>
#include <optional>
#include <string>

namespace Snorb {

// What comes once a day, as missions do, and was paid today on whichever of the player's computers. Another day is named
// by its end.
struct PaidToday {
    static bool Has(const std::string& name, int endOfDay = TimeUtility::TimestampEndOfDay());
    static std::optional<DateTime> TimeOf(const std::string& name);
    static void Pay(const std::string& name, const std::function<void()>& pay,
                    int endOfDay = TimeUtility::TimestampEndOfDay());
};

// How far the player has come today with what counts steps, on all of his computers together. None where nothing counted.
struct StepsToday {
    static std::optional<int> Of(const std::string& name);
    static void Set(const std::string& name, int steps);
};

}
