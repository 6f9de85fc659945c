#pragma once
#include "engine/Core/Math.h"
#include "engine/Localisation/LocalisedText.h"
#include "player/Inventory/BaseSheetDataContainer.h"
#include "player/Inventory/CharacterSource.h"

namespace Engine {
struct Sprite;
}

namespace Snorb {

class ResourceService;

// How the cards, panels and banners of the Snorbels from one source look.
struct CharacterSourceDescription {
    RECORD(CharacterSourceDescription)

    CharacterSource source = CharacterSource::All;
    Ref<Sprite> sourceIcon;
    LocalisedText sourceName;
    Ref<Sprite> collectionPanel, backgroundSprite, logo, foundInBanner;
    Color tint, darkTint;
    bool overridePattern = false;
    Ref<Sprite> patternSprite;
    bool overrideLogo = false;
    Ref<Sprite> logoSprite;
    bool secondaryPattern = false;
    Ref<Sprite> secondaryPatternSprite;
    Color secondaryPatternTint;
    Color gradientTintTop, gradientTintBottom, gradientTintPattern;
    Color characterInfoTintTop, characterInfoTintBottom;
    Color foundInBannerColor, foundInBannerTextColor;
    Color foundInBannerCornerGradientTintTop, foundInBannerCornerGradientTintBottom;
    Color characterSeparatorColor, collectionSeparatorColor, collectionSeparatorTextColor;
    bool enableBottomShineEffect = false;
};

struct SeasonCharacterSourceDescription : CharacterSourceDescription {
    RECORD(SeasonCharacterSourceDescription, CharacterSourceDescription)
    int seasonId = 0;
};

// The first row of a source or a season counts. What has none is warned of and answered with none.
class CharacterSourceDescriptions : public DataAsset {
    DESCRIBED(CharacterSourceDescriptions, DataAsset)
public:
    std::vector<CharacterSourceDescription> sourceDescriptions;
    std::vector<SeasonCharacterSourceDescription> seasonSourceDescriptions;

    // The season counts for the season claw only.
    const CharacterSourceDescription* GetSourceDescription(CharacterSource source, int seasonId) const;
    const CharacterSourceDescription* GetSourceDescription(int seasonId) const;
};

// What screens take to colour a Snorbel's card by where it came from.
class CharacterSourceDescriptionService {
public:
    explicit CharacterSourceDescriptionService(const CharacterSourceDescriptions& descriptions)
        : _descriptions(descriptions) {}

    const CharacterSourceDescription* GetSourceDescription(CharacterSource source, int seasonId) const {
        return _descriptions.GetSourceDescription(source, seasonId);
    }
    const CharacterSourceDescription* GetSourceDescription(int seasonId) const {
        return _descriptions.GetSourceDescription(seasonId);
    }
    // That of a Snorbel's own source and season.
    const CharacterSourceDescription* DescriptionOf(std::string_view characterName,
                                                    const ResourceService& resources) const;

private:
    const CharacterSourceDescriptions& _descriptions;
};

}
