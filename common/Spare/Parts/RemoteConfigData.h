#pragma once
#include "common/Progression/ProgressionHandler.h"
#include "common/RemoteConfig/RemoteConfigStrings.h"

namespace Common {

// A record of the remote configuration that a service keeps for itself; it may hold rewards and other values
// of abstract classes. Sources that load it include engine/Core/Describe.h.
template <class T>
class RemoteConfigData {
public:
    explicit RemoteConfigData(std::string key) : KEY(std::move(key)) {}

    const std::string KEY;

    // None before it was loaded and when the text is missing or unreadable.
    const std::optional<T>& Value() const { return _value; }

    void LoadFromRemoteConfig() {
        _value.reset();
        const std::string json = RemoteConfigStrings::GetString(KEY);
        if (!json.empty())
            _value = SerializeJSON::TryFromJson<T>(json, ProgressionHandler::GetJsonConverters());
    }

private:
    std::optional<T> _value;
};

}
