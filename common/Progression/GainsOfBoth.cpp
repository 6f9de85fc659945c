/*
 * Builds the merged record from a copy of `here` and raises only what both sides have increased
 * since `before`. The streak is added up first. Then each name in `here` that has a matching
 * beginning date is checked for overlapping free time, and the overlap is put after the later end.
 */
#include "common/Progression/GainsOfBoth.h"

#include "engine/Time/DateTime.h"

namespace Common {

Json WithGainsOfBoth(const Json& before, const Json& here, const Json& there, std::string_view streak) {
    // An unknown past does not tell what is new.
    if (!before.IsObject() || !here.IsObject() || !there.IsObject()) return here;
    Json all = here;
    const auto wins = [streak](const Json& record) {
        return record[streak].IsNumber() ? record[streak].AsNumber() : 0;
    };
    const double known = wins(before);
    // Both sides include the known wins, so these are taken off once: 3 before, 5 here and 4 there
    // give 6.
    if (wins(here) > known && wins(there) > known)
        all.Set(std::string(streak), int64_t(wins(here) + wins(there) - known));
    const auto dateOf = [](const Json& record, const std::string& name) {
        const Json& date = record[name];
        // A missing or unreadable date becomes the minimum, so it can't pass below as newer than
        // the known one.
        return DateTime::Parse(date.IsText() ? date.AsText() : "").value_or(DateTime::MinValue());
    };
    for (const auto& [name, end] : here.Members()) {
        const std::string beginning = name + "_SINCE"; // see ProgressionHandler::SetInfiniteEndTime
        const DateTime mine = dateOf(here, beginning), theirs = dateOf(there, beginning),
                       known = dateOf(before, beginning);
        // Both beginnings must be new. Equal ones count as one gift that both sides already know,
        // not as two.
        if (mine <= known || theirs <= known || mine == theirs) continue;
        const DateTime myEnd = dateOf(here, name), theirEnd = dateOf(there, name);
        // The time that both spans cover would be lost: 12:00 to 13:00 and 12:30 to 14:00 share 30
        // minutes, so the end becomes 14:30. Time before the old end was not given twice.
        const TimeSpan twice = std::min(myEnd, theirEnd) - std::max({mine, theirs, dateOf(before, name)});
        if (twice > TimeSpan::Zero()) all.Set(name, ToText(std::max(myEnd, theirEnd) + twice));
    }
    return all;
}

}
