/*
 * Checks how a finger's way becomes a direction. The first tests ask the plain functions with
 * offsets, the later ones ask a SwipeManager, which needs a mode set and StartSwiping called
 * before CheckForSwipe can compare places.
 */
#include "match3/Input/SwipeManager.h"
#include "tests/match3/Input/PlayedBoardFixture.h"

using namespace Match3;

TEST(SwipingTest, TheLongerWayDecides) {
    struct {
        Vector2 offset;
        Directions direction;
    } const cases[] = {
        {{0.53f, 0}, Directions::NONE},    {{0.54f, 0}, Directions::RIGHT},
        {{-0.6f, 0.7f}, Directions::UP},   {{0.6f, -0.6f}, Directions::RIGHT},
        {{0.3f, -0.9f}, Directions::DOWN}, {{-0.8f, 0.1f}, Directions::LEFT},
    };
    for (const auto& one : cases) {
        EXPECT_EQ(GameDistanceMatch3Swiping::DirectionOf(one.offset), one.direction)
            << one.offset.x << " " << one.offset.y;
    }
}

TEST(DirectionsTest, OnlyAStepToANeighbourHasOne) {
    // There and back: the offset of each of the five values must give that value again. A diagonal
    // or a step of two tiles gives NONE.
    for (int i = 0; i < 5; i++) EXPECT_EQ(ToDirections(OffsetOf(Directions(i))), Directions(i));
    for (const Vector2 way : {Vector2(0.7f, 0.7f), Vector2(2, 0), Vector2(1, 1)})
        EXPECT_EQ(ToDirections(way), Directions::NONE) << way.x;
}

class SwipeModeTest : public PlayedBoardTest {};

TEST_F(SwipeModeTest, ByTileTheFingersTileCounts) {
    Play({"GRYPG", "RBBGB", "YPGRY", "RYPGP"});
    SwipeManager& swipes = *SwipeManager::Instance();
    swipes.SetSwipeMode<TileSwitchMatch3Swiping>();
    Input().OnPauseGame(); // only the swipes are of interest
    Press(2, 1);
    swipes.StartSwiping();
    struct {
        int x, y;
        // Seen from 2,1. The finger at 3,2 is one tile off on both axes and at 0,3 two tiles; both
        // ties are settled horizontally, as with distances.
        Directions direction;
    } const cases[] = {{3, 2, Directions::RIGHT},
                       {2, 3, Directions::UP},
                       {2, 0, Directions::DOWN},
                       {0, 3, Directions::LEFT},
                       {2, 1, Directions::NONE}};
    for (const auto& one : cases) {
        MoveTo(one.x, one.y);
        EXPECT_EQ(swipes.CheckForSwipe(), one.direction) << one.x << " " << one.y;
    }
    Touch(TouchPhase::Moved, {1, 1});
    EXPECT_EQ(swipes.CheckForSwipe(), Directions::NONE); // beside the board
}

TEST_F(SwipeModeTest, WhatIsMissingIsLogged) {
    // A manager made on a bare object has no swiping implementation to find, so both calls log
    // what is missing, and the check still answers NONE.
    SwipeManager& swipes = *SceneObject::Create("Swipes")->AddComponent<SwipeManager>();
    EXPECT_EQ(swipes.CheckForSwipe(), Directions::NONE);
    EXPECT_TRUE(log.Has("No swiping implementation selected"));
    swipes.SetSwipeMode<TileSwitchMatch3Swiping>();
    EXPECT_TRUE(log.Has("Cannot find swiping implementation: TileSwitchMatch3Swiping"));
}
