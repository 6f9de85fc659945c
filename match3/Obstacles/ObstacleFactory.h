#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Obstacles/ObstacleInfo.h"

namespace Match3 {

class Board;
class HelperObstacle;
class LevelConfigFile;
class Obstacle;

// Makes obstacles from the templates of the level's settings and registers them on the tiles they cover.
class ObstacleFactory : public Component {
    DESCRIBED(ObstacleFactory, Component)
public:
    static ObstacleFactory* Instance() { return _instance.Get(); }

    void CreateInitialObstacles(const Board& board, const LevelConfigFile& config);
    // None, and a line in the log, when there is no template or it does not fit.
    Obstacle* CreateObstacle(const ObstacleInfo& info, int x, int y, SceneObject* parent = nullptr);
    Obstacle* CreateObstacle(ObstacleType type, PieceType color, int x, int y);
    HelperObstacle* CreateHelperObstacle(ObstacleType helperType, Obstacle& parentObstacle, int x, int y,
                                         SceneObject* parent);

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<ObstacleFactory> _instance;
    Ref<SceneObject> _obstaclesParent;
};

}
