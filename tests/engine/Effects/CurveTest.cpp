/*
 * Reads curves from JSON and checks their values: a number is a constant, a string names a
 * ready-made shape, an array lists points with or without tangents.
 */
#include "engine/Effects/Curve.h"

#include "engine/Core/Json.h"

#include <gtest/gtest.h>

using namespace Engine;

static Curve Read(const char* text) {
    Curve curve;
    CustomValue<Curve>::FromJson(curve, Json::Parse(text));
    return curve;
}

TEST(Curve, ReadsItsForms) {
    // The last of four numbers is the slope on leaving a point: halfway from [0, 0, 0, 4] to [2,
    // 0, 0, 0] the cubic gives 0.125 * 4 * 2 = 1. Flat tangents give 3t² - 2t³, which is 0.15625
    // at 0.25.
    const struct {
        const char* text;
        float time, value;
    } cases[] = {
        {"3", 0.4f, 3},
        {"\"Smooth\"", 0.5f, 0.5f},
        {"\"FadeOut\"", 1, 0},
        {"[[0, 1], [2, 5]]", 1, 3},  // a straight line between two points
        {"[[2, 5], [0, 1]]", 1, 3},  // in any order
        {"[[0, 1], [2, 5]]", -1, 1}, // clamped
        {"[[0, 1], [2, 5]]", 9, 5},
        {"[[0, 0, 0, 0], [1, 1, 0, 0]]", 0.25f, 0.15625f},
        {"[[0, 0, 0, 4], [2, 0, 0, 0]]", 1, 1},     // a tangent counts per unit of time
        {"[[0, 0], [1, 1], [1, 5], [2, 5]]", 1, 5}, // a jump
    };
    for (const auto& [text, time, value] : cases)
        EXPECT_FLOAT_EQ(Read(text).At(time), value) << text << " at " << time;
}

TEST(Curve, RefusesWhatIsNoCurve) {
    // Among them a misspelt name, a point without a value, and a list that mixes points with and
    // without tangents.
    for (const char* text : {"\"Smoth\"", "[]", "[[1]]", "[[0, 1], [1, 2, 0, 0]]", "{}", "[1, 2]"}) {
        EXPECT_THROW(Read(text), JsonError) << text;
    }
}

TEST(Curve, NeverSwingsBeyondItsPoints) {
    // The level stretch beside steep ends is where a plain smooth spline would overshoot 1.
    const Curve curve = Read("[[0, 0], [0.1, 1], [0.9, 1], [1, 0.5]]");
    for (int i = 0; i <= 100; i++) {
        EXPECT_GE(curve.At(float(i) / 100), 0);
        EXPECT_LE(curve.At(float(i) / 100), 1);
    }
}

TEST(Curve, SurvivesBeingWritten) {
    for (const char* text : {"2.5", "\"Pop\"", "[[0, 1], [0.3, 2], [1, 0]]"}) {
        const Curve curve = Read(text);
        EXPECT_EQ(Read(CustomValue<Curve>::ToJson(curve).ToText().c_str()), curve) << text;
    }
}
