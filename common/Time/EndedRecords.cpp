/*
 * Moves a group of device store entries into one JSON text in the same store, and writes them back
 * when the clock fits their span again. PutAway copies the entries, deletes them and appends a
 * record with the span and the moment of putting away. TakeBack looks for a fitting record of that
 * name, restores its entries and drops it. Both load the whole list, change it and save it whole,
 * so the oldest record stands first and is the first to go when a limit is reached.
 */
#include "common/Time/EndedRecords.h"

#include "common/Cloud/WireText.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"

#include <algorithm>

namespace Common {

namespace {

constexpr std::string_view StoreKey = "EndedRecords";
constexpr size_t MostKept = 40, MostOfOneName = 3;
constexpr const char *Name = "Name", *From = "From", *Until = "Until", *EndedAt = "EndedAt",
                     *Values = "Values";

DateTime TimeOf(const Json& record, const char* member) {
    return DateTime::FromUnixMilliseconds(record[member].AsInteger());
}

// In the order in which they were put away.
std::vector<Json::Member> Load() {
    // A text that is no JSON object counts as an empty list.
    const Json stored = Wire::ParseOrNull(DeviceStore::GetText(StoreKey));
    if (!stored.IsObject()) return {};
    std::vector<Json::Member> records = stored.Members();
    // A record with a missing or wrong member is left out here, so that the code below can read
    // names, times and values without checking. The next save drops it for good.
    std::erase_if(records, [](const Json::Member& record) {
        const auto isTime = [&](const char* member) {
            return record.second[member].GetKind() == Json::Kind::Integer;
        };
        return !record.second[Name].IsText() || !isTime(From) || !isTime(Until) || !isTime(EndedAt) ||
               !record.second[Values].IsObject();
    });
    return records;
}

void Save(std::vector<Json::Member> records) {
    Json all = Json::Object();
    for (Json::Member& record : records) all.Set(std::move(record.first), std::move(record.second));
    DeviceStore::SetText(StoreKey, all.ToText());
}

// The kind is kept with the value: an integer if the store finds one, else text, else null.
// TakeBack chooses the setter by it.
Json ValueOf(std::string_view key) {
    if (const std::optional<int> number = DeviceStore::FindInt(key)) return *number;
    return DeviceStore::Has(key) ? Json(DeviceStore::GetText(key)) : Json();
}

}

void EndedRecords::PutAway(std::string_view name, std::initializer_list<std::string_view> keys, Span time,
                           DateTime now) {
    Json values = Json::Object();
    bool isEmpty = true;
    for (const std::string_view pattern : keys) {
        // One that is not there must not be there afterwards either.
        if (!pattern.ends_with('*')) values.Set(std::string(pattern), Json());
        // A key that exists replaces the null set above with its value. What is still null at the
        // end makes TakeBack delete the key.
        for (const std::string& key : DeviceStore::KeysLike(pattern)) {
            values.Set(key, ValueOf(key));
            DeviceStore::Delete(key);
            isEmpty = false;
        }
    }
    // Nulls alone make no record, or an empty call could push out an older one that holds
    // something.
    if (isEmpty) return;
    std::vector<Json::Member> records = Load();
    // Name and beginning identify a run: "Event" from 5000 ms on is "Event 5000". Putting the same
    // run away again replaces its record and moves it to the end.
    const std::string id = Format("{0} {1}", name, time.from.UnixMilliseconds());
    std::erase_if(records, [&](const Json::Member& record) { return record.first == id; });
    const auto isNamesake = [name](const Json::Member& record) {
        return record.second[Name].AsText() == name;
    };
    // With three of this name in the list the oldest of them goes, and the new one makes three
    // again. This also frees a place for the limit below.
    if (std::ranges::count_if(records, isNamesake) >= std::ptrdiff_t(MostOfOneName))
        records.erase(std::ranges::find_if(records, isNamesake));
    if (records.size() >= MostKept) records.erase(records.begin());
    records.emplace_back(id, Wire::ObjectOf({{Name, std::string(name)},
                                             {From, time.from.UnixMilliseconds()},
                                             {Until, time.until.UnixMilliseconds()},
                                             {EndedAt, now.UnixMilliseconds()},
                                             {Values, values}}));
    Save(std::move(records));
}

bool EndedRecords::TakeBack(std::string_view name, DateTime now) {
    std::vector<Json::Member> records = Load();
    const auto record = std::ranges::find_if(records, [&](const Json::Member& candidate) {
        const Json& one = candidate.second;
        const Span time{TimeOf(one, From), TimeOf(one, Until)};
        const DateTime endedAt = TimeOf(one, EndedAt);
        // Take a span from 100 to 200. Put away at 50, it comes back at 150 and also at 250. Put
        // away at 250, it comes back at 150 but not at 300. Put away at 150, within its own time,
        // it stays away.
        const bool wasCutShort = endedAt < time.from || (time.Holds(now) && !time.Holds(endedAt));
        return one[Name].AsText() == name && time.from <= now && wasCutShort;
    });
    if (record == records.end()) return false;
    // Writes over whatever lies under these keys by now. One call restores one record, the oldest
    // that fits.
    for (const auto& [key, value] : record->second[Values].Members()) {
        if (value.GetKind() == Json::Kind::Integer)
            DeviceStore::SetInt(key, int(value.AsInteger()));
        else if (value.IsText())
            DeviceStore::SetText(key, value.AsText());
        else
            DeviceStore::Delete(key);
    }
    records.erase(record);
    Save(std::move(records));
    return true;
}

}
