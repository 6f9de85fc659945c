/*
 * Builds groups from JSON templates, lets the layouts arrange them and compares the resulting
 * rectangles as text. Make registers a template, instantiates it on the fixture's canvas and runs
 * a step; Places then reads the children of the newest group in order. Tests that change a group
 * after Make show when a layout arranges again and what it leaves alone until then.
 */
#include "engine/UI/Layout/Layout.h"

#include "engine/Assets/Assets.h"
#include "engine/UI/Text.h"
#include "engine/View/Screen.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Engine;

namespace {

class LayoutTest : public ScreenTest {
protected:
    // A group of 400 x 300 in the lower left corner. Its children are 100 x 50 unless they say more.
    void Make(const std::string& components, const std::vector<std::string>& children) {
        // Each child ends in a comma, the last one too, so the reader must accept a trailing
        // comma. A child that brings its own "rect" gives that key twice, and the safe area test
        // counts on the later one taking effect.
        std::string list;
        for (const std::string& child : children)
            list += R"({ "rect": { "size": [100, 50] }, )" + child + " },";
        // PlacesChildren calls Make once per case in the same fixture, so each call needs a name
        // of its own. Earlier groups stay on the canvas while the pointer moves on to the newest.
        const std::string name = "Test" + std::to_string(++made);
        Assets::AddFile(
            "templates/" + name + ".json",
            R"({ "name": "group", "rect": { "anchor": "bottom-left", "pivot": [0, 0], "size": [400, 300] },
                             "components": { )" +
                components + R"( }, "children": [ )" + list + " ] }");
        group = Instantiate(*Assets::Template(name), canvas);
        World::Step();
    }
    // Of each child, from the lower left corner of the screen.
    std::string Places() const {
        std::string places;
        for (const SceneObject* child : group->Children()) places += PlaceOf(*child) + " ";
        return places;
    }
    static std::string PlaceOf(const SceneObject& object) {
        const Rect r = object.GetRect()->WorldRect();
        // Rounded to whole units, so that small float errors don't fail a comparison.
        char text[64];
        std::snprintf(text, sizeof(text), "%.0f,%.0f,%.0f,%.0f", r.x, r.y, r.width, r.height);
        return text;
    }
    SceneObject* group = nullptr;
    int made = 0;
};

const std::string Plain = R"("name": "a")";

std::string Element(const std::string& fields) {
    return R"("components": { "LayoutElement": { )" + fields + " } }";
}

}

TEST_F(LayoutTest, PlacesChildren) {
    // Each place ends in a space, the last one too, as Places writes them. Children that are
    // inactive or ignored are listed as well: they keep 150,125, the middle of the group, and take
    // no room in the row.
    struct Case {
        std::string group;
        std::vector<std::string> children;
        std::string places;
    };
    // Padding reads left, bottom, right, top: (400 - 10 - 30 - 180) / 2 + 10 gives x 100, and (300
    // - 20 - 40 - 50) / 2 + 20 gives y 115. Flexible shares divide what is left: 400 - 200 = 200
    // goes 1 to 3, so the widths are 150 and 250. When the preferred 800 don't fit, each child
    // gets the same part of the way from its minimum: 200 of 600 is a third, so 100 + 300 / 3 =
    // 200. The first grid breaks after three cells, as four would need 430.
    const Case cases[] = {
        {R"("HorizontalLayout": { "spacing": 10 })", {Plain, Plain}, "0,250,100,50 110,250,100,50 "},
        {R"("HorizontalLayout": { "spacing": -20, "padding": [10, 20, 30, 40], "alignment": "MiddleCenter" })",
         {Plain, Plain},
         "100,115,100,50 180,115,100,50 "},
        {R"("VerticalLayout": { "alignment": "LowerRight" })", {Plain, Plain}, "300,50,100,50 300,0,100,50 "},
        {R"("VerticalLayout": { "reversed": true })", {Plain, Plain}, "0,200,100,50 0,250,100,50 "},
        {R"("HorizontalLayout": { "expandsWidth": true, "alignment": "UpperCenter" })",
         {Plain, Plain},
         "50,250,100,50 250,250,100,50 "},
        {R"("HorizontalLayout": {})",
         {R"("active": false)", Element(R"("ignore": true)"), Plain},
         "150,125,100,50 150,125,100,50 0,250,100,50 "},
        // sizes: shares of the rest, shrinking, stretching across
        {R"("HorizontalLayout": { "setsWidth": true })",
         {Element(R"("preferred": [100, 0], "flexible": [1, 0])"),
          Element(R"("preferred": [100, 0], "flexible": [3, 0])")},
         "0,250,150,50 150,250,250,50 "},
        {R"("HorizontalLayout": { "setsWidth": true })",
         {Element(R"("min": [100, 0], "preferred": [400, 0])"),
          Element(R"("min": [100, 0], "preferred": [400, 0])")},
         "0,250,200,50 200,250,200,50 "},
        {R"("VerticalLayout": { "setsWidth": true, "expandsWidth": true })", {Plain}, "0,250,400,50 "},
        // grids
        {R"("GridLayout": { "cellSize": [100, 50], "spacing": [10, 10] })",
         {Plain, Plain, Plain, Plain},
         "0,250,100,50 110,250,100,50 220,250,100,50 0,190,100,50 "},
        {R"("GridLayout": { "cellSize": [100, 50], "constraint": "Columns", "startCorner": "LowerRight", "startAxis": "Vertical" })",
         {Plain, Plain, Plain},
         "100,200,100,50 100,250,100,50 0,200,100,50 "},
        {R"("GridLayout": { "cellSize": [100, 50], "constraint": "Rows", "count": 1, "alignment": "MiddleCenter" })",
         {Plain, Plain, Plain},
         "50,125,100,50 150,125,100,50 250,125,100,50 "},
    };
    for (const Case& c : cases) {
        Make(c.group, c.children);
        EXPECT_EQ(Places(), c.places) << c.group;
    }
}

TEST_F(LayoutTest, GroupsGrowWithTheirContent) {
    // The inner height is 50 + 60, plus 10 spacing and twice 5 padding, which makes 130. With the
    // plain child's 50 the outer group becomes 180 high.
    const std::string inner =
        R"("components": { "VerticalLayout": { "spacing": 10, "padding": 5 }, "SizeFitter": { "height": true } },
        "children": [ { "rect": { "size": [10, 50] } }, { "rect": { "size": [10, 60] } } ])";
    Make(R"("VerticalLayout": {}, "SizeFitter": { "width": true, "height": true })", {inner, Plain});
    // All of it in the same step, from the inside outwards.
    EXPECT_EQ(PlaceOf(*group), "0,0,100,180");
    EXPECT_EQ(Places(), "0,50,100,130 0,0,100,50 ");
}

TEST_F(LayoutTest, WritesOnlyWhatHasChanged) {
    Make(R"("HorizontalLayout": {})", {Plain, Plain});
    // The position is that of the centre, so the corner lands at 450,475. Moving a child doesn't
    // make the layout arrange again; the change of width below does, and that overwrites the moved
    // position too.
    group->Child(0)->SetPosition({500, 500}); // an animation moves it
    World::Step();
    EXPECT_EQ(Places(), "450,475,100,50 100,250,100,50 ");
    group->Child(0)->GetRect()->SetWidth(50);
    World::Step();
    EXPECT_EQ(Places(), "0,250,50,50 50,250,100,50 ");

    // While the layout is off, neither the move nor the loss of a child makes it write. Switching
    // it on again is enough to have the remaining child put in its place.
    group->GetComponent<Layout>()->SetEnabled(false);
    group->Child(1)->SetPosition({500, 500});
    group->Child(0)->Destroy();
    World::Step();
    EXPECT_EQ(Places(), "450,475,100,50 ");
    group->GetComponent<Layout>()->SetEnabled(true);
    World::Step();
    EXPECT_EQ(Places(), "0,250,100,50 ");
}

TEST_F(LayoutTest, CanBeAskedForAtOnce) {
    Make(R"("HorizontalLayout": {})", {Plain, Plain});
    group->Child(0)->GetRect()->SetWidth(50);
    // Arranges without a step of the world, for code that needs the new places at once.
    Canvas::UpdateAll();
    EXPECT_EQ(Places(), "0,250,50,50 50,250,100,50 ");

    canvas->GetComponent<Canvas>()->SetEnabled(false);
    group->Child(0)->GetRect()->SetWidth(70);
    World::Step(); // nobody sees it
    EXPECT_EQ(PlaceOf(*group->Child(1)), "50,250,100,50");
    // Works even under a disabled canvas, which the step before has passed over: the second child
    // stays at x 50 until here, then follows the first one's width of 70.
    Layout::Rebuild(*group);
    EXPECT_EQ(PlaceOf(*group->Child(1)), "70,250,100,50");
}

TEST_F(LayoutTest, FittersKeepTheShape) {
    // The first two modes keep one side of the child's own 100 x 50 and derive the other from the
    // ratio. The last two go by the parent's 400 x 300: the largest 2:1 shape inside it is 400 x
    // 200, the smallest that covers it 600 x 300.
    const std::pair<const char*, const char*> cases[] = {
        {"HeightFollows", "100,50"}, {"WidthFollows", "100,50"}, {"Inside", "400,200"}, {"Cover", "600,300"}};
    for (const auto& [mode, size] : cases) {
        Make("",
             {std::string(R"("components": { "AspectFitter": { "ratio": 2, "mode": ")") + mode + "\" } }"});
        EXPECT_TRUE(PlaceOf(*group->Child(0)).ends_with(size)) << mode << Places();
    }
}

TEST_F(LayoutTest, TheSafeAreaLeavesTheNotchFree) {
    // Given as shares of the screen: a tenth is cut off at the bottom and at the top. Of the
    // group's 300 that is 30 each, leaving 240, or 270 when the bottom is not kept free.
    Screen::SetSafeArea({0, 0.1f, 1, 0.8f});
    const std::string stretched =
        R"("rect": { "anchor": "stretch", "size": [0, 0] }, "components": { "SafeArea": )";
    Make("", {stretched + "{} }", stretched + R"({ "keepsBottom": false } })"});
    EXPECT_EQ(Places(), "0,30,400,240 0,0,400,270 ");
}

TEST_F(LayoutTest, TheTextsOfAListHaveTheSizeOfTheLongest) {
    const std::string row = R"("name": "Label", "components": {
        "Text": { "text": "Win levels", "minimumSize": 10, "maximumSize": 36, "wraps": false } })";
    Make(
        R"("VerticalLayout": { "setsWidth": true, "expandsWidth": true }, "SameTextSize": { "maximumSize": 36 })",
        {row, row});
    const auto size = [this](int i) {
        return group->Children()[size_t(i)]->GetComponent<Text>()->CurrentSize();
    };
    World::Step();
    EXPECT_EQ(size(0), 36);
    Text* second = group->Children()[1]->GetComponent<Text>();
    // Too long for 36 in a width of 400, so it shrinks, and the short text must shrink with it
    // although it would fit.
    second->SetText("Win levels to fill all of the steps");
    World::Step();
    const float smaller = size(1);
    EXPECT_LT(smaller, 36);
    EXPECT_GT(smaller, 10);
    EXPECT_EQ(size(0), smaller);
    // With the longer text gone, the other must grow back to the maximum; the common size is not
    // allowed to stick.
    second->Owner().Destroy();
    World::Step();
    EXPECT_EQ(size(0), 36);
}
