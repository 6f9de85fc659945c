/*
 * Declares a safe that yields only to powerups, with its count starting at MAX_HITS.
 */
#pragma once
#include "match3/Obstacles/BlockObstacle.h"

namespace Engine {
class Animator;
class SpriteRenderer;
}

namespace Match3 {

// Opens at the fifth hit of a powerup and looks worse after each.
class SafeObstacle : public BlockObstacle {
    DESCRIBED(SafeObstacle, BlockObstacle)
public:
    static constexpr int MAX_HITS = 5;
    static constexpr std::string_view SHAKE_TRIGGER = "SHAKE";

    void SetObstacleType(ObstacleType type) override;
    bool YieldsOnlyToPowerups() const override { return true; }
    void OnHit(int numHits) override;
    void OnMatch() override;

private:
    std::vector<Ref<SpriteRenderer>> _pieceRenderers;
    Ref<Animator> _animator;
    std::vector<Ref<SceneObject>> _onHitEffectTemplates;
    // Goes up by one with each call of OnHit, while HitsRemaining falls by numHits, so the two
    // need not keep step.
    int _hitEffectIndex = 0;
};

}
