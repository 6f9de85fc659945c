#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"

namespace Common {

// Events keep their records as compact JSON of all their fields.

template <class T>
std::optional<T> ParseEventRecord(std::string_view text) {
    try {
        T record{};
        FromJson(record, text);
        return record;
    } catch (const JsonError& error) {
        Log::Warning(Format("Could not read a {0}: {1}", T::StaticType.Name(), error.what()));
        return std::nullopt;
    }
}

// None where nothing is stored, or something that can't be read: that is kept aside.
template <class T>
std::optional<T> LoadEventRecord(std::string_view key) {
    const std::string text = DeviceStore::GetText(key);
    if (text.empty()) return std::nullopt;
    std::optional<T> record = ParseEventRecord<T>(text);
    if (!record) DeviceStore::SetAside(key);
    return record;
}

template <class T>
void SaveEventRecord(std::string_view key, const T& record) {
    DeviceStore::SetText(key, ToJson(record));
}

}
