#pragma once
#include "match3/Obstacles/Strips/IceMachineObstacle.h"
#include "match3/Obstacles/Strips/IceMachineView.h"

namespace Match3 {

// How the ice machine looks in this game: a towel that is wound onto its roller.
class TowelObstacle : public IceMachineObstacle {
    DESCRIBED(TowelObstacle, IceMachineObstacle)
public:
    void SetObstacleType(ObstacleType type) override;
};

// The roller's mask is mirrored where the crusher's is turned.
class TowelObstacleView : public IceMachineView {
    DESCRIBED(TowelObstacleView, IceMachineView)
public:
    void UpdateMaskRotation(Directions direction);
};

}
