#pragma once
#include "player/Claw/Area.h"

namespace Snorb {

// The areas of the claw machine, in the order in which they are played. In the Plusk mode names and looks are that
// mode's, whatever the area.
class AreaService {
public:
    AreaService();

    const std::vector<Area>& All() const { return _areas; }
    int TotalAreas() const { return int(_areas.size()); }
    int TotalStarCost() const { return StarCostBefore(TotalAreas()); }
    // What all pulls of the areas before that one cost.
    int StarCostBefore(int areaIndex) const;

    // Beyond the list the last area; before it an empty one, with a warning.
    const Area& Get(int areaIndex) const;
    // The area in which the star of that number is spent.
    const Area& GetByLevelNumber(int levelNumber) const;
    // Empty and none, with a warning, for an area that is not there.
    std::string GetAreaName(int areaIndex) const;
    const AreaArtDescription* GetArtDescription(int areaIndex, AreaArtID areaArtIndex) const;
    const AreaInfoDescriptions& PluskInfoDescriptions() const { return _pluskInfoDescriptions; }

private:
    bool Has(int areaIndex) const { return areaIndex >= 0 && areaIndex < TotalAreas(); }

    std::vector<Area> _areas;
    Area _none;
    const AreaInfoDescriptions& _pluskInfoDescriptions;
};

}
