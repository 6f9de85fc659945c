#include "engine/App/App.h"

#include "engine/App/Links.h"
#include "engine/App/Settings.h"
#include "engine/Assets/Assets.h"
#include "engine/Assets/ContentError.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Input/InputScript.h"
#include "engine/Input/WindowEvents.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/Sound/SoundOutput.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Store/Profile.h"
#include "engine/Store/UserFiles.h"
#include "engine/Time/Clock.h"
#include "engine/Time/DateTime.h"
#include "engine/Time/TimeZone.h"
#include "engine/UI/Canvas.h"
#include "engine/View/Camera.h"
#include "engine/View/Drawing.h"
#include "engine/View/Screen.h"

#include <fstream>
#include <sstream>
#include <thread>

namespace Engine {

namespace {

AppStatic<bool> isQuitting;

// Thrown where the options can't be met; the text is all that the user needs.
struct Refused : std::runtime_error {
    using std::runtime_error::runtime_error;
};

void OpenWindow(const AppOptions& options) {
    if (options.headless && options.shot.empty()) return;
    Window::Options window;
    if (options.headless) window = {.width = 1080, .height = 1920, .surface = Window::Surface::Offscreen};
    Window::Error error = Window::Error::None;
    if (Drawing::Start(window, &error)) return;
    if (error == Window::Error::NoDisplay) {
        throw Refused("There is no display to open a window on. With --headless the game runs without one.");
    }
    throw Refused("Nothing here can draw: no renderer could be opened.");
}

void PlayInput(const std::string& file) {
    std::ifstream stream(file, std::ios::binary);
    std::stringstream text;
    text << stream.rdbuf();
    if (!stream) throw Refused("Can't read the input file " + file + ".");
    try {
        InputScript::Play(text.str(), file);
    } catch (const ContentError& error) {
        throw Refused(error.what());
    }
}

// What lies on a canvas gets one where it brings none, and everything a camera and a sheet of paper behind it.
void ShowTemplate(const std::string& name) {
    if (!Assets::Text("templates/" + name + ".json"))
        throw Refused("There is no template called " + name + ".");
    const SceneObject* source = Assets::Template(name);
    if (source == nullptr) throw Refused("The template " + name + " can't be shown.");
    SceneObject* parent = nullptr;
    if (source->GetRect() != nullptr && source->GetComponent<Canvas>() == nullptr) {
        parent = SceneObject::Create("Canvas");
        parent->AddComponent<Canvas>();
    }
    if (source->GetComponentInChildren<Camera>(true) == nullptr) {
        Camera* camera = SceneObject::Create("Camera")->AddComponent<Camera>();
        camera->SetSize(Screen::Size().y / 200); // pictures then have the size they have on a canvas
        camera->SetBackground({0.965f, 0.89f, 0.77f});
    }
    SceneObject* copy = Instantiate(*source, {.parent = parent});
    if (Canvas* canvas = copy->GetComponent<Canvas>())
        canvas->SetEnabled(true); // a dialog's is off until it opens
}

void ShowScene(const std::string& name) {
    if (!Assets::Text("scenes/" + name + ".json")) throw Refused("There is no scene called " + name + ".");
    Scenes::Load(name, LoadMode::Single, [name](LoadStatus status, Scene*) {
        if (status != LoadStatus::Succeeded) throw Refused("The scene " + name + " can't be shown.");
    });
}

void RunSteps(const AppOptions& options) {
    for (uint64_t step = 1; !*isQuitting && (!options.steps || step <= *options.steps); step++) {
        Drawing::SetSkipped(step != options.steps); // only the last one is looked at
        World::Step();
    }
}

// Rules count steps, so the world always advances by whole ones: a slow display is given several at once.
void RunWindow(const AppOptions& options) {
    using Clock = std::chrono::steady_clock;
    constexpr std::chrono::duration<double> StepTime(World::StepSeconds);
    constexpr int MostAtOnce = 6; // after a longer pause the game goes on where it was
    WindowEvents events(*Drawing::Window());
    Clock::time_point before = Clock::now();
    std::chrono::duration<double> due = StepTime;
    uint64_t left = options.steps.value_or(UINT64_MAX);
    while (!*isQuitting && left > 0 && events.Read()) {
        const Clock::time_point now = Clock::now();
        due = std::min<std::chrono::duration<double>>(due + (now - before), MostAtOnce * StepTime);
        before = now;
        // A display in step with the game wavers a little about 1/60 s; that must not show as doubled and missed steps.
        int steps = int(due / StepTime + 0.15);
        if (steps == 0) {
            std::this_thread::sleep_for((StepTime - due) * 0.9);
            continue;
        }
        due -= steps * StepTime;
        for (; steps > 0 && left > 0 && !*isQuitting; steps--, left--) {
            Drawing::SetSkipped(steps > 1 && left > 1);
            World::Step();
        }
    }
}

}

void App::Quit() {
    *isQuitting = true;
}

int App::Run(const AppOptions& options, const std::string& firstScene) {
    int exitCode = 0;
    // A player's terminal stays quiet while all is well.
    if (std::getenv("SNORBELS_LOG") == nullptr) Log::SetPrinted(LogLevel::Error);
    try {
        if (options.seed) {
            Random::Seed(*options.seed);
            Clock::DriveBySteps(DateTime(2026, 1, 1, 12, 0, 0));
            TimeZone::Set("UTC");
        } else if (options.headless) {
            Clock::DriveBySteps(Clock::UtcNow());
        }
        if (!Profile::SetFolder(options.profile))
            throw Refused("The folder " + options.profile + " can't be used for the player's data.");
        if (const std::string mistake = Settings::Load(options.settings); !mistake.empty())
            throw Refused(mistake);
        if (!DeviceStore::Open())
            Log::Error("Another run of the game uses this profile; nothing of this run will be kept.");
        World::AddWork(World::Phase::End, [] { DeviceStore::Commit(); });
        World::AddWork(World::Phase::Quit,
                       [] { DeviceStore::Close(); }); // with what was written while the game ended
        OpenWindow(options);
        if (!options.headless) SoundOutput::Open();
        if (!options.headless) Links::UseBrowser();
        if (!options.input.empty()) PlayInput(options.input);
        if (!options.templateName.empty()) {
            ShowTemplate(options.templateName);
        } else {
            ShowScene(options.scene.empty() ? firstScene : options.scene);
        }

        if (options.headless) {
            RunSteps(options);
        } else {
            RunWindow(options);
        }
        if (!options.shot.empty() && !Drawing::Screenshot(options.shot))
            throw Refused("Can't write the picture " + options.shot + ".");
        if (options.steps)
            std::printf("Ended after step %llu, state %016llx.\n", (unsigned long long)World::StepNumber(),
                        (unsigned long long)World::Fingerprint());
    } catch (const Refused& refused) {
        std::fprintf(stderr, "%s\n", refused.what());
        exitCode = 2;
    }
    World::Shutdown();
    return exitCode;
}

}
