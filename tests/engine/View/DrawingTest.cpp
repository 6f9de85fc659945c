/*
 * Draws small scenes on a software surface of 108 by 192 pixels and compares single pixels. The
 * fixture places its camera so that world units equal screen units, ten to a pixel, and tints one
 * white sprite for its shapes. At() asks for a capture, steps the world once and reads the pixel,
 * so a call also moves time on by a frame. The scenes cover order, masks, slow pages, render
 * textures, soft edges, blur and the sides of a wide window.
 */
#include "engine/View/Drawing.h"

#include "engine/Graphics/Sprites.h"
#include "engine/Scene/World.h"
#include "engine/UI/BackdropBlur.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Image.h"
#include "engine/UI/Layout/GridLayout.h"
#include "engine/UI/Mask.h"
#include "engine/UI/RawImage.h"
#include "engine/UI/UnderFinger.h"
#include "engine/UI/Widgets/ScrollView.h"
#include "engine/View/Camera.h"
#include "engine/View/RenderTexture.h"
#include "engine/View/SpriteMask.h"
#include "engine/View/SpriteRenderer.h"
#include "tests/engine/ContentFields.h"

#include <future>
#include <gtest/gtest.h>
#include <thread>

using namespace Engine;

namespace {

constexpr Color Red(1, 0, 0), Green(0, 1, 0), Blue(0, 0, 1), White(1, 1, 1), Black(0, 0, 0);

// A small window in memory, and places in units of the screen.
class DrawingTest : public testing::Test {
protected:
    DrawingTest() {
        Drawing::Start({.width = 108, .height = 192, .surface = Window::Surface::Software});
        camera = SceneObject::Create("Camera")->AddComponent<Camera>();
        // Half the height: around a camera at {540, 960} the view covers 0 to 1080 across and 0 to
        // 1920 upwards.
        camera->SetSize(960);
        camera->Owner().SetPosition({540, 960, -10}); // so that the world lies as the screen does
        sprite.page = &white;
    }

    // As the player sees it.
    Color At(float x, float y) {
        // The callback runs within the step that follows, so `seen` is filled before it is read.
        Drawing::Window()->Capture([this](const Bitmap& image) { seen = image; });
        World::Step();
        // Bitmap rows count from the top, places from the bottom: y 500 is row 191 - 50 = 141. Red
        // lies in bits 16 to 23 of the pixel, green and blue below it.
        const uint32_t pixel = seen.At(int(x / 10), 191 - int(y / 10));
        return {float(pixel >> 16 & 255) / 255, float(pixel >> 8 & 255) / 255, float(pixel & 255) / 255};
    }

    SpriteRenderer& AddSprite(Vector2 place, Color color, SceneObject* parent = nullptr) {
        SpriteRenderer* renderer = SceneObject::Create("Sprite", parent)->AddComponent<SpriteRenderer>();
        renderer->SetSprite(&sprite);
        renderer->SetColor(color);
        renderer->Owner().SetPosition(place);
        return *renderer;
    }

    static Image& AddImage(SceneObject& parent, Rect rect, Color color) {
        SceneObject* object = SceneObject::Create("Image", &parent);
        object->MakeRect().SetAnchorMin({});
        // With both anchors at the parent's lower left corner, the offsets are plain units from
        // there.
        object->GetRect()->SetAnchorMax({});
        object->GetRect()->SetOffsets(rect.Min(), rect.Max());
        Image* image = object->AddComponent<Image>();
        image->SetColor(color);
        return *image;
    }

    Camera* camera;
    Bitmap seen;
    SpritePage white{[] { return std::optional(Bitmap(8, 8, 0xFFFFFFFF)); }};
    // The last number is pixels per unit: 8 / 0.04 = 200.
    Sprite sprite{"White", nullptr, {0, 0, 8, 8}, {}, {8, 8}, {}, 0.04f}; // 200 units wide
};

}

TEST_F(DrawingTest, DrawsTheWorldInOrderAndCanvasesAboveIt) {
    camera->SetBackground(Blue);
    AddSprite({500, 500}, Red).SetSortingOrder(1);
    SpriteRenderer& green = AddSprite({550, 500}, Green);
    // Red covers 400 to 600 and green 450 to 650, so both lie at 500, and green alone at 640.
    EXPECT_EQ(At(500, 500), Red);
    EXPECT_EQ(At(640, 500), Green);
    EXPECT_EQ(At(100, 100), Blue);
    green.SetSortingOrder(2);
    EXPECT_EQ(At(500, 500), Green);

    Canvas* canvas = SceneObject::Create("Canvas")->AddComponent<Canvas>();
    Image& image = AddImage(canvas->Owner(), {450, 450, 100, 100}, White);
    EXPECT_EQ(At(500, 500), White);
    canvas->SetKind(CanvasKind::Camera); // the same place, now among what the camera sees
    EXPECT_EQ(At(500, 500), White);
    green.SetSortingLayer("Menu");
    EXPECT_EQ(At(500, 500), Green);
    // This is the layer the camera's mask asks about, not the sorting layer: with bit 5 cleared,
    // the camera skips green.
    green.Owner().SetLayer(5);
    camera->SetLayerMask(~(1u << 5));
    EXPECT_EQ(At(500, 500), White);
    image.AddComponent<CanvasGroup>()->SetAlpha(0);
    EXPECT_EQ(At(500, 500), Red);
    canvas->SetEnabled(false);
    EXPECT_EQ(At(500, 500), Red);
}

TEST_F(DrawingTest, CellsThatAreOffOrOutOfSightTakeNothingElseWithThem) {
    Canvas* canvas = SceneObject::Create("Canvas")->AddComponent<Canvas>();
    Image& window = AddImage(canvas->Owner(), {0, 0, 100, 100}, Black);
    window.AddComponent<RectMask>();
    SceneObject& list = AddImage(window.Owner(), {0, 0, 100, 400}, Black).Owner();
    list.AddComponent<GridLayout>();
    // Four cells of 100 fill the list from the top, so the green one lies at 0 to 100, inside the
    // window, and the others are cut away. Each has a white part below its coloured one, so white
    // at the tested place would mean that the upper part is missing.
    for (const Color color : {Red, Red, Red, Green}) {
        SceneObject& cell = AddImage(list, {}, White).Owner();
        for (const Color part : {White, color}) AddImage(cell, {0, 0, 100, 100}, part);
    }
    // Comes after the list and lies outside the mask, to show that leaving out cells doesn't
    // disturb what is drawn next.
    AddImage(canvas->Owner(), {200, 0, 100, 100}, Blue);
    EXPECT_EQ(At(50, 50), Green);
    // Moves the list down by 300, to -300 to 100, so the first red cell takes the window.
    list.GetRect()->SetOffsets({0, -300}, {100, 100});
    EXPECT_EQ(At(50, 50), Red);
    EXPECT_EQ(At(250, 50), Blue);
    list.SetActive(false);
    EXPECT_EQ(At(50, 50), Black);
    EXPECT_EQ(At(250, 50), Blue);
}

TEST_F(DrawingTest, MasksCutWhatAsksForIt) {
    SceneObject* group = SceneObject::Create("Group");
    group->AddComponent<SortingGroup>();
    SceneObject* window = SceneObject::Create("Window", group);
    window->SetPosition({500, 500});
    SpriteMask* mask = window->AddComponent<SpriteMask>();
    mask->SetSize({100, 100});
    SpriteRenderer& inner = AddSprite({500, 500}, Red, group);
    // The mask covers 450 to 550 and the sprite 400 to 600: 580 is on the sprite but beside the
    // mask, 500 is in both.
    EXPECT_EQ(At(580, 500), Red);
    inner.SetMasking(MaskInteraction::VisibleInside);
    EXPECT_EQ(At(580, 500), Black);
    EXPECT_EQ(At(500, 500), Red);
    inner.SetMasking(MaskInteraction::VisibleOutside);
    EXPECT_EQ(At(580, 500), Red);
    EXPECT_EQ(At(500, 500), Black);
    // Only two of these touch the mask; what stands before, between and after them is whole all the same.
    for (const float x : {100.0f, 560.0f, 900.0f, 440.0f, 250.0f})
        AddSprite({x, 440}, Blue, group).SetMasking(MaskInteraction::VisibleOutside);
    // The sprites at 440 and 560 reach into the mask. These places lie beside it, and 500 below
    // lies in it.
    for (const float x : {10.0f, 100.0f, 250.0f, 430.0f, 630.0f, 900.0f}) EXPECT_EQ(At(x, 480), Blue) << x;
    EXPECT_EQ(At(500, 480), Black);
    // A mask of a group leaves those outside alone.
    AddSprite({500, 800}, Green);
    EXPECT_EQ(At(500, 800), Green);

    Canvas* canvas = SceneObject::Create("Canvas")->AddComponent<Canvas>();
    Image& frame = AddImage(canvas->Owner(), {0, 0, 200, 200}, Blue);
    frame.AddComponent<RectMask>();
    Image& cut = AddImage(frame.Owner(), {100, 100, 200, 200}, White);
    EXPECT_EQ(At(150, 150), White);
    // The image covers 100 to 300 but its frame ends at 200, so 250 shows the background until the
    // image is no longer maskable.
    EXPECT_EQ(At(250, 150), Black);
    cut.SetMaskable(false);
    EXPECT_EQ(At(250, 150), White);
}

TEST_F(DrawingTest, APlayerGoesOnSeeingTheLastPictureUntilTheNextOneIsWhole) {
    std::promise<void> isRead;
    // The loader blocks until set_value() while the test goes on stepping the world, so the page
    // has to load on another thread. A shared_future can be copied, and so can the lambda that
    // holds it.
    SpritePage page{[done = isRead.get_future().share()] {
        done.wait();
        return std::optional(Bitmap(8, 8, 0xFFFFFFFF));
    }};
    const Sprite slow{"Slow", &page, {0, 0, 8, 8}, {}, {8, 8}};
    Drawing::SetWatched(true);
    AddImage(SceneObject::Create("Ground")->AddComponent<Canvas>()->Owner(), {0, 0, 1080, 1920}, Blue);
    EXPECT_EQ(At(50, 50), Blue);
    SceneObject& canvas = SceneObject::Create("Canvas")->AddComponent<Canvas>()->Owner();
    // Red needs no slow page, yet it is held back together with green: until the new picture is
    // whole, the blue one stays, and a touch on red doesn't count.
    AddImage(canvas, {0, 0, 100, 100}, Red).SetTouchTarget(true);
    AddImage(canvas, {100, 0, 100, 100}, Green).SetSprite(&slow);
    World::Steps(30);
    EXPECT_EQ(At(50, 50), Blue);
    EXPECT_FALSE(Drawing::IsWhole());
    EXPECT_EQ(Drawing::Capture(), nullptr);
    EXPECT_FALSE(UnderFinger::WouldCount({50, 50})); // nobody has seen it
    isRead.set_value();
    // Loading takes real time, not steps, so this sleeps between looks and gives up after 500 of
    // them.
    for (int i = 0; i < 500 && At(50, 50) != Red; i++)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_EQ(At(50, 50), Red);
    EXPECT_EQ(At(150, 50), Green);
    EXPECT_TRUE(Drawing::IsWhole());
    World::Steps(15);
    EXPECT_TRUE(UnderFinger::WouldCount({50, 50}));
}

TEST_F(DrawingTest, ACameraMayDrawIntoATexture) {
    RenderTexture texture(64, 64);
    Camera* other = SceneObject::Create("Other")->AddComponent<Camera>();
    // Far from the main camera, which sees x 0 to 1080. This one sees 4900 to 5100, as its texture
    // is square, and the sprite begins at 5000.
    other->Owner().SetPosition({5000, 0, -10});
    other->SetSize(100);
    other->SetBackground(Green);
    other->SetTarget(&texture);
    AddSprite({5100, 0}, Red); // its right half
    Canvas* canvas = SceneObject::Create("Canvas")->AddComponent<Canvas>();
    SceneObject* object = SceneObject::Create("Raw", &canvas->Owner());
    object->MakeRect().SetSizeDelta({400, 400});
    object->AddComponent<RawImage>()->SetTexture(&texture);
    // The raw image is 400 wide around 540: 440 lies in its left half, 640 in its right, and 840
    // beside it.
    EXPECT_EQ(At(440, 960), Green);
    EXPECT_EQ(At(640, 960), Red);
    EXPECT_EQ(At(840, 960), Black);
}

// Without the fixture no Drawing::Start() runs here: there is no window, and Capture() still gives
// a picture as high as the screen.
TEST(DrawingWithoutAWindow, ChangesNothingElse) {
    SceneObject::Create("Canvas")->AddComponent<Canvas>();
    World::Step();
    EXPECT_EQ(Drawing::Window(), nullptr);
    EXPECT_EQ(Drawing::Capture()->Height(), 1920);
}

TEST_F(DrawingTest, AListFadesOutWhereItGoesOn) {
    Canvas* canvas = SceneObject::Create("Canvas")->AddComponent<Canvas>();
    SceneObject& list = AddImage(canvas->Owner(), {0, 0, 200, 400}, Black).Owner();
    list.AddComponent<RectMask>();
    ScrollView* view = list.AddComponent<ScrollView>();
    view->SetContent(&AddImage(list, {0, -400, 200, 800}, White).Owner());
    SetFields(*view, R"({ "softEdge": 100 })");
    World::Steps(2);
    for (const float above : {1.0f, 0.0f}) {
        view->SetNormalizedPosition({0, above});
        World::Step();
        // 50 units into a soft edge of 100, about half of the white is left. At the top (1) the
        // list goes on below, so the lower edge fades and the upper one is whole; at the bottom
        // (0) it is the other way round.
        EXPECT_NEAR(At(100, 50).r, above == 1 ? 0.5f : 1, 0.2f) << above;
        EXPECT_NEAR(At(100, 350).r, above == 1 ? 1 : 0.5f, 0.2f) << above;
        EXPECT_EQ(At(100, 200), White);
    }
}

TEST_F(DrawingTest, ABlurIsAsSoftOnACanvasThatIsSeenByACamera) {
    // At 9.6 the canvas is 100 times smaller in the world but just as large on the screen. A blur
    // measured in world units would differ between the two rounds.
    for (const float size : {960.0f, 9.6f}) {
        camera->SetSize(size);
        Canvas* canvas = SceneObject::Create("Canvas")->AddComponent<Canvas>();
        canvas->SetKind(CanvasKind::Camera);
        AddImage(canvas->Owner(), {0, 0, 540, 1920}, White);
        SceneObject& blur = AddImage(canvas->Owner(), {0, 0, 1080, 1920}, {0, 0, 0, 0}).Owner();
        blur.AddComponent<BackdropBlur>();
        EXPECT_GT(At(250, 960).r, 0.95f) << size;
        int soft = 0; // pixels; where they lie depends on the version of SDL
        // Counts samples between 0.05 and 0.95 around the edge at 540, where a hard edge would
        // give none.
        for (float x = 450; x < 650; x += 10) soft += std::abs(At(x, 960).r - 0.5f) < 0.45f;
        EXPECT_GE(soft, 3) << size;
        EXPECT_LT(At(800, 960).r, 0.05f) << size;
        canvas->Owner().Destroy();
    }
}

TEST_F(DrawingTest, AWideWindowShowsTheBackdropBesideTheGameAlsoUnderABlurAndAVeil) {
    Drawing::Stop();
    Drawing::Start({.width = 400, .height = 192, .surface = Window::Surface::Software});
    SpritePage page{[] { return std::optional(Bitmap(720, 960, 0xFF00FF00)); }};
    const Sprite backdrop{"Backdrop", &page, {0, 0, 720, 960}, {}, {720, 960}};
    SceneObject& canvas = SceneObject::Create("Canvas")->AddComponent<Canvas>()->Owner();
    AddImage(canvas, {0, 0, 1440, 1920}, White).SetSprite(&backdrop);
    AddImage(canvas, {0, 0, 200, 1920}, Red);
    // What a round adds stays for the next, so the veil lies over both the picture and the blur.
    // Its alpha of 0.5 halves the numbers: 255 to 128, and 174 to 87.
    for (const auto& [over, middle, side] :
         {std::tuple("", 255, 174), {"a blur", 255, 174}, {"a veil", 128, 87}}) {
        if (over == std::string("a blur"))
            AddImage(canvas, {1000, 0, 100, 100}, White).AddComponent<BackdropBlur>();
        if (over == std::string("a veil")) AddImage(canvas, {0, 0, 1440, 1920}, Black.WithAlpha(0.5f));
        Bitmap seen;
        Drawing::Window()->Capture([&](const Bitmap& image) { seen = image; });
        World::Step();
        // 1920 units on 192 pixels make the picture 144 pixels wide, centred at 128 to 272. Column
        // 135 lies in the red strip; 10 and 390 lie beside the game, where the green of the
        // backdrop shows darker.
        EXPECT_NEAR(seen.At(135, 96) >> 16 & 255, middle, 1) << over;
        for (const int x : {10, 390}) EXPECT_NEAR(seen.At(x, 96) >> 8 & 255, side, 10) << over;
    }
}
