/*
 * Builds card ids and takes them apart again by position: part 1 is the name, part 2 the index and
 * part 3, where there is one, the size. The readers split the id anew at every call and share no
 * state. Since they count the parts between hyphens, a name given to Make must hold none.
 */
#include "common/Posts/CollectionCardId.h"

#include "common/Values/TextUtility.h"
#include "engine/Core/Log.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"
#include "engine/Text/Numbers.h"

namespace Common {

static std::vector<std::string> PartsOf(std::string_view cardId) {
    return TextUtility::Split(cardId, '-');
}

static void Complain(std::string_view what, std::string_view cardId) {
    Log::Warning(Format("Failed to parse {0} from invalid card id: '{1}'", what, cardId));
}

std::string CollectionCardId::Make(std::string_view name, int elementIndex, PlacementType type) {
    constexpr std::string_view Blanks = " \t\r\n";
    // For a blank name both searches find npos: min turns the first into the name's length, and
    // npos + 1 wraps to 0 in the second, so the name ends up empty.
    name.remove_prefix(std::min(name.find_first_not_of(Blanks), name.size()));
    name = name.substr(0, name.find_last_not_of(Blanks) + 1);
    const bool hasSize = PlacementTypeExtensions::IsCharacter(type);
    return Format("snorb-{0}-{1}{2}", ToLower(name), elementIndex,
                  hasSize ? "-" + PlacementTypeExtensions::ToCollectionCardId(type) : "");
}

std::string CollectionCardId::GetName(std::string_view cardId) {
    const std::vector<std::string> parts = PartsOf(cardId);
    if (parts.size() >= 2) return parts[1];
    Complain("character name", cardId);
    return {};
}

int CollectionCardId::GetElementIndex(std::string_view cardId) {
    const std::vector<std::string> parts = PartsOf(cardId);
    // The count is checked first, so parts[2] exists; text there that is no number also ends in
    // -1.
    if (const auto index = IsValid(parts) ? ParseNumber<int>(parts[2]) : std::nullopt) return *index;
    Complain("element index", cardId);
    return -1;
}

PlacementType CollectionCardId::GetSize(std::string_view cardId) {
    if (!IsCharacter(cardId)) {
        Complain("size", cardId);
        return PlacementType::None;
    }
    const std::string code = PartsOf(cardId)[3];
    // Tries the codes that Make writes: for "snorb-pim-3-m" the second size matches.
    for (const PlacementType size : PlacementTypeExtensions::CharacterSizes) {
        if (PlacementTypeExtensions::ToCollectionCardId(size) == code) return size;
    }
    return PlacementType::None;
}

bool CollectionCardId::IsValid(std::string_view cardId) {
    return IsValid(PartsOf(cardId));
}

bool CollectionCardId::IsCharacter(std::string_view cardId) {
    // A fourth part is enough; its text is not looked at.
    return PartsOf(cardId).size() > 3;
}

}
