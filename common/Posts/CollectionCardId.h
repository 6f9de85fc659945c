#pragma once
#include "common/Posts/PlacementType.h"

#include <vector>

namespace Common {

// The name of a card in the post editor and the crafting screens: "snorb-pim-3-m" is the medium Pim at index 3.
// Stickers and backgrounds have no size. An id that lacks what is asked for is logged.
class CollectionCardId {
public:
    static std::string Make(std::string_view name, int elementIndex, PlacementType type);

    static std::string GetName(std::string_view cardId);
    // -1 where there is none.
    static int GetElementIndex(std::string_view cardId);
    static PlacementType GetSize(std::string_view cardId);

    static bool IsValid(std::string_view cardId);
    static bool IsValid(const std::vector<std::string>& parts) { return parts.size() > 2; }
    static bool IsCharacter(std::string_view cardId);
};

}
