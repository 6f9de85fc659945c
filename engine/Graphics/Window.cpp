#include "engine/Graphics/Window.h"

#include "engine/Core/Log.h"

#include <SDL2/SDL.h>
#include <dlfcn.h>

namespace Engine {

// A laptop's display is lower than the window would like to be, and the title bar needs room too. On a fine display the
// window grows, so that it is no stamp.
static float ScaleToFitDisplay(int height) {
    constexpr int TitleBar = 60;
    SDL_Rect usable;
    if (SDL_GetDisplayUsableBounds(0, &usable) != 0) return 1;
    const int most = std::max(usable.h - TitleBar, Window::LeastPointsHigh);
    return float(std::min(std::max(height, usable.h * 3 / 4), most)) / float(height);
}

// An empty driver lets SDL choose among the displays there are.
bool Window::Start(const Options& options, const char* driver, const char* renderer) {
    _display = !*driver;
    // The computer locks itself and falls asleep as with any other program.
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    if (*driver) {
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, driver, SDL_HINT_OVERRIDE);
        SDL_SetHintWithPriority(SDL_HINT_RENDER_DRIVER, renderer, SDL_HINT_OVERRIDE);
    }
    _video = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    if (!_video) return false;
    // Without a display SDL is content with one that nobody sees.
    const std::string_view chosen = SDL_GetCurrentVideoDriver();
    if (_display && (chosen == "offscreen" || chosen == "dummy")) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        _video = false;
        SDL_SetError("there is none");
        return false;
    }
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE,
                "0"); // WindowEvents tells the player's wish from the system's
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH,
                "1"); // and which click only brings the window forward
    // Fingers do not move the mouse.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    // A pen is a mouse, and no finger besides.
    SDL_SetHint("SDL_PEN_TOUCH_EVENTS", "0");
    const uint32_t flags = _display ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : SDL_WINDOW_HIDDEN;
    const float scale = _display ? ScaleToFitDisplay(options.height) : 1;
    _window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                               int(float(options.width) * scale), int(float(options.height) * scale), flags);
    SDL_Renderer* handle =
        _window ? SDL_CreateRenderer(_window, -1,
                                     SDL_RENDERER_TARGETTEXTURE | (_display ? SDL_RENDERER_PRESENTVSYNC : 0))
                : nullptr;
    SDL_ResetHint(SDL_HINT_RENDER_DRIVER);
    if (!handle) return false;
    if (_display) SDL_SetWindowMinimumSize(_window, LeastPointsWide, LeastPointsHigh);
    _renderer = std::make_unique<Engine::Renderer>(handle);
    _pixels = _renderer->TargetSize();
    _screen = Fit(_pixels);
    return true;
}

std::unique_ptr<Window> Window::Open(const Options& options, Error* error) {
    struct Way {
        Surface surface;
        const char *driver, *renderer;
    };
    static constexpr Way ways[] = {
        {Surface::Display, "", ""},
        {Surface::Offscreen, "offscreen", "opengl"},
        {Surface::Offscreen, "dummy", "software"},
        {Surface::Software, "dummy", "software"},
    };
    Error result = Error::NoDisplay;
#ifdef __linux__
    // SDL would find out by itself, but the libraries below it complain to the user first.
    const auto isSet = [](const char* name) {
        return std::getenv(name) != nullptr && *std::getenv(name) != 0;
    };
    const bool hasDisplay = isSet("DISPLAY") || isSet("WAYLAND_DISPLAY") || isSet("SDL_VIDEODRIVER");
    if (options.surface == Surface::Display && !hasDisplay) {
        if (error) *error = result;
        return nullptr;
    }
#endif
    for (const Way& way : ways) {
        if (way.surface != options.surface) continue;
        std::unique_ptr<Window> window(new Window);
        if (window->Start(options, way.driver, way.renderer)) {
            if (error) *error = Error::None;
            return window;
        }
        result = window->_video ? Error::NoRenderer : Error::NoDisplay;
        Log::Info(std::string("No ") + (*way.driver ? way.driver : "display") + ": " + SDL_GetError());
    }
    if (error) *error = result;
    return nullptr;
}

Window::~Window() {
    _renderer.reset();
    if (_hand) SDL_FreeCursor(_hand);
    if (_window) SDL_DestroyWindow(_window);
    if (_video) SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::SetIcon(const Bitmap& icon) {
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint32_t*>(icon.pixels.data()), icon.width, icon.height,
                                           32, icon.width * 4, SDL_PIXELFORMAT_ARGB8888);
    if (surface) SDL_SetWindowIcon(_window, surface);
    SDL_FreeSurface(surface);
}

void Window::ShowHand(bool isShown) {
    if (isShown && !_hand) _hand = SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_HAND);
    SDL_Cursor* wanted = isShown ? _hand : SDL_GetDefaultCursor();
    if (wanted && wanted != SDL_GetCursor()) SDL_SetCursor(wanted);
}

bool Window::IsFullScreen() const {
    return (SDL_GetWindowFlags(_window) & SDL_WINDOW_FULLSCREEN) != 0;
}

// Wayland tells a minimised window no more than that nobody sees it. SDL 2 keeps that to itself where it is a layer over
// SDL 3, which is asked instead.
bool Window::IsOutOfSight() const {
    static void* const below = dlopen("libSDL3.so.0", RTLD_LAZY | RTLD_NOLOAD);
    if (below == nullptr) return false;
    constexpr uint64_t Occluded = 4;
    static const auto find = reinterpret_cast<SDL_Window* (*)(uint32_t)>(dlsym(below, "SDL_GetWindowFromID"));
    static const auto flagsOf =
        reinterpret_cast<uint64_t (*)(SDL_Window*)>(dlsym(below, "SDL_GetWindowFlags"));
    return (flagsOf(find(SDL_GetWindowID(_window))) & Occluded) != 0;
}

void Window::Hide() {
    if (_window != nullptr) SDL_HideWindow(_window);
}

void Window::Minimise() {
    if (_display) SDL_MinimizeWindow(_window);
}

void Window::ComeForward() {
    if ((SDL_GetWindowFlags(_window) & SDL_WINDOW_MINIMIZED) != 0)
        SDL_RestoreWindow(_window); // a maximised one would shrink
    SDL_RaiseWindow(_window);
}

void Window::SetFullScreen(bool isFull) {
    SDL_SetWindowFullscreen(_window, isFull ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

View Window::Fit(Vector2 pixels) {
    constexpr float Sliver = 3;
    const float shape = pixels.y > 0 ? pixels.x / pixels.y : 0;
    const float width = Clamp(Height * shape, MinWidth, MaxWidth);
    const float scale = std::min(pixels.x / width, pixels.y / Height);
    Vector2 size = Vector2(width, Height) * scale;
    // A window is so many whole pixels wide. The sliver that this leaves over is no bar.
    if (pixels.x - size.x < Sliver) size.x = pixels.x;
    if (pixels.y - size.y < Sliver) size.y = pixels.y;
    return {{0, 0, width, Height},
            {std::floor((pixels.x - size.x) / 2), std::floor((pixels.y - size.y) / 2), size.x, size.y}};
}

Vector2 Window::Size() const {
    int width = 0, height = 0;
    SDL_GetWindowSize(_window, &width, &height);
    return {float(width), float(height)};
}

Vector2 Window::ToScreen(Vector2 place) const {
    const float width = Size().x, density = width > 0 ? _pixels.x / width : 1;
    const float scale = _screen.units.height / std::max(_screen.pixels.height, 1.0f);
    return {(place.x * density - _screen.pixels.x) * scale,
            (_screen.pixels.Top() - place.y * density) * scale};
}

void Window::BeginFrame() {
    _renderer->SetTarget(nullptr);
    _renderer->Recover();
    _pixels = _renderer->TargetSize();
    _screen = Fit(_pixels);
    _renderer->SetClip({});
    _renderer->Clear({0, 0, 0, 1});
}

void Window::Present() {
    _renderer->SetTarget(nullptr);
    if (!_captures.empty()) {
        const Bitmap image = _renderer->Read();
        for (const auto& done : std::exchange(_captures, {})) done(image);
    }
    _renderer->Show();
}

}
