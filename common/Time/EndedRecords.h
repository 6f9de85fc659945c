#pragma once
#include "common/Namespaces.h"

#include <initializer_list>
#include <string_view>

namespace Common {

// What the device has kept of something that the clock has ended: an event, the missions of a day. That clock may have
// been ahead, and is put right some time. Then it goes on.
class EndedRecords {
public:
    // Deletes what lies under the keys, and keeps it aside. A key that ends with * stands for all that begin so.
    static void PutAway(std::string_view name, std::initializer_list<std::string_view> keys);
    // Whether that was too early, and all is in its place again.
    static bool TakeBack(std::string_view name);
    // The same for what lasts until midnight, whose end lies under the key. Today's comes back also when the clock was behind.
    static bool TakeBackOfToday(std::string_view name, std::string_view endKey);
};

}
