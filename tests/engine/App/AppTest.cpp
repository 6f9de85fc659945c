/*
 * Runs the whole application inside the test process and checks exit codes, printed text and what
 * remains in the store. Small components are put into templates with Assets::AddFile and started
 * by the template's name. Most tests go through Run, which adds the profile folder and passes the
 * arguments on to AppOptions::Parse and App::Run; others drive a Session themselves. Afterwards
 * StartRun and DeviceStore::Open open the profile again, so a value found there was really saved.
 */
#include "engine/App/App.h"

#include "engine/App/Session.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Random.h"
#include "engine/Net/NetworkActivity.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Store/StoreLock.h"
#include "engine/Time/Clock.h"
#include "engine/View/Drawing.h"
#include "tests/engine/Store/ProfileFixture.h"

#include <SDL2/SDL.h>
#include <fstream>

using namespace Engine;

namespace {

// Goes wherever chance sends it, and keeps something at the last moment.
class Wanderer : public Component {
    DESCRIBED(Wanderer, Component)
protected:
    void OnFrame() override {
        const Vector2 way = Random::InsideUnitCircle();
        Owner().SetPosition(Owner().Position() + Vector3(way.x, way.y));
    }
    // Adds to the stored number instead of setting it, so runs on the same profile can be counted.
    void OnAppQuit() override { DeviceStore::SetInt("quits", DeviceStore::GetInt("quits") + 1); }
};
DESCRIBE(Wanderer) {}

// Ends the process in the middle of a step, as the display's library does when there is no display any more.
class Breaker : public Component {
    DESCRIBED(Breaker, Component)
protected:
    void OnFrame() override {
        // Written in the same step that ends the process, so no later step can save it.
        DeviceStore::SetInt("coins", 7);
        std::exit(0);
    }
};
DESCRIBE(Breaker) {}

// Has ten seconds of work left when the player leaves, and a request that nobody answers.
class Worker : public Component {
    DESCRIBED(Worker, Component)
public:
    // Static because the component is made from a template, and atomic because another thread
    // reads it while the world is stepping.
    static inline std::atomic<bool> isDone = false;

protected:
    void OnCreated() override {
        isDone = false;
        // The answer true means that work is left. The reference turns null when the component is
        // destroyed, and then nothing holds up the end.
        App::EndAfter([self = Ref(this)] {
            // Adds a question while the questions are being asked, so whoever goes through them
            // must cope with the list growing.
            App::EndAfter([] { return false; }); // as a manager that only this question has brought
            return self != nullptr && self->_steps < 600;
        });
    }
    void OnFrame() override {
        DeviceStore::SetInt("work", ++_steps);
        isDone = _steps == 600;
    }

private:
    int _steps = 0;
    const NetworkActivity _request;
};
DESCRIBE(Worker) {}

struct AppTest : ProfileFixture {
    // Answers what the run has printed.
    std::string Run(std::vector<std::string> arguments, int expected = 0) {
        // The profile is that of the fixture, so successive runs within a test share one store.
        arguments.insert(arguments.begin(), {"--profile", Folder()});
        return RunWithoutProfile(std::move(arguments), expected);
    }
    std::string RunWithoutProfile(std::vector<std::string> arguments, int expected = 0) {
        // The first entry stands where the program's name is in argv.
        arguments.insert(arguments.begin(), {"game", "--headless"});
        std::vector<char*> pointers;
        // The pointers lead into the strings of arguments, which must not be changed or moved
        // until Parse has returned.
        for (std::string& argument : arguments) pointers.push_back(argument.data());
        testing::internal::CaptureStdout();
        testing::internal::CaptureStderr();
        int exitCode = 0;
        const std::optional<AppOptions> options =
            AppOptions::Parse(int(pointers.size()), pointers.data(), exitCode);
        // Without options there is nothing to run, and the exit code is the one Parse has set.
        if (options) exitCode = App::Run(*options, "Boot");
        EXPECT_EQ(exitCode, expected);
        return testing::internal::GetCapturedStdout() + testing::internal::GetCapturedStderr();
    }
};

}

TEST_F(AppTest, SaysInOneLineWhatItCannotDo) {
    const std::pair<std::vector<std::string>, const char*> cases[] = {
        {{"--sped", "3"}, "There is no option --sped; --help lists those there are.\n"},
        {{"--steps", "many"}, "The option --steps needs a whole number, not \"many\".\n"},
        {{"--seed"}, "The option --seed needs a value.\n"},
        {{"--scene", "Nowhere"}, "There is no scene called Nowhere.\n"},
        {{"--template", "Nothing"}, "There is no template called Nothing.\n"},
        {{"--input", "/nothing"}, "Can't read the input file /nothing.\n"},
        {{"--input", "/"}, "Can't read the input file /.\n"},
    };
    for (const auto& [arguments, message] : cases) EXPECT_EQ(Run(arguments, 2), message);
}

TEST_F(AppTest, WhatIsOnlyTriedLeavesTheUsersOwnGameAlone) {
    // Sends the user's data folder into the test's own, where the default profile would appear as
    // "snorbels".
    setenv("XDG_DATA_HOME", _folder.c_str(), 1);
    const std::string journey = _folder + "/journey";
    std::ofstream(journey) << "steps 2";
    const auto touchesIt = [this](std::vector<std::string> arguments) {
        arguments.insert(arguments.end(), {"--template", "Buttons/Primary", "--steps", "3"});
        RunWithoutProfile(arguments);
        return std::filesystem::exists(_folder + "/snorbels");
    };
    const std::vector<std::string> trials[] = {
        {"--input", journey}, {"--seed", "7"}, {"--now", "2027-03-01T12:00:00Z"}, {"--cheats"}};
    for (const auto& trial : trials) EXPECT_FALSE(touchesIt(trial)) << trial[0];
    // Has to come last, because the folder exists from here on. It also proves that the check
    // above is able to see a profile being made.
    EXPECT_TRUE(touchesIt({}));
    unsetenv("XDG_DATA_HOME");
}

TEST_F(AppTest, AJourneyThatIsCutShortFails) {
    const std::string journey = _folder + "/journey";
    std::ofstream(journey) << "steps 5";
    const auto play = [&](const char* steps, int expected) {
        return Run({"--template", "Buttons/Primary", "--input", journey, "--steps", steps}, expected);
    };
    // The journey needs 5 steps: with 4 allowed it fails with code 1, with 5 it is complete.
    EXPECT_NE(play("4", 1).find("cut short"), std::string::npos);
    play("5", 0);
}

TEST_F(AppTest, RefusesAProfileThatIsInUseAndWaitsForOneThatIsJustLetGo) {
    // Holds the lock as a second running game would.
    auto otherRun = std::make_unique<StoreLock>(Folder() + "/store.lock");
    EXPECT_EQ(Run({"--steps", "1"}, 2), "The game is already running on the profile " + Folder() + ".\n");
    std::thread ending([&otherRun] {
        std::this_thread::sleep_for(std::chrono::seconds(3)); // its last work, with a slow server
        otherRun.reset();
    });
    // Starts while the lock is still held and must wait the three seconds for it instead of
    // refusing. Only the thread touches otherRun until it is joined.
    Run({"--steps", "1"}, 0);
    ending.join();
}

TEST_F(AppTest, SameSeedSameEndAndWhatIsWrittenLastIsKept) {
    std::vector<std::string> ends;
    for (const char* seed : {"7", "7", "8"}) {
        Assets::AddFile("templates/Wanderer.json",
                        R"({ "name": "Wanderer", "components": { "Wanderer": {} } })");
        ends.push_back(Run({"--template", "Wanderer", "--steps", "50", "--seed", seed}));
    }
    EXPECT_EQ(ends[0], ends[1]);
    // A different seed must give a different end; otherwise equal output for equal seeds would
    // prove nothing.
    EXPECT_NE(ends[0], ends[2]);
    StartRun();
    ASSERT_TRUE(DeviceStore::Open());
    EXPECT_EQ(DeviceStore::GetInt("quits"), 3);
}

TEST_F(AppTest, WhatALibraryEndsIsSavedFirst) {
    Assets::AddFile("templates/Breaker.json", R"({ "name": "Breaker", "components": { "Breaker": {} } })");
    const auto play = [this] {
        Session session({.profile = Folder(), .headless = true, .templateName = "Breaker"}, "Boot");
        while (session.Step()) {
        }
    };
    // Runs in a process of its own, since it ends there, but on the same files. Breaker exits with
    // 0, yet 1 is expected: an end in the middle of a step does not count as success.
    EXPECT_EXIT(play(), testing::ExitedWithCode(1), "");
    StartRun();
    ASSERT_TRUE(DeviceStore::Open());
    EXPECT_EQ(DeviceStore::GetInt("coins"), 7);
}

TEST_F(AppTest, FinishesItsWorkBeforeItEnds) {
    Assets::AddFile("templates/Worker.json", R"({ "name": "Worker", "components": { "Worker": {} } })");
    Run({"--template", "Worker", "--steps", "5"});
    StartRun();
    ASSERT_TRUE(DeviceStore::Open());
    // The limit of 5 steps does not cut the work short: the run goes on to step 600 and stops
    // there, despite the open request.
    EXPECT_EQ(DeviceStore::GetInt("work"), 600);
}

TEST_F(AppTest, FinishesItsWorkInAMinimisedWindow) {
    const auto report = [](SDL_WindowEventID what) {
        // SDL allows events to be pushed from any thread, which the player thread below relies on.
        SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = uint8_t(what)}};
        SDL_PushEvent(&event);
    };
    Assets::AddFile("templates/Worker.json", R"({ "name": "Worker", "components": { "Worker": {} } })");
    ASSERT_TRUE(Drawing::Start({.width = 8, .height = 8, .surface = Window::Surface::Software}));
    Session session({.profile = Folder(), .templateName = "Worker"}, "Boot");
    session.Step();
    report(SDL_WINDOWEVENT_MINIMIZED);
    std::thread player([&report] {
        // Waits at most 100 times 0.1 s, so the window is restored even if the work never finishes
        // and the test fails instead of hanging.
        for (int wait = 0; wait < 100 && !Worker::isDone; wait++)
            std::this_thread::sleep_for(std::chrono::milliseconds(100));
        report(SDL_WINDOWEVENT_RESTORED);
    });
    // This one call has to get through the remaining work while the window is minimised, which is
    // why the restoring event must come from another thread.
    session.Step();
    player.join();
    EXPECT_GE(DeviceStore::GetInt("work"), 600);
}

TEST_F(AppTest, ANewBeginningStillFollowsTheDevicesClock) {
    ASSERT_TRUE(Drawing::Start({.width = 8, .height = 8, .surface = Window::Surface::Software}));
    Session session({.profile = Folder(), .templateName = "Buttons/Primary"}, "Boot");
    App::BeginAnew();
    session.Step();
    // Beginning anew must not fix the clock, whereas the restart below, which is given a day to
    // move on, does set it.
    EXPECT_FALSE(Clock::IsSet());
    session.Restart(Session::End::Clean, TimeSpan::FromDays(1));
    EXPECT_TRUE(Clock::IsSet());
}
