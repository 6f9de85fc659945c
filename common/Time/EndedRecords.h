#pragma once
#include "common/Namespaces.h"
#include "engine/Time/Clock.h"

#include <initializer_list>
#include <string_view>

namespace Common {

// What the device keeps of something that lasts for a while: a run of an event, the missions of a day. The clock says
// whose time it is, and may be wrong, ahead or behind. So what is not of now is put away, and goes on when its time is
// there again.
class EndedRecords {
public:
    struct Span {
        DateTime from, until; // the end is no part of it
        bool Holds(DateTime time) const { return from <= time && time < until; }
    };

    // Deletes what lies under the keys, and keeps it aside. A key that ends with * stands for all that begin so.
    static void PutAway(std::string_view name, std::initializer_list<std::string_view> keys, Span time,
                        DateTime now = Clock::UtcNow());
    // Whether now is the time of one that was put away at another, and all is in its place again. One that was put away
    // by a clock that was behind comes back after its end, too: something may still be due to the player.
    static bool TakeBack(std::string_view name, DateTime now = Clock::UtcNow());
};

}
