#pragma once
#include "common/Json/SerializeJSON.h"
#include "engine/Store/DeviceStore.h"

namespace Common {

// One record that a feature keeps under one key of the device store. Sources that use it include engine/Core/Describe.h.
template <class T>
class DeviceStoreValue {
public:
    explicit DeviceStoreValue(std::string key) : KEY(std::move(key)) {}

    const std::string KEY;
    std::optional<T> Value;

    // The default stays where nothing is stored. So it does for an unreadable text, which is kept aside.
    void LoadFromDisk(T defaultVal = {}) {
        Value = std::move(defaultVal);
        const std::string text = DeviceStore::GetText(KEY);
        if (!text.empty() && !Read(text)) DeviceStore::SetAside(KEY);
    }
    // The same for who keeps the value itself.
    static T Load(std::string key) {
        DeviceStoreValue stored(std::move(key));
        stored.LoadFromDisk();
        return std::move(*stored.Value);
    }
    void SaveToDisk() const { DeviceStore::SetText(KEY, GetDataString()); }

    std::string GetDataString() const { return Value ? SerializeJSON::ToJson(*Value) : std::string(); }
    // Takes over what another device has saved, if it can be read.
    void OverrideDataFromString(std::string_view remoteData) {
        if (!remoteData.empty() && Read(remoteData)) SaveToDisk();
    }

private:
    bool Read(std::string_view text) {
        std::optional<T> read = SerializeJSON::TryFromJson<T>(text);
        if (read) Value = std::move(read);
        return read.has_value();
    }
};

}
