#include "engine/App/Session.h"

#include "engine/App/Device.h"
#include "engine/App/Settings.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Input/WindowEvents.h"
#include "engine/Net/NetworkActivity.h"
#include "engine/Platform/DebugOptions.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/Sound/SoundOutput.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Store/Profile.h"
#include "engine/Time/Clock.h"
#include "engine/Time/DateTime.h"
#include "engine/Time/TimeZone.h"
#include "engine/UI/Canvas.h"
#include "engine/View/Camera.h"
#include "engine/View/Drawing.h"
#include "engine/View/Screen.h"

#include <filesystem>
#include <fstream>
#include <list>
#include <sstream>
#include <thread>

namespace Engine {

namespace {

namespace fs = std::filesystem;

bool isRunning = false;

// In steps. Only those that wait for the network take as long as they say.
constexpr int MostStepsOfLastWork = 15 * 60, MostOfThemWaiting = 3 * 60;

AppStatic<bool> isQuitting, isEnding, isHurried, isBeginningAnew;
AppStatic<std::list<std::function<bool()>>> lastWork; // whoever is asked may bring more
AppStatic<std::function<bool()>> asksBeforeClosing;

// What the app still does when the player has left: a step at a time, until it answers that there is no more.
class LastWork {
public:
    bool GoOn() {
        const auto isBusy = [](const std::function<bool()>& isBusy) { return isBusy(); };
        _isOver = _isOver || *isBeginningAnew || _steps == MostStepsOfLastWork ||
                  !std::ranges::any_of(*lastWork, isBusy);
        if (_isOver) return false;
        _steps++;
        if (NetworkActivity::IsAny() && _waits < MostOfThemWaiting) {
            _waits++;
            std::this_thread::sleep_for(std::chrono::duration<double>(World::StepSeconds));
        }
        World::Step();
        return true;
    }

private:
    bool _isOver = false;
    int _steps = 0, _waits = 0;
};

// For a library that ends the process by itself, as that of the display does when it goes away.
void SaveAndLeave() {
    if (!isRunning) return;
    DeviceStore::Close();
    std::_Exit(1);
}

// Of what fails here the last line of the log has the reason. The app ends with it, so it is not printed before.
void Insist(const std::function<bool()>& attempt) {
    bool hasSucceeded = false;
    std::vector<LogCapture::Line> lines;
    {
        const LogCapture said;
        hasSucceeded = attempt();
        lines = said.Lines();
    }
    std::string reason;
    if (!hasSucceeded && !lines.empty()) {
        reason = lines.back().text;
        lines.pop_back();
    }
    for (const LogCapture::Line& line : lines) Log::Write(line.level, line.text);
    if (!hasSucceeded) throw Refused(reason);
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

// A kill leaves the files as they stand, so what the app writes while it ends is taken back.
void EndSuddenly() {
    const fs::path profile = Profile::Folder();
    std::map<fs::path, std::string> files;
    const auto each = [&](const auto& use) {
        std::error_code ignored;
        std::vector<fs::path> paths;
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(profile, ignored)) {
            if (entry.is_regular_file(ignored)) paths.push_back(entry.path());
        }
        for (const fs::path& path : paths) use(path);
    };
    const auto read = [](const fs::path& path) {
        std::stringstream bytes;
        bytes << std::ifstream(path, std::ios::binary).rdbuf();
        return bytes.str();
    };
    each([&](const fs::path& path) { files[path] = read(path); });
    World::Shutdown();
    each([&](const fs::path& path) {
        if (!files.contains(path)) fs::remove(path);
    });
    for (const auto& [path, bytes] : files) {
        if (fs::exists(path) && read(path) == bytes) continue;
        std::ofstream(path, std::ios::binary) << bytes;
        fs::permissions(path, fs::perms::owner_read | fs::perms::owner_write);
    }
}

}

void App::Quit() {
    *isQuitting = true;
}

void App::BeginAnew() {
    DeviceStore::Close();
    *isBeginningAnew = true;
}

void App::EndAfter(std::function<bool()> isBusy) {
    lastWork->push_back(std::move(isBusy));
}

void App::AtEnd(std::function<void()> settle) {
    EndAfter([settle = std::move(settle)] {
        const int64_t before = DeviceStore::Changes();
        if (*isEnding) settle();
        return DeviceStore::Changes() != before;
    });
}

bool App::IsEnding() {
    return *isEnding;
}

void App::AskBeforeClosing(std::function<bool()> asks) {
    *asksBeforeClosing = std::move(asks);
}

void App::Hurry() {
    *isHurried = true;
}

Session::Session(AppOptions options, std::string firstScene)
    : _options(std::move(options)), _firstScene(std::move(firstScene)), _now(_options.now) {
    isRunning = true;
    try {
        Begin();
    } catch (...) {
        _events = nullptr;
        World::Shutdown();
        isRunning = false;
        throw;
    }
}

Session::~Session() {
    if (Window* window = Drawing::Window()) window->Hide();
    Leave();
    _window = nullptr;
    isRunning = false;
}

// As on a phone, where an app goes to the background before it ends.
void Session::Leave() {
    const bool isInBackground = _events != nullptr && _events->IsInBackground();
    _events = nullptr;
    _window = Drawing::TakeWindow();
    *isEnding = true;
    LastWork work;
    while (work.GoOn()) {
    }
    if (!isInBackground) World::SetPaused(true);
    World::Shutdown();
}

void Session::Begin() {
    if (_options.seed) {
        Random::Seed(*_options.seed + _starts);
        Clock::DriveBySteps(_now.value_or(DateTime(2026, 1, 1, 12, 0, 0)));
        TimeZone::Set("UTC");
    } else if (_options.headless) {
        Clock::DriveBySteps(_now.value_or(Clock::UtcNow()));
    } else if (_now) {
        Clock::SetUtcNow(*_now);
    }
    _starts++;
    if (_options.cheats) Cheats::TurnOn();
    Insist([this] { return Profile::SetFolder(_options.profile); });
    if (const std::string mistake = Settings::Load(_options.settings); !mistake.empty())
        throw Refused(mistake);
    if (!DeviceStore::Open()) throw Refused(DeviceStore::CurrentFailure()->reason);
    World::AddWork(World::Phase::End, [] { DeviceStore::Commit(); });
    World::AddWork(World::Phase::Quit, [] { DeviceStore::Close(); }); // with what the end has written
    OpenWindow(!_options.headless || !_options.shot.empty() || _options.takesPictures);
    if (!_options.headless) {
        Drawing::SetWatched(true);
        SoundOutput::Open();
        Device::SetOnDesktop();
        _events = std::make_unique<WindowEvents>(*Drawing::Window());
        _before = std::chrono::steady_clock::now();
        _stepsDue = 1;
    }
    std::atexit(&SaveAndLeave); // the last comes first: before what the window's libraries do at the end
    if (!_options.templateName.empty()) return ShowTemplate(_options.templateName);
    ShowScene(_options.scene.empty() ? _firstScene : _options.scene);
}

void Session::OpenWindow(bool isNeeded) {
    if (_window != nullptr) return Drawing::Start(std::move(_window));
    if (!isNeeded || Drawing::Window() != nullptr) return;
    Window::Options window;
    if (_options.headless) window = {.width = 1080, .height = 1920, .surface = Window::Surface::Offscreen};
    Window::Error error = Window::Error::None;
    if (Drawing::Start(window, &error)) return;
    if (error == Window::Error::NoDisplay) {
        throw Refused("There is no display to open a window on. With --headless the game runs without one.");
    }
    throw Refused("Nothing here can draw: no renderer could be opened.");
}

void Session::Restart(End end, TimeSpan closedFor) {
    // The device's own clock is looked at anew.
    _now.reset();
    if (Clock::IsSet() || closedFor != TimeSpan::Zero()) _now = Clock::UtcNow() + closedFor;
    if (end == End::Clean) {
        Leave();
    } else {
        _events = nullptr;
        _window = Drawing::TakeWindow();
        EndSuddenly();
    }
    Begin();
    if (_arrange) _arrange();
}

bool Session::Step() {
    if (Cheats::IsRestartRequested() || *isBeginningAnew) {
        const bool hasCheats = Cheats::IsRestartRequested() || Cheats::AreOn();
        Restart(End::Clean, {});
        if (hasCheats) Cheats::TurnOn();
    }
    if (*isQuitting || _steps == _options.steps || (_events != nullptr && !WaitUntilDue())) return false;
    NoticeSleep();
    if (_events == nullptr && NetworkActivity::IsAny())
        std::this_thread::sleep_for(std::chrono::duration<double>(World::StepSeconds));
    _steps++;
    const bool isSeen = _steps == _options.steps || (_events != nullptr && --_stepsDue == 0);
    Drawing::SetSkipped(!isSeen);
    World::Step();
    return true;
}

// Rules count steps, so the world always advances by whole ones: a slow display is given several at once.
bool Session::WaitUntilDue() {
    constexpr std::chrono::duration<double> StepTime(World::StepSeconds);
    constexpr int MostAtOnce = 6; // after a longer pause the game goes on where it was
    constexpr int StepsOfAHurry = 4;
    while (_stepsDue == 0) {
        if (!ReadEvents() || !WaitForForeground()) return false;
        const auto now = std::chrono::steady_clock::now();
        _due = std::min<std::chrono::duration<double>>(_due + (now - _before), MostAtOnce * StepTime);
        _before = now;
        // A display in step with the game wavers a little about 1/60 s; that must not show as doubled and missed steps.
        _stepsDue = int(_due / StepTime + 0.15);
        _due -= _stepsDue * StepTime;
        if (std::exchange(*isHurried, false)) _stepsDue += StepsOfAHurry;
        if (_stepsDue == 0) std::this_thread::sleep_for((StepTime - _due) * 0.9);
    }
    return true;
}

// False once the app is to end. A question before that brings the window forward.
bool Session::ReadEvents() {
    if (!_events->Read()) return false;
    if (!_events->TakeClosing()) return true;
    if (!*asksBeforeClosing || !(*asksBeforeClosing)()) return false;
    Drawing::Window()->ComeForward();
    return true;
}

// In the background the world stands still, as on a phone, where the app may be ended without another step. Before, it
// finishes its work: the player may go on at another computer.
bool Session::WaitForForeground() {
    if (!_events->IsInBackground()) return true;
    DeviceStore::Commit();
    Drawing::SetSkipped(true);
    LastWork work;
    while (_events->IsInBackground()) {
        if (!work.GoOn()) std::this_thread::sleep_for(std::chrono::milliseconds(100));
        if (!ReadEvents()) return false;
    }
    _wasInBackground = true;
    return true;
}

// No desktop says beforehand that the computer falls asleep. The app then hears afterwards what it would on a phone.
void Session::NoticeSleep() {
    constexpr double LongestStep = 60; // seconds
    if (std::exchange(_wasInBackground, false) || Clock::SecondsSinceStep() < LongestStep) return;
    World::SetPaused(true);
    World::SetPaused(false);
}

void Session::Shoot(const std::string& file) {
    OpenWindow(true);
    const auto frame = std::make_shared<Bitmap>(); // a frame that is kept back fills it later, for nobody
    if (_steps != _options.steps) {
        Drawing::Window()->Capture([frame](const Bitmap& seen) { *frame = seen; });
        Drawing::SetSkipped(false);
        World::Step();
    }
    Insist([&] { return frame->pixels.empty() ? Drawing::Screenshot(file) : frame->WritePng(file); });
}

}
