/*
 * Finds the row that tells how a Snorbel's card, panel or banner looks. The season claw has one
 * row per season and is searched by season id; other sources have one row each and are searched by
 * source. DescriptionOf starts from a Snorbel's name, asks the resources for its source and
 * season, and hands these to the same search. The lists at the end name the fields of each record
 * for the data.
 */
#include "player/Collection/CharacterSourceDescriptions.h"

#include "common/Values/Lists.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Format.h"
#include "player/Inventory/ResourceService.h"

namespace Snorb {

const CharacterSourceDescription* CharacterSourceDescriptions::GetSourceDescription(CharacterSource source,
                                                                                    int seasonId) const {
    // A season claw never reaches the general list, so a row for it there would not be used by
    // this search. There is no fallback either: an unlisted season gives null.
    if (source == CharacterSource::SeasonClaw) return GetSourceDescription(seasonId);
    const auto* row = FindBy(sourceDescriptions, &CharacterSourceDescription::source, source);
    if (row == nullptr) Log::Warning(Format("Sprite with ID {0} not found.", source));
    // Null if nothing matched, so callers must check. Otherwise it points into the asset's own
    // list and is valid only while that list is neither changed nor destroyed.
    return row;
}

const CharacterSourceDescription* CharacterSourceDescriptions::GetSourceDescription(int seasonId) const {
    const auto* row = FindBy(seasonSourceDescriptions, &SeasonCharacterSourceDescription::seasonId, seasonId);
    if (row == nullptr) Log::Warning(Format("Sprite with season ID {0} not found.", seasonId));
    // The season's row is returned as its base type: callers get the look but not the season id.
    return row;
}

const CharacterSourceDescription*
CharacterSourceDescriptionService::DescriptionOf(std::string_view characterName,
                                                 const ResourceService& resources) const {
    const CharacterSource source = resources.GetCharacterSource(characterName);
    // The season id is looked up only where it matters. For other sources -1 is passed, which the
    // search does not use to choose a row.
    return GetSourceDescription(
        source, source == CharacterSource::SeasonClaw ? resources.GetCharacterSeasonId(characterName) : -1);
}

DESCRIBE(CharacterSourceDescription) {
    Field<&Self::source>();
    Field<&Self::sourceIcon>();
    Field<&Self::sourceName>();
    Field<&Self::collectionPanel>();
    Field<&Self::backgroundSprite>();
    Field<&Self::logo>();
    Field<&Self::foundInBanner>();
    Field<&Self::tint>();
    Field<&Self::darkTint>();
    Field<&Self::overridePattern>();
    Field<&Self::patternSprite>();
    Field<&Self::overrideLogo>();
    Field<&Self::logoSprite>();
    Field<&Self::secondaryPattern>();
    Field<&Self::secondaryPatternSprite>();
    Field<&Self::secondaryPatternTint>();
    Field<&Self::gradientTintTop>();
    Field<&Self::gradientTintBottom>();
    Field<&Self::gradientTintPattern>();
    Field<&Self::characterInfoTintTop>();
    Field<&Self::characterInfoTintBottom>();
    Field<&Self::foundInBannerColor>();
    Field<&Self::foundInBannerTextColor>();
    Field<&Self::foundInBannerCornerGradientTintTop>();
    Field<&Self::foundInBannerCornerGradientTintBottom>();
    Field<&Self::characterSeparatorColor>();
    Field<&Self::collectionSeparatorColor>();
    Field<&Self::collectionSeparatorTextColor>();
    Field<&Self::enableBottomShineEffect>();
}

// Only the field that is added here is listed; the base record is named in this type's RECORD and
// has its own list above.
DESCRIBE(SeasonCharacterSourceDescription) {
    Field<&Self::seasonId>();
}

DESCRIBE(CharacterSourceDescriptions) {
    Field<&Self::sourceDescriptions>();
    Field<&Self::seasonSourceDescriptions>();
}

}
