#pragma once
#include "match3/Obstacles/Obstacle.h"

namespace Match3 {

// Base of what stands in the pieces' place and takes hits by the usual rules: once from each powerup on its
// tiles, once from each match beside it. The kinds say what a hit does.
class BlockObstacle : public Obstacle {
    DESCRIBED(BlockObstacle, Obstacle)
public:
    void OnTileMatched(Object* source, int numHits) override;
    void OnAdjacentTileMatched(Match* match, int numHits) override;
    bool BlocksFalling() const override { return true; }
    bool FeelsMatchBeside(PieceType) const override { return !YieldsOnlyToPowerups(); }

protected:
    void OnDestroyed() override { SetAtWork(false); }
    // While something is still to come of a hit, the board does not rest.
    void SetAtWork(bool isAtWork);
    void ShowMatchedEffect() const;
    void Burst(); // the effect, and it is gone

    Ref<SceneObject> _onMatchedEffectTemplate;

private:
    Ref<SceneObject> _busyMark;
};

// One that holds things of several colours. A match beside it takes one of its own colour; whatever hits its
// tiles counts as a powerup, which takes any.
class ColorBlockObstacle : public BlockObstacle {
    DESCRIBED(ColorBlockObstacle, BlockObstacle)
public:
    void OnAdjacentTileMatched(Match* match, int numHits) override;
    int CountsLeft() const override { return HitsRemaining; }
    void OnHit(int numHits) override { OnHit(numHits, PieceType::BOMB); }
    virtual void OnHit(int numHits, PieceType color) = 0;
};

}
