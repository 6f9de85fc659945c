#pragma once
#include "engine/Core/Object.h"
#include "match3/Board/Directions.h"
#include "match3/Obstacles/ObstacleType.h"
#include "match3/Pieces/PieceType.h"

namespace Match3 {

class Tile;

// How one obstacle is placed.
struct ObstacleInfo {
    Match3::ObstacleType ObstacleType = Match3::ObstacleType::NONE;
    PieceType ColorType = PieceType::NONE;
    std::vector<PieceType> IgnoreColorTypes;
    int Width = -1, Height = -1; // below 1: the template's
    Directions Direction = Directions::NONE;
    int HitsRemaining = 1;
    int Index = 0;                         // in the level's list of obstacles
    std::vector<Vector2Int> TilePositions; // in place of width and height
};

// Where a rocket-bomb went off. All its rockets share it, so that together they count as one source.
class HitterInfo : public Object {
    DESCRIBED(HitterInfo, Object)
public:
    Vector2Int Origin;
    bool HitObstacleBlocksMatching = false;
};

// What obstacles and pieces must know of a hit's source to count it. Rockets and helicopters are these.
class IRocket {
public:
    virtual HitterInfo* GetHitterInfo() const = 0; // none unless a rocket-bomb fired it
protected:
    ~IRocket() = default;
};
// An obstacle whose tiles wear out one by one.
class IUnevenObstacle {
public:
    virtual std::vector<Tile*> GetTilesWithMostHits() const = 0; // that are nearest to their end

protected:
    ~IUnevenObstacle() = default;
};
class IHelicopter {
protected:
    virtual ~IHelicopter() = default;
};

}
