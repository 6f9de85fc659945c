#pragma once
#include "common/Namespaces.h"
#include "common/Time/TimeUtility.h"

namespace Common {

template <class T>
class Kept;

// A wait is stored by its beginning or its end. Nothing has begun in the future, and no wait is longer than it can be:
// whoever keeps such a moment asks here, with the wait's length, and never compares it with the clock himself.
class Waits {
public:
    // A clock is corrected by some seconds all the time: a minute ahead is still now.
    static bool IsAhead(DateTime moment, DateTime now = Clock::UtcNow()) {
        return moment - now > TimeSpan(0, 1, 0);
    }

    // Whether the wait still goes on. One that can't be is over.
    static bool GoesOnSince(DateTime begun, TimeSpan length, DateTime now = Clock::UtcNow()) {
        return GoesOnUntil(begun + length, length, now);
    }
    static bool GoesOnUntil(DateTime end, TimeSpan length, DateTime now = Clock::UtcNow()) {
        return now < end && !IsAhead(end - length, now);
    }
    // The same for the timestamps of TimeUtility.
    static bool GoesOnUntil(int end, int seconds) {
        return GoesOnUntil(DateTime::FromUnixSeconds(end), TimeSpan::FromSeconds(seconds));
    }
    // For what lasts until midnight. The day on which timestamps end, in 2038, is never over.
    static bool IsEndOfToday(int end) { return end == TimeUtility::TimestampEndOfDay(); }

    // For what comes back bit by bit: a beginning in the future becomes now.
    static DateTime BeginningOf(const Kept<DateTime>& stored);
};

}
