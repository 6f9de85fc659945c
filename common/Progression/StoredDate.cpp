/*
 * Reads and writes dates as text, treating an empty or unreadable value as the minimum date, and
 * corrects beginnings that lie ahead of the clock.
 */
#include "common/Progression/StoredDate.h"

#include "common/Time/Waits.h"
#include "engine/Core/Log.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"

namespace Common {

DateTime StoredDate::Get(std::string_view key) {
    const std::string text = DeviceStore::GetText(key);
    if (text.empty()) return DateTime::MinValue();
    if (const std::optional<DateTime> date = DateTime::Parse(text)) return *date;
    // As devices set to US English once wrote it.
    if (const std::optional<DateTime> date = DateTime::Parse(text, "M/d/yyyy h:mm:ss tt")) return *date;
    Log::Error(Format("{0} holds no date: {1}", key, text));
    DeviceStore::SetAside(key);
    return DateTime::MinValue();
}

DateTime StoredDate::GetBeginning(std::string_view key) {
    DateTime begun = Get(key);
    if (Waits::MendBeginning(begun)) Set(key, begun);
    return begun;
}

void StoredDate::Set(std::string_view key, DateTime date) {
    DeviceStore::SetText(key, ToText(date));
}

DateTime StoredDate::BelievedBeginning(std::string_view key, DateTime begun, DateTime now) {
    const std::string aheadKey = Format("{0}_AHEAD", key), seenKey = Format("{0}_SEEN", key);
    const DateTime ahead = Get(aheadKey), seen = Get(seenKey);
    // The caller may have stored the earlier answer in place of the real beginning, so that answer
    // is turned back into the remembered future one.
    if (ahead > DateTime::MinValue() && begun == seen) begun = ahead;
    if (!Waits::IsAhead(begun, now)) return begun;
    // A seen time later than now means the clock was set back since, so both are recorded anew.
    if (begun == ahead && seen <= now) return seen;
    Set(aheadKey, begun);
    Set(seenKey, now);
    return Get(seenKey); // to the second, as it can be recognised later
}

}
