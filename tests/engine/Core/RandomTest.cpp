/*
 * Pins down the random numbers: the exact sequence of a seed, the ends of a range, an even spread,
 * and a shuffle that leaves the shared sequence where it was.
 */
#include "engine/Core/Random.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(Random, TheSameOnEveryMachine) {
    // A change here changes every recorded run.
    RandomSource source(1);
    EXPECT_EQ(source.Next(), 12966619160104079557u);
    EXPECT_EQ(source.Range(0, 1000), 520);
    EXPECT_EQ(source.Range(0.0f, 1.0f), 0.57410574f);
}

TEST(Random, EndsAreReachedAndKept) {
    // The ranges draw from Next, so a fixed value in its place shows what the lowest and highest
    // raw numbers turn into.
    struct Given : RandomSource {
        Given() : RandomSource(0) {}
        std::uint64_t Next() override { return value; }
        std::uint64_t value = 0;
    } given;
    EXPECT_EQ(given.Range(-3, 5), -3);
    EXPECT_EQ(given.Range(-0.5f, 2.0f), -0.5f);
    given.value = ~0ull;
    // Whole numbers leave out the upper end and fractions include it: the highest raw number gives
    // 4 here, but 2.0 below.
    EXPECT_EQ(given.Range(-3, 5), 4);
    EXPECT_EQ(given.Range(-0.5f, 2.0f), 2.0f);
    // The width of this range, 2^32 - 1, does not fit an int.
    EXPECT_EQ(given.Range(std::numeric_limits<int>::min(), std::numeric_limits<int>::max()),
              std::numeric_limits<int>::max() - 1);
    EXPECT_EQ(given.Range(4, 4), 4);
    EXPECT_EQ(given.InsideUnitCircle(), Vector2());
}

TEST(Random, EvenlySpread) {
    RandomSource source(7);
    int counts[6] = {};
    for (int i = 0; i < 60000; i++) counts[source.Range(0, 6)]++;
    for (int count : counts) EXPECT_NEAR(count, 10000, 500);
    for (int i = 0; i < 1000; i++) EXPECT_LE(source.InsideUnitCircle().Length(), 1.0f);
}

TEST(Random, ShufflesDoNotDisturbTheRest) {
    std::vector<int> list{1, 2, 3, 4, 5, 6, 7, 8, 9};
    Random::Seed(3);
    const int first = Random::Range(0, 1 << 30);
    Random::Seed(3);
    Random::Shuffle(list);
    // The same number as straight after the seed, so Shuffle took nothing from the shared source.
    EXPECT_EQ(Random::Range(0, 1 << 30), first);
    EXPECT_FALSE(std::is_sorted(list.begin(), list.end()));
    std::sort(list.begin(), list.end());
    EXPECT_EQ(list, (std::vector<int>{1, 2, 3, 4, 5, 6, 7, 8, 9}));
}
