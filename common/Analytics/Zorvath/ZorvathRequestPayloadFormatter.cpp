/*
 * Flattens event data into a sorted table of texts, adds the app's fields and signs the result.
 * Initialize has to come first, as the id, secret, platform and version are used for every table.
 * Signing comes last so that it covers the common fields. Arrays lead back into SignedFields, so
 * each event in a batch is signed before the table around it.
 */
#include "common/Analytics/Zorvath/ZorvathRequestPayloadFormatter.h"

#include "engine/App/Device.h"
#include "engine/Net/Url.h"
#include "engine/Text/Digest.h"

namespace Common {

// The secret serves twice, as the HMAC key and as the end of the signed text: a=1 and b="x y" with
// the secret S sign "a=1&b=x+yS".
std::string ZorvathAuthenticator::Sign(const ZorvathTable& table, const std::string& secret) {
    return HmacSha1Base64(secret, FormatData(table) + secret);
}

std::string ZorvathAuthenticator::FormatData(const ZorvathTable& table) {
    std::string text;
    for (const auto& [key, value] : table)
        text += (text.empty() ? "" : "&") + key + "=" + EscapeString(value);
    return text;
}

// Escapes byte by byte, with a plus for a space: "a b~c" becomes "a+b%7Ec". A change here changes
// every signature.
std::string ZorvathAuthenticator::EscapeString(std::string_view text) {
    std::string escaped;
    for (const char c : text) escaped += c == ' ' ? "+" : c == '~' ? "%7E" : Url::Escape({&c, 1});
    return escaped;
}

std::string AppInformation::GetPlatform() {
    const std::string name = Device::Platform();
    if (name == "Android") return "android";
    return name == "IPhonePlayer" || name == "Ios" ? "ios" : name;
}

std::string AppInformation::GetVersion() {
    return Device::AppVersion;
}

void ZorvathRequestPayloadFormatter::Initialize(std::string appId, std::string signingSecret,
                                                std::string platform, std::string version) {
    _appId = std::move(appId);
    _signingSecret = std::move(signingSecret);
    _platform = std::move(platform);
    _version = std::move(version);
}

ZorvathTable ZorvathRequestPayloadFormatter::SignedFields(const Json& data) {
    ZorvathTable table = FormatData(data);
    InjectCommonData(table);
    SignEventData(table);
    return table;
}

ZorvathTable ZorvathRequestPayloadFormatter::FormatData(const Json& data) {
    ZorvathTable table;
    // A null keeps its key with an empty text, so it is signed as well.
    for (const auto& [key, value] : data.Members()) table[key] = FormatValue(value);
    return table;
}

std::string ZorvathRequestPayloadFormatter::FormatValue(const Json& value) {
    switch (value.GetKind()) {
    case Json::Kind::Null:
        return {};
    case Json::Kind::Bool:
        return value.AsBool() ? "1" : "0";
    case Json::Kind::Text:
        return value.AsText();
    case Json::Kind::Array:
        return FormatBatchedEventDatas(value.Items());
    case Json::Kind::Object:
        return FormatNestedData(FormatData(value));
    default:
        break;
    }
    const std::string number = value.ToText();
    // Whole numbers lose their ending: "5.0" becomes "5", while "10.05" stays.
    return number.ends_with(".0") ? number.substr(0, number.size() - 2) : number;
}

std::string ZorvathRequestPayloadFormatter::FormatBatchedEventDatas(const std::vector<Json>& datas) {
    std::string text;
    for (const Json& data : datas) text += (text.empty() ? "" : ",") + FormatNestedData(SignedFields(data));
    return "[" + text + "]";
}

// Every value is written as a JSON text, numbers included.
std::string ZorvathRequestPayloadFormatter::FormatNestedData(const ZorvathTable& table) {
    Json object = Json::Object();
    for (const auto& [key, value] : table) object.Set(key, value);
    return object.ToText();
}

// Replaces event fields that have the same keys. Listeners are told before the signature exists.
void ZorvathRequestPayloadFormatter::InjectCommonData(ZorvathTable& table) {
    table[APP_ID_KEY] = _appId;
    table[APP_VERSION_KEY] = _version;
    table[PLATFORM_KEY] = _platform;
    CommonDataInjected(table);
}

void ZorvathRequestPayloadFormatter::SignEventData(ZorvathTable& source, ZorvathTable* target) {
    if (target == nullptr) target = &source;
    // An old signature must not be signed along with the rest.
    source.erase(SIGNATURE_KEY);
    std::string signature = ZorvathAuthenticator::Sign(source, _signingSecret);
    (*target)[SIGNATURE_KEY] = std::move(signature);
    SignedEventData(source, *target);
}

}
