#pragma once
#include "engine/Core/Json.h"

namespace Engine {

class Object;
class Type;
struct ValueType;
struct JsonOptions;

// Takes over how values of some classes are written and read, for instance with a tag that names their subclass. The
// first converter whose CanConvert answers true handles a value.
class JsonConverter {
public:
    virtual ~JsonConverter() = default;
    virtual bool CanConvert(const Type& type) const = 0;
    virtual Json Write(const Object& value, const JsonOptions& options) = 0;
    // A new object that the caller owns, or none. Throws JsonError.
    virtual Object* Read(const Json& json, const JsonOptions& options) = 0;
};

// The JSON forms that stored records, peers and content use. By default: all fields by name in declared order,
// enumerations as numbers; on reading, unknown members are ignored and missing ones keep what the record held.
struct JsonOptions {
    bool indented = false;
    bool enumerationNames = false;
    // The form for peers and saved records: fields whose names begin with "_" are private and left out, computed
    // properties are written too.
    bool general = false;
    bool ignoreCase = false;
    // Content: a member that the record does not know is a mistake.
    bool strict = false;
    std::string_view ignored; // a member that no record has to know
    std::vector<JsonConverter*> converters;
    // How Ref<T> fields are written and read; without these they are left out.
    std::function<Json(const ValueType& type, const void* reference)> writeReference;
    std::function<void(const ValueType& type, void* reference, const Json& json)> readReference;
};

Json WriteValue(const ValueType& type, const void* value, const JsonOptions& options = {});
Json WriteRecord(const Type& type, const void* record, const JsonOptions& options = {});
// These overwrite in place and throw JsonError, whose message begins with the member in question.
void ReadValue(const ValueType& type, void* value, const Json& json, const JsonOptions& options = {});
void ReadRecord(const Type& type, void* record, const Json& json, const JsonOptions& options = {});

// Any described record, or container of such. These need engine/Core/Describe.h where they are used.
template <class T>
std::string ToJson(const T& value, const JsonOptions& options = {});
template <class T>
void FromJson(T& value, std::string_view text, const JsonOptions& options = {});

}
