#pragma once
#include "engine/Graphics/Renderer.h"

struct SDL_Cursor;

namespace Engine {

// The place that is drawn to: a resizable window, or a picture in memory when there is no display. It shows
// one virtual screen, 1920 units high and at least 1080 wide, with y up; what does not fit its shape is left
// as bars. It opens nothing but itself: events are read by the input.
class Window {
public:
    static constexpr float Height = 1920, MinWidth = 1080, MaxWidth = 1440;
    static constexpr int LeastPointsWide = 270, LeastPointsHigh = 480;

    enum class Surface {
        Display,
        Offscreen, // no display needed; drawn by OpenGL where there is any, else by the processor
        Software,  // no display needed; always drawn by the processor, the same on every machine
    };
    enum class Error { None, NoDisplay, NoRenderer };
    struct Options {
        std::string title = "Snorbels";
        int width = 540, height = 960;
        Surface surface = Surface::Display;
    };

    // None when it fails; the error then says what is missing.
    static std::unique_ptr<Window> Open(const Options& options, Error* error = nullptr);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    Engine::Renderer& Renderer() { return *_renderer; }
    // Units of the virtual screen, and the pixels that show it.
    const View& Screen() const { return _screen; }
    // In the window's own points, of which a fine display has several pixels each.
    Vector2 Size() const;
    // From a place in the window, as events name it, to units of the virtual screen. Places on the bars
    // lie outside the screen.
    Vector2 ToScreen(Vector2 place) const;

    void SetIcon(const Bitmap& icon);
    void ShowHand(bool isShown); // in place of the mouse's arrow
    bool IsFullScreen() const;
    void SetFullScreen(bool isFull);
    bool IsOutOfSight() const; // as far as no event tells it
    void Minimise();
    void ComeForward(); // from the background, or from behind other windows
    void Hide();

    // Measures the window and clears it.
    void BeginFrame();
    // Shows what was drawn since BeginFrame.
    void Present();
    // Hands over a picture of the frame that the next Present shows.
    void Capture(std::function<void(const Bitmap&)> done) { _captures.push_back(std::move(done)); }

    // The virtual screen in a window of this many pixels.
    static View Fit(Vector2 pixels);

private:
    Window() = default;
    bool Start(const Options& options, const char* driver, const char* renderer);

    SDL_Window* _window = nullptr;
    SDL_Cursor* _hand = nullptr;
    bool _video = false, _display = false;
    std::unique_ptr<Engine::Renderer> _renderer;
    Vector2 _pixels;
    View _screen;
    std::vector<std::function<void(const Bitmap&)>> _captures;
};

}
