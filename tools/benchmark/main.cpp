// Prints what the game and its engine cost on this machine.
//
//   benchmark [--profile FOLDER [--days N]] [--screen SHOWCASE] [GROUP...]
//
// The profile is one that `year` has played for so many days (366); it is copied, never changed. Run it on an idle
// machine: times are the wall's and the best of several rounds. Beside them stands the processor time of the game's own
// thread, which says more on a busy one.
#include "tools/benchmark/Benchmark.h"

#include "engine/Core/Log.h"

#include <cstdio>
#include <fstream>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

// Head of the list that the constructors of the benchmarks build before main runs. As a constant
// initialisation it is null before any of them, in whatever file, so it cannot wipe out an entry
// made earlier.
constinit Benchmark* first = nullptr;
Options options;

double Milliseconds(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

bool RunsInOwnProcess(const std::function<void()>& work) {
    // Text still in the buffer would be copied into the child and printed by both.
    std::fflush(stdout);
    const pid_t child = fork();
    if (child == 0) {
        work();
        std::fflush(stdout);
        // _exit runs neither the destructors of statics nor exit handlers, and flushes nothing,
        // hence the flush before it.
        _exit(0);
    }
    int status = 0;
    waitpid(child, &status, 0);
    // The raw status is 0 just for an exit with code 0; death by a signal gives another value.
    return status == 0;
}

}

const Options& GivenOptions() {
    return options;
}

Cost Cost::SoFar() {
    // The second clock belongs to the calling thread, so both readings of a difference must come
    // from the same one.
    return {Milliseconds(CLOCK_MONOTONIC), Milliseconds(CLOCK_THREAD_CPUTIME_ID)};
}

Cost CostOf(const std::function<void()>& work) {
    const Cost before = Cost::SoFar();
    work();
    return Cost::SoFar() - before;
}

Cost LeastOf(int rounds, const std::function<Cost()>& measure) {
    Cost least = measure();
    for (int i = 1; i < rounds; i++) least = Least(least, measure());
    return least;
}

void FillInOwnProcess(void* result, size_t size, const std::function<void()>& fill) {
    // The child fills its own copy of the result, which the parent never sees. A shared mapping,
    // made before the fork, brings the bytes back. They are copied raw, so the result must hold no
    // pointers into the child's memory.
    void* shared = mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    const bool isDone = RunsInOwnProcess([&] {
        fill();
        std::memcpy(shared, result, size);
    });
    if (!isDone) throw std::runtime_error("A measurement has failed.");
    std::memcpy(result, shared, size);
    munmap(shared, size);
}

// Each new one goes to the front of the list, which keeps plain pointers: a benchmark must live as
// long as main.
Benchmark::Benchmark(const char* name, void (*run)()) : name(name), run(run), next(first) {
    first = this;
}

void Print(const std::string& what, double value, const char* unit) {
    std::printf("  %-72s %10.3f %s\n", what.c_str(), value, unit);
}

void Print(const std::string& what, Cost cost) {
    std::printf("  %-72s %10.3f ms   (processor %.3f)\n", what.c_str(), cost.wall, cost.processor);
}

double Megabytes(const std::string& figure) {
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);) {
        // A line such as "VmRSS:   20480 kB" gives 20: atof starts behind the colon, skips the
        // blanks and stops at the unit.
        if (line.starts_with(figure + ":")) return std::atof(line.c_str() + figure.size() + 1) / 1024;
    }
    return 0;
}

double BestMicroseconds(int rounds, const std::function<void()>& work) {
    double best = 1e30;
    for (int i = 0; i < rounds; i++) {
        const auto begin = std::chrono::steady_clock::now();
        work();
        best = std::min(
            best,
            std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - begin).count());
    }
    return best;
}

int main(int argc, char** argv) {
    // Must come first: whatever main did before it would count as launch.
    options.launch = Milliseconds(CLOCK_PROCESS_CPUTIME_ID);
    // Sorted by name, for the list's own order depends on the order in which files are
    // initialised.
    std::map<std::string_view, const Benchmark*> all, chosen;
    for (const Benchmark* benchmark = first; benchmark != nullptr; benchmark = benchmark->next)
        all[benchmark->name] = benchmark;
    for (int i = 1; i < argc; i++) {
        const std::string_view argument = argv[i];
        if (argument == "--profile" && i + 1 < argc) {
            options.profile = argv[++i];
        } else if (argument == "--days" && i + 1 < argc) {
            options.days = std::atoi(argv[++i]);
        } else if (argument == "--screen" && i + 1 < argc) {
            options.screens.push_back(argv[++i]);
        } else if (all.contains(argument)) {
            // A group named twice still runs once.
            chosen.insert(*all.find(argument));
        } else {
            std::fprintf(
                stderr,
                "Usage: benchmark [--profile FOLDER [--days N]] [--screen SHOWCASE] [GROUP...]\nGroups:");
            for (const auto& [name, benchmark] : all) std::fprintf(stderr, " %s", benchmark->name);
            std::fprintf(stderr, "\n");
            return 2;
        }
    }
    Engine::Log::SetPrinted(Engine::LogLevel::Error);
    bool hasFailed = false;
    for (const auto& [name, benchmark] : chosen.empty() ? all : chosen) {
        std::printf("%s\n", benchmark->name);
        // The call stands to the right of |=, which does not short-circuit, so the groups after a
        // failed one still run.
        hasFailed |= !RunsInOwnProcess(benchmark->run);
    }
    return hasFailed;
}
