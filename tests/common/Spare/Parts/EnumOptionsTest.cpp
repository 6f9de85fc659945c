/*
 * Reads and writes an EnumOptions table inside a described record and checks that it ends up with
 * one value per enumerator, whatever the JSON lacks or has too many of. Each case is also written
 * out and read back.
 */
#include "common/Spare/Parts/EnumOptions.h"

#include "engine/Core/Describe.h"

#include <gtest/gtest.h>

using namespace Common;

namespace {

enum class Weather { Fog = -1, Sun = 0, Rain = 1 };

struct Prices {
    RECORD(Prices)
    EnumOptions<Weather, int> byWeather;
};
DESCRIBE(Prices) {
    Field<&Self::byWeather>();
}

}

TEST(EnumOptions, HoldsOneValueForEachOfTheEnumeration) {
    // Position decides, not the key: the lone entry keyed "Rain" fills Sun and gives 1, 0, 0.
    // Missing entries become 0, and a fourth and fifth are dropped.
    const struct {
        const char* json;
        int sun, rain, fog;
    } cases[] = {
        {R"({"byWeather":[{"Value":1},{"Value":2},{"Value":3}]})", 1, 2, 3}, // negative values come last
        {R"({"byWeather":[{"Value":1},{"Value":2},{"Value":3},{"Value":4},{"Value":5}]})", 1, 2, 3},
        {R"({"byWeather":[{"Key":"Rain","Value":1}]})", 1, 0, 0},
        {R"({"byWeather":[]})", 0, 0, 0},
    };
    for (const auto& c : cases) {
        Prices prices;
        EXPECT_EQ(prices.byWeather.GetOption(Weather::Sun), 0);
        FromJson(prices, c.json);
        EXPECT_EQ(prices.byWeather.Options().size(), 3u) << c.json;
        EXPECT_EQ(prices.byWeather.GetOption(Weather::Sun), c.sun) << c.json;
        EXPECT_EQ(prices.byWeather.GetOption(Weather::Rain), c.rain) << c.json;
        EXPECT_EQ(prices.byWeather.GetOption(Weather::Fog), c.fog) << c.json;
        Prices again;
        FromJson(again, ToJson(prices));
        EXPECT_EQ(again.byWeather.GetOption(Weather::Rain), c.rain) << c.json;
    }
    EXPECT_EQ(ToJson(Prices()),
              R"({"byWeather":[{"Key":"Sun","Value":0},{"Key":"Rain","Value":0},{"Key":"Fog","Value":0}]})");
}
