/*
 * Builds small scenes and checks where a canvas lies, what it draws in which order, and what masks
 * and groups leave of an image. The fixture makes one canvas on a screen of 1080 by 1920, and
 * AddObject and Add hang rectangles below it, placed by their middle relative to the parent's.
 * After a change of screen, scaler or camera the tests call World::Step before they read the
 * layout; sibling order, masks and groups are read at once.
 */
#include "engine/UI/Canvas.h"

#include "engine/Assets/Assets.h"
#include "engine/Scene/World.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Image.h"
#include "engine/UI/Layout/CanvasScaler.h"
#include "engine/UI/Mask.h"
#include "engine/View/Camera.h"
#include "engine/View/Screen.h"
#include "tests/engine/ContentFields.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

SceneObject& AddObject(const char* name, SceneObject& parent, Rect rect) {
    SceneObject* object = SceneObject::Create(name, &parent);
    UIRect& own = object->MakeRect();
    own.SetSizeDelta(rect.Size());
    own.SetAnchoredPosition({rect.x, rect.y});
    return *object;
}

Image& Add(const char* name, SceneObject& parent, Rect rect = {0, 0, 100, 100}) {
    return *AddObject(name, parent, rect).AddComponent<Image>();
}

template <class List>
std::string Names(const List& list) {
    std::string names;
    for (const auto* item : list) names += (names.empty() ? "" : " ") + item->Name();
    return names;
}

class CanvasTest : public testing::Test {
protected:
    // Members are initialised in the order of their declaration, so canvas has to stay ahead of
    // root, which is read from it.
    CanvasTest() : canvas(*SceneObject::Create("Canvas")->AddComponent<Canvas>()), root(canvas.Owner()) {}
    Canvas& canvas;
    SceneObject& root;
};

}

TEST_F(CanvasTest, AnOverlayLiesOnTheScreen) {
    EXPECT_EQ(root.GetRect()->WorldRect(), Rect(0, 0, 1080, 1920));
    Image& image = Add("Image", root, {-540, -960, 100, 100}); // its middle in the lower left corner
    EXPECT_EQ(image.Owner().Position(), Vector3(0, 0, 0));
    Screen::SetSize({1440, 1920});
    World::Step();
    EXPECT_EQ(root.GetRect()->WorldRect(), Rect(0, 0, 1440, 1920));
    EXPECT_EQ(canvas.ScaleFactor(), 1);
    // A canvas for screens of half the size shows everything twice as large.
    CanvasScaler* scaler = root.AddComponent<CanvasScaler>();
    // 1440 / 720 and 1920 / 960 are both 2, so the result does not depend on which side the scaler
    // goes by.
    SetFields(*scaler, R"({ "reference": [720, 960] })");
    World::Step();
    EXPECT_EQ(canvas.ScaleFactor(), 2);
    EXPECT_EQ(root.GetRect()->Size(), Vector2(720, 960));
    EXPECT_EQ(root.GetRect()->WorldRect(), Rect(0, 0, 1440, 1920));
}

TEST_F(CanvasTest, ACameraCanvasFillsTheView) {
    Camera* camera = SceneObject::Create("Camera")->AddComponent<Camera>();
    camera->SetSize(9.6f);
    canvas.SetKind(CanvasKind::Camera);
    camera->Owner().SetPosition({3, 4, -10});
    World::Step();
    const Rect rect = root.GetRect()->WorldRect(), view = camera->WorldView();
    EXPECT_NEAR(rect.x, view.x, 1e-4);
    EXPECT_NEAR(rect.Top(), view.Top(), 1e-4);
    EXPECT_FLOAT_EQ(root.Position().z, 90);
    EXPECT_EQ(root.GetRect()->Size(), Vector2(1080, 1920)); // local units are those of the screen
    // 540 + 100 and 960 + 200: the camera's place at 3, 4 must not show on the screen, as the
    // canvas moves with it.
    const Vector3 screen = camera->WorldToScreen(Add("Image", root, {100, 200, 10, 10}).Owner().Position());
    EXPECT_NEAR(screen.x, 640, 0.01);
    EXPECT_NEAR(screen.y, 1160, 0.01);
    // Without a camera it is on the screen.
    camera->Owner().Destroy();
    World::Step();
    EXPECT_EQ(root.GetRect()->WorldRect(), Rect(0, 0, 1080, 1920));
}

TEST_F(CanvasTest, KnowsItsGraphicsInOrder) {
    Image& back = Add("Back", root);
    Add("Inner", back.Owner());
    Image& front = Add("Front", root);
    EXPECT_EQ(Names(canvas.Graphics()), "Back Inner Front");
    front.Owner().SetAsFirstSibling();
    EXPECT_EQ(Names(canvas.Graphics()), "Front Back Inner");
    // Disabling the image hides that image alone; its child stays in the list.
    back.SetEnabled(false);
    EXPECT_EQ(Names(canvas.Graphics()), "Front Inner");

    // A canvas inside is drawn where it stands, until it sorts for itself.
    Canvas* nested = back.AddComponent<Canvas>();
    EXPECT_EQ(Names(canvas.Graphics()), "Front Inner");
    nested->SetOverridesSorting(true);
    nested->SetSortingOrder(-1);
    // Inner now belongs to the nested canvas, which sits on Back and is therefore listed by that
    // name below.
    EXPECT_EQ(Names(canvas.Graphics()), "Front");
    EXPECT_EQ(Names(nested->Graphics()), "Inner");
    EXPECT_EQ(Names(Canvas::InDrawOrder()), "Back Canvas");
    nested->SetSortingOrder(5000);
    EXPECT_EQ(Names(Canvas::InDrawOrder()), "Canvas Back");
    // The nested canvas goes with the outer one, although it sorts for itself.
    canvas.SetEnabled(false);
    EXPECT_EQ(Names(Canvas::InDrawOrder()), "");
    front.Owner().Destroy();
    EXPECT_EQ(Names(canvas.Graphics()), "");
}

TEST_F(CanvasTest, PlacesAreFoundInsideTheMasks) {
    SceneObject& list = AddObject("List", root, {0, 0, 200, 200});
    RectMask* mask = list.AddComponent<RectMask>();
    Image& row = Add("Row", list, {0, 100, 200, 100}); // its upper half is cut away
    // Offsets count from the middle of the screen. The mask reaches from -100 to 100 in height and
    // the row from 50 to 150, which leaves 50 to 100 to hit.
    const auto at = [&](float x, float y) { return row.Contains({540 + x, 960 + y}); };
    EXPECT_TRUE(at(0, 90));
    EXPECT_FALSE(at(0, 110));
    EXPECT_FALSE(at(0, 40));
    row.SetMaskable(false);
    EXPECT_TRUE(at(0, 110));
    row.SetMaskable(true);
    EXPECT_TRUE(row.IsInView());
    // The row now spans 110 to 210, wholly above the mask's edge at 100.
    row.Owner().GetRect()->SetAnchoredPosition({0, 160});
    EXPECT_FALSE(row.IsInView());
    mask->SetEnabled(false);
    EXPECT_TRUE(row.IsInView());
    // Turned by 90 degrees, the row is 100 wide and 200 high around (0, 160): it covers -50 to 50
    // across and 60 to 260 upwards.
    row.Owner().SetLocalEulerAngles({0, 0, 90});
    EXPECT_FALSE(at(90, 160));
    EXPECT_TRUE(at(0, 250));
}

TEST_F(CanvasTest, GroupsMultiplyUntilOneIgnoresTheOuter) {
    CanvasGroup* outer = root.AddComponent<CanvasGroup>();
    outer->SetAlpha(0.5f);
    Image& image = Add("Image", root);
    image.SetAlpha(0.5f);
    EXPECT_EQ(image.VisibleAlpha(), 0.25f);
    CanvasGroup* inner = image.AddComponent<CanvasGroup>();
    outer->SetInteractable(false);
    EXPECT_FALSE(CanvasGroup::IsInteractable(image.Owner()));
    // Cutting the image off from the outer group lifts both its lock and its 0.5, so only the
    // image's own alpha is left.
    SetFields(*inner, R"({ "ignoresOuterGroups": true })");
    EXPECT_TRUE(CanvasGroup::IsInteractable(image.Owner()));
    EXPECT_EQ(image.VisibleAlpha(), 0.5f);
}

TEST(Image, NamesAMissingPicture) {
    Assets::AddFile(
        "templates/Wrong.json",
        "{ \"name\": \"Wrong\",\n \"components\": { \"Image\": { \"sprite\": \"UI/Nothing\" } } }");
    Assets::AddFile("templates/Right.json",
                    R"({ "rect": {}, "components": { "Image": { "sprite": "UI/Coin" } } })");
    EXPECT_ANY_THROW(Assets::RequireTemplate("Wrong"));
    try {
        Assets::RequireTemplate("Wrong");
    } catch (const std::exception& error) {
        EXPECT_NE(std::string(error.what()).find("templates/Wrong.json:2: Wrong"), std::string::npos)
            << error.what();
        EXPECT_NE(std::string(error.what()).find("UI/Nothing"), std::string::npos) << error.what();
    }
    Image* image = Instantiate(*Assets::Template<Image>("Right"));
    EXPECT_GT(image->NativeSize().x, 50); // pictures have their size without a window
}
