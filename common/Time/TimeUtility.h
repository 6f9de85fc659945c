#pragma once
#include "common/Namespaces.h"
#include "engine/Time/Clock.h"

namespace Common {

// Timestamps, as records and the server hold them: whole seconds since 1970 in UTC, in 32 bits. They read the device's
// clock, never the network's.
class TimeUtility {
public:
    static DateTime Epoch() { return DateTime::FromUnixSeconds(0); }

    static int TimestampNow() { return DateToTimestamp(Clock::UtcNow()); }
    // The first second of tomorrow.
    static int TimestampEndOfDay() { return DateToTimestamp(Clock::UtcNow().AddDays(1).Date()); }
    static int TimestampAfterSeconds(int seconds) {
        return DateToTimestamp(Clock::UtcNow().AddSeconds(seconds));
    }
    static int DateToTimestamp(DateTime date) { return date.UnixSeconds(); }
    static DateTime DateTimeFromTimestamp(int timestamp) { return DateTime::FromUnixSeconds(timestamp); }
};

}
