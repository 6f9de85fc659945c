#pragma once

// One group of figures; registers itself:  const Benchmark scene("Scene", [] { ... });
// Each runs in a process of its own: none finds warm what another has left, and the memory is its own.
struct Benchmark {
    Benchmark(const char* name, void (*run)());
    const char* name;
    void (*run)();
    Benchmark* next;
};

struct Options {
    std::string profile; // an old one; empty for none
    int days = 366;      // its age
    std::vector<std::string> screens;
    double launch = 0; // the milliseconds that the program took to reach its first line
};
const Options& GivenOptions();

// In milliseconds: on the wall's clock, and what this thread had of the processor.
struct Cost {
    double wall = 0, processor = 0;

    static Cost SoFar();
    Cost operator+(Cost other) const { return {wall + other.wall, processor + other.processor}; }
    Cost operator-(Cost other) const { return {wall - other.wall, processor - other.processor}; }
    Cost operator/(double parts) const { return {wall / parts, processor / parts}; }
    friend Cost Least(Cost a, Cost b) {
        return {std::min(a.wall, b.wall), std::min(a.processor, b.processor)};
    }
    friend Cost Most(Cost a, Cost b) {
        return {std::max(a.wall, b.wall), std::max(a.processor, b.processor)};
    }
};

Cost CostOf(const std::function<void()>& work);
Cost LeastOf(int rounds, const std::function<Cost()>& measure);
double BestMicroseconds(int rounds, const std::function<void()>& work);
// Of this process: "VmRSS" now, "VmHWM" at most so far.
double Megabytes(const std::string& figure);

// For what must find nothing warm. The result comes back as plain bytes.
void FillInOwnProcess(void* result, size_t size, const std::function<void()>& fill);
template <class Result>
Result InOwnProcess(const std::function<Result()>& measure) {
    static_assert(std::is_trivially_copyable_v<Result>);
    Result result{};
    FillInOwnProcess(&result, sizeof(result), [&] { result = measure(); });
    return result;
}

void Print(const std::string& what, double value, const char* unit);
void Print(const std::string& what, Cost cost);
