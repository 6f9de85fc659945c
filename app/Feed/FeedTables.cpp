#include "app/Feed/FeedTables.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/SceneObject.h"
#include "engine/Text/Compare.h"

namespace Snorb {

const AnimatedCharacterObject*
AnimatedCharactersLibraryDataAsset::GetAnimatedCharacterTemplate(std::string_view characterName) const {
    for (const AnimatedCharacterObject& entry : CharacterLibrary) {
        if (EqualsIgnoreCase(entry.CharacterName, characterName)) return &entry;
    }
    return nullptr;
}

DESCRIBE(CuratedPlacedCharacter) {
    Field<&Self::Type>();
    Field<&Self::Id>();
    Field<&Self::PostId>();
    Field<&Self::X>();
    Field<&Self::Y>();
    Field<&Self::Order>();
    Field<&Self::AngleZ>();
}

DESCRIBE(CuratedPlacedSticker) {
    Field<&Self::Id>();
    Field<&Self::PostId>();
    Field<&Self::X>();
    Field<&Self::Y>();
    Field<&Self::Order>();
    Field<&Self::AngleZ>();
    Field<&Self::Scale>();
}

DESCRIBE(CharacterSourceFrequency) {
    Field<&Self::CharacterSource>("_characterSource");
    Field<&Self::Frequency>("_frequency");
}

DESCRIBE(AnimatedCharacterObject) {
    Field<&Self::CharacterName>();
    Field<&Self::SceneObject>();
}

DESCRIBE(AnimatedCharactersLibraryDataAsset) {
    Field<&Self::CharacterLibrary>();
}

}
