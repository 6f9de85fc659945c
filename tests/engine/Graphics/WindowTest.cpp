/*
 * Checks how a window's pixels are mapped to a screen 1920 units high, and what opening and
 * closing a window leave behind. Window::Fit does the mapping from a size alone, without a window;
 * the other tests open real ones.
 */
#include "engine/Graphics/Window.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

using namespace Engine;

// The width in units follows the window's shape, held between 1080 and 1440. At 1920x960 a unit is
// half a pixel, so 1440 units take 720 pixels and the remaining 1200 become two bars of 600.
TEST(Window, TheScreenKeepsItsHeightAndFitsEveryWindow) {
    const struct {
        Vector2 window;
        float width; // of the screen
        Rect pixels;
    } cases[] = {
        {{540, 960}, 1080, {0, 0, 540, 960}},
        {{720, 960}, 1440, {0, 0, 720, 960}},    // a tablet sees more at the sides
        {{1920, 960}, 1440, {600, 0, 720, 960}}, // black at the sides
        {{540, 1200}, 1080, {0, 120, 540, 960}}, // black above and below
        {{431, 768}, 1080, {0, 0, 431, 768}},    // too little is left for a bar
    };
    for (const auto& [window, width, pixels] : cases) {
        const View view = Window::Fit(window);
        EXPECT_EQ(view.units, Rect(0, 0, width, 1920)) << window.x;
        EXPECT_EQ(view.pixels, pixels) << window.x;
    }
    EXPECT_EQ(Window::Fit({0, 0}).units.height, 1920); // a minimised window
}

TEST(Window, TouchesCountInUnitsFromBelow) {
    const auto window = Window::Open({.width = 540, .height = 1200, .surface = Window::Surface::Software});
    ASSERT_TRUE(window);
    // Pixels count from above: the picture ends at 120 + 960 = 1080, which is unit 0.
    EXPECT_EQ(window->ToScreen({0, 1080}), Vector2(0, 0));
    EXPECT_EQ(window->ToScreen({540, 120}), Vector2(1080, 1920));
    EXPECT_LT(window->ToScreen({100, 1190}).y, 0); // on the black bar
}

TEST(Window, ATextureMayOutliveItsWindow) {
    auto window = Window::Open({.width = 8, .height = 8, .surface = Window::Surface::Software});
    const std::unique_ptr<Texture> texture = window->Renderer().CreateTexture(Bitmap(4, 4));
    window.reset();
    // The texture itself is destroyed after its window, at the end of the scope.
    EXPECT_FALSE(texture->IsAlive());
}

TEST(Window, LetsTheComputerLockAndSleep) {
    const auto window = Window::Open({.width = 8, .height = 8, .surface = Window::Surface::Software});
    // SDL by default keeps the screen saver off while video runs.
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
}

TEST(Window, NoDisplayIsAnAnswer) {
    for (const char* driver : {"x11", "offscreen"}) { // no server answers there; nobody sees the other
        setenv("SDL_VIDEODRIVER", driver, 1);
        const char* display = getenv("DISPLAY");
        // Copied, since setenv may invalidate what getenv returned.
        const std::string before = display ? display : "";
        setenv("DISPLAY", ":987", 1);
        Window::Error error = Window::Error::None;
        EXPECT_FALSE(Window::Open({}, &error)) << driver;
        EXPECT_EQ(error, Window::Error::NoDisplay);
        unsetenv("SDL_VIDEODRIVER");
        display ? setenv("DISPLAY", before.c_str(), 1) : unsetenv("DISPLAY");
    }
}
