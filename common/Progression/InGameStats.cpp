/*
 * Counts go straight to the shared cache, so the component must exist first.
 */
#include "common/Progression/InGameStats.h"

#include "engine/Core/Describe.h"

namespace Common {

void InGameStats::Count(std::string_view stat, int amount) {
    Instance()->StatsCache().Increment(stat, amount);
}

DESCRIBE(InGameStats) {}

}
