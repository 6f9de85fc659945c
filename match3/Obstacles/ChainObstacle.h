#pragma once
#include "match3/Obstacles/BreakablePiece.h"
#include "match3/Obstacles/Obstacle.h"

namespace Engine {
class Animator;
class AnimatorStateHandler;
}

namespace Match3 {

// One link of a chain.
class ChainBreakablePiece : public BreakablePiece {
    DESCRIBED(ChainBreakablePiece, BreakablePiece)
public:
    enum class AnimationState { NONE, SHAKE };

    void Shake();

protected:
    void OnCreated() override;

private:
    void OnShakeComplete();

    Ref<Animator> _animator;
    Ref<AnimatorStateHandler> _animatorStateHandler;
};

// Locks the piece on its tile. Matches do nothing to it: only powerups and consumables break it, a link with
// each hit. No goal counts chains.
class ChainObstacle : public Obstacle {
    DESCRIBED(ChainObstacle, Obstacle)
public:
    void SetObstacleType(ObstacleType type) override;
    void OnTileMatched(Object* source, int numHits) override;
    void OnAdjacentTileMatched(Match*, int) override {}
    bool BlocksFalling() const override { return true; }
    bool BlocksMatching() const override; // where honey covers it, honey decides
    bool YieldsOnlyToPowerups() const override { return true; }
    void OnHit(int numHits) override;
    void OnMatch() override;

private:
    std::vector<Ref<ChainBreakablePiece>> _pieces; // one for each hit that is left, and spare ones
    Ref<SceneObject> _onMatchedEffectTemplate;
};

}
