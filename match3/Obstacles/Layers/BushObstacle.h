#pragma once
#include "match3/Obstacles/BlockObstacle.h"

namespace Engine {
class Animator;
class SpriteRenderer;
struct Sprite;
}

namespace Match3 {

// Five hits fell it. It leaves two layers of grass on its tiles and on the ring round them.
class BushObstacle : public BlockObstacle {
    DESCRIBED(BushObstacle, BlockObstacle)
public:
    static constexpr int MAX_HITS = 5;
    static constexpr std::string_view SHAKE_TRIGGER = "RUN";

    void SetObstacleType(ObstacleType type) override;
    void OnHit(int numHits) override;
    void OnMatch() override;

private:
    void ShowSprite();
    void SpreadGrass() const;

    Ref<Animator> _animator;
    Ref<SpriteRenderer> _bushRenderer;
    bool _changeSpriteOnHit = true;
    std::vector<Ref<Sprite>> _bushSprites; // by the hits taken
    std::vector<Ref<SceneObject>> _onHitEffectTemplates;
    int _hitsTaken = 0;
};

}
