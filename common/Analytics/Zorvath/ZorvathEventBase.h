#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Json.h"

#include <memory>

namespace Common {

enum class CurrencyFlow { Received, Spent };
enum class CurrencyCategory { Unused, MainGame, Event };
enum class QuestProgressionState { Beginning, Finished };

class ZorvathException : public std::runtime_error {
public:
    explicit ZorvathException(const std::string& message = "", std::exception_ptr inner = nullptr)
        : std::runtime_error(message), InnerException(std::move(inner)) {}

    std::exception_ptr InnerException; // what led to it, if anything
};
class ZorvathNotImplementedException : public ZorvathException {
public:
    using ZorvathException::ZorvathException;
};
class ZorvathEventsMissingException : public ZorvathException {
public:
    using ZorvathException::ZorvathException;
};
class ZorvathInvalidEventException : public ZorvathException {
public:
    using ZorvathException::ZorvathException;
};

// One record for the in-house analytics service: an id, a time, who the player is, and the values of its kind
// (ZorvathEvents.h). It knows nothing of how it is sent.
class ZorvathEventBase {
public:
    using Text = std::string_view;
    static constexpr size_t DATA_MAX_LENGTH = 8192; // of a text, in UTF-16 units

    virtual ~ZorvathEventBase() = default;

    Text ClassName() const { return _className; }
    Text EventName() const { return _eventName; }
    bool IncludeDeviceId() const { return _includeDeviceId; }
    int64_t TimestampInMilliseconds() const { return _timestampInMilliseconds; }
    const Json& EventContent() const { return _content; }

    // Called by the dispatcher when the event is logged.
    void Initialize(int64_t timestampInMilliseconds, Json userData);
    // All of it as one flat map. It is built once, so that each try sends the same.
    const Json& GetEventData();

    // For the cache. Restore throws JsonError.
    Json Serialize() const;
    void Restore(const Json& data);

protected:
    static constexpr bool WithDeviceId = true;
    ZorvathEventBase(Text className, Text eventName, bool includeDeviceId = false);

    void SetContent(std::vector<Json::Member> values);
    const Json& UserData() const { return _userData; }
    virtual Json BuildEventData() const;

private:
    void AddEntries(Json& data, const Json& values) const;
    std::string Shortened(const std::string& text) const;

    Text _className, _eventName;
    bool _includeDeviceId;
    std::string _uuid;
    int64_t _timestampInMilliseconds = 0;
    Json _userData, _content, _eventData;
};

using ZorvathEvents = std::vector<std::shared_ptr<ZorvathEventBase>>;

// Who the player is, as every event says it.
class ZorvathUserDataBase {
public:
    virtual ~ZorvathUserDataBase() = default;
    virtual Json GetUserData();

    std::string id;
    int level = 0;
    int levelVersion = 0;
    std::string assetVersion;
    int balanceVersion = 0;
};

}
