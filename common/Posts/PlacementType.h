#pragma once
#include "common/Namespaces.h"

#include <string>

namespace Common {

// What stands in a post; for a Snorbel also its size, everywhere in the game. Numbers and names are stored and sent.
enum class PlacementType {
    None,
    Sticker,
    CharacterSmall,
    CharacterMedium,
    CharacterLarge,
    CharacterExtraLarge
};

class PlacementTypeExtensions {
public:
    static constexpr PlacementType CharacterSizes[] = {
        PlacementType::CharacterSmall, PlacementType::CharacterMedium, PlacementType::CharacterLarge,
        PlacementType::CharacterExtraLarge};

    static constexpr bool IsCharacter(PlacementType type) {
        return type >= PlacementType::CharacterSmall && type <= PlacementType::CharacterExtraLarge;
    }
    // The size as the id of a card ends with it: "s", "m", "l", "xl".
    static std::string ToCollectionCardId(PlacementType type);
};

}
