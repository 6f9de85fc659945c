/*
 * Declares an obstacle that leaves the release itself to its base class and supplies the hits that
 * lead to it and the throw of each bird.
 */
#pragma once
#include "match3/Obstacles/Spawners/ReleasingObstacle.h"

namespace Engine {
class Animator;
class SpriteRenderer;
}

namespace Match3 {

class BirdhouseFlyingGem;

// Five hits open it. Three birds fly out and land as ducks, as high up as they can.
class BirdhouseObstacle : public ReleasingObstacle {
    DESCRIBED(BirdhouseObstacle, ReleasingObstacle)
public:
    static constexpr int MAX_HITS = 5, NUM_BIRDS_TO_SPAWN = 3;
    static constexpr std::string_view ADVANCE_TRIGGER = "ADVANCE";

    void SetObstacleType(ObstacleType type) override;
    void OnTileMatched(Object* source, int numHits) override;
    void OnHit(int numHits) override;
    void OnMatch() override;

protected:
    bool AttemptToSpawn() override;

private:
    static bool IsAvailableTile(const Tile* tile);
    static Tile* ChooseTile();

    // Indexed by the hits that are left, through ShowStage.
    std::vector<Ref<SpriteRenderer>> _pieceRenderers;
    Ref<BirdhouseFlyingGem> _flyingBirdTemplate;
    Ref<Animator> _animator;
    // When set, OnHit no longer switches the stage renderers itself.
    bool _changeVisibleStageThroughAnimation = false;
    std::vector<Ref<SceneObject>> _onHitEffectTemplates;
    // Counts calls of OnHit rather than hits, so it can lag behind the hits taken.
    int _hitEffectIndex = 0;
};

}
