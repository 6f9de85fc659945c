/*
 * Lists the fields by which the curated posts' Snorbels and stickers and the source frequencies
 * are read as records.
 */
#include "app/Feed/FeedTables.h"

#include "engine/Core/Describe.h"

namespace Snorb {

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
    // The explicit names differ from the members' own, so renaming a member leaves the data
    // readable.
    Field<&Self::CharacterSource>("_characterSource");
    Field<&Self::Frequency>("_frequency");
}

}
