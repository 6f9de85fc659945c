/*
 * Taps through a Dropdown: choosing, closing without a choice, opening upwards, and changing its
 * options. The fixture builds it from a JSON template with an inactive list that holds a single
 * row, and `told` gathers the values that `changed` reports, so a test sees how often a value was
 * told as well as the last one.
 */
#include "engine/UI/Widgets/Dropdown.h"

#include "engine/Assets/Assets.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Engine;

namespace {

class DropdownTest : public ScreenTest {
protected:
    DropdownTest() {
        Assets::AddFile("templates/Choice.json", R"({ "name": "choice", "rect": { "size": [300, 100] },
            "components": { "TouchArea": {}, "Dropdown": { "list": "List", "options": ["one", "two", "three"] } },
            "children": [ { "name": "List", "active": false, "components": { "VerticalLayout": {} },
                "rect": { "anchor": "bottom", "pivot": [0.5, 1], "size": [300, 300] },
                "children": [ { "rect": { "size": [300, 100] }, "components": { "TouchArea": {}, "Toggle": {} } } ] } ] })");
        dropdown = Instantiate(*Assets::Template<Dropdown>("Choice"), canvas);
        // The dropdown is 100 high, so its list hangs from 950 and the rows cover 950 to 850, 850
        // to 750 and 750 to 650.
        dropdown->Owner().SetPosition({500, 1000});
        dropdown->changed.Add([this](int value) { told += std::to_string(value) + " "; });
        World::Step();
    }
    // Opens it, and looks at what there is.
    void Open() {
        Tap(dropdown->Owner().Position());
        EXPECT_TRUE(dropdown->IsOpen());
        World::Steps(20);
    }

    Dropdown* dropdown;
    std::string told;
};

}

TEST_F(DropdownTest, ATapOnAnOptionChoosesIt) {
    Open();
    Tap({500, 800}); // from 950 downwards
    EXPECT_FALSE(dropdown->IsOpen());
    EXPECT_EQ(dropdown->Value(), 1);
    Open();
    Tap({500, 800}); // the one that is chosen already
    EXPECT_FALSE(dropdown->IsOpen());
    EXPECT_EQ(told, "1 ");
}

TEST_F(DropdownTest, ATapBesideItAndTheBackKeyCloseIt) {
    Open();
    Tap({100, 1800});
    EXPECT_FALSE(dropdown->IsOpen());
    Open();
    Type(Key::Back);
    EXPECT_FALSE(dropdown->IsOpen());
    EXPECT_EQ(told, "");
}

TEST_F(DropdownTest, OpensUpwardsAtTheEndOfTheScreen) {
    // The dropdown now covers 50 to 150, and 300 units of list don't fit below. Above it the order
    // stays: the first row covers 350 to 450, the last 150 to 250.
    dropdown->Owner().SetPosition({500, 100});
    Open();
    Tap({500, 400}); // the first of three above 150
    EXPECT_EQ(dropdown->Value(), 0);
    EXPECT_FALSE(dropdown->IsOpen());
    Open();
    Tap({500, 200});
    EXPECT_EQ(dropdown->Value(), 2);
}

TEST_F(DropdownTest, FewerOptionsMoveTheValue) {
    dropdown->SetValue(9);
    dropdown->SetOptions({"only"});
    dropdown->SetOptions({});
    dropdown->SetOptions({"a", "b"});
    // 9 is cut to the last index 2, a single option leaves 0, none gives -1, and new ones bring
    // back 0.
    EXPECT_EQ(told, "2 0 -1 0 ");
}
