/*
 * Checks defaults on the fixture's canvas and in the palette: which object takes a touch, how
 * often a layout complains about a child, and how a colour name is read with its opacity.
 */
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Core/MathValues.h"
#include "engine/UI/Image.h"
#include "engine/UI/Layout/LineLayout.h"
#include "engine/UI/UnderFinger.h"
#include "engine/UI/Widgets/Button.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Engine;

using DefaultsTest = ScreenTest;

TEST_F(DefaultsTest, TouchesPassThroughPicturesButNotThoseOfAWidget) {
    SceneObject* button = Add("Button", {100, 100, 200, 200});
    button->AddComponent<Image>();
    button->AddComponent<Button>();
    Image* cover = Add("Cover", {0, 0, 500, 500})->AddComponent<Image>();
    World::Step();
    EXPECT_EQ(UnderFinger::At({200, 200}), button);
    EXPECT_EQ(UnderFinger::At({400, 400}), nullptr);
    // The cover was added later and lies in front, so (200, 200), which is inside both, changes
    // hands once the cover is a touch target.
    cover->SetTouchTarget(true);
    EXPECT_EQ(UnderFinger::At({200, 200}), &cover->Owner());
}

TEST_F(DefaultsTest, AChildOfALayoutWithoutARectangleIsNamedOnce) {
    SceneObject* list = Add("List", {0, 0, 500, 500});
    list->AddComponent<VerticalLayout>();
    LogCapture log;
    // Three cards without a rectangle, with a step after each, must still leave a single line.
    for (int i = 0; i < 3; i++) {
        Add("Picture", {0, 0, 50, 50}, SceneObject::Create("Card", list))->AddComponent<Image>();
        World::Step();
    }
    ASSERT_EQ(log.Lines().size(), 1u);
    EXPECT_TRUE(log.Lines()[0].text.ends_with("List/Card: a child of a layout needs a \"rect\""));
}

TEST(Colors, ANameMayCarryItsOpacity) {
    Assets::AddFile("palette.json", R"({ "sky": "#0000ff" })");
    EXPECT_EQ(ParseColor("sky/50"), Color(0, 0, 1, 0.5f));
    // The number must be whole, from 0 to 100, and the name known.
    for (const char* wrong : {"sky/", "sky/101", "sky/-1", "sky/5x", "sea/50"})
        EXPECT_FALSE(ParseColor(wrong)) << wrong;
}
