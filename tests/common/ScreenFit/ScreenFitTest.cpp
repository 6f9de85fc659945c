/*
 * Checks how canvases, pictures, cameras and render textures adapt to the size of the screen, its
 * safe area and the keyboard. Each test sets a screen condition or builds a component from text,
 * lets steps pass where the component needs them, and compares the resulting sizes with worked
 * numbers. The cases within a test run one after the other on shared screen state, so their order
 * can matter.
 */
#include "common/ScreenFit/GeneratedRenderTexture.h"
#include "common/ScreenFit/MoveUIForKeyboard.h"
#include "common/ScreenFit/ScreenFitters.h"
#include "engine/Input/ScreenKeyboard.h"
#include "engine/UI/RawImage.h"
#include "engine/View/Camera.h"
#include "engine/View/RenderTexture.h"
#include "engine/View/Screen.h"
#include "tests/common/Widgets/WidgetFixture.h"

using namespace Common;
using ScreenFit = WidgetTest;

TEST_F(ScreenFit, AClampedCanvasStaysBetweenItsTwoSizes) {
    canvas->AddComponent<AutoClampCanvasScaler>();
    // Each pair is a screen and the sheet expected for it. The sheet keeps the screen's shape, as
    // 1156.8 / 2892 = 800 / 2000 = 0.4, and a wider screen gets a wider but lower sheet.
    const std::pair<Vector2, Vector2> cases[] = {{{800, 2000}, {1156.8f, 2892}},
                                                 {{1000, 2000}, {1334, 2668}},
                                                 {{1400, 2000}, {1624, 2320}},
                                                 {{2000, 2000}, {1740, 1740}}};
    for (const auto& [screen, sheet] : cases) {
        Screen::SetSize(screen);
        // The scaler takes up the new screen size during a step, so measuring before it would give
        // the sheet of the case before.
        Steps(1);
        EXPECT_LT(Distance(canvas->GetRect()->Size(), sheet), 1) << screen.x;
    }
}

TEST_F(ScreenFit, ASafeAreaMayKeepTheBottom) {
    // The fractions leave 5% free at the bottom and 10% at the top. Of a height of 1920 the area
    // gets 0.85, which is 1632; if the bottom is skipped it gets 0.9, which is 1728.
    Screen::SetSafeArea({0, 0.05f, 1, 0.85f});
    for (const auto& [skips, height] : {std::pair("false", 1632), std::pair("true", 1728)}) {
        Make<SafeAreaAdjuster>(
            R"({ "name": "Area", "rect": { "anchor": "stretch" }, "components": { "SafeAreaAdjuster": { "_skipBottomAdjustment": )" +
            std::string(skips) + " } } }");
        EXPECT_NEAR(made->GetRect()->Size().y, height, 1);
    }
}

TEST_F(ScreenFit, APictureGrowsToCoverButNeverShrinks) {
    // On a canvas 1920 high, a picture of 961 gets the scale 2, a little above 1920 / 961 = 1.998.
    // One of 3000 covers already and keeps the scale 1.
    for (const auto& [size, scale] : {std::pair("[961, 961]", 2), std::pair("[3000, 3000]", 1)}) {
        Make<ScaleUpToFillRect>(
            R"({ "name": "Back", "components": { "ScaleUpToFillRect": {} }, "rect": { "size": )" +
            std::string(size) + " } }");
        EXPECT_NEAR(made->LocalScale().x, scale, 0.001);
    }
}

TEST_F(ScreenFit, ACameraShowsItsWidth) {
    const auto& camera = Make<Camera>(R"({ "name": "Eye", "children": [{ "name": "Top" }],
        "components": { "Camera": {}, "AdjustCameraToScreen": { "_camera": ".", "_top": "Top", "_desiredWidth": 9 } } })");
    // On a screen of 9 to 16, a width of 9 means a height of 16. Size is half of that, and "Top"
    // is moved to the same 8, the upper edge of the view.
    EXPECT_FLOAT_EQ(camera.Size(), 8);
    EXPECT_FLOAT_EQ(Part("Top").LocalPosition().y, 8);
}

TEST_F(ScreenFit, AFieldIsLiftedOnlyWhileTheKeyboardWouldCoverIt) {
    Make<MoveUIForKeyboard>(
        R"({ "name": "Page", "rect": { "anchor": "stretch" }, "components": { "MoveUIForKeyboard": { "_rectToMove": ".", "_rectToCheck": "Field" } },
        "children": [{ "name": "Field", "rect": { "anchor": "bottom", "position": [0, 500], "size": [400, 100] } }] })");
    // The field stands near 500 above the bottom. A keyboard of 400 stays below it, while one of
    // 700 covers it and lifts the page by its full height, not just by the overlap. All cases use
    // the same page, so the last one shows it coming down again.
    for (const auto& [keyboard, lift] : {std::pair(400.0f, 0), std::pair(700.0f, 700), std::pair(0.0f, 0)}) {
        ScreenKeyboard::SetHeight(keyboard);
        Steps(3);
        EXPECT_NEAR(made->GetRect()->AnchoredPosition().y, lift, 1);
    }
}

TEST_F(ScreenFit, AMatchingCanvasIsFilledByItsSheet) {
    // The reference is 500 by 1000 and the larger of the two scales wins. For 800 by 2000 these
    // are 1.6 and 2, giving 400 by 1000; for 2000 by 2000 they are 4 and 2, giving 500 by 500.
    const std::pair<Vector2, Vector2> cases[] = {{{800, 2000}, {400, 1000}}, {{2000, 2000}, {500, 500}}};
    for (const auto& [screen, sheet] : cases) {
        Screen::SetSize(screen);
        // The sheet has its own Canvas, so it is made as a root and not through the fixture's
        // Make. The source is needed only for copying and is freed at the end of each round.
        const std::unique_ptr<SceneObject> source(ObjectLoader::ReadTemplate(
            R"({ "name": "Sheet", "components": { "Canvas": {}, "AutoMatchModeCanvasScaler": { "reference": [500, 1000] } } })",
            "test"));
        const SceneObject* copy = Instantiate(*source);
        Steps(1);
        EXPECT_LT(Distance(copy->GetRect()->Size(), sheet), 1) << screen.x;
    }
}

TEST_F(ScreenFit, PicturesToDrawIntoHaveTheScreensShape) {
    Screen::SetSize({2000, 4000});
    Make<ResizeRenderTexture>(
        R"({ "name": "Eye", "components": { "Camera": {}, "ResizeRenderTexture": { "_camera": "." } } })");
    EXPECT_EQ(made->GetComponent<Camera>()->Target()->Width(), 2000);

    // The component makes the picture that GameBackground hands out, so it must exist before the
    // next line asks for it.
    SceneObject::Create("Area")->AddComponent<GeneratedRenderTexture>();
    const RenderTexture* area = GeneratedRenderTexture::GameBackground();
    // The size is limited, but the shape is still the screen's: 1447 / 2894 = 2000 / 4000.
    EXPECT_EQ(std::pair(area->Width(), area->Height()), std::pair(1447, 2894)); // no finer than the art
    const auto& image = Make<RawImage>(
        R"({ "name": "Back", "rect": {}, "components": { "RawImage": { "enabled": false }, "SetRawImageAreaRenderTexture": {} } })");
    // The image starts disabled and is switched on once it has a texture to show.
    EXPECT_TRUE(image.IsEnabled());
    EXPECT_EQ(image.GetTexture(), area);
}
