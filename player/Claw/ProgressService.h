#pragma once
#include "common/Namespaces.h"

namespace Snorb {

struct Area;
class AreaService;
class InventoryService;

// The star budget of the area claw: what the levels have brought, and what of it is spent where.
class ProgressService {
public:
    ProgressService(InventoryService& inventory, AreaService& areas) : _inventory(inventory), _areas(areas) {}

    // Ever earned. It never goes down within a run, unless to 0.
    static int TotalStars();
    static void ForgetTotalStars(); // for a new player

    int UnusedStars() const;
    int CompletedAreasStarCost() const;
    const Area& CurrentArea() const;
    // Spent or not.
    int CurrentAreaTotalStars() const { return TotalStars() - CompletedAreasStarCost(); }
    bool AllAreasCompleted() const;
    bool AllAreasAllStarsCollected() const;
    // Not before the last area is completed: its bonus level and chests come after its last star.
    bool ForceEndlessMode() const {
        return AllAreasCompleted() && UnusedStars() == 0 && AllAreasAllStarsCollected();
    }

private:
    InventoryService& _inventory;
    AreaService& _areas;
};

}
