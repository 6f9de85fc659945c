/*
 * Wraps a value in an object with its class name, and uses that name to create the right class
 * when reading. Write and Read both pass through OptionsWithin, so members follow the same rules
 * in both directions.
 */
#include "common/Json/SubclassConverter.h"

#include "engine/Core/Log.h"

namespace Common {

SubclassConverter::SubclassConverter(const Type* type, SubclassConverter* nestedConverter)
    : _type(type), _nestedConverter(nestedConverter) {
    if (type != &Object::StaticType) return;
    Log::Error("Do not use SubclassConverter with the object type");
    _type = nullptr;
    _nestedConverter = nullptr;
}

JsonOptions SubclassConverter::OptionsWithin(const Type& type, JsonOptions options) const {
    const bool dropNested = _nestedConverter != nullptr && _nestedConverter->CanConvert(type);
    // Were this converter left in, writing the record could lead straight back to it. The nested
    // one goes only if it would claim this very type.
    std::erase_if(options.converters, [&](const JsonConverter* converter) {
        return converter == this || (dropNested && converter == _nestedConverter);
    });
    return options;
}

Json SubclassConverter::Write(const Object& value, const JsonOptions& options) {
    const Type& type = value.GetType();
    Json json = Json::Object();
    json.Set(TYPE_KEY, type.Name());
    json.Set(OBJECT_KEY, WriteRecord(type, &value, OptionsWithin(type, options)));
    return json;
}

Object* SubclassConverter::Read(const Json& json, const JsonOptions& options) {
    const std::string& name = json[TYPE_KEY].AsText();
    const Type* type = Type::Find(name);
    // The base type itself is refused too; only its subclasses may be named.
    if (type == nullptr || type == _type || !CanConvert(*type)) {
        throw JsonError("Invalid type received: " + (type != nullptr ? type->FullName() : name), json.Line());
    }
    // Owned here while ReadRecord may throw; on success the caller takes ownership.
    std::unique_ptr<Object> object(type->Create());
    if (object == nullptr) throw JsonError("Invalid type received: " + type->FullName(), json.Line());
    ReadRecord(*type, object.get(), json[OBJECT_KEY], OptionsWithin(*type, options));
    return object.release();
}

}
