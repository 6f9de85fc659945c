#pragma once
#include "common/Namespaces.h"
#include "engine/Time/DateTime.h"

namespace Common {

// The clock that events go by, and the forms in which they write times.
class EventTime {
public:
    static constexpr std::string_view DATETIME_FORMAT = "dd/MM/yyyy h:mm tt";   // in definitions
    static constexpr std::string_view UNIVERSAL_SORTABLE_DATETIME_FORMAT = "u"; // in records
    static constexpr std::string_view TIMESPAN_FORMAT = "d\\.hh\\:mm\\:ss";

    static DateTime Now();

    static std::string ToRecord(DateTime time) { return ToText(time, UNIVERSAL_SORTABLE_DATETIME_FORMAT); }
    static bool IsRecorded(std::string_view text) {
        return DateTime::Parse(text, UNIVERSAL_SORTABLE_DATETIME_FORMAT).has_value();
    }
    // The first date there is, for a text that is none.
    static DateTime FromRecord(std::string_view text) {
        return DateTime::Parse(text, UNIVERSAL_SORTABLE_DATETIME_FORMAT).value_or(DateTime::MinValue());
    }

    static bool GreaterThanOneDayLeft(TimeSpan left) { return left > TimeSpan(1, 0, 0, 0); }
    // "3d 4h" above one day, else "24:00:00" down to "00:00:00".
    static std::string Left(TimeSpan left);
};

}
