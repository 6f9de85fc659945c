/*
 * Sets the shared JSON options and reads records whose type is known only at run time. Parsing and
 * filling share one try block, so bad syntax and unfit values are both logged and answered with
 * false.
 */
#include "common/Json/SerializeJSON.h"

#include "engine/Core/Log.h"
#include "engine/Core/Type.h"
#include "engine/Text/Format.h"

namespace Common {

JsonOptions SerializeJSON::CreateSettings(Converters converters, bool convertEnumToString) {
    JsonOptions options;
    options.general = true;
    options.indented = true;
    options.enumerationNames = convertEnumToString;
    options.converters = std::move(converters);
    return options;
}

bool SerializeJSON::TryRead(const Type& type, void* record, std::string_view json,
                            const Converters& converters) {
    try {
        ReadRecord(type, record, Json::Parse(json), CreateSettings(converters));
        return true;
    } catch (const JsonError& error) {
        // The whole text goes into the log, followed by the reason on a line of its own.
        LogError(type.FullName(), json, error);
        return false;
    }
}

void SerializeJSON::LogError(const std::string& type, std::string_view json, const JsonError& error) {
    Log::Error(Format("Error parsing json for {0}: {1}", type, json));
    Log::Error(error.what());
}

}
