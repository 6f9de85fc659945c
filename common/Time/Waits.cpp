/*
 * Reads a stored beginning and, if it lies in the future, stores and returns now instead.
 */
#include "common/Time/Waits.h"

#include "common/Values/Kept.h"

namespace Common {

DateTime Waits::BeginningOf(const Kept<DateTime>& stored) {
    const DateTime begun = stored.Get(), now = Clock::UtcNow();
    if (begun <= now) return begun;
    stored.Set(now);
    return now;
}

}
