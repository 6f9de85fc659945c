/*
 * Checks how values become text and come back from it. Format puts each argument in place of its
 * placeholder, written by the pattern behind the colon; the number tests call ToText directly, and
 * parsing runs the other way. Placeholders that cannot be filled stay visible as text and bad
 * numbers give nullopt. The selected number symbols outlast a call, so the test that changes them
 * sets them back.
 */
#include "engine/Text/Format.h"

#include "engine/Text/Numbers.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

enum class Fruit { Apple, Pear = 7 };

}

// Stands in no namespace of the engine's, as the game's own types do.
namespace Elsewhere {

struct Pair {
    int a, b;
};
// Format finds this overload through the namespace of its argument, so a type outside the engine
// needs no registration.
static std::string ToText(const Pair& pair) {
    return Format("<{0}|{1}>", pair.a, pair.b);
}

}

TEST(Format, ReplacesPlaceholders) {
    EXPECT_EQ(Format("{0} of {1:n0}, {0}", 3, 12345), "3 of 12,345, 3");
    EXPECT_EQ(Format("{0}{1}{2}", "a", std::string("b"), std::string_view("c")), "abc");
    EXPECT_EQ(Format("{0} {1}", true, false), "True False");
    EXPECT_EQ(Format("{0:D2}:{1:D2}", 5, 123), "05:123");
    EXPECT_EQ(Format("[{0,4}|{0,-4}]", 12), "[  12|12  ]");
    EXPECT_EQ(Format("{0}", Elsewhere::Pair{1, 2}), "<1|2>");
}

TEST(Format, NeverFails) {
    EXPECT_EQ(Format("{0} {1:N0}", 1), "1 {1:N0}");
    EXPECT_EQ(Format("{name} {", 1), "{name} {");
    EXPECT_EQ(Format("}{0", 1), "}{0");
    // Two braces in a row stand for one, so the inner {0} is still replaced.
    EXPECT_EQ(Format("{{{0}}}", 1), "{1}");
    EXPECT_EQ(Format("{99999999999999999999}", 1), "{99999999999999999999}");
    EXPECT_EQ(Format("{0}", static_cast<const char*>(nullptr)), "");
}

TEST(Format, Numbers) {
    // Halves round away from zero, and a result that rounds to zero loses its minus. 1.005 gives
    // 1.01 although the double lies slightly below it, so the rounding has to go by the short
    // decimal digits.
    struct {
        double value;
        const char* format;
        const char* text;
    } const cases[] = {
        {0, "", "0"},
        {-0.0, "", "0"},
        {0.1, "", "0.1"},
        {100000, "", "100000"},
        {-1234.5, "", "-1234.5"},
        {1e20, "", "1E+20"},
        {0.00012, "", "0.00012"},
        {1.5e-7, "", "1.5E-07"},
        {std::nan(""), "N0", "NaN"},
        {-INFINITY, "", "-Infinity"},
        {1234567.891, "N0", "1,234,568"},
        {-999.5, "N0", "-1,000"},
        {-0.4, "N0", "0"},
        {0.5, "N0", "1"},
        {1234.5, "N", "1,234.50"},
        {1.005, "F2", "1.01"},
        {99.999, "F2", "100.00"},
        {0.004, "F2", "0.00"},
        {1234.5, "F2", "1234.50"},
        {2.5, "0.00", "2.50"},
        {2.5, "0.##", "2.5"},
        {2, "0.##", "2"},
        {-0.001, "0.##", "0"},
        {0.126, "0.##", "0.13"},
        {0.5, "#.##", ".5"},
        {1234567, "#,##0", "1,234,567"},
        {7, "000", "007"},
        {1234.5, "C", "$1,234.50"},
        {-2, "C", "-$2.00"},
    };
    for (const auto& c : cases) EXPECT_EQ(ToText(c.value, c.format), c.text) << c.value << " as " << c.format;
}

TEST(Format, IntegersAtTheirEnds) {
    // The smallest value has no positive counterpart in its type, so writing it by negating first
    // would overflow.
    EXPECT_EQ(ToText(std::numeric_limits<std::int64_t>::min()), "-9223372036854775808");
    EXPECT_EQ(ToText(std::numeric_limits<int>::min(), "N0"), "-2,147,483,648");
    EXPECT_EQ(ToText(std::numeric_limits<std::uint64_t>::max()), "18446744073709551615");
    EXPECT_EQ(ToText(std::uint8_t{65}), "65");
    EXPECT_EQ(ToText(-5, "D2"), "-05");
    EXPECT_EQ(ToText(0, "N0"), "0");
    EXPECT_EQ(ToText(0.1f), "0.1");
    EXPECT_EQ(ToText(16777216.0f), "16777216");
}

TEST(Format, LocaleSigns) {
    NumberSymbols german;
    german.group = ".";
    german.decimal = ",";
    german.moneyPrefix = "";
    german.moneySuffix = " €";
    SetSelectedNumberSymbols(german);
    EXPECT_EQ(ToText(1234567, "N0"), "1.234.567");
    EXPECT_EQ(ToText(0, "C"), "0,00 €");
    // A pattern of zeros keeps the plain point whatever is selected, unlike N0 and C.
    EXPECT_EQ(ToText(1234.5, "0.00"), "1234.50");
    EXPECT_EQ(ToText(1234567, "N0", &InvariantNumberSymbols()), "1,234,567");
    EXPECT_EQ(ParseLocalNumber<int>("-1.234.567"), -1234567);
    EXPECT_EQ(ParseLocalNumber<double>("1.234,5"), 1234.5);
    EXPECT_EQ(ParseLocalNumber<double>("1,2,3"), std::nullopt);
    SetSelectedNumberSymbols({});
    EXPECT_EQ(ParseLocalNumber<int>("1,234"), 1234);
    EXPECT_EQ(ParseLocalNumber<int>("1.5"), std::nullopt);
}

TEST(Format, Enumerations) {
    // Pear is 7, so 5 has no name and prints as its number.
    EXPECT_EQ(Format("{0} {0:D} {1} {2}", Fruit::Pear, Fruit::Apple, Fruit(5)), "Pear 7 Apple 5");
}

TEST(Numbers, Parse) {
    EXPECT_EQ(ParseNumber<int>(" +12\n"), 12);
    EXPECT_EQ(ParseNumber<int>("-2147483648"), std::numeric_limits<int>::min());
    EXPECT_EQ(ParseNumber<double>("1e3"), 1000);
    for (const char* bad : {"", " ", "+", "+-1", "1 2", "12x", "1,234", "2147483648", "1.5"}) {
        EXPECT_EQ(ParseNumber<int>(bad), std::nullopt) << bad;
    }
}

TEST(Numbers, Ordinals) {
    // 11 to 13 and 111 take th despite their last digit. atoi stops at the letters, so each text
    // is its own input.
    for (const char* text :
         {"1st", "2nd", "3rd", "4th", "11th", "12th", "13th", "21st", "100th", "111th", "122nd"}) {
        EXPECT_EQ(Ordinal(std::atoi(text)), text);
    }
}
