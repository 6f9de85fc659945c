/*
 * Finds how a season is drawn: first the season's entry by its number, then the art entry inside
 * it by its kind. The lookups hand out pointers into the loaded lists, and null where nothing
 * fits, so a caller has to be ready for null. OnLoaded checks the lists for doubled art entries,
 * and the descriptions at the end bind the fields to their names in the data.
 */
#include "app/Seasons/SeasonInfoDescriptions.h"

#include "common/Values/Lists.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Format.h"

namespace Snorb {

const SeasonDescription* SeasonInfoDescriptions::GetSeasonDescription(int key) const {
    // A number past the end of the list takes the last entry: with 5 entries, key 7 gives the
    // fifth. Smaller keys are searched by Id and not by position, so the order matters just for
    // which entry stands last. An empty list goes on to the search and ends in the error.
    if (!Descriptions.empty() && key >= int(Descriptions.size())) return &Descriptions.back();
    const SeasonDescription* season = FindBy(Descriptions, &SeasonDescription::Id, key);
    if (season == nullptr) Log::Error("Cannot find season description: " + ToText(key));
    return season;
}

const SeasonArtDescription* SeasonInfoDescriptions::GetSeasonArtDescription(int seasonId,
                                                                            SeasonArtID key) const {
    const SeasonDescription* season = GetSeasonDescription(seasonId);
    // The season lookup has already logged this miss.
    if (season == nullptr) return nullptr;
    const SeasonArtDescription* art = FindBy(season->SeasonArtDescriptions, &SeasonArtDescription::Id, key);
    if (art == nullptr)
        Log::Error(Format("Cannot find season description season id '{0}' art key '{1}'", seasonId, key));
    return art;
}

SeasonArtMap SeasonInfoDescriptions::GetSeasonArtDescriptions(int seasonId) const {
    SeasonArtMap map;
    // An unknown season gives an empty map.
    if (const SeasonDescription* season = GetSeasonDescription(seasonId)) {
        for (const SeasonArtDescription& art : season->SeasonArtDescriptions) map.emplace(art.Id, art);
    }
    return map;
}

void SeasonInfoDescriptions::OnLoaded() {
    for (const SeasonDescription& season : Descriptions) {
        std::set<SeasonArtID> ids;
        // The insert fails when the Id is already in the set. The set is new for each season, so
        // two seasons may share an Id, but one season may not hold it twice.
        for (const SeasonArtDescription& art : season.SeasonArtDescriptions)
            Require(ids.insert(art.Id).second, season.Name.Path(), ToText(art.Id) + " stands there twice");
    }
}

const SeasonArtDescription* LastChanceInfoDescriptions::GetLastChanceArtDescription(SeasonArtID key) const {
    // Having no entry at all is no error here: null comes back without a log line. Otherwise the
    // first entry alone is searched.
    if (Descriptions.empty()) return nullptr;
    const SeasonArtDescription* art =
        FindBy(Descriptions[0].SeasonArtDescriptions, &SeasonArtDescription::Id, key);
    if (art == nullptr) Log::Error("Cannot find art description: " + ToText(key));
    return art;
}

DESCRIBE(SeasonArtDescription) {
    Field("Id", &Self::Id);
    Field("Sprite", &Self::Sprite);
    Field("Color", &Self::Color);
    Field("TopColor", &Self::TopColor);
    Field("BottomColor", &Self::BottomColor);
    Field("OverrideWidth", &Self::OverrideWidth);
    Field("Width", &Self::Width);
    Field("OverrideHeight", &Self::OverrideHeight);
    Field("Height", &Self::Height);
    Field("OverrideOffset", &Self::OverrideOffset);
    Field("Offset", &Self::Offset);
}

DESCRIBE(SeasonDescription) {
    Field("Name", &Self::Name);
    Field("Id", &Self::Id);
    Field("SeasonArtDescriptions", &Self::SeasonArtDescriptions);
}

DESCRIBE(SeasonInfoDescriptions) {
    Field("Descriptions", &Self::Descriptions);
}

DESCRIBE(LastChanceInfoDescriptions) {}

}
