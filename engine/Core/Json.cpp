/*
 * Reads, writes and searches JSON trees. Parse runs RapidJSON over the text with JsonReader as its
 * handler, which keeps unfinished arrays and objects on a stack and hands each to its parent when
 * it closes. Append serves both the reader and Set, and keeps up the sorted index that Find
 * depends on. ToText walks a tree with one of two RapidJSON writers. Typed access to a value of
 * the wrong kind ends in Fail, which throws a JsonError with the value's line.
 */
#include "engine/Core/Json.h"

#include <charconv>

// The library adds to a null pointer while its stack is empty: harmless, but the sanitizer build stops at it.
#pragma clang attribute push(__attribute__((no_sanitize("pointer-overflow"))), apply_to = function)
#include <rapidjson/error/en.h>
#include <rapidjson/memorystream.h>
#include <rapidjson/prettywriter.h>
#include <rapidjson/reader.h>
#include <rapidjson/stringbuffer.h>
#pragma clang attribute pop

namespace Engine {

// Receives what the parser finds and builds the tree. The last element of `open` is the array or object being read.
struct JsonReader : rapidjson::BaseReaderHandler<rapidjson::UTF8<>, JsonReader> {
    // Knows its length, so the text needs no closing null character. Its position is what lines
    // are counted up to.
    rapidjson::MemoryStream stream;
    const char* begin;
    Json root;
    std::vector<Json> open;
    // Names whose values are not finished yet. In {"a": {"b": 1}} both names wait while the 1 is
    // read.
    std::vector<std::string> names;
    int line = 1;
    size_t counted = 0;
    const char* refusal = nullptr;

    explicit JsonReader(std::string_view text) : stream(text.data(), text.size()), begin(text.data()) {}

    // Counts on from the last position, so that parsing looks at each character at most once for
    // this. It does not go back: an earlier position gets the line already reached.
    int LineAt(size_t position) {
        for (; counted < position; counted++) line += begin[counted] == '\n';
        return line;
    }

    // An object's items are the places of its members by name, in runs: each is sorted, and as long as one binary digit
    // of their number is worth. The last members, fewer than `Few`, are looked through.
    static void Append(Json& object, std::string&& name, Json&& value) {
        constexpr ptrdiff_t Few = 32;
        std::vector<Json::Member>& members = object._members;
        std::vector<Json>& places = object._items;
        members.emplace_back(std::move(name), std::move(value));
        if (members.size() % Few != 0) return;
        while (places.size() < members.size()) places.emplace_back(int64_t(places.size()));
        const auto isBefore = [&](const Json& a, const Json& b) {
            return members[size_t(a._integer)].first < members[size_t(b._integer)].first;
        };
        // Works like a binary counter. At 64 members the new 32 are merged with the 32 before
        // them, at 96 they stay a run of their own, and at 128 they merge to 64 and then to 128.
        // Sorting and merging are both stable, so among equal names the one added first stays in
        // front.
        std::stable_sort(places.end() - Few, places.end(), isBefore);
        for (ptrdiff_t run = Few; (places.size() & size_t(run)) == 0; run *= 2)
            std::inplace_merge(places.end() - run * 2, places.end() - run, places.end(), isBefore);
    }

    bool Put(Json&& value) {
        // An array or object already has the line of its start from Open and must not get that of
        // its end.
        if (value._line == 0) value._line = LineAt(stream.Tell());
        if (open.empty()) {
            root = std::move(value);
        } else if (open.back()._kind == Json::Kind::Array) {
            open.back()._items.push_back(std::move(value));
        } else {
            Append(open.back(), std::move(names.back()), std::move(value));
            names.pop_back();
        }
        return true;
    }
    bool Open(Json::Kind kind) {
        open.push_back(Json(kind));
        open.back()._line = LineAt(stream.Tell());
        return open.size() < 200 || Refuse("Nested too deeply"); // an attack, not content
    }
    bool Refuse(const char* reason) {
        // Returning false stops the parser, whose own error says only that the handler ended it,
        // so Parse prefers this reason.
        refusal = reason;
        return false;
    }
    bool Close() {
        // Taken off the stack before Put, which adds to the last open element: that must now be
        // the parent.
        Json value = std::move(open.back());
        open.pop_back();
        return Put(std::move(value));
    }

    bool Null() { return Put({}); }
    bool Bool(bool value) { return Put(value); }
    // The library only finds where a number ends: its own reading of some noughts is wild.
    bool RawNumber(const char* text, unsigned length, bool) {
        const char* const end = text + length;
        int64_t whole = 0;
        // "12" is used up and stays an exact whole number. "1.5" stops at the point and a value
        // beyond int64_t reports an error, so both go on to be read as double.
        if (const auto read = std::from_chars(text, end, whole); read.ec == std::errc() && read.ptr == end)
            return Put(whole);
        double number = 0;
        if (std::from_chars(text, end, number).ec != std::errc()) {
            long double wide = 0; // tells what is too big from what is next to nothing
            std::from_chars(text, end, wide);
            number = double(wide);
        }
        return std::isfinite(number) ? Put(number) : Refuse("Number too big");
    }
    bool String(const char* text, unsigned length, bool) { return Put(std::string(text, length)); }
    bool StartObject() { return Open(Json::Kind::Object); }
    bool Key(const char* text, unsigned length, bool) {
        names.emplace_back(text, length);
        return true;
    }
    bool EndObject(unsigned) { return Close(); }
    bool StartArray() { return Open(Json::Kind::Array); }
    bool EndArray(unsigned) { return Close(); }
};

Json Json::Parse(std::string_view text) {
    // Comments and trailing commas are accepted beyond standard JSON. Numbers arrive as text in
    // RawNumber, and the iterative parser keeps nested content off the call stack.
    constexpr unsigned Flags = rapidjson::kParseCommentsFlag | rapidjson::kParseTrailingCommasFlag |
                               rapidjson::kParseNumbersAsStringsFlag | rapidjson::kParseValidateEncodingFlag |
                               rapidjson::kParseIterativeFlag;
    // The UTF-8 byte order mark goes before the reader is made, so positions count from the first
    // real character.
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    JsonReader reader(text);
    rapidjson::Reader parser;
    const rapidjson::ParseResult result = parser.Parse<Flags>(reader.stream, reader);
    if (!result) {
        const size_t place = std::min(result.Offset(), text.size());
        const size_t column =
            place - text.substr(0, place).rfind('\n'); // npos is one before the first character
        std::string message =
            reader.refusal != nullptr ? reader.refusal : rapidjson::GetParseError_En(result.Code());
        if (message.ends_with('.')) message.pop_back();
        // The error may lie before the position counted so far, so the count starts again.
        reader.line = 1;
        reader.counted = 0;
        throw JsonError(message + ", at column " + std::to_string(column), reader.LineAt(place));
    }
    return std::move(reader.root);
}

namespace {

// For single values only: arrays and objects are handled by ToText.
template <class Writer>
void Write(Writer& writer, const Json& value, bool single) {
    switch (value.GetKind()) {
    case Json::Kind::Null:
        writer.Null();
        break;
    case Json::Kind::Bool:
        writer.Bool(value.AsBool());
        break;
    case Json::Kind::Integer:
        writer.Int64(value.AsInteger());
        break;
    case Json::Kind::Text:
        writer.String(value.AsText().data(), unsigned(value.AsText().size()));
        break;
    case Json::Kind::Number: {
        const double number = value.AsNumber();
        if (!std::isfinite(number)) { // JSON has no word for it
            writer.Null();
            break;
        }
        char digits[40];
        // The shortest digits that read back as the same value. With single set they are those of
        // a float, so 0.1f is written as 0.1 and not as 0.10000000149011612.
        const auto end = single ? std::to_chars(digits, digits + 32, float(number)).ptr
                                : std::to_chars(digits, digits + 32, number).ptr;
        std::string_view text(digits, size_t(end - digits));
        const bool whole = text.find_first_of(".e") == text.npos;
        std::string full(text);
        // "3" becomes "3.0", so that it is read again as a Number and not as an Integer. "1e+20"
        // can't be mistaken and stays.
        if (whole) full += ".0";
        writer.RawValue(full.data(), full.size(), rapidjson::kNumberType);
        break;
    }
    default:
        break;
    }
}

}

std::string Json::ToText(bool indented) const {
    rapidjson::StringBuffer buffer;
    // Gets itself as an argument in order to recurse, and is generic because the two writers are
    // different types. Members come out in the order they were added, not in that of the index.
    const auto write = [](auto& self, auto& writer, const Json& value) -> void {
        if (value.IsArray()) {
            writer.StartArray();
            for (const Json& item : value._items) self(self, writer, item);
            writer.EndArray();
        } else if (value.IsObject()) {
            writer.StartObject();
            for (const auto& [name, member] : value._members) {
                writer.Key(name.data(), unsigned(name.size()));
                self(self, writer, member);
            }
            writer.EndObject();
        } else {
            Write(writer, value, value._single);
        }
    };
    if (indented) {
        rapidjson::PrettyWriter writer(buffer);
        writer.SetIndent(' ', 2);
        write(write, writer, *this);
    } else {
        rapidjson::Writer writer(buffer);
        write(write, writer, *this);
    }
    return {buffer.GetString(), buffer.GetSize()};
}

// The names stand in the order of Json::Kind, whose value is the index.
void Json::Fail(const char* expected) const {
    static constexpr const char* Names[] = {"null",   "a flag", "a whole number", "a number",
                                            "a text", "a list", "an object"};
    throw JsonError(std::string("expected ") + expected + ", found " + Names[int(_kind)], _line);
}

bool Json::AsBool() const {
    if (_kind != Kind::Bool) Fail("true or false");
    return _integer != 0;
}

int64_t Json::AsInteger() const {
    if (_kind == Kind::Integer) return _integer;
    // 3.0 passes as 3, while 3.5 fails. The limit lies just inside the range of int64_t, beyond
    // which the conversion would be undefined. NaN and infinity fail these tests too.
    if (_kind == Kind::Number && _number == std::floor(_number) && std::abs(_number) < 9e18)
        return int64_t(_number);
    Fail("a whole number");
}

double Json::AsNumber() const {
    if (_kind == Kind::Integer) return double(_integer);
    if (_kind != Kind::Number) Fail("a number");
    return _number;
}

const std::string& Json::AsText() const {
    if (_kind != Kind::Text) Fail("a text");
    return _text;
}

// Some writers, a server's Lua modules among them, can't tell an empty list from an empty object: {} is either.
const std::vector<Json>& Json::Items() const& {
    if (_kind != Kind::Array && !(_kind == Kind::Object && _members.empty())) Fail("a list");
    // An object without members has no index either, so this is an empty list for it as well.
    return _items;
}

const std::vector<Json::Member>& Json::Members() const& {
    if (_kind != Kind::Object) Fail("an object");
    return _members;
}

const Json* Json::Find(std::string_view name) const {
    if (!IsObject()) return nullptr;
    const auto nameAt = [this](const Json& place) -> std::string_view {
        return _members[size_t(place._integer)].first;
    };
    // Follows the runs that Append leaves: the next one is the largest power of two that fits in
    // what remains. With 100 members these are 64 and 32 places, each searched by halves, and the
    // last 4 members are looked through afterwards. Among equal names the one added first is
    // found.
    for (auto run = _items.begin(); run != _items.end();) {
        const auto end = run + ptrdiff_t(std::bit_floor(size_t(_items.end() - run)));
        const auto found = std::ranges::lower_bound(run, end, name, {}, nameAt);
        if (found != end && nameAt(*found) == name) return &_members[size_t(found->_integer)].second;
        run = end;
    }
    const auto found =
        std::ranges::find(_members.begin() + ptrdiff_t(_items.size()), _members.end(), name, &Member::first);
    return found != _members.end() ? &found->second : nullptr;
}

const Json& Json::operator[](std::string_view name) const {
    // One null serves every miss, so a chain such as json["a"]["b"] works even where "a" is
    // missing.
    static const Json null = nullptr;
    const Json* found = Find(name);
    return found != nullptr ? *found : null;
}

Json& Json::Set(std::string name, Json value) {
    // A value of another kind becomes an empty object, and what it held is lost.
    if (!IsObject()) *this = Object();
    if (const Json* found = Find(name)) {
        // Find is const but this object is not, so the cast is allowed. Name and place stay the
        // same, which keeps the index right.
        const_cast<Json&>(*found) = std::move(value);
        return *this;
    }
    JsonReader::Append(*this, std::move(name), std::move(value));
    return *this;
}

Json& Json::Add(Json value) {
    // Null turns into a list with its first element. Otherwise this must be a list already, since
    // an object keeps its index in the same items.
    if (IsNull()) _kind = Kind::Array;
    _items.push_back(std::move(value));
    return *this;
}

bool Json::operator==(const Json& o) const {
    // Whole numbers and others compare by value: 1 equals 1.0.
    if (IsNumber() && o.IsNumber()) return AsNumber() == o.AsNumber();
    if (_kind != o._kind) return false;
    if (_kind == Kind::Bool) return _integer == o._integer;
    // Objects are equal only if their members stand in the same order. Line numbers are not
    // compared.
    return _kind == Kind::Text ? _text == o._text : _items == o._items && _members == o._members;
}

}
