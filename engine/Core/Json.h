#pragma once
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

// Text that is no JSON, or JSON that does not hold what was asked for. Knows the line, counted from 1 (0: unknown).
class JsonError : public std::runtime_error {
public:
    JsonError(const std::string& message, int line = 0) : std::runtime_error(message), line(line) {}
    int line;
};

// One JSON value. Objects keep the order of their members, whole numbers stay exact, and each value that was parsed
// knows its line, so that mistakes in content can be named by place.
class Json {
public:
    enum class Kind : uint8_t { Null, Bool, Integer, Number, Text, Array, Object };
    using Member = std::pair<std::string, Json>;

    Json() = default;
    Json(std::nullptr_t) {}
    Json(bool value) : _kind(Kind::Bool), _integer(value) {}
    Json(int value) : Json(int64_t(value)) {}
    Json(int64_t value) : _kind(Kind::Integer), _integer(value) {}
    Json(double value) : _kind(Kind::Number), _number(value) {}
    // Written with the digits that a float needs, not with those of the nearest double.
    Json(float value) : _kind(Kind::Number), _single(true), _number(value) {}
    Json(std::string value) : _kind(Kind::Text), _text(std::move(value)) {}
    Json(std::string_view value) : Json(std::string(value)) {}
    Json(const char* value) : Json(std::string(value)) {}
    static Json Array() { return Json(Kind::Array); }
    static Json Object() { return Json(Kind::Object); }

    // Comments and trailing commas are allowed. Throws JsonError.
    static Json Parse(std::string_view text);
    std::string ToText(bool indented = false) const;

    Kind GetKind() const { return _kind; }
    bool IsNull() const { return _kind == Kind::Null; }
    bool IsNumber() const { return _kind == Kind::Integer || _kind == Kind::Number; }
    bool IsText() const { return _kind == Kind::Text; }
    bool IsArray() const { return _kind == Kind::Array; }
    bool IsObject() const { return _kind == Kind::Object; }
    int Line() const { return _line; }

    // These throw JsonError, naming what was expected, when the value is of another kind.
    bool AsBool() const;
    int64_t AsInteger() const; // a number with a fraction is refused
    double AsNumber() const;
    const std::string& AsText() const;
    const std::vector<Json>& Items() const&;
    const std::vector<Member>& Members() const&;
    // A loop over what a passing value holds would read freed memory.
    void Items() const&& = delete;
    void Members() const&& = delete;

    // The member of that name, or none; for any other kind than an object also none.
    const Json* Find(std::string_view name) const;
    // As Find, but a missing member reads as null.
    const Json& operator[](std::string_view name) const;
    // Adds or replaces a member; what is no object becomes an empty one first.
    Json& Set(std::string name, Json value);
    Json& Add(Json value);
    size_t Size() const { return _kind == Kind::Object ? _members.size() : _items.size(); }

    bool operator==(const Json& other) const;

private:
    friend struct JsonReader;
    explicit Json(Kind kind) : _kind(kind) {}
    [[noreturn]] void Fail(const char* expected) const;

    Kind _kind = Kind::Null;
    bool _single = false;
    int _line = 0;
    union {
        int64_t _integer = 0;
        double _number;
    };
    std::string _text;
    std::vector<Json> _items;
    std::vector<Member> _members;
};

}
