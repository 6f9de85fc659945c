#pragma once
#include "engine/Graphics/Window.h"

#include <memory>
#include <string>

namespace Engine {

class RenderTexture;

// The last phase of a step: all cameras, what they see, and the canvases above it, through one painter into
// one window. Without a window nothing is drawn, and everything else is the same.
class Drawing {
public:
    // Opens the window. False when there is none; the error says why.
    static bool Start(const Window::Options& options, Window::Error* error = nullptr);
    static void Start(std::unique_ptr<Engine::Window> window);
    static void Stop();
    // The same, but the window stays open and is the caller's. None while nothing is drawn.
    static std::unique_ptr<Engine::Window> TakeWindow();
    // None while nothing is drawn.
    static Engine::Window* Window();

    // While skipped, steps draw nothing: for those that only catch up with the clock.
    static void SetSkipped(bool skipped);
    // While somebody watches, a frame does not wait for all that it shows for the first time (LoadingTime). One that
    // lacks something is not shown: he goes on seeing the last one.
    static void SetWatched(bool watched);
    // Whether the last frame showed all that there is to see, and no scene is still coming.
    static bool IsWhole();
    // Something comes into sight that no frame has shown yet.
    static void ExpectMore();
    // Writes what is seen now as a PNG. False, with a line in the log, when it can't.
    static bool Screenshot(const std::string& path);
    // What is seen now as a texture, for faders. None while the picture stands still; empty, but of the right size,
    // without a window.
    static std::unique_ptr<RenderTexture> Capture();
};

}
