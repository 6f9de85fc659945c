/*
 * Describes the one-time dialog base, which adds no fields.
 */
#include "common/Spare/Parts/OneTimeDialog.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(OneTimeDialog) {}

}
