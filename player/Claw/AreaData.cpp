/*
 * Describes the area table's fields and checks its rows on loading, above all that the star costs
 * agree with the running totals.
 */
#include "player/Claw/AreaData.h"

#include "engine/Core/Describe.h"

namespace Snorb {

void AreaDataContainer::OnLoaded() {
    Require(!AreaDataList.empty(), "AreaDataList", "there is no area");
    // Runs on from row to row without a reset: pulls of {1, 2} and then {3} demand TotalLevels of
    // 3 and 6. Changing one cost therefore shifts the totals of its own row and of those after it.
    int stars = 0;
    for (const AreaData& row : AreaDataList) {
        Require(!row.Pulls.empty(), row.Area, "it has no pulls");
        for (const int cost : row.Pulls) {
            Require(cost >= 1, row.Area, "a pull costs at least one star");
            stars += cost;
        }
        // The inventory repairs the spent stars by this figure.
        Require(row.TotalLevels == stars, row.Area,
                "its total levels are not what all pulls up to its end cost");
    }
}

DESCRIBE(AreaData) {
    Field<&Self::Area>();
    Field<&Self::TotalLevels>("Total Levels");
    Field<&Self::Pulls>();
    Field<&Self::NewSnorbPercentageIncrease>("New Snorb % Increase");
    Field<&Self::GuaranteedTotal>("Guaranteed Total");
}

DESCRIBE(AreaDataContainer) {
    Field<&Self::AreaDataList>();
}

}
