/*
 * Builds, stamps and converts the copies of Snorbels that an inventory holds. A PullResult travels
 * as one text: Serialize joins name, time and size with underscores and DeSerialize takes them
 * apart again, so a name must hold no underscore. Bought characters are described field by field
 * instead, and are held to the smallest size or above, both on construction and by RepairSizes.
 */
#include "player/Inventory/InventoryCharacter.h"

#include "common/Time/TimeUtility.h"
#include "common/Values/TextUtility.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/Text/Numbers.h"

namespace Snorb {

PullResult::PullResult(std::string characterName, PlacementType placementType)
    : InventoryCharacter{std::move(characterName), placementType, TimeUtility::TimestampNow()} {}

void PullResult::RefreshTimestamp() {
    EpochTimestamp = TimeUtility::TimestampNow();
}

std::string PullResult::Serialize() const {
    return CharacterName + "_" + std::to_string(EpochTimestamp) + "_" + ToText(Size);
}

PullResult PullResult::DeSerialize(std::string_view text) {
    PullResult result;
    const std::vector<std::string> pieces = TextUtility::Split(text, '_');
    // Two pieces, as in "Pim_1700000000", are a text without a size and pass. One or four give
    // back a result with no name, which Valid refuses.
    if (pieces.size() < 2 || pieces.size() > 3) {
        Log::Error(Format("Serialized string '{0}' is not in the correct format", text));
        return result;
    }
    result.CharacterName = pieces[0];
    // An unreadable time leaves 0: the name survives, but Valid turns false.
    if (const std::optional<int> timestamp = ParseNumber<int>(pieces[1])) {
        result.EpochTimestamp = *timestamp;
    } else {
        Log::Error("Failed to parse timestamp from '" + pieces[1] + "'");
    }
    // A missing size goes the way of an unreadable one: a warning, and CharacterSmall stays. A
    // size read as None also leaves the default, but silently.
    const auto size = pieces.size() == 3 ? ParseEnum<PlacementType>(pieces[2]) : std::nullopt;
    if (!size) {
        Log::Warning(Format("Failed to parse PlacementType in deserialized {0}. Using default size: {1}",
                            "PullResult", result.Size));
    } else if (*size != PlacementType::None) {
        result.Size = *size;
    }
    return result;
}

// std::max goes by the order of the enumerators, so what stands before CharacterSmall is raised to
// it.
PurchasedCharacter::PurchasedCharacter(std::string characterName, PlacementType placementType)
    : InventoryCharacter{std::move(characterName), std::max(placementType, PlacementType::CharacterSmall),
                         TimeUtility::TimestampNow()} {}

void PurchasedCharactersCollection::Add(PurchasedCharacter character) {
    Characters.push_back(std::move(character));
}

void PurchasedCharactersCollection::RepairSizes() {
    for (PurchasedCharacter& character : Characters)
        character.Size = std::max(character.Size, PlacementType::CharacterSmall);
}

DESCRIBE(PullResult) {
    Field<&Self::CharacterName>();
    Field<&Self::Size>();
    Field<&Self::EpochTimestamp>();
    Property<&Self::Valid>();
}

DESCRIBE(PurchasedCharacter) {
    Field<&Self::CharacterName>("name");
    Field<&Self::EpochTimestamp>("timestamp");
    Field<&Self::Size>();
}

DESCRIBE(PurchasedCharactersCollection) {
    Field<&Self::Source>("source").namesEnumerations = true;
    Field<&Self::Characters>("characters");
}

}
