#pragma once
#include "match3/Obstacles/Obstacle.h"
#include "match3/Pieces/PieceTypePairs.h"

namespace Engine {
class Animator;
}

namespace Match3 {

class BreakablePiece;

// One or two layers under a tile's piece. Only what happens on that tile takes one away, and nothing does while
// it still grows.
class GrassObstacle : public Obstacle {
    DESCRIBED(GrassObstacle, Obstacle)
public:
    // SPAWN is the animator's flag, FINISHED the number of the state in which it has grown.
    enum class AnimationState { NONE, SPAWN, FINISHED };

    static GrassObstacle* On(const Tile& tile); // none where there is none
    // Turns the tile's grass into this, or lays new grass, which is one more to clear for the goal of
    // goalColor. False where none could be made.
    static bool Grow(const Tile& tile, ObstacleType grassType, PieceType color, PieceType goalColor);
    static bool IsBlockedOn(const Tile& tile);

    void SetObstacleType(ObstacleType type) override;
    void SetColorType(PieceType color) override;
    void SetTypeAndColor(ObstacleType grassType, PieceType color);
    void OnTileMatched(Object* source, int numHits) override;
    void OnAdjacentTileMatched(Match*, int) override {}
    bool BlocksFalling() const override { return false; }
    ObstacleLayer GetObstacleLayer() const override { return ObstacleLayer::BOTTOM; }
    bool IsValidSpawnLocation(const Tile& tile) const override {
        return !IsBlockedOn(tile) && On(tile) == nullptr;
    }
    bool IsGrass() const override { return true; }
    void OnHit(int numHits) override;
    void OnMatch() override;
    void SpawnIn() override;

    void ChangeSortOrder(int highestOrder);
    void ResetSortOrder();

protected:
    void OnCreated() override;

private:
    void OnFinished();

    std::vector<Ref<BreakablePiece>> _pieces; // the layers, from below
    Ref<Animator> _animator;
    std::vector<PieceTypeSceneObjectPair> _matchEffectTemplates;
    AnimationState _animationState = AnimationState::NONE;
};

}
