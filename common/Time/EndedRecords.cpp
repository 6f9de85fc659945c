#include "common/Time/EndedRecords.h"

#include "common/Cloud/WireText.h"
#include "common/Time/Waits.h"
#include "engine/Store/DeviceStore.h"

#include <algorithm>

namespace Common {

namespace {

constexpr std::string_view StoreKey = "EndedRecords";
constexpr size_t MostKept = 40; // more than end at once
constexpr const char *EndedAt = "EndedAt", *Values = "Values";

std::vector<Json::Member> Load() {
    const Json stored = Wire::ParseOrNull(DeviceStore::GetText(StoreKey));
    if (!stored.IsObject()) return {};
    std::vector<Json::Member> records = stored.Members();
    std::erase_if(records, [](const Json::Member& record) {
        return record.second[EndedAt].GetKind() != Json::Kind::Integer || !record.second[Values].IsObject();
    });
    return records;
}

void Save(std::vector<Json::Member> records) {
    Json all = Json::Object();
    for (Json::Member& record : records) all.Set(std::move(record.first), std::move(record.second));
    DeviceStore::SetText(StoreKey, all.ToText());
}

Json ValueOf(std::string_view key) {
    if (const std::optional<int> number = DeviceStore::FindInt(key)) return *number;
    return DeviceStore::Has(key) ? Json(DeviceStore::GetText(key)) : Json();
}

}

void EndedRecords::PutAway(std::string_view name, std::initializer_list<std::string_view> keys) {
    Json values = Json::Object();
    bool isEmpty = true;
    for (const std::string_view pattern : keys) {
        // One that is not there must not be there afterwards either.
        if (!pattern.ends_with('*')) values.Set(std::string(pattern), Json());
        for (const std::string& key : DeviceStore::KeysLike(pattern)) {
            values.Set(key, ValueOf(key));
            DeviceStore::Delete(key);
            isEmpty = false;
        }
    }
    if (isEmpty) return;
    std::vector<Json::Member> records = Load();
    std::erase_if(records, [name](const Json::Member& record) { return record.first == name; });
    std::ranges::stable_sort(records, std::greater(),
                             [](const Json::Member& record) { return record.second[EndedAt].AsInteger(); });
    if (records.size() >= MostKept) records.resize(MostKept - 1);
    records.emplace_back(name, Wire::ObjectOf({{EndedAt, Clock::UtcNow().UnixSeconds()}, {Values, values}}));
    Save(std::move(records));
}

static bool TakeBackIf(std::string_view name, const std::function<bool(const Json&)>& wasTooEarly) {
    std::vector<Json::Member> records = Load();
    const auto record = std::ranges::find(records, name, &Json::Member::first);
    if (record == records.end() || !wasTooEarly(record->second)) return false;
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

bool EndedRecords::TakeBack(std::string_view name) {
    return TakeBackIf(name, [](const Json& record) {
        return Waits::IsAhead(DateTime::FromUnixSeconds(record[EndedAt].AsInteger()));
    });
}

bool EndedRecords::TakeBackOfToday(std::string_view name, std::string_view endKey) {
    return TakeBackIf(name, [endKey](const Json& record) {
        const Json& end = record[Values][endKey];
        return end.GetKind() == Json::Kind::Integer && Waits::IsEndOfToday(int(end.AsInteger()));
    });
}

}
