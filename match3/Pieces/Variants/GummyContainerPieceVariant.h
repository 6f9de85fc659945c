#pragma once
#include "match3/Pieces/PieceVariant.h"

namespace Match3 {

class ObstacleSpawnedFlyingObstacle;

// Lies over two tiles. Two hits break it, and a gummy crate flies out of each.
class GummyContainerPieceVariant : public PieceVariant {
    DESCRIBED(GummyContainerPieceVariant, PieceVariant)
public:
    static constexpr int HITS_TO_BREAK = 2;
    static constexpr std::string_view ANIMATOR_PARAM = "NumHits";

    void OnSelected() override;
    bool OnMatched(int numHits, Object* source, Match* match) override;

private:
    Ref<Animator> _animator;
    int _gummyWidth = 1, _gummyHeight = 1;
    Ref<ObstacleSpawnedFlyingObstacle> _flyingTemplate;
    Ref<SceneObject> _onHitParticlesTemplate;
};

}
