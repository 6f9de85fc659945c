/*
 * Types into a TextField and checks its text and the order of its signals. The fixture appends
 * each signal to `told`; Told() hands that over and empties it, so an expectation covers what
 * happened since the last call. Keys reach the field once a tap or Activate() has selected it.
 */
#include "engine/UI/Widgets/TextField.h"

#include "engine/UI/PointerEvents.h"
#include "engine/UI/Text.h"
#include "tests/engine/ContentFields.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Engine;

namespace {

class TextFieldTest : public ScreenTest {
protected:
    TextFieldTest() : field(AddWidget<TextField>("name", {0, 0, 400, 100})) {
        field->changed.Add([this](const std::string& text) { told += "changed:" + text + " "; });
        field->endEdit.Add([this](const std::string& text) { told += "end:" + text + " "; });
        field->selected.Add([this] { told += "selected "; });
        field->deselected.Add([this] { told += "deselected "; });
        field->submitted.Add([this] { told += "submitted "; });
    }
    std::string Told() { return std::exchange(told, {}); }
    TextField* field;
    std::string told;
};

}

TEST_F(TextFieldTest, TellsWhatHappensToIt) {
    Type("x"); // nobody listens yet
    Tap({50, 50});
    EXPECT_TRUE(Input::IsTextWanted());
    Type("Ada");
    Type(Key::Enter);
    EXPECT_EQ(Told(), "selected changed:Ada end:Ada deselected submitted ");
    EXPECT_FALSE(Input::IsTextWanted());
    field->SetText("Bob");
    field->SetText("Bob");
    EXPECT_EQ(Told(), "changed:Bob ");
    field->Activate();
    Type("by");
    // A tap elsewhere ends the edit without "submitted", which Enter did tell above.
    Tap({900, 900});
    EXPECT_EQ(Told(), "selected changed:Bobby end:Bobby deselected ");
}

TEST_F(TextFieldTest, TheBackKeyBringsTheOldTextBack) {
    field->SetText("Ada");
    Tap({50, 50});
    Type("m");
    // Drops the signals of the tap and the "m", so the next check holds just those of the back
    // key.
    Told();
    Type(Key::Back);
    EXPECT_FALSE(Input::WentDown(Key::Back)); // the dialog around it stays open
    EXPECT_EQ(Told(), "changed:Ada end:Ada deselected ");
}

TEST_F(TextFieldTest, KeysEditWholeLetters) {
    Tap({50, 50});
    Type("a\u00e9e\u0301\U0001F600"); // the second e has a loose accent
    // Steps over the emoji, so Backspace takes the e together with its accent: two code points,
    // one letter.
    Type(Key::Left);
    Type(Key::Backspace);
    EXPECT_EQ(field->GetText(), "a\u00e9\U0001F600");
    Type(Key::Home);
    Type(Key::Delete);
    Type(Key::Right);
    // The line break and the tab are dropped; the dash lands behind the first letter.
    Type("-\n\t");
    EXPECT_EQ(field->GetText(), "\u00e9-\U0001F600");
    Type(Key::End);
    Type(Key::Right);
    Type(Key::Backspace);
    EXPECT_EQ(field->GetText(), "\u00e9-");
    // Two letters are left, so the last two presses find nothing to delete.
    for (int i = 0; i < 4; i++) Type(Key::Backspace);
    EXPECT_EQ(field->GetText(), "");
}

TEST_F(TextFieldTest, TheLimitCountsLetters) {
    SetFields(*field, R"({ "limit": 4 })");
    Tap({50, 50});
    Type("\u00fc\u00fc\u00fc");
    Type(Key::Home);
    // Three letters are there, so one of these fits. A count of bytes would differ: each ü takes
    // two in UTF-8.
    Type("abc");
    EXPECT_EQ(field->GetText(), "a\u00fc\u00fc\u00fc");
    field->SetText("\u00fcabcdef");
    EXPECT_EQ(field->GetText(), "\u00fcabc");
}
