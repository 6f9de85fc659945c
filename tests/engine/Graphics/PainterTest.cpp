/*
 * Draws small test pictures into a window in memory and compares single pixels with exact colours.
 * The fixture paints a page in code and cuts sprites from it; Draw runs one whole frame around a
 * test's drawing calls and returns the finished picture, from which At and Quarters read samples.
 * Places are given in units with y up, while bitmaps count their rows from the top, so the helpers
 * turn y round. Together the tests cover loading, placing, slicing, filling, blending, masks,
 * targets and the loss of the device.
 */
#include "engine/Graphics/Painter.h"

#include "engine/Graphics/Sprites.h"
#include "engine/Graphics/Window.h"

#include <SDL2/SDL_events.h>
#include <gtest/gtest.h>

using namespace Engine;

namespace {

// Pixels are alpha, red, green, blue from the highest byte down. With full alpha, results can be
// compared as plain numbers.
constexpr uint32_t Red = 0xFFFF0000, Green = 0xFF00FF00, Blue = 0xFF0000FF, White = 0xFFFFFFFF,
                   Black = 0xFF000000;

// A window in memory of 108 x 192 pixels, seen as that many units, and a page of test pictures.
class PainterTest : public testing::Test {
protected:
    PainterTest()
        : window(Window::Open({.width = 108, .height = 192, .surface = Window::Surface::Software})),
          painter(window->Renderer()) {
        // "Quarters": red, green above; blue, white below; 4 x 4 pixels each. Then a trimmed red square.
        page = Bitmap(64, 64);
        for (int y = 0; y < 8; y++) {
            for (int x = 0; x < 8; x++)
                page.At(x, y) = y < 4 ? (x < 4 ? Red : Green) : (x < 4 ? Blue : White);
        }
        for (int y = 0; y < 8; y++) {
            for (int x = 16; x < 24; x++) page.At(x, y) = Red;
        }
        // The page is read when it is first needed, not here, so a test may still change its
        // pixels before it draws, as EmptyPlacesChangeNothingInAnyMode does.
        SpritePage* place = sprites.AddPage([this] { return std::optional(page); });
        // Borders of 4 on each side of an 8 x 8 picture leave no middle: each quarter is exactly
        // one corner when it is sliced.
        quarters = sprites.Add({"Quarters", place, {0, 0, 8, 8}, {}, {8, 8}, {4, 4, 4, 4}});
        // The packed piece is 8 x 8, but the whole picture is 16 x 16 and the piece sits 8 from
        // its left and 0 from its bottom.
        trimmed = sprites.Add({"Trimmed", place, {16, 0, 8, 8}, {8, 0}, {16, 16}});
        // Cut from a part of the page that was never painted, so it is wholly transparent.
        faint = sprites.Add({"Faint", place, {40, 40, 8, 8}, {}, {8, 8}});
    }

    // Runs one frame, in which a unit is a pixel. Flush has to come before Capture, or pictures
    // still waiting in the painter would be missing from the frame.
    Bitmap Draw(const std::function<void()>& draw) {
        Bitmap image;
        window->BeginFrame();
        painter.Begin({{0, 0, 108, 192}, {0, 0, 108, 192}});
        draw();
        painter.Flush();
        window->Capture([&](const Bitmap& frame) { image = frame; });
        window->Present();
        return image;
    }
    // The place counts in units, y up.
    static uint32_t At(const Bitmap& image, int x, int y) { return image.At(x, 191 - y); }

    // Members are built in this order and destroyed in reverse, so the window comes before the
    // painter that works with its renderer, and outlives it.
    std::unique_ptr<Window> window;
    Bitmap page;
    Sprites sprites;
    Painter painter;
    const Sprite *quarters, *trimmed, *faint;
};

// The four quarters of a picture that covers 20 to 60: lower left, upper left, upper right, lower right.
std::array<uint32_t, 4> Quarters(const Bitmap& image) {
    // Each sample is the middle of a quarter 20 wide, so blending at the edges does not reach it.
    return {image.At(30, 191 - 30), image.At(30, 191 - 50), image.At(50, 191 - 50), image.At(50, 191 - 30)};
}

}

TEST_F(PainterTest, WithoutLoadingTimeNewPicturesWaitAndThoseThatWereSeenStay) {
    // Draws once with the given time for loading, where nullopt sets no limit, and returns a pixel
    // from the red quarter.
    const auto draw = [&](std::optional<LoadingTime::Duration> time, const Paint& paint) {
        painter.Loading() = {time, time.value_or(LoadingTime::Duration())};
        return At(Draw([&] { painter.Draw(*quarters, {20, 20, 40, 40}, {}, paint); }), 30, 50);
    };
    const LoadingTime::Duration none{}, plenty = std::chrono::hours(1);
    // Without time the page is not loaded and its place stays black. Once it has been loaded, it
    // is drawn even when there is no time.
    EXPECT_EQ(draw(none, {}), Black);
    EXPECT_EQ(draw(plenty, {}), Red);
    EXPECT_EQ(draw(none, {}), Red);

    // The grey version has to be made first; until there is time for that, the coloured one is
    // shown in its place.
    EXPECT_EQ(draw(none, {.grey = 1}), Red);
    const uint32_t grey = draw(std::nullopt, {.grey = 1});
    // Red weighs 0.299 in grey, and 0.299 * 255 = 76 = 0x4C.
    EXPECT_EQ(grey, 0xFF4C4C4C);
    EXPECT_EQ(draw(none, {.grey = 1}), grey);
}

TEST_F(PainterTest, PicturesStandUprightAndFlipRoundTheirMiddle) {
    const Rect rect(20, 20, 40, 40);
    const std::pair<Paint, std::array<uint32_t, 4>> cases[] = {
        {{}, {Blue, Red, Green, White}},
        {{.flipX = true}, {White, Green, Red, Blue}},
        {{.flipY = true}, {Red, Blue, White, Green}},
        {{.color = {1, 0, 0}}, {Black, Red, Black, Red}},
    };
    for (const auto& [paint, expected] : cases) {
        EXPECT_EQ(Quarters(Draw([&] { painter.Draw(*quarters, rect, {}, paint); })), expected);
    }
    // A quarter turn counterclockwise round the point 40, 40: the red upper left goes to the lower
    // left, the green upper right to the upper left.
    const Matrix turned = Matrix::Make({40, 40}, Quaternion::FromEuler({0, 0, 90}), {1, 1, 1});
    EXPECT_EQ(Quarters(Draw([&] { painter.Draw(*quarters, {-20, -20, 40, 40}, turned); })),
              (std::array{Red, Green, White, Blue}));
}

TEST_F(PainterTest, ThePackersCutLeavesAPictureInItsPlace) {
    // The red part is the lower right quarter of the whole picture.
    const Rect rect(20, 20, 40, 40);
    EXPECT_EQ(Quarters(Draw([&] { painter.Draw(*trimmed, rect, {}); })),
              (std::array{Black, Black, Black, Red}));
    // The flip goes round the middle of the whole 16 x 16, not of the packed piece, so the red
    // moves to the lower left.
    EXPECT_EQ(Quarters(Draw([&] { painter.Draw(*trimmed, rect, {}, {.flipX = true}); })),
              (std::array{Red, Black, Black, Black}));
    EXPECT_EQ(Quarters(Draw([&] { painter.DrawSliced(*trimmed, rect, {}); })),
              (std::array{Black, Black, Black, Red}));
}

TEST_F(PainterTest, BordersKeepTheirSizeUnlessTheyDoNotFit) {
    // The corners stay 4 wide, from 10 to 14 and from 86 to 90, and only what lies between is
    // stretched.
    const Bitmap wide = Draw([&] { painter.DrawSliced(*quarters, {10, 10, 80, 8}, {}); });
    EXPECT_EQ(At(wide, 12, 12), Blue);
    EXPECT_EQ(At(wide, 87, 16), Green);
    // Two borders of 4 do not fit into a width of 4, so they shrink to 2 each: blue from 10 to 12,
    // white from 12 to 14.
    const Bitmap narrow = Draw([&] { painter.DrawSliced(*quarters, {10, 10, 4, 40}, {}); });
    EXPECT_EQ(At(narrow, 10, 11), Blue);
    EXPECT_EQ(At(narrow, 13, 11), White);
    EXPECT_EQ(At(narrow, 14, 11), Black);
}

TEST_F(PainterTest, NeighboursMeetBetweenPixelsToo) {
    const Bitmap image = Draw([&] {
        // With a width of 7.3 the seams fall inside pixels; a gap at one of them would let the
        // black ground through.
        for (int i = 0; i < 10; i++) painter.Draw(*quarters, {10 + 7.3f * float(i), 10.4f, 7.3f, 9.3f}, {});
    });
    for (int x = 10; x < 83; x++) EXPECT_NE(At(image, x, 12), Black) << x;
}

TEST_F(PainterTest, TilesRepeatAndTheLastIsCut) {
    Sprite plain = *quarters;
    // Without a border the whole 8 x 8 is the tile. A width of 20 takes two and a half, so the
    // third, from 16 to 20, shows only its blue left half.
    plain.border = {};
    const Bitmap image = Draw([&] { painter.DrawTiled(plain, {0, 0, 20, 8}, {}); });
    for (const int x : {1, 9, 17}) EXPECT_EQ(At(image, x, 1), Blue) << x;
    EXPECT_EQ(At(image, 13, 1), White);
    EXPECT_EQ(At(image, 21, 1), Black);
}

TEST_F(PainterTest, FillsShowTheirPart) {
    using Method = Fill::Method;
    const Rect rect(20, 20, 40, 40);
    // The third value turns the radial fill clockwise if true: a quarter from the top then shows
    // the upper right, otherwise the upper left.
    const std::pair<Fill, std::array<uint32_t, 4>> cases[] = {
        {{Method::Horizontal, Side::Left, true, 0.5f}, {Blue, Red, Black, Black}},
        {{Method::Horizontal, Side::Right, true, 0.5f}, {Black, Black, Green, White}},
        {{Method::Vertical, Side::Bottom, true, 0.5f}, {Blue, Black, Black, White}},
        {{Method::Vertical, Side::Top, true, 0.5f}, {Black, Red, Green, Black}},
        {{Method::Radial, Side::Top, true, 0.25f}, {Black, Black, Green, Black}},
        {{Method::Radial, Side::Top, false, 0.25f}, {Black, Red, Black, Black}},
        {{Method::Radial, Side::Bottom, true, 0.75f}, {Blue, Red, Green, Black}},
        {{Method::Radial, Side::Top, true, 1}, {Blue, Red, Green, White}},
        {{Method::Radial, Side::Top, true, 0}, {Black, Black, Black, Black}},
    };
    for (const auto& [fill, expected] : cases) {
        EXPECT_EQ(Quarters(Draw([&] { painter.DrawFilled(*quarters, rect, {}, fill); })), expected)
            << int(fill.method) << " " << int(fill.start) << " " << fill.amount;
    }
    // Of a picture that was cut, the fill still counts the whole.
    const Fill half{Method::Radial, Side::Top, true, 0.5f};
    // Half a turn from the top covers the right half of the whole picture, and the red piece lies
    // completely inside it.
    EXPECT_EQ(Quarters(Draw([&] { painter.DrawFilled(*trimmed, rect, {}, half); })),
              (std::array{Black, Black, Black, Red}));
}

TEST_F(PainterTest, ALargeTurnedPictureIsWhole) {
    Bitmap flag(2048, 2048, Red);
    // Rows run from the top, so this makes the upper half blue.
    std::fill(flag.pixels.begin(), flag.pixels.begin() + 1024 * 2048, Blue);
    const Sprite* large = sprites.Add(
        {"Flag", sprites.AddPage([&] { return std::optional(flag); }), {0, 0, 2048, 2048}, {}, {2048, 2048}});
    const Bitmap image = Draw([&] {
        painter.Draw(*large, {-1024, -1024, 2048, 2048},
                     Matrix::Make({54, 96, 0}, Quaternion::FromEuler({0, 0, 45}), {1, 1, 1}));
    });
    for (int x = 0; x < 108; x++) {
        for (int y = 0; y < 192; y++) {
            // Turned by 45 degrees round 54, 96, the border between the colours becomes the
            // diagonal on which side is 0, with blue above it. A band of 4 to each side is left
            // out, as colours mix there.
            const int side = y - 96 - (x - 54); // of the line between both
            if (std::abs(side) > 4) ASSERT_EQ(At(image, x, y), side > 0 ? Blue : Red) << x << ", " << y;
        }
    }
}

TEST_F(PainterTest, ColoursAreTakenAwayOrTurned) {
    const Rect rect(20, 20, 40, 40);
    const auto grey = Quarters(Draw([&] { painter.Draw(*quarters, rect, {}, {.grey = 1}); }));
    // Blue weighs 0.114 and green 0.587, which gives 29 = 0x1D and 150 = 0x96; white stays as it
    // is.
    EXPECT_EQ(grey, (std::array{0xFF1D1D1Du, 0xFF4C4C4Cu, 0xFF969696u, White}));
    // A third of the colour circle: blue becomes red, red green and green blue. White has no hue
    // to turn.
    const auto turned = Quarters(Draw([&] { painter.Draw(*quarters, rect, {}, {.hue = 120}); }));
    EXPECT_EQ(turned, (std::array{Red, Green, Blue, White}));
}

TEST_F(PainterTest, GradientsStayWhereTheyAreWhenThePictureFlips) {
    const Gradient gradient = Gradient::Horizontal({0, 0, 0}, {1, 1, 1});
    Sprite white = *quarters;
    // Only the white quarter is used, so that what is seen is the gradient alone: dark at the left
    // in both turns, although the picture is flipped in the second.
    white.source = {4, 4, 4, 4};
    white.size = {4, 4};
    for (const bool flip : {false, true}) {
        const Bitmap image =
            Draw([&] { painter.Draw(white, {0, 0, 100, 20}, {}, {.flipX = flip, .gradient = &gradient}); });
        EXPECT_LT(At(image, 10, 10) & 255, 60u);
        EXPECT_GT(At(image, 90, 10) & 255, 190u);
    }
}

TEST_F(PainterTest, EmptyPlacesChangeNothingInAnyMode) {
    // Their pixels are empty but not black, as in every packed page.
    for (uint32_t& pixel : page.pixels) {
        // Additive would add this colour and Multiply would tint with it if they did not take the
        // alpha of 0 into account.
        if (pixel >> 24 == 0) pixel = 0x00FFCC88;
    }
    for (const Blend blend : {Blend::Alpha, Blend::Additive, Blend::Multiply}) {
        const Bitmap image = Draw([&] {
            painter.FillRect({0, 0, 100, 100}, {}, {.color = {0, 0, 1}});
            painter.Draw(*faint, {20, 20, 40, 40}, {}, {.blend = blend});
        });
        EXPECT_EQ(At(image, 40, 40), Blue) << int(blend);
    }
}

TEST_F(PainterTest, NeighboursOfOnePageAreDrawnTogetherAndKeepTheirOrder) {
    const Bitmap image = Draw([&] {
        for (int i = 0; i < 100; i++) painter.Draw(*quarters, {20, 20, 40, 40}, {});
        painter.Draw(*quarters, {20, 20, 40, 40}, {}, {.color = {0, 0, 0}});
        // The count is read after Flush has handed the collected pictures to the renderer: 101
        // pictures, the tinted one included, in a single draw.
        painter.Flush();
        EXPECT_EQ(window->Renderer().Draws(), 1);
    });
    EXPECT_EQ(At(image, 30, 30), Black);
}

TEST_F(PainterTest, OnlyAnOpaqueGroundOverEverythingHidesWhatCameBefore) {
    // Draws a picture, a black ground and then a white square, and returns what is seen where the
    // picture was. The square comes after the ground, so it has to show in each case.
    const auto under = [&](Rect ground, float alpha) {
        const Bitmap image = Draw([&] {
            painter.Draw(*quarters, {20, 20, 40, 40}, {});
            painter.FillRect(ground, {}, {.color = {0, 0, 0, alpha}});
            painter.FillRect({0, 150, 10, 10}, {});
        });
        EXPECT_EQ(At(image, 5, 155), White);
        return At(image, 30, 30);
    };
    EXPECT_EQ(under({0, 0, 108, 192}, 1), Black);
    EXPECT_NE(under({0, 0, 108, 192}, 0.5f), Black);
    // This ground begins at 40 and leaves the sample at 30 uncovered, so the picture has to be
    // there still.
    EXPECT_EQ(under({0, 40, 108, 192}, 1), Blue);
}

TEST_F(PainterTest, MasksNestAndEnd) {
    const Bitmap image = Draw([&] {
        // Only the overlap of both masks lets drawing through: 40 to 60 across and 20 to 60 up.
        painter.PushMask({20, 20, 40, 40}, {});
        painter.PushMask({40, 0, 60, 100}, {}, 10);
        painter.FillRect({0, 0, 108, 192}, {}, {.color = {1, 0, 0}});
        painter.PopMask();
        painter.PopMask();
        painter.FillRect({0, 150, 10, 10}, {});
    });
    EXPECT_EQ(At(image, 50, 50), Red);
    EXPECT_EQ(At(image, 30, 50), Black); // outside the inner one
    EXPECT_EQ(At(image, 70, 50), Black); // outside the outer one
    EXPECT_EQ(At(image, 5, 155), White);
}

TEST_F(PainterTest, WhatALargeMaskShowsIsWhole) {
    // This rectangle hides the fixture's bitmap of the same name. It is ten times the window's
    // size, so the border at 540 falls on 54 when the target is shown.
    const Rect page(0, 0, 1080, 1920);
    const std::unique_ptr<Texture> target = window->Renderer().CreateTarget(1080, 1920);
    const Bitmap image = Draw([&] {
        painter.PushTarget(*target, page);
        painter.PushMask(page, {}, 10);
        painter.FillRect({0, 0, 540, 1920}, {}, {.color = {1, 0, 0}});
        painter.FillRect({540, 0, 540, 1920}, {}, {.color = {0, 0, 1}});
        painter.PopMask();
        painter.PopTarget();
        painter.DrawTexture(*target, {0, 0, 108, 192}, {});
    });
    for (int y = 10; y < 190; y += 10) {
        for (int x = 4; x < 108; x += 10) ASSERT_EQ(At(image, x, y), x < 54 ? Red : Blue) << x << ", " << y;
    }
}

TEST_F(PainterTest, AMaskCutsByItsPicturesAlphaAndKeepsColours) {
    const Bitmap image = Draw([&] {
        painter.PushMask(*trimmed, {20, 20, 40, 40}, {});
        painter.FillRect({0, 0, 108, 192}, {}, {.color = {0, 1, 0, 0.5f}});
        painter.PopMask();
    });
    EXPECT_EQ(At(image, 30, 50), Black);
    // The mask's picture is red, but only its alpha counts: green at half strength arrives as
    // about 128 and not as 0.
    EXPECT_NEAR(int(At(image, 50, 30) >> 8 & 255), 128, 2);
}

TEST_F(PainterTest, WhatIsDrawnIntoATextureLooksTheSameFromThere) {
    const std::unique_ptr<Texture> target = window->Renderer().CreateTarget(40, 40);
    const Bitmap image = Draw([&] {
        painter.PushTarget(*target, {0, 0, 40, 40});
        painter.Draw(*quarters, {0, 0, 40, 40}, {}, {.color = {1, 1, 1, 0.5f}});
        painter.PopTarget();
        painter.DrawTexture(*target, {20, 20, 40, 40}, {});
        // The same picture straight into the window, 100 higher, to compare with. If the alpha
        // were applied twice on the way through the target, the lower one would be darker.
        painter.Draw(*quarters, {20, 120, 40, 40}, {}, {.color = {1, 1, 1, 0.5f}});
    });
    for (const Vector2Int place : {Vector2Int(30, 30), Vector2Int(50, 50), Vector2Int(50, 30)}) {
        for (const int shift : {0, 8, 16}) {
            EXPECT_NEAR(int(At(image, place.x, place.y) >> shift & 255),
                        int(At(image, place.x, place.y + 100) >> shift & 255), 2);
        }
    }
}

TEST_F(PainterTest, ABlurredTextureKeepsItsPlaceAndItsLight) {
    const std::unique_ptr<Texture> target = window->Renderer().CreateTarget(64, 64);
    const Bitmap image = Draw([&] {
        painter.PushTarget(*target, {0, 0, 64, 64});
        painter.FillRect({0, 0, 64, 64}, {}, {.color = {0, 0, 0}});
        painter.FillRect({0, 0, 32, 64}, {}, {.color = {1, 0, 0}});
        // Blurs what the target holds so far, so it has to come after the fills and before
        // PopTarget.
        painter.BlurTarget(6);
        painter.PopTarget();
        painter.DrawTexture(*target, {0, 0, 64, 64}, {});
    });
    // Only 4 from the edge of the texture: if the blur took in emptiness from outside, the red
    // would be weaker here.
    EXPECT_GT(At(image, 4, 30) >> 16 & 255, 240u);
    EXPECT_LT(At(image, 60, 30) >> 16 & 255, 15u);
}

TEST_F(PainterTest, LightPassesOverThePictureOnly) {
    // Only the light is drawn and not the picture, so what it does not reach stays black, and so
    // do the empty parts of the picture.
    const auto shine = [&](float progress) {
        return Quarters(
            Draw([&] { painter.DrawShine(*trimmed, {20, 20, 40, 40}, {}, progress, 2, {1, 1, 1, 1}); }));
    };
    EXPECT_EQ(shine(0), (std::array{Black, Black, Black, Black}));
    const auto lit = shine(0.5f);
    EXPECT_GT(lit[3] & 255, 100u);
    EXPECT_EQ(lit[0], Black);
}

TEST_F(PainterTest, ALostDeviceIsFilledAgain) {
    // A picture from a page, a grey version and a round shape, as each needs something on the
    // device that is lost with it.
    const auto draw = [&] {
        painter.Draw(*quarters, {20, 20, 40, 40}, {});
        painter.Draw(*quarters, {20, 120, 40, 40}, {}, {.grey = 1});
        painter.FillRound({70, 20, 30, 30}, 10, {});
    };
    const std::unique_ptr<Texture> target = window->Renderer().CreateTarget(8, 8);
    const Bitmap before = Draw(draw);
    // SDL sends this event when the device was reset and textures have to be created again. Pushed
    // here, it is waiting when the next frame is drawn.
    SDL_Event event{.type = SDL_RENDER_DEVICE_RESET};
    SDL_PushEvent(&event);
    EXPECT_EQ(Draw(draw).pixels, before.pixels);
    // The target counts the loss, so that its owner can tell that it has to be drawn anew.
    EXPECT_EQ(target->Losses(), 1);
}

TEST_F(PainterTest, AMissingPageDrawsNothing) {
    // A reader that returns nothing stands for a page that could not be read. The plain, the grey
    // and the shadow drawing all have to get by without its pixels.
    SpritePage* missing = sprites.AddPage([]() -> std::optional<Bitmap> { return {}; });
    const Sprite* sprite = sprites.Add({"Missing", missing, {0, 0, 8, 8}, {}, {8, 8}});
    const Bitmap image = Draw([&] {
        painter.Draw(*sprite, {0, 0, 40, 40}, {});
        painter.Draw(*sprite, {0, 0, 40, 40}, {}, {.grey = 1});
        painter.DrawShadow(*sprite, {0, 0, 40, 40}, 4, {}, {1, 1, 1});
    });
    EXPECT_EQ(At(image, 20, 20), Black);
}
