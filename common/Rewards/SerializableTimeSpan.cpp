/*
 * Registers the three parts as fields, which is how tables fill them.
 */
#include "common/Rewards/SerializableTimeSpan.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(SerializableTimeSpan) {
    Field<&Self::Hour>();
    Field<&Self::Minute>();
    Field<&Self::Second>();
}

}
