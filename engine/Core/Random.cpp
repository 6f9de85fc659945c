/*
 * Produces repeatable random numbers from a seed and holds the two sources the game shares. Each
 * draw goes through the virtual Next, and the ranges and the circle are worked out from its bits
 * by fixed arithmetic. The result therefore depends on the number and order of draws as well as on
 * the seed.
 */
#include "engine/Core/Random.h"

#include "engine/Core/AppStatic.h"
#include <random>

namespace Engine {

// splitmix64: spreads a seed, however small, over the whole state.
static std::uint64_t Spread(std::uint64_t& seed) {
    // Advances the caller's seed as well, so repeated calls yield different words.
    std::uint64_t mixed = seed += 0x9e3779b97f4a7c15;
    mixed = (mixed ^ (mixed >> 30)) * 0xbf58476d1ce4e5b9;
    mixed = (mixed ^ (mixed >> 27)) * 0x94d049bb133111eb;
    return mixed ^ (mixed >> 31);
}

static std::uint64_t Rotated(std::uint64_t value, int bits) {
    // Expects bits from 1 to 63; 0 would shift by the full 64, which is undefined.
    return (value << bits) | (value >> (64 - bits));
}

RandomSource::RandomSource(std::uint64_t seed) {
    for (auto& word : _state) word = Spread(seed);
}

// xoshiro256**
std::uint64_t RandomSource::Next() {
    const std::uint64_t result = Rotated(_state[1] * 5, 7) * 9;
    const std::uint64_t shifted = _state[1] << 17;
    _state[2] ^= _state[0];
    _state[3] ^= _state[1];
    _state[1] ^= _state[2];
    _state[0] ^= _state[3];
    _state[2] ^= shifted;
    _state[3] = Rotated(_state[3], 45);
    return result;
}

int RandomSource::Range(int min, int max) {
    if (max <= min) return min;
    // Widened first, because max - min can exceed an int.
    const auto count = static_cast<std::uint64_t>(static_cast<std::int64_t>(max) - min);
    // Scales the upper 32 bits to 0 up to count - 1. For Range(0, 6), upper bits of 0x80000000
    // give half of 6, so 3.
    return static_cast<int>(min + static_cast<std::int64_t>(((Next() >> 32) * count) >> 32));
}

float RandomSource::Range(float min, float max) {
    constexpr int bits = 24;
    // Divides by the largest 24-bit value, not by 2^24, so that the share can reach exactly 1.
    const double share = static_cast<double>(Next() >> (64 - bits)) / ((1 << bits) - 1);
    return static_cast<float>(min + (static_cast<double>(max) - min) * share);
}

Vector2 RandomSource::InsideUnitCircle() {
    // Drawn from the square around it: sine and cosine are not the same everywhere.
    for (int i = 0; i < 100; i++) {
        const float x = Range(-1.0f, 1.0f);
        const float y = Range(-1.0f, 1.0f);
        if (x * x + y * y <= 1) return {x, y};
    }
    // Reached when an overridden Next keeps missing the circle: a constant 0 gives (-1, -1) each
    // time, and the centre is the answer.
    return {};
}

namespace {

std::shared_ptr<RandomSource> ByChance() {
    std::random_device chance;
    return std::make_shared<RandomSource>((static_cast<std::uint64_t>(chance()) << 32) | chance());
}

AppStatic<std::shared_ptr<RandomSource>> mainSource{ByChance};
AppStatic<std::shared_ptr<RandomSource>> shuffleSource{ByChance};

}

// The shuffle source gets the inverted seed, so the two streams do not run alike.
void Random::Seed(std::uint64_t seed) {
    *mainSource = std::make_shared<RandomSource>(seed);
    *shuffleSource = std::make_shared<RandomSource>(~seed);
}

RandomSource& Random::Main() {
    return **mainSource;
}
RandomSource& Random::Shuffles() {
    return **shuffleSource;
}
// Replaces the main source alone; shuffles go on with theirs.
void Random::SetMain(std::shared_ptr<RandomSource> source) {
    *mainSource = std::move(source);
}

}
