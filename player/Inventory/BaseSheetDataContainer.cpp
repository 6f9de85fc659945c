/*
 * Turns a failed row check into a ContentError that names the table's actual type, the row and the
 * mistake.
 */
#include "player/Inventory/BaseSheetDataContainer.h"

#include "engine/Assets/ContentError.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"

namespace Snorb {

void BaseSheetDataContainer::Require(bool holds, std::string_view row, std::string_view mistake) const {
    if (!holds) throw ContentError(GetType().Name(), 0, Format("{0}: {1}", row, mistake));
}

DESCRIBE(BaseSheetDataContainer) {}

}
