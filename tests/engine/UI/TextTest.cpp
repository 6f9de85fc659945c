/*
 * Checks how a Text label gets its string, its letters and its colour. The fixture gives
 * Localisation a loader with two small tables in memory and then makes a label 400 wide, so a test
 * can switch the locale and read the result through GetText(). Further tests follow HasChanged()
 * through SetText() and Rebuild(), and the colour through changes of style.
 */
#include "engine/UI/Text.h"

#include "engine/Localisation/Localisation.h"
#include "engine/Scene/World.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

class TextTest : public testing::Test {
protected:
    TextTest() {
        Localisation::SetLoader([](const std::string& locale,
                                   const std::string& table) -> std::optional<std::string> {
            if (locale == "en-US" && table == "Game") {
                return R"({ "play": "Play", "left": "{0} left", "moves": "{n, plural, one {# move} other {# moves}}" })";
            }
            if (locale == "de-DE" && table == "Game")
                return R"({ "play": "Los geht's", "left": "Noch {0}" })";
            return {};
        });
        text = SceneObject::Create("Text")->AddComponent<Text>();
        text->Owner().MakeRect().SetSize({400, 100});
    }
    Text* text;
};

}

TEST_F(TextTest, FollowsTheLocale) {
    text->SetText(LocalisedText("play"));
    EXPECT_EQ(text->GetText(), "Play");
    const float width = text->PreferredSize().x;
    EXPECT_TRUE(Localisation::SelectLocale("de-DE"));
    EXPECT_EQ(text->GetText(), "Los geht's");
    EXPECT_GT(text->PreferredSize().x, width);
    text->SetText(LocalisedText("left"));
    text->SetArguments({3});
    EXPECT_EQ(text->GetText(), "Noch 3");
    // The argument 3 outlives the change of locale, so "{0} left" is filled without another
    // SetArguments().
    Localisation::SelectLocale("en-US");
    EXPECT_EQ(text->GetText(), "3 left");
    // A copy of a live label shows the same.
    EXPECT_EQ(Instantiate(*text)->GetText(), "3 left");
    text->SetText(LocalisedText("moves"));
    text->SetVariable("n", 1);
    EXPECT_EQ(text->GetText(), "1 move");
    // A player may be called like this.
    text->SetText("@play");
    EXPECT_EQ(text->GetText(), "@play");
}

TEST_F(TextTest, TellsEffectsWhenItsLettersWereSetAnew) {
    text->SetText("Hello");
    EXPECT_TRUE(text->HasChanged());
    text->Rebuild();
    EXPECT_FALSE(text->HasChanged());
    // Plays the part of an effect that shifts a corner by 50. Setting an equal text must leave the
    // letters alone, or the shift would be lost.
    text->Characters()[0].corners[0].y += 50;
    const float moved = text->Characters()[0].corners[0].y;
    text->SetText("Hello");
    EXPECT_FALSE(text->HasChanged());
    EXPECT_EQ(text->Characters()[0].corners[0].y, moved);
    text->SetText("Hello!");
    text->Bounds(); // whoever asks first, the effect still learns of it
    EXPECT_TRUE(text->HasChanged());
    text->Rebuild();
    text->Owner().GetRect()->SetWidth(300);
    EXPECT_TRUE(text->HasChanged());
}

TEST_F(TextTest, HasTheColourOfItsStyleUntilOneIsSet) {
    text->SetStyle("Button");
    EXPECT_EQ(text->GetColor(), Color(1, 1, 1));
    // Replaces the alpha alone; the rest still comes from the style. Once SetColor() has been
    // called below, a new style no longer decides the colour.
    text->SetAlpha(0.5f);
    EXPECT_EQ(text->GetColor(), Color(1, 1, 1, 0.5f));
    text->SetColor({1, 0, 0});
    text->SetStyle("Body");
    EXPECT_EQ(text->GetColor(), Color(1, 0, 0));
}
