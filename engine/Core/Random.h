#pragma once
#include "engine/Core/Math.h"

namespace Engine {

// A stream of random numbers that is the same on every machine for the same seed: nothing here is left to the
// standard library, whose distributions differ. A test may override Next to choose what comes.
class RandomSource {
public:
    explicit RandomSource(std::uint64_t seed);
    virtual ~RandomSource() = default;

    virtual std::uint64_t Next();

    // From min up to, but without, max; min where there is nothing between them.
    int Range(int min, int max);
    // Both ends can come.
    float Range(float min, float max);
    Vector2 InsideUnitCircle();

    template <class List>
    void Shuffle(List& list) {
        for (int i = static_cast<int>(list.size()) - 1; i > 0; i--) std::swap(list[i], list[Range(0, i + 1)]);
    }

private:
    std::uint64_t _state[4];
};

// The sources that the whole game draws from. Shuffles have their own, so that mixing a list does not change
// what falls on the board. Seeded by chance until somebody calls Seed.
class Random {
public:
    static void Seed(std::uint64_t seed);

    static int Range(int min, int max) { return Main().Range(min, max); }
    static float Range(float min, float max) { return Main().Range(min, max); }
    // From 0 to 1, both ends included.
    static float Value() { return Main().Range(0.0f, 1.0f); }
    static Vector2 InsideUnitCircle() { return Main().InsideUnitCircle(); }
    template <class List>
    static void Shuffle(List& list) {
        Shuffles().Shuffle(list);
    }

    static RandomSource& Main();
    static RandomSource& Shuffles();
    static void SetMain(std::shared_ptr<RandomSource> source);
};

}
