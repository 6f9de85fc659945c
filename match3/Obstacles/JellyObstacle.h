#pragma once
#include "match3/Obstacles/JellyManager.h"
#include "match3/Obstacles/Obstacle.h"

namespace Common {
class SpriteAutotiler;
}
namespace Engine {
class Animator;
class AnimatorStateHandler;
class SpriteRenderer;
}

namespace Match3 {

// What the jelly's visuals hang from while they grow in from that side.
struct JellyAnimationAnchor {
    RECORD(JellyAnimationAnchor)
    JellySpawnOrigin PivotOrigin = JellySpawnOrigin::NONE;
    Ref<SceneObject> PivotParent;
};

// The jelly under one tile's piece. Hits do nothing to it. JellyManager says when it grows.
class JellyObstacle : public Obstacle {
    DESCRIBED(JellyObstacle, Obstacle)
public:
    // Number 2 of the animator ends the growing; the names from CENTER on are its triggers.
    enum class AnimationState {
        NONE,
        IDLE,
        DONE,
        CENTER,
        RIGHT_TO_LEFT,
        LEFT_TO_RIGHT,
        BOTTOM_TO_TOP,
        TOP_TO_BOTTOM,
    };

    bool IsAnimating() const { return _isAnimating; }
    bool DoneAnimating() const { return _doneAnimating; }

    void SetObstacleType(ObstacleType type) override;
    void OnTileMatched(Object*, int) override {}
    void OnAdjacentTileMatched(Match*, int) override {}
    bool BlocksFalling() const override { return false; }
    ObstacleLayer GetObstacleLayer() const override { return ObstacleLayer::BOTTOM; }
    void OnHit(int) override {}
    void OnMatch() override {}

    using Obstacle::TakeAway;

    using Obstacle::SpawnIn;
    void SpawnIn(JellySpawnOrigin origin); // it counts, and waits for its turn to grow
    void StartAnimate();
    void BuildBorders(const JellyManager::Neighbours& grid);
    void ChangeSortOrder(int order);
    void ResetSortOrder();

private:
    void OnAnimateDone();

    Ref<SpriteAutotiler> _spriteAutotiler;
    Ref<SpriteRenderer> _backgroundRend;
    std::vector<Ref<SpriteRenderer>> _borderRends;
    Ref<Animator> _animator;
    Ref<AnimatorStateHandler> _animatorStateHandler;
    Ref<SceneObject> _mainVisualsTransform;
    std::vector<JellyAnimationAnchor> _animationAnchors;
    Ref<SceneObject> _onSpawnedEffectTemplate;
    int _startLayerOrder = 0;
    JellySpawnOrigin _spawnOrigin = JellySpawnOrigin::NONE;
    bool _isAnimating = false, _doneAnimating = false;
};

}
