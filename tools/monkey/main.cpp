// Lets a monkey play the game for hours, as fast as the machine can, and says what broke.
//
//   monkey [--seed N] [--hours N] [--draw] PROFILE
//
// The game is started again and again on the same profile; half of its lives end as if somebody killed it. A line for
// each ten minutes tells of speed and memory. It ends with 1 when anything went wrong: a fault, a crash, a warning in
// the log.
#include "app/Debug/Monkey.h"
#include "common/Progression/StatDescriptions.h"
#include "engine/Core/Log.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Store/Profile.h"
#include "engine/Text/Numbers.h"
#include "engine/Time/Clock.h"
#include "engine/Time/TimeZone.h"
#include "engine/View/Drawing.h"

#include <csignal>
#include <cstdio>
#include <malloc.h>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

extern "C" size_t __sanitizer_get_current_allocated_bytes() __attribute__((weak));

using namespace Snorb;

namespace {

constexpr int Minute = 3600; // in steps

// What outlives a killed game.
struct Record {
    uint64_t steps = 0;
    int coins = -1, lives = 0, stars = 0, levels = 0;
    int faults = 0;
    DateTime now{2026, 1, 1, 12, 0, 0};
};

struct Options {
    int seed = 1, hours = 1;
    bool isDrawn = false;
    std::string profile;
};

void Report(Record& record, int life, const std::string& fault) {
    record.faults++;
    std::printf("life %d, step %llu: %s\n", life, (unsigned long long)World::StepNumber(), fault.c_str());
    std::fflush(stdout);
}

// What the player sees then.
void Show(const Options& options, const Record& record) {
    if (Drawing::Window() == nullptr &&
        !Drawing::Start({.width = 540, .height = 960, .surface = Window::Surface::Software}))
        return;
    Drawing::SetSkipped(false);
    World::Step();
    Drawing::Screenshot(options.profile + "/fault" + std::to_string(record.faults) + ".png");
    if (!options.isDrawn) Drawing::Stop();
}

size_t UsedMemory() {
    return __sanitizer_get_current_allocated_bytes != nullptr ? __sanitizer_get_current_allocated_bytes()
                                                              : mallinfo2().uordblks;
}

void ReadBalance(Record& record) {
    record.coins = DeviceStore::GetInt(StatDescriptions::NUM_COINS, -1);
    record.lives = DeviceStore::GetInt(StatDescriptions::NUM_LIVES, -1);
    record.stars = DeviceStore::GetInt(StatDescriptions::NUM_STARS, -1);
    record.levels = DeviceStore::GetInt("Match3LevelsCompleted", -1);
}

void CompareBalance(Record& record, int life) {
    const Record before = record;
    ReadBalance(record);
    if (before.coins == record.coins && before.lives == record.lives && before.stars == record.stars &&
        before.levels == record.levels)
        return;
    Report(record, life, "the player does not have what he had before the game was killed");
}

void PlayLife(const Options& options, Record& record, int life) {
    RandomSource chance(uint64_t(options.seed) * 10007 + uint64_t(life));
    Random::Seed(chance.Next());
    Clock::DriveBySteps(record.now);
    TimeZone::Set("UTC");
    LogCapture log;
    if (!Profile::SetFolder(options.profile) || !DeviceStore::Open()) std::exit(2);
    if (life > 0) CompareBalance(record, life);
    if (chance.Range(0, 6) == 0) DeviceStore::DeleteAll(); // somebody new
    World::AddWork(World::Phase::End, [] { DeviceStore::Commit(); });
    World::AddWork(World::Phase::Quit, [] { DeviceStore::Close(); });
    if (options.isDrawn) Drawing::Start({.width = 540, .height = 960, .surface = Window::Surface::Software});
    Scenes::Load("Boot", LoadMode::Single);

    Monkey monkey(chance.Next());
    std::set<std::string> told;
    const bool isKilled = chance.Range(0, 2) == 0;
    const int length =
        chance.Range(0, 3) == 0 ? chance.Range(1, 2 * Minute) : chance.Range(Minute, 60 * Minute);
    auto before = std::chrono::steady_clock::now();
    for (int step = 1; step <= length; step++) {
        if (options.isDrawn) Drawing::SetSkipped(step % 20 != 0);
        monkey.Step();
        record.steps++;
        record.now = Clock::UtcNow();
        ReadBalance(record);
        for (const std::string& fault : monkey.TakeFaults()) {
            Report(record, life, fault);
            Show(options, record);
        }
        for (const LogCapture::Line& line : log.Lines()) {
            // The game warns of a shuffled start.
            if (line.level > LogLevel::Info && line.text != "No moves available, scrambling pieces" &&
                told.insert(line.text).second)
                Report(record, life, std::string(NameOf(line.level)) + ": " + line.text);
        }
        log.Clear();
        if (step % (10 * Minute) != 0) continue;
        const auto now = std::chrono::steady_clock::now();
        std::printf("life %d, %d min: %.0f steps/s, %.1f MB, level %d\n", life, step / Minute,
                    10 * Minute / std::chrono::duration<double>(now - before).count(),
                    double(UsedMemory()) / 1e6, record.levels);
        std::fflush(stdout);
        before = now;
    }
    if (isKilled) _exit(0);
    World::Shutdown();
}

Options Parse(int argc, char** argv) {
    Options options;
    for (int i = 1; i < argc; i++) {
        const std::string_view argument = argv[i];
        if (argument == "--draw") {
            options.isDrawn = true;
        } else if ((argument == "--seed" || argument == "--hours") && i + 1 < argc) {
            (argument == "--seed" ? options.seed : options.hours) = ParseNumber<int>(argv[++i]).value_or(1);
        } else {
            options.profile = argument;
        }
    }
    if (options.profile.empty() || options.profile.starts_with("--")) {
        std::fprintf(stderr, "Usage: monkey [--seed N] [--hours N] [--draw] PROFILE\n");
        std::exit(2);
    }
    return options;
}

}

int main(int argc, char** argv) {
    const Options options = Parse(argc, argv);
    void* shared = mmap(nullptr, sizeof(Record), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    Record& record = *new (shared) Record;
    int lives = 0;
    for (; record.steps < uint64_t(options.hours) * 60 * Minute; lives++) {
        const pid_t child = fork();
        if (child == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL); // nobody plays on when the tool is stopped
            PlayLife(options, record, lives);
            return 0;
        }
        int status = 0;
        waitpid(child, &status, 0);
        if (status == 0) continue;
        record.faults++;
        std::printf("life %d crashed after %llu steps in all\n", lives, (unsigned long long)record.steps);
        std::fflush(stdout);
        if (record.steps == 0) break;
    }
    std::printf("%.1f hours in %d lives, level %d: %d faults\n", double(record.steps) / (60 * Minute), lives,
                record.levels, record.faults);
    return record.faults == 0 ? 0 : 1;
}
