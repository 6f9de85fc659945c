#pragma once
#include "engine/Time/DateTime.h"

namespace Engine {

// The player's time zone: that of the device until Set names another, which tests and runs with a seed do.
class TimeZone {
public:
    // "Europe/Berlin", "UTC"; an empty or unknown name (false) is the device's own zone.
    static bool Set(const std::string& name);

    static DateTime ToLocal(DateTime utc);
    // English, for reports: "Central European Standard Time".
    static std::string DisplayName();
};

}
