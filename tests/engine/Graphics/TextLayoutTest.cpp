/*
 * Lays out texts with real fonts and checks where lines break, which tags work, how sizes are
 * fitted and where letters stand. The fixture holds the fonts, one sprite and a format that tests
 * change before they call Set; Set does the layout, and the results are read back from Characters,
 * Bounds, Fits and their like. Lines turns the characters into a short string, so that breaks can
 * be compared at a glance. The last two tests draw a layout through a Painter into a window in
 * memory.
 */
#include "engine/Graphics/TextLayout.h"

#include "engine/Core/Json.h"
#include "engine/Core/Log.h"
#include "engine/Core/MathValues.h"
#include "engine/Graphics/Fonts.h"
#include "engine/Graphics/Painter.h"
#include "engine/Graphics/Sprites.h"
#include "engine/Graphics/Window.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

class TextLayoutTest : public testing::Test {
protected:
    TextLayoutTest()
        : fonts(Json::Parse(R"({
            "faces": { "Text": { "file": "Quicksand-Bold.ttf" } },
            "fallbacks": ["Lemonada-Bold.otf"],
            "sprites": ["Coin"],
            "styles": { "Plain": { "face": "Text", "size": 40, "color": "#FF0000" },
                        "Outlined": { "face": "Text", "size": 80, "outline": 0.1, "outlineColor": "#0000FF" } } })"),
                Fonts::Folder("content/fonts")),
          layout(fonts, &sprites) {
        // Only the shape of the coin matters to the layout, 20 wide and 10 high, so it has no page
        // to draw from.
        sprites.Add({"Coin", nullptr, {}, {}, {20, 10}});
        format.style = &fonts.Style("Plain");
    }

    // What stands in each line, by the place of its first letter in the text.
    std::string Lines() const {
        std::string result;
        int line = 0;
        for (const auto& character : layout.Characters()) {
            // A bar marks a change of line, so an empty line, which has no characters, adds no bar
            // of its own.
            if (character.line != line) result += '|';
            line = character.line;
            result += character.sprite ? '*' : layout.Text()[character.place];
        }
        return result;
    }

    // The layout is given the fonts and sprites, and the format points to a style in the fonts, so
    // both are declared first and outlive them.
    Fonts fonts;
    Sprites sprites;
    TextLayout layout;
    TextFormat format;
};

}

TEST_F(TextLayoutTest, LinesBreakBetweenWordsAndInWordsOnlyInNeed) {
    // Measured instead of written as a number, so that the cases hold whatever the widths of the
    // font's letters are.
    const float width = [&] {
        layout.Set("one two", format, {});
        return layout.PreferredSize().x;
    }();
    const std::pair<const char*, const char*> cases[] = {
        {"one two seven", "one two |seven"}, // the space stays behind
        {"one  two six", "one  |two six"},
        {"one\n\nsix", "one|six"}, // the empty line has no letters
        {"a<br>b", "a|b"},
        {"ab-cd-ef-gh", "ab-cd-|ef-gh"},
        {"", ""},
    };
    for (const auto& [text, expected] : cases) {
        layout.Set(text, format, {0, 0, width + 2, 1000});
        EXPECT_EQ(Lines(), expected) << text;
    }
    layout.Set("one\n\nsix", format, {0, 0, width, 1000});
    EXPECT_EQ(layout.LineCount(), 3);
    // A word with no place to break is cut between its letters as a last resort, and Fits then
    // says no although each line is narrow enough.
    layout.Set("mmmmmmmmmmmm", format, {0, 0, width, 1000});
    EXPECT_GT(layout.LineCount(), 1);
    EXPECT_FALSE(layout.Fits());
}

TEST_F(TextLayoutTest, NoWordStandsAloneOnTheLastLine) {
    layout.Set("one one one one", format, {});
    // Room for four words. Plain filling would put the fifth alone on a second line, so one is
    // taken down to it: three and two. Nine words stand three to a line instead of four, four and
    // one.
    const float width = layout.PreferredSize().x + 2;
    const std::pair<const char*, const char*> cases[] = {
        {"one one one one", "one one one one"},
        {"one one one one one", "one one one |one one"},
        {"one one one one<br>one", "one one one one|one"}, // as it was written
        {"one one one one one<br>one one one one", "one one one |one one|one one one one"},
        {"one one one one one one one one one", "one one one |one one one |one one one"},
    };
    for (const auto& [text, expected] : cases) {
        layout.Set(text, format, {0, 0, width, 1000});
        EXPECT_EQ(Lines(), expected) << text;
    }
}

TEST_F(TextLayoutTest, TagsWorkAndWhatIsNoTagIsText) {
    layout.Set(
        "a <3 b<size=80>C</size><color=#00FF00>d</color><sprite=0><sprite name=\"Coin\"><b>e</b></unknown>",
        format, {});
    EXPECT_EQ(Lines(), "a <3 bCd**e</unknown>");
    // This refers to the layout's own list, so it shows the new letters after each later Set.
    const auto& letters = layout.Characters();
    // Counted without the tags: a, space, <, 3, space and b are 0 to 5, C is 6, d is 7 and the
    // first coin 8.
    EXPECT_EQ(letters[6].size, 80);
    EXPECT_EQ(letters[5].size, 40);
    EXPECT_EQ(letters[7].color, Color(0, 1, 0));
    EXPECT_EQ(letters[6].color, Color(1, 0, 0));
    EXPECT_FLOAT_EQ(letters[8].cell.width, letters[8].cell.height * 2);
    layout.Set("<color=cyan>a</color><color=nonsense>b", format, {});
    EXPECT_EQ(letters[0].color, Color(0, 1, 1));
    // A colour that cannot be read leaves the style's red in place.
    EXPECT_EQ(letters[1].color, Color(1, 0, 0));
    format.markup = false;
    layout.Set("<b>a</b>", format, {});
    EXPECT_EQ(Lines(), "<b>a</b>");
}

TEST_F(TextLayoutTest, LinksAreFoundUnderAPoint) {
    layout.Set("no <link=\"shop\">yes</link> no <link=map>or</link>", format, {0, 0, 1000, 100});
    ASSERT_EQ(layout.LinkCount(), 2);
    EXPECT_EQ(layout.LinkId(0), "shop");
    int seen[3] = {};
    // LinkAt gives -1 where there is no link, so the counts are shifted by one: seen[1] gets the
    // three letters of \"yes\" and seen[2] the two of \"or\".
    for (const auto& character : layout.Characters()) seen[layout.LinkAt(character.cell.Center()) + 1]++;
    EXPECT_EQ(seen[1], 3);
    EXPECT_EQ(seen[2], 2);
    EXPECT_EQ(layout.LinkAt({900, 50}), -1);
}

TEST_F(TextLayoutTest, TheLargestSizeThatFitsIsTaken) {
    format.minimumSize = 20;
    format.maximumSize = 60;
    const char* text = "Collect them all";
    layout.Set(text, format, {0, 0, 5000, 500});
    // With room to spare the maximum is taken and not the 40 of the style.
    EXPECT_EQ(layout.Size(), 60);
    layout.Set(text, format, {0, 0, 200, 80});
    EXPECT_GT(layout.Size(), 20);
    EXPECT_LT(layout.Size(), 60);
    EXPECT_TRUE(layout.Fits());
    EXPECT_LE(layout.Bounds().width, 200.1f);
    layout.Set(text, format, {0, 0, 30, 20});
    // When even the minimum is too large, it is used all the same, and Fits tells that the text
    // sticks out.
    EXPECT_EQ(layout.Size(), 20);
    EXPECT_FALSE(layout.Fits());
    layout.Set("Collectables", format, {0, 0, 150, 500}); // it shrinks rather than break a word
    EXPECT_EQ(layout.LineCount(), 1);
}

TEST_F(TextLayoutTest, TooLongTextsEndInDots) {
    format.overflow = TextOverflow::Ellipsis;
    const char* text = "one two three four five six seven";
    // Reads the layout anew at each call, so it can be used after each Set.
    const auto last = [&] { return layout.Characters().back(); };
    layout.Set(text, format, {0, 0, 200, 110}); // two lines
    EXPECT_EQ(layout.LineCount(), 2);
    EXPECT_LE(layout.Bounds().Right(), 200.1f);
    // The dots are the single ellipsis character and have to fit into the width themselves, so
    // letters before them give way.
    EXPECT_EQ(last().glyph, fonts.Glyph(0, "\u2026"));
    // Made wider again, the whole text is back.
    layout.Set(text, format, {0, 0, 5000, 110});
    EXPECT_EQ(Lines(), text);
    // Without wrapping the text is cut at the end of its first line, although the height would
    // hold two.
    format.wrap = false;
    layout.Set(text, format, {0, 0, 100, 110});
    EXPECT_EQ(layout.LineCount(), 1);
    EXPECT_EQ(last().glyph, fonts.Glyph(0, "\u2026"));
}

TEST_F(TextLayoutTest, TextStandsWhereItIsAligned) {
    format.horizontal = HorizontalAlign::Right;
    format.vertical = VerticalAlign::Bottom;
    layout.Set("ab", format, {100, 100, 300, 200});
    // The rectangle reaches from 100 to 400 across and, with y up, has its bottom at 100; its
    // middle is 250, 200.
    EXPECT_NEAR(layout.Bounds().Right(), 400, 0.1f);
    EXPECT_NEAR(layout.Bounds().y, 100, 0.1f);
    format.horizontal = HorizontalAlign::Center;
    format.vertical = VerticalAlign::Middle;
    layout.Set("ab", format, {100, 100, 300, 200});
    EXPECT_NEAR(layout.Bounds().Center().x, 250, 0.1f);
    EXPECT_NEAR(layout.Bounds().Center().y, 200, 0.1f);
}

TEST_F(TextLayoutTest, LettersThatEffectsMovedComeBackWithARebuild) {
    layout.Set("abc", format, {0, 0, 300, 60});
    const auto corners = layout.Characters()[1].corners;
    // Moves the corners in place, as an effect would; the copy taken before keeps the places to
    // return to.
    for (Vector2& corner : layout.Characters()[1].corners) corner.y += 10;
    const int version = layout.Version();
    // The same text, format and place leave the letters alone, moved corners included, so it takes
    // Rebuild to bring them back.
    layout.Set("abc", format, {0, 0, 300, 60});
    EXPECT_EQ(layout.Version(), version); // nothing new, nothing done
    layout.Rebuild();
    EXPECT_EQ(layout.Characters()[1].corners, corners);
    EXPECT_GT(layout.Version(), version);
}

TEST_F(TextLayoutTest, ArabicRunsFromTheRight) {
    layout.Set("\u0645\u0631\u062D\u0628\u0627 12", format, {0, 0, 600, 60});
    const auto& letters = layout.Characters();
    ASSERT_EQ(letters.size(), 4u); // a word, a space and two digits
    // Characters are listed from left to right as they are seen, so the word that opens the text
    // comes last.
    EXPECT_EQ(letters[3].place, 0u);
    EXPECT_LT(letters[0].place, letters[1].place); // digits run from the left
    EXPECT_GT(letters[3].cell.width, 30);
}

TEST_F(TextLayoutTest, NoLetterIsLargerThanWhatCanBeDrawn) {
    std::string word, heap = "a";
    // Arabic letters join into one piece and accents pile up on their letter, so both texts would
    // grow without end if pieces had no limit.
    for (int i = 0; i < 1000; i++) {
        word += "\u0645";
        heap += "\u0301";
    }
    layout.Set(word, format, {0, 0, 600, 60});
    // The joined word has to be split into several pieces to stay drawable.
    EXPECT_GT(layout.Characters().size(), 10u);
    layout.Set(heap + "b", format, {0, 0, 600, 60});
    // The a with its thousand accents counts as one character and the b as the other; its cell
    // stays below three times the size of 40.
    ASSERT_EQ(layout.Characters().size(), 2u);
    EXPECT_LT(layout.Characters()[0].cell.height, 120);
}

TEST_F(TextLayoutTest, DamagedTextIsSurvived) {
    // Broken UTF-8, tags that never end, closing tags without an opening one and a sprite number
    // that does not exist. It is enough that Set comes back from each.
    for (const char* text :
         {"\xFF\xC3", "<", "<size=", "<size=x>a", "</color></size>", "<sprite=99>", "<link>", "\xF0\x9F"}) {
        layout.Set(text, format, {0, 0, 100, 100});
        EXPECT_EQ(layout.Version() > 0, true);
    }
    // An unknown style falls back on Plain and is reported; the capture has to be there before the
    // call to catch the line.
    LogCapture log;
    EXPECT_EQ(fonts.Style("Nonsense").name, "Plain");
    EXPECT_TRUE(log.Has("There is no font style \"Nonsense\"."));
}

TEST_F(TextLayoutTest, WithLittleLoadingTimeATextComesLaterButWholeAndThenStays) {
    const auto window = Window::Open({.width = 200, .height = 200, .surface = Window::Surface::Software});
    Painter painter(window->Renderer(), &fonts);
    layout.Set("abc", format, {0, 0, 100, 100});
    // The window has 200 pixels, so 200 units show the text at its plain size and 100 units at
    // twice that.
    const auto draw = [&](float units, std::optional<LoadingTime::Duration> time) {
        window->BeginFrame();
        painter.Begin({{0, 0, units, units}, {0, 0, 200, 200}});
        painter.Loading() = {time};
        painter.Draw(layout, {});
        painter.Flush();
        return window->Renderer().Read().pixels;
    };
    // The shortest time above zero, enough to make one letter per frame. Three letters take three
    // frames, and until the last is ready nothing of the text is shown.
    const LoadingTime::Duration oneLetter(1);
    const auto empty = Bitmap(200, 200, 0xFF000000).pixels;
    EXPECT_TRUE(draw(200, oneLetter) == empty);
    EXPECT_TRUE(draw(200, oneLetter) == empty);
    const auto third = draw(200, oneLetter);
    EXPECT_TRUE(third != empty && third == draw(200, std::nullopt));
    // At the new scale the letters already made are shown enlarged, so the text does not vanish
    // while sharper ones are missing.
    EXPECT_TRUE(draw(100, oneLetter) != empty); // twice as large, in the letters that it had
}

TEST_F(TextLayoutTest, LettersAreDrawnOnTheirOutline) {
    const auto window = Window::Open({.width = 200, .height = 200, .surface = Window::Surface::Software});
    Painter painter(window->Renderer(), &fonts);
    // This style names no colour of its own, and its letters come out white on the blue outline.
    format.style = &fonts.Style("Outlined");
    layout.Set("l", format, {50, 50, 100, 100});
    Bitmap image;
    window->BeginFrame();
    painter.Begin({{0, 0, 200, 200}, {0, 0, 200, 200}});
    painter.Draw(layout, {});
    painter.Flush();
    window->Capture([&](const Bitmap& frame) { image = frame; });
    window->Present();
    // Across the stroke: black, blue, white, blue, black.
    const int y = 199 - int(layout.Characters()[0].baseline + 25);
    // The row crosses the single stroke of the l, 25 above its baseline. Mixed pixels at the edges
    // are skipped and repeats dropped, so only the order of the pure colours is left; white in the
    // middle shows that the letter lies over its outline.
    std::vector<uint32_t> seen;
    for (int x = 0; x < 200; x++) {
        const uint32_t pixel = image.At(x, y);
        const bool pure = pixel == 0xFF000000 || pixel == 0xFF0000FF || pixel == 0xFFFFFFFF;
        if (pure && (seen.empty() || seen.back() != pixel)) seen.push_back(pixel);
    }
    EXPECT_EQ(seen, (std::vector<uint32_t>{0xFF000000, 0xFF0000FF, 0xFFFFFFFF, 0xFF0000FF, 0xFF000000}));
}
