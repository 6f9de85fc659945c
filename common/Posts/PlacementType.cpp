/*
 * Gives each character size the code that ends its card id, and other types an empty string.
 */
#include "common/Posts/PlacementType.h"

#include "engine/Core/Log.h"
#include "engine/Text/Format.h"

namespace Common {

std::string PlacementTypeExtensions::ToCollectionCardId(PlacementType type) {
    // In the enumeration's order: CharacterLarge is 4 - 2 = 2, so "l".
    constexpr const char* Codes[] = {"s", "m", "l", "xl"};
    if (IsCharacter(type)) return Codes[int(type) - int(PlacementType::CharacterSmall)];
    Log::Warning(Format("No card id for type {0}", type));
    return {};
}

}
