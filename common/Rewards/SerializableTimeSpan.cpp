#include "common/Rewards/SerializableTimeSpan.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(SerializableTimeSpan) {
    Field("Hour", &Self::Hour);
    Field("Minute", &Self::Minute);
    Field("Second", &Self::Second);
}

}
