// Prints what the engine costs on this machine:  build/benchmark [GROUP]
// Run it on an idle machine; figures are the best of several rounds.
#include "tools/benchmark/Benchmark.h"

#include "engine/Core/Log.h"

#include <cstdio>
#include <fstream>
#include <sys/wait.h>
#include <unistd.h>

namespace {

constinit Benchmark* first = nullptr;

}

Benchmark::Benchmark(const char* name, void (*run)()) : name(name), run(run), next(first) {
    first = this;
}

void Print(const char* what, double value, const char* unit) {
    std::printf("  %-66s %10.3f %s\n", what, value, unit);
}

double Megabytes(const std::string& figure) {
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);) {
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
    Engine::Log::SetPrinted(Engine::LogLevel::Error);
    int failed = 0;
    for (Benchmark* benchmark = first; benchmark != nullptr; benchmark = benchmark->next) {
        if (argc > 1 && std::string_view(argv[1]) != benchmark->name) continue;
        std::printf("%s\n", benchmark->name);
        std::fflush(stdout);
        // Each in a process of its own: none finds warm what another has left, and the memory is its own.
        const pid_t child = fork();
        if (child == 0) {
            benchmark->run();
            std::fflush(stdout);
            _exit(0);
        }
        int status = 0;
        waitpid(child, &status, 0);
        failed += status != 0;
    }
    return failed > 0;
}
