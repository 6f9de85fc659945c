/*
 * Checks how a text is found by table and key, filled with arguments or variables, and worded by
 * the rules of the selected locale. The fixture's loader stands in for the files: it returns a
 * table as JSON for a locale, or nothing. A LocalisedText is looked up again whenever Text is
 * called, so one object follows each change made through Localisation::SelectLocale. That
 * selection is shared by the whole app, and therefore the fixture resets it before and after each
 * test.
 */
#include "engine/Localisation/LocalisedText.h"

#include "engine/Core/AppStatic.h"
#include "engine/Core/Log.h"
#include "engine/Localisation/Localisation.h"
#include "engine/Text/Format.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

class LocalisedTextTest : public testing::Test {
protected:
    LocalisedTextTest() {
        AppStaticBase::ResetAll();
        Localisation::SetLoader([](const std::string& locale,
                                   const std::string& table) -> std::optional<std::string> {
            // For every locale: "a" can be used, while the number under "c" is a mistake.
            if (table == "Broken") return "{ \"a\": \"b\",\n \"c\": 5 }";
            // No value means that there is no such table. "Game" is also the table of texts that
            // name only a key.
            if (table != "Game") return {};
            if (locale == "en-US") {
                return R"({
                    "hello": "Hello {0}, it's level {1}!",
                    "apples": "apples",
                    "moves": "{moves, plural, =0 {No moves} one {# more move} other {# more moves}}",
                    "boost": "{isFull, select, true {Full!} other {Fill it}} {n}",
                    "price": "Only {0:n0}",
                    "score": "{0, number} points",
                    "wrong": "{0, nothing} {"
                })";
            }
            if (locale == "de") return R"({ "hello": "Hallo {0}, Stufe {1}!", "apples": "Äpfel" })";
            if (locale == "ar-DE") {
                return R"({ "moves": "{moves, plural, zero {z#} one {o#} two {t#} few {f#} many {m#} other {x#}}" })";
            }
            return {};
        });
    }
    ~LocalisedTextTest() override { AppStaticBase::ResetAll(); }
};

}

TEST_F(LocalisedTextTest, ArgumentsFollowTheLocale) {
    LocalisedText text("Game", "hello");
    // The argument is itself a text and is translated together with the sentence: "apples" becomes
    // "Äpfel" below.
    text.SetArguments({LocalisedText("apples"), 1200});
    EXPECT_EQ(text.Text(), "Hello apples, it's level 1200!");
    int changes = 0;
    Localisation::LanguageChanged().Add([&] { changes++; });
    // There is no table for de-AT, so the one for "de" is used. Selecting the same locale again
    // reports no change.
    EXPECT_TRUE(Localisation::SelectLocale("de-AT"));
    EXPECT_TRUE(Localisation::SelectLocale("de-AT"));
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(text.Text(), "Hallo Äpfel, Stufe 1200!");
    // Arguments given here fill the text in place of those set before, and 2.5 gets the decimal
    // comma of the locale.
    EXPECT_EQ(text.Text("Zoe", 2.5), "Hallo Zoe, Stufe 2,5!");
    EXPECT_EQ(Format("<{0}>", LocalisedText("apples")), "<Äpfel>");
    EXPECT_EQ(Localisation::Language(), "de");
}

TEST_F(LocalisedTextTest, VariablesChooseTheWording) {
    LocalisedText moves("moves");
    // "=0" goes before the plural forms; without it English would take "other" for 0 and say "0
    // more moves".
    const std::pair<int, const char*> english[] = {{0, "No moves"}, {1, "1 more move"}, {5, "5 more moves"}};
    for (const auto& [count, expected] : english) {
        moves.SetVariable("moves", count);
        EXPECT_EQ(moves.Text(), expected);
    }
    LocalisedText boost("boost");
    // A bool chooses its branch by the words "true" and "false".
    boost.SetVariable("isFull", true);
    boost.SetVariable("n", 12345);
    EXPECT_EQ(boost.Text(), "Full! 12345");
    boost.SetVariable("isFull", false);
    EXPECT_EQ(boost.Text(), "Fill it 12345");

    ASSERT_TRUE(Localisation::SelectLocale("ar-DE"));
    // Arabic uses six forms, and the last two digits decide: 3 to 10 are few, 11 to 99 many, and
    // 100 ends in 00 and so falls to other.
    const std::pair<int, const char*> arabic[] = {{0, "z0"}, {1, "o1"},   {2, "t2"},
                                                  {3, "f3"}, {11, "m11"}, {100, "x100"}};
    for (const auto& [count, expected] : arabic) {
        moves.SetVariable("moves", count);
        EXPECT_EQ(moves.Text(), expected);
    }
}

TEST_F(LocalisedTextTest, WhatNothingFillsIsLeftToFormat) {
    LogCapture log;
    // Without arguments the places stay in the text as they are, and nothing is logged, so that
    // Format can fill them afterwards. "{0:n0}" is Format's own notation; "{0, number}" is filled
    // by the text itself.
    EXPECT_EQ(Format(LocalisedText("hello").Text(), "you", 3), "Hello you, it's level 3!");
    EXPECT_EQ(Format(LocalisedText("price").Text(), 1234), "Only 1,234");
    EXPECT_EQ(LocalisedText("score").Text(1234), "1,234 points");
    EXPECT_EQ(LocalisedText().Text(), "");
    EXPECT_TRUE(log.Lines().empty());
}

TEST_F(LocalisedTextTest, MistakesAreToldAndSurvived) {
    LogCapture log;
    EXPECT_EQ(LocalisedText("nowhere").Text(), "Game/nowhere");
    // A second object with the same missing key gives the same answer but no second line in the
    // log.
    EXPECT_EQ(LocalisedText("nowhere").Text(), "Game/nowhere");
    EXPECT_EQ(log.Lines().size(), 1u);
    // A pattern that can't be read is shown raw.
    EXPECT_EQ(LocalisedText("wrong").Text(1), "{0, nothing} {");
    EXPECT_EQ(log.Lines().size(), 2u);
    // The bad entry "c" costs one line in the log, but "a" still works.
    EXPECT_EQ(LocalisedText("Broken/a").Text(), "b");
    EXPECT_EQ(log.Lines().size(), 3u);
    EXPECT_FALSE(Localisation::SelectLocale("xx-YY"));
    EXPECT_FALSE(Localisation::SelectLocale(""));
    EXPECT_EQ(Localisation::Locale(), "en-US");
    EXPECT_EQ(LocalisedText::FindMistake("{moves, plural, one {a} other {b}}"), "");
    // A plural needs "other", for the numbers that no other branch takes.
    EXPECT_NE(LocalisedText::FindMistake("{moves, plural, one {a}}"), "");
}

TEST_F(LocalisedTextTest, NumbersOfTheSelectedLocale) {
    struct {
        const char* locale;
        const char* number;
        const char* price;
    } const cases[] = {
        {"de-DE", "1.234.567", "1.234,50\u00A0€"}, {"en-IN", "12,34,567", "₹1,234.50"},
        {"ja-JP", "1,234,567", "￥1,235"},         {"ar-DE", "1,234,567", "\u200F1,234.50\u00A0€"},
        {"en-US", "1,234,567", "$1,234.50"},
    };
    for (const auto& c : cases) {
        // Selecting works without a table too: the loader has none for ja-JP or en-IN.
        ASSERT_TRUE(Localisation::SelectLocale(c.locale));
        EXPECT_EQ(ToText(1234567, "N0"), c.number) << c.locale;
        EXPECT_EQ(ToText(1234.5, "C"), c.price) << c.locale;
    }
}
