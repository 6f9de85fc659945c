#pragma once
#include "match3/Obstacles/Obstacle.h"

namespace Engine {
class Animator;
}

namespace Match3 {

// Lies over one tile: pieces fall through under it but can't be matched there. Any one hit takes it away. While
// it is still being poured it neither blocks nor takes hits.
class HoneyObstacle : public Obstacle {
    DESCRIBED(HoneyObstacle, Obstacle)
public:
    // SPAWN is the animator's flag, FINISHED the number of the state that ends it.
    enum class AnimationState { NONE, SPAWN, FINISHED };

    void SetObstacleType(ObstacleType type) override;
    void OnTileMatched(Object* source, int numHits) override;
    void OnAdjacentTileMatched(Match* match, int numHits) override;
    bool BlocksFalling() const override { return false; }
    bool BlocksMatching() const override {
        return _animationState == AnimationState::NONE && !_blockingMatchingPiece;
    }
    ObstacleLayer GetObstacleLayer() const override { return ObstacleLayer::TOP; }
    bool IsValidSpawnLocation(const Tile& tile) const override;
    bool FeelsMatchBeside(PieceType) const override { return !YieldsOnlyToPowerups(); }
    void OnHit(int numHits) override;
    void OnMatch() override { CountAndLeave(); }
    void SpawnIn() override;

protected:
    void OnCreated() override;

    std::string _matchSfx;

private:
    void OnFinished();
    Routine LetPieceGo();

    Ref<SceneObject> _onMatchedEffectTemplate;
    Ref<SceneObject> _restParent;
    Ref<Animator> _animator;             // without one it is there at once
    bool _blockingMatchingPiece = false; // what was matched when it came still goes
    AnimationState _animationState = AnimationState::NONE;
};

// The same cover, but only a powerup lifts it.
class RoofTileObstacle : public HoneyObstacle {
    DESCRIBED(RoofTileObstacle, HoneyObstacle)
public:
    void SetObstacleType(ObstacleType type) override;
    void OnTileMatched(Object* source, int numHits) override;
    bool YieldsOnlyToPowerups() const override { return true; }
};

}
