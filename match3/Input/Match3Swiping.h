#pragma once
#include "engine/Core/AppStatic.h"
#include "engine/Scene/Component.h"
#include "match3/Board/Directions.h"

namespace Match3 {

class Tile;

// One way to tell that a held piece is being pushed, and where to. SwipeManager asks the chosen one.
class Match3Swiping : public Component {
    DESCRIBED(Match3Swiping, Component)
public:
    virtual void StartSwiping() = 0;
    // The same answer again at each call, until the drag is over.
    virtual Directions CheckForSwipe() = 0;
    virtual void StopSwiping() {}
};

// By how far the finger has come since it went down. The longer way decides.
class GameDistanceMatch3Swiping : public Match3Swiping {
    DESCRIBED(GameDistanceMatch3Swiping, Match3Swiping)
public:
    // Of the whole run, in board units.
    static float DistanceForSwipe() { return *DISTANCE_FOR_SWIPE; }
    static void SetDistanceForSwipe(float distance) { *DISTANCE_FOR_SWIPE = distance; }
    static Directions DirectionOf(Vector2 offset);

    void StartSwiping() override;
    Directions CheckForSwipe() override;

private:
    static inline AppStatic<float> DISTANCE_FOR_SWIPE{[] { return 0.53f; }};
    Vector2 _startPos;
};

// As soon as the finger is over another tile.
class TileSwitchMatch3Swiping : public Match3Swiping {
    DESCRIBED(TileSwitchMatch3Swiping, Match3Swiping)
public:
    void StartSwiping() override;
    Directions CheckForSwipe() override;

private:
    Ref<Tile> _startTile;
};

}
