#pragma once
#include "match3/Obstacles/Obstacle.h"
#include "match3/Pieces/PieceTypePairs.h"

namespace Engine {
class SpriteRenderer;
}

namespace Match3 {

class BreakablePhysicsPiece;
class PieceTypeParticleRecolorer;

// A box in a piece's place. Its type says how many hits it takes; each but the last knocks a board off. A
// coloured one takes hits from the side only from matches of its colour.
class CrateObstacle : public Obstacle {
    DESCRIBED(CrateObstacle, Obstacle)
public:
    void SetObstacleType(ObstacleType type) override;
    void SetColorType(PieceType color) override;
    void OnTileMatched(Object* source, int numHits) override;
    void OnAdjacentTileMatched(Match* match, int numHits) override;
    bool BlocksFalling() const override { return true; }
    bool FeelsMatchBeside(PieceType color) const override {
        return _colorType == PieceType::NONE || color == _colorType;
    }
    void OnHit(int numHits) override;
    void OnMatch() override;

private:
    PieceType ColorOf(const Match& match) const;

    Ref<SpriteRenderer> _spriteRenderer;
    std::vector<Ref<BreakablePhysicsPiece>> _pieces; // one for each hit but the last
    std::vector<PieceTypeSpritePair> _crateSpriteLib;
    Ref<PieceTypeParticleRecolorer> _onMatchedEffectTemplate;
    std::string _hitSFX = "hit_crate", _matchSFX = "match_crate";
};

}
