#include "common/Spare/Parts/LifecycleEventTrigger.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(LifecycleEventTrigger) {
    Field("start", &Self::start);
    Field("destroy", &Self::destroy);
}

}
