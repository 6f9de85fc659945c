/*
 * Describes the menu view's base class, which adds no fields.
 */
#include "common/Spare/Parts/Meta.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(Meta) {}

}
