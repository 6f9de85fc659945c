#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Event.h"
#include "engine/Core/Json.h"

#include <map>

namespace Common {

// The fields of one form, in order of their keys.
using ZorvathTable = std::map<std::string, std::string>;

// Signs as the service checks it: the pairs in order of their keys with the secret behind them, under HMAC-SHA1.
class ZorvathAuthenticator {
public:
    static std::string Sign(const ZorvathTable& table, const std::string& secret);
    static std::string FormatData(const ZorvathTable& table);
    static std::string EscapeString(std::string_view text);
};

// The app as the service knows it.
struct AppInformation {
    static std::string GetPlatform();
    static std::string GetVersion();
    static bool IsAndroid() { return GetPlatform() == "android"; }
    static bool IsIOS() { return GetPlatform() == "ios"; }
};

// Turns the data of events into the signed text fields that are posted.
class ZorvathRequestPayloadFormatter {
public:
    static constexpr const char* APP_ID_KEY = "app";
    static constexpr const char* APP_VERSION_KEY = "version";
    static constexpr const char* PLATFORM_KEY = "platform";
    static constexpr const char* SIGNATURE_KEY = "signature";

    void Initialize(std::string appId, std::string signingSecret, std::string platform, std::string version);

    // FormatData, InjectCommonData and SignEventData in turn: all that is posted for this map.
    ZorvathTable SignedFields(const Json& data);

    ZorvathTable FormatData(const Json& data);
    // A JSON list of objects, each signed on its own.
    std::string FormatBatchedEventDatas(const std::vector<Json>& datas);
    static std::string FormatNestedData(const ZorvathTable& table);
    void InjectCommonData(ZorvathTable& table);
    // The signature goes into the target, or into the source where there is none.
    void SignEventData(ZorvathTable& source, ZorvathTable* target = nullptr);

    Event<const ZorvathTable&> CommonDataInjected;
    Event<const ZorvathTable&, const ZorvathTable&> SignedEventData; // source and target

private:
    std::string FormatValue(const Json& value);

    std::string _appId, _signingSecret, _platform, _version;
};

}
