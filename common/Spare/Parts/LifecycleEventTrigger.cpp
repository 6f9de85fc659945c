/*
 * Describes the two events that the component raises on start and on destruction.
 */
#include "common/Spare/Parts/LifecycleEventTrigger.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(LifecycleEventTrigger) {
    Field<&Self::start>();
    Field<&Self::destroy>();
}

}
