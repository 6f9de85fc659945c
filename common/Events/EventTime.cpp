/*
 * Gives events their current time and writes the time they have left.
 */
#include "common/Events/EventTime.h"

#include "common/Time/TimeSync.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"

namespace Common {

DateTime EventTime::Now() {
    const TimeSync* clock = TimeSync::Instance();
    return clock != nullptr ? clock->ServerSyncedTime() : Clock::UtcNow();
}

std::string EventTime::Left(TimeSpan left) {
    if (GreaterThanOneDayLeft(left)) return ToText(left, "d\\d\\ h\\h");
    // Exactly one day gets here too, hence the total hours: it reads 24:00:00.
    left = std::max(left, TimeSpan::Zero());
    return Format("{0:D2}:{1:D2}:{2:D2}", int(left.TotalHours()), left.Minutes(), left.Seconds());
}

}
