/*
 * Walks type descriptions to turn values in memory into Json and back. WriteValue and ReadValue
 * switch on the kind of a value; records go on field by field in WriteRecord and ReadRecord,
 * containers through a callback for their elements, and both lead back to the value functions, so
 * nesting is plain recursion. Errors travel up as JsonError, and record members, map entries and
 * list items on the way put their name or index in front: "Rewards: [1]: Count: expected a number
 * from 0 to 255, found 300".
 */
#include "engine/Core/Describe.h"

#include <charconv>

namespace Engine {

namespace {

int64_t GetInteger(const ValueType& type, const void* value) {
    switch (type.size) {
    case 1:
        return type.isSigned ? *static_cast<const int8_t*>(value) : *static_cast<const uint8_t*>(value);
    case 2:
        return type.isSigned ? *static_cast<const int16_t*>(value) : *static_cast<const uint16_t*>(value);
    case 4:
        // The cast keeps the sign: with int32_t and uint32_t as the two arms both would become
        // uint32_t, and -1 would come out as 4294967295. The narrower pairs promote to int and
        // need no cast.
        return type.isSigned ? *static_cast<const int32_t*>(value)
                             : int64_t(*static_cast<const uint32_t*>(value));
    default:
        return *static_cast<const int64_t*>(value);
    }
}

// Checks the range before it writes, so a refused number leaves the old value in place.
void SetInteger(const ValueType& type, void* value, const Json& json, int64_t number) {
    const int bits = int(type.size) * 8;
    // Signed with 8 bits gives -128 to 127, unsigned with 8 bits 0 to 255. 64 bits are treated
    // apart because the shift would overflow an int64_t; there the top is INT64_MAX with or
    // without sign, the most that a Json integer holds.
    const int64_t low = type.isSigned && bits < 64 ? -(int64_t(1) << (bits - 1))
                        : type.isSigned            ? INT64_MIN
                                                   : 0;
    const int64_t high = bits == 64 ? INT64_MAX : (int64_t(1) << (type.isSigned ? bits - 1 : bits)) - 1;
    if (number < low || number > high) {
        throw JsonError("expected a number from " + std::to_string(low) + " to " + std::to_string(high) +
                            ", found " + std::to_string(number),
                        json.Line());
    }
    // Storing through the unsigned type of the same width keeps the bits of a negative number: -1
    // in one byte becomes 0xFF, which GetInteger reads back as -1.
    switch (type.size) {
    case 1:
        *static_cast<uint8_t*>(value) = uint8_t(number);
        break;
    case 2:
        *static_cast<uint16_t*>(value) = uint16_t(number);
        break;
    case 4:
        *static_cast<uint32_t*>(value) = uint32_t(number);
        break;
    default:
        *static_cast<int64_t*>(value) = number;
        break;
    }
}

// Enumeration keys are written by name even when the options ask for numbers as values; a number
// without a name falls back to its digits.
std::string KeyText(const ValueType& type, const void* key) {
    if (type.kind == ValueKind::Text) return *static_cast<const std::string*>(key);
    const int64_t number = GetInteger(type, key);
    if (type.kind == ValueKind::Enumeration) {
        const std::string_view name = type.enumeration().Name(number);
        if (!name.empty()) return std::string(name);
    }
    return std::to_string(number);
}

JsonConverter* ConverterFor(const Type& type, const JsonOptions& options) {
    for (JsonConverter* converter : options.converters) {
        if (converter->CanConvert(type)) return converter;
    }
    return nullptr;
}

std::string Listed(const Enumeration& names) {
    std::string all;
    for (const Enumeration::Member& member : names.Members()) {
        if (all.size() > 200) return all + ", ...";
        all += (all.empty() ? "" : ", ") + member.name;
    }
    return all;
}

// Members of an object are named by texts, whatever the map's keys are.
void ReadKey(const ValueType& type, void* key, const std::string& text, int line) {
    if (type.kind != ValueKind::Integer) return ReadValue(type, key, Json(text));
    int64_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // from_chars stops at the first character that does not fit, so "12a" yields 12 without an
    // error; comparing the end refuses it.
    if (error != std::errc() || end != text.data() + text.size()) {
        throw JsonError("expected a whole number as key, found \"" + text + "\"", line);
    }
    SetInteger(type, key, Json(), number);
}

// Replaces what the container held instead of merging: it is cleared first, null leaves it empty,
// and an error halfway does not bring the old content back.
void ReadContainer(const ValueType& type, void* value, const Json& json, const JsonOptions& options) {
    type.clear(value);
    if (json.IsNull()) return;
    // What fill needs, handed through add as a context since fill captures nothing. The loops
    // below set json before each add; key is set for maps alone, so fill may follow it only when
    // it is given a key.
    struct Row {
        const ValueType& type;
        const JsonOptions& options;
        const Json* json;
        const std::string* key;
    } row{type, options, nullptr, nullptr};
    const auto fill = [](void* context, void* key, void* item) {
        const Row& row = *static_cast<Row*>(context);
        if (key != nullptr) ReadKey(*row.type.key, key, *row.key, row.json->Line());
        ReadValue(*row.type.element, item, *row.json, row.options);
    };
    // An optional has no brackets in JSON: the value itself is the single element, so 5 fills an
    // optional number with 5.
    if (type.kind == ValueKind::Optional) {
        row.json = &json;
        type.add(value, &row, fill);
    } else if (type.kind == ValueKind::Map) {
        for (const auto& [name, member] : json.Members()) {
            row.json = &member;
            row.key = &name;
            try {
                type.add(value, &row, fill);
            } catch (const JsonError& error) {
                throw JsonError(name + ": " + error.what(), error.line);
            }
        }
    } else {
        int index = 0;
        for (const Json& item : json.Items()) {
            row.json = &item;
            try {
                type.add(value, &row, fill);
            } catch (const JsonError& error) {
                throw JsonError("[" + std::to_string(index) + "]: " + error.what(), error.line);
            }
            index++;
        }
    }
}

// Content says which class it means where there are several: {"Type": "CoinsReward", "Object": {"Quantity": 250}}.
Object* ReadNamedClass(const Type& base, const Json& json, const JsonOptions& options) {
    const Json* name = json.Find("Type");
    const Type* type = name != nullptr ? Type::Find(name->AsText()) : nullptr;
    if (type == nullptr || type->IsAbstract() || !type->IsA(base)) {
        std::string known;
        for (const Type* candidate : Type::All()) {
            if (candidate->IsA(base) && !candidate->IsAbstract()) known += " " + candidate->Name();
        }
        throw JsonError("expected {\"Type\": ..., \"Object\": ...} with one of these types:" + known,
                        json.Line());
    }
    // The unique_ptr frees the object if ReadRecord throws; release hands it to the caller.
    // Without an "Object" member it stays as Create made it.
    std::unique_ptr<Object> made(type->Create());
    if (const Json* object = json.Find("Object")) ReadRecord(*type, made.get(), *object, options);
    return made.release();
}

// The order of the cases matters: a converter comes before the other ways, and in strict content
// an abstract class is named by the JSON even when the pointer already holds an object.
void ReadPointer(const ValueType& type, void* value, const Json& json, const JsonOptions& options) {
    if (json.IsNull()) return type.set(value, nullptr);
    // Chosen by the declared class, as there may be no object yet. WriteValue chooses by the class
    // of the object itself, so a converter must accept both to work in both directions.
    if (JsonConverter* converter = ConverterFor(*type.type, options))
        return type.set(value, converter->Read(json, options));
    if (options.strict && type.type->IsAbstract())
        return type.set(value, ReadNamedClass(*type.type, json, options));
    // An object already there is filled in place by its own class, so fields of a subclass are
    // found and members missing from the JSON keep their values.
    Object* object = type.get(value);
    if (object != nullptr) return ReadRecord(object->GetType(), object, json, options);
    std::unique_ptr<Object> made(type.type->Create());
    if (made == nullptr) {
        throw JsonError("a " + type.type->Name() + " can't be made without knowing its kind", json.Line());
    }
    ReadRecord(*type.type, made.get(), json, options);
    // Set last, so that a failed read leaves the pointer as it was.
    type.set(value, made.release());
}

}

Json WriteRecord(const Type& type, const void* record, const JsonOptions& options) {
    Json json = Json::Object();
    for (const Field& field : type.Fields()) {
        if (field.isHidden || (options.general && field.name.starts_with('_'))) continue;
        if (field.value->kind == ValueKind::Event) continue;
        if (field.value->kind == ValueKind::Reference && !options.writeReference) continue;
        // A copy of the options, so that names apply to this field and what is nested in it, but
        // not to its neighbours.
        if (field.namesEnumerations && !options.enumerationNames) {
            JsonOptions names = options;
            names.enumerationNames = true;
            json.Set(field.name, WriteValue(*field.value, field.In(record), names));
        } else {
            json.Set(field.name, WriteValue(*field.value, field.In(record), options));
        }
    }
    if (!options.general) return json;
    // Set replaces a member of the same name, so a property wins over a field that shares its
    // name.
    for (const Property& property : type.Properties()) json.Set(property.name, property.get(record));
    return json;
}

Json WriteValue(const ValueType& type, const void* value, const JsonOptions& options) {
    switch (type.kind) {
    case ValueKind::Bool:
        return *static_cast<const bool*>(value);
    case ValueKind::Integer:
        return GetInteger(type, value);
    case ValueKind::Real:
        // Both arms are made Json first: a bare conditional would widen the float to double, and
        // the constructor that marks it as single would not be chosen.
        return type.size == 4 ? Json(*static_cast<const float*>(value))
                              : Json(*static_cast<const double*>(value));
    case ValueKind::Text:
        return *static_cast<const std::string*>(value);
    case ValueKind::Enumeration: {
        const int64_t number = GetInteger(type, value);
        const std::string_view name =
            options.enumerationNames ? type.enumeration().Name(number) : std::string_view();
        return name.empty() ? Json(number) : Json(name);
    }
    case ValueKind::Record:
        return WriteRecord(*type.type, value, options);
    case ValueKind::Reference:
        return options.writeReference ? options.writeReference(type, value) : Json();
    case ValueKind::Pointer: {
        const Object* object = type.get(value);
        if (object == nullptr) return {};
        JsonConverter* converter = ConverterFor(object->GetType(), options);
        return converter != nullptr ? converter->Write(*object, options)
                                    : WriteRecord(object->GetType(), object, options);
    }
    case ValueKind::Custom:
        return type.toJson(value);
    case ValueKind::Event:
        return {};
    default:
        break;
    }
    struct Context {
        const ValueType& type;
        const JsonOptions& options;
        Json json;
    } context{type, options, type.kind == ValueKind::Map ? Json::Object() : Json::Array()};
    type.each(const_cast<void*>(value), &context, [](void* c, const void* key, void* item) {
        Context& context = *static_cast<Context*>(c);
        Json json = WriteValue(*context.type.element, item, context.options);
        if (key != nullptr) {
            context.json.Set(KeyText(*context.type.key, key), std::move(json));
        } else {
            context.json.Add(std::move(json));
        }
    });
    // The move is written out because context.json is a member of a local, which a plain return
    // would copy.
    if (type.kind != ValueKind::Optional) return std::move(context.json);
    // An optional was collected as an array; it is written without the brackets, as ReadContainer
    // expects it, and as null when empty.
    return context.json.Size() == 0 ? Json() : context.json.Items()[0];
}

// Led by the members of the JSON, not by the fields. When one member fails, the fields read before
// it stay changed.
void ReadRecord(const Type& type, void* record, const Json& json, const JsonOptions& options) {
    const auto same = [](const std::string& a, const std::string& b) {
        return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) {
            return std::tolower(static_cast<unsigned char>(x)) == std::tolower(static_cast<unsigned char>(y));
        });
    };
    for (const auto& [name, member] : json.Members()) {
        const Field* field = type.FindField(name);
        // The exact name wins. Only without one are the fields compared regardless of case, and of
        // several that match the last in the list is taken.
        if (field == nullptr && options.ignoreCase) {
            for (const Field& candidate : type.Fields()) {
                if (same(candidate.name, name)) field = &candidate;
            }
        }
        if (field == nullptr || field->isHidden) {
            if (!options.strict || name == options.ignored) continue;
            std::string known;
            for (const Field& candidate : type.Fields()) {
                if (!candidate.isHidden) known += (known.empty() ? "" : ", ") + candidate.name;
            }
            throw JsonError("unknown field \"" + name + "\" of " + type.Name() +
                                ", expected one of: " + known,
                            member.Line());
        }
        if (options.general && name.starts_with('_')) continue;
        // Some peers say null for what others leave out. In a saved record it is damage, and not a count of nought.
        if (member.IsNull() && !options.strict && !options.general && field->value->isPlain) continue;
        try {
            ReadValue(*field->value, field->In(record), member, options);
        } catch (const JsonError& error) {
            throw JsonError(name + ": " + error.what(), error.line != 0 ? error.line : member.Line());
        }
    }
}

void ReadValue(const ValueType& type, void* value, const Json& json, const JsonOptions& options) {
    switch (type.kind) {
    case ValueKind::Bool:
        // Saved flags and peers write 1 and 0, too.
        *static_cast<bool*>(value) = json.IsNumber() ? json.AsNumber() != 0 : json.AsBool();
        break;
    case ValueKind::Integer:
        SetInteger(type, value, json, json.AsInteger());
        break;
    case ValueKind::Real:
        // The clamp is done in double, before the cast, because converting a double beyond the
        // range of float is undefined: 1e300 becomes the largest float.
        if (type.size == 4) {
            // An infinite one could not be written again.
            constexpr double Largest = std::numeric_limits<float>::max();
            *static_cast<float*>(value) = float(std::clamp(json.AsNumber(), -Largest, Largest));
        } else {
            *static_cast<double*>(value) = json.AsNumber();
        }
        break;
    case ValueKind::Text:
        *static_cast<std::string*>(value) = json.IsNull() ? std::string() : json.AsText();
        break;
    case ValueKind::Enumeration: {
        // A number is checked against the range of the storage alone; it need not belong to a
        // named member.
        if (json.IsNumber()) return SetInteger(type, value, json, json.AsInteger());
        const std::optional<int64_t> number = type.enumeration().Parse(json.AsText(), true);
        if (!number) {
            throw JsonError("expected one of " + Listed(type.enumeration()) + ", found \"" + json.AsText() +
                                "\"",
                            json.Line());
        }
        SetInteger(type, value, json, *number);
        break;
    }
    case ValueKind::Record:
        // Null leaves a record as it is, whereas it empties a container or a text.
        if (!json.IsNull()) ReadRecord(*type.type, value, json, options);
        break;
    case ValueKind::Reference:
        // Without a reader the reference keeps what it held.
        if (options.readReference) options.readReference(type, value, json);
        break;
    case ValueKind::Pointer:
        ReadPointer(type, value, json, options);
        break;
    case ValueKind::Custom:
        type.fromJson(value, json);
        break;
    case ValueKind::Event:
        break;
    default:
        ReadContainer(type, value, json, options);
        break;
    }
}

}
