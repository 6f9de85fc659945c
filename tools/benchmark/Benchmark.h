#pragma once

// One group of figures; registers itself:  const Benchmark scene("Scene", [] { ... });
struct Benchmark {
    Benchmark(const char* name, void (*run)());
    const char* name;
    void (*run)();
    Benchmark* next;
};

void Print(const char* what, double value, const char* unit);
// Of this process: "VmRSS" now, "VmHWM" at most so far.
double Megabytes(const std::string& figure);
double BestMicroseconds(int rounds, const std::function<void()>& work);
