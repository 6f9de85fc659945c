#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace Engine {

class Json;
template <class T>
struct CustomValue;
class LocalisedText;

// What fills a place in a localised text: a number, a flag, a text, or another localised text, which follows
// the locale as well.
class TextArgument {
public:
    enum class Kind { Integer, Number, Flag, Text, Localised };

    template <class T>
        requires std::is_integral_v<T>
    TextArgument(T value) : kind(std::is_same_v<T, bool> ? Kind::Flag : Kind::Integer), integer(value) {}
    TextArgument(double value) : kind(Kind::Number), number(value) {}
    TextArgument(std::string value) : text(std::move(value)) {}
    TextArgument(std::string_view value) : text(value) {}
    TextArgument(const char* value) : text(value ? value : "") {}
    TextArgument(const LocalisedText& value);

    Kind kind = Kind::Text;
    std::int64_t integer = 0;
    double number = 0;
    std::string text;
    std::shared_ptr<const LocalisedText> localised;
};

// A text by table and entry, with what fills its places. Text() always answers in the selected locale;
// whoever shows it asks again when Localisation::LanguageChanged is raised or a variable was set.
//
// Texts are written in ICU's message form: "{0}" is the first argument, "{moves}" a variable, and variables
// choose the wording: "{moves, plural, one {# move} other {# moves}}", "{isFull, select, true {Full!} other
// {Fill it}}".
class LocalisedText {
public:
    // The table of entries that name none.
    static constexpr const char* DefaultTable = "Game";

    LocalisedText() = default;
    LocalisedText(std::string table, std::string entry)
        : _table(std::move(table)), _entry(std::move(entry)) {}
    // "Shop/free_offer", or "free_offer" from the default table.
    explicit LocalisedText(std::string_view path);

    const std::string& Table() const { return _table; }
    const std::string& Entry() const { return _entry; }
    std::string Path() const { return _table + "/" + _entry; }
    bool IsEmpty() const { return _entry.empty(); }
    // Whether it is the same entry, whatever fills it.
    bool operator==(const LocalisedText& other) const {
        return _table == other._table && _entry == other._entry;
    }

    void SetArguments(std::vector<TextArgument> arguments) { _arguments = std::move(arguments); }
    void SetVariable(const std::string& name, int value) { _variables.insert_or_assign(name, value); }
    void SetVariable(const std::string& name, bool value) { _variables.insert_or_assign(name, value); }

    // Places that nothing fills stay as they are, so that Format can fill them later. A missing entry reads
    // as its path.
    std::string Text() const;
    // With these arguments instead of those that were set.
    template <class... Arguments>
        requires(sizeof...(Arguments) > 0)
    std::string Text(const Arguments&... arguments) const {
        return Filled({TextArgument(arguments)...});
    }

    // What is wrong with a text of a table, or nothing: for those who pack and check content.
    static std::string FindMistake(std::string_view message);

private:
    std::string Filled(const std::vector<TextArgument>& arguments) const;

    std::string _table;
    std::string _entry;
    std::vector<TextArgument> _arguments;
    std::map<std::string, TextArgument> _variables;
};

std::string ToText(const LocalisedText& text);

// As it stands in JSON: its path, "Shop/free_offer".
template <>
struct CustomValue<LocalisedText> {
    static Json ToJson(const LocalisedText& text);
    static void FromJson(LocalisedText& text, const Json& json);
};

}
