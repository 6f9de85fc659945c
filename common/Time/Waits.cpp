#include "common/Time/Waits.h"

#include "common/Values/Kept.h"

namespace Common {

DateTime Waits::BeginningOf(const Kept<DateTime>& stored) {
    const DateTime begun = stored.Get(), now = Clock::UtcNow();
    if (begun <= now) return begun;
    stored.Set(now);
    return now;
}

DateTime Waits::BelievedBeginning(std::string_view key, DateTime begun, DateTime now) {
    const Kept<DateTime> ahead{Format("{0}_AHEAD", key)}, seen{Format("{0}_SEEN", key)};
    if (ahead.Get() > DateTime::MinValue() && begun == seen.Get()) begun = ahead.Get();
    if (!IsAhead(begun, now)) return begun;
    if (begun == ahead.Get() && seen.Get() <= now) return seen.Get();
    ahead.Set(begun);
    seen.Set(now);
    return seen.Get(); // to the second, as it can be recognised later
}

}
