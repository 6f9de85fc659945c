#pragma once
#include "common/Json/TypeName.h"
#include "engine/Core/JsonForm.h"

namespace Common {

// The one form in which the game keeps and exchanges records: public members by name, indented, enumerations
// as numbers unless asked for by name. Reading takes both. Sources that use it include
// engine/Core/Describe.h.
class SerializeJSON {
public:
    using Converters = std::vector<JsonConverter*>;

    static JsonOptions CreateSettings(Converters converters = {}, bool convertEnumToString = false);

    template <class T>
    static std::string ToJson(const T& value, const Converters& converters = {},
                              bool convertEnumToString = false) {
        return Engine::ToJson(value, CreateSettings(converters, convertEnumToString));
    }

    // A text that can't be read is logged and answered with the default.
    template <class T>
    static T FromJson(std::string_view json, T defaultVal = {}, const Converters& converters = {}) {
        std::optional<T> value = TryFromJson<T>(json, converters);
        return value ? std::move(*value) : std::move(defaultVal);
    }

    // For callers that must know whether the text was good: none, and two lines in the log, when it was not.
    template <class T>
    static std::optional<T> TryFromJson(std::string_view json, const Converters& converters = {}) {
        try {
            T value{};
            Engine::FromJson(value, json, CreateSettings(converters));
            return value;
        } catch (const JsonError& error) {
            LogError(TypeName<T>(), json, error);
            return std::nullopt;
        }
    }

    // The same for a record of any described class, into a new one. It may be half filled when the answer is
    // false.
    static bool TryRead(const Type& type, void* record, std::string_view json,
                        const Converters& converters = {});

private:
    static void LogError(const std::string& type, std::string_view json, const JsonError& error);
};

}
