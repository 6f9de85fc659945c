#pragma once
#include "common/Progression/ProgressionHandler.h"
#include "engine/Store/DeviceStore.h"

namespace Common {

// The record under this key of the device store, which may hold rewards. It is empty where nothing is stored,
// and where the text can't be read, which is then kept aside. Sources that use it include engine/Core/Describe.h.
template <class T>
T LoadRecordWithRewards(std::string_view key) {
    const std::string text = DeviceStore::GetText(key);
    if (text.empty()) return {};
    std::optional<T> record = SerializeJSON::TryFromJson<T>(text, ProgressionHandler::GetJsonConverters());
    if (!record) DeviceStore::SetAside(key);
    return std::move(record).value_or(T());
}

}
