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
    Field("Type", &Self::Type);
    Field("Id", &Self::Id);
    Field("PostId", &Self::PostId);
    Field("X", &Self::X);
    Field("Y", &Self::Y);
    Field("Order", &Self::Order);
    Field("AngleZ", &Self::AngleZ);
}

DESCRIBE(CuratedPlacedSticker) {
    Field("Id", &Self::Id);
    Field("PostId", &Self::PostId);
    Field("X", &Self::X);
    Field("Y", &Self::Y);
    Field("Order", &Self::Order);
    Field("AngleZ", &Self::AngleZ);
    Field("Scale", &Self::Scale);
}

DESCRIBE(CharacterSourceFrequency) {
    Field("_characterSource", &Self::CharacterSource);
    Field("_frequency", &Self::Frequency);
}

DESCRIBE(AnimatedCharacterObject) {
    Field("CharacterName", &Self::CharacterName);
    Field("SceneObject", &Self::SceneObject);
}

DESCRIBE(AnimatedCharactersLibraryDataAsset) {
    Field("CharacterLibrary", &Self::CharacterLibrary);
}

}
