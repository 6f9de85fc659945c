#pragma once
#include "common/Namespaces.h"
#include "engine/Time/Clock.h"

namespace Common {

// UTC times in the device store. They are written in one form whatever the device's language, and to the
// second.
class StoredDate {
public:
    // The minimum date where there is none. An unreadable text is logged, kept aside and answered with it,
    // too.
    static DateTime Get(std::string_view key);
    // When something began that still goes on: never in the future.
    static DateTime GetBeginning(std::string_view key);
    static void Set(std::string_view key, DateTime date);

    // When something began that is over some time after. A beginning in the future was written by a clock that was ahead,
    // or is read by one that is behind: until it comes, the first look at it counts instead. The caller may store the
    // answer in its place. The key belongs to it alone.
    static DateTime BelievedBeginning(std::string_view key, DateTime begun, DateTime now = Clock::UtcNow());
};

}
