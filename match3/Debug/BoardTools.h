#pragma once
#include "common/Debug/DebugComponents.h"
#include "match3/Obstacles/ObstacleType.h"
#include "match3/Pieces/PieceType.h"

// Small tools that a developer puts into a level's scene. A place outside the board changes nothing.

namespace Match3 {

class Match3InGameDebugController;
class Tile;

class DebugPlaceObstacle : public DebugRunnable {
    DESCRIBED(DebugPlaceObstacle, DebugRunnable)
public:
    Vector2Int _boardPos;
    ObstacleType _obstacleType{};

protected:
    void Run() override;
};

class DebugReplacePiece : public DebugRunnable {
    DESCRIBED(DebugReplacePiece, DebugRunnable)
public:
    Vector2Int _position;
    PieceType _pieceType = PieceType::GUMMY_CONTAINER_HORIZONTAL;

protected:
    void Run() override;
};

// Marked places. The marks are switched off in every build.
class DebugTiles : public Component {
    DESCRIBED(DebugTiles, Component)
public:
    static DebugTiles* Instance() { return _instance.Get(); }
    static bool IsDebugTile(const Tile*) { return false; }

    bool UseDebugTiles = false;
    std::vector<Vector2Int> DebugTilePositions;

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<DebugTiles> _instance;
};

// These two only name keys; they listen to none.
class DebugKeys : public Component {
    DESCRIBED(DebugKeys, Component)
private:
    std::string _endGameWin = "E", _endGameLose = "R";
};

class PKXDebugKeys : public Component {
    DESCRIBED(PKXDebugKeys, Component)
private:
    std::string _previousLevelKeyCode = "B", _nextLevelKeyCode = "N";
    Ref<Match3InGameDebugController> _debugController;
};

}
