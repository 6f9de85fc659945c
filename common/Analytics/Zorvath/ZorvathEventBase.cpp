/*
 * Builds the record that is sent for one event and converts the event to and from its cached form.
 * SetContent and Initialize supply the values, GetEventData merges them into one map on first use,
 * and later calls return that same map. Changes to the content after that no longer reach what is
 * sent.
 */
#include "common/Analytics/Zorvath/ZorvathEventBase.h"

#include "engine/Core/Log.h"
#include "engine/Store/Credentials.h"
#include "engine/Text/Digest.h"
#include "engine/Text/Format.h"

namespace Common {

// The device's own id signs the player in, so the analysis gets one that is derived from it.
static std::string AnalyticsDeviceId() {
    return HmacSha256(DeviceId::Get(), "analytics").substr(0, 32);
}

ZorvathEventBase::ZorvathEventBase(Text className, Text eventName, bool includeDeviceId)
    : _className(className), _eventName(eventName), _includeDeviceId(includeDeviceId), _uuid(NewGuid()) {}

void ZorvathEventBase::SetContent(std::vector<Json::Member> values) {
    _content = Json::Object();
    for (auto& [key, value] : values) _content.Set(std::move(key), std::move(value));
}

void ZorvathEventBase::Initialize(int64_t timestampInMilliseconds, Json userData) {
    // Missing user data is only logged: AddEntries skips what is no object, and the event goes out
    // without it.
    if (userData.IsNull())
        Log::Error(Format("Could not initialize AnalyticsEvent: {0}. Missing user data.", _className));
    _timestampInMilliseconds = timestampInMilliseconds;
    _userData = std::move(userData);
}

const Json& ZorvathEventBase::GetEventData() {
    if (_eventData.IsNull()) _eventData = BuildEventData();
    return _eventData;
}

Json ZorvathEventBase::BuildEventData() const {
    Json data;
    data.Set("uuid", _uuid);
    data.Set("event", _eventName);
    // Whole seconds, rounded down: 1700000000123 becomes 1700000000.
    data.Set("timestamp", _timestampInMilliseconds / 1000);
    AddEntries(data, _userData);
    AddEntries(data, _content);
    if (_includeDeviceId) data.Set("deviceId", AnalyticsDeviceId());
    return data;
}

void ZorvathEventBase::AddEntries(Json& data, const Json& values) const {
    if (!values.IsObject()) return;
    for (const auto& [key, value] : values.Members())
        data.Set(key, value.IsNull() ? Json("") : value.IsText() ? Json(Shortened(value.AsText())) : value);
}

std::string ZorvathEventBase::Shortened(const std::string& text) const {
    size_t units = 0;
    for (size_t i = 0; i < text.size(); i++) {
        const unsigned char byte = text[i];
        // In UTF-8, continuation bytes (10xxxxxx) add nothing, and a lead byte from 0xF0 on starts
        // a character that takes two UTF-16 units.
        if ((byte & 0xC0) != 0x80) units += byte >= 0xF0 ? 2 : 1;
        if (units <= DATA_MAX_LENGTH) continue;
        Log::Warning(Format("{0} -> [{1}] is truncated to keep field size to {2}.", _eventName, text,
                            DATA_MAX_LENGTH));
        // Cuts before the character that went over, so none is split: after 8191 plain letters an
        // emoji would make 8193 units, and the text ends at the letters.
        return text.substr(0, i);
    }
    return text;
}

Json ZorvathEventBase::Serialize() const {
    Json data;
    data.Set("uuid", _uuid);
    data.Set("timestampInMilliseconds", _timestampInMilliseconds);
    data.Set("userData", _userData);
    data.Set("content", _content);
    data.Set("eventData", _eventData);
    return data;
}

// The names and the device id choice aren't in the data; they come from the constructor of the
// event being restored.
void ZorvathEventBase::Restore(const Json& data) {
    _uuid = data["uuid"].AsText();
    _timestampInMilliseconds = data["timestampInMilliseconds"].AsInteger();
    _userData = data["userData"];
    _content = data["content"];
    // An event cached before its map was built gets null here, so that GetEventData builds it when
    // first asked.
    _eventData = data["eventData"].IsObject() ? data["eventData"] : Json();
}

Json ZorvathUserDataBase::GetUserData() {
    Json data;
    data.Set("userId", id);
    data.Set("level", level);
    data.Set("levelVersion", levelVersion);
    data.Set("assetVersion", assetVersion);
    data.Set("balanceVersion", balanceVersion);
    return data;
}

}
