#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// How a locale writes numbers. The selected one's stand in SelectedNumberSymbols(), set by whoever switches
// the locale; a default-made record is the invariant form.
struct NumberSymbols {
    std::string group = ",";
    std::string decimal = ".";
    std::string minus = "-";
    // Digits in the group next to the decimal sign, and in all further ones.
    int firstGroup = 3;
    int otherGroups = 3;
    std::string moneyPrefix = "$";
    std::string moneySuffix;
    int moneyDecimals = 2;
    bool operator==(const NumberSymbols&) const = default;
};

const NumberSymbols& InvariantNumberSymbols();
const NumberSymbols& SelectedNumberSymbols();
void SetSelectedNumberSymbols(NumberSymbols symbols);

// Numbers out of texts: white space around them and a sign are allowed, anything else, an empty text or a
// number that does not fit answers nothing. T is int, unsigned, std::int64_t, std::uint64_t, float or double.
template <class T>
std::optional<T> ParseNumber(std::string_view text);

// The same, with the group and decimal signs of the selected locale: "1,234" or "1.234".
template <class T>
std::optional<T> ParseLocalNumber(std::string_view text);

// "1st", "2nd", "3rd", "11th", "112th"
std::string Ordinal(int number);

}
