/*
 * Works out how many stars have been earned, spent and needed, and from those whether the claw
 * areas are finished. The total comes from the stored progress, checked against a value cached for
 * the run. The spent stars and the area index come from the inventory, the costs from the areas.
 * The total tests go through TotalStars, so asking them can also write the cache.
 */
#include "player/Claw/ProgressService.h"

#include "common/Progression/InGameStats.h"
#include "common/Progression/ProgressionHandler.h"
#include "player/Claw/AreaService.h"
#include "player/Inventory/InventoryService.h"

namespace Snorb {

static AppStatic<int> totalStarsCached;

int ProgressService::TotalStars() {
    const int stored = ProgressionHandler::GetNumStars();
    const int cached = *totalStarsCached;
    // A stored value of 0 or less is taken as it is and resets the cache; otherwise the higher of
    // the two wins. With 40 cached, a stored 35 gives 40, while a stored 0 gives 0, after which 35
    // is accepted.
    if (stored <= 0 || stored >= cached) return *totalStarsCached = stored;
    Log::Warning(Format("Total Stars cached runtime value '{0}' is greater than current Quorbit value '{1}'",
                        cached, stored));
    InGameStats::Instance()->StatsCache().Set(Common::StatDescriptions::NUM_STARS, cached);
    Log::Warning(Format(
        "Tried to overwrite runtime cache '{0}' to Quorbit StatsCache: '{1}', progressionHandler value: {2}",
        cached, cached, stored));
    return cached;
}

void ProgressService::ForgetTotalStars() {
    *totalStarsCached = 0;
}

int ProgressService::UnusedStars() const {
    return TotalStars() - _inventory.SpentStars();
}

int ProgressService::CompletedAreasStarCost() const {
    return _areas.StarCostBefore(_inventory.AreaIndex());
}

const Area& ProgressService::CurrentArea() const {
    return _areas.Get(_inventory.AreaIndex());
}

bool ProgressService::AllAreasCompleted() const {
    // With 5 areas this turns true at index 5, one past the last.
    return _inventory.AreaIndex() >= _areas.TotalAreas();
}

bool ProgressService::AllAreasAllStarsCollected() const {
    return TotalStars() >= _areas.TotalStarCost();
}

}
