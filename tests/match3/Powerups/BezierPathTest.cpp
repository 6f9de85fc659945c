/*
 * Checks which points a BezierPath stores and how it answers at and past its end.
 */
#include "match3/Powerups/BezierPath.h"

#include <gtest/gtest.h>

using namespace Match3;

TEST(BezierPath, StoresItsWayButForTheEnd) {
    BezierPath path;
    EXPECT_FALSE(path.GetPosition(0.5f));
    path.CreateBezier2({0, 0}, {2, 4}, {4, 0}, 4);
    EXPECT_EQ(path.GetVertex(0), Vector3(0, 0));
    // Halfway, the control point weighs a half and each end a quarter: x = 1 + 1, y = 2.
    EXPECT_EQ(path.GetVertex(2), Vector3(2, 2));
    EXPECT_FALSE(path.GetVertex(4));
    path.SetEndPoint({8, 0});
    EXPECT_EQ(path.GetPosition(2), Vector3(8, 0));
    EXPECT_EQ(path.GetVertex(2), Vector3(2, 2));
}

TEST(BezierPath, KnowsHowFarAPointIs) {
    BezierPath path;
    path.CreateBezier3({}, {}, {}, {}, 10);
    EXPECT_TRUE(path.IsTOrMorePercentThroughCurve(0.5f, 5));
    EXPECT_FALSE(path.IsTOrMorePercentThroughCurve(0.5f, 4));
    EXPECT_FALSE(path.IsTOrMorePercentThroughCurve(1.5f, 9));
    // Index 10 is the end itself, which has no stored vertex.
    EXPECT_FALSE(path.IsTOrMorePercentThroughCurve(0.5f, 10));
}
