// Prints what the engine costs on this machine:  build/benchmark
// Run it on an idle machine; figures are the best of several rounds.
#include "tools/benchmark/Benchmark.h"

#include "engine/Core/Log.h"

#include <cstdio>

namespace {

constinit Benchmark* first = nullptr;

}

Benchmark::Benchmark(const char* name, void (*run)()) : name(name), run(run), next(first) { first = this; }

void Print(const char* what, double value, const char* unit) { std::printf("  %-60s %10.3f %s\n", what, value, unit); }

double BestMicroseconds(int rounds, const std::function<void()>& work) {
    double best = 1e30;
    for (int i = 0; i < rounds; i++) {
        const auto begin = std::chrono::steady_clock::now();
        work();
        best = std::min(best, std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - begin).count());
    }
    return best;
}

int main() {
    Engine::Log::SetPrinted(Engine::LogLevel::Warning);
    for (Benchmark* benchmark = first; benchmark != nullptr; benchmark = benchmark->next) {
        std::printf("%s\n", benchmark->name);
        benchmark->run();
        std::fflush(stdout);
    }
}
