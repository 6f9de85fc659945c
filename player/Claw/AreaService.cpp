/*
 * Builds the areas once from the number table and the looks table, and answers questions about
 * them by index or by star. The list does not change after the constructor, so references and
 * pointers into it hold as long as the service lives. Names and art come from a separate table
 * while the Plusk mode is active.
 */
#include "player/Claw/AreaService.h"

#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "player/Claw/PluskModeService.h"

namespace Snorb {

AreaService::AreaService()
    : _pluskInfoDescriptions(RequireTable<AreaInfoDescriptions>("GameData/PluskModeInfoDescriptions")) {
    const auto& looks = RequireTable<AreaInfoDescriptions>("GameData/AreaInfoDescriptions");
    for (const AreaData& row : RequireTable<AreaDataContainer>("GameData/AreaData").AreaDataList) {
        // TotalAreas is the index of the row being added, as the list grows with the loop. With 5
        // looks, areas 5 and 6 wear looks 0 and 1 again. The looks table requires at least one
        // entry, which keeps the divisor above zero.
        const int look = TotalAreas() % int(looks.Descriptions.size());
        _areas.emplace_back(row, looks.GetAreaArtDescriptions(look), *looks.GetAreaDescription(look));
    }
}

int AreaService::StarCostBefore(int areaIndex) const {
    int stars = 0;
    for (int i = 0; i < std::min(areaIndex, TotalAreas()); i++) stars += Get(i).TotalStars();
    return stars;
}

const Area& AreaService::Get(int areaIndex) const {
    if (areaIndex >= 0) return _areas[size_t(std::min(areaIndex, TotalAreas() - 1))];
    Log::Warning(Format("Cannot find area index '{0}'", areaIndex));
    return _none;
}

const Area& AreaService::GetByLevelNumber(int levelNumber) const {
    int stars = 0;
    for (const Area& area : _areas) {
        stars += area.TotalStars();
        // With areas costing 10 and 15 stars, star 10 still belongs to the first and star 11 to
        // the second. A number of zero or less gives the first area.
        if (stars >= levelNumber) return area;
    }
    Log::Warning(Format("Cannot find area by level number '{0}'", levelNumber));
    return _areas.back();
}

std::string AreaService::GetAreaName(int areaIndex) const {
    if (PluskModeService::IsPluskModeActive()) {
        const AreaDescription* plusk = _pluskInfoDescriptions.GetAreaDescription(areaIndex);
        return plusk != nullptr ? plusk->Name.Text() : "";
    }
    // Has is asked first because Get would quietly answer with the last area for an index beyond
    // the list.
    if (Has(areaIndex)) return Get(areaIndex).ThemeName.Text();
    Log::Warning(Format("Cannot find area name for area index '{0}'", areaIndex));
    return {};
}

const AreaArtDescription* AreaService::GetArtDescription(int areaIndex, AreaArtID areaArtIndex) const {
    if (PluskModeService::IsPluskModeActive())
        return _pluskInfoDescriptions.GetAreaArtDescription(areaIndex, areaArtIndex);
    if (Has(areaIndex)) {
        const AreaArtMap& art = Get(areaIndex).AreaArtDescriptions;
        if (const auto found = art.find(areaArtIndex); found != art.end()) return &found->second;
    }
    Log::Warning(Format("Cannot find area index '{0}' art description '{1}'", areaIndex, areaArtIndex));
    return nullptr;
}

}
