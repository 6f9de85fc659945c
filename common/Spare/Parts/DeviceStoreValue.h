#pragma once
#include "common/Json/SerializeJSON.h"
#include "common/Values/Kept.h"

namespace Common {

// One record under one key of the device store, with the copy that its owner works on. Sources that use it include
// engine/Core/Describe.h.
template <class T>
class DeviceStoreValue {
public:
    explicit DeviceStoreValue(std::string key) : KEY(std::move(key)) {}

    const std::string KEY;
    std::optional<T> Value;

    // The default stays where nothing is stored, or nothing that can be read.
    void LoadFromDisk(T defaultVal = {}) { Value = Kept<T>(KEY).Get(defaultVal); }
    void SaveToDisk() const { DeviceStore::SetText(KEY, GetDataString()); }

    std::string GetDataString() const { return Value ? SerializeJSON::ToJson(*Value) : std::string(); }
    // Takes over what another device has saved, if it can be read.
    void OverrideDataFromString(std::string_view remoteData) {
        if (remoteData.empty()) return;
        if (std::optional<T> read = SerializeJSON::TryFromJson<T>(remoteData)) {
            Value = std::move(read);
            SaveToDisk();
        }
    }
};

}
