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
    if (source == CharacterSource::SeasonClaw) return GetSourceDescription(seasonId);
    const auto* row = FindBy(sourceDescriptions, &CharacterSourceDescription::source, source);
    if (row == nullptr) Log::Warning(Format("Sprite with ID {0} not found.", source));
    return row;
}

const CharacterSourceDescription* CharacterSourceDescriptions::GetSourceDescription(int seasonId) const {
    const auto* row = FindBy(seasonSourceDescriptions, &SeasonCharacterSourceDescription::seasonId, seasonId);
    if (row == nullptr) Log::Warning(Format("Sprite with season ID {0} not found.", seasonId));
    return row;
}

const CharacterSourceDescription*
CharacterSourceDescriptionService::DescriptionOf(std::string_view characterName,
                                                 const ResourceService& resources) const {
    const CharacterSource source = resources.GetCharacterSource(characterName);
    return GetSourceDescription(
        source, source == CharacterSource::SeasonClaw ? resources.GetCharacterSeasonId(characterName) : -1);
}

DESCRIBE(CharacterSourceDescription) {
    Field("source", &Self::source);
    Field("sourceIcon", &Self::sourceIcon);
    Field("sourceName", &Self::sourceName);
    Field("collectionPanel", &Self::collectionPanel);
    Field("backgroundSprite", &Self::backgroundSprite);
    Field("logo", &Self::logo);
    Field("foundInBanner", &Self::foundInBanner);
    Field("tint", &Self::tint);
    Field("darkTint", &Self::darkTint);
    Field("overridePattern", &Self::overridePattern);
    Field("patternSprite", &Self::patternSprite);
    Field("overrideLogo", &Self::overrideLogo);
    Field("logoSprite", &Self::logoSprite);
    Field("secondaryPattern", &Self::secondaryPattern);
    Field("secondaryPatternSprite", &Self::secondaryPatternSprite);
    Field("secondaryPatternTint", &Self::secondaryPatternTint);
    Field("gradientTintTop", &Self::gradientTintTop);
    Field("gradientTintBottom", &Self::gradientTintBottom);
    Field("gradientTintPattern", &Self::gradientTintPattern);
    Field("characterInfoTintTop", &Self::characterInfoTintTop);
    Field("characterInfoTintBottom", &Self::characterInfoTintBottom);
    Field("foundInBannerColor", &Self::foundInBannerColor);
    Field("foundInBannerTextColor", &Self::foundInBannerTextColor);
    Field("foundInBannerCornerGradientTintTop", &Self::foundInBannerCornerGradientTintTop);
    Field("foundInBannerCornerGradientTintBottom", &Self::foundInBannerCornerGradientTintBottom);
    Field("characterSeparatorColor", &Self::characterSeparatorColor);
    Field("collectionSeparatorColor", &Self::collectionSeparatorColor);
    Field("collectionSeparatorTextColor", &Self::collectionSeparatorTextColor);
    Field("enableBottomShineEffect", &Self::enableBottomShineEffect);
}

DESCRIBE(SeasonCharacterSourceDescription) {
    Field("seasonId", &Self::seasonId);
}

DESCRIBE(CharacterSourceDescriptions) {
    Field("sourceDescriptions", &Self::sourceDescriptions);
    Field("seasonSourceDescriptions", &Self::seasonSourceDescriptions);
}

}
