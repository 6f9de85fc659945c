#pragma once
#include "common/Namespaces.h"
#include "engine/Core/JsonForm.h"
#include "engine/Core/Type.h"

namespace Common {

// Writes values of an abstract class with the name of their own class, so that they can be read back as what
// they were:
//   {"Type": "CoinsReward", "Object": {"Quantity": 250}}
// The members of such a value are written without this converter. A nested converter for a narrower class
// stays in force there, unless the value itself is of that narrower class.
class SubclassConverter : public JsonConverter {
public:
    static constexpr const char* TYPE_KEY = "Type";
    static constexpr const char* OBJECT_KEY = "Object";

    // Without a type it converts nothing.
    explicit SubclassConverter(const Type* type, SubclassConverter* nestedConverter = nullptr);

    bool CanConvert(const Type& type) const override { return _type != nullptr && type.IsA(*_type); }
    Json Write(const Object& value, const JsonOptions& options) override;
    Object* Read(const Json& json, const JsonOptions& options) override;

private:
    JsonOptions OptionsWithin(const Type& type, JsonOptions options) const;

    const Type* _type;
    SubclassConverter* _nestedConverter;
};

}
