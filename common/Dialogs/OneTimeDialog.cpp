/*
 * Describes the one-time dialog, without listing any fields.
 */
#include "common/Dialogs/OneTimeDialog.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(OneTimeDialog) {}

}
