/*
 * Describes the component's two events under the names "start" and "destroy".
 */
#include "common/Utilities/LifecycleEventTrigger.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(LifecycleEventTrigger) {
    Field("start", &Self::_startEvent);
    Field("destroy", &Self::_destroyEvent);
}

}
