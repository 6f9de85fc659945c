#pragma once

// One group of figures; registers itself:  const Benchmark scene("Scene", [] { ... });
struct Benchmark {
    Benchmark(const char* name, void (*run)());
    const char* name;
    void (*run)();
    Benchmark* next;
};

void Print(const char* what, double value, const char* unit);
double BestMicroseconds(int rounds, const std::function<void()>& work);
