#include "engine/View/Drawing.h"

#include "engine/Animation/Animator.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Fonts.h"
#include "engine/Graphics/Painter.h"
#include "engine/Graphics/Sprites.h"
#include "engine/Graphics/WarmMemory.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/UI/BackdropBlur.h"
#include "engine/UI/Canvas.h"
#include "engine/View/Camera.h"
#include "engine/View/RenderTexture.h"
#include "engine/View/Screen.h"

namespace Engine {

namespace {

constexpr Color BarShade(0.17f, 0.09f, 0.22f);
constexpr std::chrono::milliseconds LoadingTimeOfAStep(7), LeastLoadingTime(3), PatienceOfAFrame(3);
constexpr int LongestStandstill = 60; // frames
constexpr int StepsBetweenLooks = 30;

struct State {
    std::unique_ptr<Window> window;
    std::unique_ptr<Painter> painter;
    std::unique_ptr<Texture> frame; // while something blurs it
    View screen;                    // in the window, or in that texture
    LoadingTime::Duration workBeforeStep{};
    std::chrono::steady_clock::time_point lastPicture;
    bool isSkipped = false, isWatched = false;
    bool isDrawn = false; // but not shown yet
    bool hasLoaded = false, isWhole = true;
    int framesKeptBack = 0; // since the last whole one
};

AppStatic<std::unique_ptr<State>> state;
AppStatic<bool> isRegistered; // with the world's steps

void DrawCamera(State& s, const Camera& camera, const Layered::List& items) {
    Painter& painter = *s.painter;
    const Rect view = camera.WorldView();
    RenderTexture* target = camera.Target();
    if (target != nullptr) {
        Texture* texture = target->On(painter.Renderer());
        if (texture == nullptr) return;
        painter.PushTarget(*texture, view);
        if (camera.ClearsColor()) painter.Renderer().Clear(camera.Background());
    } else {
        painter.SetView({view, s.screen.pixels});
        if (camera.ClearsColor()) painter.FillRect(view, {}, {.color = camera.Background()});
    }
    if (target == nullptr) return Layered::Draw(items, painter, camera);
    const LoadingTime limited = std::exchange(painter.Loading(), {}); // a texture may be drawn only once
    Layered::Draw(items, painter, camera);
    painter.Loading() = limited;
    painter.PopTarget();
}

Texture* FrameTexture(State& s) {
    const Rect& pixels = s.window->Screen().pixels;
    const Vector2 size(std::ceil(pixels.width), std::ceil(pixels.height));
    if (s.frame == nullptr || Vector2(float(s.frame->Width()), float(s.frame->Height())) != size) {
        const LoadingTime::Spending spending(s.painter->Loading());
        s.frame = s.painter->Renderer().CreateTarget(int(size.x), int(size.y));
    }
    return s.frame.get();
}

// What was made in this step has not run yet, but is seen.
class Beginnings {
public:
    Beginnings() {
        for (Component* component : World::NotStarted()) {
            Animator* animator = As<Animator>(component);
            if (animator == nullptr) continue;
            animator->ShowBeginning();
            _animators.push_back(animator);
        }
    }
    ~Beginnings() {
        std::for_each(_animators.rbegin(), _animators.rend(),
                      [](Animator* animator) { animator->HideBeginning(); });
    }
    Beginnings(const Beginnings&) = delete;
    Beginnings& operator=(const Beginnings&) = delete;

private:
    std::vector<Animator*> _animators;
};

// Where the window has another shape than the game, the game's backdrop goes on, larger and in the shade, and what
// veils it.
void DrawBars(State& s) {
    Painter& painter = *s.painter;
    const Vector2 size = painter.Renderer().TargetSize();
    const Rect game = s.window->Screen().pixels, all(0, 0, size.x, size.y);
    const bool isWide = size.x - game.width > size.y - game.height;
    const Rect bars[] = {isWide ? Rect(0, 0, game.x, size.y) : Rect(0, 0, size.x, game.y),
                         isWide ? Rect(std::floor(game.Right()), 0, std::ceil(size.x - game.Right()), size.y)
                                : Rect(0, std::floor(game.Top()), size.x, std::ceil(size.y - game.Top()))};
    const Sprite* backdrop = painter.Backdrop();
    const std::vector<Color> veils = painter.Veils();
    for (const Rect& bar : bars) {
        if (bar.width < 1 || bar.height < 1) continue;
        painter.SetView({{bar.x, size.y - bar.Top(), bar.width, bar.height}, bar});
        if (backdrop != nullptr) {
            const Vector2 cover =
                backdrop->size * std::max(size.x / backdrop->size.x, size.y / backdrop->size.y);
            painter.Draw(*backdrop, {(size.x - cover.x) / 2, (size.y - cover.y) / 2, cover.x, cover.y}, {});
        }
        painter.FillRect(all, {}, {.color = BarShade.WithAlpha(backdrop != nullptr ? 0.35f : 1)});
        for (const Color& veil : veils) painter.FillRect(all, {}, {.color = veil});
        painter.DrawShadow(game, 0, size.y / 30, {}, BarShade);
    }
}

void ShowIcon(Window& window) {
    const Sprite* icon = Sprites::Game().Find("App/Icon"); // so large that its page holds nothing else
    if (icon != nullptr) window.SetIcon((icon->half != nullptr ? icon->half : icon)->page->Pixels());
}

void GiveBackWhatTheLastSceneUsed(Scene*) {
    if (*state != nullptr) (*state)->painter->Shrink();
}

void DrawFrame(State& s) {
    const Beginnings beginnings;
    s.window->BeginFrame();
    Screen::SetSize(s.window->Screen().units.Size());
    s.painter->Begin(s.window->Screen());
    // The window's own picture can't be read while it is drawn, so a blur needs the frame as a texture.
    Texture* frame = BackdropBlur::IsAnyActive() ? FrameTexture(s) : nullptr;
    if (frame != nullptr) {
        s.painter->PushTarget(*frame, s.window->Screen().units);
        s.painter->Renderer().Clear({0, 0, 0, 1});
    }
    s.screen = s.painter->CurrentView();
    const Layered::List& items = Layered::InOrder();
    const std::vector<Canvas*> canvases = Canvas::Among(items);
    for (Canvas* canvas : canvases) canvas->Follow();
    for (const bool onScreen : {false, true}) { // textures first: what is on the screen may show them
        for (const Camera* camera : Camera::All()) {
            if ((camera->Target() == nullptr) == onScreen) DrawCamera(s, *camera, items);
        }
    }
    s.painter->SetView(s.screen);
    for (Canvas* canvas : canvases) canvas->Draw(*s.painter, nullptr); // those of cameras are drawn already
    if (frame != nullptr) {
        s.painter->PopTarget();
        s.painter->DrawTexture(*frame, s.window->Screen().units, {});
    }
    DrawBars(s);
    s.painter->Flush();
}

// Whether the player goes on seeing the last picture, since this one is not whole.
bool StandsStill(const State& s) {
    return s.painter->IsLacking() && s.framesKeptBack < LongestStandstill;
}

void DrawInTime(State& s) {
    // A frame that stands for several steps has the loading time of all of them: so a new screen is there as soon on a slow
    // computer.
    constexpr std::chrono::duration<double> StepTime(World::StepSeconds);
    constexpr double MostSteps = 6; // also after a pause
    const auto now = std::chrono::steady_clock::now();
    const int steps = int(std::clamp((now - std::exchange(s.lastPicture, now)) / StepTime, 1.0, MostSteps));
    const LoadingTime::Duration time = std::max<LoadingTime::Duration>(
        LoadingTimeOfAStep - (LoadingTime::WorkSoFar() - s.workBeforeStep), LeastLoadingTime * steps);
    const bool isStill = s.framesKeptBack > 0; // nothing moves that could stutter
    s.painter->Loading() =
        s.isWatched ? LoadingTime{time, isStill ? LoadingTimeOfAStep : PatienceOfAFrame} : LoadingTime{};
    DrawFrame(s);
    s.isDrawn = true;
    s.hasLoaded = s.painter->Loading().left < time;
    s.isWhole = !s.isWatched || (!StandsStill(s) && !Scenes::IsBusy());
}

void BeginStep() {
    if (*state != nullptr && (*state)->isWatched) (*state)->workBeforeStep = LoadingTime::WorkSoFar();
}

// A step in which a picture was taken shows that one: the dissolve begins with it.
void Draw() {
    if (*state != nullptr && !(*state)->isSkipped && !(*state)->isDrawn) DrawInTime(**state);
}

// After the routines that wait for the end of the frame: they may still ask for what was drawn.
void Show() {
    if (*state == nullptr || !std::exchange((*state)->isDrawn, false)) return;
    State& s = **state;
    if (StandsStill(s)) {
        s.framesKeptBack++;
        s.painter->Renderer().Drop();
    } else {
        if (!s.painter->IsLacking()) s.framesKeptBack = 0;
        s.window->Present();
    }
    // Not earlier: a driver that maps memory for this frame would have to wait until the warming is done.
    if (s.isWatched && (s.hasLoaded || World::StepNumber() % StepsBetweenLooks == 0)) WarmMemory::Tend();
}

// Without the bars at its sides.
Bitmap Part(const Bitmap& image, const Rect& part) {
    Bitmap result(int(part.width), int(part.height));
    const uint32_t* row = image.pixels.data() + int(part.y) * image.width + int(part.x);
    for (int y = 0; y < result.height; y++, row += image.width)
        std::copy_n(row, result.width, &result.At(0, y));
    return result;
}

std::optional<Bitmap> ReadScreen() {
    if (*state == nullptr) return {};
    State& s = **state;
    if (!s.isDrawn) DrawInTime(s);
    return s.painter->Renderer().Read();
}

}

bool Drawing::Start(const Engine::Window::Options& options, Engine::Window::Error* error) {
    std::unique_ptr<Engine::Window> window = Engine::Window::Open(options, error);
    if (window == nullptr) return false;
    if (options.surface == Engine::Window::Surface::Display) ShowIcon(*window);
    Start(std::move(window));
    return true;
}

void Drawing::Start(std::unique_ptr<Engine::Window> window) {
    WarmMemory::Start();
    *state = std::make_unique<State>();
    (*state)->window = std::move(window);
    (*state)->painter = std::make_unique<Painter>((*state)->window->Renderer(), &Fonts::Game());
    Screen::SetSize((*state)->window->Screen().units.Size());
    if (std::exchange(*isRegistered, true)) return;
    Scenes::SceneLoaded().Add(GiveBackWhatTheLastSceneUsed);
    World::AddWork(World::Phase::Input, BeginStep);
    World::AddWork(World::Phase::Draw, Draw);
    World::AddWork(World::Phase::End, Show);
}

void Drawing::Stop() {
    state->reset();
}

std::unique_ptr<Engine::Window> Drawing::TakeWindow() {
    if (*state == nullptr) return nullptr;
    std::unique_ptr<Engine::Window> window = std::move((*state)->window);
    Stop();
    return window;
}

Engine::Window* Drawing::Window() {
    return *state != nullptr ? (*state)->window.get() : nullptr;
}

void Drawing::SetSkipped(bool skipped) {
    if (*state != nullptr) (*state)->isSkipped = skipped;
}

void Drawing::SetWatched(bool watched) {
    if (*state != nullptr) (*state)->isWatched = watched;
}

bool Drawing::IsWhole() {
    return *state == nullptr || (*state)->isSkipped || (*state)->isWhole;
}

void Drawing::ExpectMore() {
    if (*state != nullptr && (*state)->isWatched) (*state)->isWhole = false;
}

bool Drawing::Screenshot(const std::string& path) {
    if (*state != nullptr && (*state)->isWatched) { // it waits for all that it shows
        (*state)->painter->Loading() = {};
        DrawFrame(**state);
        (*state)->isDrawn = true;
    }
    const std::optional<Bitmap> image = ReadScreen();
    if (!image) Log::Error("There is no window to take a picture of.");
    return image && image->WritePng(path);
}

std::unique_ptr<RenderTexture> Drawing::Capture() {
    const std::optional<Bitmap> image = ReadScreen();
    if (image && StandsStill(**state)) return nullptr;
    if (image) return std::make_unique<RenderTexture>(Part(*image, (*state)->window->Screen().pixels));
    const Vector2 size = Screen::Size();
    return std::make_unique<RenderTexture>(int(size.x), int(size.y));
}

}
