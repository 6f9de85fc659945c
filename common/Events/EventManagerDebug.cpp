/*
 * Turns the testers' text into a time, giving none when it doesn't parse, and registers that text
 * as a described field.
 */
#include "common/Events/EventManagerDebug.h"

#include "common/Events/EventTime.h"
#include "engine/Core/Describe.h"

namespace Common {

std::optional<DateTime> EventManagerDebug::SeasonPassEndTimeOverride() const {
    return DateTime::Parse(_seasonPassEndTimeOverride, EventTime::DATETIME_FORMAT);
}

DESCRIBE(EventManagerDebug) {
    Field<&Self::_seasonPassEndTimeOverride>();
}

}
