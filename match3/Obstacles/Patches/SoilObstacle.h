#pragma once
#include "common/Widgets/SpriteAutotiler.h"
#include "match3/Obstacles/Patches/PatchObstacle.h"

namespace Match3 {

// One tile's share of a patch of soil.
struct SoilCell {
    RECORD(SoilCell)
    std::vector<Ref<SpriteRenderer>> _backingStageObjects; // the first for the last hit
    Ref<SpriteAutotiler> _spriteAutotiler;
    int HitEffectIndex = 0;
};

class SoilHelperObstacle : public PatchHelperObstacle {
    DESCRIBED(SoilHelperObstacle, PatchHelperObstacle)
public:
    SoilCell Cell;
};

// Each of its tiles takes five hits. As soon as one is through, the whole patch goes, ring by ring from there,
// and every tile counts.
class SoilObstacle : public PatchObstacle, public IUnevenObstacle {
    DESCRIBED(SoilObstacle, PatchObstacle)
public:
    static constexpr int MAX_HITS = 5;

    bool IsMatching() const { return _isMatching; }
    std::vector<Tile*> GetTilesWithMostHits() const override;

    void SetObstacleType(ObstacleType type) override;
    bool CanBeHit() const override { return !_isMatching; }
    int CountsLeft() const override { return int(Tiles.size()); }
    using PatchObstacle::OnHit;
    void OnHit(int numHits, Tile& tile) override;
    void OnMatch() override; // its own tile is cleared

protected:
    std::vector<Ref<SoilHelperObstacle>> _helperObstacles;

private:
    SoilHelperObstacle* HelperOn(const Tile& tile) const;
    void ClearTile(const Tile& tile);
    Routine ChainReaction(Ref<Tile> startTile);

    SoilCell Cell; // of its first tile
    Ref<SceneObject> _visualParent;
    float _chainReactionDelay = 0.15f;
    std::vector<Ref<SceneObject>> _onHitEffectTemplates; // of a tile's first hit, its second ...
    bool _isMatching = false;
};

}
